/*
 * Registers components for the engine's callbacks and invokes them, logging what they throw.
 * Create lists a component once and Refresh tracks whether it is live; the step and frame passes
 * skip it until FirstFrames has started it. Destroyed components stay listed until a later pass
 * drops them, and queued destruction waits for FlushDestroyed.
 */
using System.Reflection;

namespace Pobbles.Engine;

/// <summary>Tracks which components override which hooks, and calls them in order of creation.</summary>
static class Hooks
{
    [Flags]
    enum Kinds
    {
        None = 0,
        Fixed = 1,
        Frame = 2,
        Late = 4,
    }

    static readonly Dictionary<Type, Kinds> s_Kinds = [];
    static readonly List<Component> s_New = [],
        s_Fixed = [],
        s_Frame = [],
        s_Late = [];
    static readonly List<SceneObject> s_ObjectsToDestroy = [];
    static readonly List<Component> s_ComponentsToDestroy = [];

    /// <summary>
    /// A hook counts as overridden if the method found on the type is declared outside Component.
    /// The result is cached per type: overriding OnFrame and OnLateFrame gives 2 | 4 = 6.
    /// </summary>
    static Kinds Of(Type a_Type)
    {
        if (s_Kinds.TryGetValue(a_Type, out Kinds kinds))
            return kinds;
        bool Has(string a_Hook) =>
            a_Type.GetMethod(a_Hook, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, [])!.DeclaringType
            != typeof(Component);
        kinds =
            (Has(nameof(Component.OnFixedStep)) ? Kinds.Fixed : 0)
            | (Has(nameof(Component.OnFrame)) ? Kinds.Frame : 0)
            | (Has(nameof(Component.OnLateFrame)) ? Kinds.Late : 0);
        return s_Kinds[a_Type] = kinds;
    }

    /// <summary>Registers the component and calls OnCreated, the first time that its object is active.</summary>
    public static void Create(Component a_Component)
    {
        if (a_Component.IsCreated || a_Component.Destroyed || !a_Component.Owner.Active)
            return;
        // Set before OnCreated runs, so that a hook that toggles its object and gets back here
        // returns at the check above.
        a_Component.IsCreated = true;
        s_New.Add(a_Component);
        Kinds kinds = Of(a_Component.GetType());
        if (kinds.HasFlag(Kinds.Fixed))
            s_Fixed.Add(a_Component);
        if (kinds.HasFlag(Kinds.Frame))
            s_Frame.Add(a_Component);
        if (kinds.HasFlag(Kinds.Late))
            s_Late.Add(a_Component);
        Call(a_Component, static c => c.OnCreated());
    }

    /// <summary>Calls OnEnabled or OnDisabled if the component's effective state has changed.</summary>
    public static void Refresh(Component a_Component)
    {
        bool running = a_Component.IsCreated && a_Component.EnabledAndActive;
        if (running == a_Component.IsLive)
            return;
        // Stored before the hook, which may change the state again: if OnEnabled sets Enabled to
        // false, the nested call sees the component as live and calls OnDisabled.
        a_Component.IsLive = running;
        if (running)
            Call(a_Component, static c => c.OnEnabled());
        else
            Call(a_Component, static c => c.OnDisabled());
    }

    public static void Call(Component a_Component, Action<Component> a_Hook)
    {
        try
        {
            a_Hook(a_Component);
        }
        catch (Exception e)
        {
            Log.Error(e, a_Component);
        }
    }

    public static void FirstFrames()
    {
        // The list may grow: components created in OnFirstFrame get their own call in this same pass.
        for (int i = 0; i < s_New.Count; i++)
            Start(s_New[i]);
        // Components that are not live yet stay listed, and start in the first pass that finds
        // them live.
        s_New.RemoveAll(static c => c.IsStarted || c.Destroyed);
    }

    static void Start(Component a_Component)
    {
        if (a_Component.IsStarted || !a_Component.IsLive)
            return;
        a_Component.IsStarted = true;
        Call(a_Component, static c => c.OnFirstFrame());
    }

    public static void FixedSteps() => Run(s_Fixed, static c => c.OnFixedStep());

    public static void Frames() => Run(s_Frame, static c => c.OnFrame());

    public static void LateFrames() => Run(s_Late, static c => c.OnLateFrame());

    static void Run(List<Component> a_Components, Action<Component> a_Hook)
    {
        bool anyDestroyed = false;
        // The count is taken once, so components added by a hook wait for the next pass.
        for (int i = 0, count = a_Components.Count; i < count; i++)
        {
            Component component = a_Components[i];
            if (component.Destroyed)
                anyDestroyed = true;
            else if (component is { IsStarted: true, IsLive: true })
                Call(component, a_Hook);
        }
        // Removing inside the loop would shift the indices still to be visited.
        if (anyDestroyed)
            a_Components.RemoveAll(static c => c.Destroyed);
    }

    public static void QueueDestroy(SceneObject a_Object) => s_ObjectsToDestroy.Add(a_Object);

    public static void QueueDestroy(Component a_Component) => s_ComponentsToDestroy.Add(a_Component);

    /// <summary>Destroys the components and objects that were queued during the frame.</summary>
    public static void FlushDestroyed()
    {
        // Count is read afresh because destruction hooks may queue more. Objects queued by this
        // loop still go in this flush, but components queued by the object loop wait for the next
        // one.
        for (int i = 0; i < s_ComponentsToDestroy.Count; i++)
            s_ComponentsToDestroy[i].DestroyNow();
        s_ComponentsToDestroy.Clear();
        for (int i = 0; i < s_ObjectsToDestroy.Count; i++)
            s_ObjectsToDestroy[i].DestroyNow();
        s_ObjectsToDestroy.Clear();
    }
}
