/*
 * Drives an animal's motions through the Animator below its object, and shows or hides the animal
 * by switching its model, collider and falling body together: Hide does so at once, Show only
 * after a delay.
 */
namespace Pobbles.Game;

/// <summary>Animates an animal that runs, jumps and swerves, and that can vanish in a puff.</summary>
public sealed class AnimalController : Component
{
    const float RUN_SPEED = 1.7f;
    const float APPEAR_SECONDS = .5f;

    Particles? m_DisappearEffect,
        m_AppearEffect;

    Animator? Animator => Owner.Below<Animator>();

    protected override void OnFirstFrame()
    {
        Animator?.SetTruth("IsDashing", true);
        Animator?.Speed = RUN_SPEED;
    }

    public void Jump() => Animator?.Trigger("Jump");

    public void JumpEnding() => Animator?.Release();

    public void StrafeLeft() => Animator?.Trigger("MoveLeft");

    public void StrafeRight() => Animator?.Trigger("MoveRight");

    public void Hide()
    {
        SetPresent(false);
        m_DisappearEffect?.Play();
    }

    public void Show()
    {
        m_AppearEffect?.Play();
        // The effect starts first and the animal appears half a second later, through SetPresent.
        EnableAfterSeconds(APPEAR_SECONDS);
    }

    public void EnableAfterSeconds(float a_Seconds) => Delay.Seconds(a_Seconds, () => SetPresent(true), this);

    void SetPresent(bool a_Present)
    {
        Owner.Below<Model>(true)?.Enabled = a_Present;
        Owner.Below<Collider>(true)?.Enabled = a_Present;
        // Frozen is the inverse of present, so the body is held while its collider is off.
        Owner.Below<FallingBody>(true)?.Frozen = !a_Present;
    }
}
