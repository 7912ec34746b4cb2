using System.Collections;

namespace Pobbles.Game;

/// <summary>
/// Animates a value between 0 (Out) and 1 (In) and passes it to its targets every frame. The targets are the handlers named in
/// the template or, if there are none, the <see cref="TweenComponent"/>s on the same object.
/// </summary>
public sealed class Tween : Component
{
    public enum State
    {
        Out,
        In,
    }

    [Authored]
    EngineEvent_Float m_TweenComponentEvents = new();

    [Authored]
    float m_Duration = 1;

    [Authored]
    State m_StartingState;

    /// <summary>Starts the opposite transition whenever one ends.</summary>
    [Authored]
    bool m_AutoToggle;

    [Authored]
    bool m_InitialiseOnStart,
        m_InitialiseOnEnable,
        m_UseUnscaledDeltaTime;

    [Authored]
    Interpolator.Mode m_InterpolationModeOnTweenIn = Interpolator.Mode.Smooth,
        m_InterpolationModeOnTweenOut = Interpolator.Mode.Smooth;

    bool m_InterruptAutoTween,
        m_Initialised;
    Routine? m_ActiveCoroutine;

    public float Duration
    {
        get => m_Duration;
        set => m_Duration = value;
    }

    /// <summary>The state that was reached last.</summary>
    public State CurrentState { get; private set; }

    /// <summary>The state that the tween is moving to, or its current state when idle.</summary>
    public State TargetState { get; private set; }

    protected override void OnCreated()
    {
        if (m_TweenComponentEvents.AuthoredCount > 0)
            return;
        foreach (TweenComponent effect in Owner.GetAll<TweenComponent>())
            m_TweenComponentEvents.Add(effect.UpdateState);
    }

    protected override void OnEnabled()
    {
        if (m_InitialiseOnEnable)
            SetState(m_StartingState, false);
    }

    protected override void OnFirstFrame()
    {
        if (m_InitialiseOnStart)
            SetState(m_StartingState, false);
    }

    protected override void OnDestroyed() => m_ActiveCoroutine?.Stop();

    public bool Initialise()
    {
        if (m_Initialised)
            return false;
        SetState(m_StartingState, true);
        return m_Initialised = true;
    }

    public void TweenIn(Action? a_OnStartEvent = null, Action? a_OnCompleteEvent = null, bool a_HaltAutoTweening = false) =>
        MoveTo(State.In, a_OnStartEvent, a_OnCompleteEvent, a_HaltAutoTweening);

    public void TweenOut(Action? a_OnStartEvent = null, Action? a_OnCompleteEvent = null, bool a_HaltAutoTweening = false) =>
        MoveTo(State.Out, a_OnStartEvent, a_OnCompleteEvent, a_HaltAutoTweening);

    /// <summary>Does nothing, and drops the callbacks, if the tween is already at or moving to that state.</summary>
    void MoveTo(State a_State, Action? a_OnStart, Action? a_OnComplete, bool a_Halt)
    {
        m_InterruptAutoTween = a_Halt;
        if (TargetState == a_State)
            return;
        m_ActiveCoroutine?.Stop();
        TargetState = a_State;
        // Runs on StaticBehaviourEvents, so that it continues while this object is inactive.
        m_ActiveCoroutine = StaticBehaviourEvents.Instance?.StartRoutine(Transition(a_State, a_OnStart, a_OnComplete));
    }

    public void SetState(State a_State, bool a_HaltAutoTweening)
    {
        m_InterruptAutoTween = a_HaltAutoTweening;
        TargetState = CurrentState = a_State;
        Send(a_State == State.In ? 1 : 0);
        AutoToggle(TakeInterruption());
    }

    public void ReturnToStartingState() => SetState(m_StartingState, true);

    IEnumerator Transition(State a_End, Action? a_OnStart, Action? a_OnComplete)
    {
        a_OnStart.Raise();
        bool inwards = a_End == State.In;
        Interpolator interpolator = new(inwards ? m_InterpolationModeOnTweenIn : m_InterpolationModeOnTweenOut);
        Send(inwards ? 0 : 1);
        while (!interpolator.Completed && m_Duration > 0)
        {
            interpolator.Compute(m_UseUnscaledDeltaTime ? Clock.UnscaledDelta : Clock.Delta, 1 / m_Duration, true);
            Send(inwards ? interpolator.Point : 1 - interpolator.Point);
            yield return null;
            if (!this.IsAlive())
                yield break;
        }
        Send(inwards ? 1 : 0);
        CurrentState = a_End;
        // Read the flag before the callback, which may start another transition and set it again.
        bool interrupted = TakeInterruption();
        a_OnComplete.Raise();
        if (TargetState == a_End)
            AutoToggle(interrupted);
    }

    bool TakeInterruption()
    {
        bool interrupted = m_InterruptAutoTween;
        m_InterruptAutoTween = false;
        return interrupted;
    }

    void AutoToggle(bool a_Interrupted)
    {
        if (a_Interrupted)
            m_ActiveCoroutine?.Stop();
        else if (m_AutoToggle)
            MoveTo(CurrentState == State.In ? State.Out : State.In, null, null, false);
    }

    void Send(float a_Value) => m_TweenComponentEvents.Raise(a_Value);
}
