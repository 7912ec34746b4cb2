namespace Pobbles.Game;

/// <summary>Shows a building and its running timer, and offers to upgrade, repair, sell or finish it.</summary>
public sealed partial class UIPopup_BuildingInfo : UIPopup<UIPopup_BuildingInfo>
{
    GameEntity_Building? m_Activator;

    /// <summary>Raised once, when the popup closes.</summary>
    public event Action? m_Event_OnClose;

    static CurrencyManager Purse => CurrencyManager.LocalPlayerInstance!;
    static string EraCurrencyID => SceneEraHelper.CurrentEra.Currency();

    /// <summary>Does nothing: there is nothing to show without a building.</summary>
    public override void Open() { }

    public void Open(GameEntity_Building a_Building)
    {
        m_Event_OnClose = null;
        m_Activator = a_Building;
        if (m_UIGroup.IsClosing)
            m_UIGroup.CloseNow();
        Refresh();
        m_UIGroup.Open();
        Log.Info("opening building info");
    }

    public override void Close()
    {
        m_Activator = null;
        if (!m_UIGroup.Close())
            m_UIGroup.CloseNow();
        Guard.RaiseOnce(ref m_Event_OnClose);
    }

    // Timers run and balances change while the popup is open.
    protected override void OnFrame()
    {
        if (m_Activator != null)
            Refresh();
    }

    public void UpgradeButtonClicked()
    {
        GameEntity_Building? building = m_Activator;
        Close();
        if (building == null || !ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        building.StartNextLevel();
        if (BuildingManager.Instance!.GetCollaborationData(building.EntityUniqueID) != null)
            building.OpenCollaboration();
    }

    public void SellButtonClicked()
    {
        if (m_Activator is not { } building || !ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        if (building.UpgradeComponent.GetCurrentUpgrade()?.m_BuildingName is not { } name)
            return;
        UIPopup_GenericPopup.Instance!.Show2ButtonPopup(
            $"Sell {name}",
            $"Are you sure you want to sell this {name} for {CurrencyTypeDataManager.Describe(building.CalculateRepurchasePrice(), EraCurrencyID)}?",
            "YES",
            "NO",
            () =>
            {
                Close();
                building.SellBuilding();
            }
        );
    }

    public void RepairButtonClicked()
    {
        GameEntity_Building? building = m_Activator;
        Close();
        building?.OnEvent_BeginRepairBuilding(true);
    }

    /// <summary>Does what a tap on the building would do now that its timer has ended.</summary>
    void DoneButtonClicked()
    {
        GameEntity_Building? building = m_Activator;
        Close();
        building?.OnEvent_Click(null);
    }
}
