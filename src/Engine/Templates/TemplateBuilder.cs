using System.Globalization;
using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Puts objects together from the elements of scene and template files.</summary>
sealed partial class TemplateBuilder
{
    /// <summary>The parameters that a file may use, and what fills its slot.</summary>
    sealed record Scope(Dictionary<string, string> Values, Content? Slot);

    sealed record Content(List<TemplateNode> Nodes, Scope Scope);

    static readonly string[] s_ObjectWords =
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
    static readonly Scope s_Nothing = new([], null);

    /// <summary>Where each object was written, for messages.</summary>
    readonly Dictionary<SceneObject, Source> m_Sources = [];

    sealed record Source(TemplateNode Node, Dictionary<string, string> Words, HashSet<string> Declared)
    {
        /// <summary>The object that a word names for a field; a parameter of the same name is something else.</summary>
        public string? Named(string a_Word) => Declared.Contains(a_Word) ? null : Words.GetValueOrDefault(a_Word);
    }

    public SceneObject Build(TemplateNode a_Node, SceneObject? a_Parent)
    {
        SceneObject made = Build(a_Node, a_Node.Words, new(a_Node.Children, s_Nothing), [], [], null, a_Parent?.Rect != null);
        Bind(made);
        return made;
    }

    /// <summary>The root objects of a scene file.</summary>
    public IReadOnlyList<SceneObject> BuildScene(TemplateNode a_Scene)
    {
        if (a_Scene.Tag != "Scene")
            Templates.Fault($"{a_Scene.Place}: a scene file begins with <Scene>, not <{a_Scene.Tag}>");
        List<SceneObject> roots = [];
        foreach (TemplateNode node in a_Scene.Children)
            roots.Add(Build(node, Filled(node, s_Nothing), new(node.Children, s_Nothing), [], [], null, false));
        foreach (SceneObject root in roots)
            Bind(root, roots);
        return roots;
    }

    /// <summary>Unfolds files until what is left is a component or a plain object.</summary>
    SceneObject Build(
        TemplateNode a_Node,
        Dictionary<string, string> a_Words,
        Content a_Content,
        List<Type> a_Classes,
        HashSet<string> a_Declared,
        SceneObject? a_Parent,
        bool a_Flat
    )
    {
        // A file's class takes the place of the class that it derives from.
        if (ComponentTypes.Find(a_Node.Tag) is { } type && !a_Classes.Exists(type.IsAssignableFrom))
            a_Classes.Add(type);
        if (Templates.Get(a_Node.Tag) is not { } file)
            return Create(a_Node, a_Words, a_Content, a_Classes, a_Declared, a_Parent, a_Flat);
        // The words of a file's first element are its parameters with their defaults.
        Dictionary<string, string> values = new(file.Words);
        foreach ((string word, string value) in a_Words)
            values[word] = word == "with" && file.Words.TryGetValue("with", out string? with) ? $"{with} {value}" : value;
        Scope inner = new(values, a_Content);
        foreach ((string word, string value) in file.Words)
        {
            if (!a_Words.ContainsKey(word))
                values[word] = Put(value, inner, file);
        }

        a_Declared.UnionWith(file.Parameters);
        return Build(
            file with
            {
                File = a_Node.File,
                Line = a_Node.Line,
                Said = a_Node.Said ?? a_Node.Tag,
            },
            values,
            new(file.Children, inner),
            a_Classes,
            a_Declared,
            a_Parent,
            a_Flat
        );
    }

    SceneObject Create(
        TemplateNode a_Node,
        Dictionary<string, string> a_Words,
        Content a_Content,
        List<Type> a_Classes,
        HashSet<string> a_Declared,
        SceneObject? a_Parent,
        bool a_Flat
    )
    {
        if (a_Classes.Count == 0 && a_Node.Tag != "Object")
        {
            Fault(
                a_Node,
                $"no component and no template '{a_Node.Tag}'{Guess.For(a_Node.Tag, ComponentTypes.Names.Concat(Templates.Names))}"
            );
        }

        SceneObject made = SceneObject.CreateDormant(a_Words.GetValueOrDefault("name", a_Node.Tag), a_Parent);
        m_Sources[made] = new(a_Node, a_Words, a_Declared);
        if (a_Words.ContainsKey("place") || a_Flat && !a_Words.ContainsKey("at"))
            made.AddDormant(typeof(Rect));
        for (int i = a_Classes.Count - 1; i >= 0; i--)
        {
            if (made.As(a_Classes[i]) == null)
                made.AddDormant(a_Classes[i]);
        }

        foreach (string name in a_Words.GetValueOrDefault("with", "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (ComponentTypes.Find(name) is not { } also)
                Fault(a_Node, $"with=\"{name}\": no component '{name}'{Guess.For(name, ComponentTypes.Names)}");
            else if (made.As(also) == null)
                made.AddDormant(also);
        }

        if (made.Rect != null && !a_Words.ContainsKey("place"))
            made.Rect.Put("");
        foreach ((string word, string value) in a_Words)
        {
            if (
                !SetFields(made, word, value, a_Node)
                && !SetObject(made, word, value, a_Words, a_Node)
                && !a_Declared.Contains(word)
            )
            {
                string[] takes = made
                    .Components.SelectMany(c => ComponentTypes.Fields(c.GetType()).Keys)
                    .Concat(a_Declared)
                    .Concat(s_ObjectWords)
                    .Distinct()
                    .Order()
                    .ToArray();
                Fault(
                    a_Node,
                    $"{a_Node.Said ?? a_Node.Tag} has no '{word}'{Guess.For(word, takes)}; it takes {string.Join(", ", takes)}"
                );
            }
        }

        AddChildren(made, a_Content);
        return made;
    }

    void AddChildren(SceneObject a_Parent, Content a_Content)
    {
        foreach (TemplateNode node in a_Content.Nodes)
        {
            if (node.Tag == "Slot")
            {
                if (a_Content.Scope.Slot is { } slot)
                    AddChildren(a_Parent, slot);
                continue;
            }
            if (node.Words.TryGetValue("if", out string? condition) && Put(condition, a_Content.Scope, node) is "" or "false")
                continue;
            Build(
                node,
                Filled(node, a_Content.Scope),
                new(node.Children, a_Content.Scope),
                [],
                [],
                a_Parent,
                a_Parent.Rect != null
            );
        }
    }

    Dictionary<string, string> Filled(TemplateNode a_Node, Scope a_Scope)
    {
        Dictionary<string, string> words = new(a_Node.Words.Count + 1);
        foreach ((string word, string value) in a_Node.Words)
            words[word] = Put(value, a_Scope, a_Node);
        words.TryAdd("name", a_Node.Tag);
        return words;
    }

    /// <summary>Puts in the {parameters}.</summary>
    static string Put(string a_Text, Scope a_Scope, TemplateNode a_Node)
    {
        int from = 0;
        for (int start; (start = a_Text.IndexOf('{', from)) >= 0; )
        {
            int end = a_Text.IndexOf('}', start);
            string name = end < 0 ? a_Text[start..] : a_Text[(start + 1)..end];
            if (end < 0 || !a_Scope.Values.TryGetValue(name, out string? value))
            {
                Fault(
                    a_Node,
                    $"no parameter '{{{name}}}'{Guess.For(name, a_Scope.Values.Keys)}; the file's first element declares {string.Join(", ", a_Scope.Values.Keys)}"
                );
                return a_Text;
            }
            a_Text = a_Text[..start] + value + a_Text[(end + 1)..];
            from = start + value.Length;
        }
        return a_Text;
    }

    // ---- words

    static bool SetFields(SceneObject a_Made, string a_Word, string a_Value, TemplateNode a_Node)
    {
        if (a_Word is "name" or "if" or "with" or "active" or "place")
            return false;
        bool used = false;
        foreach (Component component in a_Made.Components)
        {
            if (!ComponentTypes.Fields(component.GetType()).TryGetValue(a_Word, out ComponentTypes.Field? field))
                continue;
            used = true;
            if (field.Refers || a_Value == "" && field.Type != typeof(string))
                continue;
            try
            {
                if (a_Word == "sprite" && a_Value != "" && !Sprites.Has(a_Value))
                    throw new FormatException($"no sprite {a_Value}.svg{Guess.For(a_Value, Sprites.Names)}");
                field.Info.SetValue(component, FieldValue.Read(field.Type, a_Value));
            }
            catch (FormatException e)
            {
                Fault(a_Node, $"{a_Word}=\"{a_Value}\": {e.Message}");
            }
        }
        return used;
    }

    static bool SetObject(
        SceneObject a_Made,
        string a_Word,
        string a_Value,
        Dictionary<string, string> a_Words,
        TemplateNode a_Node
    )
    {
        try
        {
            switch (a_Word)
            {
                case "name" or "if" or "with":
                    break;
                case "active":
                    a_Made.SetActive(a_Value is not ("" or "false"));
                    break;
                case "place":
                    a_Made.Rect!.Put(a_Value, a_Words.GetValueOrDefault("size", ""));
                    break;
                case "size":
                    if (!a_Words.ContainsKey("place"))
                        (a_Made.Rect ?? (Rect)a_Made.AddDormant(typeof(Rect))).Put("", a_Value);
                    break;
                // Clockwise on the screen.
                case "tilt":
                    a_Made.LocalRotation = Quaternion.CreateFromAxisAngle(
                        Vector3.UnitZ,
                        -float.Parse(a_Value, CultureInfo.InvariantCulture) * MathF.PI / 180
                    );
                    break;
                case "at":
                    a_Made.LocalPosition = (Vector3)FieldValue.Read(typeof(Vector3), a_Value)!;
                    break;
                case "turn":
                    a_Made.LocalRotation = Turned(a_Value);
                    break;
                case "scale":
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
            Fault(a_Node, $"{a_Word}=\"{a_Value}\": {e.Message}");
        }
        return true;
    }

    /// <summary>One angle turns about the vertical; three turn about x, y and z. Degrees.</summary>
    static Quaternion Turned(string a_Value)
    {
        Vector3 angles = a_Value.Contains(' ')
            ? (Vector3)FieldValue.Read(typeof(Vector3), a_Value)!
            : new(0, (float)FieldValue.Read(typeof(float), a_Value)!, 0);
        angles *= MathF.PI / 180;
        return Quaternion.CreateFromYawPitchRoll(angles.Y, angles.X, angles.Z);
    }

    static void Fault(TemplateNode a_Node, string a_Message) => Templates.Fault($"{a_Node.Place}: {a_Message}");
}
