/*
 * Completion is read from the child's account, not from counted progress: the requirement is met
 * as soon as the child has a parent. Game events drive the check, so the popup's handlers record a
 * refresh event to trigger one. Two further recorded events remember that the reward was paid and
 * that the child was told it will not be paid again, and they still hold when the challenge is
 * drawn another day.
 */
namespace Pobbles.Game;

/// <summary>Waits until the child's account is linked to a parent's. It cannot be skipped.</summary>
public sealed class DailyChallenge_LinkParent : DailyChallenge
{
    public const string REWARD_GRANTED_EVENT_ID = "EventID.DailyChallenge.LinkParent.RewardGranted";
    public const string INFORMED_USER_EVENT_ID = "EventID.DailyChallenge.LinkParent.UserInformed";
    const string REFRESH_EVENT_ID = "EventID.DailyChallenge.LinkParent.RefreshTrigger";

    [Authored]
    string m_OnRewardGrantedMessage = "";

    static bool HasParent => Child?.Parent != null;
    /// <summary>
    /// In study mode this is false even after a payment, so the challenge can be offered and paid
    /// again.
    /// </summary>
    static bool WasRewarded => Events.IsEventRecorded(REWARD_GRANTED_EVENT_ID) && !GameManager.Instance!.IsStudyModeEnabled;

    public override bool CanStartChallenge()
    {
        // A child without a parent, or one who is linked but was never rewarded, may still start
        // it. Linked and rewarded is refused with a message.
        if (!HasParent || !WasRewarded)
            return Child != null && base.CanStartChallenge();
        ShowPopup_InformUserRewardWasAlreadyGranted();
        return false;
    }

    public override bool AreRequirementsComplete(byte[]? a_Progress) => HasParent;

    /// <summary>
    /// These two IDs are recorded by the challenge's own reward and message steps, and must not set
    /// off another check.
    /// </summary>
    public override bool OnGameEventOccurred(string a_EventID, SingleDailyChallengeData a_Record) =>
        a_EventID is not (REWARD_GRANTED_EVENT_ID or INFORMED_USER_EVENT_ID) && base.OnGameEventOccurred(a_EventID, a_Record);

    public override void OnItemClicked()
    {
        UIPopup_GenericPopup popup = UIPopup_GenericPopup.Instance!;
        popup.OpenPopup(INFO_TITLE, InfoText, GenericRefreshState);
        if (HasParent)
        {
            popup.AddButton("Woohoo!", GenericRefreshState, ButtonColor.Green);
            GenericRefreshState();
            return;
        }
        popup.AddButton("Link Parent Account", UIPopup_AccountManagement.Instance!.ViewProfile_OnClickedLinkParent);
        popup.AddButton("Never mind");
    }

    protected override void ApplyRewards()
    {
        if (IsRewardedOnceOnly && WasRewarded)
        {
            ShowPopup_InformUserRewardWasAlreadyGranted();
            return;
        }
        Events.RecordGameEvent(REWARD_GRANTED_EVENT_ID, true);
        QueueMessage("Granting Reward", m_OnRewardGrantedMessage);
        base.ApplyRewards();
    }

    /// <summary>Linking records no event of its own, so this one makes the challenge look again.</summary>
    static void GenericRefreshState() => Events.RecordGameEvent(REFRESH_EVENT_ID, false);

    void ShowPopup_InformUserRewardWasAlreadyGranted()
    {
        // Both starting and paying can ask for this message, and the recorded event limits it to
        // one showing.
        if (Events.IsEventRecorded(INFORMED_USER_EVENT_ID))
            return;
        Events.RecordGameEvent(INFORMED_USER_EVENT_ID, true);
        QueueMessage(
            "Reward Already Granted",
            $"You have previously completed the {ChallengeName} daily challenge and a reward has already been granted. "
                + "You may not receive this reward a second time."
        );
    }

    static void QueueMessage(string a_Title, string a_Text)
    {
        UIManager.Instance?.QueueOnStackEmptiedEvent(Show);

        void Show()
        {
            if (!Interruption.Postpone(Show))
                UIPopup_GenericPopup.Instance!.Show1ButtonPopup(a_Title, a_Text, "Okay");
        }
    }
}
