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
        Application.Closing += OnClosing;
        Application.Paused += OnPaused;
        Application.Focused += OnFocused;
    }

    protected override void OnFrame() => BrixUpdate.Raise();

    protected override void OnDestroyed()
    {
        Scenes.Loaded -= OnSceneLoaded;
        Application.Closing -= OnClosing;
        Application.Paused -= OnPaused;
        Application.Focused -= OnFocused;
    }

    void OnSceneLoaded(string a_Name, int a_Number, bool a_Added)
    {
        if (!a_Added)
        {
            BrixOnLevelWasLoaded.Raise(a_Number);
        }
    }

    void OnClosing() => BrixOnApplicationQuit.Raise();
    void OnPaused(bool a_Paused) => BrixOnApplicationPause.Raise(a_Paused);
    void OnFocused(bool a_Focused) => BrixOnApplicationFocus.Raise(a_Focused);
}
