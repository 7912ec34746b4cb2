using System.Numerics;

namespace Pobbles.Game;

/// <summary>Badges that circle a tower, one for each upgrade bought for the next battle, with a star for each tier.</summary>
public sealed class DefenceTowerLvUpIndicator : Component
{
    const float RADIANS_PER_SECOND = .9f;

    /// <summary>In the order of <see cref="TowerTier.All"/>. A badge's level is its number of stars.</summary>
    Model[] m_Badges;

    GameEntity_DefenseTower? Tower { get; set; }

    public void init(GameEntity_DefenseTower a_Tower)
    {
        Tower = a_Tower;
        show();
    }

    /// <summary>The tiers are the local player's, so a visited island shows none.</summary>
    public void show()
    {
        bool isOwn = ServerSaveDataManager.IsInLocalPlayerInstance || InvasionManager.IsDoingInvasion;
        if (Tower == null || !isOwn || Tower.IsDestroyedOrRepairing())
        {
            hide();
            return;
        }
        foreach ((Model badge, TowerTier kind) in m_Badges.Zip(TowerTier.All))
        {
            int tier = kind.Get(Tower.TowerID);
            badge.Level = Math.Max(1, tier);
            badge.Owner.SetActive(tier > 0);
        }
        // The tower itself gains flags with its first upgrade and gold with its second.
        if (Tower.Model is { } model && model.Name == Tower.Data.m_Prefab)
            model.Level = 1 + Math.Min(2, TowerTier.All.Sum(a_Kind => a_Kind.Get(Tower.TowerID)));
    }

    public void hide()
    {
        foreach (Model badge in m_Badges)
            badge.Owner.SetActive(false);
    }

    protected override void OnFrame()
    {
        if (!Array.Exists(m_Badges, a_Badge => a_Badge.Owner.ActiveSelf))
            return;
        float angle = (float)(Clock.Now * RADIANS_PER_SECOND % Math.Tau);
        Owner.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);
    }
}
