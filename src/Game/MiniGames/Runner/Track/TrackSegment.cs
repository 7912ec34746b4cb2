using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

public enum TrackSegmentType
{
    Road,
    Pit,
    Bridge,
}

/// <summary>For a pit, where the hole is; for a bridge, the lane that it carries.</summary>
public enum TrackLayout
{
    None,
    Left,
    Right,
    Center,
    DoubleLeft,
    DoubleRight,
}

/// <summary>A piece's place in a pit or a bridge.</summary>
public enum Plot
{
    None,
    Start,
    Middle,
    End,
}

/// <summary>
/// One piece of the track, centred on its object. A pit or bridge begins in the middle of its start piece, whose first half
/// carries warning signs, and ends in the middle of its end piece.
/// </summary>
public sealed class TrackSegment : Component
{
    public const float LENGTH = 16;
    const float HALF = LENGTH / 2;

    BoxCollider m_FloorCollider;
    Routine? m_FloorDrop;

    public TrackSegmentType Type { get; private set; }
    public TrackLayout Layout { get; private set; }
    public Plot Plot { get; private set; }
    public float Z => Owner.Position.Z;
    public BoxCollider FloorCollider => m_FloorCollider;

    /// <summary>The lanes that are whole from one end of the piece to the other.</summary>
    public IReadOnlyList<int> WalkableLanes { get; private set; } = [];

    public int GetPositionForObstacle() => Chance.Of(WalkableLanes);

    public bool IsLineEmpty(int a_Lane) => WalkableLanes.Contains(a_Lane);

    /// <summary>Adds the models and walls.</summary>
    public void Build(TrackSegmentType a_Type, TrackLayout a_Layout, Plot a_Plot, float a_LaneSpacing)
    {
        Type = a_Type;
        Layout = a_Layout;
        Plot = a_Plot;
        WalkableLanes = LanesOf(a_Type, a_Layout);
        BuildHalf(-HALF / 2, a_Plot is Plot.None or Plot.Start, a_LaneSpacing);
        BuildHalf(HALF / 2, a_Plot is Plot.None or Plot.End, a_LaneSpacing);
    }

    /// <summary>Lets the floor's collider sink and rise again. Ignored while it is already doing so.</summary>
    public void PlayFloorDropSequence(float a_Distance, float a_Duration)
    {
        if (m_FloorDrop is not { Running: true })
            m_FloorDrop = StartRoutine(DropFloor(a_Distance, a_Duration));
    }

    static int[] LanesOf(TrackSegmentType a_Type, TrackLayout a_Layout) =>
        (a_Type, a_Layout) switch
        {
            (TrackSegmentType.Road, _) => [-1, 0, 1],
            (TrackSegmentType.Pit, TrackLayout.Left) => [0, 1],
            (TrackSegmentType.Pit, TrackLayout.Right) => [-1, 0],
            (TrackSegmentType.Pit, TrackLayout.Center) => [-1, 1],
            (TrackSegmentType.Pit, TrackLayout.DoubleLeft) or (TrackSegmentType.Bridge, TrackLayout.Right) => [1],
            (TrackSegmentType.Pit, TrackLayout.DoubleRight) or (TrackSegmentType.Bridge, TrackLayout.Left) => [-1],
            (TrackSegmentType.Bridge, TrackLayout.Center) => [0],
            _ => throw new ArgumentException($"A {a_Type} cannot have the layout {a_Layout}."),
        };

    void BuildHalf(float a_Z, bool a_IsRoad, float a_LaneSpacing)
    {
        if (a_IsRoad)
            Add("RunnerRoad", 0, a_Z);
        for (int lane = -1; lane <= 1; lane++)
        {
            float x = lane * a_LaneSpacing;
            if (IsLineEmpty(lane))
            {
                if (!a_IsRoad)
                    Add(Type == TrackSegmentType.Bridge ? "RunnerBridge" : "RunnerLane", x, a_Z);
            }
            else if (!a_IsRoad)
            {
                Add("RunnerWall", x, a_Z);
            }
            else if (Plot == Plot.Start)
            {
                Add(WalkableLanes.Any(a_Lane => a_Lane < lane) ? "RunnerTurnLeft" : "RunnerTurnRight", x, a_Z);
            }
        }
    }

    void Add(string a_Template, float a_X, float a_Z) => Templates.Make(a_Template, Owner).LocalPosition = new(a_X, 0, a_Z);

    IEnumerator DropFloor(float a_Distance, float a_Duration)
    {
        for (float time = 0; time < a_Duration; time += Clock.Delta)
        {
            m_FloorCollider.Owner.LocalPosition = Vector3.UnitY * MathF.Sin(MathF.PI * time / a_Duration) * a_Distance;
            yield return null;
        }
        m_FloorCollider.Owner.LocalPosition = Vector3.Zero;
    }
}
