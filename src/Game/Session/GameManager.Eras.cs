using System.Collections;

namespace Pobbles.Game;

// The one way onto an island, and what begins once the player stands there.
public sealed partial class GameManager
{
    const float MUSIC_FADE_SECONDS = 1.8f;

    public bool LoadIntoCurrentPlayersEra() => LoadIntoEraScene(Era.None, PlayerProgressManager.CurrentPlayerInstance, false);

    /// <summary>
    /// Loads the scene of an era, or of the player's latest one when that era is not open or has no scene. False when there is
    /// no scene at all; then nothing has changed.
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
        DisableInput = true;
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
            if (!this.IsAlive())
                return;
            StartRoutine(Uncover(PLXApplication.LoadLevel(scene), a_OnLoaded));
            CurrencyManager.LocalPlayerInstance?.ReloadData();
            a_OnTransitionInFinished?.Invoke();
        }
    }

    /// <summary>The first frame of an island takes longer than others, so it is drawn under the cover.</summary>
    IEnumerator Uncover(SceneLoad a_Scene, Action? a_OnLoaded)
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
        {
            DisableInput = false;
            ScolaServerManager.checkVersionUpToDate(ShowNews);
        }
        ServerSaveDataManager.RemotePlayerInstance?.Owner.SetParent(null);
        a_OnLoaded?.Invoke();
    }

    /// <summary>News wait until nothing else is showing, and are no matter for a child who gets presents or has to learn.</summary>
    void ShowNews()
    {
        if (
            IsStudyModeEnabled
            || ScolaServerManager.GetCurrentUser()?.gifts is { Length: > 0 }
            || InvasionManager.IsDoingInvasion
        )
        {
            return;
        }

        UIManager.Instance?.QueueOnStackEmptiedEvent(OpenBanner);
    }

    static void OpenBanner() => UIPopup_Banner.Instance?.OpenOnArrival();

    void OnSceneLoaded(string a_Name, int a_Number, bool a_Added)
    {
        // What is added to a scene belongs to it.
        if (a_Added)
            return;
        (IsInWorldMap, IsInMinigameScene, m_IsInMainMenu) = (
            HelperFunctions.IsInAgeScene(),
            HelperFunctions.IsInMiniGameScene(),
            HelperFunctions.IsInMainMenuScene()
        );
        if (IsInWorldMap)
        {
            IsLoggingIn = false;
            StartRoutine(LoadedIntoWorld());
        }
        DoSessionTimeoutCheck();
    }

    IEnumerator LoadedIntoWorld()
    {
        yield return null;
        yield return null;
        Action? arrived = m_OnLoadedIntoWorldE;
        m_OnLoadedIntoWorldE = null;
        arrived.Raise();
        Log.Info("Loaded into world map!");
        if (IsStartingTutorialCompleted && CheckForStudyMode())
        {
            CheckForDailyBonus();
            while (DailyRewardPopup.Instance is { Active: true })
                yield return null;
            EnableStudyMode();
            yield break;
        }
        ProgressionPointManager.Instance?.StartCheckingForProgressionPoints();
        while (ProgressionPointManager.Instance?.IsAnyProgressionPointActive() == true)
            yield return null;
        StartCheckingPlayTimer();
        yield return null;
        if (!ServerSaveDataManager.IsInLocalPlayerInstance || !IsStartingTutorialCompleted)
            yield break;
        while (UIManager.Instance is { StackOccupied: true } || TransitionOverlay.Instance is { Active: true })
            yield return null;

        CheckForDailyBonus();
        while (DailyRewardPopup.Instance is { Active: true })
            yield return null;
        if (CheckForStudyMode())
            EnableStudyMode();
    }
}
