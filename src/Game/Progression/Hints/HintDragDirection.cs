using System.Numerics;

namespace Pobbles.Game;

/// <summary>Animates a hand that presses and then drags up to the middle of the window, over and over.</summary>
public sealed class HintDragDirection : Component
{
    const float CYCLE_SECONDS = 1.8f;

    /// <summary>The distance from the lower edge of the window to the middle of the build menu's cards, in canvas units.</summary>
    const float CARD_HEIGHT = 125;

    Rect m_Hand;
    float m_Time;

    protected override void OnLateFrame()
    {
        float across = Owner.Rect!.ScreenCentre.X / Interface.Width;
        float sideways = (.5f - across) * Interface.Size.X;
        m_Time += Clock.UnscaledDelta;
        float phase = m_Time / CYCLE_SECONDS % 1;
        float dragged = Math.Clamp((phase - .25f) / .55f, 0, 1);
        float eased = dragged * dragged * (3 - 2 * dragged);
        m_Hand.Owner.LocalPosition = new Vector3(sideways, Interface.Size.Y / 2 - CARD_HEIGHT, 0) * eased;
        bool pressing = phase is > .12f and < .88f;
        m_Hand.Owner.LocalScale = new(pressing ? .86f : 1);
    }
}
