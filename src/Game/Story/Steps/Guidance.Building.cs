namespace Pobbles.Game;

public sealed partial class Guidance
{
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
        UIBuildMenu.ShowFreeGround(a_TypeID);
        SetInput(a_World: true, a_UI: true);
        Lock(a_Control => a_Control == tab.Button);
        LimitPicking(null);
        AllowOnlyDraggingUp(menu);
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
