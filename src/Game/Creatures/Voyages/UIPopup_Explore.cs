/*
 * Runs the voyage popup from opening to closing and decides which page is visible. Open picks a
 * candidate and lets Refresh choose the locked, sending or waiting page from the state of the
 * voyage, while ShowReward goes straight to the reward page. Each page is switched on by ShowPage,
 * which also resets the shared portrait, icon and button, so a page's own content must be set
 * after that call. Close drops the selection, raises the reward's callback and updates the craft.
 */
namespace Pobbles.Game;

/// <summary>The screen of voyages. It shows one of four pages: locked, choosing an explorer, waiting, or the reward.</summary>
public sealed partial class UIPopup_Explore : UIPopup<UIPopup_Explore>
{
    public const string MAIN_BUTTON_HINT_ID = "UIElement.ExploreUI.InteractButton";

    /// <summary>The type of the building that opens voyages in this era.</summary>
    [Authored]
    string m_VehicleBuildingID = "";

    SceneObject m_LockedPage,
        m_SendPage,
        m_WaitingPage,
        m_AwardPage;
    Text m_LockedMessage,
        m_ReturnMessage,
        m_DiscoveryMessage,
        m_AwardAmount;
    Image m_AwardIcon;
    EntityOverlayCameraHelper m_Portrait;
    Button m_InteractButton;
    UIParticleController m_Sparkles;
    Action? m_Event_OnClose;

    public string VehicleBuildingID => m_VehicleBuildingID;

    static ExplorationManager Voyages => ExplorationManager.Instance!;

    public override void Open()
    {
        // Comes before Refresh, because the sending page shows the selection. Refresh does not
        // draw again, so stepping through the list keeps the player's choice.
        ChooseRandomCandidate();
        OpenGroup();
        Refresh();
        Log.Info("opening explore popup");
    }

    public override void Close()
    {
        // If the group does not accept the call, the clean-up below is skipped and the callback is
        // not raised.
        if (!m_UIGroup.Close())
            return;
        m_SelectedFlimbo = null;
        m_AvailableFlimbos.Clear();
        // The field is passed by reference so that the helper can clear it and a later closing
        // does not raise the same callback.
        Guard.RaiseOnce(ref m_Event_OnClose);
        Voyages.SceneExplorationVehicle?.UpdateVisibleState();
    }

    public void Refresh()
    {
        // Tested before the unlocking, so a running voyage shows the waiting page whatever the
        // unlock check says.
        if (Voyages.IsExploreEventInProgress(SceneEraHelper.CurrentEra))
            ViewWaitingForFlimboToReturnWindow();
        else if (Voyages.IsExplorationUnlocked())
            ViewFlimboSelectWindow();
        else
            ViewFeatureLockedWindow();
    }

    public void OnEvent_Click()
    {
        // One button serves all pages: it sends only from the sending page with a creature
        // selected, and closes otherwise.
        if (m_SendPage.ActiveSelf && m_SelectedFlimbo != null)
            BeginExploreEvent();
        else
            Close();
    }

    /// <summary>Records the voyage as completed and pays its reward.</summary>
    public void ShowReward(GameEntity_Flimbo a_Explorer, ExploreReward? a_Reward, Action? a_OnClose)
    {
        Log.Info($"ShowReward({a_Explorer},{a_Reward},{a_OnClose})");
        if (a_Reward == null)
            return;
        OpenGroup();
        m_Event_OnClose = a_OnClose;
        GameEventManager events = GameEventManager.LocalPlayerInstance!;
        events.RecordGameEvent(Constants.EVENT_STR_ANY_EXPLORE_EVENT_COMPLETED, true);
        events.RecordGameEvent($"{Constants.EVENT_STR_ANY_EXPLORE_EVENT_COMPLETED}.{SceneEraHelper.CurrentEra}", true);
        // Must run before the texts are built. It draws the currency amount and sets Rescued, and
        // both are read below.
        a_Reward.ApplyReward();

        string name = a_Explorer.FlimboUpgradable.FlimboName;
        if (a_Reward is ExploreReward_Currency currency)
        {
            ShowPage(m_AwardPage, "Yay!");
            m_DiscoveryMessage.Value = $"While travelling the seas, {name} found {Describe(currency)}";
            // ShowPage has just hidden the icon, so it can be switched on only after that call.
            m_AwardIcon.Owner.SetActive(true);
            m_AwardIcon.Sprite = currency.CurrencyIcon;
            m_AwardAmount.Value = $"+{currency.CurrencyAmount}";
        }
        else
        {
            ShowPage(m_AwardPage, "I'm so excited!");
            m_DiscoveryMessage.Value =
                $"What's this? {name} has rescued a Pobble from an uncertain fate, and offered them a new home on the island. "
                + "Your Pobble community is growing!";
            // If no creature was added, Rescued is null and the explorer is shown instead.
            ShowPortrait((a_Reward as ExploreReward_Flimbo)?.Rescued ?? a_Explorer, EAnimTrigger.Wave);
        }
        m_ReturnMessage.Value = $"{name} is back!";
        m_Sparkles.Play();
        AudioManager.Instance?.PlayUIClip(AudioClip.Find("Voyage_Reward"));
    }

    /// <summary>
    /// Credits and wisdom keep their currency name as it is, while other names are put in title
    /// case. A server bonus also lands in the credit case, because CurrencyName then returns the
    /// credit type.
    /// </summary>
    static string Describe(ExploreReward_Currency a_Reward)
    {
        (string container, string currency) = a_Reward.CurrencyName switch
        {
            Constants.CURRENCY_TYPE_KQ_CREDIT => ("chest", a_Reward.CurrencyName),
            Constants.CURRENCY_TYPE_WISDOM => ("cache", a_Reward.CurrencyName),
            _ => ("small pouch", a_Reward.CurrencyName.ToTitleCase()),
        };
        return $"a {container} containing {CurrencyTypeDataManager.Describe(a_Reward.CurrencyAmount, currency)}!";
    }

    void ViewFeatureLockedWindow()
    {
        ShowPage(m_LockedPage, "Okay");
        DBData_Building? building = BuildingsDatabase.Instance!.GetData(m_VehicleBuildingID);
        if (building == null)
            Log.Error("Exploration UI : No building id has been set for current age!");
        else
            m_LockedPage.Below<EntityOverlayCameraHelper>()!.Initialise(building.m_Prefab);
        // A missing building or missing data for upgrade 1 does not throw here; the message then
        // contains the word NULL.
        string name = building?.GetUpgradeData(1)?.m_BuildingName ?? "NULL";
        m_LockedMessage.Value = $"Build <b>{name.WithArticle()}</b> first. Then your Pobbles can explore the sea!";
    }

    /// <summary>A group that is still closing would ignore the call to open.</summary>
    void OpenGroup()
    {
        if (m_UIGroup.IsClosing)
            m_UIGroup.CloseNow();
        m_UIGroup.Open();
    }

    /// <param name="a_ButtonText">Null hides the main button.</param>
    void ShowPage(SceneObject a_Page, string? a_ButtonText)
    {
        // The pages must be siblings under a parent that holds nothing else, because each child
        // other than the chosen page is hidden.
        foreach (SceneObject page in a_Page.Parent!.Children)
            page.SetActive(page == a_Page);
        m_Portrait.DestroyTarget();
        m_AwardIcon.Owner.SetActive(false);
        m_BoostIcon.SetActive(ExplorationManager.IsBoosted && (a_Page == m_SendPage || a_Page == m_WaitingPage));
        m_InteractButton.Owner.SetActive(a_ButtonText != null);
        m_InteractButton.Text = a_ButtonText ?? "";
        m_InteractButton.Colour = a_Page == m_LockedPage ? "Blue" : "Green";
    }

    void ShowPortrait(GameEntity_Flimbo? a_Flimbo, EAnimTrigger a_Gesture)
    {
        // Without a creature or a current model the portrait stays empty, since ShowPage has
        // already destroyed the previous target.
        if (a_Flimbo?.CurrentModel is { } model)
            m_Portrait.Initialise(model.Name, model.Stage).Owner.Add<Animator_Flimbo>().PlayAnimationTrigger(a_Gesture);
    }
}
