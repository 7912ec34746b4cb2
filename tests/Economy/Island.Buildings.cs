/*
 * Runs the building side of the simulated island, from what can be bought to what it earns. Offers
 * lists the purchases, Buy pays for one and hands Confirm to StartWork, and Confirm raises the
 * level and sets the payout time that Collect later checks. A building joins m_Standing as soon as
 * it is paid for, so one under construction already takes up room. World events tie levels
 * together: Confirm records a level's awards, and AreRequirementsMet compares event counts with
 * what a level demands.
 */
namespace Pobbles.Economy;

/// <summary>A building, or the next level of one, that the child could pay for now or later.</summary>
public sealed record Purchase(DBData_Building Type, SingleUpgrade Level, StandingBuilding? Building, int Coins, int Wisdom);

/// <summary>
/// A new building is busy at level 0 until Confirm first runs. During an upgrade it keeps its old
/// level, so Data still describes that level, but Earns is false and nothing is paid out.
/// </summary>
public sealed class StandingBuilding(DBData_Building a_Type)
{
    public readonly DBData_Building Type = a_Type;

    public int Level { get; set; }
    public bool IsBusy { get; set; }
    public double PayoutAt { get; set; }
    public SingleUpgrade? Data => Type.GetUpgradeData(Level);
    public bool Earns => !IsBusy && Data is { UpgradePayouts.Count: > 0 };
}

public sealed partial class Island
{
    readonly List<StandingBuilding> m_Standing = [];

    public IReadOnlyList<StandingBuilding> Standing => m_Standing;

    /// <summary>Everything that the build menus and the buildings themselves offer now.</summary>
    public IEnumerable<Purchase> Offers()
    {
        foreach (
            DBData_Building type in m_Tables.Buildings.Data.Values.Where(a_Type =>
                a_Type.m_Era == Era && a_Type.m_Category != BuildingCategory.Defence
            )
        )
        {
            if (type.GetUpgradeData(1) is { } first && HasRoomFor(type, first) && AreRequirementsMet(first))
            {
                yield return Offer(type, first, null);
            }
        }
        foreach (StandingBuilding building in m_Standing.Where(a_Building => !a_Building.IsBusy))
        {
            if (building.Type.GetUpgradeData(building.Level + 1) is { } next && AreRequirementsMet(next))
            {
                yield return Offer(building.Type, next, building);
            }
        }
    }

    /// <summary>
    /// Checks only the price, not room, requirements or whether the building is busy, so pass an
    /// offer from a current list. Copy the result of Offers() before buying: it reads m_Standing
    /// lazily, and adding a building breaks a running enumeration.
    /// </summary>
    public bool Buy(Purchase a_Purchase)
    {
        if (!m_Purse.Pay(a_Purchase.Coins, a_Purchase.Wisdom))
        {
            return false;
        }
        StandingBuilding building = a_Purchase.Building ?? new StandingBuilding(a_Purchase.Type);
        if (a_Purchase.Building == null)
        {
            m_Standing.Add(building);
        }
        building.IsBusy = true;
        StartWork(a_Purchase.Level.m_BuildTime, () => Confirm(building));
        return true;
    }

    /// <summary>Collects the oldest payout that fits under the cap. Returns false if there is none.</summary>
    public bool Collect()
    {
        float bonus = m_Standing
            .Where(a_Building => a_Building.Type.m_Category == BuildingCategory.Decoration)
            .Sum(a_Building => a_Building.Data?.GetProductionBonus(Era.Currency()) ?? 0);
        foreach (
            StandingBuilding building in m_Standing
                .Where(a_Building => a_Building.Earns && a_Building.PayoutAt <= Now)
                .OrderBy(a_Building => a_Building.PayoutAt)
        )
        {
            UpgradePayout payout = building.Data!.UpgradePayouts[0];
            // The bonus is rounded up: a payout of 10 with a bonus of 0.25 gives 10 + 3 = 13.
            int amount = payout.m_ResourceAmount + (int)MathF.Ceiling(payout.m_ResourceAmount * bonus);
            if (
                payout.m_ResourceType == Era.Currency()
                    ? m_Purse.Coins + amount > m_Purse.CoinCap
                    : m_Purse.Wisdom + amount > m_Purse.WisdomCap
            )
            {
                // A payout that would exceed the cap is not cut down but stays due, and the next
                // one, perhaps of the other currency, gets its turn.
                continue;
            }
            m_Purse.Add(payout.m_ResourceType, amount);
            // The timer restarts at collection, not when the payout fell due, so a late visit
            // earns no extra payouts.
            building.PayoutAt = Now + building.Data.m_ResourceTimer;
            Record($"{Constants.EVENT_STR_ANY_BUILDING_PAYOUT_COLLECTED}.{building.Type.m_ID}");
            return true;
        }
        return false;
    }

    bool HasRoomFor(DBData_Building a_Type, SingleUpgrade a_First)
    {
        // A negative cap means no limit and 0 forbids the building. A unique building with any
        // other cap, even a negative one, may stand once.
        int cap = a_First.CapPerLevel.getCap(Level);
        if (a_Type.m_IsUnique && cap != 0)
        {
            cap = 1;
        }
        return cap < 0 || m_Standing.Count(a_Building => a_Building.Type == a_Type) < cap;
    }

    bool AreRequirementsMet(SingleUpgrade a_Level) =>
        a_Level.WorldEventRequirements.All(a_Event => Count(a_Event.m_WorldEventID) >= a_Event.m_WorldEventCount);

    Purchase Offer(DBData_Building a_Type, SingleUpgrade a_Level, StandingBuilding? a_Building) =>
        new(
            a_Type,
            a_Level,
            a_Building,
            a_Level.GetUpgradeCost(Era.Currency()),
            a_Level.GetUpgradeCost(Constants.CURRENCY_TYPE_WISDOM)
        );

    void Confirm(StandingBuilding a_Building)
    {
        // Must come first, because Data looks up the current level: a new building goes from 0 to
        // 1 and then gets the timer and awards of level 1.
        a_Building.Level++;
        a_Building.IsBusy = false;
        a_Building.PayoutAt = Now + a_Building.Data!.m_ResourceTimer;
        foreach (WorldEventAward award in a_Building.Data.WorldEventAwards)
        {
            Record(award.m_WorldEventID);
        }
    }
}
