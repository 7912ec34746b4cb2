namespace Pobbles.Game;

/// <summary>An obstacle's template, and what the generator must know before it creates one.</summary>
public readonly record struct ObstaclePrefab(string Template, ObstacleType Type, bool IsCentered);

// Rows of obstacles. Whatever is placed, a way through remains.
public sealed partial class TrackGenerator
{
    const float OBSTACLE_CHANCE = .81f,
        PARTNER_CHANCE = .5f;

    /// <summary>The stretch of whole road that a tall or wide obstacle needs on either side, for changing lanes or landing.</summary>
    const float CLEARANCE = 6;

    /// <summary>How far a rolling obstacle gets before it has passed the runner, with a margin for changing lanes.</summary>
    const float ROLLING_RANGE = 26;

    [Authored]
    ObstaclePrefab[] m_ObstaclePrefabs = [];

    /// <summary>The gap between two rows at the start and in the end. It must stay longer than a jump.</summary>
    [Authored]
    float m_StartDifficultyLevel = 30,
        m_EndDifficultyLevel = 8;

    /// <summary>The seconds over which the gap shrinks.</summary>
    [Authored]
    float m_TimeToChangeDifficulty = 300;
    readonly List<Obstacle> m_Obstacles = [];

    /// <summary>Oldest first. Smashed and passed ones are inactive.</summary>
    public IReadOnlyList<Obstacle> Obstacles => m_Obstacles;

    void GenerateObstacles()
    {
        float z = Player.SightLimit - TrackSegment.LENGTH;
        float lastZ = m_Obstacles.Count == 0 ? 0 : m_Obstacles[^1].Z;
        float gap = float.Lerp(
            m_StartDifficultyLevel,
            m_EndDifficultyLevel,
            MathF.Min(1, Player.Timer / m_TimeToChangeDifficulty)
        );
        if (z - lastZ <= gap || Chance.Share() >= OBSTACLE_CHANCE)
            return;
        if (SegmentAt(z) is not { Type: not TrackSegmentType.Bridge } segment)
            return;

        ObstaclePrefab first = Chance.Of(m_ObstaclePrefabs);
        int lane = first.IsCentered ? 0 : segment.GetPositionForObstacle();
        if (!LeavesAWay(first, lane, z))
            return;
        Place(first, lane, z);
        if (!CanShareARow(first) || Chance.Share() >= PARTNER_CHANCE)
            return;

        ObstaclePrefab second = Chance.Of(m_ObstaclePrefabs);
        int otherLane = segment.GetPositionForObstacle();
        if (otherLane != lane && CanShareARow(second) && LeavesAWay(second, otherLane, z))
            Place(second, otherLane, z);
    }

    static bool CanShareARow(ObstaclePrefab a_Prefab) => !a_Prefab.IsCentered && a_Prefab.Type != ObstacleType.Movable;

    bool LeavesAWay(ObstaclePrefab a_Prefab, int a_Lane, float a_Z)
    {
        if (a_Prefab.Type == ObstacleType.Movable)
            return IsWholeRoad(a_Z - ROLLING_RANGE, a_Z) && CanRoll(a_Lane, a_Z);
        bool needsRoom = a_Prefab.IsCentered || a_Prefab.Type == ObstacleType.Standalone;
        return !needsRoom || IsWholeRoad(a_Z - CLEARANCE, a_Z + CLEARANCE);
    }

    bool IsWholeRoad(float a_FromZ, float a_ToZ) =>
        SegmentsBetween(a_FromZ, a_ToZ).All(a_Segment => a_Segment.Type == TrackSegmentType.Road);

    /// <summary>A rolling obstacle needs its own lane free, and another one for the runner.</summary>
    bool CanRoll(int a_Lane, float a_Z)
    {
        bool IsFree(int a_Other) =>
            !m_Obstacles.Any(a_Obstacle => a_Obstacle.Z > a_Z - ROLLING_RANGE && a_Obstacle.Blocks(a_Other));
        return IsFree(a_Lane) && Enumerable.Range(-1, 3).Count(IsFree) >= 2;
    }

    void Place(ObstaclePrefab a_Prefab, int a_Lane, float a_Z)
    {
        Obstacle obstacle = Templates.Make(a_Prefab.Template, Owner).Get<Obstacle>()!;
        obstacle.Initialise(a_Prefab, a_Lane);
        obstacle.Owner.Position = new(LaneX(a_Lane), 0, a_Z);
        m_Obstacles.Add(obstacle);
    }
}
