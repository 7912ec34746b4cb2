namespace Pobbles.Game;

/// <summary>
/// The level of a world object. An upgrade is started, runs on a wait timer, is complete when that ends, and raises the level
/// only when it is confirmed.
/// </summary>
/// <typeparam name="T_DataType">The design table's record that describes the levels.</typeparam>
public abstract class Upgradable<T_DataType> : Component
    where T_DataType : class
{
    WaitTimeManager? m_LocalTimers;

    /// <summary>Raised with the <see cref="UpgradingTag"/> and the level that the upgrade leads to.</summary>
    public static event Action<string, int>? AnyUpgradeStartedE,
        AnyUpgradeCompletedE,
        AnyUpgradeConfirmedE;

    /// <summary>Raised with the <see cref="UpgradingTag"/> and the unchanged level.</summary>
    public static event Action<string, int>? AnyUpgradeCancelledE;

    public event Action? OnUpgradeBeganEvent,
        OnUpgradeConfirmedEvent,
        OnUpgradeCancelledEvent;

    /// <summary>Raised when the timer ends, and again just before the upgrade is confirmed or cancelled.</summary>
    public event Action? OnUpgradeCompleteEvent;

    /// <summary>0 until the first level has been built.</summary>
    public int CurrentLevel { get; set; }

    /// <summary>The id of the design record. Setting it replaces "[Era]" with the scene's era and looks the record up.</summary>
    public string UpgradableID
    {
        get;
        set
        {
            field = value.Replace("[Era]", SceneEraHelper.CurrentEra.ToString());
            DBData = LoadInUpgradesData();
        }
    } = "";

    public T_DataType? DBData { get; private set; }

    /// <summary>Identifies this instance. It can be set only once.</summary>
    public string UniqueUpgradableTag
    {
        get;
        set => field = field == "" ? value : field;
    } = "";

    /// <summary>The name of the upgrade's timer.</summary>
    public string UpgradableTimerTag => UniqueUpgradableTag;

    /// <summary>The id under which the level is saved.</summary>
    public string UpgradingTag => UniqueUpgradableTag;

    /// <summary>Held from the start of an upgrade until it is confirmed or cancelled.</summary>
    public WaitTimer? WaitTimer { get; private set; }

    public bool IsUpgrading => WaitTimer != null;
    public bool IsUpgradeComplete => WaitTimer is { HasTimeRemaining: false };

    public abstract bool CanUpgradeToNextLevel();

    protected abstract T_DataType? LoadInUpgradesData();

    /// <summary>Pays for the next level and returns its build time in seconds.</summary>
    protected abstract float OnStartUpgrade();

    /// <summary>Refunds what <see cref="OnStartUpgrade"/> has paid.</summary>
    protected abstract void OnCancelUpgrade();

    protected override void OnCreated()
    {
        m_LocalTimers = WaitTimeManager.LocalPlayerInstance;
        m_LocalTimers?.OnWaitTimerFinishedE += OnWaitTimerFinished;
    }

    protected override void OnDestroyed() => m_LocalTimers?.OnWaitTimerFinishedE -= OnWaitTimerFinished;

    /// <summary>Takes the level and the timer that the shown island has saved under this instance's tag.</summary>
    public void LoadFromDatabase()
    {
        CurrentLevel = UpgradesManager.CurrentPlayerInstance!.GetCurrentLevel(UpgradingTag);
        WaitTimer = WaitTimeManager.CurrentPlayerInstance!.GetWaitTimer(UpgradableTimerTag);
    }

    /// <summary>Does nothing if an upgrade is already running, or the next level is locked or too expensive.</summary>
    public void StartUpgrade()
    {
        if (IsUpgrading || !CanUpgradeToNextLevel())
            return;
        WaitTimer = m_LocalTimers!.AddNewWaitTimer(UpgradableTimerTag, WaitTimer.EndAfter(OnStartUpgrade()), true);
        OnUpgradeBeganEvent.Raise();
        AnyUpgradeStartedE.Raise(UpgradingTag, CurrentLevel + 1);
    }

    public void CancelUpgrade()
    {
        if (!IsUpgrading)
            return;
        EndTimer();
        OnCancelUpgrade();
        OnUpgradeCancelledEvent.Raise();
        AnyUpgradeCancelledE.Raise(UpgradingTag, CurrentLevel);
    }

    /// <summary>Raises the level, even if the timer has time left.</summary>
    public void ConfirmUpgrade()
    {
        if (!IsUpgrading)
            return;
        EndTimer();
        CurrentLevel++;
        UpgradesManager.LocalPlayerInstance!.UpdateUpgradable(UpgradingTag, CurrentLevel);
        OnUpgradeConfirmedEvent.Raise();
        AnyUpgradeConfirmedE.Raise(UpgradingTag, CurrentLevel);
    }

    /// <summary>Returns false, with zeros, unless an upgrade has time left.</summary>
    public bool GetUpgradeProgressData(out float a_Progress, out TimeSpan a_TimeRemaining) =>
        WaitTimer.GetProgress(WaitTimer, out a_Progress, out a_TimeRemaining);

    public TimeSpan GetUpgradeTimeLeft() => WaitTimer?.TimeRemaining ?? TimeSpan.Zero;

    public static string GetUpgradeTimeLeftString(DateTime a_EndTime) =>
        HelperFunctions.GetTimeAsShortString(a_EndTime - ServerManager.GetEstimatedServerTimeNow());

    /// <summary>Removes the timer from the shown island without completing the upgrade.</summary>
    public void DestroyAllWaitTimers()
    {
        if (WaitTimer != null)
            WaitTimeManager.CurrentPlayerInstance!.RemoveWaitTimer(WaitTimer, false);
    }

    void EndTimer()
    {
        m_LocalTimers!.RemoveWaitTimer(UpgradableTimerTag, true);
        WaitTimer = null;
    }

    void OnWaitTimerFinished(WaitTimer a_Timer)
    {
        if (a_Timer != WaitTimer)
            return;
        OnUpgradeCompleteEvent.Raise();
        AnyUpgradeCompletedE.Raise(UpgradingTag, CurrentLevel + 1);
    }

    static Upgradable() =>
        Statics.OnReset(() =>
        {
            AnyUpgradeStartedE = null;
            AnyUpgradeCompletedE = null;
            AnyUpgradeConfirmedE = null;
            AnyUpgradeCancelledE = null;
        });
}
