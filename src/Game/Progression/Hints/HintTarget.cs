using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// An anchor on a control or a world object at which a pointer can be shown, found by its id. In a template:
/// <c>with="HintTarget" hintTargetID="UIElement.TomesMenuButton"</c>.
/// </summary>
public class HintTarget : Component
{
    /// <summary>How long a child may take to tap what a pointer shows.</summary>
    public const float FOLLOW_SECONDS = 20;
    const float AUTO_HIDE_SECONDS = 5;

    /// <summary>Stack changes within this many seconds of showing the pointer are not counted.</summary>
    const float GRACE_SECONDS = .5f;

    static HintTarget? s_ActiveHintTarget;

    /// <summary>Whose pointer waits until a story step has ended.</summary>
    static HintTarget? s_PostponedHintTarget;

    [Authored]
    string m_HintTargetID = "";

    SceneObject? m_TargetWorldTransform;

    /// <summary>In world units. Not used for a target in the interface.</summary>
    [Authored]
    Vector3 m_WorldOffsetFromTarget;

    /// <summary>In canvas units, y up. Zero lets the pointer choose a side that has room.</summary>
    [Authored]
    Vector2 m_UIOffsetFromTarget;

    /// <summary>The name of this target's own pointer template. Empty for the default.</summary>
    [Authored]
    string m_HintPointerPrefab = "";

    [Authored]
    bool m_RegisterHintTargetOnAwake = true;

    /// <summary>Lets the pointer show alongside that of the active target.</summary>
    [Authored]
    bool m_BypassStaticReference;

    Routine? m_AutoDisableCoroutine,
        m_Postponement;
    int m_StackChangesUntilDeactivation;
    string? m_HintPointerPrefabOverride;
    double m_LastActivateTime;

    /// <summary>Raised once, at the next activation or deactivation, and then cleared.</summary>
    public event Action? m_OnActivatedE,
        m_OnDeactivatedE;

    public static HintTarget? ActiveHintTarget => s_ActiveHintTarget.OrNone();
    public string HintTargetID => m_HintTargetID;
    public Vector2 UIOffsetFromTarget => m_UIOffsetFromTarget;
    public HintPointer? HintPointer { get; private set; }

    /// <summary>Whether the pointer stays after a tap that opens no screen. False again once the pointer is hidden.</summary>
    public bool IsUntilScreenOpens { get; set; }

    /// <summary>Whether the next popup would take away a pointer that the child may still be following.</summary>
    public bool IsBeingFollowed =>
        HintPointer.IsAlive() && m_StackChangesUntilDeactivation == 1 && Clock.Now - m_LastActivateTime < FOLLOW_SECONDS;

    public Vector3 WorldOffsetFromTarget
    {
        get => m_WorldOffsetFromTarget;
        set => m_WorldOffsetFromTarget = value;
    }

    /// <summary>What the pointer follows. By default the target's own object.</summary>
    public SceneObject TargetWorldTransform
    {
        get => m_TargetWorldTransform.OrNone() ?? Owner;
        set => m_TargetWorldTransform = value;
    }

    protected override void OnCreated()
    {
        if (m_RegisterHintTargetOnAwake)
            RegisterHintTarget();
    }

    protected override void OnDestroyed()
    {
        RemovePointer();
        UnregisterHintTarget();
    }

    public void RegisterHintTarget() => HintTargetManager.RegisterHintTarget(this);

    public void UnregisterHintTarget() => HintTargetManager.Instance?.UnregisterHintTarget(this);

    /// <summary>Registers the target under a new id. An empty id is ignored.</summary>
    public void SetHintTargetID(string? a_ID)
    {
        if (string.IsNullOrEmpty(a_ID) || a_ID == m_HintTargetID)
            return;
        UnregisterHintTarget();
        m_HintTargetID = a_ID;
        RegisterHintTarget();
    }

    /// <summary>Shows a pointer now, and hides it after the given number of changes of the UI stack.</summary>
    public void ActivatePointer(int a_StackChangesAllowedBeforeDeactivation = 1, string? a_HintPointerPrefabOverride = null)
    {
        if (!m_BypassStaticReference && s_ActiveHintTarget != this)
        {
            ClearActivePointer();
            s_ActiveHintTarget = this;
        }
        if (!m_BypassStaticReference)
            ForgetPostponedPointer();
        m_StackChangesUntilDeactivation = a_StackChangesAllowedBeforeDeactivation;
        string ownTemplate = m_HintPointerPrefab == "" ? HintTargetManager.DefaultHintPointerPrefab : m_HintPointerPrefab;
        string template = a_HintPointerPrefabOverride ?? m_HintPointerPrefabOverride ?? ownTemplate;
        m_HintPointerPrefabOverride = null;

        HintPointer.OrNone()?.Owner.Destroy();
        HintPointer = Templates.Make(template, UICanvasHelper.NonInteractableOverlay?.Owner).Get<HintPointer>()!;
        HintPointer.Initialise(this);

        Guard.RaiseOnce(ref m_OnActivatedE);
        ListenToStack(CountStackChange);
        m_LastActivateTime = Clock.Now;
    }

    /// <summary>Shows a pointer at the next change of the UI stack, such as a popup opening or closing.</summary>
    /// <param name="a_AutoDisable">Hides the pointer five seconds after this call.</param>
    public virtual void ActivateOnUIStackChangeEvent(
        bool a_AutoDisable,
        Action? a_OnActivatedE = null,
        Action? a_OnDeactivatedE = null,
        string? a_HintPointerPrefabOverride = null,
        int a_StackChangesAllowedBeforeDeactivation = 1
    )
    {
        ForgetPostponedPointer();
        m_HintPointerPrefabOverride = a_HintPointerPrefabOverride;
        m_StackChangesUntilDeactivation = a_StackChangesAllowedBeforeDeactivation;
        ListenToStack(ActivateAfterStackChange);
        m_OnActivatedE += a_OnActivatedE;
        m_OnDeactivatedE += a_OnDeactivatedE;
        if (!a_AutoDisable)
            return;
        m_AutoDisableCoroutine?.Stop();
        // The target itself may still be inactive, on a screen that is about to open.
        m_AutoDisableCoroutine = StaticBehaviourEvents.Instance?.StartRoutine(HideLater());
    }

    /// <summary>Hides the pointer, and cancels one that is waiting for a stack change.</summary>
    public virtual void DeactivatePointer()
    {
        RemovePointer();
        Guard.RaiseOnce(ref m_OnDeactivatedE);
    }

    public static void ClearActivePointer()
    {
        HintTarget? active = ActiveHintTarget;
        s_ActiveHintTarget = null;
        active?.DeactivatePointer();
    }

    void RemovePointer()
    {
        ListenToStack(null);
        if (s_ActiveHintTarget == this)
            s_ActiveHintTarget = null;
        HintPointer.OrNone()?.Owner.Destroy();
        HintPointer = null;
        IsUntilScreenOpens = false;
        m_AutoDisableCoroutine?.Stop();
        m_AutoDisableCoroutine = null;
        m_Postponement?.Stop();
    }

    static void ForgetPostponedPointer()
    {
        s_PostponedHintTarget?.m_Postponement?.Stop();
        s_PostponedHintTarget = null;
    }

    /// <summary>Makes the handler the target's only subscription to the UI stack. Null removes it.</summary>
    void ListenToStack(Action? a_Handler)
    {
        if (UIManager.Instance is not { } stack)
            return;
        stack.m_OnStackStateChangedE -= ActivateAfterStackChange;
        stack.m_OnStackStateChangedE -= CountStackChange;
        stack.m_OnStackStateChangedE += a_Handler;
    }

    void ActivateAfterStackChange()
    {
        if (!this.IsAlive())
            return;
        // A story step that is about to start would take the pointer away. Announcements wait for the pointer.
        if (UIManager.Instance!.StackOccupied || ProgressionPointManager.Instance is not { IsPointWaiting: true })
        {
            ActivatePointer(m_StackChangesUntilDeactivation);
            return;
        }
        ListenToStack(null);
        s_PostponedHintTarget = this;
        m_Postponement = StaticBehaviourEvents.Instance?.StartRoutine(ActivateAfterStory());
    }

    IEnumerator ActivateAfterStory()
    {
        while (!Interruption.IsWelcome(Busy.CameraPan | Busy.Tapping))
            yield return null;
        if (this.IsAlive())
            ActivatePointer(m_StackChangesUntilDeactivation);
    }

    void CountStackChange()
    {
        if (Clock.Now - m_LastActivateTime < GRACE_SECONDS)
            return;
        if (--m_StackChangesUntilDeactivation <= 0)
            DeactivatePointer();
    }

    IEnumerator HideLater()
    {
        yield return Wait.Seconds(AUTO_HIDE_SECONDS);
        if (HintPointer.IsAlive())
            HintPointer.FadeOut(null, DeactivatePointer);
        else
            DeactivatePointer();
    }

    static HintTarget() =>
        Statics.OnReset(() =>
        {
            s_ActiveHintTarget = null;
            s_PostponedHintTarget = null;
        });
}
