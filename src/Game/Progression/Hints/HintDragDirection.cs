using System.Numerics;

namespace Pobbles.Game;

/// <summary>Animates a hand that presses and then drags towards the middle of the window, over and over.</summary>
public sealed class HintDragDirection : Component
{
    const float CYCLE_SECONDS = 1.8f;

    /// <summary>The length of the drag, in canvas units.</summary>
    const float RISE = 290,
        SIDEWAYS = 150;

    Rect m_Hand;
    float m_Time;

    protected override void OnLateFrame()
    {
        float across = Owner.Rect!.ScreenCentre.X / Interface.Width;
        float sideways = across switch
        {
            < .33f => SIDEWAYS,
            < .66f => 0,
            _ => -SIDEWAYS,
        };
        m_Time += Clock.UnscaledDelta;
        float phase = m_Time / CYCLE_SECONDS % 1;
        float dragged = Math.Clamp((phase - .25f) / .55f, 0, 1);
        float eased = dragged * dragged * (3 - 2 * dragged);
        m_Hand.Owner.LocalPosition = new Vector3(sideways, RISE, 0) * eased;
        bool pressing = phase is > .12f and < .88f;
        m_Hand.Owner.LocalScale = new(pressing ? .86f : 1);
    }
}
