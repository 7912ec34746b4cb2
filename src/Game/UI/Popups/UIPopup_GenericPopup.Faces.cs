using System.Numerics;

namespace Pobbles.Game;

public sealed partial class UIPopup_GenericPopup
{
    /// <summary>Above this window width in pixels, images are shown at double size.</summary>
    const int LARGE_SCREEN_WIDTH = 1800;
    const float MAX_IMAGE_WIDTH = 580,
        MAX_IMAGE_HEIGHT = 250;

    /// <summary>In characters. A longer message needs the room of the picture, or it would have to scroll.</summary>
    const int MAX_LENGTH_WITH_SUBJECT = 230;

    Text m_PopupWindow_WindowHeaderText,
        m_PopupWindow_BodyUpperText,
        m_PopupWindow_BodyLowerText;
    RawImage m_PopupWindow_BodyRawImage,
        m_FullscreenImage_BodyRawImage;
    SoftKeyboardInputField m_PopupWindow_InputText;
    MessageSubject m_Subject;
    Scroll m_Body;
    SceneObject m_Header_BackButton,
        m_FullscreenImage_BackButton,
        m_FullscreenImage_CloseButtonNode;

    void PopupWindow_PopulateWindow(string? a_TitleText, string? a_UpperText, Texture? a_Texture, string? a_LowerText)
    {
        m_Header_BackButton.SetActive(m_OnBackCallback != null);
        m_PopupWindow_InputText.Owner.SetActive(false);
        m_PopupWindow_InputText.SetSilently("");
        m_PopupWindow_WindowHeaderText.Value = a_TitleText ?? "";
        m_PopupWindow_WindowHeaderText.Owner.Parent!.SetActive(!string.IsNullOrEmpty(a_TitleText));
        SetTextOrHide(m_PopupWindow_BodyUpperText, a_UpperText);
        SetTextOrHide(m_PopupWindow_BodyLowerText, a_LowerText);
        m_PopupWindow_BodyRawImage.Texture = a_Texture;
        m_PopupWindow_BodyRawImage.Owner.SetActive(a_Texture != null);
        if (a_Texture != null)
            m_PopupWindow_BodyRawImage.Owner.Rect!.Size = SizeOf(a_Texture);
        string message = $"{a_TitleText}\n{a_UpperText}";
        m_Subject.Show(a_Texture == null && message.Length <= MAX_LENGTH_WITH_SUBJECT ? message : "");
        m_Body.VerticalPosition = 1;
    }

    static void SetTextOrHide(Text a_Text, string? a_Value)
    {
        a_Text.Value = a_Value ?? "";
        a_Text.Owner.SetActive(a_Text.Value != "");
    }

    /// <summary>
    /// The size in canvas units at 1 screen pixel per texel (2 on large screens), scaled down to fit the popup.
    /// </summary>
    static Vector2 SizeOf(Texture a_Texture)
    {
        Vector2 size =
            new Vector2(a_Texture.Width, a_Texture.Height) * (Interface.Width > LARGE_SCREEN_WIDTH ? 2 : 1) / Interface.Scale;
        return size * MathF.Min(1, MathF.Min(MAX_IMAGE_WIDTH / size.X, MAX_IMAGE_HEIGHT / size.Y));
    }

    void FullscreenImage_PopulateWindow(Texture? a_Texture)
    {
        m_FullscreenImage_ButtonContentGroup.Clear();
        m_FullscreenImage_BodyRawImage.Texture = a_Texture;
        m_FullscreenImage_BackButton.SetActive(m_OnBackCallback != null);
        m_FullscreenImage_CloseButtonNode.SetActive(m_OnCloseCallback != null);
    }

    /// <summary>Shows and focuses the input field below the text.</summary>
    public void showInputText()
    {
        m_PopupWindow_InputText.Owner.SetActive(true);
        Interface.Focus = m_PopupWindow_InputText;
    }

    public string getInputText() => m_PopupWindow_InputText.Text;
}
