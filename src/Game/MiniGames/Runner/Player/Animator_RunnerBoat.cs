using System.Numerics;

namespace Pobbles.Game;

/// <summary>Animates the runner's model. It faces the child before and after a run, and the road during it.</summary>
public sealed class Animator_RunnerBoat : AnimatorBase
{
    const float HALF_TURNS_PER_SECOND = 5,
        DASH_PACE = 1.5f;

    /// <summary>0 faces the road, 1 the camera.</summary>
    float m_Facing = 1;

    Animator Animator => Get<Animator>()!;

    public void PlayAnimationTrigger(EAnimTrigger a_Trigger) => Animator.Trigger($"{a_Trigger}");

    public void Greet() => Animator.Trigger("Greet");

    public void Run() => Animator.Trigger("Running");

    public void Tumble() => Animator.Trigger("Tumble");

    public void ShowGlow(bool a_Glows) => Get<Model>()!.Tint(Colour.White, a_Glows ? .75f : 0);

    // The motions' only events are footsteps, named after their sounds.
    protected override void OnFirstFrame() => Animator.Reached += RunnerSoundManager.Play;

    protected override void OnFrame()
    {
        PlayerController player = PlayerController.Instance!;
        bool dashes = player.SprintEnabled && !player.IsJumping && !player.IsSliding;
        float pace = dashes ? DASH_PACE : 1;
        Animator.Speed = player.GamePaused ? 0 : pace;

        int turn = player.GameStarted && !player.IsDead ? -1 : 1;
        m_Facing = Math.Clamp(m_Facing + turn * HALF_TURNS_PER_SECOND * Clock.Delta, 0, 1);
        Owner.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, m_Facing * MathF.PI);
    }
}
