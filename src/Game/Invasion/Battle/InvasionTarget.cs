using System.Numerics;

namespace Pobbles.Game;

/// <summary>Makes a building or a friend's tower something that enemies attack, for the length of a battle.</summary>
[Requires(typeof(Hitpoints))]
public sealed class InvasionTarget : Component
{
    /// <summary>The width and depth of a friend's tower, which has no footprint.</summary>
    const float FRIEND_TOWER_SIZE = 3;

    Vector3 m_HalfSize;
    int m_BuffCount;
    SceneObject? m_SpeckyBuff;
    float m_SpeckyBuffMultiplier;
    int m_MaxHPBeforeSpeckyBuff;

    public event Action<InvasionTarget>? Event_OnDeath;

    public Hitpoints HitPoints => field ??= Get<Hitpoints>()!;
    public bool IsStanding => this.IsAlive() && !HitPoints.IsDead;

    /// <summary>What the target adds to the budget from which enemies are bought.</summary>
    public int InvasionPoints { get; private set; }

    /// <summary>Null if the target is no tower, or one that is not finished.</summary>
    public InvasionTower? Tower { get; set; }

    public void Init(int a_Health, int a_InvasionPointsContribution)
    {
        InvasionPoints = a_InvasionPointsContribution;
        HitPoints.SetMaxHealth(a_Health, true);
        Vector2 size = Get<BuildingFootprint>()?.Size ?? new(FRIEND_TOWER_SIZE);
        m_HalfSize = new(size.X / 2, 0, size.Y / 2);
        if (Owner.Below<Model>() is { } model)
            HitPoints.BarHeight = model.Bounds.High.Y - Owner.Position.Y + .5f;
    }

    /// <summary>The point of the ground under the target that is nearest to a position.</summary>
    public Vector3 NearestPointTo(Vector3 a_Position) =>
        Vector3.Clamp(a_Position, Owner.Position - m_HalfSize, Owner.Position + m_HalfSize);

    /// <summary>Only the first buff raises the health; further ones are counted.</summary>
    public void AddSpeckyBuff(string a_BuffTemplate, float a_HPMultiplier)
    {
        if (m_BuffCount++ > 0)
            return;
        m_SpeckyBuff ??= Templates.Make(a_BuffTemplate, Owner);
        m_SpeckyBuff.LocalPosition = Vector3.UnitY * (HitPoints.BarHeight + .6f);
        m_SpeckyBuff.SetActive(true);
        m_SpeckyBuffMultiplier = a_HPMultiplier;
        m_MaxHPBeforeSpeckyBuff = HitPoints.MaxHealth;
        HitPoints.SetMaxHealth(HitPoints.MaxHealth + (int)MathF.Round(HitPoints.MaxHealth * a_HPMultiplier), true);
    }

    public void RemoveSpeckyBuff()
    {
        if (m_BuffCount <= 0 || --m_BuffCount > 0)
            return;
        // Only damage announces a death, so at 0 the building would stand without being a target or counting as lost.
        int health = Math.Max(1, (int)MathF.Round((1 - m_SpeckyBuffMultiplier) * HitPoints.CurrentHealth));
        HitPoints.SetMaxHealth(m_MaxHPBeforeSpeckyBuff, false);
        HitPoints.SetCurrentHealth(health);
        m_SpeckyBuff!.SetActive(false);
    }

    protected override void OnCreated()
    {
        HitPoints.Event_OnDeath += Collapse;
        Owner.GetOrAdd<ColorFlashOnDamaged>();
    }

    void Collapse()
    {
        m_BuffCount = 0;
        m_SpeckyBuff?.SetActive(false);
        Get<GameEntity_Building>()?.InstantiateRubble();
        Owner.Below<DefenceTowerLvUpIndicator>()?.hide();
        // Enemies climb over rubble, so that it does not wall in the buildings behind it.
        Get<NavigationObstacle>()?.Enabled = false;
        if (Get<GameEntity_FriendTowerLocation>() is { } spot)
        {
            spot.DeleteTower();
            spot.InstantiateRubble();
        }
        Event_OnDeath.Raise(this);
    }
}
