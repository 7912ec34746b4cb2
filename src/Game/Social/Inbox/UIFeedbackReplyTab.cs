using System.Numerics;

namespace Pobbles.Game;

/// <summary>A row of the system inbox. A click expands or collapses the message and reports it as read.</summary>
public sealed class UIFeedbackReplyTab : Component
{
    /// <summary>The width of the body in canvas units.</summary>
    const float BODY_WIDTH = 660;

    [ProcessWide]
    static readonly Dictionary<string, (string Label, string Icon)> s_Types = new(StringComparer.OrdinalIgnoreCase)
    {
        ["event"] = ("Event", "calendar"),
        ["notice"] = ("Notice", "mail"),
        ["promo"] = ("Promo", "gift"),
        ["social"] = ("Social", "friends"),
        ["tips"] = ("Tip", "hint"),
    };

    Text m_TitleText,
        m_TagText;
    Image m_TypeIcon,
        m_ExpandArrow;
    SceneObject m_NewAlert,
        m_Body;
    Action? m_OnResponseE;
    string m_Content = "";

    public void Initialise(InboxMessage a_Message, Action? a_OnRead)
    {
        if (!s_Types.TryGetValue(a_Message.Type, out (string Label, string Icon) type))
        {
            Log.Info($"Unrecognized msg type! : {a_Message.Type}");
            type = s_Types["notice"];
        }
        m_TitleText.Value = a_Message.Title;
        m_TagText.Value = $"{type.Label}   {a_Message.Date}";
        m_TypeIcon.Sprite = $"Icons/{type.Icon}";
        m_NewAlert.SetActive(a_Message.IsNew);
        m_Content = a_Message.Content;
        m_OnResponseE = a_OnRead;
    }

    public void OnClick()
    {
        expandTab(!m_Body.ActiveSelf);
        if (!m_Body.ActiveSelf)
            m_NewAlert.SetActive(false);
        m_OnResponseE?.Invoke();
    }

    /// <summary>The body is built, and its pictures are downloaded, when it is first shown.</summary>
    public void expandTab(bool a_Expand)
    {
        m_Body.SetActive(a_Expand);
        m_ExpandArrow.Owner.LocalScale = new(1, a_Expand ? -1 : 1, 1);
        if (!a_Expand || m_Body.Children.Count > 0)
            return;
        foreach (InboxBlock block in InboxMarkup.Parse(m_Content))
        {
            if (block is InboxText text)
                AddText(text);
            else if (block is InboxImage image)
                AddImage(image);
        }
    }

    void AddText(InboxText a_Block)
    {
        SceneObject block = Templates.Make(a_Block.Link == null ? "InboxTextBlock" : "InboxLinkBlock", m_Body);
        block.Below<Text>(true)!.Value = a_Block.RichText;
        if (a_Block.Link is { } address)
            block.Get<Button>()!.Clicked.Add(() => WebPage.Open(address));
    }

    void AddImage(InboxImage a_Block)
    {
        RawImage image = Templates.Make("InboxImageBlock", m_Body).Get<RawImage>()!;
        Vector2 size = new Vector2(a_Block.Width, a_Block.Height) * BODY_WIDTH / InboxMarkup.MAX_IMAGE_WIDTH;
        image.Owner.Rect!.Minimum = size * Math.Min(1, BODY_WIDTH / Math.Max(size.X, size.Y));
        if (a_Block.Address != null)
            ServerCaching.WWWDownloadOrCache(a_Block.Address, 0, OnDownloaded, null);

        void OnDownloaded(WebRequest a_Download, object? _)
        {
            if (!a_Download.Succeeded)
                Log.Warning($"A message's picture did not load: {a_Download.Error}");
            else if (image.IsAlive())
                image.Texture = Texture.Decode(a_Download.Bytes);
        }
    }

    protected override void OnDestroyed()
    {
        foreach (RawImage image in m_Body.AllBelow<RawImage>(true))
            image.Texture?.Dispose();
    }
}
