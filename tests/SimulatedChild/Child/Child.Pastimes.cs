namespace Pobbles.SimulatedChild;

// What the child does for the daily challenges and for its creatures' sake.
sealed partial class Child
{
    /// <summary>Longer than the hold that picks an entity up.</summary>
    const float PICK_UP_SECONDS = .75f;
    const int FOOD_PRICE = 30;
    const int COINS_FOR_FOOD = 200;

    DateTime m_LastMealDay,
        m_LastActivityDay;

    /// <summary>The challenges that other play does not finish by the way.</summary>
    IEnumerable<Plan> Challenges() =>
        from id in Eyes.OpenChallenges
        let attempt = AttemptFor(id)
        where attempt != null
        select new Plan("challenge", id, attempt, false);

    Func<bool>? AttemptFor(string a_Challenge)
    {
        return a_Challenge switch
        {
            "Challenge.Piggyback" => () => Carry(AnyOf([.. Pupils])) && IsDone(),
            "Challenge.MovingDay" when Eyes.Buildings.Count > 0 => () => Carry(AnyOf([.. Eyes.Buildings])) && IsDone(),
            "Challenge.Explorer" or "Challenge.Scholar" when m_LastActivityDay != a_Computer.Now.Date => StartActivity,
            _ => null,
        };

        bool IsDone() => !Eyes.OpenChallenges.Contains(a_Challenge);
    }

    GameEntity AnyOf(GameEntity[] a_Entities) => a_Entities[m_Random.Next(a_Entities.Length)];

    /// <summary>Picks a creature or a building up, and drops it on free ground nearby.</summary>
    bool Carry(GameEntity a_Entity)
    {
        Coordinate_Int size = (a_Entity as GameEntity_Building)?.Data.m_GridDimensions ?? new(2, 2);
        if (
            m_Hands.Reach(a_Entity) is not { } pixel
            || FreeGroundFor(size) is not { } ground
            || !Hands.IsInView(ground.Position, .15f)
        )
        {
            return false;
        }
        m_Hands.Drag(pixel, Hands.PixelOf(ground.Position), PICK_UP_SECONDS);
        m_Hands.Think(1);
        return true;
    }

    bool StartActivity()
    {
        if (!new[] { "Menu", "Activities", "TabTopical", "AttemptButton" }.All(m_Hands.Press))
            return false;
        m_LastActivityDay = a_Computer.Now.Date;
        return true;
    }

    IEnumerable<Plan> Meals()
    {
        bool mayFeed = m_LastMealDay != a_Computer.Now.Date && Eyes.Coins >= COINS_FOR_FOOD;
        if (
            mayFeed
            && Pupils.MinBy(a_Creature => a_Creature.FlimboUpgradable.hungerValue)
                is { FlimboUpgradable.hungerValue: < .5f } hungry
        )
        {
            yield return new("feed", hungry.FlimboUpgradable.FlimboName, () => Feed(hungry), false);
        }
    }

    bool Feed(GameEntity_Flimbo a_Creature)
    {
        if (!OpenPopupOf(a_Creature) || !m_Hands.Press("Market"))
            return false;
        m_LastMealDay = a_Computer.Now.Date;
        string food = PobbleItemDefn
            .allPobbleItemDefinitions.First(a_Food =>
                a_Food.currencyCost == FOOD_PRICE && m_Hands.WaitFor(() => Hands.Find($"Buy.{a_Food.id}") != null, .5f)
            )
            .id;
        if (
            !new[] { $"Buy.{food}", "Buy", "TakeItem", "BackToPobble" }.All(m_Hands.Press)
            || !m_Hands.WaitFor(() => Hands.Find(food) != null)
        )
        {
            return false;
        }
        float before = a_Creature.FlimboUpgradable.hungerValue;
        m_Hands.Drag(Hands.CentreOf(Hands.Find(food)!), Hands.CentreOf(Hands.Find("PobblePortrait")!));
        return a_Creature.FlimboUpgradable.hungerValue > before;
    }
}
