using System.Numerics;

namespace Pobbles.Engine;

public sealed partial class Animator
{
    const float BLEND = .12f,
        LATE = .08f,
        BLINK = .12f;
    static readonly int s_Channels = Enum.GetValues<Channel>().Length;

    // The whole model comes first, then each part, with all channels each.
    float[] m_Values = [],
        m_Old = [];
    float m_Blend = 1,
        m_LateSquash = 1,
        m_LateTilt,
        m_NextBlink,
        m_Glance;

    /// <summary>How the parts stand now; none while the model rests.</summary>
    public Stance? Stance { get; private set; }

    /// <summary>Remembers how the model stands, so that the next motion begins from there.</summary>
    void Keep()
    {
        if (m_Values.Length == 0)
            return;
        (m_Old, m_Values) = (m_Values, m_Old.Length == m_Values.Length ? m_Old : new float[m_Values.Length]);
        m_Blend = 0;
    }

    void Hold(float a_Seconds)
    {
        IReadOnlyList<ShapePart> parts = m_Shape!.Parts;
        Stance ??= new(parts.Count);
        int count = (parts.Count + 1) * s_Channels;
        if (m_Values.Length != count)
            m_Values = new float[count];
        for (int i = 0; i < count; i++)
            m_Values[i] = Track.Rest((Channel)(i % s_Channels));
        foreach (Track track in m_Motion == null ? [] : m_Motion.Tracks)
        {
            float value = track.At(m_Time);
            if (track.Part.Length == 0)
            {
                m_Values[(int)track.Channel] = value;
            }
            else
            {
                for (int i = 0; i < parts.Count; i++)
                {
                    if (Moves(track.Part, parts[i]))
                        m_Values[(i + 1) * s_Channels + (int)track.Channel] = value;
                }
            }
        }
        m_Blend = MathF.Min(1, m_Blend + a_Seconds / BLEND);
        if (m_Blend < 1 && m_Old.Length == count)
        {
            for (int i = 0; i < count; i++)
                m_Values[i] = m_Old[i] + (m_Values[i] - m_Old[i]) * m_Blend;
        }

        float squash = m_Values[(int)Channel.Squash],
            tilt = m_Values[(int)Channel.Tilt];
        float follow = MathF.Min(1, a_Seconds / LATE);
        m_LateSquash += (squash - m_LateSquash) * follow;
        m_LateTilt += (tilt - m_LateTilt) * follow;
        Stance.Lift = m_Values[(int)Channel.Hop];
        Face(a_Seconds);

        Matrix4x4 whole = Move(0, Vector3.Zero, false);
        // Feet hop along but do not bend with the body.
        Matrix4x4 feet = Matrix4x4.CreateTranslation(m_Values[(int)Channel.Out], Stance.Lift, m_Values[(int)Channel.Ahead]);
        for (int i = 0; i < parts.Count; i++)
        {
            ShapePart part = parts[i];
            Matrix4x4 own = Move(i + 1, part.Pivot, part.Twin);
            if (part.Name == "loose")
                own *= Trail(squash, tilt);
            Stance.Parts[i] =
                own * (part.Name == "foot" ? Matrix4x4.CreateRotationY(Radians(m_Values[(int)Channel.Spin])) * feet : whole);
        }
    }

    /// <summary>What hangs loosely follows a moment late, by a fifth of its size at most, or it would come off.</summary>
    Matrix4x4 Trail(float a_Squash, float a_Tilt)
    {
        Vector3 pivot = new(0, 1.5f, 0);
        float late = Math.Clamp(m_LateSquash / a_Squash, .82f, 1.2f),
            wide = 1 / MathF.Sqrt(late);
        return Matrix4x4.CreateTranslation(-pivot)
            * Matrix4x4.CreateScale(wide, late, wide)
            * Matrix4x4.CreateRotationZ(Radians(m_LateTilt - a_Tilt) * .6f)
            * Matrix4x4.CreateTranslation(pivot);
    }

    /// <summary>A track names both of a pair, or with 1 and 2 the one on the creature's left or right.</summary>
    static bool Moves(string a_Track, ShapePart a_Part) =>
        a_Track == a_Part.Name
        || a_Track.Length == a_Part.Name.Length + 1
            && a_Track[^1] == (a_Part.Twin ? '2' : '1')
            && a_Track.StartsWith(a_Part.Name, StringComparison.Ordinal);

    Matrix4x4 Move(int a_Row, Vector3 a_Pivot, bool a_Twin)
    {
        Span<float> values = m_Values.AsSpan(a_Row * s_Channels, s_Channels);
        float squash = values[(int)Channel.Squash],
            grow = values[(int)Channel.Grow],
            wide = a_Row > 0 ? grow : grow / MathF.Sqrt(MathF.Max(squash, .01f)),
            side = a_Twin ? -1 : 1;
        Matrix4x4 turned =
            Matrix4x4.CreateScale(wide, squash * grow, wide)
            * Matrix4x4.CreateRotationX(Radians(values[(int)Channel.Nod]))
            * Matrix4x4.CreateRotationZ(Radians(values[(int)Channel.Tilt] * side))
            * Matrix4x4.CreateRotationY(Radians(values[(int)Channel.Spin] * side));
        return Matrix4x4.CreateTranslation(-a_Pivot)
            * turned
            * Matrix4x4.CreateTranslation(
                a_Pivot + new Vector3(values[(int)Channel.Out] * side, values[(int)Channel.Hop], values[(int)Channel.Ahead])
            );
    }

    static float Radians(float a_Degrees) => a_Degrees * MathF.PI / 180;

    /// <summary>Shows the motion's eyes and mouth. Open eyes blink every 3 to 6 seconds and look aside now and then.</summary>
    void Face(float a_Seconds)
    {
        uint shown = m_Shape!.AtRest;
        foreach (string face in m_Motion?.Faces(m_Time) ?? [])
            shown = m_Shape.Show(shown, face);
        Stance!.Shown = shown;
        for (int i = 0; i < m_Shape.Parts.Count; i++)
        {
            if (m_Shape.Parts[i].Name == "pupils" && (shown >> i & 1) != 0)
                Look(i, a_Seconds);
        }
    }

    void Look(int a_Pupils, float a_Seconds)
    {
        m_NextBlink -= a_Seconds;
        if (m_NextBlink < -BLINK)
        {
            m_NextBlink = Chance.Between(3, 6);
            m_Glance = Chance.Below(3) == 0 ? Chance.Between(-.05f, .05f) : 0;
        }
        if (m_NextBlink < 0)
            Stance!.Shown = m_Shape!.Show(Stance.Shown, "asleep");
        Span<float> values = m_Values.AsSpan((a_Pupils + 1) * s_Channels, s_Channels);
        values[(int)Channel.Out] += m_Glance;
        // A face is round: pupils that went straight to the side would sink into one eye.
        values[(int)Channel.Spin] = float.RadiansToDegrees(
            MathF.Atan2(values[(int)Channel.Out], m_Shape!.Parts[a_Pupils].Pivot.Z)
        );
    }
}
