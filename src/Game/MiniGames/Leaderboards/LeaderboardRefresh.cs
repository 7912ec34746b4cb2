/*
 * Holds the ids of boards still to be fetched and asks for them all in one repeating request. An
 * answer goes to the store callback first, then its boards leave the queue, and the waiting
 * callbacks run last, when the new data can be read.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>A queue of boards to fetch. Boards that an answer does not mention are asked for again.</summary>
sealed class LeaderboardRefresh
{
    readonly List<string> m_Queue = [];
    readonly Component m_Host;
    readonly RepeatingRequest m_Request;
    readonly string m_Description;
    readonly Action<List<LeaderboardScore>> m_Store;

    public LeaderboardRefresh(
        Component a_Host,
        string a_Description,
        Action<string[], Action<bool, ServerResponse>> a_Send,
        Action<List<LeaderboardScore>> a_Store
    )
    {
        m_Host = a_Host;
        m_Description = a_Description;
        m_Store = a_Store;
        // Copies the queue at each sending, so repeats leave out answered boards and include newly
        // added ones.
        m_Request = new(a_Host, () => a_Send([.. m_Queue], OnAnswer));
    }

    /// <param name="a_SendNow">Sends even if an earlier request is still being repeated.</param>
    public void Add(IEnumerable<string> a_Ids, Action? a_Callback, bool a_SendNow = false)
    {
        m_Queue.AddRange([.. a_Ids.Where(a_Id => a_Id != "").Except(m_Queue)]);
        // With nothing to fetch, no answer would come, so the callback is not kept either.
        if (m_Queue.Count == 0)
            return;
        m_Request.AddCallback(a_Callback);
        if (a_SendNow || !m_Request.IsRunning)
            m_Request.Start();
    }

    void OnAnswer(bool a_Success, ServerResponse a_Response)
    {
        if (!m_Host.IsAlive())
            return;
        if (!a_Success)
        {
            Log.Warning(
                $"[{m_Host.Owner.Name}] : Failed to get leaderboard {m_Description}! Error code [{a_Response.ErrorCode}] returned with message:\n{a_Response.ErrorMessage}"
            );
            return;
        }
        Log.Info($"[{m_Host.Owner.Name}] : Received response: [get leaderboard {m_Description}]");
        // An answer without entries changes nothing: the boards stay queued, the repeat goes on
        // and the callbacks wait.
        if (a_Response.m_Response.payloadLeaderboardListResp?.entries is not { Count: > 0 } entries)
            return;

        m_Store([.. entries]);
        int answered = m_Queue.RemoveAll(a_Id => entries.Any(a_Entry => a_Entry.levelId == a_Id));
        // With A and B queued and an answer for A only, B is asked for again at once, with its
        // repeats counted from zero.
        if (m_Queue.Count == 0)
            m_Request.Stop();
        else if (answered > 0)
            m_Request.Start();
        m_Request.Notify();
    }
}
