/*
 * Chooses which creature to level up or train, and sends the voyages out. Quests and unread tomes
 * steer the choice through IsNeeded. Training and levelling up press the same button in the
 * creature's popup, so CanLevelUp keeps the two lists of plans apart. Each way to that popup leads
 * through OpenPopupOf, which clears away gifts first. QuizzesLeft is set from outside and goes
 * down with each training begun.
 */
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

    /// <summary>
    /// Looks at experience only. A creature can be ready and still wait for the currency, which
    /// CanLevelUp checks as well.
    /// </summary>
    static bool IsReady(GameEntity_Flimbo a_Creature) => a_Creature.FlimboUpgradable.HasExpRequiredToLevel();

    static bool CanLevelUp(GameEntity_Flimbo a_Creature) =>
        IsReady(a_Creature) && a_Creature.FlimboUpgradable.HasCurrencyRequiredToLevel();

    IEnumerable<Plan> LevelUps()
    {
        // Wisdom is saved up for a tome whose other requirements are met.
        if (UnreadTomes.Any(a_Tome => a_Tome.AreFlimboRequirementsMet(out _)))
            return [];
        // False sorts before true, so the needed creatures come first.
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
        orderby IsReady(creature) || !creature.FlimboUpgradable.HasUpgradesAvailable(), IsNeeded(creature)
            ? -experience - 1
            : experience
        select new Plan("train", creature.FlimboUpgradable.FlimboName, () => Train(creature), false);

    static bool IsNeeded(GameEntity_Flimbo a_Creature)
    {
        FlimboUpgradable state = a_Creature.FlimboUpgradable;
        // At the highest level no quest or tome can be served by more training.
        if (!state.HasUpgradesAvailable())
            return false;
        // A creature at level 3 is needed if a wanted event names level 4 of this era, or if a
        // tome's requirement still lacks it.
        return WantedEvents.Contains($"{Constants.EVENT_STR_ANY_FLIMBO_ADVANCED_TO_LEVEL}.{Eyes.Era}.{state.CurrentLevel + 1}")
            || UnreadTomes.SelectMany(a_Tome => a_Tome.ValidRequirements).Any(IsMissingFrom);

        // The type in a requirement is matched as a prefix, so several creature types can fit it.
        // A tome whose requirements are already met, perhaps by other creatures, asks for no more.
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
        // Counted only after the button was pressed, so a missed tap costs no training.
        QuizzesLeft--;
        return true;
    }

    bool PressInCreaturePopup(GameEntity_Flimbo a_Creature) => OpenPopupOf(a_Creature) && m_Hands.Press("InteractButton");

    bool OpenPopupOf(GameEntity_Flimbo a_Creature)
    {
        // Either button shows that the popup is up; a gift may stand in the way of the usual one.
        if (!m_Hands.Tap(a_Creature) || !m_Hands.WaitFor(() => Hands.Find("InteractButton", "TakeGift") != null))
            return false;
        // Takes one gift after another. The pause lets the popup change before it is searched
        // again.
        while (Hands.Find("TakeGift") is { } gift && m_Hands.Press(gift))
            m_Hands.Think(1);
        // The tap may have opened the popup of another creature, so success means that it belongs
        // to this one.
        return UIPopup_FlimboInfo.Instance!.Activator == a_Creature;
    }

    /// <summary>
    /// Gives at most one plan, and none while a voyage of this era is under way.
    /// </summary>
    IEnumerable<Plan> Voyages()
    {
        ExplorationManager voyages = ExplorationManager.Instance!;
        if (!voyages.IsExplorationUnlocked() || voyages.IsExploreEventInProgress(Eyes.Era))
            yield break;
        if (Eyes.Energy >= Constants.EXPLORE_ENERGY_COST_PER_ATTEMPT)
            yield return new("sail", "", () => Sail(voyages));
    }

    /// <summary>
    /// Paying is not yet success: the voyage has to be seen in progress.
    /// </summary>
    bool Sail(ExplorationManager a_Voyages) =>
        PressInPopupOf(a_Voyages.SceneExplorationVehicle!, "Let's explore!")
        && m_Hands.Press("Pay Fee")
        && m_Hands.WaitFor(() => a_Voyages.IsExploreEventInProgress(Eyes.Era));
}
