namespace Pobbles.Game;

// Begins anew after the game has been suspended for half an hour, or a clock was changed by as much.
public sealed partial class GameManager
{
    static readonly TimeSpan s_SessionTimeout = TimeSpan.FromMinutes(Constants.APP_SUSPENDED_LOGOUT_TIME);

    /// <summary>In server time.</summary>
    DateTime m_LastActiveDateTime;

    public bool HasSessionExpired =>
        (ServerManager.GetEstimatedServerTimeNow() - m_LastActiveDateTime).Duration() >= s_SessionTimeout;

    /// <summary>
    /// Runs in each frame, because the game may not be told that the computer has slept. While the game is paused no frame runs.
    /// </summary>
    void DoSessionTimeoutCheck()
    {
        if (!IsInSessionTrackedScene || !HasServerUserProfile)
            return;
        if (HasSessionExpired)
            Leave(LogOut);
        else
            m_LastActiveDateTime = ServerManager.GetEstimatedServerTimeNow();
    }
}
