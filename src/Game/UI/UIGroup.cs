namespace Pobbles.Game;

/// <summary>
/// A UI layer: a canvas with an open and close transition, sorted by its position on the <see cref="UIManager"/> stack. When the
/// stack changes, each group updates its visibility, alpha and input state.
/// </summary>
public sealed class UIGroup : Component
{
    Rect m_Root;
    Canvas m_Canvas;
    CanvasGroup? m_CanvasGroup;
    Tween? m_TransitionTween;

    [Authored]
    float m_AlphaWhenBuried = 1,
        m_AlphaWhenNotInActiveStack = 1;

    [Authored]
    bool m_ShowWhenBuried,
        m_ShowWhenNotInActiveStack,
        m_ShowWhenStackIsEmpty;

    [Authored]
    bool m_IgnoreInputWhenBuried = true,
        m_IgnoreInputDuringAlpha;

    /// <summary>For messages, which must be answerable even if a story step has turned the input off.</summary>
    [Authored]
    bool m_IgnoreDisableInput;

    [Authored]
    bool m_PushOntoStackWhenActivated = true,
        m_RegisterWithUIManagerOnStart = true;

    /// <summary>Keeps the canvas's authored sorting order instead of using the stack position.</summary>
    [Authored]
    bool m_OverrideSorting;

    [Authored]
    bool m_UseTweenTransition = true,
        m_DisableRaycastBlockingWhenInteractableDisabled;

    static long s_LastOpenFrame;
    bool m_AcceptInputState = true,
        m_BlockRaycastsDefaultSetting = true,
        m_InTransition;
    Action? m_EndPendingRender;

    public event Action? m_OnStartOpenSequenceE,
        m_OnEndOpenSequenceE,
        m_OnStartCloseSequenceE,
        m_OnEndCloseSequenceE;

    /// <summary>True from the start of opening until the end of closing.</summary>
    public bool Active { get; private set; }

    /// <summary>True during the close transition.</summary>
    public bool IsClosing => m_InTransition && m_TransitionTween is { TargetState: Tween.State.Out };
    public bool OverrideSetActive
    {
        set => Active = value;
    }
    public bool OverrideSorting => m_OverrideSorting;
    public bool Interactable
    {
        get => Group.Interactable;
        set => Group.Interactable = value;
    }
    public bool UseTweenTransition
    {
        get => m_UseTweenTransition;
        set => m_UseTweenTransition = value;
    }
    public Rect Root => m_Root;
    public Canvas Canvas => m_Canvas;
    CanvasGroup Group => m_CanvasGroup ??= m_Canvas.Owner.GetOrAdd<CanvasGroup>();

    protected override void OnFirstFrame()
    {
        m_BlockRaycastsDefaultSetting = Group.BlocksTouches;
        if (m_RegisterWithUIManagerOnStart)
            UIManager.Instance?.RegisterListener(this);
    }

    protected override void OnDestroyed()
    {
        if (m_RegisterWithUIManagerOnStart)
            UIManager.Instance?.UnregisterListener(this);
    }

    public void Open()
    {
        if (Active)
            return;
        m_EndPendingRender?.Invoke();
        // It belongs to what the child did before.
        Interface.HideTip();
        Activate();
        m_OnStartOpenSequenceE.Raise();
        BeginTransition();
        if (m_TransitionTween.IsAlive())
        {
            if (m_UseTweenTransition)
            {
                s_LastOpenFrame = Clock.Frame;
                AudioManager.Instance?.PlayUIPopupOpenSound();
                m_TransitionTween.TweenIn(null, EndOpenSequence);
                return;
            }
            m_TransitionTween.SetState(Tween.State.In, true);
        }
        EndOpenSequence();
    }

    /// <summary>Blocks input for the whole transition, even if the stack changes meanwhile.</summary>
    void BeginTransition()
    {
        m_InTransition = true;
        UpdateCanvasInputState();
    }

    void EndOpenSequence()
    {
        m_InTransition = false;
        m_OnEndOpenSequenceE.Raise();
        UpdateCanvasInputState();
    }

    /// <summary>Returns false, and stays open, while the open transition is still running.</summary>
    public bool Close()
    {
        bool tweens = m_UseTweenTransition && m_TransitionTween.IsAlive(),
            closing = IsClosing;
        if (!Active || closing && tweens)
            return true;
        if (tweens && m_TransitionTween!.CurrentState != Tween.State.In)
            return false;
        if (!closing)
            m_OnStartCloseSequenceE.Raise();
        BeginTransition();
        if (tweens)
        {
            m_TransitionTween!.TweenOut(null, EndCloseSequence);
            PlayCloseSound();
            return true;
        }
        if (m_TransitionTween.IsAlive())
            m_TransitionTween.SetState(Tween.State.Out, true);
        EndCloseSequence();
        return true;
    }

    /// <summary>Plays the close sound a frame later, unless another group has opened by then and played its own sound.</summary>
    static void PlayCloseSound()
    {
        long frame = Clock.Frame;
        Delay.Frames(
            1,
            () =>
            {
                if (s_LastOpenFrame < frame)
                    AudioManager.Instance?.PlayUIPopupCloseSound();
            }
        );
    }

    /// <summary>Closes immediately, without the transition, even while opening.</summary>
    public void CloseNow()
    {
        bool tweens = m_UseTweenTransition;
        m_UseTweenTransition = false;
        Close();
        m_UseTweenTransition = tweens;
    }

    void EndCloseSequence()
    {
        Active = m_InTransition = false;
        m_Canvas.Owner.SetActive(false);
        m_OnEndCloseSequenceE.Raise();
    }

    public void ClearOnEndCloseSequenceCallback() => m_OnEndCloseSequenceE = null;

    void Activate()
    {
        Active = true;
        if (m_PushOntoStackWhenActivated)
            UIManager.Instance?.Push(this);
        m_Canvas.Owner.SetActive(true);
    }

    public void SetSortingOrder(int a_SortingOrder)
    {
        if (!m_OverrideSorting)
            m_Canvas.SortingOrder = a_SortingOrder;
    }

    /// <summary>Called when the stack changes, with the top group or null if the stack is empty.</summary>
    public void UpdateState(UIGroup? a_ActiveGroup)
    {
        UIManager manager = UIManager.Instance!;
        if (a_ActiveGroup == null)
            SetState(manager.Visible && m_ShowWhenStackIsEmpty, 1, true);
        else if (a_ActiveGroup == this)
            SetState(manager.Visible, 1, true);
        else if (manager.Contains(this))
            SetState(manager.Visible && m_ShowWhenBuried, m_AlphaWhenBuried, !m_IgnoreInputWhenBuried);
        else
            SetState(manager.Visible && m_ShowWhenNotInActiveStack, m_AlphaWhenNotInActiveStack, true);
    }

    void SetState(bool a_State, float a_Alpha, bool a_AcceptInput)
    {
        m_Root.Owner.SetActive(a_State);
        Group.Alpha = a_Alpha;
        bool isDisabled = UIManager.Instance!.DisableInput && !m_IgnoreDisableInput;
        m_AcceptInputState = a_AcceptInput && !isDisabled && !(a_Alpha < .999f && m_IgnoreInputDuringAlpha);
        UpdateCanvasInputState();
    }

    void UpdateCanvasInputState()
    {
        Interactable = m_AcceptInputState && !m_InTransition;
        if (m_DisableRaycastBlockingWhenInteractableDisabled)
            Group.BlocksTouches = m_BlockRaycastsDefaultSetting && Interactable;
    }

    /// <summary>
    /// Runs an action while the group is visible, for example to take a screenshot. A closed group is shown for one frame.
    /// </summary>
    public void ForceOpenIfClosedAndExecuteDelegate(Action? a_Delegate)
    {
        if (a_Delegate == null)
            return;
        if (Active)
        {
            a_Delegate();
            return;
        }
        m_EndPendingRender?.Invoke();
        bool canvasWasOff = !m_Canvas.Owner.ActiveSelf;
        m_Canvas.Owner.SetActive(true);
        m_Root.Owner.SetActive(true);
        if (m_UseTweenTransition && m_TransitionTween.IsAlive())
            m_TransitionTween.SetState(Tween.State.In, true);
        int order = m_Canvas.SortingOrder;
        SetSortingOrder((UIManager.Instance?.StackMemberCount ?? 0) + 1);
        m_EndPendingRender = End;
        Delay.Frames(
            1,
            () =>
            {
                if (m_EndPendingRender != End)
                    return;
                Guard.Run(a_Delegate, this);
                End();
            },
            this
        );

        void End()
        {
            m_EndPendingRender = null;
            SetSortingOrder(order);
            if (m_UseTweenTransition && m_TransitionTween.IsAlive())
                m_TransitionTween.SetState(Tween.State.Out, true);
            m_Root.Owner.SetActive(false);
            if (canvasWasOff)
                m_Canvas.Owner.SetActive(false);
        }
    }

    static UIGroup() => Statics.OnReset(() => s_LastOpenFrame = 0);
}
