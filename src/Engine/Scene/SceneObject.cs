namespace Pobbles.Engine;

/// <summary>A node of the scene: a name, a place in the tree, a placement and components in order.</summary>
public sealed partial class SceneObject
{
    readonly List<SceneObject> m_Children = [];
    readonly List<Component> m_Components = [];
    bool m_Awake,
        m_ActiveSelf = true;

    /// <summary>Makes an object that takes part at once.</summary>
    public SceneObject(string a_Name, SceneObject? a_Parent = null)
        : this(a_Name)
    {
        if (a_Parent != null)
            Attach(a_Parent);
        Awaken([this]);
    }

    SceneObject(string a_Name) => Name = a_Name;

    /// <summary>An object that sleeps until its scene arrives, so that a whole tree can be put together first.</summary>
    public static SceneObject CreateDormant(string a_Name, SceneObject? a_Parent = null)
    {
        SceneObject made = new(a_Name);
        if (a_Parent != null)
        {
            // Only the root of a tree sleeps by itself; what lies below follows it.
            made.m_Awake = true;
            made.Attach(a_Parent);
        }
        return made;
    }

    /// <summary>Lets roots that were put together take part: all created hooks, then all enabled hooks.</summary>
    internal static void Awaken(IReadOnlyList<SceneObject> a_Roots)
    {
        List<SceneObject> woken = [];
        foreach (SceneObject root in a_Roots)
        {
            if (root.m_Awake)
                continue;
            root.m_Awake = true;
            if (root.Parent == null)
                Scenes.AddRoot(root);
            root.UpdateActive(woken);
        }
        CallHooks(woken);
    }

    public string Name { get; set; }
    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => m_Children;
    public IReadOnlyList<Component> Components => m_Components;
    internal bool Destroyed { get; private set; }

    /// <summary>What cameras, rays and collisions tell apart.</summary>
    public string Layer { get; set; } = "Default";

    /// <summary>The object's own switch.</summary>
    public bool ActiveSelf => m_ActiveSelf;

    /// <summary>Active itself and with all its parents.</summary>
    public bool Active { get; private set; }

    /// <summary>Root objects that are marked survive when the scene is replaced.</summary>
    public bool KeepAcrossScenes { get; set; }

    /// <summary>From the root down, for messages.</summary>
    public string Path => Parent == null ? Name : $"{Parent.Path}/{Name}";

    public void SetActive(bool a_Active)
    {
        if (m_ActiveSelf == a_Active || Destroyed)
            return;
        m_ActiveSelf = a_Active;
        Refresh();
    }

    void Refresh()
    {
        List<SceneObject> changed = [];
        UpdateActive(changed);
        CallHooks(changed);
    }

    void UpdateActive(List<SceneObject> a_Changed)
    {
        bool active = m_Awake && m_ActiveSelf && !Destroyed && (Parent == null || Parent.Active);
        if (active == Active)
            return;
        Active = active;
        a_Changed.Add(this);
        foreach (SceneObject child in m_Children)
            child.UpdateActive(a_Changed);
    }

    static void CallHooks(List<SceneObject> a_Changed)
    {
        foreach (SceneObject changed in a_Changed)
        {
            for (int i = 0; i < changed.m_Components.Count; i++)
                Hooks.Create(changed.m_Components[i]);
        }

        foreach (SceneObject changed in a_Changed)
        {
            for (int i = 0; i < changed.m_Components.Count; i++)
            {
                Component component = changed.m_Components[i];
                Hooks.Refresh(component);
                if (!changed.Active)
                    component.StopRoutines();
            }
        }
    }

    // ---- the tree

    /// <summary>Moves the object below another one, or to the top. Its placement in the world is kept, or the one relative to its parent.</summary>
    public void SetParent(SceneObject? a_Parent, bool a_KeepWorld = true)
    {
        if (a_Parent == Parent || Destroyed)
            return;
        for (SceneObject? above = a_Parent; above != null; above = above.Parent)
        {
            if (above == this)
                throw new InvalidOperationException($"{Path} cannot lie below itself");
        }

        (System.Numerics.Vector3 position, System.Numerics.Quaternion rotation, System.Numerics.Vector3 scale) = (
            Position,
            Rotation,
            Scale
        );
        Detach();
        if (a_Parent != null)
            Attach(a_Parent);
        else if (m_Awake)
            Scenes.AddRoot(this);
        if (a_KeepWorld)
            (Position, Rotation, Scale) = (position, rotation, scale);
        Refresh();
    }

    void Attach(SceneObject a_Parent)
    {
        Parent = a_Parent;
        a_Parent.m_Children.Add(this);
    }

    void Detach()
    {
        if (Parent != null)
            Parent.m_Children.Remove(this);
        else
            Scenes.RemoveRoot(this);
        Parent = null;
    }

    /// <summary>The place among the parent's children; the last is drawn last.</summary>
    public int SiblingIndex
    {
        get => Parent?.m_Children.IndexOf(this) ?? 0;
        set
        {
            if (Parent == null)
                return;
            Parent.m_Children.Remove(this);
            Parent.m_Children.Insert(Math.Clamp(value, 0, Parent.m_Children.Count), this);
        }
    }

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    /// <summary>Removes the object and all below it at the end of the frame.</summary>
    public void Destroy()
    {
        if (!Destroyed)
            Hooks.QueueDestroy(this);
    }

    /// <summary>Removes the object and all below it at once.</summary>
    public void DestroyNow()
    {
        if (Destroyed)
            return;
        SetActive(false);
        DestroyTree();
        Detach();
    }

    void DestroyTree()
    {
        if (Destroyed)
            return;
        for (int i = m_Children.Count - 1; i >= 0; i--)
        {
            if (i < m_Children.Count)
                m_Children[i].DestroyTree();
        }

        for (int i = m_Components.Count - 1; i >= 0; i--)
        {
            if (i < m_Components.Count)
                DestroyComponent(m_Components[i]);
        }

        Destroyed = true;
    }

    static void DestroyComponent(Component a_Component)
    {
        // Its own hooks may ask for its end again.
        if (a_Component.IsBeingDestroyed)
            return;
        a_Component.IsBeingDestroyed = true;
        a_Component.StopRoutines();
        if (a_Component.IsLive)
        {
            a_Component.IsLive = false;
            Hooks.Call(a_Component, static c => c.OnDisabled());
        }
        if (a_Component.IsCreated)
            Hooks.Call(a_Component, static c => c.OnDestroyed());
        a_Component.Destroyed = true;
    }
}
