/*
 * Polls the state of the control on its own object each frame and, when it differs from the
 * remembered one, raises the matching authored event.
 */
namespace Pobbles.Game;

/// <summary>Raises an event when the control on the same object changes its visual state.</summary>
public sealed class UIButtonAnimatonEventReceiver : Component
{
    [Authored]
    EngineEvent m_EnterNormalStateEvent = new(),
        m_EnterHighlightedStateEvent = new(),
        m_EnterPressedStateEvent = new(),
        m_EnterDisabledStateEvent = new();
    /// <summary>
    /// Null until a state has been seen, so the first frame with a control raises the event for its
    /// initial state.
    /// </summary>
    ControlState? m_State;

    protected override void OnFrame()
    {
        ControlState? state = Get<Control>()?.State;
        if (state == m_State)
            return;
        // Stored before the event is raised, so a state held for many frames raises it once. Null,
        // when there is no control, raises nothing.
        m_State = state;
        switch (state)
        {
            case ControlState.Normal:
                OnEnteredState_Normal();
                break;
            case ControlState.Highlighted:
                OnEnteredState_Highlighted();
                break;
            case ControlState.Pressed:
                OnEnteredState_Pressed();
                break;
            case ControlState.Disabled:
                OnEnteredState_Disabled();
                break;
        }
    }

    public void OnEnteredState_Normal() => m_EnterNormalStateEvent.Raise();

    public void OnEnteredState_Highlighted() => m_EnterHighlightedStateEvent.Raise();

    public void OnEnteredState_Pressed() => m_EnterPressedStateEvent.Raise();

    public void OnEnteredState_Disabled() => m_EnterDisabledStateEvent.Raise();
}
