using System.Numerics;

namespace Pobbles.Game;

public enum PowerupType
{
    BigCoin,
    Magnet,
    Shield,
}

public sealed class Powerup : Component
{
    [Authored]
    PowerupType m_Type;

    [Authored]
    int m_Value = 20;

    [Authored]
    float m_Duration = 5;

    public PowerupType Type => m_Type;

    /// <summary>How many gems a big gem is worth.</summary>
    public int Value => m_Value;

    /// <summary>How many seconds a magnet lasts.</summary>
    public float Duration => m_Duration;
}

/// <summary>A gem on the runner's track.</summary>
public sealed class Coin : Component
{
    const float FLIGHT_SPEED = 30;

    bool m_IsAttracted;

    public void MoveToPlayer() => m_IsAttracted = true;

    protected override void OnFrame()
    {
        if (!m_IsAttracted)
            return;
        Vector3 way = PlayerController.Instance!.Centre - Owner.Position;
        float step = FLIGHT_SPEED * Clock.Delta;
        Owner.Position += way.Length() > step ? Vector3.Normalize(way) * step : way;
    }
}

/// <summary>Grows its object from nothing and keeps it turning.</summary>
public sealed class PickupSpinner : Component
{
    const float GROW_SECONDS = .3f,
        RADIANS_PER_SECOND = 3;

    float m_Age;

    protected override void OnEnabled()
    {
        m_Age = 0;
        OnFrame();
    }

    protected override void OnFrame()
    {
        m_Age += Clock.Delta;
        Owner.LocalScale = new(Math.Clamp(m_Age / GROW_SECONDS, .01f, 1));
        Owner.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, m_Age * RADIANS_PER_SECOND);
    }
}
