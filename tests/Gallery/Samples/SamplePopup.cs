using System.Collections;

namespace Pobbles.Gallery;

/// <summary>A popup that opens and closes by itself, to show panels without the game.</summary>
abstract class SamplePopup : Component
{
    PopupMotion m_Root;
    CanvasGroup m_Canvas;

    public void Open() => StartRoutine(Move(1, PopupMotion.OPENING));
    public void Close() => StartRoutine(Move(0, PopupMotion.CLOSING));

    IEnumerator Move(float a_To, float a_Seconds)
    {
        m_Canvas.Interactable = false;
        for (float t = 0; t < 1; t += Clock.UnscaledDelta / a_Seconds)
        {
            m_Root.Shown = a_To == 1 ? t : 1 - t;
            yield return null;
        }
        m_Root.Shown = a_To;
        m_Canvas.Interactable = true;
        if (a_To == 0) Owner.Destroy();
    }

    protected static T Open<T>() where T : SamplePopup, new()
    {
        var popup = Templates.Make<T>();
        popup.Owner.Below<Canvas>()!.SortingOrder = Scenes.FindAll<Canvas>().Count();
        popup.Open();
        return popup;
    }
}
