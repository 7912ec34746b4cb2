using System.Collections;

namespace Pobbles.Game;

// After half an hour away, whoever comes next begins at the start.
public sealed partial class GameManager
{
    static readonly TimeSpan s_LongestAbsence = TimeSpan.FromMinutes(Constants.APP_SUSPENDED_LOGOUT_TIME);

    /// <summary>On the server's clock.</summary>
    DateTime m_LastActiveDateTime;
    Routine? m_PlaySessionSuspendedTrack;

    public bool HasSessionExpired =>
        (ServerManager.GetEstimatedServerTimeNow() - m_LastActiveDateTime).Duration() >= s_LongestAbsence;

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

    /// <summary>The island itself is saved by its own manager.</summary>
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
