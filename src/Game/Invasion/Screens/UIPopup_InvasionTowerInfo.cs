/*
 * Shows the defence towers and one of four pages beside them: the chosen tower or a step in
 * borrowing one. The ways to open it go through OpenAt, which fills the tower buttons before a
 * page is shown. SelectTowerByID stores currentTowerID, from which the building, its timer and its
 * state are worked out afresh at each use. While the tower page is visible, OnFrame calls
 * ShowState, so the popup follows repairs and construction without being told.
 */
namespace Pobbles.Game;

/// <summary>Lists the defence towers, and offers to build, repair or upgrade the chosen one. Friends' towers are borrowed here too.</summary>
public sealed partial class UIPopup_InvasionTowerInfo : UIPopup<UIPopup_InvasionTowerInfo>
{
    public enum TowerState
    {
        /// <summary>Built and whole.</summary>
        None,
        Locked,
        NotBuilt,
        Damaged,

        /// <summary>Also shown during the construction, as is <see cref="RepairFinished"/> after it.</summary>
        Repairing,
        RepairFinished,
    }

    Grid m_TowerButtons;
    SceneObject m_InfoPanel;
    EntityOverlayCameraHelper m_Preview;
    Text m_TowerName,
        m_Description,
        m_LockedText;
    Grid m_Attributes;
    Row m_Tiers;
    Price m_RepairPrice;
    Gauge m_Progress;

    /// <summary>In the order of <see cref="TowerState"/>.</summary>
    SceneObject[] m_StateContainers;

    public string currentTowerID { get; private set; } = "";

    /// <summary>
    /// The order of the cases matters. Without a building, the unlock decides; a destroyed tower
    /// counts as damaged whatever its timer says; and a timer that has run out means finished work
    /// that still waits to be collected.
    /// </summary>
    public TowerState State =>
        Building switch
        {
            null => InvasionManager.IsTowerUnlocked(currentTowerID) ? TowerState.NotBuilt : TowerState.Locked,
            { } tower when tower.IsDestroyed() => TowerState.Damaged,
            _ when Work == null => TowerState.None,
            _ => Work.HasTimeRemaining ? TowerState.Repairing : TowerState.RepairFinished,
        };

    string BuildingTypeID => InvasionManager.GenerateBuildingIDFromTowerID(currentTowerID);

    /// <summary>
    /// Null if the tower is not built. If several of the type exist, the first one stands for them.
    /// </summary>
    GameEntity_DefenseTower? Building =>
        BuildingManager.Instance!.GetAllBuildingsOfType(BuildingTypeID).OfType<GameEntity_DefenseTower>().FirstOrDefault();

    /// <summary>The timer of the shown tower's repair or construction.</summary>
    WaitTimer? Work => Building?.RepairWaitTimer ?? Building?.UpgradeComponent.WaitTimer;

    static DBData_InvasionTower[] Towers => InvasionDatabase.Instance!.GetAllTowers();
    static CurrencyManager Purse => CurrencyManager.LocalPlayerInstance!;

    /// <summary>
    /// Starts with the first tower, so the table must hold at least one.
    /// </summary>
    public override void Open() => OpenAt(() => SelectTowerByID(Towers[0].towerID));

    public void Open(GameEntity_DefenseTower a_Tower) => OpenAt(() => SelectTowerByID(a_Tower.TowerID));

    public override void Close()
    {
        // On leaving a tower's page, its range is shown in the scene, provided that it is built.
        if (m_InfoPanel.ActiveSelf)
            Building?.ShowRange();
        if (!m_UIGroup.Close())
            m_UIGroup.CloseNow();
    }

    public void SelectTowerByID(string a_TowerID)
    {
        if (InvasionDatabase.Instance!.GetTower(a_TowerID) is not { } tower)
            return;
        // Must be set before the calls below: ShowPage marks the button by this id, and ShowState
        // finds the building through it.
        currentTowerID = a_TowerID;
        ShowPage(m_InfoPanel);
        m_TowerName.Value = tower.name;
        m_Description.Value = tower.description;
        m_LockedText.Value = $"Find <b>{InvasionManager.CreatureOf(a_TowerID)}</b> on a voyage to unlock this tower.";
        m_Preview.Initialise(UIInvasionTowerButton.ModelOf(a_TowerID));
        ShowUpgrades(tower);
        ShowState();
    }

    public void OnBuildButtonClicked()
    {
        // Bypasses Close, so the range of the tower is not shown on the way to the build menu.
        m_UIGroup.CloseNow();
        if (UIPopup_InvasionInfo.Instance!.Active)
            UIPopup_InvasionInfo.Instance.StepAside();
        BuildMenuManager.Instance!.DisplayBuildingInBuildMenu(BuildingTypeID, false);
    }

    public void OnRepairButtonClicked() => Building?.OnEvent_BeginRepairBuilding(true);

    public void OnFinishedRepairButtonClicked() => Building?.FinishCompletedWork();

    public void TowerNotFound() =>
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Tower Not Unlocked", "This tower isn't unlocked yet!", "Okay");

    protected override void OnFrame()
    {
        if (Active && m_InfoPanel.ActiveSelf)
            ShowState();
    }

    void OpenAt(Action a_ShowPage)
    {
        if (InvasionManager.IsDoingInvasion)
            return;
        m_UIGroup.Open();
        m_TowerButtons.Fill<DBData_InvasionTower, UIInvasionTowerButton>(
            Towers,
            (a_Button, a_Tower) =>
                a_Button.Init(a_Tower, !InvasionManager.IsTowerUnlocked(a_Tower.towerID), true, SelectTowerByID)
        );
        // Comes after the buttons are filled, because ShowPage goes through them to mark the
        // chosen one.
        a_ShowPage();
    }

    void ShowPage(SceneObject a_Page)
    {
        // Switches all four pages, so showing one hides the others.
        foreach (SceneObject page in (SceneObject[])[m_InfoPanel, m_FriendPanel, m_FriendsListWindow, m_PobbleSelectionWindow])
            page.SetActive(page == a_Page);
        bool showsTower = a_Page == m_InfoPanel;
        // The friends button stays chosen on all three borrowing pages, and no tower is marked
        // there.
        m_FriendsButton.Chosen = !showsTower;
        foreach (UIInvasionTowerButton button in m_TowerButtons.Rows<UIInvasionTowerButton>())
            button.Button.Chosen = showsTower && button.TowerID == currentTowerID;
    }

    void ShowState()
    {
        TowerState state = State;
        // The state's number is the index of its container, so a new TowerState member needs a
        // container at the same position.
        for (int i = 0; i < m_StateContainers.Length; i++)
            m_StateContainers[i].SetActive(i == (int)state);
        if (state == TowerState.Damaged)
        {
            Era era = SceneEraHelper.CurrentEra;
            // Damaged is returned only for an existing building, hence the Building! here;
            // likewise Repairing implies a timer, hence Work! below.
            m_RepairPrice.Show(Building!.GetRepairCost(), Purse.GetCurrency(era.Currency()));
            m_RepairPrice.Picture = era.CurrencyIcon();
        }
        else if (state == TowerState.Repairing)
        {
            m_Progress.Value = Work!.PercentComplete;
            m_Progress.Text = Work.TimeRemaining.ToCountdown();
        }
    }
}
