/*
 * Pairs a guide's animation triggers with voice sounds, and leaves the two concrete guides to
 * differ by type alone.
 */
namespace Pobbles.Game;

/// <summary>Animates a guide character, who sleeps, wakes and thinks.</summary>
[Requires(typeof(Animator))]
public abstract class Animator_Guide : Animator_MovingAgent
{
    /// <summary>
    /// Triggers the guide's own animator alone, without a reset and without the accessories.
    /// </summary>
    public void Animate_Idle() => Animator?.Trigger("IdleTrigger");

    public void Animate_GoToSleep() => Play(EAnimTrigger.Sleep, ESFX.NPC_ProfessorZuv_GoToSleep);

    public void Animate_WakeUp() => Play(EAnimTrigger.Wake, ESFX.NPC_ProfessorZuv_WakeUp);

    public void Animate_StartThinking() => Play(EAnimTrigger.StartThinking, ESFX.NPC_ProfessorZuv_Thinking);

    public void Animate_StopThinking() => PlayAnimationTrigger(EAnimTrigger.StopThinking);

    void Play(EAnimTrigger a_Trigger, ESFX a_Sound)
    {
        PlayAnimationTrigger(a_Trigger);
        // Goes straight to the AudioManager, so neither the limit of one sound per animation nor
        // the sound whitelist applies.
        AudioManager.Instance?.PlayWorldSound(a_Sound, true);
    }
}

public sealed class Animator_ProfessorZuv : Animator_Guide;

public sealed class Animator_Sphynx : Animator_Guide;
