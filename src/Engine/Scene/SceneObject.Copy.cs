/*
 * Duplicates a subtree in two passes, then wakes it. CopyTree builds the objects and components
 * and records each original with its duplicate; CopyFields then fills the fields, using that map
 * to redirect references. Awaken comes last, so OnCreated already sees the copied values and the
 * final parent.
 */
using System.Collections;
using System.Reflection;

namespace Pobbles.Engine;

public sealed partial class SceneObject
{
    /// <summary>
    /// Copies the object and its descendants: transforms, authored fields and references between components.
    /// All other component state starts from its initial values.
    /// </summary>
    public SceneObject Copy(SceneObject? a_Parent = null, string? a_Name = null)
    {
        Dictionary<object, object> copies = [];
        SceneObject copy = CopyTree(this, copies);
        // Awaken skips roots that are already flagged. The descendants keep the flag and become
        // active through this root.
        copy.m_Awake = false;
        copy.Name = a_Name ?? Name + "(Clone)";
        // Needs the complete map, since a field may refer to an object anywhere in the tree.
        foreach ((object original, object duplicate) in copies)
        {
            if (original is Component component)
                CopyFields(component, (Component)duplicate, copies);
        }

        if (a_Parent != null)
            copy.Attach(a_Parent);
        Awaken([copy]);
        return copy;
    }

    static SceneObject CopyTree(SceneObject a_Original, Dictionary<object, object> a_Copies)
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
        a_Copies[a_Original] = copy;
        foreach (Component component in a_Original.m_Components)
        {
            if (component.Destroyed)
                continue;
            // AddDormant may already have added this component as a requirement of an earlier one.
            // If A requires B and the original holds A, B, B, the first B takes the one that came
            // with A, and the second is created.
            Component duplicate =
                copy.m_Components.Find(c => c.GetType() == component.GetType() && !a_Copies.ContainsValue(c))
                ?? copy.AddDormant(component.GetType());
            if (!component.Enabled)
                duplicate.Enabled = false;
            a_Copies[component] = duplicate;
        }
        foreach (SceneObject child in a_Original.m_Children)
        {
            if (!child.Destroyed)
                CopyTree(child, a_Copies).Attach(copy);
        }

        return copy;
    }

    /// <summary>
    /// Reflection leaves out private fields of base classes, so Copied visits each class in turn;
    /// DeclaredOnly keeps inherited fields from being listed twice.
    /// </summary>
    const BindingFlags DECLARED_FIELDS =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly Dictionary<Type, FieldInfo[]> s_Copied = [];

    static FieldInfo[] Copied(Type a_Type)
    {
        if (s_Copied.TryGetValue(a_Type, out FieldInfo[]? known))
            return known;
        List<FieldInfo> fields = [];
        // Stops below Component, whose own fields hold the owner and lifecycle flags. With
        // IsCreated copied, the duplicate would never get OnCreated.
        for (Type? type = a_Type; type != null && type != typeof(Component); type = type.BaseType)
        {
            foreach (FieldInfo field in type.GetFields(DECLARED_FIELDS))
            {
                if (IsCopied(field))
                    fields.Add(field);
            }
        }

        return s_Copied[a_Type] = [.. fields];
    }

    /// <summary>
    /// Authored fields are copied even if readonly; other readonly fields keep what the new
    /// instance's constructor gave them.
    /// </summary>
    static bool IsCopied(FieldInfo a_Field)
    {
        if (a_Field.IsDefined(typeof(AuthoredAttribute)))
            return true;
        return !a_Field.IsInitOnly && ComponentTypes.RefersToOthers(a_Field.FieldType);
    }

    static void CopyFields(Component a_From, Component a_To, Dictionary<object, object> a_Copies)
    {
        foreach (FieldInfo field in Copied(a_From.GetType()))
            field.SetValue(a_To, Translate(field.GetValue(a_From), a_Copies));
    }

    /// <summary>
    /// Redirects references into the copied tree to their copies. Arrays and lists are copied element by element.
    /// </summary>
    static object? Translate(object? a_Value, Dictionary<object, object> a_Copies)
    {
        switch (a_Value)
        {
            // A reference that leads out of the copied tree has no entry in the map and keeps its
            // target.
            case SceneObject or Component:
                return a_Copies.GetValueOrDefault(a_Value, a_Value);
            case EventBase engineEvent:
                return engineEvent.CopyFor(c => (Component)a_Copies.GetValueOrDefault(c, c));
            case Array array:
                Array copy = (Array)array.Clone();
                for (int i = 0; i < copy.Length; i++)
                    copy.SetValue(Translate(copy.GetValue(i), a_Copies), i);
                return copy;
            case IList { IsFixedSize: false } list when Activator.CreateInstance(list.GetType()) is IList made:
                foreach (object? entry in list)
                    made.Add(Translate(entry, a_Copies));
                return made;
            // Null and plain values pass through; any other reference object ends up shared by
            // original and copy.
            default:
                return a_Value;
        }
    }
}
