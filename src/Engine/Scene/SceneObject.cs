namespace Pobbles.Engine;

/// <summary>A node of the scene tree, with a name, a transform and an ordered list of components.</summary>
public sealed partial class SceneObject
{
    readonly List<SceneObject> m_Children = [];
    readonly List<Component> m_Components = [];
    bool m_Awake,
        m_ActiveSelf = true;

    /// <summary>Creates an object that is active immediately, provided that its parent is.</summary>
    public SceneObject(string a_Name, SceneObject? a_Parent = null)
        : this(a_Name)
    {
        if (a_Parent != null)
            Attach(a_Parent);
        Awaken([this]);
    }

    SceneObject(string a_Name) => Name = a_Name;

    /// <summary>
    /// Creates an object that stays inactive until its scene is loaded, so that a tree can be built before any hook runs.
    /// </summary>
    public static SceneObject CreateDormant(string a_Name, SceneObject? a_Parent = null)
    {
        SceneObject made = new(a_Name);
        if (a_Parent != null)
        {
            // Only the root of a dormant tree is flagged; its descendants are inactive through it.
            made.m_Awake = true;
            made.Attach(a_Parent);
        }
        return made;
    }

    /// <summary>Activates dormant trees: calls all OnCreated hooks, then all OnEnabled hooks.</summary>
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

    /// <summary>The layer name by which cameras, ray casts and collisions filter objects.</summary>
    public string Layer { get; set; } = "Default";

    /// <summary>The object's own flag, regardless of its ancestors.</summary>
    public bool ActiveSelf => m_ActiveSelf;

    /// <summary>Whether the object and all its ancestors are active.</summary>
    public bool Active { get; private set; }

    /// <summary>Whether the object survives scene loads. Applies only to root objects.</summary>
    public bool KeepAcrossScenes { get; set; }

    /// <summary>The names from the root to this object, separated by "/", for log messages.</summary>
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

    // ---- hierarchy

    /// <summary>
    /// Reparents the object; null makes it a root. Keeps the world transform, or the local one if <paramref name="a_KeepWorld"/>
    /// is false.
    /// </summary>
    public void SetParent(SceneObject? a_Parent, bool a_KeepWorld = true)
    {
        if (a_Parent == Parent || Destroyed)
            return;
        for (SceneObject? above = a_Parent; above != null; above = above.Parent)
        {
            if (above == this)
                throw new InvalidOperationException($"{Path} cannot be its own ancestor");
        }

        System.Numerics.Vector3 position = Position;
        System.Numerics.Quaternion rotation = Rotation;
        System.Numerics.Vector3 scale = Scale;
        Detach();
        if (a_Parent != null)
            Attach(a_Parent);
        else if (m_Awake)
            Scenes.AddRoot(this);
        if (a_KeepWorld)
        {
            Position = position;
            Rotation = rotation;
            Scale = scale;
        }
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

    /// <summary>The index among the parent's children. Later siblings are drawn on top.</summary>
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

    /// <summary>Destroys the object and its descendants at the end of the frame.</summary>
    public void Destroy()
    {
        if (!Destroyed)
            Hooks.QueueDestroy(this);
    }

    /// <summary>Destroys the object and its descendants immediately.</summary>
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
        // Guards against re-entry: OnDisabled or OnDestroyed may destroy the component again.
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
