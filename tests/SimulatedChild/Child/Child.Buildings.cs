/*
 * Turns what the island offers to buy, upgrade or repair into plans, and carries those plans out
 * by hand. Offers gathers and prices the choices, WantedOffers narrows them to those that serve a
 * wanted event, and Purchases makes plans of the affordable ones. Each plan holds a delegate, so
 * tapping and dragging start only when the plan is carried out. A new building goes through Build
 * and ShowInBuildMenu, an upgrade or repair through PressInPopupOf. Offers are worked out anew on
 * each call, because prices, quotas and coins change as the child plays.
 */
namespace Pobbles.SimulatedChild;

// Buying, upgrading and repairing buildings.
sealed partial class Child
{
    /// <summary>While saving for something, the child still buys what costs this many times less.</summary>
    const int SMALL_THING = 8;

    /// <param name="Building">The building to upgrade; null for a new one.</param>
    sealed record Offer(DBData_Building Type, SingleUpgrade Level, GameEntity_Building? Building)
    {
        /// <summary>
        /// Worked out at each reading, in the currency of the era the child is in at that moment.
        /// </summary>
        public int Price => Level.GetUpgradeCost(Eyes.Era.Currency());
    }

    static DBData_Building BuildingType(string a_ID) => BuildingsDatabase.Instance!.GetData(a_ID)!;

    /// <summary>What the build menu and the buildings' popups offer, the cheapest first.</summary>
    static List<Offer> Offers()
    {
        // A new building is priced by its level 1 data, and a type whose quota is full drops out.
        IEnumerable<Offer> fresh =
            from type in BuildingsDatabase.Instance!.Data.Values
            where type.m_Era == Eyes.Era && !BuildingManager.Instance!.isBuildingTypeQuotaFull(type.m_ID)
            where type.m_Category != BuildingCategory.Defence || InvasionManager.IsInvasionUnlocked()
            select new Offer(type, type.GetUpgradeData(1)!, null);
        // A building gives at most one offer, for its next level. It gives none while it is being
        // upgraded, is still at level 0 or has a bubble above it.
        IEnumerable<Offer> upgrades =
            from building in Eyes.Buildings
            let next = building.UpgradeComponent.GetNextUpgrade()
            where
                next != null
                && building.AlertBubble == null
                && building.UpgradeComponent is { IsUpgrading: false, CurrentLevel: > 0 }
            select new Offer(building.Data, next, building);
        // The spread runs both queries here, so the list is a snapshot. Callers rely on its order:
        // the first item is the cheapest. At equal prices new buildings stay ahead of upgrades,
        // since OrderBy is stable.
        return
        [
            .. fresh
                .Concat(upgrades)
                .Where(a_Offer => a_Offer.Level.AreWorldEventRequirementsMet())
                .OrderBy(a_Offer => a_Offer.Price),
        ];
    }

    static List<Offer> WantedOffers()
    {
        // A set, because it is searched for each award of each offer.
        HashSet<string> events = [.. WantedEvents];
        // The tower quests tell the child to build camps, which train the generals.
        bool wantsCamps = events.Contains(Constants.EVENT_STR_DYNASTY_NUM_TOWERS_CAPTURED);
        // FindAll keeps the order by price, so the first wanted offer is also the cheapest. Offers
        // the child cannot afford stay in, as those are what it saves for.
        return Offers()
            .FindAll(a_Offer =>
                a_Offer.Level.WorldEventAwards.Any(a_Award => events.Contains(a_Award.m_WorldEventID))
                || (wantsCamps && a_Offer.Type.m_ID.Contains("Barracks"))
            );
    }

    /// <summary>What the child saves for, for the trace.</summary>
    static string DescribeWant() =>
        $"waits with {Eyes.Coins} coins for {string.Join(", ", WantedOffers().Select(a_Offer => $"{a_Offer.Type.m_ID} at {a_Offer.Price}"))}"
        + $"; the cheapest of {Offers().Count} offers costs {Offers().FirstOrDefault()?.Price}";

    /// <summary>
    /// Empty while the child cannot afford any wanted offer yet; OtherPurchases then limits what
    /// else it may spend.
    /// </summary>
    IEnumerable<Plan> WantedPurchases() => Purchases(WantedOffers());

    IEnumerable<Plan> OtherPurchases()
    {
        // Whole-number division: if the cheapest wanted offer costs 100, the limit is 100 / 8 =
        // 12, and below 8 it is 0. With nothing wanted the price is null, the division stays null,
        // and int.MaxValue lifts the limit.
        int most = WantedOffers().FirstOrDefault()?.Price / SMALL_THING ?? int.MaxValue;
        // Defences pass at any price, even while the child saves.
        return Purchases(Offers().Where(a_Offer => a_Offer.Price <= most || a_Offer.Type.m_Category == BuildingCategory.Defence));
    }

    /// <summary>
    /// Runs lazily, so CanAfford is asked when the plans are enumerated, not when this is called.
    /// The order of the offers carries over to the plans.
    /// </summary>
    IEnumerable<Plan> Purchases(IEnumerable<Offer> a_Offers) =>
        from offer in a_Offers
        where offer.Level.CanAfford()
        select offer.Building == null
            ? new Plan("build", offer.Type.m_ID, () => Build(offer.Type))
            : new Plan("upgrade", offer.Building.EntityUniqueID, () => PressInPopupOf(offer.Building, "Upgrade"));

    /// <summary>The child has only the friend that everybody has, who helps at once.</summary>
    IEnumerable<Plan> HelpRequests() =>
        from building in Eyes.Buildings
        where Eyes.BubbleOf(building) == UIIconType.eExclamationMark_Red
        select new Plan("ask for help", building.EntityUniqueID, () => AskForHelp(building));

    /// <summary>
    /// All stops at the first button that cannot be pressed, so the names must stay in the order in
    /// which the dialogs show them. Pressing them is not enough: the upgrade must be seen running.
    /// </summary>
    bool AskForHelp(GameEntity_Building a_Building) =>
        TapBubble(a_Building)
        && new[] { "Ask friends", "OverlayButton", "Send", "Okay", "Build!" }.All(m_Hands.Press)
        && m_Hands.WaitFor(() => a_Building.UpgradeComponent.IsUpgrading);

    IEnumerable<Plan> Repairs() =>
        from building in Eyes.Buildings
        where building.IsDestroyed() && building.GetRepairCost() <= Eyes.Coins
        select new Plan("repair", building.EntityUniqueID, () => PressInPopupOf(building, "Repair"));

    /// <summary>
    /// The button is looked for only after the tap has succeeded, since the tap is what opens the
    /// popup.
    /// </summary>
    bool PressInPopupOf(GameEntity a_Entity, string a_Button) => m_Hands.Tap(a_Entity) && m_Hands.Press(a_Button);

    bool Build(DBData_Building a_Type)
    {
        // The ground is chosen and brought into view before the menu opens, because the drag below
        // has to end on a visible spot.
        if (
            FreeGroundFor(a_Type.m_GridDimensions) is not { } ground
            || !m_Hands.PanTowards(ground.Position, () => Hands.IsInView(ground.Position, .42f))
        )
        {
            return false;
        }
        // Counted before the drag, so that one building more afterwards proves that the drop was
        // accepted.
        int before = Eyes.Buildings.Count;
        if (ShowInBuildMenu(a_Type) is not { } tab)
            return false;
        m_Hands.Think(2);
        // Both pixels are worked out only now, after the pan and the paging have moved things on
        // the screen.
        m_Hands.Drag(Hands.CentreOf(tab.Button), Hands.PixelOf(ground.Position));
        return m_Hands.WaitFor(() => Eyes.Buildings.Count > before, .5f);
    }

    /// <summary>
    /// Leaves the build menu open with the tab within reach, ready to be dragged; null if a step on
    /// the way fails.
    /// </summary>
    UIBuildingTab? ShowInBuildMenu(DBData_Building a_Type)
    {
        UIBuildMenu menu = BuildMenuManager.Instance!.GetBuildMenu(a_Type.m_ID)!;
        if (!m_Hands.Press("Build") || !m_Hands.WaitFor(() => UIBuildMenu.ActiveBuildMenu is { UIGroup.Interactable: true }))
            return null;
        // The menu may open on another category. Whether this press worked shows in the wait that
        // follows.
        if (UIBuildMenu.ActiveBuildMenu != menu)
            m_Hands.Press(UIBuildMenu.ActiveBuildMenu!.GetCategoryButton(menu.BuildingCategory));
        if (!m_Hands.WaitFor(() => menu.UIGroup is { Active: true, Interactable: true }))
            return null;
        UIBuildingTab tab = menu.GetButtonForBuilding(a_Type.m_ID)!;
        // Pages through the menu until the tab can be reached. On a screen 1000 wide, a tab
        // centred at -200 lies left of 500 and calls for "Earlier", one at 1300 for "Later". A
        // button that cannot be pressed ends the search.
        while (!m_Hands.WaitFor(() => Hands.IsReachable(tab.Button), .25f))
        {
            if (!m_Hands.Press(Hands.CentreOf(tab.Button).X < Camera.Screen.X / 2 ? "Earlier" : "Later"))
                return null;
        }
        return tab;
    }

    /// <summary>The place nearest to the middle of the view with room for this size; null if the island is full.</summary>
    static BuildingGridNode? FreeGroundFor(Coordinate_Int a_Size)
    {
        Vector3 middle = Hands.View.PivotCurrentPosition;
        // The grid lies flat, so the height Y is dropped and Z becomes the second coordinate.
        return BuildingGrid.Instance!.FindFreeNode(a_Size, new(middle.X, middle.Z));
    }
}
