/*
 * Fills the leaderboard view from the cached periodic board and fades its rows in one by one. It
 * shows what is cached at once, and if that is nothing, asks the server and fills the list again
 * when entries arrive.
 */
using System.Collections;
using Pobbles.GameNet;

namespace Pobbles.Game;

// The view of the week's best scores.
public abstract partial class UIPopup_MiniGameMenuBase
{
    const float FADE_IN_DELAY_SECONDS = .5f;

    /// <summary>Seconds between two rows fading in.</summary>
    [Authored]
    float m_LeaderboardListingDisplayTick = .12f;
    Column m_LeaderboardListingContent;
    SceneObject m_NoScoresNotice;
    Routine? m_LeaderboardFadeInCoroutine;

    public void ViewLeaderboard()
    {
        ShowView(m_Leaderboard_Root);
        PopulateLeaderboard();
        // MiniGameManager fetches the top rows only after an answer with entries of the player's
        // own. Without a score of their own, players would see an empty board if it were not
        // requested here.
        if (m_NoScoresNotice.ActiveSelf)
            LeaderboardDataManager.Instance!.AsyncRefreshLeaderboardFullList([Game.PeriodicLeaderboardName], PopulateLeaderboard);
    }

    void PopulateLeaderboard()
    {
        LeaderboardDataManager boards = LeaderboardDataManager.Instance!;
        List<LeaderboardScore> rows = boards.GetLeaderboardFullList(Game.PeriodicLeaderboardName) ?? [];
        LeaderboardScore? own = boards.GetLocalPlayerLeaderboardScore(Game.PeriodicLeaderboardName);
        m_NoScoresNotice.SetActive(rows.Count == 0);
        m_LeaderboardListingContent.Fill<LeaderboardScore, LeaderboardScoreTab>(
            rows,
            (a_Tab, a_Row) => a_Tab.Initialise(a_Row, own != null && a_Row.userName == own.userName)
        );
        // A second filling may come while the first still fades in, and two routines would then
        // work on the same list.
        m_LeaderboardFadeInCoroutine?.Stop();
        m_LeaderboardFadeInCoroutine = StartRoutine(PlayLeaderboardFadeInEffect());
    }

    IEnumerator PlayLeaderboardFadeInEffect()
    {
        yield return Wait.Seconds(FADE_IN_DELAY_SECONDS);
        // The rows are copied because the list may change during the waits. With a tick of .12,
        // the third row starts .74 seconds after the filling.
        foreach (LeaderboardScoreTab tab in m_LeaderboardListingContent.Rows<LeaderboardScoreTab>().ToArray())
        {
            tab.FadeIn();
            yield return Wait.Seconds(m_LeaderboardListingDisplayTick);
        }
    }
}
