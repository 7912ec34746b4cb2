using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// Moves its object over the ground, either along a path to <see cref="Destination"/> or by calls to <see cref="Move"/>.
/// </summary>
public sealed partial class NavigationAgent : Component
{
    const float VERTICAL_SPEED = 7; // units per second at which the agent follows the ground's height
    const float WARP_SNAP_DISTANCE = 5;
    const float ARRIVAL_DISTANCE = .05f; // a destination this close counts as reached

    [Authored]
    float m_Speed = 3;

    [Authored]
    float m_AngularSpeed = 360;

    [Authored]
    float m_Acceleration = 20;

    [Authored]
    float m_Radius = .8f;

    [Authored]
    float m_StoppingDistance;

    [Authored]
    WalkAreas m_Areas = WalkAreas.All;

    /// <summary>Ignores the ground and moves in a straight line, for crossing water.</summary>
    [Authored]
    bool m_Floats;

    Vector3? m_Destination;
    WalkPath? m_Path;
    int m_NextCorner,
        m_Version;
    float m_CurrentSpeed;

    /// <summary>Units per second.</summary>
    public float Speed
    {
        get => m_Speed;
        set => m_Speed = value;
    }

    /// <summary>Degrees per second.</summary>
    public float AngularSpeed
    {
        get => m_AngularSpeed;
        set => m_AngularSpeed = value;
    }
    public float Radius
    {
        get => m_Radius;
        set => m_Radius = value;
    }

    /// <summary>The agent stops this far from its destination.</summary>
    public float StoppingDistance
    {
        get => m_StoppingDistance;
        set => m_StoppingDistance = value;
    }
    public WalkAreas Areas
    {
        get => m_Areas;
        set => m_Areas = value;
    }
    public bool Floats
    {
        get => m_Floats;
        set => m_Floats = value;
    }

    /// <summary>Pauses the agent without clearing its path.</summary>
    public bool IsStopped { get; set; }

    /// <summary>The target position, or null. It is kept while the agent is disabled.</summary>
    public Vector3? Destination
    {
        get => m_Destination;
        set
        {
            m_Destination = value;
            m_Path = null;
        }
    }

    /// <summary>True if there is a destination but the agent is not near walkable ground.</summary>
    public bool IsPathStale => m_Destination != null && Path.Status == WalkPathStatus.Invalid;

    /// <summary>The remaining length of the path; 0 without a destination.</summary>
    public float RemainingDistance
    {
        get
        {
            if (m_Destination == null || Path.Corners.Count == 0)
                return 0;
            float distance = Vector2.Distance(Navigation.Flat(Owner.Position), Navigation.Flat(Path.Corners[m_NextCorner]));
            for (int i = m_NextCorner; i + 1 < Path.Corners.Count; i++)
                distance += Vector3.Distance(Path.Corners[i], Path.Corners[i + 1]);
            return MathF.Max(0, distance - ARRIVAL_DISTANCE);
        }
    }

    /// <summary>The current velocity. Setting it changes only the speed, not the direction.</summary>
    public Vector3 Velocity
    {
        get => Owner.Forward * m_CurrentSpeed;
        set => m_CurrentSpeed = value.Length();
    }

    public void ClearPath() => Destination = null;

    /// <summary>
    /// Teleports to the nearest walkable point. If none is near, teleports to the point itself and returns false.
    /// </summary>
    public bool Warp(Vector3 a_Point)
    {
        Vector3? ground = m_Floats ? a_Point : Navigation.Nearest(a_Point, WARP_SNAP_DISTANCE, m_Areas);
        Owner.Position = ground ?? a_Point;
        m_Path = null;
        return ground != null;
    }

    /// <summary>Moves by an offset, sliding along obstacles and the edge of the walkable ground.</summary>
    public void Move(Vector3 a_Offset)
    {
        Vector3 from = Owner.Position,
            to = from + a_Offset;
        if (!m_Floats && Navigation.Current is WalkGrid grid)
        {
            Vector2 start = Navigation.Flat(from),
                end = Navigation.Flat(to);
            if (grid.IsOpen(start, m_Areas) && !grid.IsOpen(end, m_Areas))
            {
                Vector2 sideways = new(end.X, start.Y),
                    onwards = new(start.X, end.Y);
                end =
                    grid.IsOpen(sideways, m_Areas) ? sideways
                    : grid.IsOpen(onwards, m_Areas) ? onwards
                    : start;
            }
            to = new(end.X, Approach(from.Y, grid.Height(end), VERTICAL_SPEED * Clock.Delta), end.Y);
        }
        Owner.Position = to;
    }

    protected internal override void OnFrame()
    {
        if (m_Destination == null || IsStopped || Clock.Delta == 0)
        {
            if (Clock.Delta > 0)
                m_CurrentSpeed = 0;
            return;
        }
        float left = RemainingDistance - m_StoppingDistance;
        if (left <= 0 || Path.Corners.Count == 0)
        {
            m_CurrentSpeed = 0;
            return;
        }
        m_CurrentSpeed = MathF.Min(
            Approach(m_CurrentSpeed, m_Speed, m_Acceleration * Clock.Delta),
            MathF.Max(left * 4, m_Speed * .2f)
        );
        Walk(MathF.Min(m_CurrentSpeed * Clock.Delta, left + ARRIVAL_DISTANCE));
    }

    /// <summary>The path to the destination, recomputed when the grid has changed.</summary>
    WalkPath Path
    {
        get
        {
            WalkGrid? grid = m_Floats ? null : Navigation.Current;
            int version = grid?.Version ?? 0;
            if (m_Path != null && m_Version == version)
                return m_Path;
            Vector3 to = m_Destination ?? Owner.Position;
            m_Path = m_Floats
                ? new(WalkPathStatus.Complete, [Owner.Position, to])
                : Navigation.FindPath(Owner.Position, to, m_Areas);
            m_NextCorner = Math.Min(1, m_Path.Corners.Count - 1);
            m_Version = version;
            return m_Path;
        }
    }

    void Walk(float a_Distance)
    {
        WalkPath path = Path;
        while (a_Distance > 0)
        {
            Vector3 offset = path.Corners[m_NextCorner] - Owner.Position;
            if (!m_Floats)
                offset.Y = 0;
            float length = offset.Length();
            if (length > 1e-4f)
            {
                TurnTo(offset);
                Move(offset * MathF.Min(1, a_Distance / length));
            }
            a_Distance -= length;
            if (a_Distance <= 0 || m_NextCorner + 1 >= path.Corners.Count)
                return;
            m_NextCorner++;
        }
    }

    void TurnTo(Vector3 a_Direction)
    {
        float now = MathF.Atan2(Owner.Forward.X, Owner.Forward.Z),
            turn = MathF.IEEERemainder(MathF.Atan2(a_Direction.X, a_Direction.Z) - now, MathF.Tau);
        float maxTurn = m_AngularSpeed * MathF.PI / 180 * Clock.Delta;
        Owner.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, now + Math.Clamp(turn, -maxTurn, maxTurn));
    }

    static float Approach(float a_From, float a_To, float a_Step) => a_From + Math.Clamp(a_To - a_From, -a_Step, a_Step);
}
