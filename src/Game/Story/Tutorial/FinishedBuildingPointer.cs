namespace Pobbles.Game;

/// <summary>
/// Points at the building on its object from the end of its construction until the child opens it. The pointer makes way for
/// popups, dialogues and other pointers, and comes back after them.
/// </summary>
public sealed class FinishedBuildingPointer : Component
{
    GameEntity_Building Building => Get<GameEntity_Building>()!;

    protected override void OnFrame()
    {
        if (!Building.UpgradeComponent.IsUpgrading)
        {
            StopPointing();
            TutorialManager.Instance!.UnHighlightGameEntity(Building);
            Enabled = false;
        }
        else if (!Interruption.IsWelcome(Busy.Tapping))
        {
            StopPointing();
        }
        else if (Building.UpgradeComponent.IsUpgradeComplete && HintTarget.ActiveHintTarget == null)
        {
            Building.HintTarget!.ActivatePointer(int.MaxValue);
            TutorialManager.Instance!.HighlightGameEntity(Building);
        }
    }

    void StopPointing()
    {
        if (HintTarget.ActiveHintTarget == Building.HintTarget)
            HintTarget.ClearActivePointer();
    }
}
