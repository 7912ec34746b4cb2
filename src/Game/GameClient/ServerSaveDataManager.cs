namespace Pobbles.Game;

/// <summary>
/// One player's saved state. The local instance holds the signed-in player's own and is the only one that is ever uploaded;
/// a second one stands for an island that is visited, or for a copy to play with.
/// </summary>
public sealed partial class ServerSaveDataManager : Component
{
    static ServerSaveDataManager? s_LocalPlayerInstance;
    static ServerSaveDataManager? s_RemotePlayerInstance;

    /// <summary>A save that the next load of the local player takes instead of the server's: for developers.</summary>
    public static byte[]? m_LocalPlayerOverrideBytes;

    /// <summary>Raised once; who wants to hear of the next load subscribes again.</summary>
    public event Action? OnDataLoaded;
    event Action? OnDataLoadedPrivateEvent;

    /// <summary>After each upload: whether the server has the island now.</summary>
    public event Action<bool>? OnDataSaved;

    [Authored]
    bool m_IsLocalStaticInstance = true;
    readonly List<PlayerManager> m_PlayerManagers = [];

    public static ServerSaveDataManager? LocalPlayerInstance => Find(ref s_LocalPlayerInstance, true);

    /// <summary>The visited player's; none while the own island is shown.</summary>
    public static ServerSaveDataManager? RemotePlayerInstance => Find(ref s_RemotePlayerInstance, false);

    /// <summary>That of the island that is shown.</summary>
    public static ServerSaveDataManager? CurrentPlayerInstance => RemotePlayerInstance ?? LocalPlayerInstance;

    /// <summary>Whether the own island is shown.</summary>
    public static bool IsInLocalPlayerInstance => !s_RemotePlayerInstance.IsAlive();

    public bool HasReceivedServerData { get; private set; }

    static ServerSaveDataManager? Find(ref ServerSaveDataManager? a_Known, bool a_Local) =>
        a_Known.IsAlive()
            ? a_Known
            : a_Known = Scenes
                .FindAll<ServerSaveDataManager>(true)
                .LastOrDefault(a_Manager => a_Manager.m_IsLocalStaticInstance == a_Local);

    public static void ResetStaticData() => s_LocalPlayerInstance = s_RemotePlayerInstance = null;

    protected override void OnCreated()
    {
        if (m_IsLocalStaticInstance)
        {
            s_LocalPlayerInstance = this;
            Application.Paused += OnPaused;
            Application.Closing += SaveBeforeTheEnd;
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
        Application.Closing -= SaveBeforeTheEnd;
    }

    /// <summary>Binds the player's managers, in the order in which they lie below this object.</summary>
    void Initialise()
    {
        m_PlayerManagers.AddRange(Owner.AllBelow<PlayerManager>(true));
        foreach (PlayerManager manager in m_PlayerManagers)
            manager.SetServerSaveDataManager(this);
    }

    public void ReloadData()
    {
        foreach (PlayerManager manager in m_PlayerManagers)
            manager.ReloadData();
    }

    /// <summary>This player's manager of that kind.</summary>
    public T? Manager<T>()
        where T : PlayerManager => m_PlayerManagers.OfType<T>().FirstOrDefault(a_Manager => a_Manager.IsAlive());

    /// <summary>Runs the action now, or once when the save arrives.</summary>
    public void FireOnDataLoadedOrNow(Action? a_Action)
    {
        if (HasReceivedServerData)
            a_Action?.Invoke();
        else
            OnDataLoadedPrivateEvent += a_Action;
    }

    void TellThatDataIsLoaded()
    {
        HasReceivedServerData = true;
        Action? loaded = OnDataLoaded,
            waiting = OnDataLoadedPrivateEvent;
        OnDataLoaded = OnDataLoadedPrivateEvent = null;
        loaded.Raise();
        waiting.Raise();
    }

    /// <summary>Makes the save manager of another island, with a manager of each kind that the local player has.</summary>
    public static ServerSaveDataManager SetupSaveDataForRemotePlayer(SceneObject? a_Parent)
    {
        SceneObject owner = new("ServerSaveDataManager_RemotePlayerData", a_Parent);
        owner.SetActive(false);
        ServerSaveDataManager manager = owner.Add<ServerSaveDataManager>();
        manager.m_IsLocalStaticInstance = false;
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
        // From island to island: the one that is left goes only with its scene.
        while (RemotePlayerInstance is { } visited)
            visited.Owner.DestroyNow();
        s_RemotePlayerInstance = null;
    }
}
