using System.Numerics;

namespace Pobbles.Game;

/// <summary>Builds the track ahead of the runner and removes what lies behind. Lanes are numbered -1, 0 and 1.</summary>
public sealed partial class TrackGenerator : Component
{
    const int FIRST_SEGMENTS = 5,
        MAX_PIT_MIDDLES = 4,
        MAX_BRIDGE_MIDDLES = 2;
    const float SEQUENCE_CHANCE = .1f,
        BRIDGE_SHARE = .3f,
        KEPT_BEHIND = 20;
    const string PALETTE = "BronzeAge",
        MODEL_PREFIX = "Runner";
    static readonly TrackLayout[] s_BridgeLayouts = [TrackLayout.Left, TrackLayout.Right, TrackLayout.Center];
    static readonly TrackLayout[] s_PitLayouts = [.. s_BridgeLayouts, TrackLayout.DoubleLeft, TrackLayout.DoubleRight];

    [Authored]
    float m_DistBetweenRoads = 1.3f;

    /// <summary>Models of the scenery beside one segment, written for the right side. The left side shows them turned round.</summary>
    [Authored]
    string[] m_EnvironmentPrefabs = [];
    readonly List<TrackSegment> m_Track = [];

    /// <summary>The scenery models in a random order, so that all are shown before one repeats.</summary>
    readonly Queue<string> m_NextScenery = [];

    /// <summary>Middle pieces still to come in the current pit or bridge.</summary>
    int m_SpecialSegmentSequenceLength;

    public float DistBetweenRoads => m_DistBetweenRoads;

    /// <summary>Oldest first.</summary>
    public IReadOnlyList<TrackSegment> Track => m_Track;

    static PlayerController Player => PlayerController.Instance!;

    public float LaneX(int a_Lane) => a_Lane * m_DistBetweenRoads;

    /// <summary>The segments that overlap a stretch of the track.</summary>
    public IEnumerable<TrackSegment> SegmentsBetween(float a_FromZ, float a_ToZ) =>
        m_Track.Where(a_Segment =>
            a_Segment.Z + TrackSegment.LENGTH / 2 > a_FromZ && a_Segment.Z - TrackSegment.LENGTH / 2 <= a_ToZ
        );

    public void ResetInstance()
    {
        foreach (SceneObject child in Owner.Children.ToArray())
            child.DestroyNow();
        m_Track.Clear();
        m_Obstacles.Clear();
        m_Pickups.Clear();
        m_TimeToGenerateCoins = m_TimeToGeneratePowerup = 0;
        for (int i = 0; i < FIRST_SEGMENTS; i++)
            Append(TrackSegmentType.Road, TrackLayout.None, Plot.None);
        GenerateCoins();
        GeneratePowerups();
    }

    public void PlayFloorDropSequence(float a_Distance, float a_Duration)
    {
        foreach (TrackSegment segment in m_Track)
            segment.PlayFloorDropSequence(a_Distance, a_Duration);
    }

    /// <summary>The position's own height if no floor lies below it.</summary>
    public float GetGroundHeightAtPosition(Vector3 a_Position)
    {
        Ray down = new(a_Position + Vector3.UnitY * 10, -Vector3.UnitY);
        return SegmentAt(a_Position.Z)?.FloorCollider.RayCast(down)?.Point.Y ?? a_Position.Y;
    }

    protected override void OnFirstFrame()
    {
        // A model that is first needed in mid-run would stall that frame while it is built.
        IEnumerable<string> models = ModelLibrary.Current.Names;
        foreach (string model in models.Where(a_Name => a_Name.StartsWith(MODEL_PREFIX, StringComparison.Ordinal)))
            _ = ModelLibrary.Current.Get(model, PALETTE);
        ResetInstance();
    }

    protected override void OnFrame()
    {
        if (!Player.IsMoving)
            return;
        while (m_Track[^1].Z + TrackSegment.LENGTH / 2 < Player.SightLimit)
            AppendAfter(m_Track[^1]);
        GenerateObstacles();
        GenerateCoins();
        GeneratePowerups();
        DestroyLeftBehind(m_Track, 0);
        DestroyLeftBehind(m_Pickups, 0);
        // The gap to the next obstacle is measured from the newest one.
        DestroyLeftBehind(m_Obstacles, 1);
    }

    TrackSegment? SegmentAt(float a_Z) => SegmentsBetween(a_Z, a_Z).FirstOrDefault();

    void AppendAfter(TrackSegment a_Last)
    {
        if (a_Last.Plot is Plot.Start or Plot.Middle)
            Append(a_Last.Type, a_Last.Layout, m_SpecialSegmentSequenceLength-- > 0 ? Plot.Middle : Plot.End);
        else if (a_Last.Plot == Plot.End || Chance.Share() >= SEQUENCE_CHANCE)
            Append(TrackSegmentType.Road, TrackLayout.None, Plot.None);
        else if (Chance.Share() < BRIDGE_SHARE)
            StartSequence(TrackSegmentType.Bridge, s_BridgeLayouts, MAX_BRIDGE_MIDDLES);
        else
            StartSequence(TrackSegmentType.Pit, s_PitLayouts, MAX_PIT_MIDDLES);
    }

    void StartSequence(TrackSegmentType a_Type, TrackLayout[] a_Layouts, int a_MaxMiddles)
    {
        m_SpecialSegmentSequenceLength = Chance.Closed(0, a_MaxMiddles);
        Append(a_Type, Chance.Of(a_Layouts), Plot.Start);
    }

    void Append(TrackSegmentType a_Type, TrackLayout a_Layout, Plot a_Plot)
    {
        TrackSegment segment = Templates.Make<TrackSegment>(Owner);
        segment.Owner.Position = Vector3.UnitZ * (m_Track.Count == 0 ? 0 : m_Track[^1].Z + TrackSegment.LENGTH);
        segment.Build(a_Type, a_Layout, a_Plot, m_DistBetweenRoads);
        foreach (Model side in segment.Owner.Find("Scenery")!.AllBelow<Model>())
            side.Name = NextScenery();
        m_Track.Add(segment);
    }

    string NextScenery()
    {
        if (m_NextScenery.Count == 0)
        {
            Chance.Shuffle<string>(m_EnvironmentPrefabs);
            Array.ForEach(m_EnvironmentPrefabs, m_NextScenery.Enqueue);
        }
        return m_NextScenery.Dequeue();
    }

    static void DestroyLeftBehind<T>(List<T> a_OldestFirst, int a_KeptAtLeast)
        where T : Component
    {
        while (a_OldestFirst.Count > a_KeptAtLeast && a_OldestFirst[0].Owner.Position.Z < Player.Z - KEPT_BEHIND)
        {
            a_OldestFirst[0].Owner.DestroyNow();
            a_OldestFirst.RemoveAt(0);
        }
    }
}
