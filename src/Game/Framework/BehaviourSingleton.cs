namespace Pobbles.Game;

/// <summary>
/// A component of which a scene has one, reached from anywhere through <see cref="Instance"/>. The first that wakes is it;
/// once it is destroyed, the next one takes its place.
/// </summary>
public abstract class BehaviourSingleton<T> : Component
    where T : BehaviourSingleton<T>
{
    static T? s_Instance;
    static int s_SearchedAfter = -1;

    /// <summary>
    /// None when there is none. One that has not woken yet is found, too: each scene that arrives is searched once.
    /// </summary>
    public static T? Instance
    {
        get
        {
            if (s_Instance.IsAlive())
                return s_Instance;
            if (s_SearchedAfter != Scenes.LoadCount)
            {
                s_SearchedAfter = Scenes.LoadCount;
                return SlowAccessInstance;
            }
            return null;
        }
    }

    /// <summary>Searches each time that there is none: for one that code made and that has not woken yet.</summary>
    public static T? SlowAccessInstance => s_Instance = s_Instance.OrNone() ?? Scenes.Find<T>();

    protected override void OnCreated()
    {
        if (s_Instance.IsAlive() && s_Instance != this)
        {
            Log.Warning(
                $"An instance of type [{typeof(T).FullName}] already exists, and you are trying to create another one on Object [{Owner.Name}].",
                s_Instance
            );
            return;
        }
        s_Instance = (T)this;
    }
}

/// <summary>A singleton that survives scene loads, and is made on first use when no scene brings one.</summary>
public abstract class BehaviourSingletonPersistent<T> : BehaviourSingleton<T>
    where T : BehaviourSingletonPersistent<T>, new()
{
    /// <summary>None only while the program ends.</summary>
    public static new T? Instance => BehaviourSingleton<T>.Instance ?? (Application.IsQuitting ? null : Create());

    protected override void OnCreated()
    {
        Owner.KeepAcrossScenes = true;
        base.OnCreated();
    }

    static T Create()
    {
        SceneObject owner = new(typeof(T).FullName + "_AutoCreated");
        Log.Warning($"Auto-creating Behaviour Singleton of type [{typeof(T).FullName}].", owner);
        return owner.Add<T>();
    }
}

/// <summary>Keeps its object across scene loads until the game restarts, which destroys every object that has it.</summary>
public sealed class PersistentScript : Component
{
    protected override void OnCreated() => Owner.KeepAcrossScenes = true;
}
