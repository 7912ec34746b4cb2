using System.Numerics;

namespace Pobbles.Game;

/// <summary>Only tells jokes. Its worth is its health: enemies waste their time on it.</summary>
public sealed class InvasionTowerJolly : InvasionTower
{
    protected override void DoAttack(InvasionEnemy a_Target)
    {
        Particles.Once("JokeConfetti", Muzzle);
        PlayAttackSound();
    }
}

/// <summary>Raises the health of the targets around it, its own included, for as long as it stands.</summary>
public sealed class InvasionTowerSpecky : InvasionTower
{
    const float RANGE_TOLERANCE = .5f;

    List<InvasionTarget> m_BuffTargets = [];

    public override void Init(DBData_InvasionTower a_DbData)
    {
        base.Init(a_DbData);
        Templates.Make("SpeckyAura", Owner).Get<WorldRing>()!.Radius = Range;
        Owner.Above<Hitpoints>()!.Event_OnDeath += RemoveBuffs;
        // The targets that come after this one do not exist yet.
        Delay.Frames(1, AddBuffs, this);
    }

    protected override void DoAttack(InvasionEnemy a_Target) =>
        Particles.Once("ShieldSparkle", Owner.Position + Vector3.UnitY * 4);

    void AddBuffs()
    {
        m_BuffTargets = Battle.GetAllBuildingsWithinRange(Owner.Position, Range + RANGE_TOLERANCE);
        foreach (InvasionTarget target in m_BuffTargets)
            target.AddSpeckyBuff("SpeckyBuff", Attribute("healthBonus") / 100);
        PlayAttackSound();
    }

    void RemoveBuffs()
    {
        foreach (InvasionTarget target in m_BuffTargets)
            target.RemoveSpeckyBuff();
    }
}
