using System.Numerics;

namespace Pobbles.Game;

// Paying for the clearing, its timer, and what the obstacle leaves behind.
public sealed partial class GameEntity_Obstacle
{
    const float POUCH_CHANCE = .15f;
    const int POUCH_MIN = 10,
        POUCH_MAX = 25;

    /// <summary>How far from the obstacle's centre its loot may lie.</summary>
    const float TOME_RADIUS = 1.25f,
        POUCH_RADIUS = 2;

    WaitTimer? m_ClearWaitTimer;
    WaitTimeManager? m_Timers;
    bool m_IsCleared;

    public string WaitTimerName => "ClearObstacle." + ObstacleID;

    /// <summary>True from the start of clearing until the player confirms it.</summary>
    public bool IsClearEventInProgress => m_ClearWaitTimer != null;
    public bool IsBeingCleared => m_ClearWaitTimer is { HasTimeRemaining: true };
    public bool IsClearEventInProgressAndComplete => m_ClearWaitTimer is { HasTimeRemaining: false };

    public bool CanAffordClearing
    {
        get
        {
            CurrencyManager purse = CurrencyManager.LocalPlayerInstance!;
            return purse.GetCurrency(SceneEraHelper.CurrentEra.Currency()) >= DBData.m_GoldCost
                && purse.GetCurrency(Constants.CURRENCY_TYPE_ENERGY) >= DBData.m_EnergyCost;
        }
    }

    /// <summary>Returns false, with zeros, unless the timer is running.</summary>
    public bool GetClearProgressData(out float a_Progress, out TimeSpan a_TimeRemaining) =>
        WaitTimer.GetProgress(m_ClearWaitTimer, out a_Progress, out a_TimeRemaining);

    /// <summary>Pays and starts the timer. Does nothing if the clearing has started already or cannot be paid for.</summary>
    public void StartClearing()
    {
        WaitTimeManager timers = WaitTimeManager.LocalPlayerInstance!;
        if (m_IsCleared || IsClearEventInProgress || AdoptTimer(timers) || !CanAffordClearing)
            return;
        if (DBData.m_ClearTime == float.MaxValue)
        {
            Log.Error($"[{Owner.Name}] The obstacle cannot be cleared, because the table gives no time for it.");
            return;
        }
        CurrencyManager purse = CurrencyManager.LocalPlayerInstance!;
        string currency = SceneEraHelper.CurrentEra.Currency();
        purse.AddCurrency(currency, -DBData.m_GoldCost);
        purse.AddCurrency(Constants.CURRENCY_TYPE_ENERGY, -DBData.m_EnergyCost);
        timers.AddNewWaitTimer(WaitTimerName, WaitTimer.EndAfter(DBData.m_ClearTime), false);
        AdoptTimer(timers);
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_ANY_OBSTACLE_STARTED_CLEARING, false);
        AnalyticsManager.Obstacle_StartClear(ObstacleID, DBData.m_GoldCost, purse.GetCurrency(currency));
    }

    /// <summary>Ends the timer at once, after the player has paid credits for that.</summary>
    public void finishClearingNow()
    {
        if (m_ClearWaitTimer == null)
            return;
        m_ClearWaitTimer.StartTime = m_ClearWaitTimer.EndTime = DateTime.MinValue;
        m_Timers!.SaveWaitTimers();
    }

    /// <summary>Stops the work, and invites the player to confirm it.</summary>
    public void FinishClearing()
    {
        m_WorkParticles.Stop();
        Get<AIActivityTarget>()!.UnregisterFromActivityManager();
        CheckForDisplayBubbleIcons();
    }

    /// <summary>Removes the obstacle for good. Does nothing unless its timer has ended.</summary>
    public void ConfirmClearing()
    {
        if (!IsClearEventInProgressAndComplete)
            return;
        m_IsCleared = true;
        m_ClearWaitTimer = null;
        m_Timers!.OnWaitTimerFinishedE -= OnWaitTimerFinished;
        m_Timers.RemoveWaitTimer(WaitTimerName, true);

        // The guides look for their unlock event when the manager reports the obstacle, so the events come first.
        GameEventManager events = GameEventManager.CurrentPlayerInstance!;
        events.RecordGameEvent(ObstaclesManager.CLEARED_EVENT_PREFIX + SceneEraHelper.CurrentEra, true);
        events.RecordGameEvent(DBData.m_WorldEventID, true);
        ObstaclesManager.Instance!.UnRegisterActiveObstacle(ObstacleID);
        ObstaclesManager.Instance.RegisterClearedObstacle(ObstacleID);
        BuildingFootprint.DetachFromGrid();

        AudioManager.Instance?.PlayUISound(ESFX.GameEvent_ObstacleCleared);
        AudioManager.Instance?.PlayUISound(ESFX.GameEvent_Alert);
        Particles.Once("ObstacleCleared", Owner.Position).Size = BuildingFootprint.Size.X / SITE_WIDTH;
        SpawnLootDrops();
        Owner.Destroy();
    }

    public void SpawnLootDrops()
    {
        CollectibleManager collectibles = CollectibleManager.Instance!;
        GameEntity_Collectible? loot = null;
        if (DBData.m_HiddenTomeID != "")
        {
            loot = collectibles.CreateTomeInstance(DBData.m_HiddenTomeID, RandomPointWithin(TOME_RADIUS), true);
        }
        else if (Chance.Share() < POUCH_CHANCE)
        {
            string currency = SceneEraHelper.CurrentEra.Currency();
            int amount = Chance.Closed(POUCH_MIN, POUCH_MAX);
            loot = collectibles.CreateLootInstance(
                CollectibleType.Currency,
                RandomPointWithin(POUCH_RADIUS),
                currency,
                amount,
                true
            );
        }
        loot?.Owner.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Chance.Between(0, MathF.Tau));
    }

    Vector3 RandomPointWithin(float a_Radius)
    {
        (float sin, float cos) = MathF.SinCos(Chance.Between(0, MathF.Tau));
        Vector3 point = Owner.Position + new Vector3(cos, 0, sin) * a_Radius * MathF.Sqrt(Chance.Share());
        return Ground.Current!.On(point.X, point.Z);
    }

    /// <summary>Shows the work site if the manager has a timer for this obstacle, and returns whether it has.</summary>
    bool AdoptTimer(WaitTimeManager a_Timers)
    {
        m_ClearWaitTimer = a_Timers.GetWaitTimer(WaitTimerName);
        if (m_ClearWaitTimer == null)
            return false;
        m_Timers = a_Timers;
        m_Timers.OnWaitTimerFinishedE += OnWaitTimerFinished;
        m_WorkSite.SetActive(true);
        if (m_ClearWaitTimer.HasTimeRemaining)
        {
            m_WorkParticles.Play();
            Get<AIActivityTarget>()!.RegisterWithActivityManager();
        }
        CheckForDisplayBubbleIcons();
        return true;
    }

    void OnWaitTimerFinished(WaitTimer a_Timer)
    {
        if (a_Timer == m_ClearWaitTimer)
            FinishClearing();
    }
}
