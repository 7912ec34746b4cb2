using System.Collections;

namespace Pobbles.Game;

// Logs the player out after the game has been suspended for half an hour.
public sealed partial class GameManager
{
    static readonly TimeSpan s_SessionTimeout = TimeSpan.FromMinutes(Constants.APP_SUSPENDED_LOGOUT_TIME);

    /// <summary>In server time.</summary>
    DateTime m_LastActiveDateTime;
    Routine? m_PlaySessionSuspendedTrack;

    public bool HasSessionExpired =>
        (ServerManager.GetEstimatedServerTimeNow() - m_LastActiveDateTime).Duration() >= s_SessionTimeout;

    public void DoSessionTimeoutCheck(bool a_RestartTracking = true)
    {
        m_PlaySessionSuspendedTrack?.Stop();
        if (!IsInSessionTrackedScene || !HasServerUserProfile)
            return;
        if (HasSessionExpired)
        {
            Leave(LogOut);
            return;
        }
        m_LastActiveDateTime = ServerManager.GetEstimatedServerTimeNow();
        if (a_RestartTracking)
            m_PlaySessionSuspendedTrack = StartRoutine(TrackActivity());
    }

    IEnumerator TrackActivity()
    {
        yield return Wait.Seconds(Constants.PLAY_SESSION_TRACK_FREQUENCY_SECONDS);
        DoSessionTimeoutCheck();
    }

    /// <summary>Only tracks the timeout. <see cref="ServerSaveDataManager"/> saves the island on pause.</summary>
    void OnPaused(bool a_Paused)
    {
        if (!IsInSessionTrackedScene || !HasServerUserProfile)
            return;
        if (a_Paused)
            m_LastActiveDateTime = ServerManager.GetEstimatedServerTimeNow();
        else
            DoSessionTimeoutCheck();
    }
}
