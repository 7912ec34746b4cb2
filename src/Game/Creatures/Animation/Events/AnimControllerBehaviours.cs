/*
 * Lets a template attach a reaction to one named motion. The base class listens to the animator's
 * Entered event, compares the motion with the authored name and calls OnStateEnter or OnStateExit.
 * The subclasses override one of these to fire an animation event or to set an animator parameter.
 */
namespace Pobbles.Game;

/// <summary>Reacts when the animator on its object enters or leaves one motion.</summary>
public abstract class AnimControllerBehaviour : Component
{
    /// <summary>The motion's name.</summary>
    [Authored]
    string m_State = "";
    bool m_IsInState;

    protected override void OnFirstFrame() => Get<Animator>()?.Entered += OnMotionEntered;

    protected virtual void OnStateEnter() { }

    protected virtual void OnStateExit() { }

    protected void Fire(string a_EventID)
    {
        if (Get<AnimationEventReceiver>() is { } receiver)
            receiver.FireAnimationEvent(a_EventID);
        else
            Log.Error($"[{Owner.Name}] No AnimationEventReceiver for the animation event [{a_EventID}]!");
    }

    void OnMotionEntered(string a_Motion)
    {
        // An exit is inferred from the next entry. With m_State "Run", the motions Run, Run, Idle
        // give enter, then exit and enter, then exit.
        bool wasInState = m_IsInState;
        // Updated before the callbacks, so that they run with the new state already recorded.
        m_IsInState = a_Motion == m_State;
        if (wasInState)
            OnStateExit();
        if (a_Motion == m_State)
            OnStateEnter();
    }
}

public sealed class AnimControllerBehaviour_FireAnimationEventOnStateEnter : AnimControllerBehaviour
{
    [Authored]
    string m_AnimationEventID = "";

    protected override void OnStateEnter() => Fire(m_AnimationEventID);
}

public sealed class AnimControllerBehaviour_FireAnimationEventOnStateExit : AnimControllerBehaviour
{
    [Authored]
    string m_AnimationEventID = "";

    protected override void OnStateExit() => Fire(m_AnimationEventID);
}

public sealed class AnimControllerBehaviour_SetAnimParamBoolOnStateEnter : AnimControllerBehaviour
{
    [Authored]
    string m_ParamName = "";

    [Authored]
    bool m_Value;

    /// <summary>
    /// The call stems from the Entered event of the animator on this object, hence no null check.
    /// </summary>
    protected override void OnStateEnter() => Get<Animator>()!.SetTruth(m_ParamName, m_Value);
}
