using System.Reflection;

namespace Pobbles.Engine;

public sealed partial class SceneObject
{
    public T Add<T>()
        where T : Component, new() => (T)Add(typeof(T));

    /// <summary>Adds a component and those that it requires. If the object is active, OnCreated runs within this call.</summary>
    public Component Add(Type a_Type)
    {
        Component component = AddDormant(a_Type);
        Hooks.Create(component);
        Hooks.Refresh(component);
        return component;
    }

    /// <summary>Incremented when a component is added or removed, to invalidate cached lookups.</summary>
    internal int ComponentVersion { get; private set; }

    static readonly Dictionary<Type, Type[]> s_Required = [];

    static Type[] Required(Type a_Type)
    {
        if (!s_Required.TryGetValue(a_Type, out Type[]? required))
            required = s_Required[a_Type] = [.. a_Type.GetCustomAttributes<RequiresAttribute>(true).Select(r => r.Component)];
        return required;
    }

    internal Component AddDormant(Type a_Type)
    {
        foreach (Type required in Required(a_Type))
        {
            if (!m_Components.Exists(required.IsInstanceOfType))
                Add(required);
        }

        Component component = (Component)Activator.CreateInstance(a_Type, true)!;
        component.Owner = this;
        m_Components.Add(component);
        ComponentVersion++;
        return component;
    }

    internal void Remove(Component a_Component)
    {
        DestroyComponent(a_Component);
        m_Components.Remove(a_Component);
        ComponentVersion++;
    }

    /// <summary>The first component of the given class or interface, or null.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (Component component in m_Components)
        {
            if (component is T found)
                return found;
        }

        return null;
    }

    public T GetOrAdd<T>()
        where T : Component, new() => Get<T>() ?? Add<T>();

    public IEnumerable<T> GetAll<T>()
        where T : class => m_Components.OfType<T>();

    /// <summary>The first matching component on this object or its descendants, depth first.</summary>
    public T? Below<T>(bool a_Inactive = false)
        where T : class
    {
        if (!a_Inactive && !m_ActiveSelf)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (SceneObject child in m_Children)
        {
            if (child.Below<T>(a_Inactive) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>All matching components on this object and its descendants, depth first.</summary>
    public IEnumerable<T> AllBelow<T>(bool a_Inactive = false)
        where T : class
    {
        foreach (SceneObject node in SelfAndDescendants(a_Inactive))
        {
            foreach (Component component in node.m_Components)
            {
                if (component is T found)
                    yield return found;
            }
        }
    }

    /// <summary>The nearest matching component on this object or its ancestors.</summary>
    public T? Above<T>()
        where T : class
    {
        for (SceneObject? node = this; node != null; node = node.Parent)
        {
            if (node.Get<T>() is { } found)
                return found;
        }

        return null;
    }

    /// <summary>Enumerates depth first. Inactive subtrees are included by default.</summary>
    public IEnumerable<SceneObject> SelfAndDescendants(bool a_Inactive = true)
    {
        if (!a_Inactive && !m_ActiveSelf)
            yield break;
        yield return this;
        foreach (SceneObject child in m_Children)
        {
            foreach (SceneObject node in child.SelfAndDescendants(a_Inactive))
                yield return node;
        }
    }

    /// <summary>
    /// Finds a descendant by name, breadth first, so that direct children win over deeper objects of the same name.
    /// </summary>
    public SceneObject? Find(string a_Name) => Find(a_Name, typeof(SceneObject)) as SceneObject;

    public T? Find<T>(string a_Name)
        where T : class => Find(a_Name, typeof(T)) as T;

    internal object? Find(string a_Name, Type a_Type)
    {
        for (List<SceneObject> level = m_Children; level.Count > 0; level = [.. level.SelectMany(o => o.m_Children)])
        {
            foreach (SceneObject node in level)
            {
                if (node.Name == a_Name && node.As(a_Type) is { } found)
                    return found;
            }
        }

        return null;
    }

    internal object? As(Type a_Type) => a_Type == typeof(SceneObject) ? this : m_Components.Find(a_Type.IsInstanceOfType);
}
