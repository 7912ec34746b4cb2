/*
 * Carries a building through construction and upgrades, from the drop of a new one to the
 * confirmation of each level. A negative UniqueID marks a building that is not yet numbered, and
 * Level 0 one whose first construction is not confirmed. FirstBuildInitialise numbers and
 * registers it, then uses StartNextLevel, which either starts the upgrade or records a wait for
 * friends in the registry. The OnEvent methods react to the start, end and confirmation of an
 * upgrade: they refresh the building, raise its events and report the progress.
 */
namespace Pobbles.Game;

public partial class GameEntity_Building
{
    /// <summary>Raised when the timer of a construction or upgrade ends, and again just before it is confirmed.</summary>
    public event Action? OnUpgradeFinishedE;

    /// <summary>
    /// Raised after the building's state is restored, but before the registry recalculates the
    /// payout bonuses.
    /// </summary>
    public event Action? OnUpgradeConfirmedE;

    /// <summary>Numbers and registers a new building that was dropped on the grid, and starts to build it.</summary>
    public bool FirstBuildInitialise()
    {
        if (UniqueID >= 0 || UpgradeComponent.GetBaseUpgrade() is not { } first)
            return false;
        // The number must come first, because the registry files the save record under the
        // building's unique id.
        UniqueID = AcquireNumber();
        Registry.RegisterBuilding(this);
        RestoreState();
        if (!StartNextLevel() && first.HasCollaborationRequirement)
            return false;
        // With no build time there is nothing to wait for, so the level is confirmed at once.
        if (first.m_BuildTime <= 0)
            UpgradeComponent.ConfirmUpgrade();
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_ANY_BUILDING_FIRST_BUILT, false);
        AnalyticsManager.Building_Built(
            BuildingType.ToString(),
            first.GetUpgradeCost(EraCurrencyID),
            Purse.GetCurrency(EraCurrencyID)
        );
        return true;
    }

    /// <summary>Starts the next level, or the wait for friends if it needs them. Returns false if it is locked or too expensive.</summary>
    public bool StartNextLevel()
    {
        if (UpgradeComponent.IsUpgrading || !UpgradeComponent.CanUpgradeToNextLevel())
            return false;
        SingleUpgrade next = UpgradeComponent.GetNextUpgrade()!;
        if (!next.HasCollaborationRequirement)
        {
            UpgradeComponent.StartUpgrade();
            return true;
        }
        // The first level is paid for when the wait begins. An existing record means that this has
        // happened, so a repeated call does not charge again.
        if (Level == 0 && Collaboration == null)
        {
            if (!next.CanAfford())
                return false;
            next.PayCosts();
        }
        return Registry.InitiateCollaborativeBuildEvent(this);
    }

    /// <summary>Skips numbers that are in use, in case the saved counter is behind the saved buildings.</summary>
    int AcquireNumber()
    {
        int number;
        do
        {
            // If 4 is handed out while a record with number 4 is saved, the loop asks again and
            // may get 5. A negative number ends the loop and is returned as it is.
            number = IDManager.Instance!.AcquireID(EntityTypeID);
        } while (number >= 0 && Registry.BuildingsData.ContainsKey($"{EntityTypeID}:{number}"));
        return number;
    }

    public void OnEvent_StartUpgrade()
    {
        Log.Info($"[{Owner.Name}] Starting building upgrade");
        // A payout that is ready has to be collected before its timer is cleared.
        if (HasPayoutReady())
            Collect();
        ClearPayoutTimer();
        Interrupt();
        RestoreState();
        PrepareModel(EntityTypeID, Level + 1);
        Bounce();
        OnEvent_BuildingDataChanged();
        PlayHammerSound();
        // Level still holds the old value here. At 0 this is a first construction, which
        // FirstBuildInitialise reports; an upgrade from 2 is reported as 3.
        if (Level == 0 || !IsOnOwnIsland)
            return;
        int cost = UpgradeComponent.GetNextUpgrade()!.GetUpgradeCost(EraCurrencyID);
        AnalyticsManager.Building_Upgraded(BuildingType.ToString(), Level + 1, cost, Purse.GetCurrency(EraCurrencyID));
    }

    public void OnEvent_UpgradeCompleted()
    {
        Log.Info($"[{Owner.Name}] Completed building upgrade");
        OnEvent_BuildingDataChanged();
        PlayHammerSound();
        CheckForDisplayBubbleIcons();
        UpdateActivityTarget();
        OnUpgradeFinishedE.Raise();
    }

    public void OnEvent_UpgradeConfirmed()
    {
        Log.Info($"[{Owner.Name}] Confirming building upgrade");
        UpgradeComponent.GetCurrentUpgrade()?.ApplyWorldEventAwards();
        ClearPayoutTimer();
        RestoreState();
        Celebrate();
        OnUpgradeConfirmedE.Raise();
        Registry.AnyBuildingConditionChanged();
        // Level already includes the confirmed upgrade, so 1 means that the first construction has
        // just ended.
        if (Level == 1 && IsOnOwnIsland)
            GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_ANY_CONSTRUCTION_COMPLETED, true);
        AnalyticsManager.Building_Finished(BuildingType.ToString());
    }

    static void PlayHammerSound() => AudioManager.Instance?.PlayUIClip(AudioClip.Find("Building_Hammer"));

    void Celebrate()
    {
        Bounce();
        Particles.Once("SmokeRingPuffs", Owner.Position);
        AudioManager.Instance?.PlayUISound(ESFX.GameEvent_BuildingComplete);
        AudioManager.Instance?.PlayUISound(ESFX.GameEvent_Alert);
    }
}
