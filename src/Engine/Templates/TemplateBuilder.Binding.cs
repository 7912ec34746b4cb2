/*
 * Connects built objects to each other after their tree exists. Bind walks the tree, lets events
 * resolve their handlers, and fills reference fields that are still null through Find. Find uses
 * the name from the object's attribute if m_Sources has one, and the field's own object name
 * otherwise; FindList does the same for lists. Names from attributes are searched outwards by
 * FindNearest, default names only from the object itself. Problems go to Fault, which may throw or
 * return, so the code after it must cope with a missing object.
 */
using System.Collections;

namespace Pobbles.Engine;

/// <summary>Binding: fills reference fields by object name, and resolves the event handlers that templates name.</summary>
sealed partial class TemplateBuilder
{
    /// <summary>
    /// The roots of the scene being bound, which FindNearest searches before Scenes.Roots. Empty
    /// when a single object is bound.
    /// </summary>
    IReadOnlyList<SceneObject> m_Roots = [];

    public void Bind(SceneObject a_Root, IReadOnlyList<SceneObject> a_Roots)
    {
        // Must be set before the walk starts, because FindNearest reads it for names that lie
        // under another root.
        m_Roots = a_Roots;
        Bind(a_Root);
    }

    public void Bind(SceneObject a_Object)
    {
        foreach (SceneObject child in a_Object.Children)
            Bind(child);
        foreach (Component component in a_Object.Components)
        {
            foreach (ComponentTypes.Field field in ComponentTypes.Fields(component.GetType()).Values)
            {
                if (!field.IsBound)
                    continue;
                object? value = field.Info.GetValue(component);
                // Bind returns null on success and otherwise the text of the error.
                if (value is EventBase engineEvent)
                {
                    if (engineEvent.Bind(a_Object) is { } fault)
                        Fault(a_Object, $"{field.Word}: {fault}");
                }
                else if (field.Refers && value == null)
                {
                    // Only null fields get here, so a reference that code has already set is kept.
                    // If nothing is found, null is written back.
                    field.Info.SetValue(component, Find(a_Object, component, field));
                }
            }
        }
    }

    object? Find(SceneObject a_Object, Component a_Component, ComponentTypes.Field a_Field)
    {
        // Null for an object that was built by code, since it has no entry in m_Sources; its
        // fields are then filled by their default names.
        string? explicitName = m_Sources.GetValueOrDefault(a_Object)?.Named(a_Field.Word);
        // An empty attribute counts as no attribute, so a template can pass on an empty parameter
        // and still get the default lookup.
        if (explicitName == "")
            explicitName = null;
        if (a_Field.Item is { } item)
            return FindList(a_Object, a_Field, item, explicitName);
        object? found =
            explicitName == null
                ? a_Object.Find(a_Field.ObjectName, a_Field.Type)
                : FindNearest(a_Object, explicitName, a_Field.Type);
        // An optional field may stay null only if no name was given. A name in an attribute that
        // matches nothing is an error even then.
        if (found == null && (explicitName != null || !a_Field.Optional))
        {
            string name = explicitName ?? a_Field.ObjectName;
            string field = $"{a_Component.GetType().Name}.{a_Field.Info.Name}";
            string type = a_Field.Type.Name;
            // "in here" is added for default names only, because their search doesn't leave this
            // object, while an explicit name is searched up to the whole scene.
            string where = explicitName == null ? " in here" : "";
            string hint = Guess.For(name, a_Object.SelfAndDescendants().Select(o => o.Name));
            Fault(a_Object, $"{field} needs a {type} named '{name}'{where}{hint}; what may be missing is declared as {type}?");
        }

        return found;
    }

    /// <summary>
    /// Fills a list with the objects that the attribute names, or else with the children of the object named like the field.
    /// </summary>
    object? FindList(SceneObject a_Object, ComponentTypes.Field a_Field, Type a_Item, string? a_Names)
    {
        List<object> found = [];
        if (a_Names != null)
        {
            foreach (string name in a_Names.Split('|', StringSplitOptions.TrimEntries))
            {
                // A name that isn't found is reported and left out: if "a|b|c" lacks b, the list
                // has two items, a and c.
                if (FindNearest(a_Object, name, a_Item) is { } named)
                    found.Add(named);
                else
                    Fault(a_Object, $"{a_Field.Word}: no {a_Item.Name} named '{name}'");
            }
        }
        else if (a_Object.Find(a_Field.ObjectName) is { } group)
        {
            // Children without the wanted type come back as null from As, and OfType drops them.
            // The others keep their order.
            found.AddRange(group.Children.Select(c => c.As(a_Item)).OfType<object>());
        }
        else
        {
            // Without names and without such a group object the field stays null, and no error is
            // reported.
            return null;
        }

        IList list = a_Field.Type.IsArray
            ? Array.CreateInstance(a_Item, found.Count)
            : (IList)Activator.CreateInstance(a_Field.Type)!;
        for (int i = 0; i < found.Count; i++)
        {
            // Arrays can't grow, so they are created at their full length and filled by index.
            if (a_Field.Type.IsArray)
                list[i] = found[i];
            else
                list.Add(found[i]);
        }

        return list;
    }

    /// <summary>
    /// Finds an object that an attribute names: below a_From first, then below each ancestor, then in the whole scene.
    /// </summary>
    object? FindNearest(SceneObject a_From, string a_Name, Type a_Type)
    {
        // Starting at the object and moving up one parent at a time lets equal names coexist: if
        // two rows each contain a "Label", a component in either row gets the one in its own row.
        for (SceneObject? current = a_From; current != null; current = current.Parent)
        {
            // The object itself is tested before its descendants, and both need the right name and
            // the right type. A match of the wrong type doesn't end the search.
            if (current.Name == a_Name && current.As(a_Type) is { } own)
                return own;
            if (current.Find(a_Name, a_Type) is { } found)
                return found;
        }
        // The roots of this scene come first, so their objects win over objects of the same name
        // in Scenes.Roots.
        foreach (SceneObject root in m_Roots.Concat(Scenes.Roots))
        {
            if ((root.Name == a_Name ? root.As(a_Type) : null) is { } found)
                return found;
            else if (root.Find(a_Name, a_Type) is { } below)
                return below;
        }

        return null;
    }

    /// <summary>
    /// Reports the file and line of the element if the object was built from one, and the object's
    /// path in the tree otherwise.
    /// </summary>
    void Fault(SceneObject a_Object, string a_Message)
    {
        if (m_Sources.TryGetValue(a_Object, out Source? source))
            Fault(source.Node, a_Message);
        else
            Templates.Fault($"{a_Object.Path}: {a_Message}");
    }
}
