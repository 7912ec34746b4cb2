/*
 * Draws one quest as a row whose look follows from a state worked out afresh from the local
 * player's quest manager, not stored in the row. Show has to come first, because it sets the quest
 * that the other instance methods read, and then it fills in the rewards, the progress and the
 * button. ShowButton also picks the action behind the single button, and OnEvent_Click runs
 * whichever was picked last. Nothing here redraws the row after a click, so it keeps its look
 * until Show or TurnOff is called.
 */
namespace Pobbles.Game;

/// <summary>In the order in which the popup lists its rows.</summary>
public enum QuestState
{
    Active,
    AvailableNotStarted,
    CompleteRewardNotClaimed,
    RewardClaimed,
    Unavailable,
}

/// <summary>One row of the quests popup: what to do, the progress, the reward and one button.</summary>
public sealed class UIQuestTab : Component
{
    Text m_QuestHintText;
    Text m_QuestRewardIndicatorLabel;
    SceneObject m_QuestRewardGoldRootNode;
    Image m_QuestRewardCurrencyIcon;
    Text m_QuestRewardGoldValue;
    SceneObject m_QuestRewardWisdomRootNode;
    Text m_QuestRewardWisdomValue;
    SceneObject m_QuestRewardUnknownRootNode;
    Button m_InteractButton;
    Gauge m_QuestProgress;
    SceneObject m_QuestFlowCompletedNode;
    SceneObject m_ActivityAlert;
    UIParticleController m_Sparkles;
    /// <summary>
    /// Replaced by each Offer. When ShowButton hides the button, the previous action stays here.
    /// </summary>
    Action? m_Event_OnClick;

    public DBData_Quest DBData { get; private set; } = null!;
    public QuestState CurrentQuestState => StateOf(DBData);

    static QuestManager Quests => QuestManager.LocalPlayerInstance!;

    /// <summary>
    /// Each question is asked only if the one before was answered with yes: started, completed,
    /// claimed. Prerequisites therefore count only before the start. A quest that is started and
    /// completed but not claimed gives CompleteRewardNotClaimed.
    /// </summary>
    public static QuestState StateOf(DBData_Quest a_Quest)
    {
        if (!Quests.IsQuestStarted(a_Quest.m_ID))
            return a_Quest.ArePrerequisitesMet() ? QuestState.AvailableNotStarted : QuestState.Unavailable;
        if (!Quests.IsQuestCompleted(a_Quest.m_ID))
            return QuestState.Active;
        return Quests.IsQuestRewardClaimed(a_Quest.m_ID) ? QuestState.RewardClaimed : QuestState.CompleteRewardNotClaimed;
    }

    public void Show(DBData_Quest a_Quest)
    {
        DBData = a_Quest;
        // Makes In the target state again, without which TurnOff would take the row for one that
        // is already fading and return.
        Get<Tween>()!.SetState(Tween.State.In, true);
        QuestState state = CurrentQuestState;
        Get<Image>()!.Colour = state == QuestState.CompleteRewardNotClaimed ? "Treeny" : "White";
        m_QuestHintText.Value = a_Quest.m_CompletionHint;
        m_QuestFlowCompletedNode.SetActive(state == QuestState.RewardClaimed);
        // The player's own entry for the quest decides if there is one. Without an entry the
        // result is null, and the alert shows as soon as the prerequisites are met.
        m_ActivityAlert.SetActive(
            Quests.QuestsData.GetValueOrDefault(a_Quest.m_ID)?.m_AlertUser ?? a_Quest.ArePrerequisitesMet()
        );
        ShowRewards(state == QuestState.RewardClaimed);
        ShowProgress(state == QuestState.Active && !a_Quest.AreAllTasksComplete());
        ShowButton(state);
    }

    /// <summary>Fades the row out, unless it is fading already. <see cref="Show"/> brings it back.</summary>
    public void TurnOff(Action a_OnFadedOut)
    {
        Tween fade = Get<Tween>()!;
        // A second call during a fade returns here, and its callback is dropped.
        if (fade.TargetState == Tween.State.Out)
            return;
        // Redraws first, so that the row fades out with the quest's present state, for example
        // "Reward claimed!", and not with the state it had when last shown.
        Show(DBData);
        fade.TweenOut(null, a_OnFadedOut);
    }

    public void OnEvent_Click() => m_Event_OnClick?.Invoke();

    public void ShowQuestHint()
    {
        UIPopup_Quests.Instance!.Close();
        // An empty reason is replaced by the general text below. The request is recorded for
        // analytics whether or not a hint could be shown.
        if (!QuestHints.Show(DBData, out string whyNot))
        {
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
                "Not just yet!",
                whyNot != ""
                    ? whyNot
                    : "There is nothing to show for this quest right now.\nDo another quest first, and then ask again!",
                "Okay"
            );
        }
        AnalyticsManager.Quest_ShowMe(DBData.m_ID);
    }

    void ClaimRewards()
    {
        // A refused claim ends here, without sparkles or sound.
        if (!Quests.ClaimQuestRewards(DBData.m_ID))
            return;
        m_Sparkles.Play();
        AudioManager.Instance?.PlayUIClip(AudioClip.Find("UI_Quest_Complete"));
    }

    void ShowButton(QuestState a_State)
    {
        // The start and complete actions keep this copy of the id, while ShowQuestHint and
        // ClaimRewards read DBData at the time of the click.
        string id = DBData.m_ID;
        // A quest with all tasks done is still Active until the manager has it as completed, so
        // "Complete!" must be tested before the plain Active case. Claimed and unavailable quests
        // reach the last branch and get no button.
        if (a_State == QuestState.AvailableNotStarted)
            Offer("Start!", "Blue", () => Quests.StartQuest(id, true));
        else if (a_State == QuestState.Active && DBData.AreAllTasksComplete())
            Offer("Complete!", "Blue", () => Quests.CompleteQuest(id));
        else if (a_State == QuestState.Active)
            Offer("Show me!", "Blue", ShowQuestHint);
        else if (a_State == QuestState.CompleteRewardNotClaimed)
            Offer("Claim Reward!", "Green", ClaimRewards);
        else
            m_InteractButton.Owner.SetActive(false);
    }

    void Offer(string a_Label, string a_Colour, Action a_Action)
    {
        m_InteractButton.Owner.SetActive(true);
        m_InteractButton.Text = a_Label;
        m_InteractButton.Colour = a_Colour;
        m_Event_OnClick = a_Action;
    }

    void ShowProgress(bool a_InProgress)
    {
        // Only the first task is measured, even if the quest has several.
        bool hasProgress = DBData.GetProgressForTaskAtIndex(0, out int current, out int required);
        m_QuestProgress.Owner.SetActive(a_InProgress && hasProgress);
        m_QuestProgress.Maximum = required;
        m_QuestProgress.Value = current;
        // A required level matters only while nothing is done yet. At 0 of 5 with level 3 needed
        // the text is "From level 3"; at 2 of 5 it is "2 / 5".
        int level = a_InProgress && current == 0 ? QuestHints.LevelNeeded(DBData) : 0;
        m_QuestProgress.Text = level > 0 ? $"From level {level}" : $"{current} / {required}";
        m_QuestProgress.Snap();
    }

    void ShowRewards(bool a_Claimed)
    {
        // Counts entries, not currencies: two entries in the same currency give "Rewards:" above a
        // single summed amount.
        int entries = DBData.CurrencyRewards.Count;
        string label = entries > 1 ? "Rewards:" : "Reward:";
        m_QuestRewardIndicatorLabel.Value = a_Claimed ? "Reward claimed!" : label;
        m_QuestRewardUnknownRootNode.SetActive(!a_Claimed && entries == 0);
        m_QuestRewardCurrencyIcon.Sprite = CurrencyTypeDataManager.GetCurrencyIconForAge();
        ShowAmount(CurrencyTypeDataManager.GetCurrencyTypeForAge(), m_QuestRewardGoldRootNode, m_QuestRewardGoldValue);
        ShowAmount(Constants.CURRENCY_TYPE_WISDOM, m_QuestRewardWisdomRootNode, m_QuestRewardWisdomValue);

        // Adds up the entries of one currency, so 10 and 15 show as 25. No matching entry gives 0,
        // which hides the node.
        void ShowAmount(string a_Currency, SceneObject a_Node, Text a_Value)
        {
            int amount = DBData
                .CurrencyRewards.Where(a_Reward => a_Reward.m_ResourceType == a_Currency)
                .Sum(a_Reward => a_Reward.m_ResourceAmount);
            a_Node.SetActive(!a_Claimed && amount > 0);
            a_Value.Value = $"{amount}";
        }
    }
}
