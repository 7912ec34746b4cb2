using System.Numerics;

namespace Pobbles.Game;

/// <summary>Keeps the camera behind the runner, closer during a sprint, and fades the world when the run is over.</summary>
public sealed class CameraFollow : Component
{
    const float SIDE_OFFSET = -.16f,
        SPRINT_ZOOM = .8f,
        FADE_OUT_SECONDS = 1,
        FADE_IN_SECONDS = .25f;

    [Authored]
    float m_Distance = 3,
        m_Height = 1.5f,
        m_HeightDamping = 3,
        m_DistanceDamping = 10;

    /// <summary>Covers the world at the end of the fade.</summary>
    [Authored]
    Colour m_FadeColour;
    Camera m_Camera;
    float m_Zoom = 1,
        m_Lift,
        m_Fade;

    protected override void OnLateFrame()
    {
        PlayerController target = PlayerController.Instance!;
        if (target.GamePaused)
            return;
        m_Zoom = Approach(m_Zoom, target.SprintEnabled ? SPRINT_ZOOM : 1, m_DistanceDamping);
        m_Lift = Approach(m_Lift, MathF.Max(0, target.Height), m_HeightDamping);
        // The height zooms too, which keeps the runner in the picture.
        Owner.Position = target.Owner.Position + new Vector3(SIDE_OFFSET, m_Height * m_Zoom + m_Lift, -m_Distance * m_Zoom);

        float fadePerSecond = target.IsDead ? 1 / FADE_OUT_SECONDS : -1 / FADE_IN_SECONDS;
        m_Fade = Math.Clamp(m_Fade + fadePerSecond * Clock.Delta, 0, 1);
        m_Camera.Overlay = m_FadeColour with { A = (byte)(m_FadeColour.A * m_Fade) };
    }

    static float Approach(float a_From, float a_To, float a_Damping) =>
        float.Lerp(a_To, a_From, MathF.Exp(-a_Damping * Clock.Delta));
}
