/*
 * Moves an object's own transform by the whole-model tracks of one motion. Play stores the current
 * local transform as the rest pose, OnFrame rewrites the transform from that pose plus the tracks'
 * values, and Stop puts the pose back. Changes made to the local transform by others during
 * playback are therefore lost.
 */
using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Plays one motion on its object's transform, in unscaled time. Does nothing if the motion does not exist.</summary>
public sealed class MotionPlayer : Component
{
    [Authored]
    string m_Kind = "";

    [Authored]
    string m_Motion = "";
    Motion? m_Playing;
    float m_Time;
    (Vector3 Position, Quaternion Rotation, Vector3 Scale) m_Rest;

    /// <summary>The kind of model whose motions contain <see cref="Motion"/>.</summary>
    public string Kind
    {
        get => m_Kind;
        set => m_Kind = value;
    }
    public string Motion
    {
        get => m_Motion;
        set => m_Motion = value;
    }
    public bool IsPlaying => m_Playing != null;

    public void Play()
    {
        // Restores the transform first, so a restart halfway stores the real rest pose and not an
        // animated one.
        Stop();
        m_Playing = m_Motion.Length == 0 ? null : Motions.For([m_Kind])?.Find(m_Motion);
        m_Time = 0;
        m_Rest = (Owner.LocalPosition, Owner.LocalRotation, Owner.LocalScale);
    }

    public void Stop()
    {
        if (m_Playing == null)
            return;
        m_Playing = null;
        (Owner.LocalPosition, Owner.LocalRotation, Owner.LocalScale) = m_Rest;
    }

    protected internal override void OnDisabled() => Stop();

    protected internal override void OnFrame()
    {
        if (m_Playing == null)
            return;
        m_Time += Clock.UnscaledDelta;
        if (m_Time >= m_Playing.Length && !m_Playing.Loops)
        {
            Stop();
            return;
        }
        float Of(Channel a_Channel)
        {
            // Tracks that name a part are skipped. Time wraps only here, as m_Time keeps growing
            // in a loop.
            foreach (Track track in m_Playing.Tracks)
            {
                if (track.Part.Length == 0 && track.Channel == a_Channel)
                    return track.At(m_Time % m_Playing.Length);
            }

            return Track.Rest(a_Channel);
        }
        static Quaternion Turn(Vector3 a_Axis, float a_Degrees) =>
            Quaternion.CreateFromAxisAngle(a_Axis, a_Degrees * MathF.PI / 180);
        // Keeps the volume: a squash of .25 gives a width of 2, and 2 * 2 * .25 = 1. The floor of
        // .01 prevents a division by zero and caps the width at 10.
        float squash = Of(Channel.Squash),
            wide = 1 / MathF.Sqrt(MathF.Max(squash, .01f));
        Owner.LocalPosition = m_Rest.Position + new Vector3(Of(Channel.Out), Of(Channel.Hop), Of(Channel.Ahead));
        // The rightmost factor turns first: nod, tilt, spin, then the rest rotation.
        Owner.LocalRotation =
            m_Rest.Rotation
            * Turn(Vector3.UnitY, Of(Channel.Spin))
            * Turn(Vector3.UnitZ, Of(Channel.Tilt))
            * Turn(Vector3.UnitX, Of(Channel.Nod));
        Owner.LocalScale = m_Rest.Scale * new Vector3(wide, squash, wide) * Of(Channel.Grow);
    }
}
