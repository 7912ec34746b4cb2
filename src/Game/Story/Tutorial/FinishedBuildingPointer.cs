namespace Pobbles.Game;

/// <summary>Points once at the building on its object, when its construction has ended and the child is not busy.</summary>
public sealed class FinishedBuildingPointer : Component
{
    static bool IsPlayerBusy =>
        ProgressionPointManager.Instance!.IsAnyProgressionPointActive()
        || UIManager.Instance!.StackOccupied
        || DragBehaviour.IsDragEventInProgress;

    protected override void OnFrame()
    {
        GameEntity_Building building = Get<GameEntity_Building>()!;
        if (!building.UpgradeComponent.IsUpgrading)
            Enabled = false;
        if (!building.UpgradeComponent.IsUpgradeComplete || IsPlayerBusy)
            return;
        Enabled = false;
        building.HintTarget!.ActivatePointer(1);
        TutorialManager.Instance!.HighlightGameEntityAndAddClickCallback(building, HintTarget.ClearActivePointer);
    }
}
