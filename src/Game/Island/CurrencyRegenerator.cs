namespace Pobbles.Game;

/// <summary>
/// Refills one currency while it is below its cap, a little with every tick, also for the time in which nobody played.
/// The ticks run exactly as long as something is missing.
/// </summary>
public sealed class CurrencyRegenerator : Component
{
    const double SHARE_WITH_HELPER = .7;

    [Authored]
    string m_CurrencyName = "";

    [Authored]
    int m_CurrencyRegenerationAmount = 1;

    WaitTimer? m_RegenerationWaitTimer;
    CurrencyManager? m_Purse;
    WaitTimeManager? m_Timers;

    /// <summary>Whether the visitor is on the island with whom energy comes back sooner.</summary>
    public static Func<bool> HasHelper { get; set; } = () => false;

    string TickTimerName => "CurrencyRegenerator.Tick." + (m_CurrencyName == "" ? "Default" : m_CurrencyName);
    static TimeSpan TickLength =>
        TimeSpan.FromSeconds(Constants.CURRENCY_REGENERATION_TICK * (HasHelper() ? SHARE_WITH_HELPER : 1));
    int Missing => m_Purse!.GetCurrencyCap(m_CurrencyName) - m_Purse.GetCurrency(m_CurrencyName);

    protected override void OnFirstFrame()
    {
        (m_Purse, m_Timers) = (CurrencyManager.LocalPlayerInstance, WaitTimeManager.LocalPlayerInstance);
        if (m_Purse is not { IsDataLoaded: true } || m_Timers == null)
            return;
        m_Timers.OnWaitTimerFinishedE += OnTimerFinished;
        m_Purse.OnAnyCurrencyChangedE += OnBalanceChanged;
        m_Purse.OnAnyCurrencyCapChangedE += OnCapChanged;
        m_RegenerationWaitTimer = m_Timers.GetWaitTimer(TickTimerName);
        if (m_RegenerationWaitTimer != null)
            ProcessTick();
        else if (Missing > 0)
            StartTick();
    }

    protected override void OnDestroyed()
    {
        if (m_Timers != null)
            m_Timers.OnWaitTimerFinishedE -= OnTimerFinished;
        if (m_Purse == null)
            return;
        m_Purse.OnAnyCurrencyChangedE -= OnBalanceChanged;
        m_Purse.OnAnyCurrencyCapChangedE -= OnCapChanged;
    }

    void OnTimerFinished(WaitTimer a_Timer)
    {
        if (a_Timer == m_RegenerationWaitTimer)
            ProcessTick();
    }

    void OnBalanceChanged(string a_Currency, int a_Before, int a_After)
    {
        if (a_Currency == m_CurrencyName)
            Follow(a_After < a_Before);
    }

    void OnCapChanged(string a_Currency, int a_Before, int a_After)
    {
        if (a_Currency == m_CurrencyName)
            Follow(a_After > a_Before);
    }

    void Follow(bool a_HasMoreRoom)
    {
        if (m_RegenerationWaitTimer == null && a_HasMoreRoom && Missing > 0)
            StartTick();
        else if (m_RegenerationWaitTimer != null && Missing <= 0)
            StopTick();
    }

    void StartTick()
    {
        if (m_Timers!.GetWaitTimer(TickTimerName) != null)
            StopTick();
        m_RegenerationWaitTimer = m_Timers.AddNewWaitTimer(
            TickTimerName,
            ServerManager.GetEstimatedServerTimeNow() + TickLength,
            false
        );
    }

    void StopTick()
    {
        m_RegenerationWaitTimer = null;
        if (m_Timers!.GetWaitTimer(TickTimerName) != null)
            m_Timers.RemoveWaitTimer(TickTimerName, false);
    }

    /// <summary>Pays every whole tick that has passed; what has begun of the next one carries over.</summary>
    void ProcessTick()
    {
        if (m_RegenerationWaitTimer is not { HasTimeRemaining: false } tick)
            return;
        StopTick();
        int missing = Missing;
        if (missing <= 0)
            return;
        long ticks = Math.Clamp((long)(tick.TimeElapsed / tick.TotalDuration), 0, int.MaxValue);
        long earned = Math.Max(0, m_CurrencyRegenerationAmount) * ticks;
        if (earned == 0)
            return;
        if (earned >= missing)
        {
            m_Purse!.SetCurrency(m_CurrencyName, m_Purse.GetCurrencyCap(m_CurrencyName));
            return;
        }
        // Held before the payment, whose change would begin another one.
        DateTime start = tick.StartTime + ticks * tick.TotalDuration;
        m_RegenerationWaitTimer = new(TickTimerName, start, start + TickLength);
        m_Timers!.AddNewWaitTimer(m_RegenerationWaitTimer);
        m_Purse!.AddCurrency(m_CurrencyName, (int)earned);
    }
}
