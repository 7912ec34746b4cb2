/*
 * Keeps one cache entry per board, with the player's own row and the top rows, and fills it from
 * three repeating requests. Reads come from the cache at once, so a caller that needs fresh data
 * asks for a refresh and reads again in its callback. A submission first gathers rows in a list,
 * and when the server has accepted them, both kinds of entries are fetched anew for the boards
 * concerned. Answers may arrive after the scene is gone, so they are dropped once the component is
 * no longer alive.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>Fetches and caches the game server's leaderboards for one mini-game scene, and submits scores to them.</summary>
public sealed class LeaderboardDataManager : BehaviourSingleton<LeaderboardDataManager>
{
    const int TOP_COUNT = Constants.MINIGAME_LEADERBOARD_TOP_PLAYERS_DISPLAYED_COUNT;

    sealed class LeaderboardData
    {
        public LeaderboardScore? m_LocalPlayerLeaderboardScore;
        public List<LeaderboardScore> m_LeaderboardTopPlayers = [];
    }

    readonly Dictionary<string, LeaderboardData> m_LeaderboardDataDict = [];
    readonly List<LeaderboardScore> m_NewLeaderboardScoresToSubmit = [];
    readonly LeaderboardRefresh m_TopLists,
        m_OwnEntries;
    readonly RepeatingRequest m_Submission;
    /// <summary>
    /// Goes up with each call that adds rows and down with each accepted answer. The rows are kept
    /// until it is back at zero, because an answer does not tell which of them it covers.
    /// </summary>
    int m_AsyncSubmitNewLeaderboardScoreRequestsSent;

    public LeaderboardDataManager()
    {
        m_TopLists = new(
            this,
            $"top {TOP_COUNT}",
            (a_Ids, a_Answer) => ServerManager.LeaderboardList(a_Ids, 0, TOP_COUNT, a_Answer),
            StoreTopLists
        );
        m_OwnEntries = new(
            this,
            "single user scores",
            (a_Ids, a_Answer) => ServerManager.LeaderboardListSingleUser(a_Ids, ServerManager.m_CurrentUserID, a_Answer),
            StoreOwnEntries
        );
        // The list is read at each sending, so a repeat also carries rows that were added after
        // the first attempt.
        m_Submission = new(this, () => ServerManager.LeaderboardSubmit(m_NewLeaderboardScoresToSubmit, OnSubmitted));
    }

    /// <summary>The callback runs after the first answer that has entries.</summary>
    public void AsyncRefreshLeaderboardFullList(string[] a_Ids, Action? a_Callback) => m_TopLists.Add(a_Ids, a_Callback);

    /// <inheritdoc cref="AsyncRefreshLeaderboardFullList"/>
    public void AsyncRefreshLocalPlayerLeaderboardScore(string[] a_Ids, Action? a_Callback) =>
        m_OwnEntries.Add(a_Ids, a_Callback);

    public void AsyncSubmitNewLocalPlayerLeaderboardScores(List<LeaderboardScore> a_Rows, Action? a_Callback)
    {
        // Registered before the check for new rows, so a caller whose rows are all waiting already
        // is still told when that submission succeeds.
        m_Submission.AddCallback(a_Callback);
        LeaderboardScore[] added =
        [
            .. a_Rows.Where(a_Row => !string.IsNullOrEmpty(a_Row.levelId)).Except(m_NewLeaderboardScoresToSubmit),
        ];
        if (added.Length == 0)
            return;
        m_NewLeaderboardScoresToSubmit.AddRange(added);
        m_AsyncSubmitNewLeaderboardScoreRequestsSent++;
        m_Submission.Start();
    }

    /// <summary>A copy of the player's cached entry, or null.</summary>
    public LeaderboardScore? GetLocalPlayerLeaderboardScore(string a_Id)
    {
        if (m_LeaderboardDataDict.GetValueOrDefault(a_Id)?.m_LocalPlayerLeaderboardScore is not { } own)
            return null;
        // Callers change what they get: MiniGameManager writes a new score into it before
        // submitting. With the cached object itself, the new score would count as the player's
        // best before the server had accepted it.
        return new()
        {
            levelId = own.levelId,
            rank = own.rank,
            score = own.score,
            screenName = own.screenName,
            userName = own.userName,
        };
    }

    /// <summary>The cached top rows, followed by the player's own if it ranks below them. Null for an unknown board.</summary>
    public List<LeaderboardScore>? GetLeaderboardFullList(string a_Id)
    {
        if (!m_LeaderboardDataDict.TryGetValue(a_Id, out LeaderboardData? board))
            return null;
        List<LeaderboardScore> rows = [.. board.m_LeaderboardTopPlayers];
        // A player within the top rows is expected among them already, and adding the row would
        // show it twice.
        if (GetLocalPlayerLeaderboardScore(a_Id) is { rank: > TOP_COUNT } own)
            rows.Add(own);
        return rows;
    }

    LeaderboardData BoardOf(string? a_Id)
    {
        m_LeaderboardDataDict.TryAdd(a_Id ?? "", new());
        return m_LeaderboardDataDict[a_Id ?? ""];
    }

    void StoreTopLists(List<LeaderboardScore> a_Entries)
    {
        for (int i = 0; i < a_Entries.Count; i++)
        {
            if (a_Entries[i].rank <= 0)
                a_Entries[i].rank = i + 1;
        }
        // Only boards with entries in the answer are replaced. The others keep the rows they had.
        foreach (IGrouping<string?, LeaderboardScore> board in a_Entries.GroupBy(a_Entry => a_Entry.levelId))
            BoardOf(board.Key).m_LeaderboardTopPlayers = [.. board];
    }

    void StoreOwnEntries(List<LeaderboardScore> a_Entries)
    {
        foreach (LeaderboardScore entry in a_Entries)
            BoardOf(entry.levelId).m_LocalPlayerLeaderboardScore = entry;
    }

    void OnSubmitted(bool a_Success, ServerResponse a_Response)
    {
        if (!this.IsAlive())
            return;
        // The repeat is left running after a failure, so the same rows are sent again later.
        if (!a_Success)
        {
            Log.Warning($"[{Owner.Name}] : Failed to submit scores: {a_Response}");
            return;
        }
        if (a_Response.m_Response.payloadLeaderboardSubmitResp == null)
            return;
        m_AsyncSubmitNewLeaderboardScoreRequestsSent = Math.Max(0, m_AsyncSubmitNewLeaderboardScoreRequestsSent - 1);
        if (m_AsyncSubmitNewLeaderboardScoreRequestsSent > 0)
        {
            m_Submission.Start();
            return;
        }

        // The ids are copied out before the list is cleared, as the refreshes below still need
        // them.
        string[] ids = [.. m_NewLeaderboardScoresToSubmit.Select(a_Row => a_Row.levelId!)];
        m_NewLeaderboardScoresToSubmit.Clear();
        m_Submission.Stop();
        // A board that was empty is only polled now and then, but the new score should show at once.
        m_OwnEntries.Add(ids, null, a_SendNow: true);
        m_TopLists.Add(ids, null, a_SendNow: true);
        // Comes last, so a callback that refreshes the same boards finds them queued and their
        // requests running, and sends nothing twice.
        m_Submission.Notify();
    }
}
