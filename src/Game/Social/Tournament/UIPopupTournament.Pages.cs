/*
 * Switches the popup between its pages and fills them from Status. Open and Close both rely on
 * ShowMainPage, which picks the start or finish page from tourneyState and returns false when
 * neither applies. While a page is showing, OnFrame keeps its countdown current and leaves the
 * start page once entry is over. Leaderboard entries arrive later through callbacks, so the pages
 * that need them first show a state without them.
 */
using System.Globalization;
using static Pobbles.Game.ZippysChallengeState;

namespace Pobbles.Game;

// The four pages: start, tips, finish and leaderboard.
public sealed partial class UIPopupTournament
{
    const int LEADERBOARD_ROWS = 6;

    SceneObject m_StartPage,
        m_FinishPage,
        m_TipsPage,
        m_LeaderboardPage;
    Text m_Title,
        m_StartText,
        m_StartTimer,
        m_StartCost;
    Button m_StartButton,
        m_StartLeaderButton;
    Text m_FinishInTimer,
        m_FinishTime,
        m_FinishScore;
    Text m_TipsTopics,
        m_TipsNumQns,
        m_TipsDuration;
    Column m_Prizes;
    Text m_LeaderboardDateTxt;
    SocialList m_Leaderboard;

    bool IsOpenForEntry => tourneyState() is StartingSoon or ZippysChallengeState.Active;

    public override void Open()
    {
        m_UIGroup.Open();
        if (!ShowMainPage())
            ShowLeaderboardPage();
        // The status already held is shown first and a newer one is fetched afterwards; OnStatus
        // then refills the start page if it is active.
        updateTourneyStatus();
    }

    /// <summary>From the tips and the leaderboard, goes back to the main page if there is one.</summary>
    public override void Close()
    {
        bool isOnMainPage = m_StartPage.ActiveSelf || m_FinishPage.ActiveSelf;
        if (isOnMainPage || !ShowMainPage())
            m_UIGroup.Close();
    }

    /// <summary>Returns false if no tournament is announced or running.</summary>
    bool ShowMainPage()
    {
        if (IsOpenForEntry)
            ShowStartPage();
        else if (tourneyState() == PlayerCompleted)
            ShowFinishPage();
        else
            return false;
        return true;
    }

    protected override void OnFrame()
    {
        if (m_StartPage.Active)
            UpdateStartPage();
        // The text goes blank once the state is no longer PlayerCompleted, for example after the
        // end date.
        if (m_FinishPage.Active)
            m_FinishInTimer.Value = tourneyState() == PlayerCompleted ? $"Results in {Countdown}" : "";
    }

    void UpdateStartPage()
    {
        bool isRunning = tourneyState() == ZippysChallengeState.Active;
        m_StartButton.Interactable = isRunning;
        m_StartTimer.Value = isRunning ? $"Ends in {Countdown}" : $"Starts in {Countdown}";
        // Answering the last question or passing the end date ends entry. ShowMainPage then
        // switches to the finish page or, if there is no main page left, the popup closes.
        if (!IsOpenForEntry && !ShowMainPage())
            m_UIGroup.Close();
    }

    void showPageAndHideOthers(SceneObject a_Page)
    {
        // The pages must share one parent, and anything else placed under it is deactivated too.
        foreach (SceneObject page in a_Page.Parent!.Children)
            page.SetActive(page == a_Page);
        m_Title.Plain = true;
        m_Title.Value = Status?.Text("title") is { Length: > 0 } title ? title : "Zippy's Challenge";
    }

    public void ShowStartPage()
    {
        if (Status == null)
            return;
        showPageAndHideOthers(m_StartPage);
        FillStartPage(Status);
        // Hidden until a reply brings at least one entry, so a failed request leaves the button
        // hidden.
        m_StartLeaderButton.Owner.SetActive(false);
        GetLeaderboard(a_Entries => m_StartLeaderButton.Owner.SetActive(a_Entries.Count > 0));
    }

    /// <summary>
    /// OnStatus calls this too, so it only sets texts and does not request the leaderboard again.
    /// </summary>
    void FillStartPage(TournamentStatus a_Status)
    {
        m_StartText.Value = a_Status.Text("message");
        m_StartButton.Text = HasEntered(a_Status) ? "Continue!" : "Start!";
        m_StartCost.Value = HasEntered(a_Status) ? "(Entry Fee paid)" : $"(Entry Fee: {FeeOf(a_Status)} {Currency}s)";
    }

    public void ShowTipsPage()
    {
        if (Status == null)
            return;
        showPageAndHideOthers(m_TipsPage);
        // This is the whole length of the tournament, not the time left.
        m_TipsDuration.Value = TournamentTime.Countdown(Status.EndDate - Status.StartDate);
        m_TipsTopics.Value = Status.Text("tips", "???");
        m_TipsNumQns.Value = Status.Text("total", "?");
        List<ReplyObject> prizes = Status.Prizes;
        // Place 1 reads index 0. A place for which the server sent no prize gets null, which the
        // row shows as question marks.
        m_Prizes.Fill<int, TournamentPrizeRow>(
            [1, 2, 3],
            (a_Row, a_Place) => a_Row.Show(a_Place, prizes.ElementAtOrDefault(a_Place - 1))
        );
    }

    public void ShowFinishPage()
    {
        if (Status == null)
            return;
        showPageAndHideOthers(m_FinishPage);
        m_FinishTime.Value = TournamentTime.formatTime(Status.Seconds, false);
        m_FinishScore.Value = $"{Status.Score} of {Status.Total}";
    }

    public void ShowLeaderboardPage()
    {
        showPageAndHideOthers(m_LeaderboardPage);
        m_LeaderboardDateTxt.Value = "";
        m_Leaderboard.ShowLoading();
        // After a failure the list receives this same method as its retry, so a retry shows the
        // loading state and fetches again.
        GetLeaderboard(ShowLeaderboard, () => m_Leaderboard.ShowFailure(ShowLeaderboardPage));
    }

    void ShowLeaderboard(List<ReplyObject> a_Entries)
    {
        m_Leaderboard.Clear();
        if (a_Entries.Count == 0)
        {
            m_Leaderboard.ShowNotice("Everyone who takes the challenge\ngets a place on this board.");
            return;
        }
        CultureInfo english = CultureInfo.InvariantCulture;
        // The date comes from the first entry in the server's order. A text without a time zone is
        // read as UTC and converted to local time, and an unreadable one leaves the date empty.
        if (DateTime.TryParse(a_Entries[0].Text("createDate"), english, DateTimeStyles.AssumeUniversal, out DateTime localTime))
            m_LeaderboardDateTxt.Value = localTime.ToString("dddd d MMMM yyyy H:mm", english);
        // The first six entries are taken in the server's order, and only those are then sorted by
        // rank.
        foreach (ReplyObject entry in a_Entries.Take(LEADERBOARD_ROWS).OrderBy(TournamentRankRow.RankOf))
            m_Leaderboard.Add<TournamentRankRow>().Show(entry);
    }
}
