namespace Pobbles.Game;

/// <summary>The building at which the player trades tickets for surprise boxes.</summary>
public sealed class GameEntity_BuildingHappinessMachine : GameEntity_Building
{
    protected override void OnClicked(Component? a_Source)
    {
        bool needsAttention = UpgradeComponent.IsUpgradeComplete || IsDestroyedOrRepairing() || HasOnClickOverride;
        if (needsAttention || !IsOnOwnIsland || FlimboManager.Instance!.ActiveFlimbos.Count == 0)
            base.OnClicked(a_Source);
        else
            UIPopup_HappinessMachine.Instance!.Open(this);
    }
}
