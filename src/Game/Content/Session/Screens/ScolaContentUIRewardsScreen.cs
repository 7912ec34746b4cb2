/*
 * Presents the rewards of a session and passes the player's choice on to the content manager.
 * DisplayRewardsScreen opens the screen, fills one tile per kind of reward and celebrates if there
 * is anything to claim. It also keeps the rewards, because the click handlers need them later to
 * decide whether the claim sound plays.
 */
namespace Pobbles.Game;

/// <summary>Shows what a training session has earned, and offers to claim it or to go on with the next quiz.</summary>
public sealed class ScolaContentUIRewardsScreen : ScolaContentUIScreenBase
{
    QuizRewardTile m_CurrencyEarnedNode;
    QuizRewardTile m_WisdomEarnedNode;
    QuizRewardTile m_XPEarnedNode;
    QuizRewardTile m_KQCreditsEarnedNode;
    SceneObject m_HasRewardSpeechBubbleParent;
    SceneObject m_NoRewardSpeechBubbleParent;
    UIParticleController m_Confetti;
    Button m_ClaimButton;
    Button m_NextQuizButton;
    /// <summary>
    /// Starts as an empty instance rather than null, so that PlayClaimSound can read it before any
    /// rewards are displayed.
    /// </summary>
    QuizRewards m_Rewards = new();

    public void DisplayRewardsScreen(QuizRewards a_Rewards)
    {
        Log.Info($"DisplayRewardsScreen({a_Rewards})");
        m_Rewards = a_Rewards;
        Open();
        // The currency icon depends on the current era, so it is set again on each display.
        m_CurrencyEarnedNode.Icon = SceneEraHelper.CurrentEra.CurrencyIcon();
        m_CurrencyEarnedNode.Show(a_Rewards.gold);
        m_WisdomEarnedNode.Show(a_Rewards.wisdom);
        m_XPEarnedNode.Show(a_Rewards.xp);
        m_KQCreditsEarnedNode.Show(a_Rewards.kqCredit);
        m_HasRewardSpeechBubbleParent.SetActive(!a_Rewards.IsEmpty);
        m_NoRewardSpeechBubbleParent.SetActive(a_Rewards.IsEmpty);
        m_ClaimButton.Text = a_Rewards.IsEmpty ? "Okay" : "Claim";
        m_NextQuizButton.Owner.SetActive(ContentManager.IsOnlineContent);
        // Without rewards the sound, the confetti and the overlay's animation are left out.
        if (a_Rewards.IsEmpty)
            return;
        PlaySound("Quiz_Finished");
        m_Confetti.Play();
        ContentManager.FlimboOverlay.PlayCorrectAnswerAnimation();
    }

    /// <summary>
    /// Handles the button in both its roles, "Okay" and "Claim", so ClaimRewards is also called
    /// when the rewards are empty.
    /// </summary>
    public void OnOkayButtonClicked()
    {
        AnalyticsManager.QuizClaim();
        PlayClaimSound();
        ContentManager.ClaimRewards();
    }

    public void OnNextQuizButtonClicked()
    {
        Log.Info("Next Quiz Clicked!!");
        AnalyticsManager.QuizNext();
        PlayClaimSound();
        ContentManager.ClaimRewardsAndNextQuiz();
    }

    void PlayClaimSound()
    {
        if (!m_Rewards.IsEmpty)
            AudioManager.Instance?.PlayUISound(ESFX.GameEvent_AddWisdomVials);
    }
}

/// <summary>One kind of reward with its amount.</summary>
public sealed class QuizRewardTile : Component
{
    Image m_Icon;
    Text m_Amount;

    public string Icon
    {
        set => m_Icon.Sprite = value;
    }

    /// <summary>Hides the tile if there is nothing to show.</summary>
    public void Show(int a_Amount)
    {
        // An amount of 5 shows the tile with "5"; 0 or less hides it.
        m_Amount.Value = $"{a_Amount}";
        Owner.SetActive(a_Amount > 0);
    }
}
