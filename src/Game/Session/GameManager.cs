using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>
/// The player's session, from the login on the game server until the game starts anew: the island's way from there and back,
/// the scenes of the eras, how long a child may play, and every way to leave.
/// </summary>
public sealed partial class GameManager : BehaviourSingleton<GameManager>, IGameSession
{
    ServerSaveDataManager? m_SSDM;

    /// <summary>Raised once, when the player stands on an island; who wants to hear of the next time subscribes again.</summary>
    public event Action? m_OnLoadedIntoWorldE;

    /// <summary>Raised once, when the player logs out.</summary>
    public event Action? m_OnUserLoggedOut;

    /// <summary>Each time that the game server has let a player in.</summary>
    public static event Action? OnUserLoggedIn;

    public bool IsInWorldMap { get; private set; }
    public bool IsInMinigameScene { get; private set; }
    bool m_IsInMainMenu;

    public bool IsInSessionTrackedScene => IsInWorldMap || IsInMinigameScene || m_IsInMainMenu;

    protected override void OnCreated()
    {
        base.OnCreated();
        ServerManager.Session = this;
        Scenes.Loaded += OnSceneLoaded;
        Application.Paused += OnPaused;
        ServerManager.OnServerResponseError += OnServerError;
        ServerManager.OnServerResponse += OnServerSuccess;
        AvatarManager.OnLocalPlayerAvatarIDSetE += OnAvatarSet;
    }

    protected override void OnFirstFrame()
    {
        if (InternetChecker.Instance is { } checker)
            checker.OnConnectionLostE += ShowInternetConnectionLostNotification;
        if (PlayerProgressManager.LocalPlayerInstance is { } progress)
            progress.m_OnLevelAttainedE += OnLevelAttained;
        if (BadgesManager.LocalPlayerInstance is { } badges)
            badges.m_OnAnyBadgeEarned += OnBadgeEarned;
        m_SSDM = ServerSaveDataManager.LocalPlayerInstance;
        m_SSDM?.FireOnDataLoadedOrNow(UpdateLikesBadgeData);
    }

    protected override void OnFrame()
    {
        RepeatNotice();
        WatchPlayLimit();
    }

    protected override void OnDestroyed()
    {
        if (ServerManager.Session == this)
            ServerManager.Session = null;
        Scenes.Loaded -= OnSceneLoaded;
        Application.Paused -= OnPaused;
        ServerManager.OnServerResponseError -= OnServerError;
        ServerManager.OnServerResponse -= OnServerSuccess;
        AvatarManager.OnLocalPlayerAvatarIDSetE -= OnAvatarSet;
        if (InternetChecker.Instance is { } checker)
            checker.OnConnectionLostE -= ShowInternetConnectionLostNotification;
        if (PlayerProgressManager.LocalPlayerInstance is { } progress)
            progress.m_OnLevelAttainedE -= OnLevelAttained;
        if (BadgesManager.LocalPlayerInstance is { } badges)
            badges.m_OnAnyBadgeEarned -= OnBadgeEarned;
    }

    void OnLevelAttained(int a_Before, int a_After) =>
        UpdatePlayerLevelProfileExtension(PlayerProgressManager.LocalPlayerInstance!.CurrentPlayerLevelCumulative);

    void OnAvatarSet(string a_Avatar)
    {
        if (m_SSDM.OrNone() is not { HasReceivedServerData: true } save)
            return;
        AccountData account = save.AccountData;
        account.SelectedAvatarID = a_Avatar;
        ScolaServerManager.UpdateUserInValueStore(ScolaServerManager.GetCurrentUser());
    }

    /// <summary>Neither the island nor the screens take input while it is set.</summary>
    public bool DisableInput
    {
        set
        {
            if (SceneInputManager.Instance is { } scene)
                scene.DisableInput = value;
            if (UIManager.Instance is { } screens)
                screens.DisableInput = value;
        }
    }

    public void ViewTermsAndConditions() => Application.OpenAddress(Deployment.TermsPage);

    public void ViewPrivacyPolicy() => Application.OpenAddress(Deployment.PrivacyPage);
}
