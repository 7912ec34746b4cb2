namespace Pobbles.Game;

/// <summary>Spawns the shared effects. The caller plays the result at once; it destroys itself when it has finished.</summary>
public static class ParticleFactory
{
    /// <param name="a_Effect">The name of an effect in assets/Effects.</param>
    public static ParticleController SpawnParticleSystem(string a_Effect, SceneObject? a_Parent)
    {
        SceneObject owner = new(a_Effect, a_Parent);
        // An effect on a creature in a popup must be seen by that popup's camera.
        owner.Layer = a_Parent?.Layer ?? owner.Layer;
        owner.Add<Particles>().Effect = a_Effect;
        ParticleController controller = owner.Add<ParticleController>();
        controller.AutoDestroyWhenFinished = true;
        return controller;
    }

    public static ParticleController SpawnParticles_FlimboLoved(SceneObject? a_Parent) =>
        SpawnParticleSystem("FlimboLoved", a_Parent);

    public static ParticleController SpawnParticles_FlimboSlapped(SceneObject? a_Parent) =>
        SpawnParticleSystem("FlimboSlapped", a_Parent);

    public static ParticleController SpawnParticles_FlimboPreLevelUp(SceneObject? a_Parent) =>
        SpawnParticleSystem("FlimboPreLevelUp", a_Parent);

    public static ParticleController SpawnParticles_FlimboPostLevelUp(SceneObject? a_Parent) =>
        SpawnParticleSystem("FlimboPostLevelUp", a_Parent);

    public static ParticleController SpawnParticles_FlimboGainXP(SceneObject? a_Parent) =>
        SpawnParticleSystem("FlimboGainXP", a_Parent);

    public static ParticleController SpawnParticles_CollectGold(SceneObject? a_Parent) =>
        SpawnParticleSystem("CollectGold", a_Parent);

    public static ParticleController SpawnParticles_CollectWisdom(SceneObject? a_Parent) =>
        SpawnParticleSystem("CollectWisdom", a_Parent);

    public static ParticleController SpawnParticles_CollectXP(SceneObject? a_Parent) =>
        SpawnParticleSystem("CollectXp", a_Parent);

    public static ParticleController SpawnParticles_SmokePuffDisappear(SceneObject? a_Parent) =>
        SpawnParticleSystem("SmokePuffDisappear", a_Parent);

    public static ParticleController SpawnParticles_SmokeRingPuffs(SceneObject? a_Parent) =>
        SpawnParticleSystem("SmokeRingPuffs", a_Parent);
}
