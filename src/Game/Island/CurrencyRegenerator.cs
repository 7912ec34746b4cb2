/*
 * Turns finished wait timers into currency. OnFirstFrame picks up an existing timer by name, or
 * starts one if there is room below the cap. When it finishes, ProcessTick pays out and chains the
 * next timer, while balance and cap events go through StartOrStopTick. All of them share
 * m_RegenerationWaitTimer, where null means that no tick is running.
 */
namespace Pobbles.Game;

/// <summary>
/// Regenerates one currency by a fixed amount per tick, including ticks that passed while the game was closed. The tick timer
/// runs only while the balance is below its cap.
/// </summary>
public sealed class CurrencyRegenerator : Component
{
    [Authored]
    string m_CurrencyName = "";

    [Authored]
    int m_CurrencyRegenerationAmount = 1;

    WaitTimer? m_RegenerationWaitTimer;
    CurrencyManager? m_Currencies;
    WaitTimeManager? m_Timers;

    string TickTimerName => "CurrencyRegenerator.Tick." + (m_CurrencyName == "" ? "Default" : m_CurrencyName);
    /// <summary>
    /// Evaluated anew for each timer, so a change of the boost affects only ticks started
    /// afterwards.
    /// </summary>
    static TimeSpan TickLength =>
        TimeSpan.FromSeconds(
            Constants.CURRENCY_REGENERATION_TICK
                * (GlimraRewardsManager.energyFurryExists ? GlimraRewardsManager.BOOSTED_TIME_FACTOR : 1)
        );
    /// <summary>
    /// Zero or negative when the balance is at or above its cap.
    /// </summary>
    int Missing => m_Currencies!.GetCurrencyCap(m_CurrencyName) - m_Currencies.GetCurrency(m_CurrencyName);

    protected override void OnFirstFrame()
    {
        m_Currencies = CurrencyManager.LocalPlayerInstance;
        m_Timers = WaitTimeManager.LocalPlayerInstance;
        if (m_Currencies is not { IsDataLoaded: true } || m_Timers == null)
            return;
        m_Timers.OnWaitTimerFinishedE += OnTimerFinished;
        m_Currencies.OnAnyCurrencyChangedE += OnBalanceChanged;
        m_Currencies.OnAnyCurrencyCapChangedE += OnCapChanged;
        m_RegenerationWaitTimer = m_Timers.GetWaitTimer(TickTimerName);
        // If the timer found still has time left, ProcessTick does nothing and OnTimerFinished
        // pays out later.
        if (m_RegenerationWaitTimer != null)
            ProcessTick();
        else if (Missing > 0)
            StartTick();
    }

    protected override void OnDestroyed()
    {
        if (m_Timers != null)
            m_Timers.OnWaitTimerFinishedE -= OnTimerFinished;
        if (m_Currencies == null)
            return;
        m_Currencies.OnAnyCurrencyChangedE -= OnBalanceChanged;
        m_Currencies.OnAnyCurrencyCapChangedE -= OnCapChanged;
    }

    void OnTimerFinished(WaitTimer a_Timer)
    {
        if (a_Timer == m_RegenerationWaitTimer)
            ProcessTick();
    }

    void OnBalanceChanged(string a_Currency, int a_Before, int a_After)
    {
        if (a_Currency == m_CurrencyName)
            StartOrStopTick(a_After < a_Before);
    }

    void OnCapChanged(string a_Currency, int a_Before, int a_After)
    {
        if (a_Currency == m_CurrencyName)
            StartOrStopTick(a_After > a_Before);
    }

    void StartOrStopTick(bool a_HasMoreRoom)
    {
        // Only a loss or a raised cap starts a tick: with a cap of 30, falling from 30 to 25 does.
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

    /// <summary>Pays out every whole tick that has elapsed. The remaining time carries over to the next tick.</summary>
    void ProcessTick()
    {
        if (m_RegenerationWaitTimer is not { HasTimeRemaining: false } tick)
            return;
        // StopTick clears the field, but tick still refers to the finished timer, whose start and
        // duration are needed below.
        StopTick();
        int missing = Missing;
        if (missing <= 0)
            return;
        // The cast drops the unfinished tick: 35 seconds at 10 seconds a tick are 3 ticks, which
        // at 2 per tick earn 6. The next timer then starts 30 seconds after the old one, so 5
        // seconds already count.
        long ticks = Math.Clamp((long)(tick.TimeElapsed / tick.TotalDuration), 0, int.MaxValue);
        long earned = Math.Max(0, m_CurrencyRegenerationAmount) * ticks;
        if (earned == 0)
            return;
        // Reaching the cap ends regeneration: no new timer starts, and leftover time is dropped.
        // Past this block earned is less than missing, so its cast to int cannot overflow.
        if (earned >= missing)
        {
            m_Currencies!.SetCurrency(m_CurrencyName, m_Currencies.GetCurrencyCap(m_CurrencyName));
            return;
        }
        // Start the next timer before paying out, so that the balance-changed handler cannot start a second one.
        DateTime start = tick.StartTime + ticks * tick.TotalDuration;
        m_RegenerationWaitTimer = new(TickTimerName, start, start + TickLength);
        m_Timers!.AddNewWaitTimer(m_RegenerationWaitTimer);
        m_Currencies!.AddCurrency(m_CurrencyName, (int)earned);
    }
}
