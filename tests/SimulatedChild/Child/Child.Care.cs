/*
 * Keeps creatures happy and spends the tickets on boxes. Care picks the creatures worth a visit,
 * and CareFor opens the popup, strokes first and then feeds through Feed. MayGiveGift decides
 * whether food may be bought or only taken from the shelf, and FoodFor picks it. The meters are
 * read again after each stroke and meal, as both change them.
 */
namespace Pobbles.SimulatedChild;

// Stroking and feeding. A creature whose meters are full gives coins and tickets, which buy boxes at the happiness machine.
sealed partial class Child
{
    /// <summary>Below this a creature wants to be stroked or fed.</summary>
    const float UNHAPPY = .6f;
    /// <summary>
    /// Feeding stops here. MayGiveGift asks for .05 less of skillValue, so .92 is enough there.
    /// </summary>
    const float FULL = .97f;
    /// <summary>
    /// This and MAX_MEALS end the loops in CareFor even if a meter does not fill up.
    /// </summary>
    const int MAX_STROKES = 12;
    const int MAX_MEALS = 3;
    const int BOX_PRICE = 3;

    static CurrencyManager Purse => CurrencyManager.LocalPlayerInstance!;
    /// <summary>
    /// The first food of which the purse holds at least one; null if it holds none.
    /// </summary>
    static PobbleItemDefn? FoodOnShelf =>
        PobbleItemDefn.allPobbleItemDefinitions.FirstOrDefault(a_Food => Purse.GetItemCount(a_Food.id) > 0);

    /// <summary>
    /// Hunger alone counts only while there is food on the shelf; without any, a hungry creature is
    /// visited for lack of affection or for a possible gift.
    /// </summary>
    IEnumerable<Plan> Care() =>
        from creature in Pupils
        let state = creature.FlimboUpgradable
        where state.affectionvalue < UNHAPPY || (state.hungerValue < UNHAPPY && FoodOnShelf != null) || MayGiveGift(state)
        orderby state.skillValue descending
        select new Plan("care for", state.FlimboName, () => CareFor(creature), false);

    /// <summary>Whether stroking and feeding alone would bring today's gift.</summary>
    static bool MayGiveGift(FlimboUpgradable a_State) =>
        a_State.skillValue >= FULL - .05f
        && a_State.lastClaimTime < FlimboUpgradable.utcNowSecs - TimeSpan.SecondsPerDay
        && (a_State.hungerValue >= FULL || FoodFor(a_State) != null);

    /// <summary>Food from the shelf, otherwise the cheapest that fills the creature up; null if that costs too much.</summary>
    static PobbleItemDefn? FoodFor(FlimboUpgradable a_State) =>
        FoodOnShelf
        ?? PobbleItemDefn
            .OfferedIn(Eyes.Era)
            .Where(a_Food => !a_Food.CostsCredits && a_Food.currencyCost <= Eyes.Coins)
            .OrderBy(a_Food => a_Food.currencyCost)
            .FirstOrDefault(a_Food => a_State.hungerValue + a_Food.value >= FULL || a_Food.value >= .5f);

    bool CareFor(GameEntity_Flimbo a_Creature)
    {
        if (!OpenPopupOf(a_Creature))
            return false;
        FlimboUpgradable state = a_Creature.FlimboUpgradable;
        float before = state.overallHappinessValue;
        // Settled before the first stroke and kept for all meals, so the choice between buying and
        // using the shelf does not change halfway.
        bool mayGiveGift = MayGiveGift(state);
        // The loop's work is the press in its condition. It comes last, so nothing is pressed once
        // the limit is reached or the meter is full.
        for (int strokes = 0; strokes < MAX_STROKES && state.affectionvalue < 1 && m_Hands.Press("Stroke"); strokes++) { }
        for (int meals = 0; meals < MAX_MEALS && state.hungerValue < FULL; meals++)
        {
            // Without a gift in prospect only food from the shelf is given. No food, or a failed
            // meal, ends the feeding.
            if ((mayGiveGift ? FoodFor(state) : FoodOnShelf) is not { } food || !Feed(food))
                break;
        }
        return state.overallHappinessValue > before;
    }

    bool Feed(PobbleItemDefn a_Food)
    {
        // The shopping trip is made only if the purse has none of this food, and stops at the
        // first press that fails.
        bool hasFood =
            Purse.GetItemCount(a_Food.id) > 0
            || new[] { "Market", $"Buy.{a_Food.id}", "Buy", "TakeItem", "BackToPobble" }.All(m_Hands.Press);
        // The food has to be on the screen before the drag can start from it.
        if (!hasFood || !m_Hands.WaitFor(() => Hands.Find(a_Food.id) != null))
            return false;
        m_Hands.Drag(Hands.CentreOf(Hands.Find(a_Food.id)!), Hands.CentreOf(Hands.Find("PobblePortrait")!));
        a_Diary.Did("feed", a_Food.name, false);
        return true;
    }

    IEnumerable<Plan> Boxes() =>
        from machine in Eyes.Buildings
        where machine is GameEntity_BuildingHappinessMachine && machine.UpgradeComponent.CurrentLevel > 0
        where Purse.GetCurrency(Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET) >= BOX_PRICE
        select new Plan("open box", "", () => OpenBox(machine), false);

    bool OpenBox(GameEntity a_Machine)
    {
        if (!m_Hands.Tap(a_Machine) || !new[] { "Slot2", "PurchaseBtn" }.All(m_Hands.Press))
            return false;
        // Takes things until the button is gone, however many the box held.
        while (m_Hands.Press("TakeItem")) { }
        return true;
    }
}
