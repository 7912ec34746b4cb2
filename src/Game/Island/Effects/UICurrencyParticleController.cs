/*
 * Serves as a template: Clone copies the whole object, ties the copy to a target, and the copy
 * then realigns itself every frame while that target is alive.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Keeps the particle systems on and below its object on a moving target.</summary>
[Requires(typeof(ParticleController))]
public sealed class UICurrencyParticleController : Component
{
    TransformFollowTarget? m_FollowTarget;

    [Authored]
    Vector3 m_Offset;

    public void Play() => Get<ParticleController>()!.Play();

    public void Stop() => Get<ParticleController>()!.Stop();

    public UICurrencyParticleController Clone(TransformFollowTarget? a_FollowTarget, Vector3 a_Offset, bool a_PlayOnSpawn)
    {
        UICurrencyParticleController clone = Owner.Copy().Get<UICurrencyParticleController>()!;
        clone.m_FollowTarget = a_FollowTarget;
        clone.m_Offset = a_Offset;
        // Placed before playing, so that the first particles don't appear where the template
        // stands.
        clone.UpdateFromFollowTransform();
        if (a_PlayOnSpawn)
            clone.Play();
        return clone;
    }

    public void UpdateFromFollowTransform()
    {
        if (!m_FollowTarget.IsAlive())
            return;
        m_FollowTarget.UpdateWorldPositionScaleRotation(Owner);
        // Added only when the target has just reset the position; otherwise the offset would pile
        // up frame by frame.
        if (m_FollowTarget.InheritPosition)
            Owner.Position += m_Offset;
    }

    protected override void OnFrame() => UpdateFromFollowTransform();
}
