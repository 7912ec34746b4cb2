namespace Pobbles.Game;

/// <summary>Constructs a building (level 0 to 1) and upgrades it.</summary>
public sealed class UpgradableBuilding : Upgradable<DBData_Building>
{
    const float CANCEL_UPGRADE_REFUND_MULTIPLIER = 1;

    /// <summary>Null if the building has no such level.</summary>
    public SingleUpgrade? GetUpgradeAtIndex(int a_Level) => DBData?.GetUpgradeData(a_Level);

    public SingleUpgrade? GetBaseUpgrade() => GetUpgradeAtIndex(1);

    public SingleUpgrade? GetCurrentUpgrade() => GetUpgradeAtIndex(CurrentLevel);

    public SingleUpgrade? GetNextUpgrade() => GetUpgradeAtIndex(CurrentLevel + 1);

    /// <summary>The level is saved twice, in the building's record and with the upgrades. If they differ, the higher one counts.</summary>
    public void InitializeFromSerializedBuildingData(SingleBuildingData a_Record)
    {
        LoadFromDatabase();
        CurrentLevel = Math.Max(CurrentLevel, a_Record.CurrentLevel);
        int maxLevel = DBData!.GetMaxLevel();
        if (CurrentLevel <= maxLevel)
            return;
        Log.Error(
            $"Trying to initialize building [{a_Record.EntityUniqueID}] but the serialized building level [{CurrentLevel}] "
                + $"is greater than the max level [{maxLevel}]. Going to revert to max level."
        );
        CurrentLevel = maxLevel;
        UpgradesManager.CurrentPlayerInstance!.UpdateUpgradable(UpgradingTag, maxLevel);
    }

    /// <summary>A level that is built with friends costs nothing here: its first level is paid for when it is placed.</summary>
    public override bool CanUpgradeToNextLevel() =>
        GetNextUpgrade() is { } next
        && next.AreWorldEventRequirementsMet()
        && (next.HasCollaborationRequirement || next.CanAfford());

    protected override DBData_Building? LoadInUpgradesData() => BuildingsDatabase.Instance?.GetData(UpgradableID);

    protected override float OnStartUpgrade()
    {
        SingleUpgrade next = GetNextUpgrade()!;
        if (!next.HasCollaborationRequirement)
            next.PayCosts();
        return next.m_BuildTime;
    }

    protected override void OnCancelUpgrade()
    {
        if (GetNextUpgrade() is not { HasCollaborationRequirement: false } next)
            return;
        foreach (UpgradeCost cost in next.UpgradeCosts)
        {
            int refund = (int)(cost.m_CurrencyAmount * CANCEL_UPGRADE_REFUND_MULTIPLIER);
            CurrencyManager.LocalPlayerInstance!.AddCurrency(cost.m_CurrencyType, refund);
        }
    }
}
