namespace Pobbles.Game;

/// <summary>
/// The child builds Zippy's tower, borrows one from the default friend and starts the first battle. A step that cannot be reached
/// is done for the child, so that the battle has its towers.
/// </summary>
public sealed class Dialogue_Invasion_InvasionTutorialPart1 : InvasionTutorialDialogue
{
    const string MESSAGE_TOWER_PLACED = "ZippyTowerBuildSuccess";
    const string MESSAGE_TOWER_MISSED = "ZippyTowerBuildFailed";
    const string MESSAGE_TOWER_FINISHED = "ZippyTowerConstructionComplete";
    const string MESSAGE_SPOT_SHOWN = "CamPanFinished_FriendTower";
    const string MESSAGE_FRIEND_TOWER_BUILT = "FriendTowerConstructionComplete";

    const string OWN_TOWER = "TowerZippy";
    const string FRIEND_TOWER = "TowerBlossom";
    const string FRIEND = Constants.FRIENDS_LIST_DEFAULT_FRIEND_USERNAME;
    const int FRIEND_TOWER_LOCATION_INDEX = 1;

    static string TowerTypeID => InvasionManager.GenerateBuildingIDFromTowerID(OWN_TOWER);
    static GameEntity_Building? Tower => BuildingManager.Instance!.GetAllBuildingsOfType(TowerTypeID).FirstOrDefault();
    static GameEntity_FriendTowerLocation Spot => InvasionManager.Instance!.FriendTowerLocations[FRIEND_TOWER_LOCATION_INDEX];

    protected override void OnDialogueStarted()
    {
        base.OnDialogueStarted();
        InvasionManager.UnlockTower(GUIDE);
    }

    /// <summary>A tower that stands stays unlocked, even in an era in which Zippy has not arrived yet.</summary>
    protected override void OnDialogueFinished()
    {
        UIPopup_BuildingUnlocked.Instance!.RemoveFromQueue(TowerTypeID);
        if (Tower == null)
            GameEventManager.LocalPlayerInstance!.DeleteGameEvent(InvasionManager.TowerUnlockEvent(OWN_TOWER));
    }

    public void PromptPlayerToBuildZippyTower()
    {
        string[] buttons = ["UIElement.BuildMenuButton", "UIElement.BuildMenu.Standard.Defence"];
        if (Tower != null)
            Send(MESSAGE_TOWER_PLACED);
        else
            Guidance.PressButtons(buttons, ReOpenDefenceBuildMenu, ReOpenDefenceBuildMenu);
    }

    public void ReOpenDefenceBuildMenu() =>
        Guidance.DragBuilding(
            TowerTypeID,
            () => Send(MESSAGE_TOWER_PLACED),
            () => Send(MESSAGE_TOWER_MISSED),
            () => Send(MESSAGE_TOWER_FINISHED)
        );

    public void PromptUserToTapOnTowerToCompleteConstruction()
    {
        if (Tower is not { UpgradeComponent.WaitTimer: { } construction } tower)
        {
            Send(MESSAGE_TOWER_FINISHED);
            return;
        }
        // The tower notices the end of its timer in the next frame. The tap then confirms the construction.
        construction.EndTime = construction.StartTime;
        Guidance.After(.1f, () => Guidance.TapEntity(tower, CameraView.Building, OnTapped, OnTapped));

        void OnTapped()
        {
            tower.UpgradeComponent.ConfirmUpgrade();
            Send(MESSAGE_TOWER_FINISHED);
        }
    }

    public void MoveCameraToFriendTowerLocation()
    {
        InvasionManager.Instance!.SetFriendTowerLocationVisibility(true);
        Guidance.PanTo(Spot.Owner, CameraView.Building, () => Send(MESSAGE_SPOT_SHOWN));
    }

    public void PromptPlayerToBuildFriendTower()
    {
        string[] friendChoice =
        [
            UIInvasionFriendSection.HintIDOf(FRIEND_TOWER_LOCATION_INDEX),
            UIInvasionFriendListItem.HintIDOf(FRIEND),
        ];
        Guidance.TapEntity(
            Spot,
            null,
            () => Guidance.PressButtons(friendChoice, ChooseTower, BuildFriendTower),
            BuildFriendTower
        );

        void ChooseTower() =>
            Guidance.PressButton(UIPopup_InvasionTowerInfo.LendHintIDOf(FRIEND_TOWER), BuildFriendTower, true, BuildFriendTower);
    }

    void BuildFriendTower()
    {
        InvasionManager.Instance!.BuildFriendTower(FRIEND_TOWER, FRIEND, Spot);
        UIPopup_InvasionTowerInfo.Instance!.Close();
        Send(MESSAGE_FRIEND_TOWER_BUILT);
    }

    /// <summary>The battle's scene replaces this dialogue, which therefore does not finish.</summary>
    public void StartInvasion()
    {
        if (InvasionManager.Instance!.LoadInvasion(InvasionType.Tutorial))
            clearDialogBox();
        else
            FinishDialogue();
    }
}
