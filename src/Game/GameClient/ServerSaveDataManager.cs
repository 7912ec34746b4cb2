namespace Pobbles.Game;

/// <summary>
/// Holds one player's save. The local instance belongs to the logged-in player and is the only one ever uploaded. A remote
/// instance holds a visited island or a temporary copy.
/// </summary>
public sealed partial class ServerSaveDataManager : Component
{
    static ServerSaveDataManager? s_LocalPlayerInstance;
    static ServerSaveDataManager? s_RemotePlayerInstance;

    /// <summary>For developers: a save to load for the local player in place of the server's, once.</summary>
    public static byte[]? m_LocalPlayerOverrideBytes;

    /// <summary>Raised when a save has loaded. Subscribers are removed afterwards.</summary>
    public event Action? OnDataLoaded;
    event Action? OnDataLoadedPrivateEvent;

    /// <summary>Raised with true when an upload succeeds, and with false when saving gives up.</summary>
    public event Action<bool>? OnDataSaved;

    [Authored]
    bool m_IsLocalStaticInstance = true;
    readonly List<PlayerManager> m_PlayerManagers = [];

    public static ServerSaveDataManager? LocalPlayerInstance => Find(ref s_LocalPlayerInstance, true);

    /// <summary>The visited player's save. Null on the player's own island.</summary>
    public static ServerSaveDataManager? RemotePlayerInstance => s_RemotePlayerInstance.OrNone();

    /// <summary>The save of the island being shown.</summary>
    public static ServerSaveDataManager? CurrentPlayerInstance => RemotePlayerInstance ?? LocalPlayerInstance;

    /// <summary>True unless another player's island is being visited.</summary>
    public static bool IsInLocalPlayerInstance => !s_RemotePlayerInstance.IsAlive();

    public bool HasReceivedServerData { get; private set; }

    static ServerSaveDataManager? Find(ref ServerSaveDataManager? a_Cached, bool a_Local)
    {
        if (!a_Cached.IsAlive())
        {
            a_Cached = Scenes
                .FindAll<ServerSaveDataManager>(true)
                .LastOrDefault(a_Manager => a_Manager.m_IsLocalStaticInstance == a_Local);
        }
        return a_Cached;
    }

    public static void ResetStaticData() => s_LocalPlayerInstance = s_RemotePlayerInstance = null;

    protected override void OnCreated()
    {
        if (m_IsLocalStaticInstance)
        {
            s_LocalPlayerInstance = this;
            Application.Paused += OnPaused;
            Application.Closing += SaveOnQuit;
        }
        else
        {
            s_RemotePlayerInstance = this;
        }
        Initialise();
    }

    protected override void OnDestroyed()
    {
        Application.Paused -= OnPaused;
        Application.Closing -= SaveOnQuit;
    }

    /// <summary>Binds the player managers below this object, in hierarchy order.</summary>
    void Initialise()
    {
        m_PlayerManagers.AddRange(Owner.AllBelow<PlayerManager>(true));
        foreach (PlayerManager manager in m_PlayerManagers)
            manager.SetServerSaveDataManager(this);
    }

    /// <summary>Looks up the local and the visited player's instance, if they are not known yet.</summary>
    public static void LoadTargetPlayerData()
    {
        Find(ref s_LocalPlayerInstance, true);
        Find(ref s_RemotePlayerInstance, false);
    }

    public void ReloadData()
    {
        LoadTargetPlayerData();
        foreach (PlayerManager manager in m_PlayerManagers)
            manager.ReloadData();
    }

    /// <summary>Returns this player's manager of the given type, or null.</summary>
    public T? Manager<T>()
        where T : PlayerManager => m_PlayerManagers.OfType<T>().FirstOrDefault(a_Manager => a_Manager.IsAlive());

    /// <summary>Runs the action now if the save has loaded, and otherwise once it loads.</summary>
    public void FireOnDataLoadedOrNow(Action? a_Action)
    {
        if (HasReceivedServerData)
            a_Action?.Invoke();
        else
            OnDataLoadedPrivateEvent += a_Action;
    }

    void RaiseDataLoaded()
    {
        HasReceivedServerData = true;
        Action? loaded = OnDataLoaded,
            waiting = OnDataLoadedPrivateEvent;
        OnDataLoaded = OnDataLoadedPrivateEvent = null;
        loaded.Raise();
        waiting.Raise();
    }

    /// <summary>Creates a remote save manager with its own instance of each of the local player's managers.</summary>
    public static ServerSaveDataManager SetupSaveDataForRemotePlayer(SceneObject? a_Parent)
    {
        SceneObject owner = new("ServerSaveDataManager_RemotePlayerData", a_Parent);
        owner.SetActive(false);
        ServerSaveDataManager manager = owner.Add<ServerSaveDataManager>();
        manager.m_IsLocalStaticInstance = false;
        s_RemotePlayerInstance = manager;
        foreach (PlayerManager local in LocalPlayerInstance?.m_PlayerManagers ?? [])
        {
            Type kind = local.GetType();
            new SceneObject(kind.Name + "_RemotePlayerData", owner).Add(kind);
        }
        owner.SetActive(true);
        return manager;
    }

    public static void ClearRemotePlayerInstance()
    {
        RemotePlayerInstance?.Owner.DestroyNow();
        s_RemotePlayerInstance = null;
    }

    static ServerSaveDataManager() =>
        Statics.OnReset(() =>
        {
            ResetStaticData();
            m_LocalPlayerOverrideBytes = null;
        });
}
