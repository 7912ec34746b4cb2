namespace Pobbles.Game;

/// <summary>The Great Wall is dragged like any building, but stays at its fixed place and occupies no nodes.</summary>
public sealed class DragBehaviour_GreatWall : DragBehaviour_Building
{
    public override void OnEvent_StartDrag(Component a_Source)
    {
        Owner.Position = GreatWallHelper.Position;
        BeginDrag();
        Log.Info("Begin great wall drag");
    }

    public override void OnEvent_ProcessDrag(Component a_Source) => Owner.Position = GreatWallHelper.Position;

    public override void OnEvent_EndDrag(Component a_Source)
    {
        bool wasReleased = a_Source is PickManager { WasDragCancelled: false };
        if (!IsNew)
            Building.Resume();
        else if (wasReleased && MayBeBuilt)
            Building.FirstBuildInitialise();
        else
            Discard();
        FinishDrag(wasReleased && !IsNew);
        Log.Info("End great wall drag");
    }
}
