namespace Pobbles.Game;

/// <summary>
/// Forwards application events and runs routines that must outlive their object or scene. Such a routine must check that the
/// objects it uses are still alive.
/// </summary>
public sealed class StaticBehaviourEvents : BehaviourSingletonPersistent<StaticBehaviourEvents>
{
    public event Action? BrixUpdate;
    public event Action? BrixOnApplicationQuit;

    /// <summary>Raised with the scene's index after a scene load. Additive loads do not raise it.</summary>
    public event Action<int>? BrixOnLevelWasLoaded;
    public event Action<bool>? BrixOnApplicationPause;
    public event Action<bool>? BrixOnApplicationFocus;

    protected override void OnCreated()
    {
        base.OnCreated();
        Scenes.Loaded += OnSceneLoaded;
        Application.Closing += OnApplicationQuitEvent;
        Application.Paused += OnApplicationPauseEvent;
        Application.Focused += OnApplicationFocusEvent;
    }

    protected override void OnFrame() => UpdateEvent();

    protected override void OnDestroyed()
    {
        Scenes.Loaded -= OnSceneLoaded;
        Application.Closing -= OnApplicationQuitEvent;
        Application.Paused -= OnApplicationPauseEvent;
        Application.Focused -= OnApplicationFocusEvent;
    }

    void OnSceneLoaded(string a_Name, int a_Number, bool a_Added)
    {
        if (!a_Added)
            OnLevelWasLoadedEvent(a_Number);
    }

    // ---- Public, so that other code can raise the events

    public void UpdateEvent() => BrixUpdate.Raise();

    public void OnApplicationQuitEvent() => BrixOnApplicationQuit.Raise();

    public void OnApplicationPauseEvent(bool a_Paused) => BrixOnApplicationPause.Raise(a_Paused);

    public void OnApplicationFocusEvent(bool a_Focused) => BrixOnApplicationFocus.Raise(a_Focused);

    public void OnLevelWasLoadedEvent(int a_Number) => BrixOnLevelWasLoaded.Raise(a_Number);
}
