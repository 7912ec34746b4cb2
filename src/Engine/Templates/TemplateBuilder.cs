/*
 * Turns parsed elements into dormant objects with components, field values and children, then
 * binds them. The recursive Build follows an element through its templates, merging attributes and
 * collecting component types, until no template has the tag; Create then makes one object from the
 * result. AddChildren resolves the attributes of each child in the scope where it was written and
 * calls Build again. Create records each object in m_Sources, which binding needs later, so Bind
 * runs only after the whole tree is built.
 */
using System.Globalization;
using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Builds scene objects from the elements of scene and template files.</summary>
sealed partial class TemplateBuilder
{
    /// <summary>The parameter values of a template, and the content for its Slot element.</summary>
    sealed record Scope(Dictionary<string, string> Values, Content? Slot);

    /// <summary>
    /// Pairs elements with the scope they were written in. Content passed into a template's Slot
    /// therefore still sees the parameters of the place that wrote it, not those of the template.
    /// </summary>
    sealed record Content(List<TemplateNode> Nodes, Scope Scope);

    /// <summary>
    /// Used only for the list of valid attributes in an error message. SetObject has a case for
    /// each of these names, so a new one belongs in both places.
    /// </summary>
    static readonly string[] s_ObjectAttributes =
    [
        "name",
        "if",
        "with",
        "active",
        "place",
        "size",
        "tilt",
        "at",
        "turn",
        "scale",
        "layer",
        "keep",
    ];
    static readonly Scope s_EmptyScope = new([], null);

    /// <summary>The element that each object was built from, for binding and error messages.</summary>
    readonly Dictionary<SceneObject, Source> m_Sources = [];

    sealed record Source(TemplateNode Node, Dictionary<string, string> Attributes, HashSet<string> Declared)
    {
        /// <summary>
        /// The object name that an attribute gives for a field. Null if there is none, or if the attribute is a template
        /// parameter.
        /// </summary>
        public string? Named(string a_Attribute) =>
            Declared.Contains(a_Attribute) ? null : Attributes.GetValueOrDefault(a_Attribute);
    }

    /// <summary>
    /// The parent only decides whether the new object needs a Rect. The object isn't attached to it
    /// here, so binding searches the new tree and then Scenes.Roots, but not the parent's
    /// ancestors.
    /// </summary>
    public SceneObject Build(TemplateNode a_Node, SceneObject? a_Parent)
    {
        SceneObject made = Build(
            a_Node,
            a_Node.Attributes,
            new(a_Node.Children, s_EmptyScope),
            [],
            [],
            null,
            a_Parent?.Rect != null
        );
        Bind(made);
        return made;
    }

    /// <summary>Builds the root objects of a scene file.</summary>
    public IReadOnlyList<SceneObject> BuildScene(TemplateNode a_Scene)
    {
        if (a_Scene.Tag != "Scene")
            Templates.Fault($"{a_Scene.Place}: a scene file begins with <Scene>, not <{a_Scene.Tag}>");
        List<SceneObject> roots = [];
        // Attributes are resolved in the empty scope, so a {parameter} in a scene file's own
        // elements is reported as unknown.
        foreach (TemplateNode node in a_Scene.Children)
            roots.Add(Build(node, ResolveAttributes(node, s_EmptyScope), new(node.Children, s_EmptyScope), [], [], null, false));
        // Binding waits until all roots exist, so that an object in the first root can name one in
        // the last.
        foreach (SceneObject root in roots)
            Bind(root, roots);
        return roots;
    }

    /// <summary>Expands templates recursively until the element is a component or a plain object.</summary>
    SceneObject Build(
        TemplateNode a_Node,
        Dictionary<string, string> a_Attributes,
        Content a_Content,
        List<Type> a_Classes,
        HashSet<string> a_Declared,
        SceneObject? a_Parent,
        bool a_ParentHasRect
    )
    {
        // Skip a base class of a component that an outer template has already added.
        if (ComponentTypes.Find(a_Node.Tag) is { } type && !a_Classes.Exists(type.IsAssignableFrom))
            a_Classes.Add(type);
        // The recursion ends here. At this point a_Classes runs from the outermost tag to the
        // innermost, and a_Attributes holds the merged values.
        if (Templates.Get(a_Node.Tag) is not { } file)
            return Create(a_Node, a_Attributes, a_Content, a_Classes, a_Declared, a_Parent, a_ParentHasRect);
        // The attributes of a template's root element are its parameters, with their default values.
        Dictionary<string, string> values = new(file.Attributes);
        // Values from the using element replace the template's defaults, except for "with", where
        // both count: "A" in the template and "B" outside give "A B".
        foreach ((string attribute, string value) in a_Attributes)
        {
            values[attribute] =
                attribute == "with" && file.Attributes.TryGetValue("with", out string? with) ? $"{with} {value}" : value;
        }
        // Shares the values dictionary rather than copying it, so a default resolved in the loop
        // below is visible to the defaults after it.
        Scope inner = new(values, a_Content);
        foreach ((string attribute, string value) in file.Attributes)
        {
            // Only defaults are substituted. Values from outside were already resolved in their
            // own scope, and braces in them must stay as they are.
            if (!a_Attributes.ContainsKey(attribute))
                values[attribute] = Substitute(value, inner, file);
        }

        // Names pile up over nested templates. A declared name that fits no field isn't reported
        // as unknown, and Source.Named doesn't take its value for an object name.
        a_Declared.UnionWith(file.Parameters);
        // Continues with the template's root element, which may itself name another template. File
        // and line are those of the using element, so that errors point there, and OriginalTag
        // keeps the outermost tag. The merged values act as the attributes for the next round, and
        // the content given by the user becomes the Slot of the inner scope.
        return Build(
            file with
            {
                File = a_Node.File,
                Line = a_Node.Line,
                OriginalTag = a_Node.OriginalTag ?? a_Node.Tag,
            },
            values,
            new(file.Children, inner),
            a_Classes,
            a_Declared,
            a_Parent,
            a_ParentHasRect
        );
    }

    SceneObject Create(
        TemplateNode a_Node,
        Dictionary<string, string> a_Attributes,
        Content a_Content,
        List<Type> a_Classes,
        HashSet<string> a_Declared,
        SceneObject? a_Parent,
        bool a_ParentHasRect
    )
    {
        // "Object" is the only tag that may end up without a component. A template whose root is
        // <Object> passes for that reason, even if no component has the template's name.
        if (a_Classes.Count == 0 && a_Node.Tag != "Object")
        {
            Fault(
                a_Node,
                $"no component and no template '{a_Node.Tag}'{Guess.For(a_Node.Tag, ComponentTypes.Names.Concat(Templates.Names))}"
            );
        }

        SceneObject made = SceneObject.CreateDormant(a_Attributes.GetValueOrDefault("name", a_Node.Tag), a_Parent);
        // Stored for Bind, which reads the reference names from these attributes and the position
        // for errors from the node.
        m_Sources[made] = new(a_Node, a_Attributes, a_Declared);
        // An object gets a Rect if it has "place", or if its parent has a Rect and it doesn't have
        // "at". "at" thus keeps an object out of its parent's layout, unless "place" is also
        // given.
        if (a_Attributes.ContainsKey("place") || a_ParentHasRect && !a_Attributes.ContainsKey("at"))
            made.AddDormant(typeof(Rect));
        // Runs backwards, so the component of the innermost template root is added first and that
        // of the outermost tag last. A type that As already finds isn't added twice, for instance
        // the Rect from above.
        for (int i = a_Classes.Count - 1; i >= 0; i--)
        {
            if (made.As(a_Classes[i]) == null)
                made.AddDormant(a_Classes[i]);
        }

        foreach (string name in a_Attributes.GetValueOrDefault("with", "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (ComponentTypes.Find(name) is not { } also)
                Fault(a_Node, $"with=\"{name}\": no component '{name}'{Guess.For(name, ComponentTypes.Names)}");
            else if (made.As(also) == null)
                made.AddDormant(also);
        }

        // Gives a Rect without "place" its default placement. This must come before the
        // attributes, because "size" calls Put again and would otherwise be overwritten.
        if (made.Rect != null && !a_Attributes.ContainsKey("place"))
            made.Rect.Put("");
        foreach ((string attribute, string value) in a_Attributes)
        {
            // Component fields come first: if a component has a field "scale", the value goes
            // there and the object's own scale is left alone.
            bool used = SetFields(made, attribute, value, a_Node) || SetObject(made, attribute, value, a_Attributes, a_Node);
            if (used || a_Declared.Contains(attribute))
                continue;
            IEnumerable<string> fields = made.Components.SelectMany(c => ComponentTypes.Fields(c.GetType()).Keys);
            string[] takes = fields.Concat(a_Declared).Concat(s_ObjectAttributes).Distinct().Order().ToArray();
            Fault(
                a_Node,
                $"{a_Node.OriginalTag ?? a_Node.Tag} has no '{attribute}'{Guess.For(attribute, takes)}; it takes {string.Join(", ", takes)}"
            );
        }

        // The children come last, when the Rect is settled, because they check it to decide
        // whether they need one too.
        AddChildren(made, a_Content);
        return made;
    }

    void AddChildren(SceneObject a_Parent, Content a_Content)
    {
        foreach (TemplateNode node in a_Content.Nodes)
        {
            if (node.Tag == "Slot")
            {
                // The slot's nodes are added in place of the Slot element, with their own scope.
                // In a template with <Panel><Slot /></Panel>, <Card><Icon /></Card> puts the Icon
                // into the Panel. The call is recursive because the passed content may contain a
                // Slot that belongs to the template around it. Without slot content nothing is
                // added.
                if (a_Content.Scope.Slot is { } slot)
                    AddChildren(a_Parent, slot);
                continue;
            }
            string? condition = node.Attributes.GetValueOrDefault("if");
            // Only an empty value and exactly "false" skip the element; "0" keeps it. The test
            // comes before the other attributes are resolved, so a skipped element can't cause
            // errors with them.
            if (condition != null && Substitute(condition, a_Content.Scope, node) is "" or "false")
                continue;
            Build(
                node,
                ResolveAttributes(node, a_Content.Scope),
                new(node.Children, a_Content.Scope),
                [],
                [],
                a_Parent,
                a_Parent.Rect != null
            );
        }
    }

    Dictionary<string, string> ResolveAttributes(TemplateNode a_Node, Scope a_Scope)
    {
        // A new dictionary is needed because parsed templates are kept and used again, so their
        // nodes must not change.
        Dictionary<string, string> attributes = new(a_Node.Attributes.Count + 1);
        foreach ((string attribute, string value) in a_Node.Attributes)
            attributes[attribute] = Substitute(value, a_Scope, a_Node);
        // Every resolved element has a name, with its tag as the default. Since these attributes
        // override a template's defaults, a name on the template's root element doesn't take
        // effect here.
        attributes.TryAdd("name", a_Node.Tag);
        return attributes;
    }

    /// <summary>Replaces each {parameter} with its value.</summary>
    static string Substitute(string a_Text, Scope a_Scope, TemplateNode a_Node)
    {
        int from = 0;
        for (int start; (start = a_Text.IndexOf('{', from)) >= 0; )
        {
            int end = a_Text.IndexOf('}', start);
            string name = end < 0 ? a_Text[start..] : a_Text[(start + 1)..end];
            // A missing closing brace is treated like an unknown parameter. If Fault returns, the
            // text comes back with the earlier replacements made and the rest unchanged.
            if (end < 0 || !a_Scope.Values.TryGetValue(name, out string? value))
            {
                Fault(
                    a_Node,
                    $"no parameter '{{{name}}}'{Guess.For(name, a_Scope.Values.Keys)}; the file's first element declares {string.Join(", ", a_Scope.Values.Keys)}"
                );
                return a_Text;
            }
            a_Text = a_Text[..start] + value + a_Text[(end + 1)..];
            // Continues behind the inserted value, so braces in a value aren't expanded and can't
            // cause an endless loop. With x = "{y}", "a{x}b" becomes "a{y}b" and the search goes
            // on at index 4, the "b".
            from = start + value.Length;
        }
        return a_Text;
    }

    // ---- attributes

    static bool SetFields(SceneObject a_Made, string a_Attribute, string a_Value, TemplateNode a_Node)
    {
        // These names are reserved for the object, even if a component has a field of the same
        // name.
        if (a_Attribute is "name" or "if" or "with" or "active" or "place")
            return false;
        bool used = false;
        // Doesn't stop at the first match: if two components have the field, both get the value.
        foreach (Component component in a_Made.Components)
        {
            if (!ComponentTypes.Fields(component.GetType()).TryGetValue(a_Attribute, out ComponentTypes.Field? field))
                continue;
            used = true;
            // A reference holds an object name that is looked up in Bind, once all objects exist.
            // An empty value leaves a field that isn't a string at its default, so a template can
            // pass on a parameter that wasn't given. Both still count as used.
            if (field.Refers || a_Value == "" && field.Type != typeof(string))
                continue;
            try
            {
                if (a_Attribute == "sprite" && a_Value != "" && !Sprites.Has(a_Value))
                    throw new FormatException($"no sprite {a_Value}.svg{Guess.For(a_Value, Sprites.Names)}");
                field.Info.SetValue(component, FieldValue.Read(field.Type, a_Value));
            }
            catch (FormatException e)
            {
                Fault(a_Node, $"{a_Attribute}=\"{a_Value}\": {e.Message}");
            }
        }
        return used;
    }

    static bool SetObject(
        SceneObject a_Made,
        string a_Attribute,
        string a_Value,
        Dictionary<string, string> a_Attributes,
        TemplateNode a_Node
    )
    {
        try
        {
            switch (a_Attribute)
            {
                // Already handled by Create and AddChildren; accepted here so that they aren't
                // reported as unknown.
                case "name" or "if" or "with":
                    break;
                case "active":
                    a_Made.SetActive(a_Value is not ("" or "false"));
                    break;
                case "place":
                    // The Rect exists, because Create adds one whenever "place" is given. The size
                    // is passed along here, and the "size" case then does nothing, so the order of
                    // the two attributes doesn't matter.
                    a_Made.Rect!.Put(a_Value, a_Attributes.GetValueOrDefault("size", ""));
                    break;
                case "size":
                    // Without "place" a size alone is enough to give the object a Rect with
                    // default placement.
                    if (!a_Attributes.ContainsKey("place"))
                        (a_Made.Rect ?? (Rect)a_Made.AddDormant(typeof(Rect))).Put("", a_Value);
                    break;
                // Clockwise on the screen.
                case "tilt":
                    // The minus sign makes positive degrees turn clockwise: "90" becomes an angle
                    // of -π/2. "turn" sets the same rotation, so if both are given, the one
                    // handled later wins.
                    a_Made.LocalRotation = Quaternion.CreateFromAxisAngle(
                        Vector3.UnitZ,
                        -float.Parse(a_Value, CultureInfo.InvariantCulture) * MathF.PI / 180
                    );
                    break;
                case "at":
                    a_Made.LocalPosition = (Vector3)FieldValue.Read(typeof(Vector3), a_Value)!;
                    break;
                case "turn":
                    a_Made.LocalRotation = ParseRotation(a_Value);
                    break;
                case "scale":
                    // A single number scales all axes: "2" becomes (2, 2, 2), while "1 2 1" is
                    // read per axis.
                    a_Made.LocalScale = a_Value.Contains(' ')
                        ? (Vector3)FieldValue.Read(typeof(Vector3), a_Value)!
                        : new((float)FieldValue.Read(typeof(float), a_Value)!);
                    break;
                case "layer":
                    a_Made.Layer = a_Value;
                    break;
                case "keep":
                    a_Made.KeepAcrossScenes = (bool)FieldValue.Read(typeof(bool), a_Value)!;
                    break;
                default:
                    return false;
            }
        }
        catch (FormatException e)
        {
            Fault(a_Node, $"{a_Attribute}=\"{a_Value}\": {e.Message}");
        }
        // Also reached after a bad value, so that the attribute isn't reported a second time as
        // unknown.
        return true;
    }

    /// <summary>Parses degrees: one angle is a rotation about y, three are rotations about x, y and z.</summary>
    static Quaternion ParseRotation(string a_Value)
    {
        // "90" becomes (0, 90, 0), and "10 20 30" is taken as x, y and z.
        Vector3 angles = a_Value.Contains(' ')
            ? (Vector3)FieldValue.Read(typeof(Vector3), a_Value)!
            : new(0, (float)FieldValue.Read(typeof(float), a_Value)!, 0);
        angles *= MathF.PI / 180;
        // The method expects yaw, pitch and roll in radians, which are the angles about y, x and
        // z, so y is passed first.
        return Quaternion.CreateFromYawPitchRoll(angles.Y, angles.X, angles.Z);
    }

    static void Fault(TemplateNode a_Node, string a_Message) => Templates.Fault($"{a_Node.Place}: {a_Message}");
}
