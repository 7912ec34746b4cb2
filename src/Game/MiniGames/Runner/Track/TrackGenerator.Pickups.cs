using System.Numerics;

namespace Pobbles.Game;

// Lines of gems and power-ups. They appear half-way to the limit of sight, where the obstacles already stand.
public sealed partial class TrackGenerator
{
    const int GEMS_PER_LINE = 5,
        MIN_POWERUP_SECONDS = 15,
        MAX_POWERUP_SECONDS = 19;
    const float GEM_SPACING = 4,
        SECONDS_BETWEEN_LINES = 2,
        LOW = .5f,
        HIGH = 1.5f;

    [Authored]
    string m_CoinPrefab = "";

    [Authored]
    string[] m_PowerupPrefabs = [];
    readonly List<Collider> m_Pickups = [];

    /// <summary>Values of the runner's timer.</summary>
    float m_TimeToGenerateCoins,
        m_TimeToGeneratePowerup;

    static float PickupZ => Player.Z + Player.SightDistance / 2;

    void GenerateCoins()
    {
        if (Player.Timer < m_TimeToGenerateCoins)
            return;
        m_TimeToGenerateCoins = Player.Timer + SECONDS_BETWEEN_LINES;
        int lane = SegmentAt(PickupZ)!.GetPositionForObstacle();
        for (int i = 0; i < GEMS_PER_LINE; i++)
        {
            float z = PickupZ + i * GEM_SPACING;
            TrackSegment segment = SegmentAt(z)!;
            if (!segment.IsLineEmpty(lane))
                lane = segment.GetPositionForObstacle();
            if (!TryPlacePickup(m_CoinPrefab, lane, z))
                return;
        }
    }

    void GeneratePowerups()
    {
        if (Player.Timer < m_TimeToGeneratePowerup)
            return;
        m_TimeToGeneratePowerup = Player.Timer + Chance.Closed(MIN_POWERUP_SECONDS, MAX_POWERUP_SECONDS);
        // Between two gems, in case a line starts in the same frame.
        float z = PickupZ + GEM_SPACING / 2;
        TryPlacePickup(Chance.Of(m_PowerupPrefabs), SegmentAt(z)!.GetPositionForObstacle(), z);
    }

    /// <summary>Raises the pickup above a low obstacle. Places nothing near a tall or a rolling one.</summary>
    bool TryPlacePickup(string a_Template, int a_Lane, float a_Z)
    {
        Ray alongLane = new(new(LaneX(a_Lane), LOW, a_Z - GEM_SPACING), Vector3.UnitZ);
        Obstacle? obstacle = Physics.RayCast(alongLane, 2 * GEM_SPACING, Obstacle.LAYER)?.Collider.Owner.Above<Obstacle>();
        if (obstacle is { Type: not ObstacleType.Destructible })
            return false;
        SceneObject pickup = Templates.Make(a_Template, Owner);
        pickup.Position = new(LaneX(a_Lane), obstacle == null ? LOW : HIGH, a_Z);
        m_Pickups.Add(pickup.Get<Collider>()!);
        return true;
    }
}
