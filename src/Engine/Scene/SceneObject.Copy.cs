using System.Collections;
using System.Reflection;

namespace Pobbles.Engine;

public sealed partial class SceneObject
{
    /// <summary>
    /// Copies the whole tree: placements, authored values and the references that components hold to each other.
    /// What a component has made of them at run time begins anew.
    /// </summary>
    public SceneObject Copy(SceneObject? a_Parent = null, string? a_Name = null)
    {
        Dictionary<object, object> twins = [];
        SceneObject copy = Twin(this, twins);
        copy.m_Awake = false;
        copy.Name = a_Name ?? Name + "(Clone)";
        foreach ((object original, object twin) in twins)
        {
            if (original is Component component)
                CopyFields(component, (Component)twin, twins);
        }

        if (a_Parent != null)
            copy.Attach(a_Parent);
        Awaken([copy]);
        return copy;
    }

    static SceneObject Twin(SceneObject a_Original, Dictionary<object, object> a_Twins)
    {
        SceneObject copy = new(a_Original.Name)
        {
            m_Awake = true,
            m_ActiveSelf = a_Original.m_ActiveSelf,
            Layer = a_Original.Layer,
            LocalPosition = a_Original.LocalPosition,
            LocalRotation = a_Original.LocalRotation,
            LocalScale = a_Original.LocalScale,
        };
        a_Twins[a_Original] = copy;
        foreach (Component component in a_Original.m_Components)
        {
            if (component.Destroyed)
                continue;
            Component twin =
                copy.m_Components.Find(c => c.GetType() == component.GetType() && !a_Twins.ContainsValue(c))
                ?? copy.AddAsleep(component.GetType());
            if (!component.Enabled)
                twin.Enabled = false;
            a_Twins[component] = twin;
        }
        foreach (SceneObject child in a_Original.m_Children)
        {
            if (!child.Destroyed)
                Twin(child, a_Twins).Attach(copy);
        }

        return copy;
    }

    static readonly Dictionary<Type, FieldInfo[]> s_Copied = [];

    static FieldInfo[] Copied(Type a_Type)
    {
        if (s_Copied.TryGetValue(a_Type, out FieldInfo[]? known))
            return known;
        List<FieldInfo> fields = [];
        for (Type? type = a_Type; type != null && type != typeof(Component); type = type.BaseType)
        {
            foreach (
                FieldInfo field in type.GetFields(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                )
            )
            {
                if (
                    field.IsDefined(typeof(AuthoredAttribute))
                    || !field.IsInitOnly && ComponentTypes.RefersToOthers(field.FieldType)
                )
                {
                    fields.Add(field);
                }
            }
        }

        return s_Copied[a_Type] = [.. fields];
    }

    static void CopyFields(Component a_From, Component a_To, Dictionary<object, object> a_Twins)
    {
        foreach (FieldInfo field in Copied(a_From.GetType()))
            field.SetValue(a_To, Translate(field.GetValue(a_From), a_Twins));
    }

    /// <summary>References into the tree lead to the copies; lists are copied with their entries.</summary>
    static object? Translate(object? a_Value, Dictionary<object, object> a_Twins)
    {
        switch (a_Value)
        {
            case SceneObject or Component:
                return a_Twins.GetValueOrDefault(a_Value, a_Value);
            case EventBase happening:
                return happening.CopyFor(c => (Component)a_Twins.GetValueOrDefault(c, c));
            case Array array:
                Array copy = (Array)array.Clone();
                for (int i = 0; i < copy.Length; i++)
                    copy.SetValue(Translate(copy.GetValue(i), a_Twins), i);
                return copy;
            case IList { IsFixedSize: false } list when Activator.CreateInstance(list.GetType()) is IList made:
                foreach (object? entry in list)
                    made.Add(Translate(entry, a_Twins));
                return made;
            default:
                return a_Value;
        }
    }
}
