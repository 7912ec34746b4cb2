/*
 * Turns animation triggers into motion and, for some of them, a sound. PlayAnimationTrigger lets
 * the base class reset and trigger the model, then looks up the sound and plays it if the creature
 * is in view. The base class limits sounds to one per animation.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Animates a creature's model and plays the sound that goes with each animation.</summary>
public sealed class Animator_Flimbo : Animator_MovingAgent
{
    public override void PlayAnimationTrigger(EAnimTrigger a_Trigger)
    {
        base.PlayAnimationTrigger(a_Trigger);
        // The sound must come after the base call, which runs Animation_ResetFields and so clears
        // the flag that would silence a second sound.
        ESFX sound = SoundOf(a_Trigger);
        if (sound != ESFX.Invalid && IsInView())
            PlayWorldSound(sound);
    }

    public override void Animation_ResetFields()
    {
        base.Animation_ResetFields();
        ReturnToAutomaticMotion();
    }

    static ESFX SoundOf(EAnimTrigger a_Trigger) =>
        a_Trigger switch
        {
            EAnimTrigger.Admire or EAnimTrigger.StartThinking or EAnimTrigger.LevelUpIntro => ESFX.Flimbo_Think,
            EAnimTrigger.Wave or EAnimTrigger.Loved or EAnimTrigger.StartDancing or EAnimTrigger.Cheer => ESFX.Flimbo_Idle,
            EAnimTrigger.StartHanging or EAnimTrigger.Startle or EAnimTrigger.Ticklish => ESFX.Flimbo_Grab,
            EAnimTrigger.LevelUpOutro => ESFX.Flimbo_LevelUp,
            EAnimTrigger.AnswerIncorrect => ESFX.Flimbo_Disappoint,
            EAnimTrigger.Fall => ESFX.Flimbo_Drop,
            _ => ESFX.Invalid,
        };

    /// <summary>Creatures on the island stay silent while they are off screen or behind a popup.</summary>
    bool IsInView()
    {
        // A creature without a NavigationAgent above it counts as in view, as does any creature
        // when there is no main camera.
        if (Owner.Above<NavigationAgent>() == null || Camera.Main is not { } camera)
            return true;
        if (UIManager.Instance is { StackOccupied: true })
            return false;
        Vector2 pixel = camera.WorldToScreen(Owner.Position).AsVector2();
        // Clamping changes a pixel that lies outside the screen: an x of -5 becomes 0, so the two
        // differ. Pixels on the edge count as visible.
        return pixel == Vector2.Clamp(pixel, Vector2.Zero, Camera.Screen);
    }
}
