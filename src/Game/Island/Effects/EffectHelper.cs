namespace Pobbles.Game;

/// <summary>Restarts or stops all motion players and particle systems on and below its object.</summary>
public sealed class EffectHelper : Component
{
    public void PlayEffects()
    {
        foreach (MotionPlayer animation in Owner.AllBelow<MotionPlayer>())
            animation.Play();
        foreach (Particles system in Owner.AllBelow<Particles>())
            system.Play();
    }

    public void StopEffects()
    {
        foreach (MotionPlayer animation in Owner.AllBelow<MotionPlayer>())
            animation.Stop();
        foreach (Particles system in Owner.AllBelow<Particles>())
            system.Stop();
    }
}
