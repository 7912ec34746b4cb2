using System.Collections;

namespace Pobbles.Game;

// Loading an era's scene, and the checks that run once the island is loaded.
public sealed partial class GameManager
{
    const float MUSIC_FADE_SECONDS = 1.8f;

    public bool LoadIntoCurrentPlayersEra() => LoadIntoEraScene(Era.None, PlayerProgressManager.CurrentPlayerInstance, false);

    /// <summary>
    /// Loads the era's scene, or that of the player's latest era if the given one is locked or has no scene. Returns false and
    /// changes nothing if no scene can be loaded.
    /// </summary>
    public bool LoadIntoEraScene(
        Era a_Era = Era.None,
        PlayerProgressManager? a_Progress = null,
        bool a_UseTransitionIn = true,
        Action? a_OnLoaded = null,
        Action? a_OnTransitionInFinished = null
    )
    {
        a_Progress ??= PlayerProgressManager.LocalPlayerInstance;
        if (a_Progress == null || SceneFor(a_Era, a_Progress) is not { } scene)
            return false;
        // The new scene frees it.
        InputLock.Block(InputAreas.All);
        if (a_UseTransitionIn && TransitionOverlay.Instance is { } overlay)
        {
            Delay.Frames(1, () => overlay.FadeIn(OnTransitionInFinished, false), this);
            AudioManager.Instance?.FadeMusicVolume(0, MUSIC_FADE_SECONDS);
        }
        else
        {
            OnTransitionInFinished();
        }
        return true;

        void OnTransitionInFinished()
        {
            if (ServerSaveDataManager.IsInLocalPlayerInstance)
                InvasionScheduler.CheckForInvasions(ChangeScene);
            else
                ChangeScene();
        }

        void ChangeScene()
        {
            // An era that loads together with the restart would replace the scene that resets the game.
            if (!this.IsAlive() || m_IsLeaving)
                return;
            StartRoutine(FadeOutAfterLoad(PLXApplication.LoadLevel(scene), a_OnLoaded));
            CurrencyManager.LocalPlayerInstance?.ReloadData();
            a_OnTransitionInFinished?.Invoke();
        }
    }

    /// <summary>Fades the overlay out one frame after the load, to hide the island's slow first frame.</summary>
    IEnumerator FadeOutAfterLoad(SceneLoad a_Scene, Action? a_OnLoaded)
    {
        yield return a_Scene;
        yield return null;
        TransitionOverlay.Instance?.FadeOut(() => OnTransitionOutFinished(a_OnLoaded));
    }

    static string? SceneFor(Era a_Era, PlayerProgressManager a_Progress)
    {
        IEnumerable<Era> wanted = a_Progress.HasAgeBeenUnlocked(a_Era)
            ? [a_Era, a_Progress.GetLatestAge()]
            : [a_Progress.GetLatestAge()];
        return wanted
            .Concat(a_Progress.GetUnlockedAges().Reverse())
            .Where(a_Age => a_Age is > Era.None and < Era.Last)
            .Select(HelperFunctions.GetSceneNameForEra)
            .FirstOrDefault(PLXApplication.CanStreamedLevelBeLoaded);
    }

    void OnTransitionOutFinished(Action? a_OnLoaded)
    {
        if (ProgressionPointManager.Instance?.IsAnyProgressionPointActive() != true)
            ScolaServerManager.checkVersionUpToDate(ShowNews);
        ServerSaveDataManager.RemotePlayerInstance?.Owner.SetParent(null);
        a_OnLoaded?.Invoke();
    }

    /// <summary>
    /// Queues the news banner until no popup is open. Skipped in study mode, when an invasion is announced or fought, and if the user has gifts.
    /// </summary>
    void ShowNews()
    {
        bool hasGifts = ScolaServerManager.GetCurrentUser()?.gifts is { Length: > 0 };
        if (IsStudyModeEnabled || hasGifts || InvasionManager.IsDoingInvasion || InvasionManager.IsAnnouncing)
            return;

        UIManager.Instance?.QueueOnStackEmptiedEvent(OpenBanner);
    }

    static void OpenBanner()
    {
        if (!Interruption.Postpone(OpenBanner))
            UIPopup_Banner.Instance?.OpenOnArrival();
    }

    void OnSceneLoaded(string a_Name, int a_Number, bool a_Added)
    {
        // An additive load does not change which kind of scene this is.
        if (a_Added)
            return;
        IsInWorldMap = HelperFunctions.IsInAgeScene();
        IsInMinigameScene = HelperFunctions.IsInMiniGameScene();
        m_IsInMainMenu = HelperFunctions.IsInMainMenuScene();
        if (IsInWorldMap)
        {
            IsLoggingIn = false;
            StartRoutine(LoadedIntoWorld());
        }
    }

    IEnumerator LoadedIntoWorld()
    {
        yield return null;
        yield return null;
        Guard.RaiseOnce(ref m_OnLoadedIntoWorldE);
        Log.Info("Loaded into world map!");
        StartingTutorial.RememberPlayer();
        // A dialogue may delay the timer, which would show it later.
        CheckForPlaySessionReset();
        ShowPlayTime();
        // The game may have been closed, or the island left, before a level-up could be shown.
        PlayerProgressManager.LocalPlayerInstance?.AnnounceLevelUp();
        if (IsStartingTutorialCompleted && CheckForStudyMode())
        {
            CheckForDailyBonus();
            while (DailyRewardPopup.Instance is { Active: true })
                yield return null;
            EnableStudyMode();
            yield break;
        }
        while (ProgressionPointManager.Instance == null)
        {
            Log.Info("ProgressionPointManager.Instance == null! suspending loaded into world coroutine!");
            yield return null;
        }
        ProgressionPointManager.Instance?.StartCheckingForProgressionPoints();
        while (ProgressionPointManager.Instance?.IsAnyProgressionPointActive() == true)
            yield return null;
        StartCheckingPlayTimer();
        yield return null;
        InvasionManager.Instance?.CheckForActiveInvasion();
        if (!ServerSaveDataManager.IsInLocalPlayerInstance || !IsStartingTutorialCompleted)
            yield break;
        while (!Interruption.IsWelcome())
            yield return null;

        CheckForDailyBonus();
        while (DailyRewardPopup.Instance is { Active: true })
            yield return null;
        if (CheckForStudyMode())
            EnableStudyMode();
    }
}
