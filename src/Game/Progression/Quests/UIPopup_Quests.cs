/*
 * Shows the current era's quests as rows sorted by state, and keeps the rows and the HUD marker in
 * step with the local player's QuestManager. Its m_OnQuestDataUpdatedE calls Refresh, which
 * updates the marker in any case but the rows only while the popup is open. Open fills the rows at
 * once, while Refresh and the toggle let rows that are no longer listed fade first. Claims go to
 * QuestManager, whose update event brings the result back here.
 */
namespace Pobbles.Game;

/// <summary>Lists the quests of the island's era, and drives the marker on the HUD's quests button.</summary>
public sealed class UIPopup_Quests : UIPopup<UIPopup_Quests>
{
    const float SCROLL_TOP = 1;

    Tween? m_QuestButtonAlertTween,
        m_QuestButtonIconScaleTween;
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
        // Kept for OnDestroyed, which must unsubscribe from this same manager even if the local
        // player has changed.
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
        CheckQuestsButtonAlertStatus();
        ViewQuestList();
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
        UpdateDisplayedTabs();
    }

    /// <summary>The action replaces an earlier one, and runs each time the popup closes.</summary>
    public void AddQuestTutorialCallback(Action a_Callback) => m_QuestCallback = a_Callback;

    public void CheckQuestsButtonAlertStatus()
    {
        // Active alone is not enough, because Close has to bring the marker back while the popup
        // is still closing.
        bool isClosed = !Active || m_UIGroup.IsClosing;
        m_QuestButtonAlertTween?.Owner.SetActive(isClosed && m_Quests is { AnyQuestContainsActiveAlert: true });
    }

    /// <summary>Makes the icon of the HUD's quests button jump.</summary>
    public void HighlightQuestsHUDButton()
    {
        m_QuestButtonIconScaleTween?.SetState(Tween.State.Out, true);
        m_QuestButtonIconScaleTween?.TweenIn();
    }

    public void OnToggleShowCompletedQuests(bool a_State)
    {
        m_Quests!.SetSetting(QuestDataSettings.ShowCompletedQuests, a_State);
        UpdateDisplayedTabs();
    }

    /// <summary>
    /// Claimable is a finished list, so claims that change the quests' states do not disturb the
    /// loop. The outer SaveTogether spans the one that each claim opens.
    /// </summary>
    public void ClaimAllAvailableRewards() =>
        ServerSaveDataManager.LocalPlayerInstance!.SaveTogether(() =>
            Claimable.ForEach(a_Quest => m_Quests!.ClaimQuestRewards(a_Quest.m_ID))
        );

    bool IsListed(DBData_Quest a_Quest) =>
        UIQuestTab.StateOf(a_Quest) switch
        {
            QuestState.Unavailable => false,
            QuestState.RewardClaimed => m_Quests!.GetSetting(QuestDataSettings.ShowCompletedQuests),
            _ => true,
        };

    /// <summary>Updates the list. If rows have to go, they fade out first.</summary>
    void UpdateDisplayedTabs()
    {
        // A closed popup needs no update, since Open builds the list anew.
        if (!Active || m_UIGroup.IsClosing)
            return;
        // For example, the row of a quest that was just claimed while completed quests are hidden.
        UIQuestTab[] leaving = [.. m_QuestRows.Rows<UIQuestTab>().Where(a_Row => !IsListed(a_Row.DBData))];
        if (leaving.Length == 0)
            ViewQuestList();
        else
            Array.ForEach(leaving, a_Row => a_Row.TurnOff(UpdateAfterFade));
    }

    /// <summary>
    /// The popup may have been closed or destroyed during the fade.
    /// </summary>
    void UpdateAfterFade()
    {
        if (this.IsAlive() && Active)
            ViewQuestList();
    }

    void ViewQuestList()
    {
        bool showCompleted = m_Quests!.GetSetting(QuestDataSettings.ShowCompletedQuests);
        // OrderBy is stable, so quests in the same state keep their table order.
        List<DBData_Quest> shown = [.. QuestsOfEra.Where(IsListed).OrderBy(UIQuestTab.StateOf)];
        m_QuestRows.Fill<DBData_Quest, UIQuestTab>(shown, (a_Row, a_Quest) => a_Row.Show(a_Quest));
        m_NothingLeft.Owner.SetActive(shown.Count == 0);
        m_ShowCompletedQuestsToggle.SetSilently(showCompleted);
        m_ClaimAllRewardsButton.Owner.SetActive(Claimable.Count > 0);
    }
}
