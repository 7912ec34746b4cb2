/*
 * Fills a leaderboard row from a score entry and leaves it hidden, so that the menu can fade the
 * rows in one after another. Initialise must therefore come before FadeIn.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>A row of a mini-game's leaderboard. It is hidden until it is faded in.</summary>
public sealed class LeaderboardScoreTab : Component
{
    const int PLACES_WITH_TROPHY = 3;

    Text m_RankText,
        m_PlayerNameText,
        m_ScoreText;
    Image m_Trophy;

    public void Initialise(LeaderboardScore a_Row, bool a_IsOwn)
    {
        m_RankText.Value = $"{a_Row.rank}";
        m_PlayerNameText.Value = HelperFunctions.GetUsernameFromSplitValue(a_Row.screenName ?? "");
        // Shows only what precedes the first point, so "120.0" becomes "120" and a missing score
        // an empty text.
        m_ScoreText.Value = (a_Row.score ?? "").Split('.')[0];
        m_Trophy.Sprite = TournamentRankRow.TrophyOf((int)a_Row.rank);
        m_Trophy.Owner.SetActive(a_Row.rank <= PLACES_WITH_TROPHY);
        Get<Image>()!.Colour = a_IsOwn ? "Zippy" : "White";
        Get<Tween>()!.SetState(Tween.State.Out, true);
    }

    public void FadeIn() => Get<Tween>()!.TweenIn();
}
