/*
 * Offers what the child does only for a daily or weekly challenge. AttemptFor maps a challenge to
 * an attempt, either carrying something about or starting an activity, and Tournament offers the
 * competition. Two remembered days limit activities and tournaments to one successful start a day
 * by the simulated clock.
 */
namespace Pobbles.SimulatedChild;

// What the child does for the daily challenges, and the week's challenge.
sealed partial class Child
{
    /// <summary>Longer than the hold that picks an entity up.</summary>
    const float PICK_UP_SECONDS = .75f;

    /// <summary>
    /// Both begin at DateTime's earliest day, so nothing counts as done at first. Only dates are
    /// compared, so a new day of the simulated clock lifts the limit.
    /// </summary>
    DateTime m_LastActivityDay,
        m_LastTournamentDay;

    /// <summary>The challenges that other play does not finish by the way.</summary>
    IEnumerable<Plan> Challenges() =>
        from id in Eyes.OpenChallenges
        let attempt = AttemptFor(id)
        where attempt != null
        select new Plan("challenge", id, attempt, false);

    /// <summary>
    /// Null leaves the challenge without a plan. The creature or building to carry is drawn only
    /// when the attempt runs, not when the plans are listed.
    /// </summary>
    Func<bool>? AttemptFor(string a_Challenge)
    {
        return a_Challenge switch
        {
            "Challenge.Piggyback" => () => Carry(AnyOf([.. Pupils])) && IsDone(),
            "Challenge.MovingDay" when Eyes.Buildings.Count > 0 => () => Carry(AnyOf([.. Eyes.Buildings])) && IsDone(),
            "Challenge.Explorer" or "Challenge.Scholar" when m_LastActivityDay != a_Computer.Now.Date => StartActivity,
            _ => null,
        };

        // The game's own list decides: a challenge is done when it is no longer among the open
        // ones.
        bool IsDone() => !Eyes.OpenChallenges.Contains(a_Challenge);
    }

    GameEntity AnyOf(GameEntity[] a_Entities) => a_Entities[m_Random.Next(a_Entities.Length)];

    /// <summary>Picks a creature or a building up, and drops it on free ground nearby.</summary>
    bool Carry(GameEntity a_Entity)
    {
        // Anything but a building is given ground of 2 by 2.
        Coordinate_Int size = (a_Entity as GameEntity_Building)?.Data.m_GridDimensions ?? new(2, 2);
        // Unlike Build, this does not pan, so ground that is out of view makes the attempt fail.
        if (
            m_Hands.Reach(a_Entity) is not { } pixel
            || FreeGroundFor(size) is not { } ground
            || !Hands.IsInView(ground.Position, .15f)
        )
        {
            return false;
        }
        // The hold before the drag is what lifts the entity.
        m_Hands.Drag(pixel, Hands.PixelOf(ground.Position), PICK_UP_SECONDS);
        m_Hands.Think(1);
        return true;
    }

    bool StartActivity()
    {
        if (!new[] { "Menu", "Activities", "TabTopical", "AttemptButton" }.All(m_Hands.Press))
            return false;
        // Noted only after all presses worked, so a failed attempt can be offered again the same
        // day. Both activity challenges share this day.
        m_LastActivityDay = a_Computer.Now.Date;
        return true;
    }

    IEnumerable<Plan> Tournament()
    {
        // The cheap check of the day comes first. The fee depends on the child's level and must be
        // covered by its coins; without a tournament popup or status there is no plan.
        if (
            m_LastTournamentDay != a_Computer.Now.Date
            && UIPopupTournament.Instance is { Status: { } status } tournament
            && tournament.tourneyState() == ZippysChallengeState.Active
            && Eyes.Coins >= status.FeeAtLevel(Eyes.Level)
        )
        {
            yield return new("compete", "", Compete, false);
        }
    }

    bool Compete()
    {
        if (!new[] { "TourneyButton", "Start!", "Okay" }.All(m_Hands.Press))
            return false;
        // As with activities, only a completed start uses up the day.
        m_LastTournamentDay = a_Computer.Now.Date;
        return true;
    }
}
