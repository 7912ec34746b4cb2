using System.Collections;

namespace Pobbles.Game;

// The parental limit on play time. It applies to each 12-hour block of the server's clock.
public sealed partial class GameManager
{
    const int HOURS_IN_BLOCK = 12;
    const float PLAY_TIME_STEP_SECONDS = 30;

    Routine? m_PlaySessionRoutine;
    bool m_HasActivatedPlayLimitReachedSequence;

    public bool HasReachedPlayTimeLimit { get; private set; }

    DateTime IGameSession.GetDateTimeForStartOfThisPlaySessionBlock() => GetDateTimeForStartOfThisPlaySessionBlock();

    public static DateTime GetDateTimeForStartOfThisPlaySessionBlock()
    {
        DateTime now = ServerManager.GetEstimatedServerTimeNow();
        return now.Date.AddHours(now.Hour < HOURS_IN_BLOCK ? 0 : HOURS_IN_BLOCK);
    }

    public static DateTime GetDateTimeForEndOfThisPlaySessionBlock() =>
        GetDateTimeForStartOfThisPlaySessionBlock().AddHours(HOURS_IN_BLOCK);

    public static TimeSpan GetTimeRemainingUntilSessionTimerReset() =>
        GetDateTimeForEndOfThisPlaySessionBlock() - ServerManager.GetEstimatedServerTimeNow();

    public static DateTime GetDateTimeForStartOfThisDailyChallengeBlock() => ServerManager.GetEstimatedServerTimeNow().Date;

    public static DateTime GetDateTimeForEndOfThisDailyChallengeBlock() =>
        GetDateTimeForStartOfThisDailyChallengeBlock().AddDays(1);

    public static TimeSpan GetTimeRemainingUntilDailyChallengeReset() =>
        GetDateTimeForEndOfThisDailyChallengeBlock() - ServerManager.GetEstimatedServerTimeNow();

    public void StartCheckingPlayTimer()
    {
        HasReachedPlayTimeLimit = false;
        CheckForPlaySessionReset();
        m_PlaySessionRoutine?.Stop();
        m_PlaySessionRoutine = StartRoutine(CountPlayTime());
    }

    public void CheckForPlaySessionReset()
    {
        if (ServerSaveDataManager.LocalPlayerInstance is not { HasReceivedServerData: true } save)
            return;
        AccountData account = save.AccountData;
        DateTime block = GetDateTimeForStartOfThisPlaySessionBlock();
        TimeSpan sinceSavedBlock = block - account.PlaySessionBlockDateTime;
        if (sinceSavedBlock >= TimeSpan.Zero && sinceSavedBlock < TimeSpan.FromHours(HOURS_IN_BLOCK))
            return;

        Log.Info(
            $"Play session block reset! Current DateTime block [ {block} ], saved dateTime block [ {account.PlaySessionBlockDateTime} ]"
        );
        account.ResetSessionTimer();
    }

    static void ShowPlayTime()
    {
        if (ServerSaveDataManager.LocalPlayerInstance is { } save)
            UISessionLength.Instance?.SetPlaySessionLengthValueInMinutes((int)save.AccountData.PlaySessionTime);
    }

    IEnumerator CountPlayTime()
    {
        yield return null;
        for (double minutes = 0; ; )
        {
            if (ServerSaveDataManager.LocalPlayerInstance is { } save)
            {
                CheckForPlaySessionReset();
                AccountData account = save.AccountData;
                account.AddToSessionTime((float)minutes);
                ShowPlayTime();
                int limit = ScolaServerManager.GetCurrentUser()?.settings?.timelimit ?? Constants.PLAY_TIME_LIMIT_UNLIMITED;
                HasReachedPlayTimeLimit = limit > Constants.PLAY_TIME_LIMIT_UNLIMITED && account.PlaySessionTime >= limit;
            }
            double before = Clock.Real;
            yield return Wait.Seconds(PLAY_TIME_STEP_SECONDS);
            minutes = (Clock.Real - before) / 60;
        }
    }

    /// <summary>Starts the play-limit sequence once no popup, transition, progression point or dialogue is active.</summary>
    void WatchPlayLimit()
    {
        if (!HasReachedPlayTimeLimit || m_HasActivatedPlayLimitReachedSequence || !IsInWorldMap || m_IsLeaving)
            return;
        if (UIManager.Instance is not { IsScreenTaken: false } || TransitionOverlay.Instance is { Active: true })
            return;
        if (ProgressionPointManager.Instance?.IsAnyProgressionPointActive() == true)
            return;
        if (DialogueManager.Instance is { IsAnyDialogueActive: true })
            return;

        ActivatePlayLimitReachedSequence();
    }

    public void ActivatePlayLimitReachedSequence()
    {
        if (m_HasActivatedPlayLimitReachedSequence)
            return;
        m_HasActivatedPlayLimitReachedSequence = true;
        if (SceneLightingHelper.Instance is not { } light)
        {
            ShowPlayLimit();
            return;
        }
        DisableInput = true;
        light.BeginTransitionToNight(ShowPlayLimit);
    }

    void ShowPlayLimit()
    {
        if (UIManager.Instance is { } screens)
            screens.DisableInput = false;
        KeepShowing(a_Popup =>
            a_Popup.Show2ButtonPopup(
                "Play Limit Reached!",
                "That's all for the day! Your Pobbles need some rest. See you tomorrow!",
                "Reload",
                "Logout",
                GameResetter.RestartGame,
                LogOutForToday,
                LogOutForToday
            )
        );
    }

    void LogOutForToday()
    {
        if (DeviceNotificationManager.Instance is { } notifications)
        {
            notifications.CancelAllNotifications();
            notifications.DisableNotificationScheduling();
            notifications.ScheduleNotificationInstantly(
                GetTimeRemainingUntilSessionTimerReset(),
                "Play Tovrin Pobbles!",
                "Play session timer has reset!",
                true
            );
        }
        m_HasActivatedPlayLimitReachedSequence = false;
        LogoutButton.LogOut();
    }
}
