using System.Numerics;

namespace Pobbles.Game;

/// <summary>An arrow that can be attached to a UI element and faded out.</summary>
public sealed class UIArrow : Component
{
    Tween m_AlphaTweener;

    public void SetAnchor(SceneObject a_NewParent, Vector2 a_Offset)
    {
        Owner.SetParent(a_NewParent, false);
        Owner.Rect!.Offset = a_Offset;
    }

    public void FadeIn() => m_AlphaTweener.SetState(Tween.State.In, false);

    public void FadeOut(Action? a_OnStartEvent = null, Action? a_OnCompleteEvent = null) =>
        m_AlphaTweener.TweenOut(a_OnStartEvent, a_OnCompleteEvent);
}
