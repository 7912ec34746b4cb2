using System.Collections;

namespace Pobbles.Engine;

/// <summary>Fills the fields that hold objects and components by their names, and finds the methods that files name.</summary>
sealed partial class TemplateBuilder
{
    IReadOnlyList<SceneObject> m_Roots = [];

    public void Bind(SceneObject a_Root, IReadOnlyList<SceneObject> a_Roots)
    {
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
                if (value is EventBase happening)
                {
                    if (happening.Bind(a_Object) is { } fault)
                        Fault(a_Object, $"{field.Word}: {fault}");
                }
                else if (field.Refers && value == null)
                {
                    field.Info.SetValue(component, Find(a_Object, component, field));
                }
            }
        }
    }

    object? Find(SceneObject a_Object, Component a_Component, ComponentTypes.Field a_Field)
    {
        string? said = m_Sources.GetValueOrDefault(a_Object)?.Named(a_Field.Word);
        if (said == "")
            said = null;
        if (a_Field.Item is { } item)
            return FindList(a_Object, a_Field, item, said);
        object? found = said == null ? a_Object.Find(a_Field.Sought, a_Field.Type) : Elsewhere(a_Object, said, a_Field.Type);
        if (found == null && (said != null || !a_Field.Optional))
        {
            Fault(
                a_Object,
                $"{a_Component.GetType().Name}.{a_Field.Info.Name} needs a {a_Field.Type.Name} named '{said ?? a_Field.Sought}'{(said == null ? " in here" : "")}{Guess.For(said ?? a_Field.Sought, a_Object.SelfAndDescendants().Select(o => o.Name))}; what may be missing is declared as {a_Field.Type.Name}?"
            );
        }

        return found;
    }

    /// <summary>A list takes what is named, or the children of the object that has its name.</summary>
    object? FindList(SceneObject a_Object, ComponentTypes.Field a_Field, Type a_Item, string? a_Said)
    {
        List<object> found = [];
        if (a_Said != null)
        {
            foreach (string name in a_Said.Split('|', StringSplitOptions.TrimEntries))
            {
                if (Elsewhere(a_Object, name, a_Item) is { } named)
                    found.Add(named);
                else
                    Fault(a_Object, $"{a_Field.Word}: no {a_Item.Name} named '{name}'");
            }
        }
        else if (a_Object.Find(a_Field.Sought) is { } group)
        {
            found.AddRange(group.Children.Select(c => c.As(a_Item)).OfType<object>());
        }
        else
        {
            return null;
        }

        IList list = a_Field.Type.IsArray
            ? Array.CreateInstance(a_Item, found.Count)
            : (IList)Activator.CreateInstance(a_Field.Type)!;
        for (int i = 0; i < found.Count; i++)
        {
            if (a_Field.Type.IsArray)
                list[i] = found[i];
            else
                list.Add(found[i]);
        }

        return list;
    }

    /// <summary>What a file names may lie anywhere: the nearest one counts, from the object itself upwards.</summary>
    object? Elsewhere(SceneObject a_From, string a_Name, Type a_Type)
    {
        for (SceneObject? thing = a_From; thing != null; thing = thing.Parent)
        {
            if (thing.Name == a_Name && thing.As(a_Type) is { } own)
                return own;
            if (thing.Find(a_Name, a_Type) is { } found)
                return found;
        }
        foreach (SceneObject root in m_Roots.Concat(Scenes.Roots))
        {
            if ((root.Name == a_Name ? root.As(a_Type) : null) is { } found)
                return found;
            else if (root.Find(a_Name, a_Type) is { } below)
                return below;
        }

        return null;
    }

    void Fault(SceneObject a_Object, string a_Message)
    {
        if (m_Sources.TryGetValue(a_Object, out Source? source))
            Fault(source.Node, a_Message);
        else
            Templates.Fault($"{a_Object.Path}: {a_Message}");
    }
}
