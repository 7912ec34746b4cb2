/*
 * Requests the chosen leaderboard and shows the reply. ViewLeaderboard sets up the filters for the
 * type of m_Board, raises m_RequestNumber and sends the request. The callbacks are wrapped by
 * IfStillWanted, so only the latest request reaches OnLeaderboardsResponse or the error popup. The
 * response fills m_Ranking and may correct m_CountDownTo, from which AnimateLeaderboard works out
 * the time left while it unfolds the rows.
 */
using System.Globalization;

namespace Pobbles.Game;

// Asking for a leaderboard and showing the reply.
public sealed partial class UIPopup_Awards
{
    const float ROWS_UNFOLDED_PER_SECOND = 7;
    const int QUARTER = 3;
    const int DAYS_PER_WEEK = 7;

    /// <summary>The months of each choice in the period drop-down.</summary>
    static readonly int[] s_Periods = [GlimraRewardsManager.MONTH, QUARTER, GlimraRewardsManager.YEAR];

    SocialList m_Ranking;
    DropDown m_GradeDropdown;
    DropDown m_PeriodDropdown;
    DropDown m_ClassDropdown;
    Text m_PeriodTitle;
    Text m_CountDownText;
    Text m_UserGlimraPointsText;

    /// <summary>Incremented whenever the child moves on, so that a late reply is dropped.</summary>
    int m_RequestNumber;

    /// <summary>In UTC, on the learning server's clock.</summary>
    DateTime m_CountDownTo;
    /// <summary>
    /// Server time minus the device's UTC time. It stays zero until a reply tells the server's
    /// time.
    /// </summary>
    TimeSpan m_ServerTimeDiff;
    float m_UnfoldedRows;

    static ScolaUser Child => ScolaServerManager.GetCurrentUser()!;
    /// <summary>
    /// The drop-down counts from 0 and grades from 1.
    /// </summary>
    int ChosenGrade => m_GradeDropdown.Chosen + 1;

    public void onDropdownSelect() => ViewLeaderboard();

    void ResetFilters()
    {
        // Grade 4 selects entry 3. A missing or unreadable grade selects the first entry.
        m_GradeDropdown.SetSilently(int.TryParse(Child.profile?.gradeID, out int grade) ? grade - 1 : 0);
        bool isYearly = GlimraRewardsManager.Instance!.currentRewardsToClaim == GlimraRewardsType.yearly;
        m_PeriodDropdown.SetSilently(isYearly ? s_Periods.Length - 1 : 0);
    }

    void ViewLeaderboard()
    {
        ScolaLeaderboardType type = m_Board!.Type;
        // Must come before the callbacks are made, because they remember this number.
        m_RequestNumber++;
        ActivateNode(m_LeaderboardPage, m_Board.Title);
        m_GradeDropdown.Owner.SetActive(type is ScolaLeaderboardType.B2b or ScolaLeaderboardType.GlimraPts);
        m_ClassDropdown.Owner.SetActive(type == ScolaLeaderboardType.B2b);
        m_PeriodDropdown.Owner.SetActive(type == ScolaLeaderboardType.GlimraPts);
        m_UserGlimraPointsText.Owner.SetActive(type == ScolaLeaderboardType.GlimraPts);
        m_Ranking.ShowLoading();
        m_PeriodTitle.Value = "";
        DateTime today = Clock.LocalTime.Date;
        // Sunday is day 0, so a Wednesday gives 4 days and a Sunday 7: the count runs to the start
        // of the next Sunday in local time. An end date in the reply replaces it.
        m_CountDownTo = today.AddDays(DAYS_PER_WEEK - (int)today.DayOfWeek).ToUniversalTime();
        switch (type)
        {
            case ScolaLeaderboardType.Normal:
                AnalyticsManager.Awards_ShowLeaderboards();
                ScolaServerManager.GetLeaderboards(OnReply(true), OnError());
                break;
            case ScolaLeaderboardType.Multiplayer:
                AnalyticsManager.Leaderboard_MultiplayerShow();
                ScolaServerManager.GetMultiplayerLeaderboard(OnReply(true), OnError());
                break;
            case ScolaLeaderboardType.B2b:
                ViewB2BLeaderboard();
                break;
            case ScolaLeaderboardType.GlimraPts:
                ViewGlimraPoints();
                break;
        }
    }

    void ViewB2BLeaderboard()
    {
        AnalyticsManager.Awards_ShowLeaderboards();
        // The board needs a class name, so the class list is fetched first and the board is
        // requested from its callback. Both steps share one request number, and choosing anything
        // else in between drops the rest.
        ScolaServerManager.GetClassListBySchoolGrade(
            Child.profile!.schoolName,
            $"{ChosenGrade}",
            IfStillWanted<string>(OnClassList),
            OnError("Get Class list Failed")
        );

        void OnClassList(string a_Text)
        {
            // An unreadable reply gives an empty list, which is treated like a school without
            // classes.
            List<object?> classes =
                (MiniJSON.jsonDecode(a_Text) as ReplyObject)?.GetValueOrDefault("results") as List<object?> ?? [];
            m_ClassDropdown.Choices = [.. classes.OfType<ReplyObject>().Select(a_Class => a_Class.Text("group_name"))];
            bool hasClasses = m_ClassDropdown.Choices.Count > 0;
            m_ClassDropdown.Owner.SetActive(hasClasses);
            ScolaServerManager.GetB2BLeaderboard(
                ChosenGrade,
                hasClasses ? m_ClassDropdown.ChosenText : "NoClass",
                OnReply(false),
                OnError()
            );
        }
    }

    void ViewGlimraPoints()
    {
        AnalyticsManager.Leaderboard_GlimraShow();
        int months = s_Periods[m_PeriodDropdown.Chosen];
        DateTime now = Clock.LocalTime;
        // Integer division finds the first month of the period. For August, a quarter gives 7 / 3
        // * 3 + 1 = 7, so July; a year gives 1 and a single month 8.
        DateTime first = new(now.Year, (now.Month - 1) / months * months + 1, 1, 0, 0, 0, DateTimeKind.Local);
        // A quarter gives way to the next on its last day.
        if (months == QUARTER && now > first.AddMonths(QUARTER).AddDays(-1))
            first = first.AddMonths(QUARTER);
        // For the quarter from July this is 30 September at 0:00, and the title reads July -
        // September.
        DateTime last = first.AddMonths(months).AddDays(-1);
        m_CountDownTo = last.ToUniversalTime();
        m_PeriodTitle.Value = months switch
        {
            GlimraRewardsManager.YEAR => $"{now.Year}",
            QUARTER => FormattableString.Invariant($"{first:MMMM} - {last:MMMM}"),
            _ => FormattableString.Invariant($"{first:MMMM}"),
        };
        // The child gets an extra row only on the board of their own grade.
        ScolaServerManager.GetGlimraLeaderboard(
            ChosenGrade,
            months,
            OnReply($"{ChosenGrade}" == Child.profile?.gradeID),
            OnError()
        );
    }

    /// <summary>
    /// Remembers the request number at the time of wrapping and compares it when the reply comes.
    /// If request 4 is pending and the child picks another filter, the number becomes 5 and reply 4
    /// is dropped. A reply that comes after the popup is gone is dropped as well.
    /// </summary>
    Action<T> IfStillWanted<T>(Action<T> a_Action)
    {
        int request = m_RequestNumber;
        return a_Value =>
        {
            if (this.IsAlive() && request == m_RequestNumber)
                a_Action(a_Value);
        };
    }

    Action<ReplyObject?> OnReply(bool a_AddOwnRow) =>
        IfStillWanted<ReplyObject?>(a_Reply => OnLeaderboardsResponse(LeaderboardReply.From(a_Reply), a_AddOwnRow));

    Action<string> OnError(string a_Title = "Error") => IfStillWanted<string>(a_Error => OnGotLeaderboardError(a_Title, a_Error));

    void OnGotLeaderboardError(string a_Title, string a_Error)
    {
        m_Ranking.ShowNotice(null);
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup(a_Title, a_Error, "Okay", Close, Close);
    }

    /// <param name="a_AddOwnRow">Whether the child gets a row even if the board does not list them.</param>
    void OnLeaderboardsResponse(LeaderboardReply? a_Board, bool a_AddOwnRow)
    {
        if (a_Board == null)
        {
            OnGotLeaderboardError("Error", "The leaderboard could not be read.");
            return;
        }
        // Lets the new rows unfold from the top again.
        m_UnfoldedRows = 0;
        m_CountDownTo = a_Board.End ?? m_CountDownTo;
        if (a_Board.Entries is [ScolaLeaderboardData leader, ..])
            m_PeriodTitle.Value = leader.date.ToLocalTime().ToString("dddd d MMMM yyyy H:mm", CultureInfo.InvariantCulture);

        // A copy, so that the child's extra row does not count as a player in NoticeFor.
        List<ScolaLeaderboardData> rows = [.. a_Board.Entries];
        // Found before the extra row is added, which would otherwise make every child seem ranked.
        bool isRanked = rows.Exists(a_Entry => a_Entry.userId == Child.id);
        if (a_AddOwnRow && !isRanked)
        {
            // The server's entry is used only if it has both an id and a name. Otherwise the row
            // is made from the child's own id and name, with zeros.
            rows.Add(
                a_Board.Own is { userId: not "", name: not "" } own ? own : new(Child.id, Child.userName, 0, 0, 0, Clock.Utc)
            );
        }
        foreach (ScolaLeaderboardData entry in rows)
            m_Ranking.Add<UISubjectLeaderboardTab>().Initialise(entry, entry.userId == Child.id);
        m_Ranking.ShowNotice(NoticeFor(a_Board.Entries.Count, isRanked));
    }

    string? NoticeFor(int a_Players, bool a_IsRanked)
    {
        // With two or more players the board speaks for itself, and null shows no notice.
        if (a_Players > 1)
            return null;
        return a_IsRanked ? "You are at the top!\nWho will be the next to join you?" : m_Board!.Invitation;
    }

    /// <summary>
    /// The total does not depend on the chosen board, so the reply is checked only for a living
    /// popup and not for the request number. The same reply sets the clock difference for the
    /// countdown.
    /// </summary>
    void getUserGlimraPoints() =>
        ScolaServerManager.GetUserGlimraPoints(
            a_Text =>
            {
                if (!this.IsAlive() || MiniJSON.jsonDecode(a_Text) is not ReplyObject reply)
                    return;
                m_UserGlimraPointsText.Value = reply.ContainsKey("point") ? $"All your points: {reply.Text("point")}" : "";
                // The subtraction binds tighter than ??, and gives null if the server's time
                // cannot be read. The earlier difference is then kept.
                m_ServerTimeDiff = ServerTimeOf(reply) - Clock.Utc ?? m_ServerTimeDiff;
            },
            a_Error => Log.Warning(a_Error)
        );

    /// <summary>
    /// Accepts the time as text or as milliseconds. The Z is matched as a plain letter, so the UTC
    /// digits are taken as they stand, without conversion to local time.
    /// </summary>
    static DateTime? ServerTimeOf(ReplyObject a_Reply) =>
        DateTime.TryParseExact(
            a_Reply.Text("now"),
            "yyyy-MM-dd'T'HH:mm:ss.fff'Z'",
            CultureInfo.InvariantCulture,
            DateTimeStyles.None,
            out DateTime now
        )
            ? now
            : LeaderboardReply.TimeOf(a_Reply, "now");

    /// <summary>
    /// Needs a call each frame, since it adds the frame's time to the unfolding.
    /// </summary>
    void AnimateLeaderboard()
    {
        TimeSpan left = m_CountDownTo - (Clock.Utc + m_ServerTimeDiff);
        // 2 days, 5 hours and 7 minutes read 2d 5:07 left.
        m_CountDownText.Value = $"{left.Days}d {left.Hours}:{left.Minutes:00} left";
        m_UnfoldedRows += ROWS_UNFOLDED_PER_SECOND * Clock.UnscaledDelta;
        // At 2.5 unfolded rows, the first two have full height, the third half and the others
        // none.
        foreach ((int index, UISubjectLeaderboardTab row) in m_Ranking.Rows<UISubjectLeaderboardTab>().Index())
            row.Owner.LocalScale = new(1, Math.Clamp(m_UnfoldedRows - index, 0, 1), 1);
    }
}
