namespace Pobbles.Game;

/// <summary>
/// A component with one instance per scene, available through <see cref="Instance"/>. The first one created becomes the instance;
/// after it is destroyed, another can take over.
/// </summary>
public abstract class BehaviourSingleton<T> : Component
    where T : BehaviourSingleton<T>
{
    static T? s_Instance;
    static int s_LastSearchedSceneLoad = -1;

    /// <summary>
    /// Null if there is no instance. Searches once after each scene load, so it also finds a component whose OnCreated has not
    /// run yet.
    /// </summary>
    public static T? Instance
    {
        get
        {
            if (s_Instance.IsAlive())
                return s_Instance;
            if (s_LastSearchedSceneLoad != Scenes.LoadCount)
            {
                s_LastSearchedSceneLoad = Scenes.LoadCount;
                return SlowAccessInstance;
            }
            return null;
        }
    }

    /// <summary>
    /// Searches on every call while there is no instance. Use it for one created in code whose OnCreated has not run yet.
    /// </summary>
    public static T? SlowAccessInstance => s_Instance = s_Instance.OrNone() ?? Scenes.Find<T>();

    private protected virtual bool IsPersistent => false;

    protected override void OnCreated()
    {
        if (this is not T)
        {
            string kind = IsPersistent ? "BehaviourSingletonPersistent" : "BehaviourSingleton";
            Log.Error(
                $"{kind} has been initialised for type [{GetType().FullName}], but the instance is for type [{typeof(T).FullName}]."
            );
            return;
        }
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

    static BehaviourSingleton() =>
        Statics.OnReset(() =>
        {
            s_Instance = null;
            s_LastSearchedSceneLoad = -1;
        });
}

/// <summary>A singleton that survives scene loads and is created on first use if no scene contains one.</summary>
public abstract class BehaviourSingletonPersistent<T> : BehaviourSingleton<T>
    where T : BehaviourSingletonPersistent<T>, new()
{
    /// <summary>Null only while the application is quitting.</summary>
    public static new T? Instance => BehaviourSingleton<T>.Instance ?? (Application.IsQuitting ? null : Create());

    private protected override bool IsPersistent => true;

    protected override void OnCreated()
    {
        Owner.KeepAcrossScenes = true;
        base.OnCreated();
    }

    static T Create()
    {
        SceneObject owner = new(typeof(T).FullName + "_AutoCreated");
        Log.Info($"Auto-creating Behaviour Singleton of type [{typeof(T).FullName}].", owner);
        return owner.Add<T>();
    }
}

/// <summary>Keeps its object across scene loads. A game restart destroys all objects with this component.</summary>
public sealed class PersistentScript : Component
{
    protected override void OnCreated() => Owner.KeepAcrossScenes = true;
}
