namespace Pobbles.SimulatedChild;

// Training creatures, levelling them up and sending them on voyages.
sealed partial class Child
{
    /// <summary>How many more trainings the child feels like in this visit.</summary>
    public int QuizzesLeft { get; set; }

    /// <summary>The creatures whose popup a tap opens.</summary>
    static IEnumerable<GameEntity_Flimbo> Pupils =>
        Eyes.Creatures.Where(a_Creature =>
            !a_Creature.IsExploring && Eyes.BubbleOf(a_Creature) != UIIconType.eExclamationMark_Yellow
        );

    static bool IsReady(GameEntity_Flimbo a_Creature) => a_Creature.FlimboUpgradable.HasExpRequiredToLevel();

    static bool CanLevelUp(GameEntity_Flimbo a_Creature) =>
        IsReady(a_Creature) && a_Creature.FlimboUpgradable.HasCurrencyRequiredToLevel();

    IEnumerable<Plan> LevelUps()
    {
        // Wisdom is saved up for a tome whose other requirements are met.
        if (UnreadTomes.Any(a_Tome => a_Tome.AreFlimboRequirementsMet(out _)))
            return [];
        return from creature in Pupils
            where CanLevelUp(creature)
            orderby !IsNeeded(creature)
            select new Plan("level up", creature.FlimboUpgradable.FlimboName, () => PressInCreaturePopup(creature));
    }

    /// <summary>First the most advanced of those that a tome or a quest needs, otherwise the least advanced.</summary>
    IEnumerable<Plan> Trainings() =>
        from creature in QuizzesLeft > 0 ? Pupils : []
        where !CanLevelUp(creature)
        let experience = creature.FlimboUpgradable.CurrentXP
        orderby IsReady(creature), IsNeeded(creature) ? -experience - 1 : experience
        select new Plan("train", creature.FlimboUpgradable.FlimboName, () => Train(creature), false);

    static bool IsNeeded(GameEntity_Flimbo a_Creature)
    {
        FlimboUpgradable state = a_Creature.FlimboUpgradable;
        return WantedEvents.Contains($"{Constants.EVENT_STR_ANY_FLIMBO_ADVANCED_TO_LEVEL}.{Eyes.Era}.{state.CurrentLevel + 1}")
            || UnreadTomes.SelectMany(a_Tome => a_Tome.ValidRequirements).Any(IsMissingFrom);

        bool IsMissingFrom(FlimboRequirement a_Requirement) =>
            state.FlimboTypeID.StartsWith(a_Requirement.m_FlimboType)
            && state.CurrentLevel < a_Requirement.m_FlimboLevel
            && UnreadTomes.Any(a_Tome =>
                a_Tome.ValidRequirements.Contains(a_Requirement) && !a_Tome.AreFlimboRequirementsMet(out _)
            );
    }

    bool Train(GameEntity_Flimbo a_Creature)
    {
        if (!PressInCreaturePopup(a_Creature))
            return false;
        QuizzesLeft--;
        return true;
    }

    bool PressInCreaturePopup(GameEntity_Flimbo a_Creature)
    {
        if (!m_Hands.Tap(a_Creature) || !m_Hands.WaitFor(() => Hands.Find("InteractButton", "TakeGift") != null))
            return false;
        if (Hands.Find("TakeGift") is { } gift)
            m_Hands.Press(gift);
        return UIPopup_FlimboInfo.Instance!.Activator == a_Creature && m_Hands.Press("InteractButton");
    }

    IEnumerable<Plan> Voyages()
    {
        ExplorationManager voyages = ExplorationManager.Instance!;
        bool isReady = voyages.IsExplorationUnlocked() && !voyages.IsExploreEventInProgress(Eyes.Era);
        if (
            isReady
            && Eyes.Energy >= Constants.EXPLORE_ENERGY_COST_PER_ATTEMPT
            && voyages.SceneExplorationVehicle is { Owner.Active: true } boat
        )
            yield return new(
                "sail",
                "",
                () => PressInPopupOf(boat, "Let's explore!") && m_Hands.Press("Pay Fee") && AwaitVoyage()
            );

        bool AwaitVoyage() => m_Hands.WaitFor(() => voyages.IsExploreEventInProgress(Eyes.Era));
    }
}
