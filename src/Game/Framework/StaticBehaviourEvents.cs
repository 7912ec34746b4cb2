namespace Pobbles.Game;

/// <summary>
/// Passes the notices of the program on, and is host to routines that must outlive the object and the scene that start
/// them. Such a routine tests that what it works on is still there.
/// </summary>
public sealed class StaticBehaviourEvents : BehaviourSingletonPersistent<StaticBehaviourEvents>
{
    public event Action? BrixUpdate;
    public event Action? BrixOnApplicationQuit;

    /// <summary>With the number of a scene that replaced the one before; scenes that are added are not told.</summary>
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

    // ---- anybody may pass a notice on

    public void UpdateEvent() => BrixUpdate.Raise();

    public void OnApplicationQuitEvent() => BrixOnApplicationQuit.Raise();

    public void OnApplicationPauseEvent(bool a_Paused) => BrixOnApplicationPause.Raise(a_Paused);

    public void OnApplicationFocusEvent(bool a_Focused) => BrixOnApplicationFocus.Raise(a_Focused);

    public void OnLevelWasLoadedEvent(int a_Number) => BrixOnLevelWasLoaded.Raise(a_Number);
}
