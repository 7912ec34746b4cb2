using System.Numerics;

namespace Pobbles.Game;

/// <summary>Curves the world down behind a horizon and, now and then, slowly to one side and back.</summary>
public sealed class CurvedController : Component
{
    const int MIN_BEND = 30,
        MAX_BEND = 89;

    /// <summary>Converts an offset into the camera's unit: a point 100 units ahead is shifted by the offset times 0.6.</summary>
    const float BEND_PER_OFFSET = .00006f;

    /// <summary>Change of the offset per second.</summary>
    [Authored]
    float m_RotationSpeed = 3;

    /// <summary>The chance that a bend starts, per sixtieth of a second.</summary>
    [Authored]
    float m_RotationChance = .005f;

    /// <summary>The constant downward offset.</summary>
    [Authored]
    float m_Drop;
    Camera m_Camera;
    float m_Offset,
        m_TargetOffset;

    public void ResetInstance() => m_Offset = m_TargetOffset = 0;

    protected override void OnFrame()
    {
        if (PlayerController.Instance!.IsMoving)
            Rotate();
        m_Camera.Bend = new Vector2(m_Offset, -m_Drop) * BEND_PER_OFFSET;
    }

    protected override void OnDisabled() => m_Camera.Bend = Vector2.Zero;

    void Rotate()
    {
        float step = m_RotationSpeed * Clock.Delta;
        m_Offset = Math.Clamp(m_TargetOffset, m_Offset - step, m_Offset + step);
        if (m_Offset != m_TargetOffset)
            return;
        if (m_TargetOffset != 0)
            m_TargetOffset = 0;
        else if (Chance.Share() < m_RotationChance * Clock.Delta * 60)
            m_TargetOffset = Chance.Closed(MIN_BEND, MAX_BEND) * Chance.Of([-1, 1]);
    }
}
