/*
 * Runs one routine that probes the server and feeds the results into HasInternet, whose setter
 * raises the gained and lost events only when the state changes. The failure count is both the
 * routine's loop condition and a public reading of its progress. Checking starts on the first
 * frame if so configured, otherwise when other code calls StartCheckingInternet.
 */
using System.Collections;

namespace Pobbles.Game;

/// <summary>
/// Pings the learning server periodically. After several consecutive failures it reports the connection as lost and stops until
/// <see cref="StartCheckingInternet"/> is called again.
/// </summary>
public sealed class InternetChecker : BehaviourSingleton<InternetChecker>
{
    const float CHECK_INTERVAL = 5;
    const int MAX_NUM_FAILURES = 5;

    [Authored]
    bool m_EnableLogging = true;

    [Authored]
    bool m_AllowCarrierDataNetwork = true;

    [Authored]
    bool m_StartCheckingInternetOnStart;
    bool m_HasInternet;
    Routine? m_CheckInternetCoroutine;

    public event Action? OnConnectionLostE;
    public event Action? OnConnectionGainedE;

    /// <summary>False until the first successful check, and again once the connection is reported lost.</summary>
    public bool HasInternet
    {
        get => m_HasInternet;
        private set
        {
            // Counted before the early return, so checks that leave the state unchanged are
            // included.
            NumTimesConnectionChecked++;
            if (m_HasInternet == value)
                return;
            // Stored before the events are raised, so handlers that read HasInternet see the new
            // state.
            m_HasInternet = value;
            if (value)
            {
                LogStatus("Internet connection returned!");
                OnConnectionGainedE.Raise();
            }
            else
            {
                Log.Error($"@{Owner.Name} : Internet connection lost!");
                OnConnectionLostE.Raise();
            }
        }
    }

    public int ConsecutiveFailureCount { get; private set; }
    public static int MaxAllowedConsecutiveFailures => MAX_NUM_FAILURES;

    /// <summary>The number of successful checks plus the number of reported losses.</summary>
    public int NumTimesConnectionChecked { get; private set; }

    public void StartCheckingInternet()
    {
        // A call while the routine runs does nothing, which prevents two loops from sharing one
        // failure count. After a reported loss the routine has ended, so a call starts a new one.
        if (m_CheckInternetCoroutine is not { Running: true })
        {
            m_CheckInternetCoroutine = StartRoutine(CheckInternetRoutine());
        }
    }

    protected override void OnFirstFrame()
    {
        if (m_StartCheckingInternetOnStart)
            StartCheckingInternet();
    }

    IEnumerator CheckInternetRoutine()
    {
        // No increment here: the body raises the count on failure and zeroes it on success.
        for (ConsecutiveFailureCount = 0; ConsecutiveFailureCount < MAX_NUM_FAILURES; )
        {
            // Taken before the probe, so the probe's own duration counts towards the interval.
            double next = Clock.Real + CHECK_INTERVAL;
            LogStatus("Started checking internet connection...");
            LogStatus($"Internet reachability = {Device.Reachability}");
            ServerProbe? probe = null;
            if (IsNetworkReachable)
            {
                LogStatus($"Starting ping check to {Deployment.LearningServer}");
                yield return probe = ServerProbe.Start(Deployment.LearningServer, CHECK_INTERVAL);
            }
            // Fails for a null probe, when the network was unreachable, and for a negative time.
            if (probe is { Milliseconds: >= 0 and int time })
            {
                LogStatus($"Ping check successful! Time = {time}ms");
                ConsecutiveFailureCount = 0;
                HasInternet = true;
            }
            else
            {
                ConsecutiveFailureCount++;
                LogStatus($"No internet connection detected. Fail count = {ConsecutiveFailureCount}");
            }
            // The fifth failure ends the wait at once. With no reachable network, failures fall at
            // about 0, 5, 10, 15 and 20 seconds, and the loss is reported at 20.
            yield return Wait.Until(() => Clock.Real >= next || ConsecutiveFailureCount == MAX_NUM_FAILURES);
        }
        LogStatus($"Internet connection loss detected {MAX_NUM_FAILURES} times in a row");
        // If no check has ever succeeded, the value is already false, so this raises no event.
        HasInternet = false;
    }

    bool IsNetworkReachable =>
        Device.Reachability == Reachability.Lan || m_AllowCarrierDataNetwork && Device.Reachability == Reachability.Carrier;

    void LogStatus(string a_Text)
    {
        if (m_EnableLogging)
            Log.Info($"@{Owner.Name} : {a_Text}");
    }
}
