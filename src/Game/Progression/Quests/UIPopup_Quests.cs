namespace Pobbles.Game;

/// <summary>Lists the quests of the island's era, and drives the marker on the HUD's quests button.</summary>
public sealed class UIPopup_Quests : UIPopup<UIPopup_Quests>
{
    const float SCROLL_TOP = 1;

    Tween? m_QuestButtonAlertTween;
    Scroll m_QuestList;
    Column m_QuestRows;
    Text m_NothingLeft;
    Toggle m_ShowCompletedQuestsToggle;
    Button m_ClaimAllRewardsButton;
    QuestManager? m_Quests;
    Action? m_QuestCallback;

    static IEnumerable<DBData_Quest> QuestsOfEra =>
        (QuestsDatabase.Instance!.GetQuestList(SceneEraHelper.CurrentEra) ?? []).Select(a_ID =>
            QuestsDatabase.Instance.GetData(a_ID)!
        );

    static List<DBData_Quest> Claimable =>
        [.. QuestsOfEra.Where(a_Quest => UIQuestTab.StateOf(a_Quest) == QuestState.CompleteRewardNotClaimed)];

    protected override void OnFirstFrame()
    {
        m_Quests = QuestManager.LocalPlayerInstance;
        m_Quests?.m_OnQuestDataUpdatedE += Refresh;
        CheckQuestsButtonAlertStatus();
    }

    protected override void OnDestroyed()
    {
        m_Quests?.m_OnQuestDataUpdatedE -= Refresh;
        base.OnDestroyed();
    }

    public override void Open()
    {
        m_UIGroup.Open();
        Refresh();
        m_QuestList.VerticalPosition = SCROLL_TOP;
        AnalyticsManager.Quests_Open();
    }

    public override void Close()
    {
        m_UIGroup.Close();
        CheckQuestsButtonAlertStatus();
        m_QuestCallback?.Invoke();
        AnalyticsManager.Quests_Close();
    }

    public void Refresh()
    {
        CheckQuestsButtonAlertStatus();
        if (Active && !m_UIGroup.IsClosing)
            ViewQuestList();
    }

    /// <summary>The action replaces an earlier one, and runs each time the popup closes.</summary>
    public void AddQuestTutorialCallback(Action a_Callback) => m_QuestCallback = a_Callback;

    public void CheckQuestsButtonAlertStatus()
    {
        bool isClosed = !Active || m_UIGroup.IsClosing;
        m_QuestButtonAlertTween?.Owner.SetActive(isClosed && m_Quests is { AnyQuestContainsActiveAlert: true });
    }

    public void OnToggleShowCompletedQuests(bool a_State)
    {
        m_Quests!.SetSetting(QuestDataSettings.ShowCompletedQuests, a_State);
        ViewQuestList();
    }

    public void ClaimAllAvailableRewards() =>
        ServerSaveDataManager.LocalPlayerInstance!.SaveTogether(() =>
            Claimable.ForEach(a_Quest => m_Quests!.ClaimQuestRewards(a_Quest.m_ID))
        );

    void ViewQuestList()
    {
        bool showCompleted = m_Quests!.GetSetting(QuestDataSettings.ShowCompletedQuests);
        QuestState lastShown = showCompleted ? QuestState.RewardClaimed : QuestState.CompleteRewardNotClaimed;
        List<DBData_Quest> shown =
        [
            .. QuestsOfEra.Where(a_Quest => UIQuestTab.StateOf(a_Quest) <= lastShown).OrderBy(UIQuestTab.StateOf),
        ];
        m_QuestRows.Fill<DBData_Quest, UIQuestTab>(shown, (a_Row, a_Quest) => a_Row.Show(a_Quest));
        m_NothingLeft.Owner.SetActive(shown.Count == 0);
        m_ShowCompletedQuestsToggle.SetSilently(showCompleted);
        m_ClaimAllRewardsButton.Owner.SetActive(Claimable.Count > 0);
    }
}
