/*
 * Takes one creature at a time through a visit: SlidingOut, Exposed, SlidingIn and back to Hidden,
 * with ReceivingWhack as the short way in after a tap. The tween's callbacks and the StayExposed
 * routine move it from state to state. The manager lends a model through BeginSlideOutSequence,
 * hears of a tap through m_OnFlimboWhackedE, and on m_OnSequenceCompletedE takes the model back
 * and calls ResetInstance. Until that call the hole keeps its reference to the model, even though
 * its state is already Hidden.
 */
using System.Collections;

namespace Pobbles.Game;

/// <summary>A hole from which a creature slides out, waits to be tapped, and slides back in.</summary>
public sealed class GameEntity_FlimboWhackHole : GameEntity
{
    public enum ESequenceState
    {
        SlidingOut,
        Exposed,
        ReceivingWhack,
        SlidingIn,
        Hidden,
    }

    /// <summary>
    /// Replaces the visit's own slide duration when a tap sends the creature in.
    /// </summary>
    const float WHACK_SECONDS = .5f;

    static readonly EAnimTrigger[] s_SlideOutAnimations =
    [
        EAnimTrigger.StartThinking,
        EAnimTrigger.StartHanging,
        EAnimTrigger.Admire,
        EAnimTrigger.StartDancing,
        EAnimTrigger.Startle,
        EAnimTrigger.Wave,
    ];
    /// <summary>
    /// ReturnToDefault fills two of the four places, so an even draw picks it half of the time.
    /// </summary>
    static readonly EAnimTrigger[] s_ExposedAnimations =
    [
        EAnimTrigger.Admire,
        EAnimTrigger.StartDancing,
        EAnimTrigger.ReturnToDefault,
        EAnimTrigger.ReturnToDefault,
    ];
    static readonly EAnimTrigger[] s_SlideInAnimations =
    [
        EAnimTrigger.StartHanging,
        EAnimTrigger.Admire,
        EAnimTrigger.StartDancing,
        EAnimTrigger.CheerJumpOnly,
        EAnimTrigger.Startle,
        EAnimTrigger.Wave,
    ];

    [Authored]
    bool m_RegisterClickWhenSlidingOut = true,
        m_RegisterClickWhenSlidingIn = true;

    /// <summary>In is hidden, Out is exposed.</summary>
    Tween m_FlimboNodeTween;
    SceneObject m_FlimboPopNode;
    Routine? m_FlimboExposedCoroutine;
    /// <summary>
    /// Turns false once a long animation has begun, and stays so until ResetInstance prepares the
    /// hole for the next visit.
    /// </summary>
    bool m_PlayNewAnimationAsStateChanges = true;

    /// <summary>Raised while <see cref="SequenceState"/> is still the state in which the creature was hit.</summary>
    public event Action<GameEntity_FlimboWhackHole>? m_OnFlimboWhackedE;
    /// <summary>
    /// Raised once the creature is back in, whether it was tapped or not. FlimboAnimator and
    /// IsTypeDoNotTap are still set, so the handler can tell which pool the model belongs to.
    /// </summary>
    public event Action<GameEntity_FlimboWhackHole>? m_OnSequenceCompletedE;

    public ESequenceState SequenceState { get; private set; } = ESequenceState.Hidden;
    public Animator_Flimbo? FlimboAnimator { get; private set; }
    public bool IsTypeDoNotTap { get; private set; }

    /// <summary>
    /// Hidden and ReceivingWhack refuse taps, so one visit can be hit only once.
    /// </summary>
    public bool AcceptsTap =>
        SequenceState switch
        {
            ESequenceState.Exposed => true,
            ESequenceState.SlidingOut => m_RegisterClickWhenSlidingOut,
            ESequenceState.SlidingIn => m_RegisterClickWhenSlidingIn,
            _ => false,
        };

    protected override void OnCreated()
    {
        RegisterOnClickCallback(_ => BeginReceiveWhackSequence());
        ResetInstance();
    }

    /// <summary>Durations are in seconds. Returns false if the hole is occupied.</summary>
    public bool BeginSlideOutSequence(Animator_Flimbo a_Model, float a_SlideDuration, float a_ExposedDuration, bool a_DoNotTap)
    {
        if (SequenceState != ESequenceState.Hidden)
            return false;
        FlimboAnimator = a_Model;
        IsTypeDoNotTap = a_DoNotTap;
        // Must be set before the animation is drawn, because PlayRandomAnimation reads the state
        // to judge whether Admire is a long one.
        SequenceState = ESequenceState.SlidingOut;
        a_Model.Owner.SetParent(m_FlimboPopNode, false);
        PlayRandomAnimation(s_SlideOutAnimations);
        Particles.Once("WhackHoleDust", Owner.Position);
        MiniGameSounds.Play("Pop");
        // The limits keep a slide visible and tappable however fast the game gets: .05 becomes .2.
        // The untapped slide back in uses the same duration, as nothing changes it in between.
        m_FlimboNodeTween.Duration = Math.Clamp(a_SlideDuration, .2f, 2);
        // The time exposed starts counting when the slide out is complete. The routine is kept so
        // that a tap or a reset can cut it short.
        m_FlimboNodeTween.TweenOut(null, () => m_FlimboExposedCoroutine = StartRoutine(StayExposed(a_ExposedDuration)));
        return true;
    }

    /// <summary>Hides and forgets the creature at once, without an event.</summary>
    public void ResetInstance()
    {
        // Otherwise the routine would wake later and send an empty hole, or the next creature,
        // into SlidingIn.
        m_FlimboExposedCoroutine?.Stop();
        FlimboAnimator = null;
        IsTypeDoNotTap = false;
        SequenceState = ESequenceState.Hidden;
        m_PlayNewAnimationAsStateChanges = true;
        m_FlimboNodeTween.SetState(Tween.State.In, true);
    }

    IEnumerator StayExposed(float a_Seconds)
    {
        SequenceState = ESequenceState.Exposed;
        PlayRandomAnimation(s_ExposedAnimations);
        // Between .2 and 3 seconds, whatever the caller asks: 5 is cut to 3.
        yield return Wait.Seconds(Math.Clamp(a_Seconds, .2f, 3));
        SequenceState = ESequenceState.SlidingIn;
        PlayRandomAnimation(s_SlideInAnimations);
        m_FlimboNodeTween.TweenIn(null, EndSlideInSequence);
    }

    void BeginReceiveWhackSequence()
    {
        if (!AcceptsTap)
            return;
        AudioManager.Instance?.PlayUISound(
            IsTypeDoNotTap ? ESFX.GameEvent_MiniGame01_TapDoNotTapFlimbo : ESFX.GameEvent_MiniGame01_TapFlimbo
        );
        Particles.Once(IsTypeDoNotTap ? "Explosion" : "FlimboSlapped", Owner.Position);
        // An extra effect for a quick tap, before a tappable creature is fully out.
        if (!IsTypeDoNotTap && SequenceState == ESequenceState.SlidingOut)
            Particles.Once("CollectEnergy", Owner.Position);
        // Without this, the waiting routine would later set SlidingIn, which may accept taps, and
        // the same creature could be hit twice.
        m_FlimboExposedCoroutine?.Stop();
        m_OnFlimboWhackedE?.Invoke(this);

        SequenceState = ESequenceState.ReceivingWhack;
        FlimboAnimator!.PlayAnimationTrigger(EAnimTrigger.StartleHideOnly);
        // A tween that is already moving in keeps its duration and its callback.
        if (m_FlimboNodeTween.TargetState == Tween.State.In)
            return;
        // Reached when the creature was tapped while sliding out or exposed, so the way in has yet
        // to be started.
        m_FlimboNodeTween.Duration = WHACK_SECONDS;
        m_FlimboNodeTween.TweenIn(null, EndSlideInSequence);
    }

    void EndSlideInSequence()
    {
        // Set before the event, so that a handler finds the hole ready for BeginSlideOutSequence,
        // which refuses any other state.
        SequenceState = ESequenceState.Hidden;
        m_OnSequenceCompletedE?.Invoke(this);
    }

    void PlayRandomAnimation(EAnimTrigger[] a_Choices)
    {
        if (!m_PlayNewAnimationAsStateChanges)
            return;
        EAnimTrigger trigger = Chance.Of(a_Choices);
        FlimboAnimator!.PlayAnimationTrigger(trigger);
        // Long animations carry on for the rest of the creature's stay.
        bool admiresFromStart = trigger == EAnimTrigger.Admire && SequenceState == ESequenceState.SlidingOut;
        // Admire counts as long only when drawn for the slide out. If StartDancing is drawn there,
        // the later draws for Exposed and SlidingIn are skipped; an Admire drawn while exposed
        // still gives way to a slide-in animation.
        if (admiresFromStart || trigger is EAnimTrigger.StartThinking or EAnimTrigger.StartDancing)
            m_PlayNewAnimationAsStateChanges = false;
    }
}
