using System.Globalization;

namespace Pobbles.Game;

public enum ZippysChallengeState
{
    NoTourney,
    StartingSoon,
    Active,
    Ended,
    PlayerCompleted,
}

/// <summary>The learning server's description of the current tournament and of the player's progress in it. Dates are UTC.</summary>
public sealed class TournamentStatus
{
    const int FEE_PER_LEVEL = 30;

    readonly ReplyObject m_Reply;

    public DateTime PreviewDate { get; }
    public DateTime StartDate { get; }
    public DateTime EndDate { get; }

    /// <summary>The server's time of the reply, if it sent one.</summary>
    public DateTime? Now { get; }

    public int Total { get; }

    /// <summary>The number of questions that the player has answered.</summary>
    public int Count { get; }
    public int Score => (int)Number(m_Reply, "score");
    public double Seconds => Number(m_Reply, "time");

    /// <summary>For the first places, in order. Each maps "coin", "wisdom" and "glimra" to a text such as "100+20".</summary>
    public List<ReplyObject> Prizes => [.. (m_Reply.GetValueOrDefault("prizes") as List<object?> ?? []).OfType<ReplyObject>()];

    TournamentStatus(ReplyObject a_Reply, DateTime a_Preview, DateTime a_Start, DateTime a_End)
    {
        m_Reply = a_Reply;
        PreviewDate = a_Preview;
        StartDate = a_Start;
        EndDate = a_End;
        Now = Date(a_Reply, "now");
        Total = (int)Number(a_Reply, "total");
        Count = (int)Number(a_Reply, "count");
    }

    /// <summary>Null unless the reply has the three dates.</summary>
    public static TournamentStatus? Read(ReplyObject a_Reply)
    {
        if (Date(a_Reply, "startDate") is not { } start || Date(a_Reply, "endDate") is not { } end)
            return null;
        return Date(a_Reply, "previewDate") is { } preview ? new(a_Reply, preview, start, end) : null;
    }

    public string Text(string a_Key, string a_Default = "") => m_Reply.Text(a_Key, a_Default);

    public ZippysChallengeState StateAt(DateTime a_Now)
    {
        if (a_Now > EndDate)
            return ZippysChallengeState.Ended;
        if (a_Now <= StartDate)
            return a_Now > PreviewDate ? ZippysChallengeState.StartingSoon : ZippysChallengeState.NoTourney;
        return Total > 0 && Count >= Total ? ZippysChallengeState.PlayerCompleted : ZippysChallengeState.Active;
    }

    public int FeeAtLevel(int a_Level)
    {
        if (!m_Reply.ContainsKey("cost"))
            return 0;
        return (int)Math.Clamp(Number(m_Reply, "cost") + FEE_PER_LEVEL * (a_Level - 1), 0, int.MaxValue);
    }

    /// <summary>0 if the value is missing, negative or not a number.</summary>
    internal static double Number(ReplyObject a_Object, string a_Key)
    {
        bool isNumber = double.TryParse(a_Object.Text(a_Key), CultureInfo.InvariantCulture, out double number);
        return isNumber && double.IsFinite(number) ? Math.Max(0, number) : 0;
    }

    static DateTime? Date(ReplyObject a_Reply, string a_Key)
    {
        double milliseconds = Number(a_Reply, a_Key);
        // The upper limit leaves room for adding the clock's offset.
        double limit = (DateTime.MaxValue.AddYears(-1000) - DateTime.UnixEpoch).TotalMilliseconds;
        return milliseconds > 0 && milliseconds < limit ? DateTime.UnixEpoch.AddMilliseconds(milliseconds) : null;
    }
}
