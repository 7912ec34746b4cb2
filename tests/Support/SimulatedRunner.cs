using Pobbles.Game;

namespace Pobbles.Support;

/// <summary>Plays the endless runner with the arrow keys, one frame per call. With both values 0 it makes no mistakes.</summary>
/// <param name="a_Reaction">The average seconds that it takes to notice a pit or an obstacle.</param>
/// <param name="a_Error">The largest error in the timing of a jump or a dive, in units of 0.4 s.</param>
public sealed class SimulatedRunner(float a_Reaction, float a_Error)
{
    const float SIGHT_SECONDS = 2.2f,
        TAKE_OFF_SECONDS = .5f,
        ROLLING_SPEED = 3;

    readonly Random m_Random = new(3);
    readonly Dictionary<Component, (float Notice, float TakeOff)> m_Timings = [];
    double m_NextPress;

    static PlayerController Runner => PlayerController.Instance!;

    public void Act()
    {
        if (!Runner.IsMoving || Clock.Now < m_NextPress)
            return;
        Key key = Choose(Scenes.Find<TrackGenerator>()!);
        if (key == Key.None)
            return;
        Input.KeyDown(key);
        Input.KeyUp(key);
        m_NextPress = Clock.Now + a_Reaction / 3;
    }

    Key Choose(TrackGenerator a_Track)
    {
        Obstacle[] obstacles =
        [
            .. a_Track
                .Obstacles.Where(a_Obstacle => a_Obstacle.Owner.Active && a_Obstacle.Z > Runner.Z - .7f)
                .Where(a_Obstacle => SecondsTo(a_Obstacle) < Timing(a_Obstacle).Notice)
                .OrderBy(SecondsTo),
        ];
        Obstacle? next = obstacles.FirstOrDefault(a_Obstacle => a_Obstacle.Blocks(Runner.Lane));
        bool isDue = next is { Type: not ObstacleType.Standalone } && SecondsTo(next) < Timing(next).TakeOff;
        if (isDue && next!.Z > Runner.Z && !Runner.IsJumping && !(next.SlideToEvade && Runner.IsSliding))
            return next.SlideToEvade ? Key.Down : Key.Up;
        if (Runner.IsStrafing)
            return Key.None;

        int best = Enumerable.Range(-1, 3).MinBy(a_Lane => Cost(a_Lane, a_Track, obstacles));
        if (best == Runner.Lane)
            return Key.None;
        int step = Math.Sign(best - Runner.Lane);
        bool isBlocked = obstacles.Any(a_Obstacle =>
            a_Obstacle.Blocks(Runner.Lane + step) && !a_Obstacle.Blocks(Runner.Lane) && SecondsTo(a_Obstacle) < .6f
        );
        if (isBlocked || (EndsAhead(Runner.Lane + step, a_Track) && !EndsAhead(Runner.Lane, a_Track)))
            return Key.None;
        return step < 0 ? Key.Left : Key.Right;
    }

    float Cost(int a_Lane, TrackGenerator a_Track, Obstacle[] a_Obstacles)
    {
        float cost = Math.Abs(a_Lane - Runner.Lane) * .1f;
        if (EndsAhead(a_Lane, a_Track))
            cost += 100;
        foreach (Obstacle obstacle in a_Obstacles.Where(a_Obstacle => a_Obstacle.Blocks(a_Lane)))
        {
            bool isNextRow = SecondsTo(obstacle) < SecondsTo(a_Obstacles[0]) + .5f;
            float danger = obstacle.Type == ObstacleType.Destructible ? 1 : 10;
            cost += isNextRow ? danger : danger / 20;
        }
        bool hasGem =
            Physics.RayCast(new(new(a_Track.LaneX(a_Lane), .5f, Runner.Z + 2), new(0, 0, 1)), 8, "Coin PowerUp") != null;
        return hasGem ? cost - .3f : cost;
    }

    bool EndsAhead(int a_Lane, TrackGenerator a_Track) =>
        a_Track
            .SegmentsBetween(Runner.Z, Runner.SightLimit)
            .Any(a_Segment =>
                !a_Segment.IsLineEmpty(a_Lane) && (a_Segment.Z - Runner.Z) / Runner.Speed < Timing(a_Segment).Notice
            );

    static float SecondsTo(Obstacle a_Obstacle) =>
        (a_Obstacle.Z - Runner.Z) / (Runner.Speed + (a_Obstacle is MovingObstacle ? ROLLING_SPEED : 0));

    /// <summary>How many seconds before reaching it the player notices a hazard, and jumps or dives for it.</summary>
    (float Notice, float TakeOff) Timing(Component a_Hazard)
    {
        if (m_Timings.TryGetValue(a_Hazard, out (float, float) known))
            return known;
        // Reaction times have a long tail: now and then the player is looking elsewhere.
        float reaction = a_Reaction * (.5f - .5f * MathF.Log(1 - m_Random.NextSingle()));
        float error = (m_Random.NextSingle() * 2 - 1) * a_Error * .4f;
        return m_Timings[a_Hazard] = (SIGHT_SECONDS - reaction, TAKE_OFF_SECONDS + error);
    }
}
