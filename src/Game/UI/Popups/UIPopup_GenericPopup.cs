using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// The one message box of the game. It has a window and a full-screen picture, and shows one of them. Whatever the child
/// answers, the popup closes first: what the answer opens appears on an empty screen.
/// </summary>
public sealed partial class UIPopup_GenericPopup : UIPopup<UIPopup_GenericPopup>
{
    UIContentGroup m_PopupWindow_ButtonContentGroup,
        m_FullscreenImage_ButtonContentGroup;
    SceneObject m_PopupWindow_ContentRoot,
        m_FullscreenImage_ContentRoot;

    /// <summary>What the red cross, the key back and the full-screen picture do, once the popup has gone. The next message has its own.</summary>
    public event Action? m_OnCloseCallback,
        m_OnBackCallback,
        m_OnClickedFullScreenImageCallback;

    /// <summary>The answer, kept until the popup has gone.</summary>
    Action? m_OnClosed;
    bool m_CloseOnceOpen;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_UIGroup.m_OnEndOpenSequenceE += () =>
        {
            if (m_CloseOnceOpen)
                m_UIGroup.Close();
        };
        m_UIGroup.m_OnEndCloseSequenceE += () =>
        {
            Action? answer = m_OnClosed;
            m_OnClosed = null;
            answer?.Invoke();
        };
    }

    public void Show1ButtonPopup(
        string? a_TitleText,
        string? a_BodyText,
        string? a_ButtonText,
        Action? a_ButtonCallback = null,
        Action? a_CloseButtonCallback = null
    )
    {
        OpenPopup(a_TitleText, a_BodyText, a_CloseButtonCallback);
        AddButton(a_ButtonText, a_ButtonCallback);
    }

    public void Show2ButtonPopup(
        string? a_TitleText,
        string? a_BodyText,
        string? a_ButtonYesText,
        string? a_ButtonNoText,
        Action? a_ButtonYesCallback = null,
        Action? a_ButtonNoCallback = null,
        Action? a_CloseButtonCallback = null
    )
    {
        OpenPopup(a_TitleText, a_BodyText, a_CloseButtonCallback);
        AddButton(a_ButtonYesText, a_ButtonYesCallback);
        AddButton(a_ButtonNoText, a_ButtonNoCallback, ButtonColor.Red);
    }

    /// <summary>A window without keys; the caller adds them.</summary>
    public void OpenPopup(
        string? a_TitleText,
        string? a_BodyText,
        Action? a_OnCloseCallback = null,
        Action? a_OnBackCallback = null
    ) => OpenPopup(a_TitleText, a_BodyText, null, null, a_OnCloseCallback, a_OnBackCallback);

    public void OpenPopup(
        string? a_TitleText,
        string? a_PreImageText,
        Texture? a_Texture,
        string? a_PostImageText,
        Action? a_OnCloseCallback = null,
        Action? a_OnBackCallback = null
    )
    {
        if (!Begin(m_PopupWindow_ContentRoot, a_OnCloseCallback, a_OnBackCallback, null))
            return;
        PopupWindow_PopulateWindow(a_TitleText, a_PreImageText, a_Texture, a_PostImageText);
    }

    public void OpenFullscreenImage(
        Texture? a_Texture,
        Action? a_OnClickedBackgroundCallback = null,
        Action? a_OnCloseCallback = null,
        Action? a_OnBackCallback = null
    )
    {
        if (!Begin(m_FullscreenImage_ContentRoot, a_OnCloseCallback, a_OnBackCallback, a_OnClickedBackgroundCallback))
            return;
        FullscreenImage_PopulateWindow(a_Texture);
    }

    /// <summary>A message that is open stays as it is, without its keys: the caller's come in their place. One that is to go anyway makes way.</summary>
    bool Begin(SceneObject a_Face, Action? a_OnClose, Action? a_OnBack, Action? a_OnClickedImage)
    {
        if (m_UIGroup.IsClosing || m_CloseOnceOpen)
            CloseNow();
        m_PopupWindow_ButtonContentGroup.Clear();
        if (Active)
            return false;
        m_CloseOnceOpen = false;
        (m_OnCloseCallback, m_OnBackCallback, m_OnClickedFullScreenImageCallback) = (a_OnClose, a_OnBack, a_OnClickedImage);
        m_PopupWindow_ContentRoot.SetActive(a_Face == m_PopupWindow_ContentRoot);
        m_FullscreenImage_ContentRoot.SetActive(a_Face == m_FullscreenImage_ContentRoot);
        m_UIGroup.Open();
        return true;
    }

    /// <summary>
    /// Adds a key to the face that shows; its place, from the middle of the screen and y up, counts for the full-screen picture.
    /// False without a text, or while the popup is closed.
    /// </summary>
    public bool AddButton(
        string? a_ButtonText,
        Action? a_Callback = null,
        ButtonColor a_ButtonColor = ButtonColor.Blue,
        Vector2 a_LocalPosition = default
    )
    {
        if (string.IsNullOrEmpty(a_ButtonText) || !Active)
            return false;
        bool window = m_PopupWindow_ContentRoot.ActiveSelf;
        UIContent_GenericButton button = Templates.Make<UIContent_GenericButton>();
        button.Initialise(a_ButtonText, () => Answer(a_Callback), a_ButtonColor);
        (window ? m_PopupWindow_ButtonContentGroup : m_FullscreenImage_ButtonContentGroup).AddChild(button);
        if (!window)
        {
            Rect place = button.RectTransform;
            (place.AnchorMin, place.AnchorMax, place.Pivot, place.Offset) = (new(.5f), new(.5f), new(.5f), a_LocalPosition);
        }
        // A message that comes while the interface is locked can be answered.
        if (UIManager.Instance is { } manager)
            manager.DisableInput = false;
        return true;
    }

    /// <summary>Closes, and then does what was chosen.</summary>
    void Answer(Action? a_Callback)
    {
        (m_OnCloseCallback, m_OnBackCallback, m_OnClosed) = (null, null, a_Callback);
        Close();
    }

    void OnCloseButtonClicked() => Answer(m_OnCloseCallback);

    void OnBackButtonClicked() => Answer(m_OnBackCallback);

    void FullscreenImage_OnClickedImage() => Answer(m_OnClickedFullScreenImageCallback);

    /// <summary>A popup that is still coming goes as soon as it is there.</summary>
    public override void Close()
    {
        if (!Active)
            return;
        m_PopupWindow_ButtonContentGroup.Clear();
        m_CloseOnceOpen = !m_UIGroup.Close();
    }

    /// <summary>Goes at once, and nothing that it was to do is done: for what must be said whatever is open.</summary>
    public void ForceClosed()
    {
        if (!Active)
            return;
        m_PopupWindow_ButtonContentGroup.Clear();
        (m_OnCloseCallback, m_OnBackCallback, m_OnClickedFullScreenImageCallback, m_OnClosed) = (null, null, null, null);
        CloseNow();
    }

    /// <summary>Gives up its place on the stack as well: a message that follows in the same frame must not lie buried there.</summary>
    void CloseNow()
    {
        UIManager.Instance?.Pop(m_UIGroup);
        m_UIGroup.CloseNow();
    }

    public override void Open() =>
        throw new NotImplementedException("Generic Popup opened with invalid arguments. Expected: 2 or 4, Got: 0");
}
