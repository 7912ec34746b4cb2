using System.Numerics;

namespace Pobbles.Game;

/// <summary>An army general of the Dynasty Age. It walks to the tower that it is sent to, and waits there for the player's tap.</summary>
public sealed class GameEntity_FlimboDynastyGeneral : GameEntity_Mobile
{
    public NavigationAgent NavMeshAgent => Get<NavigationAgent>()!;
    public AIManager_DynastyGeneralFlimbo AIManager => Get<AIManager_DynastyGeneralFlimbo>()!;

    /// <summary>Null while the general has no orders.</summary>
    public GameEntity_DynastyIslandTower? TargetTower
    {
        get => field.OrNone();
        set
        {
            field = value;
            IsReadyToCapture = false;
            AIManager.ActionStack_Clear();
            AIManager.CurrentAction_Clear();
        }
    }

    /// <summary>Whether the general waits for the player to confirm the capture.</summary>
    public bool IsReadyToCapture { get; private set; }

    protected override void OnCreated() => RegisterOnClickCallback(OnClicked);

    void OnClicked(Component? a_Source)
    {
        if (IsReadyToCapture)
            ConfirmCapture();
        else
            UIPopup_DynastyGeneralFlimboInfo.Instance!.Open(this);
    }

    /// <summary>Only the island's owner can confirm a capture.</summary>
    public void ReadyForConfirmCapture()
    {
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        IsReadyToCapture = true;
        DisplayCaptureAlertBubble();
        DynastyIslandTowerManager.Instance!.TowerReadyForConfirmCapture(TargetTower!);
    }

    public void DisplayCaptureAlertBubble() =>
        AlertBubble = UIIconManager.Instance!.SpawnBubble(
            UIIconType.eExclamationMark_Yellow,
            Owner,
            new Vector3(0, 2.8f, 0),
            -1,
            ConfirmCapture,
            1,
            true
        );

    public void ConfirmCapture() => DynastyIslandTowerManager.Instance!.CaptureTower(TargetTower!);
}
