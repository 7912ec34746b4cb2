/*
 * Switches one popup between badges, leaderboards and an information page. Open builds the tabs
 * from the boards this user may see and ends in SelectTab, which sets m_Board and hands over to
 * ViewBadges or ViewLeaderboard. ActivateNode shows one page and sets the target title, which
 * OnFrame then types out.
 */
namespace Pobbles.Game;

/// <summary>The badge collection and the learning server's leaderboards. It also drives the marker on the awards tile.</summary>
public sealed partial class UIPopup_Awards : UIPopup<UIPopup_Awards>
{
    const string BADGES_TITLE = "Badges";

    Text m_Title;
    Tabs m_SelectionTabs;
    SceneObject m_BadgesPage;
    SceneObject m_LeaderboardPage;
    SceneObject m_InfoPage;
    Grid m_BadgeCollection;
    Text m_InfoText;
    Button m_WebPageButton;
    SceneObject? m_TileAlert;

    /// <summary>The boards that this child has, in the order of the tabs after the first.</summary>
    AwardsBoard[] m_Boards = [];

    /// <summary>Null while the badges are shown.</summary>
    AwardsBoard? m_Board;
    string m_TargetTitle = "";

    public static bool IsRewardWaiting => GlimraRewardsManager.Instance!.currentRewardsToClaim != GlimraRewardsType.none;

    /// <summary>Opens on the badges, or on the Glimra points if a reward is waiting there.</summary>
    public override void Open()
    {
        m_Boards =
        [
            .. AwardsBoard.All.Where(a_Board => a_Board.Type != ScolaLeaderboardType.B2b || StartingTutorial.IsBusinessUser),
        ];
        m_UIGroup.Open();
        m_SelectionTabs.Names = [BADGES_TITLE, .. m_Boards.Select(a_Board => a_Board.Tab)];
        ResetFilters();
        getUserGlimraPoints();
        // Tab 0 holds the badges, so the board at index 2 has tab 3. If the board is missing,
        // FindIndex gives -1 and the sum is 0, the badges tab.
        int glimraTab = 1 + Array.FindIndex(m_Boards, a_Board => a_Board.Type == ScolaLeaderboardType.GlimraPts);
        SelectTab(IsRewardWaiting ? glimraTab : 0);
        // Comes after SelectTab, whose target title then appears whole instead of being typed.
        m_Title.Value = m_TargetTitle;
    }

    public override void Close()
    {
        if (!m_UIGroup.Close())
            return;
        m_RequestNumber++;
        AnalyticsManager.Awards_Close();
    }

    public void SelectTab(int a_Index)
    {
        m_SelectionTabs.SetSilently(a_Index);
        m_Board = a_Index == 0 ? null : m_Boards[a_Index - 1];
        if (m_Board == null)
            ViewBadges();
        else
            ViewLeaderboard();
    }

    public void showInfo()
    {
        // Needs a selected board, because m_Board is null on the badges tab.
        m_InfoText.Value = m_Board!.Information;
        m_WebPageButton.Owner.SetActive(m_Board.WebPage != "");
        ActivateNode(m_InfoPage, "Information");
    }

    /// <summary>
    /// showInfo leaves m_Board as it was, so this returns to the same board.
    /// </summary>
    public void hideInfo() => ViewLeaderboard();

    public void VisitWebPage() => WebPage.Open(m_Board!.WebPage);

    protected override void OnFrame()
    {
        // Precedes the Active check, because the tile's marker must also change while the popup is
        // closed.
        m_TileAlert?.SetActive(IsRewardWaiting || BadgesManager.LocalPlayerInstance is { AnyBadgeContainsActiveAlert: true });
        if (!Active)
            return;
        TypeTitle();
        if (m_LeaderboardPage.ActiveSelf)
            AnimateLeaderboard();
    }

    void ViewBadges()
    {
        m_RequestNumber++;
        BadgesDatabase table = BadgesDatabase.Instance!;
        ActivateNode(m_BadgesPage, BADGES_TITLE);
        m_BadgeCollection.Fill<string, UIBadgeTab>(table.SortedBadgesList, (a_Tab, a_ID) => a_Tab.Show(table.GetData(a_ID)!));
        AnalyticsManager.Awards_ShowBadges();
    }

    void ActivateNode(SceneObject a_Page, string a_Title)
    {
        m_TargetTitle = a_Title;
        foreach (SceneObject page in (SceneObject[])[m_BadgesPage, m_LeaderboardPage, m_InfoPage])
            page.SetActive(page == a_Page);
    }

    /// <summary>Erases or types one character.</summary>
    void TypeTitle()
    {
        // Erases until the rest is a prefix of the target, then types. From "Badges" to
        // "Information" takes 6 frames of erasing and 11 of typing. An empty title is a prefix of
        // any target, so the erasing branch never cuts an empty string.
        string shown = m_Title.Value;
        if (!m_TargetTitle.StartsWith(shown, StringComparison.Ordinal))
            m_Title.Value = shown[..^1];
        else if (shown.Length < m_TargetTitle.Length)
            m_Title.Value = m_TargetTitle[..(shown.Length + 1)];
    }
}
