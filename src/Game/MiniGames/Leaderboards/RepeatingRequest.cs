using System.Collections;

namespace Pobbles.Game;

/// <summary>Sends a leaderboard request and repeats it until it is stopped or has been repeated too often.</summary>
sealed class RepeatingRequest(Component a_Host, Action a_Send)
{
    const float TIMEOUT_SECONDS = 30;
    const int RETRY_ATTEMPTS = 10;

    Routine? m_Routine;
    Action? m_OnAnswered;

    public bool IsRunning => m_Routine is { Running: true };

    /// <summary>Adds a callback for the next <see cref="Notify"/>. The same callback is added only once.</summary>
    public void AddCallback(Action? a_Callback)
    {
        m_OnAnswered -= a_Callback;
        m_OnAnswered += a_Callback;
    }

    public void Notify()
    {
        Guard.RaiseOnce(ref m_OnAnswered);
    }

    /// <summary>Sends now and counts the repeats from zero.</summary>
    public void Start()
    {
        Stop();
        m_Routine = a_Host.StartRoutine(Repeat());
        a_Send();
    }

    public void Stop() => m_Routine?.Stop();

    IEnumerator Repeat()
    {
        for (int attempt = 1; attempt <= RETRY_ATTEMPTS; attempt++)
        {
            yield return Wait.Seconds(TIMEOUT_SECONDS);
            Log.Info($"[{a_Host.Owner.Name}] : Retry attempt #{attempt}");
            a_Send();
        }
        Log.Warning(
            $"[{a_Host.Owner.Name}] : Failed to get data after {RETRY_ATTEMPTS} Retry attempts, aborting further attempts."
        );
    }
}
