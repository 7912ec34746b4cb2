/*
 * Checks a level's requirements and costs against the local player's events and balances, and
 * separately pays the costs and records the awards; PayCosts does not look at the balance, so
 * CanAfford has to be asked first.
 */
namespace Pobbles.Game;

// A level's requirements, costs and awards, applied to the local player.
public sealed partial class SingleUpgrade
{
    public bool AreWorldEventRequirementsMet() => m_WorldEventRequirements.TrueForAll(IsMet);

    /// <summary>
    /// Without a record the count is null, and null &gt;= 0 is false, so the level stays locked
    /// even if no assisters are required.
    /// </summary>
    public bool IsCollaborationRequirementMet(SingleBuildingCollaborationData? a_Record) =>
        UpgradeCollaborationRequirement is not { } requirement
        || a_Record?.Collaborators.Count >= requirement.m_AssistersRequired;

    /// <summary>Does nothing on a visited island.</summary>
    public void ApplyWorldEventAwards()
    {
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        foreach (WorldEventAward award in m_WorldEventAwards)
            GameEventManager.LocalPlayerInstance!.RecordGameEvent(award.m_WorldEventID, true);
    }

    public bool CanAfford() =>
        m_UpgradeCosts.TrueForAll(a_Cost =>
            CurrencyManager.LocalPlayerInstance!.GetCurrency(a_Cost.m_CurrencyType) >= a_Cost.m_CurrencyAmount
        );

    public void PayCosts()
    {
        foreach (UpgradeCost cost in m_UpgradeCosts)
            CurrencyManager.LocalPlayerInstance!.AddCurrency(cost.m_CurrencyType, -cost.m_CurrencyAmount);
    }

    static bool IsMet(WorldEventRequirement a_Requirement)
    {
        // Without a manager any requirement fails, but a level with none still passes, because
        // TrueForAll never calls this for an empty list.
        if (GameEventManager.LocalPlayerInstance is not { } events)
            return false;
        if (a_Requirement.m_WorldEventID == "")
            return true;
        return events.IsEventRecorded(a_Requirement.m_WorldEventID, out int count) && count >= a_Requirement.m_WorldEventCount;
    }
}
