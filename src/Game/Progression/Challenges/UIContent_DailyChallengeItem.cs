/*
 * Binds one row to a challenge and its saved record, or to neither when the slot is empty. Show
 * draws the row from that pair, and ShowState switches between the running, completed and skipped
 * looks. CelebrateIfJustCompleted is the second step for a new completion and must follow Show,
 * because it works on the record kept there. The row changes no record itself; the popup marks
 * completions as viewed after its rows have celebrated them.
 */
namespace Pobbles.Game;

/// <summary>A row of the daily challenges popup.</summary>
public sealed class UIContent_DailyChallengeItem : Component
{
    const float STAMP_DELAY_SECONDS = .15f;

    Button m_OverlayButton;
    SceneObject m_Unavailable;
    Image m_ChallengeImage;
    Text m_ChallengeNameText;
    Text m_DescriptionText;
    Gauge m_Progress;
    SceneObject m_GlimraPtRewardNode;
    Text m_WisdomRewardText;
    Text m_PobbleExpRewardText;
    SceneObject m_Rewards;
    UIPopIn m_ChallengeCompleteNode;
    SceneObject m_ChallengeAbortedNode;
    UIParticleController m_Sparkles;
    SingleDailyChallengeData? m_Record;

    /// <summary>Null in a row without a challenge.</summary>
    public DailyChallenge? Challenge { get; private set; }

    public void ShowUnavailable()
    {
        // Clearing both fields keeps a refilled row from celebrating, or passing on clicks for,
        // the challenge it held before.
        Challenge = null;
        m_Record = null;
        m_OverlayButton.Owner.SetActive(false);
        m_Unavailable.SetActive(true);
    }

    /// <summary>A completion that the child has not seen yet still looks running, until it is celebrated.</summary>
    public void Show(DailyChallenge a_Challenge, SingleDailyChallengeData a_Record)
    {
        Challenge = a_Challenge;
        m_Record = a_Record;
        m_OverlayButton.Owner.SetActive(true);
        m_Unavailable.SetActive(false);
        m_ChallengeImage.Sprite = a_Challenge.Sprite;
        m_ChallengeNameText.Value = a_Challenge.ChallengeName;
        m_DescriptionText.Value = a_Challenge.Description;
        m_GlimraPtRewardNode.SetActive(a_Challenge is DailyChallenge_LinkParent);
        ShowReward(m_WisdomRewardText, DailyChallengeRewardType.Wisdom);
        ShowReward(m_PobbleExpRewardText, DailyChallengeRewardType.PobbleExp);
        ShowProgress();
        ShowState(a_Record.NotificationDisplayed);
    }

    public void CelebrateIfJustCompleted()
    {
        if (m_Record is not { AwaitsNotification: true })
            return;
        // ShowState activates the stamp's node before Play animates it.
        ShowState(true);
        m_ChallengeCompleteNode.Play(STAMP_DELAY_SECONDS);
        m_Sparkles.Play();
        AudioManager.Instance?.PlayUIClip(AudioClip.Find("UI_Quest_Complete"));
    }

    public void OnButtonClicked()
    {
        // A running challenge handles the click itself, a completed one replays its stamp, and a
        // row without a record does nothing.
        if (m_Record is { IsRunning: true })
            Challenge!.OnItemClicked();
        else if (m_Record is { ChallengeCompleted: true })
            m_ChallengeCompleteNode.Play();
    }

    void ShowState(bool a_Completed)
    {
        // Read from the record and not from the parameter, so a skipped challenge is greyed out
        // whatever a_Completed says.
        bool isSkipped = m_Record!.ChallengeAborted;
        m_OverlayButton.Colour = a_Completed ? "Treeny" : "White";
        m_OverlayButton.Interactable = !isSkipped;
        m_ChallengeImage.Shade = isSkipped ? Shade.Grey : Shade.Normal;
        m_ChallengeCompleteNode.Owner.SetActive(a_Completed);
        m_ChallengeAbortedNode.SetActive(isSkipped);
        m_Rewards.SetActive(!isSkipped);
    }

    void ShowProgress()
    {
        // Hidden first, because a reused row may still show the gauge of its last challenge.
        m_Progress.Owner.SetActive(false);
        if (Challenge is not DailyChallenge_TrackGameEvent { TotalRequired: > 1 } counter || !m_Record!.IsRunning)
            return;
        m_Progress.Maximum = counter.TotalRequired;
        // Counted caps each requirement: with a cap of 2, stored counts of 3 and 1 give 3, not 4.
        m_Progress.Value = counter.Counted(m_Record.m_ByteData);
        m_Progress.Text = $"{m_Progress.Value} / {counter.TotalRequired}";
        m_Progress.Owner.SetActive(true);
    }

    void ShowReward(Text a_Text, DailyChallengeRewardType a_Type)
    {
        int amount = Challenge!.RewardOf(a_Type);
        a_Text.Value = $"{amount}";
        // The text's parent is switched, so a reward of 0 hides that whole node and not just the
        // number.
        a_Text.Owner.Parent!.SetActive(amount > 0);
    }
}
