/*
 * Decides from the state of one obstacle which of five pages to show. Open stores the obstacle,
 * and Refresh tests its state and picks the page through ShowPage, which also sets the main
 * button's text, colour and action. While the offer or the progress page is up, OnFrame refreshes
 * it, so the popup moves on by itself when the clearing ends. OnEvent_Click runs the stored
 * action, and finishClearingNow ends the clearing for credits.
 */
namespace Pobbles.Game;

/// <summary>Offers to clear an obstacle, shows the clearing's progress, or says why it cannot be cleared yet.</summary>
public sealed class UIPopup_ObstacleInfo : UIPopup<UIPopup_ObstacleInfo>
{
    /// <summary>The pages, of which one is active.</summary>
    SceneObject m_FeatureLocked,
        m_ClearObstacle,
        m_AlreadyClearing,
        m_Blocked,
        m_ClearingComplete;
    Text m_Title,
        m_RequiredBuildingName,
        m_TimeLeft;
    ModelThumbnail m_ObstacleIcon,
        m_RequiredBuildingIcon;
    ClearingCost m_GoldCost,
        m_EnergyCost,
        m_Level;
    Gauge m_ProgressGauge;
    Price m_CompleteCost;
    Button m_InteractButton,
        m_FinishNow;
    /// <summary>
    /// Null while the popup is closed. The obstacle can be destroyed while it is shown, so Refresh
    /// and finishClearingNow read this through OrNone.
    /// </summary>
    GameEntity_Obstacle? m_Activator;

    /// <summary>What the main button does after closing the popup; null if it only closes it.</summary>
    Action? m_Event_OnClick;

    /// <summary>There is nothing to show without an obstacle.</summary>
    public override void Open() { }

    public void Open(GameEntity_Obstacle a_Obstacle)
    {
        // Must be set before Refresh, which closes the popup if it finds no obstacle.
        m_Activator = a_Obstacle;
        m_Title.Value = a_Obstacle.DBData.m_ObstacleName;
        m_ObstacleIcon.Show(a_Obstacle.Icon);
        m_UIGroup.Open();
        Refresh();
    }

    public override void Close()
    {
        m_Activator = null;
        m_Event_OnClick = null;
        if (!m_UIGroup.Close())
            m_UIGroup.CloseNow();
    }

    protected override void OnFrame()
    {
        if (m_Activator == null)
            return;
        // The timer runs, and energy regenerates, while the popup is open.
        if (m_AlreadyClearing.Active || m_ClearObstacle.Active)
            Refresh();
    }

    /// <summary>
    /// The first test that matches wins. The lock comes before the clearing's state, and a finished
    /// clearing is tested before a running one, so that it gets the button that confirms it.
    /// </summary>
    public void Refresh()
    {
        if (m_Activator.OrNone() is not { } obstacle || !ServerSaveDataManager.IsInLocalPlayerInstance)
            Close();
        else if (!ObstaclesManager.Instance!.IsObstacleClearingUnlocked())
            ShowLocked();
        else if (obstacle.IsClearEventInProgressAndComplete)
            ShowPage(m_ClearingComplete, "Hooray!", "Green", obstacle.ConfirmClearing);
        else if (obstacle.IsClearEventInProgress)
            ShowProgress(obstacle);
        else if (obstacle.IsBlockedByOtherObstacles())
            ShowPage(m_Blocked, "Okay", "Blue", null);
        else
            ShowOffer(obstacle);
    }

    public void OnEvent_Click()
    {
        // Close sets the field to null, so the action is copied first. It runs after the closing,
        // so a popup that it opens is not closed again.
        Action? action = m_Event_OnClick;
        Close();
        action.Raise();
    }

    /// <summary>Spends credits to end the clearing at once.</summary>
    public void finishClearingNow()
    {
        if (m_Activator.OrNone() is not { } obstacle || !obstacle.GetClearProgressData(out _, out TimeSpan left))
            return;
        // Rounded up to whole minutes: 90 seconds left are 1.5 minutes and give "+2mins".
        string message = $"+{Math.Ceiling(left.TotalMinutes)}mins";
        string label = CurrencyManager.timerCompleteKQCreditsLabel(UIPopup_KQCreditsShop.COMPLETE_OBSTACLE);
        UIPopup_KQCreditsShop.Instance!.ConsumeKQCredits(CreditPrice(left), message, label, () => OnCreditsSpent(obstacle));
    }

    /// <summary>
    /// Switches off all other children of the page's parent, so that parent may hold nothing but
    /// pages.
    /// </summary>
    public void ActivateNode(SceneObject a_Page)
    {
        foreach (SceneObject page in a_Page.Parent!.Children)
            page.SetActive(page == a_Page);
    }

    /// <summary>
    /// Rounds up after multiplying, so any time left costs at least one credit if the rate is
    /// positive. At a rate of 3 per minute, 150 seconds cost 7.5, which becomes 8.
    /// </summary>
    static int CreditPrice(TimeSpan a_Left) =>
        (int)
            Math.Ceiling(
                a_Left.TotalMinutes * CurrencyManager.timerCompleteKQCreditsCost(UIPopup_KQCreditsShop.COMPLETE_OBSTACLE)
            );

    /// <summary>The child may have closed the popup, or opened it for another obstacle, before the server answered.</summary>
    void OnCreditsSpent(GameEntity_Obstacle a_Obstacle)
    {
        // Uses the obstacle that was paid for, not m_Activator, which may be null or another one
        // by now.
        a_Obstacle.finishClearingNow();
        if (this.IsAlive() && m_Activator == a_Obstacle)
            Close();
    }

    void ShowPage(SceneObject a_Page, string a_ButtonText, string a_ButtonColour, Action? a_OnClick)
    {
        ActivateNode(a_Page);
        // The progress page has its own button for finishing, so the main one is hidden there and
        // its text and colour do not show.
        m_InteractButton.Owner.SetActive(a_Page != m_AlreadyClearing);
        m_InteractButton.Text = a_ButtonText;
        m_InteractButton.Colour = a_ButtonColour;
        m_Event_OnClick = a_OnClick;
    }

    void ShowLocked()
    {
        // In the Stone Age this gives "Building.StoneAge.Workshop". If the table lacks the
        // building, the name falls back to "Workshop" and the picture gets an empty name.
        string id = $"Building.{SceneEraHelper.CurrentEra}.{ObstaclesManager.RequiredBuildingName}";
        DBData_Building? building = BuildingsDatabase.Instance!.GetData(id);
        m_RequiredBuildingName.Value = building?.GetUpgradeData(1)?.m_BuildingName ?? "Workshop";
        m_RequiredBuildingIcon.Show(building?.m_Prefab ?? "");
        ShowPage(m_FeatureLocked, "Show me!", "Sunny", () => ShowInBuildMenu(id));
    }

    static void ShowInBuildMenu(string a_BuildingID)
    {
        bool isGuided = ProgressionPointManager.Instance!.IsAnyProgressionPointActive();
        // The second argument is true only while no progression point is active.
        BuildMenuManager.Instance!.DisplayBuildingInBuildMenu(a_BuildingID, !isGuided);
    }

    void ShowOffer(GameEntity_Obstacle a_Obstacle)
    {
        DBData_Obstacle row = a_Obstacle.DBData;
        Era era = SceneEraHelper.CurrentEra;
        CurrencyManager purse = CurrencyManager.LocalPlayerInstance!;
        int level = PlayerProgressManager.LocalPlayerInstance!.CurrentPlayerLevelInAge(era);
        // The currency changes with the scene's era, so its icon and label are set on each
        // showing.
        m_GoldCost.Describe(era.CurrencyIcon(), era.Currency().ToTitleCase() + "s");
        m_GoldCost.Show(row.m_GoldCost, purse.GetCurrency(era.Currency()));
        m_EnergyCost.Show(row.m_EnergyCost, purse.GetCurrency(Constants.CURRENCY_TYPE_ENERGY));
        m_Level.Show(row.m_LevelUnlock, level);
        // The level is tested before the cost, so a player who lacks both reads "Below level". The
        // two "Disabled" cases pass no action, so a click there could only close the popup.
        if (level < row.m_LevelUnlock)
            ShowPage(m_ClearObstacle, "Below level", "Disabled", null);
        else if (!a_Obstacle.CanAffordClearing)
            ShowPage(m_ClearObstacle, "Cannot afford", "Disabled", null);
        else
            ShowPage(m_ClearObstacle, "Clear this area!", "Green", a_Obstacle.StartClearing);
    }

    void ShowProgress(GameEntity_Obstacle a_Obstacle)
    {
        a_Obstacle.GetClearProgressData(out float progress, out TimeSpan left);
        m_ProgressGauge.Value = progress;
        m_TimeLeft.Value = left.ToCountdown();
        // The price is worked out again from the time left on each refresh, so it falls as the
        // timer runs.
        m_CompleteCost.Show(CreditPrice(left), UIPopup_KQCreditsShop.Instance!.getCreditBalance());
        m_FinishNow.Interactable = !UIPopup_KQCreditsShop.Instance.IsSpending;
        ShowPage(m_AlreadyClearing, "", "Blue", null);
    }
}

/// <summary>One thing that clearing needs. The amount is red and has a padlock while the player has too little.</summary>
public sealed class ClearingCost : Component
{
    Image m_Picture;
    Text m_Label,
        m_Amount;
    SceneObject m_Lock;

    public void Describe(string a_Sprite, string a_Label)
    {
        m_Picture.Sprite = a_Sprite;
        m_Label.Value = a_Label;
    }

    /// <summary>
    /// Having exactly enough counts as enough: with 50 needed, 50 shows no padlock and 49 does. The
    /// player's level goes through the same test as the currencies.
    /// </summary>
    public void Show(int a_Needed, int a_Have)
    {
        m_Amount.Value = $"{a_Needed}";
        m_Amount.Colour = a_Have < a_Needed ? "Red.lip" : "Ink";
        m_Lock.SetActive(a_Have < a_Needed);
    }
}
