using System.Numerics;

namespace Pobbles.Engine;

public sealed partial class Animator
{
    const float BLEND_SECONDS = .12f,
        LAG_SECONDS = .08f,
        BLINK_SECONDS = .12f;
    static readonly int s_Channels = Enum.GetValues<Channel>().Length;

    // One row of channel values for the whole model, then one row per part.
    float[] m_Values = [],
        m_PreviousValues = [];
    float m_Blend = 1,
        m_LaggedSquash = 1,
        m_LaggedTilt,
        m_NextBlink,
        m_Glance;

    /// <summary>The current pose; null until the first update with a shape.</summary>
    public Stance? Stance { get; private set; }

    /// <summary>Saves the current pose, so that the next motion blends in from it.</summary>
    void StartBlend()
    {
        if (m_Values.Length == 0)
            return;
        float[] spare = m_PreviousValues.Length == m_Values.Length ? m_PreviousValues : new float[m_Values.Length];
        m_PreviousValues = m_Values;
        m_Values = spare;
        m_Blend = 0;
    }

    void UpdatePose(float a_Seconds)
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
                    if (AppliesTo(track.Part, parts[i]))
                        m_Values[(i + 1) * s_Channels + (int)track.Channel] = value;
                }
            }
        }
        m_Blend = MathF.Min(1, m_Blend + a_Seconds / BLEND_SECONDS);
        if (m_Blend < 1 && m_PreviousValues.Length == count)
        {
            for (int i = 0; i < count; i++)
                m_Values[i] = m_PreviousValues[i] + (m_Values[i] - m_PreviousValues[i]) * m_Blend;
        }

        float squash = m_Values[(int)Channel.Squash],
            tilt = m_Values[(int)Channel.Tilt];
        float follow = MathF.Min(1, a_Seconds / LAG_SECONDS);
        m_LaggedSquash += (squash - m_LaggedSquash) * follow;
        m_LaggedTilt += (tilt - m_LaggedTilt) * follow;
        Stance.Lift = m_Values[(int)Channel.Hop];
        UpdateFace(a_Seconds);

        Matrix4x4 whole = RowTransform(0, Vector3.Zero, false);
        // Feet follow the body's translation and spin, but not its squash or tilt.
        Matrix4x4 feet = Matrix4x4.CreateTranslation(m_Values[(int)Channel.Out], Stance.Lift, m_Values[(int)Channel.Ahead]);
        for (int i = 0; i < parts.Count; i++)
        {
            ShapePart part = parts[i];
            Matrix4x4 own = RowTransform(i + 1, part.Pivot, part.Twin);
            if (part.Name == "loose")
                own *= Trail(squash, tilt);
            Stance.Parts[i] =
                own * (part.Name == "foot" ? Matrix4x4.CreateRotationY(Radians(m_Values[(int)Channel.Spin])) * feet : whole);
        }
    }

    /// <summary>
    /// Makes loose parts lag behind the body. The lag in scale is limited to about 20%, so that they stay attached.
    /// </summary>
    Matrix4x4 Trail(float a_Squash, float a_Tilt)
    {
        Vector3 pivot = new(0, 1.5f, 0);
        float late = Math.Clamp(m_LaggedSquash / a_Squash, .82f, 1.2f),
            wide = 1 / MathF.Sqrt(late);
        return Matrix4x4.CreateTranslation(-pivot)
            * Matrix4x4.CreateScale(wide, late, wide)
            * Matrix4x4.CreateRotationZ(Radians(m_LaggedTilt - a_Tilt) * .6f)
            * Matrix4x4.CreateTranslation(pivot);
    }

    /// <summary>
    /// Whether a track applies to a part. A plain name matches both of a pair; the suffix 1 is the left one, 2 the right.
    /// </summary>
    static bool AppliesTo(string a_Track, ShapePart a_Part)
    {
        if (!a_Track.StartsWith(a_Part.Name, StringComparison.Ordinal))
            return false;
        ReadOnlySpan<char> suffix = a_Track.AsSpan(a_Part.Name.Length);
        return suffix.IsEmpty || suffix.SequenceEqual(a_Part.Twin ? "2" : "1");
    }

    Matrix4x4 RowTransform(int a_Row, Vector3 a_Pivot, bool a_Twin)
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

    /// <summary>
    /// Selects the motion's eyes and mouth. Open eyes blink every 3 to 6 seconds and sometimes glance sideways.
    /// </summary>
    void UpdateFace(float a_Seconds)
    {
        uint shown = m_Shape!.AtRest;
        foreach (string face in m_Motion?.Faces(m_Time) ?? [])
            shown = m_Shape.Show(shown, face);
        Stance!.Shown = shown;
        for (int i = 0; i < m_Shape.Parts.Count; i++)
        {
            if (m_Shape.Parts[i].Name == "pupils" && (shown >> i & 1) != 0)
                UpdateEyes(i, a_Seconds);
        }
    }

    void UpdateEyes(int a_Pupils, float a_Seconds)
    {
        m_NextBlink -= a_Seconds;
        if (m_NextBlink < -BLINK_SECONDS)
        {
            m_NextBlink = Chance.Between(3, 6);
            m_Glance = Chance.Below(3) == 0 ? Chance.Between(-.05f, .05f) : 0;
        }
        if (m_NextBlink < 0)
            Stance!.Shown = m_Shape!.Show(Stance.Shown, "asleep");
        Span<float> values = m_Values.AsSpan((a_Pupils + 1) * s_Channels, s_Channels);
        values[(int)Channel.Out] += m_Glance;
        // The face is curved, so the pupils rotate as they move sideways; otherwise they would sink into one eye.
        values[(int)Channel.Spin] = float.RadiansToDegrees(
            MathF.Atan2(values[(int)Channel.Out], m_Shape!.Parts[a_Pupils].Pivot.Z)
        );
    }
}
