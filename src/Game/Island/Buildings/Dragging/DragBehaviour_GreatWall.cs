namespace Pobbles.Game;

/// <summary>
/// The Great Wall is dragged like any building, but stays at its fixed place and occupies no nodes. The camera shows that place
/// during the drag. Released where the build menu was, a new wall is discarded.
/// </summary>
public sealed class DragBehaviour_GreatWall : DragBehaviour_Building
{
    public override void OnEvent_StartDrag(Component a_Source)
    {
        Owner.Position = GreatWallHelper.Position;
        BeginDrag();
        if (IsNew)
        {
            CameraView view = CameraView.Whole(Building.IconOffset.Y, Building.Data.m_GridDimensions.x);
            SceneInputManager.Instance!.CameraController!.StartCinematicPanEvent(
                Owner.Position,
                view.Rotation,
                view.Tilt,
                view.Zoom
            );
        }
        Log.Info("Begin great wall drag");
    }

    public override void OnEvent_ProcessDrag(Component a_Source) => Owner.Position = GreatWallHelper.Position;

    public override void OnEvent_EndDrag(Component a_Source)
    {
        bool wasReleased = a_Source is PickManager { WasDragCancelled: false };
        bool isPutBack = a_Source is PickManager picker && UIBuildMenu.IsPlaceOfSheet(picker.InputPosition);
        if (!IsNew)
            Building.Resume();
        else if (wasReleased && !isPutBack && MayBeBuilt)
            Building.FirstBuildInitialise();
        else
            Discard();
        FinishDrag(wasReleased && !IsNew);
        Log.Info("End great wall drag");
    }
}
