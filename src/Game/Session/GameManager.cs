/*
 * Ties the session to the rest of the game by subscribing to server, scene, avatar, connection,
 * level and badge events, and drives the checks that run in each frame. OnCreated registers the
 * manager with the server and hooks the static events, OnFirstFrame hooks the other managers'
 * instances, and OnDestroyed takes these handlers off again. A handler added in one of the first
 * two needs its counterpart in the last.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>
/// Manages the player's session from the game-server login until the next restart: downloading the save, loading era scenes,
/// the play-time limit and logging out.
/// </summary>
public sealed partial class GameManager : BehaviourSingleton<GameManager>, IGameSession
{
    /// <summary>
    /// Set in OnFirstFrame and null before that, so handlers that can run earlier must check it.
    /// </summary>
    ServerSaveDataManager? m_SSDM;

    /// <summary>Raised when an island has loaded. Subscribers are removed afterwards.</summary>
    public event Action? m_OnLoadedIntoWorldE;

    /// <summary>Raised when the player logs out. Subscribers are removed afterwards.</summary>
    public event Action? m_OnUserLoggedOut;

    /// <summary>Raised after each game-server login, once the player's profile has arrived.</summary>
    public static event Action? OnUserLoggedIn;

    public bool IsInWorldMap { get; private set; }
    public bool IsInMinigameScene { get; private set; }
    bool m_IsInMainMenu;

    /// <summary>
    /// Created on first use and then kept for the life of this manager.
    /// </summary>
    InputLock InputLock => field ??= new(this);
    /// <summary>
    /// The session timeout is checked, and the time of last activity renewed, only while this is
    /// true.
    /// </summary>
    public bool IsInSessionTrackedScene => IsInWorldMap || IsInMinigameScene || m_IsInMainMenu;

    protected override void OnCreated()
    {
        base.OnCreated();
        ServerManager.Session = this;
        Scenes.Loaded += OnSceneLoaded;
        ServerManager.OnServerResponseError += OnServerError;
        ServerManager.OnServerResponse += OnServerSuccess;
        AvatarManager.OnLocalPlayerAvatarIDSetE += OnAvatarSet;
    }

    /// <summary>
    /// A manager that does not exist by now is skipped and not looked for again, so its events stay
    /// unheard.
    /// </summary>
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

    /// <summary>
    /// The timeout check comes last because it may leave the session.
    /// </summary>
    protected override void OnFrame()
    {
        ReopenNotice();
        WatchPlayLimit();
        DoSessionTimeoutCheck();
    }

    protected override void OnDestroyed()
    {
        // Another manager may have registered itself in the meantime, and its registration must
        // survive the end of this one.
        if (ServerManager.Session == this)
            ServerManager.Session = null;
        // Static events outlive this object. Without the removal they would go on calling a
        // destroyed manager.
        Scenes.Loaded -= OnSceneLoaded;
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

    /// <summary>
    /// The event's own numbers are ignored; the profile gets the cumulative level.
    /// </summary>
    void OnLevelAttained(int a_Before, int a_After) =>
        UpdatePlayerLevelProfileExtension(PlayerProgressManager.LocalPlayerInstance!.CurrentPlayerLevelCumulative);

    /// <summary>
    /// An avatar set before the server data has arrived is not written to the account. Afterwards
    /// the account is changed first, and then the user's entry in the value store is updated.
    /// </summary>
    void OnAvatarSet(string a_Avatar)
    {
        if (m_SSDM.OrNone() is not { HasReceivedServerData: true } save)
            return;
        AccountData account = save.AccountData;
        account.SelectedAvatarID = a_Avatar;
        ScolaServerManager.UpdateUserInValueStore(ScolaServerManager.GetCurrentUser());
    }

    public void ViewTermsAndConditions() => WebPage.Open(Deployment.TermsPage);

    public void ViewPrivacyPolicy() => WebPage.Open(Deployment.PrivacyPage);

    /// <summary>
    /// Static state outlives a manager instance, so it is cleared through this callback. New
    /// changeable static state in this class needs a line here as well.
    /// </summary>
    static GameManager() =>
        Statics.OnReset(() =>
        {
            OnUserLoggedIn = null;
            s_PrevUser = null;
            isSwitchingUser = false;
        });
}
