using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>A tome icon that flies in an arc from the island to the tome button, trailing stars.</summary>
public sealed class UIFlyingTome : Component
{
    /// <summary>How far the arc's control point lies to the side, as a share of the distance.</summary>
    const float BULGE = .2f;
    const float START_SCALE = 1.5f,
        END_SCALE = .7f;

    /// <summary>Seconds.</summary>
    [Authored]
    float m_Duration = 1;

    SceneObject m_Icon;
    UIParticleController m_Trail;
    Routine? m_Flight;

    /// <summary>Starts the flight, unless one is under way. The object destroys itself when the last star has faded.</summary>
    public void PlayEffect(GameEntity_CollectibleTome a_Tome, Rect a_Destination, Action? a_OnComplete)
    {
        Vector2 start = Camera.Main!.WorldToScreen(a_Tome.Owner.Position + Vector3.UnitY).AsVector2();
        m_Flight ??= StartRoutine(Fly(start, a_Destination.ScreenCentre, a_OnComplete));
    }

    /// <summary>In pixels, y up. The arc bends to the other side unless the flight leads steeply down.</summary>
    static Vector2 ControlPoint(Vector2 a_Start, Vector2 a_End)
    {
        Vector2 way = a_End - a_Start;
        Vector2 normal = new(way.Y, -way.X);
        bool leadsDown = -way.Y >= MathF.Abs(way.X);
        return (a_Start + a_End) / 2 + BULGE * (leadsDown ? normal : -normal);
    }

    IEnumerator Fly(Vector2 a_Start, Vector2 a_End, Action? a_OnComplete)
    {
        Vector2 control = ControlPoint(a_Start, a_End);
        Interpolator flight = new(Interpolator.Mode.Accelerative);
        while (!flight.Completed)
        {
            float t = flight.Point;
            Owner.Rect!.CentreOnPixel(Vector2.Lerp(Vector2.Lerp(a_Start, control, t), Vector2.Lerp(control, a_End, t), t));
            m_Icon.LocalScale = new(float.Lerp(START_SCALE, END_SCALE, t));
            yield return null;
            flight.Compute(Clock.Delta, 1 / m_Duration, true);
        }
        Owner.Rect!.CentreOnPixel(a_End);
        m_Icon.SetActive(false);
        m_Trail.Stop();
        AudioManager.Instance?.PlayUISound(ESFX.GameEvent_Alert);
        a_OnComplete.Raise();
        yield return Wait.Until(() => !m_Trail.IsAlive);
        UIPopup_TomeInfo.Instance!.UnregisterFlyingTome(this);
        Owner.Destroy();
    }
}
