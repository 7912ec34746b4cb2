/*
 * Shows a question's picture, or a placeholder, and opens an enlarged copy in a popup. The popup
 * is made apart from this object, so m_OpenZoom keeps track of it, both to prevent a second one
 * and to destroy it on a click or when the picture is disabled.
 */
namespace Pobbles.Game;

/// <summary>A picture in a question. A click enlarges it over the whole window.</summary>
public sealed class QuizPicture : Component
{
    const float MAX_ZOOM = 2;

    RawImage m_Picture;
    SceneObject m_Missing;
    SceneObject m_ZoomArea;
    SceneObject? m_OpenZoom;

    /// <summary>Shows a placeholder if the texture is null.</summary>
    public void Show(Texture? a_Texture, bool a_CanZoom)
    {
        m_Picture.Texture = a_Texture;
        m_Missing.SetActive(a_Texture == null);
        m_ZoomArea.SetActive(a_Texture != null && a_CanZoom);
    }

    /// <summary>
    /// The popup would otherwise outlive a question that is hidden while it is open.
    /// </summary>
    protected override void OnDisabled() => m_OpenZoom.OrNone()?.Destroy();

    void OpenPopupZoom()
    {
        if (m_OpenZoom.IsAlive())
            return;
        Area area = Owner.Rect!.Area;
        Log.Info($"OpenPopupZoom:{area.Width}x{area.Height}");
        m_OpenZoom = Templates.Make("ImageZoomInPopUp");
        // The largest factor that keeps the whole picture inside the window, up to MAX_ZOOM. A
        // 400x300 picture in a 1000x540 window gets min(2, 2.5, 1.8) = 1.8, so 720x540.
        float factor = Math.Min(MAX_ZOOM, Math.Min(Interface.Size.X / area.Width, Interface.Size.Y / area.Height));
        RawImage enlarged = m_OpenZoom.Below<RawImage>()!;
        enlarged.Texture = m_Picture.Texture;
        enlarged.Owner.Rect!.Size = new(area.Width * factor, area.Height * factor);
        foreach (Control closer in m_OpenZoom.AllBelow<Control>())
            closer.Clicked.Add(ClosePopupZoom);
    }

    void ClosePopupZoom()
    {
        Log.Info("ClosePopupZoom");
        m_OpenZoom.OrNone()?.Destroy();
    }
}
