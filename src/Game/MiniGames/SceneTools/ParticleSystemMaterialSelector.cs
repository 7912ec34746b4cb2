namespace Pobbles.Game;

/// <summary>Chooses what the particles of its object's effect look like.</summary>
[Requires(typeof(Particles))]
public sealed class ParticleSystemMaterialSelector : Component
{
    /// <summary>Model names.</summary>
    [Authored]
    string[] m_MaterialPool = [];

    [Authored]
    bool m_SelectRandomMaterialOnStart,
        m_SelectRandomMaterialOnEnable;

    /// <summary>Does nothing if the pool has no such entry.</summary>
    public void SelectMaterialAtIndex(int a_Index)
    {
        if (m_MaterialPool.ElementAtOrDefault(a_Index) is { Length: > 0 } model)
            Get<Particles>()!.Replacement = model;
    }

    public void SelectRandomMaterial()
    {
        if (m_MaterialPool.Length > 0)
            SelectMaterialAtIndex(Chance.Below(m_MaterialPool.Length));
    }

    protected override void OnEnabled()
    {
        if (m_SelectRandomMaterialOnEnable)
            SelectRandomMaterial();
    }

    protected override void OnFirstFrame()
    {
        if (m_SelectRandomMaterialOnStart)
            SelectRandomMaterial();
    }
}
