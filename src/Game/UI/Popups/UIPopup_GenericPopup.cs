using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// The game's shared message box, shown either as a window or as a full-screen image. Callbacks run only after the popup has
/// closed, so they can safely open another one.
/// </summary>
public sealed partial class UIPopup_GenericPopup : UIPopup<UIPopup_GenericPopup>
{
    UIContentGroup m_PopupWindow_ButtonContentGroup,
        m_FullscreenImage_ButtonContentGroup;
    SceneObject m_PopupWindow_ContentRoot,
        m_FullscreenImage_ContentRoot;

    /// <summary>
    /// Callbacks of the close button, the back button and the full-screen image. Replaced each time the popup opens.
    /// </summary>
    public event Action? m_OnCloseCallback,
        m_OnBackCallback,
        m_OnClickedFullScreenImageCallback;

    /// <summary>The chosen callback, which runs when the close transition ends.</summary>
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
            InputLock.Restore();
            Guard.RaiseOnce(ref m_OnClosed);
        };
    }

    /// <summary>A screen that opens at the same moment, such as that of a tapped creature, must not hide the message.</summary>
    protected override void OnFrame()
    {
        if (UIManager.Instance is { } screens && screens.Contains(m_UIGroup))
            screens.Raise(m_UIGroup);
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

    /// <summary>Opens the window without buttons. Add them with <see cref="AddButton"/>.</summary>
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
        if (!TryOpen(m_PopupWindow_ContentRoot, a_OnCloseCallback, a_OnBackCallback, null))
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
        if (!TryOpen(m_FullscreenImage_ContentRoot, a_OnCloseCallback, a_OnBackCallback, a_OnClickedBackgroundCallback))
            return;
        FullscreenImage_PopulateWindow(a_Texture);
    }

    /// <summary>
    /// Opens the popup. If it is already open, only clears its buttons and returns false, so the old text stays and gets the
    /// caller's buttons. A popup that is closing is closed immediately and reopened.
    /// </summary>
    bool TryOpen(SceneObject a_ContentRoot, Action? a_OnClose, Action? a_OnBack, Action? a_OnClickedImage)
    {
        if (m_UIGroup.IsClosing || m_CloseOnceOpen)
            CloseNow();
        m_PopupWindow_ButtonContentGroup.Clear();
        if (Active)
            return false;
        m_CloseOnceOpen = false;
        m_OnCloseCallback = a_OnClose;
        m_OnBackCallback = a_OnBack;
        m_OnClickedFullScreenImageCallback = a_OnClickedImage;
        m_PopupWindow_ContentRoot.SetActive(a_ContentRoot == m_PopupWindow_ContentRoot);
        m_FullscreenImage_ContentRoot.SetActive(a_ContentRoot == m_FullscreenImage_ContentRoot);
        m_UIGroup.Open();
        return true;
    }

    /// <summary>
    /// Adds a button. The position (from the screen centre, y up) applies only to the full-screen image. Returns false if the
    /// text is empty or the popup is closed.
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
        button.Initialise(a_ButtonText, () => CloseThen(a_Callback), a_ButtonColor);
        (window ? m_PopupWindow_ButtonContentGroup : m_FullscreenImage_ButtonContentGroup).AddChild(button);
        if (window)
        {
            // Enter presses a message's only button.
            IReadOnlyList<UIContent> buttons = m_PopupWindow_ButtonContentGroup.ChildContentObjects;
            buttons[0].Get<Button>()!.Key = buttons.Count == 1 ? Key.Enter : Key.None;
        }
        else
        {
            Rect place = button.RectTransform;
            place.AnchorMin = new(.5f);
            place.AnchorMax = new(.5f);
            place.Pivot = new(.5f);
            place.Offset = a_LocalPosition;
        }
        // A message must be answerable even while something keeps the input off. Closing it restores that.
        if (UIManager.Instance is { } manager)
            manager.DisableInput = false;
        return true;
    }

    void CloseThen(Action? a_Callback)
    {
        m_OnCloseCallback = null;
        m_OnBackCallback = null;
        m_OnClosed = a_Callback;
        Close();
    }

    void OnCloseButtonClicked() => CloseThen(m_OnCloseCallback);

    void OnBackButtonClicked() => CloseThen(m_OnBackCallback);

    void FullscreenImage_OnClickedImage() => CloseThen(m_OnClickedFullScreenImageCallback);

    /// <summary>If the popup is still opening, it closes as soon as that transition ends.</summary>
    public override void Close()
    {
        if (!Active)
            return;
        m_PopupWindow_ButtonContentGroup.Clear();
        m_CloseOnceOpen = !m_UIGroup.Close();
    }

    /// <summary>Closes immediately without running any callback. Use it to make room for an urgent message.</summary>
    public void ForceClosed()
    {
        if (!Active)
            return;
        m_PopupWindow_ButtonContentGroup.Clear();
        m_OnCloseCallback = null;
        m_OnBackCallback = null;
        m_OnClickedFullScreenImageCallback = null;
        m_OnClosed = null;
        CloseNow();
    }

    /// <summary>Also pops the group off the stack, so that a popup reopened in the same frame is pushed on top.</summary>
    void CloseNow()
    {
        UIManager.Instance?.Pop(m_UIGroup);
        m_UIGroup.CloseNow();
    }

    public override void Open() =>
        throw new NotImplementedException("Generic Popup opened with invalid arguments. Expected: 2 or 4, Got: 0");
}
