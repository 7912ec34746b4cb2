using System.Numerics;

namespace Pobbles.Game;

public sealed partial class Guidance
{
    const float BUILD_SNAP_DISTANCE = 8;
    const string BUILD_CAPTION = "You can construct buildings by dragging and dropping the building button onto the game world.";

    /// <summary>
    /// Opens the build menu at a building type, makes it affordable, and has the child drag it onto the island once. Call it
    /// again for another try.
    /// </summary>
    /// <param name="a_Missed">Runs after a drop where the building does not fit.</param>
    /// <param name="a_Otherwise">Runs if the building cannot be built at all, for example because it already stands.</param>
    public void DragBuilding(string a_TypeID, Action a_Placed, Action a_Missed, Action? a_Otherwise = null)
    {
        EndStep();
        SingleUpgrade? firstLevel = BuildingsDatabase.Instance!.GetData(a_TypeID)?.GetUpgradeData(1);
        bool isAllowed =
            firstLevel?.AreWorldEventRequirementsMet() == true && !BuildingManager.Instance!.isBuildingTypeQuotaFull(a_TypeID);
        if (!isAllowed || BuildMenuManager.Instance!.GetBuildMenu(a_TypeID) is not { } menu)
        {
            GiveUp(a_TypeID, a_Otherwise);
            return;
        }
        foreach (UpgradeCost cost in firstLevel!.UpgradeCosts)
            TopUp(cost.m_CurrencyType, cost.m_CurrencyAmount);

        UIBuildingTab tab = menu.GetButtonForBuilding(a_TypeID)!;
        ShowFreeGround(BuildingsDatabase.Instance.GetData(a_TypeID)!.m_GridDimensions);
        SetInput(a_World: true, a_UI: true);
        Lock(a_Control => a_Control == tab.Button);
        LimitPicking(null);
        AllowOnlyDraggingUp(menu);
        BuildingGrid grid = BuildingGrid.Instance!;
        grid.SnapDistance = BUILD_SNAP_DISTANCE;
        m_StepUndo.Push(() => grid.SnapDistance = 0);
        Tools.TutorialText.ShowText(BUILD_CAPTION);
        m_StepUndo.Push(Tools.TutorialText.Hide);
        m_StepUndo.Push(menu.Close);

        DragBehaviour_Building.m_OnBuildingDragStartedE += OnPickedUp;
        DragBehaviour_Building.m_OnBuildingDragFinishedE += OnDropped;
        m_StepUndo.Push(StopListening);
        AtFinishOrSceneEnd(StopListening);
        menu.OpenMenuAtTab(a_TypeID, false, false, 1);
        RunDuringStep(Watch(a_TypeID, IsReachable, a_Otherwise));

        void StopListening()
        {
            DragBehaviour_Building.m_OnBuildingDragStartedE -= OnPickedUp;
            DragBehaviour_Building.m_OnBuildingDragFinishedE -= OnDropped;
        }

        // The caption would cover a building that is carried to the back of the island.
        void OnPickedUp(DragBehaviour a_Building) => Tools.TutorialText.Hide();

        void OnDropped(DragBehaviour a_Building, bool a_WasPlaced) => CompleteStep(a_WasPlaced ? a_Placed : a_Missed);

        bool IsReachable()
        {
            if (DragBehaviour.IsDragEventInProgress)
                return true;
            if (UIBuildMenu.ActiveBuildMenu != menu)
                menu.OpenMenuAtTab(a_TypeID, false, false, 1);
            KeepPointingAt(tab.HintTarget);
            Interface.Focus ??= tab.Button;
            return Interface.ControlAt(tab.Button.Owner.Rect!.ScreenCentre) == tab.Button;
        }
    }

    /// <summary>Moves the camera if there is no room near the middle of the view, as when it shows the beach after a voyage.</summary>
    static void ShowFreeGround(Coordinate_Int a_Size)
    {
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        // An earlier step may have left the camera following a creature.
        camera.StopCinematicPanEvent();
        Vector3 middle = camera.PivotCurrentPosition;
        BuildingGridNode? free = BuildingGrid.Instance!.FindFreeNode(a_Size, new(middle.X, middle.Z));
        if (free != null && Vector3.Distance(free.Position, middle) > BUILD_SNAP_DISTANCE / 2)
            camera.StartCinematicPanEvent(free.Position, camera.CurrentRotation, camera.CurrentTilt, camera.CurrentZoom);
    }

    void AllowOnlyDraggingUp(UIBuildMenu a_Menu)
    {
        bool allowedClick = a_Menu.m_AllowClick;
        Allow(false, false);
        m_StepUndo.Push(() => Allow(allowedClick, true));

        void Allow(bool a_Click, bool a_Drags)
        {
            a_Menu.m_AllowClick = a_Click;
            a_Menu.m_AllowDragDown = a_Drags;
            a_Menu.m_AllowDragLeft = a_Drags;
            a_Menu.m_AllowDragRight = a_Drags;
        }
    }
}
