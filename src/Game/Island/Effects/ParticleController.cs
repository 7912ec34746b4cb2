namespace Pobbles.Game;

/// <summary>Plays and stops all particle systems on and below its object together.</summary>
public sealed class ParticleController : Component
{
    [Authored]
    bool m_AutoDestroyWhenFinished;

    public bool AutoDestroyWhenFinished
    {
        get => m_AutoDestroyWhenFinished;
        set => m_AutoDestroyWhenFinished = value;
    }

    public IEnumerable<Particles> ParticleSystems => Owner.AllBelow<Particles>(true);

    /// <summary>Most effects have one system, on this object, which is found without a search.</summary>
    public bool IsAlive => Get<Particles>() is { IsAlive: true } || ParticleSystems.Any(a_System => a_System.IsAlive);

    public void Play()
    {
        foreach (Particles system in ParticleSystems)
            system.Play();
    }

    public void Stop()
    {
        foreach (Particles system in ParticleSystems)
            system.Stop();
    }

    protected override void OnFrame()
    {
        if (m_AutoDestroyWhenFinished && !IsAlive)
            Owner.Destroy();
    }
}
