using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

// Steps that point at one thing and lock everything else.
public sealed partial class Guidance
{
    /// <summary>In canvas units. A longer way moves the camera or a list.</summary>
    const float TAP_DISTANCE = 10;

    /// <summary>Has the child press the control with this hint target id, once it is on the screen.</summary>
    /// <param name="a_Muted">Keeps the press from the handlers that the control's template names.</param>
    /// <param name="a_Otherwise">Runs instead of the callback if the control stays out of reach.</param>
    public void PressButton(string a_HintTargetID, Action a_Then, bool a_Muted = false, Action? a_Otherwise = null)
    {
        EndStep();
        SetInput(a_World: false, a_UI: true);
        Control? armed = null;
        Action? disarm = null;
        Lock(a_Control => a_Control == armed);
        m_StepUndo.Push(() => disarm?.Invoke());
        m_StepUndo.Push(HintTarget.ClearActivePointer);
        RunDuringStep(Watch(a_HintTargetID, IsReachable, a_Otherwise));

        // Looks the control up in every frame, because a list may replace its rows.
        bool IsReachable()
        {
            HintTarget? target = HintTargetManager.Instance!.GetHintTarget(a_HintTargetID);
            if (target == null || ControlOf(target) is not { EnabledAndActive: true, Interactable: true } control)
                return false;
            if (control != armed)
            {
                disarm?.Invoke();
                disarm = Tools.AddButtonCallback(control, () => CompleteStep(a_Then), a_Muted);
                armed = control;
                Interface.Focus = control;
            }
            KeepPointingAt(target);
            Rect rect = control.Owner.Rect!;
            if (Interface.ControlAt(rect.ScreenCentre) == control)
                return true;
            control.Owner.Parent?.Above<Scroll>()?.Reveal(rect);
            return false;
        }
    }

    /// <summary>Has the child press these controls one after the other.</summary>
    public void PressButtons(string[] a_HintTargetIDs, Action a_Then, Action? a_Otherwise = null)
    {
        Action next = a_HintTargetIDs.Length == 1 ? a_Then : () => PressButtons(a_HintTargetIDs[1..], a_Then, a_Otherwise);
        PressButton(a_HintTargetIDs[0], next, a_Otherwise: a_Otherwise);
    }

    /// <summary>Has the child tap an entity or its bubble. The entity's own reaction comes before the callback.</summary>
    /// <param name="a_View">The view to pan to; null leaves the camera where it is.</param>
    /// <param name="a_Otherwise">Runs instead of the callback if the entity is missing or disappears.</param>
    public void TapEntity(GameEntity? a_Entity, CameraView? a_View, Action a_Then, Action? a_Otherwise = null)
    {
        EndStep();
        if (!a_Entity.IsAlive())
        {
            GiveUp("entity", a_Otherwise);
            return;
        }
        if (a_View != null)
            RunDuringStep(KeepInView(a_Entity, a_View));
        SetInput(a_World: true, a_UI: true);
        Lock(a_Control => a_Entity.AlertBubble is { } bubble && a_Control.Owner.Above<UIBubble>() == bubble);
        LimitPicking(a_Entity);
        m_StepUndo.Push(Tools.HighlightGameEntityAndAddClickCallback(a_Entity, () => CompleteStep(a_Then)));
        m_StepUndo.Push(HintTarget.ClearActivePointer);
        RunDuringStep(Watch(a_Entity.Owner.Name, IsReachable, a_Otherwise));

        bool IsReachable()
        {
            if (!a_Entity.EnabledAndActive)
                return false;
            KeepPointingAt(a_Entity.Owner.Below<HintTarget>(true) ?? a_Entity.Owner.Add<HintTarget>());
            return UIManager.Instance is not { StackOccupied: true };
        }
    }

    /// <summary>Makes the buttons look disabled until the next step. For a scene that the child only watches.</summary>
    public void DimButtons()
    {
        EndStep();
        Lock(a_Control => a_Control.Owner.Above<SayBox>() != null);
    }

    static Control? ControlOf(HintTarget a_Target) => a_Target.Owner.Below<Control>() ?? a_Target.Owner.Above<Control>();

    /// <summary>Screens clear the active pointer for their own reasons, so this is called in every frame of a step.</summary>
    static void KeepPointingAt(HintTarget a_Target)
    {
        if (HintTarget.ActiveHintTarget != a_Target)
            a_Target.ActivatePointer(int.MaxValue);
    }

    /// <summary>A tap on anything else makes the pointer jump, so that it is not left without an answer.</summary>
    void Lock(Predicate<Control> a_IsKept)
    {
        Tools.DisableAllButtonInteractionExcept(a_IsKept);
        m_StepUndo.Push(Tools.RestoreAllButtonInteraction);
        Interface.ReleasedAnywhere += AnswerTap;
        m_StepUndo.Push(() => Interface.ReleasedAnywhere -= AnswerTap);
        AtFinishOrSceneEnd(() => Interface.ReleasedAnywhere -= AnswerTap);
    }

    static void AnswerTap(Contact a_Tap)
    {
        bool isTap = Vector2.Distance(a_Tap.Position, a_Tap.Start) < TAP_DISTANCE * Interface.Scale;
        if (isTap && a_Tap.Under == null)
            HintTarget.ActiveHintTarget?.HintPointer.OrNone()?.Jump();
    }

    /// <summary>Null lets nothing be picked.</summary>
    void LimitPicking(GameEntity? a_Entity)
    {
        PickManager picking = PickManager.Instance!;
        picking.ClearSelectionWhitelist();
        picking.EnableSelectionWhitelist();
        if (a_Entity != null)
            picking.AddToSelectionWhitelist(a_Entity);
        m_StepUndo.Push(picking.ClearSelectionWhitelist);
        m_StepUndo.Push(picking.DisableSelectionWhitelist);
    }

    /// <summary>Gives up when the target has been out of reach for too long. Time under a message does not count.</summary>
    IEnumerator Watch(string a_Target, Func<bool> a_IsReachable, Action? a_Otherwise)
    {
        double lastReachable = Clock.Now;
        while (Clock.Now - lastReachable < PATIENCE_SECONDS)
        {
            if (a_IsReachable() || UIPopup_GenericPopup.Instance is { Active: true })
                lastReachable = Clock.Now;
            yield return null;
        }
        GiveUp(a_Target, a_Otherwise);
    }
}
