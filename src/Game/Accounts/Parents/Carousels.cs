/*
 * Holds a carousel that downloads its pages as pictures, and a second one that shows only a
 * message. In the first, pageTo hides the old picture and starts a download, OnBannerImageLoaded
 * puts in the new one, and OnFrame fades it in and moves the highlight.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Pictures for parents from the content host, with one button for each page.</summary>
public sealed class UIChildAds : Component
{
    /// <summary>
    /// Counted from zero, so the first picture loaded is page_3.png.
    /// </summary>
    const int FIRST_PAGE = 2;
    const float FADE_SECONDS = .5f;

    Button[] m_Buttons;
    RawImage m_LoadedImage;
    Rect m_BtnHighlight;
    SceneObject m_Spinner;

    public int pageIdx { get; private set; }

    protected override void OnEnabled() => pageTo(FIRST_PAGE);

    protected override void OnFrame()
    {
        // The hidden spinner means that a picture is in place. A frame of 0.1 seconds adds 0.2 to
        // the opacity, so the fade takes half a second.
        if (!m_Spinner.ActiveSelf)
            m_LoadedImage.Alpha = Math.Min(1, m_LoadedImage.Alpha + Clock.Delta / FADE_SECONDS);
        // Covers half of the remaining distance per frame: 100 units away becomes 50, then 25.
        m_BtnHighlight.Offset = Vector2.Lerp(m_BtnHighlight.Offset, m_Buttons[pageIdx].Owner.Get<Rect>()!.Offset, .5f);
    }

    /// <summary>
    /// The index must be valid for m_Buttons, which OnFrame reads with it.
    /// </summary>
    public void pageTo(int a_Index)
    {
        pageIdx = a_Index;
        m_Spinner.SetActive(true);
        m_LoadedImage.Alpha = 0;
        string address = $"{Deployment.ContentHost}/tornop/app_parentads/page_{a_Index + 1}.png";
        ServerCaching.WWWDownloadOrCache(address, 0, OnBannerImageLoaded, a_Index);
    }

    void OnBannerImageLoaded(WebRequest a_Download, object? a_Page)
    {
        // The page number travels with the download. An answer for a page that was left in the
        // meantime is dropped, so it cannot replace the current picture.
        if (!this.IsAlive() || !pageIdx.Equals(a_Page))
            return;
        UIPopup_LoadingScreen.EndWait();
        if (a_Download.Succeeded && Texture.Decode(a_Download.Bytes) is { } picture)
        {
            // The old texture is released before the new one takes its place, as paging would
            // otherwise pile up pictures in memory.
            m_LoadedImage.Texture?.Dispose();
            m_LoadedImage.Texture = picture;
            m_Spinner.SetActive(false);
            return;
        }
        string reason = a_Download.Succeeded ? "No content was received from the server" : $"{a_Download.Error}";
        ParentMessages.Tell("", $"Unable to load content for the following reason:\n\n{reason}", Close);
    }

    public void Close() => Owner.SetActive(false);
}

/// <summary>A retired carousel: each of its pages only says so.</summary>
public sealed class UIParentsAds : UIPopup<UIParentsAds>
{
    public override void Open()
    {
        m_UIGroup.Open();
        pageTo(0);
    }

    public override void Close() => m_UIGroup.Close();

    public void pageTo(int a_Index) =>
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Oops!", "Content is no longer available.", "Okay");
}
