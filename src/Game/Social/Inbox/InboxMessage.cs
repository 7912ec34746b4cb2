using System.Globalization;

namespace Pobbles.Game;

/// <summary>A message in the system inbox.</summary>
/// <param name="ID">Null for a push message, which the learning server does not know.</param>
/// <param name="Content">A small subset of HTML, see <see cref="InboxMarkup"/>.</param>
public sealed record InboxMessage(string? ID, string Title, string Content, string Type, bool IsNew, string Date)
{
    const string DAY_FORMAT = "yyyy-MM-dd";

    /// <summary>Reads the messages that apply on that day, last first. Null if the reply holds no list of messages.</summary>
    public static List<InboxMessage>? ReadReply(string a_Reply, DateOnly a_Today)
    {
        if ((MiniJSON.jsonDecode(a_Reply) as ReplyObject)?.GetValueOrDefault("notification") is not List<object?> messages)
            return null;
        return [.. messages.OfType<ReplyObject>().Where(a_Message => AppliesOn(a_Message, a_Today)).Select(Read).Reverse()];
    }

    public static string FormatDay(DateTime a_Time) => a_Time.ToString(DAY_FORMAT, CultureInfo.InvariantCulture);

    static InboxMessage Read(ReplyObject a_Message) =>
        new(
            a_Message.Text("_id"),
            a_Message.Text("title"),
            a_Message.Text("content"),
            a_Message.Text("type"),
            a_Message.Text("flag").Equals("false", StringComparison.OrdinalIgnoreCase),
            DayText(a_Message, "createDate")
        );

    /// <summary>A message without two readable dates always applies.</summary>
    static bool AppliesOn(ReplyObject a_Message, DateOnly a_Day)
    {
        if (ReadDay(a_Message, "startDate") is not { } start || ReadDay(a_Message, "endDate") is not { } end)
            return true;
        return start <= a_Day && a_Day <= end;
    }

    static string DayText(ReplyObject a_Message, string a_Key) => a_Message.Text(a_Key).Split('T')[0];

    static DateOnly? ReadDay(ReplyObject a_Message, string a_Key) =>
        DateOnly.TryParseExact(DayText(a_Message, a_Key), DAY_FORMAT, CultureInfo.InvariantCulture, default, out DateOnly day)
            ? day
            : null;
}
