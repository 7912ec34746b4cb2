/*
 * Initialise fills the row from one leaderboard entry, and the claim button it may show leads to
 * onClaimRewardsClicked, which closes the popup and passes the claim on to GlimraRewardsManager.
 */
using System.Globalization;

namespace Pobbles.Game;

/// <summary>A row of a leaderboard in the awards popup. The child's own row offers a waiting Glimra reward.</summary>
public sealed class UISubjectLeaderboardTab : PlayerRow
{
    const int RANKS_WITH_MEDAL = 3;
    const float CLAIM_DELAY_SECONDS = .5f;

    Image m_RankIcon;
    Text m_RankText;
    Text m_ScoreText;
    Button m_ClaimRewardsBtn;

    public void Initialise(ScolaLeaderboardData a_Entry, bool a_IsOwn)
    {
        ShowPlayer(a_Entry.name == "" ? a_Entry.userId : a_Entry.name, a_Entry.userId);
        string detail = DetailOf(a_Entry);
        ShowDetail(detail);
        Owner.Find("DetailText")!.Parent!.SetActive(detail != "");
        Get<Image>()!.Colour = a_IsOwn ? "Treeny" : "White";
        // A rank of zero or less counts as unranked and gets dashes and no medal.
        m_RankText.Value = a_Entry.ranking > 0 ? $"{a_Entry.ranking}" : "---";
        m_RankIcon.Owner.SetActive(a_Entry.ranking is > 0 and <= RANKS_WITH_MEDAL);
        m_RankIcon.Sprite = TournamentRankRow.TrophyOf(a_Entry.ranking);
        m_ScoreText.Value = $"{a_Entry.score}";
        m_ClaimRewardsBtn.Owner.SetActive(a_IsOwn && UIPopup_Awards.IsRewardWaiting);
    }

    public void onClaimRewardsClicked()
    {
        // The claim opens a popup of its own, so this one closes first. The reward is looked up
        // again after the delay.
        UIPopup_Awards.Instance!.Close();
        GlimraRewardsManager boosts = GlimraRewardsManager.Instance!;
        Delay.Seconds(CLAIM_DELAY_SECONDS, boosts.doClaimRewards, boosts);
    }

    static string DetailOf(ScolaLeaderboardData a_Entry)
    {
        // Multiplayer figures take precedence over time. A time of 1234 gives "1,234 seconds";
        // with neither, the empty result makes Initialise hide the detail's parent.
        if (a_Entry.hasMultiplayerData)
            return $"Monsters beaten: {a_Entry.enemiesDefeated}   Buildings lost: {a_Entry.buildingsDestroyed}   Friends' towers: {a_Entry.friendsTowers}";
        return a_Entry.time > 0 ? $"{a_Entry.time.ToString("0,0", CultureInfo.InvariantCulture)} seconds" : "";
    }
}
