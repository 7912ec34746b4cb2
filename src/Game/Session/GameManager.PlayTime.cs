/*
 * Counts the minutes played in the current half-day and ends the session when the user's limit is
 * reached. StartCheckingPlayTimer starts a routine that adds the elapsed time to the account in
 * the island's save, resets it when a new block has begun and updates HasReachedPlayTimeLimit.
 * WatchPlayLimit acts on that flag at a suitable moment: the scene turns to night, then a notice
 * offers to reload or log out. Block limits are worked out in the player's time and converted to
 * server time, in which they are compared and stored.
 */
using System.Collections;

namespace Pobbles.Game;

// The parental limit on play time. It applies to each half of the player's day.
public sealed partial class GameManager
{
    const int HOURS_IN_BLOCK = 12;

    /// <summary>The change to summer time takes an hour from a block.</summary>
    const int HOURS_IN_SHORTEST_BLOCK = 11;

    /// <summary>
    /// Kept so that a second start does not count the same time twice, and so that the limit
    /// sequence can end the counting.
    /// </summary>
    Routine? m_PlaySessionRoutine;
    bool m_HasActivatedPlayLimitReachedSequence;

    /// <summary>
    /// Worked out anew at each count, so it turns false again once a new block has reset the time.
    /// </summary>
    public bool HasReachedPlayTimeLimit { get; private set; }

    DateTime IGameSession.GetDateTimeForStartOfThisPlaySessionBlock() => GetDateTimeForStartOfThisPlaySessionBlock();

    static DateTime PlayersTimeNow => ServerManager.ToPlayersTime(ServerManager.GetEstimatedServerTimeNow());

    /// <summary>In server time, like all that follow.</summary>
    public static DateTime GetDateTimeForStartOfThisPlaySessionBlock() => StartOfBlock(0);

    public static DateTime GetDateTimeForEndOfThisPlaySessionBlock() => StartOfBlock(1);

    /// <summary>
    /// Whole-number division picks the half of the day. At 15:20, 15 / 12 is 1, so the block starts
    /// at 12:00; one block further gives 24 hours, which is midnight of the next day. The hours are
    /// added before the conversion, so blocks keep to noon and midnight in the player's time.
    /// </summary>
    static DateTime StartOfBlock(int a_BlocksFromNow)
    {
        DateTime now = PlayersTimeNow;
        return ServerManager.FromPlayersTime(now.Date.AddHours((now.Hour / HOURS_IN_BLOCK + a_BlocksFromNow) * HOURS_IN_BLOCK));
    }

    public static TimeSpan GetTimeRemainingUntilSessionTimerReset() =>
        GetDateTimeForEndOfThisPlaySessionBlock() - ServerManager.GetEstimatedServerTimeNow();

    /// <summary>
    /// Daily challenges run for the player's whole day, not for half of it.
    /// </summary>
    public static DateTime GetDateTimeForStartOfThisDailyChallengeBlock() => ServerManager.FromPlayersTime(PlayersTimeNow.Date);

    public static DateTime GetDateTimeForEndOfThisDailyChallengeBlock() =>
        ServerManager.FromPlayersTime(PlayersTimeNow.Date.AddDays(1));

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
        // Before the server's data has arrived there is no saved block to compare with.
        if (ServerSaveDataManager.LocalPlayerInstance is not { HasReceivedServerData: true } save)
            return;
        AccountData account = save.AccountData;
        DateTime block = GetDateTimeForStartOfThisPlaySessionBlock();
        // Compares the distance in either direction, so a saved block that lies well in the future
        // also causes a reset. Noon against a saved midnight is normally 12 hours apart, or 11
        // when the clocks go forward, and both reset. A shift of a few hours in the player's time
        // does not.
        if ((block - account.PlaySessionBlockDateTime).Duration() < TimeSpan.FromHours(HOURS_IN_SHORTEST_BLOCK))
            return;

        Log.Info(
            $"Play session block reset! Current DateTime block [ {block} ], saved dateTime block [ {account.PlaySessionBlockDateTime} ]"
        );
        account.ResetSessionTimer();
    }

    /// <summary>
    /// The cast drops the fraction, so 29.9 minutes are shown as 29.
    /// </summary>
    static void ShowPlayTime()
    {
        if (ServerSaveDataManager.LocalPlayerInstance is { } save)
            UISessionLength.Instance?.SetPlaySessionLengthValueInMinutes((int)save.AccountData.PlaySessionTime);
    }

    IEnumerator CountPlayTime()
    {
        yield return null;
        // The first pass adds zero seconds, which shows the time and checks the limit without
        // waiting for a full interval.
        for (double seconds = 0; ; )
        {
            if (ServerSaveDataManager.LocalPlayerInstance is { } save)
            {
                // The reset comes before the addition, so an interval that crosses into a new
                // block is counted there and not wiped.
                CheckForPlaySessionReset();
                AccountData account = save.AccountData;
                // The account counts in minutes: 90 seconds add 1.5.
                account.AddToSessionTime((float)seconds / 60);
                ShowPlayTime();
                // A missing user or missing settings mean no limit.
                int limit = ScolaServerManager.GetCurrentUser()?.settings?.timelimit ?? Constants.PLAY_TIME_LIMIT_UNLIMITED;
                HasReachedPlayTimeLimit = limit > Constants.PLAY_TIME_LIMIT_UNLIMITED && account.PlaySessionTime >= limit;
            }
            // The first frame after a pause or a sleep lasts as long as that did, but its delta is limited.
            for (seconds = 0; seconds < Constants.PLAY_SESSION_TRACK_FREQUENCY_SECONDS; seconds += Clock.UnscaledDelta)
                yield return null;
        }
    }

    /// <summary>Starts the play-limit sequence once the child may be interrupted. It does not wait for the end of a series of taps.</summary>
    void WatchPlayLimit()
    {
        // Nothing is lost by returning here: the limit flag stays set, so a later call can start
        // the sequence once the player is back in the world map.
        if (!HasReachedPlayTimeLimit || m_HasActivatedPlayLimitReachedSequence || !IsInWorldMap || m_IsLeaving)
            return;
        if (Interruption.IsWelcome(Busy.Tapping))
            ActivatePlayLimitReachedSequence();
    }

    public void ActivatePlayLimitReachedSequence()
    {
        if (m_HasActivatedPlayLimitReachedSequence)
            return;
        m_HasActivatedPlayLimitReachedSequence = true;
        // The notice may stay open into the next half of the day, whose time it must not use up.
        m_PlaySessionRoutine?.Stop();
        // Without scene lighting there is no transition to wait for, so the notice opens at once.
        if (SceneLightingHelper.Instance is not { } light)
        {
            ShowPlayLimit();
            return;
        }
        InputLock.Block(InputAreas.All);
        light.BeginTransitionToNight(ShowPlayLimit);
    }

    /// <summary>
    /// The wording follows the player's clock: at 11:59 it speaks of the morning and this
    /// afternoon, from 12:00 of the day and tomorrow.
    /// </summary>
    void ShowPlayLimit()
    {
        InputLock.Block(InputAreas.World);
        (string end, string next) = PlayersTimeNow.Hour < HOURS_IN_BLOCK ? ("morning", "this afternoon") : ("day", "tomorrow");
        // The texts are chosen before this call, so a notice that is reopened after noon or
        // midnight keeps its first wording.
        KeepShowing(a_Popup =>
            a_Popup.Show2ButtonPopup(
                "Play Limit Reached!",
                $"That's all for the {end}! Your Pobbles need some rest. See you {next}!",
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
            // Cancelling has to come first, or it would also remove the reminder scheduled below.
            // That one is due when the next block starts, for example in 8 hours and 40 minutes at
            // 15:20.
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
