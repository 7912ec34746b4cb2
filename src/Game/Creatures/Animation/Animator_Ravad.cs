/*
 * Offers one method per reaction of the creature, most of which go through Play: it resets the
 * previous animation, sets a trigger and asks for a sound. PlayWorldSound then drops most of these
 * requests by chance, and several reactions share a trigger or a sound.
 */
namespace Pobbles.Game;

/// <summary>Animates a boost creature. It is quiet most of the time, and always in study mode.</summary>
public sealed class Animator_Ravad : Animator_MovingAgent
{
    const float SOUND_CHANCE = .1f;

    public override void PlayWorldSound(ESFX a_Sound)
    {
        // Study mode is tested first, so no chance is drawn there. A dropped request never reaches
        // the base class and does not use up the animation's one sound.
        if (GameManager.Instance is not { IsStudyModeEnabled: true } && Chance.Share() <= SOUND_CHANCE)
            base.PlayWorldSound(a_Sound);
    }

    public override void Animation_ResetFields()
    {
        base.Animation_ResetFields();
        ReturnToAutomaticMotion();
    }

    public void Animate_GreetBuilding() => Play("AdmireTrigger", ESFX.Flimbo_Think);

    public void Animate_Think() => Play("ThinkingTrigger", ESFX.Flimbo_Think);

    public void Animate_GetGrabbed() => Play("PickupTrigger", ESFX.Flimbo_Grab);

    public void Animate_Admire() => Play("AdmireTrigger", ESFX.Flimbo_Think);

    public void Animate_Dance() => Play("DanceTrigger", ESFX.Flimbo_Idle);

    public void Animate_Cheer() => Play("AdmireTrigger", ESFX.Flimbo_LevelUp);

    public void Animate_CheerJumpOnly() => Animate_Cheer();

    /// <summary>
    /// With no trigger, only the reset acts on the model, which returns it to automatic motion.
    /// </summary>
    public void Animate_ReturnToGround() => Play(null, ESFX.Flimbo_Drop);

    public void Animate_Startle() => Play("StartleTrigger", ESFX.Flimbo_Grab);

    public void Animate_StartleHideOnly() => Animate_Startle();

    public void Animate_Wave() => PlayAnimationTrigger(EAnimTrigger.Wave);

    public void Animate_Idle()
    {
        Animation_ResetFields();
        Animate_UpdateMovementSpeed(0);
    }

    void Play(string? a_Trigger, ESFX a_Sound)
    {
        // Must come before the sound, because it clears the flag that allows one sound per
        // animation.
        Animation_ResetFields();
        if (a_Trigger != null)
            Animator?.Trigger(a_Trigger);
        PlayWorldSound(a_Sound);
    }
}
