using System.Collections;

namespace Pobbles.Game;

/// <summary>
/// Watches whether the learning server can be reached. After several failures in a row the connection counts as lost, and
/// the watching ends until somebody starts it again.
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

    /// <summary>What the last check found; false before the first.</summary>
    public bool HasInternet
    {
        get => m_HasInternet;
        private set
        {
            NumTimesConnectionChecked++;
            if (m_HasInternet == value)
                return;
            m_HasInternet = value;
            if (value)
            {
                Tell("Internet connection returned!");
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

    /// <summary>How often the connection was found to be there or lost.</summary>
    public int NumTimesConnectionChecked { get; private set; }

    public void StartCheckingInternet()
    {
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
        for (ConsecutiveFailureCount = 0; ConsecutiveFailureCount < MAX_NUM_FAILURES; )
        {
            double next = Clock.Real + CHECK_INTERVAL;
            Tell("Started checking internet connection...");
            Tell($"Internet reachability = {Device.Reachability}");
            ServerProbe? probe = null;
            if (IsNetworkReachable)
            {
                Tell($"Starting ping check to {Deployment.LearningServer}");
                yield return probe = ServerProbe.Start(Deployment.LearningServer, CHECK_INTERVAL);
            }
            if (probe is { Milliseconds: >= 0 and int time })
            {
                Tell($"Ping check successful! Time = {time}ms");
                ConsecutiveFailureCount = 0;
                HasInternet = true;
            }
            else
            {
                ConsecutiveFailureCount++;
                Tell($"No internet connection detected. Fail count = {ConsecutiveFailureCount}");
            }
            yield return Wait.Until(() => Clock.Real >= next || ConsecutiveFailureCount == MAX_NUM_FAILURES);
        }
        Tell($"Internet connection loss detected {MAX_NUM_FAILURES} times in a row");
        HasInternet = false;
    }

    bool IsNetworkReachable =>
        Device.Reachability == Reachability.Lan || m_AllowCarrierDataNetwork && Device.Reachability == Reachability.Carrier;

    void Tell(string a_Text)
    {
        if (m_EnableLogging)
            Log.Info($"@{Owner.Name} : {a_Text}");
    }
}
