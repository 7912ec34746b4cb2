using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Walks over the ground: by itself to a destination, or step by step as its owner steers.</summary>
public sealed partial class NavigationAgent : Component
{
    const float FALL = 7; // units a second at which it follows the height of the ground
    const float SNAP = 5;
    const float NEAR = .05f; // is as good as there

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

    /// <summary>Crosses water in a straight line, at its own height.</summary>
    [Authored]
    bool m_Floats;

    Vector3? m_Destination;
    WalkPath? m_Path;
    int m_NextCorner,
        m_Version;
    float m_Pace;

    /// <summary>Units a second.</summary>
    public float Speed
    {
        get => m_Speed;
        set => m_Speed = value;
    }

    /// <summary>Degrees a second.</summary>
    public float AngularSpeed
    {
        get => m_AngularSpeed;
        set => m_AngularSpeed = value;
    }
    public float Acceleration
    {
        get => m_Acceleration;
        set => m_Acceleration = value;
    }
    public float Radius
    {
        get => m_Radius;
        set => m_Radius = value;
    }

    /// <summary>It counts as arrived, and stops, this far from its destination.</summary>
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

    /// <summary>Stands still, but keeps its way.</summary>
    public bool IsStopped { get; set; }

    /// <summary>Where it wants to go. It keeps this while it is switched off.</summary>
    public Vector3? Destination
    {
        get => m_Destination;
        set
        {
            m_Destination = value;
            m_Path = null;
        }
    }

    public bool HasPath => m_Destination != null && Path.Status != WalkPathStatus.Invalid;

    /// <summary>There is a destination, but no way begins where it stands.</summary>
    public bool IsPathStale => m_Destination != null && Path.Status == WalkPathStatus.Invalid;

    /// <summary>How far it still has to walk; 0 without a destination.</summary>
    public float RemainingDistance
    {
        get
        {
            if (m_Destination == null || Path.Corners.Count == 0)
                return 0;
            float distance = Vector2.Distance(Navigation.Flat(Owner.Position), Navigation.Flat(Path.Corners[m_NextCorner]));
            for (int i = m_NextCorner; i + 1 < Path.Corners.Count; i++)
                distance += Vector3.Distance(Path.Corners[i], Path.Corners[i + 1]);
            return MathF.Max(0, distance - NEAR);
        }
    }

    /// <summary>What it set out with, or is given to start with.</summary>
    public Vector3 Velocity
    {
        get => Owner.Forward * m_Pace;
        set => m_Pace = value.Length();
    }

    public void ClearPath() => Destination = null;

    /// <summary>Puts it on the nearest walkable point at once; false when there is none near.</summary>
    public bool Warp(Vector3 a_Point)
    {
        Vector3? ground = m_Floats ? a_Point : Navigation.Nearest(a_Point, SNAP, m_Areas);
        Owner.Position = ground ?? a_Point;
        m_Path = null;
        return ground != null;
    }

    /// <summary>Moves it, but not off the walkable ground: it slides along what is in its way.</summary>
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
            to = new(end.X, Approach(from.Y, grid.Height(end), FALL * Clock.Delta), end.Y);
        }
        Owner.Position = to;
    }

    protected internal override void OnFrame()
    {
        if (m_Destination == null || IsStopped || Clock.Delta == 0)
        {
            if (Clock.Delta > 0)
                m_Pace = 0;
            return;
        }
        float left = RemainingDistance - m_StoppingDistance;
        if (left <= 0 || Path.Corners.Count == 0)
        {
            m_Pace = 0;
            return;
        }
        m_Pace = MathF.Min(Approach(m_Pace, m_Speed, m_Acceleration * Clock.Delta), MathF.Max(left * 4, m_Speed * .2f));
        Walk(MathF.Min(m_Pace * Clock.Delta, left + NEAR));
    }

    /// <summary>The way to the destination, found anew when something has changed on the ground.</summary>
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
            Vector3 way = path.Corners[m_NextCorner] - Owner.Position;
            if (!m_Floats)
                way.Y = 0;
            float length = way.Length();
            if (length > 1e-4f)
            {
                TurnTo(way);
                Move(way * MathF.Min(1, a_Distance / length));
            }
            a_Distance -= length;
            if (a_Distance <= 0 || m_NextCorner + 1 >= path.Corners.Count)
                return;
            m_NextCorner++;
        }
    }

    void TurnTo(Vector3 a_Way)
    {
        float now = MathF.Atan2(Owner.Forward.X, Owner.Forward.Z),
            turn = MathF.IEEERemainder(MathF.Atan2(a_Way.X, a_Way.Z) - now, MathF.Tau);
        float most = m_AngularSpeed * MathF.PI / 180 * Clock.Delta;
        Owner.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, now + Math.Clamp(turn, -most, most));
    }

    static float Approach(float a_From, float a_To, float a_Step) => a_From + Math.Clamp(a_To - a_From, -a_Step, a_Step);
}
