namespace Pobbles.Game;

public static class TimeSpanExtensions
{
    /// <summary>The two largest fields as words: "2 days, 1 hour".</summary>
    public static string ToNiceLongString(this TimeSpan a_Time) =>
        a_Time switch
        {
            { Days: not 0 } => Join(Words(a_Time.Days, "day"), a_Time.Hours, "hour"),
            { Hours: >= 1 } => Join(Words(a_Time.Hours, "hour"), a_Time.Minutes, "minute"),
            { Minutes: >= 1 } => Join(Words(a_Time.Minutes, "minute"), a_Time.Seconds, "second"),
            _ => Words(Math.Max(0, a_Time.Seconds), "second"),
        };

    static string Join(string a_First, int a_Count, string a_Word) =>
        a_Count == 0 ? a_First : $"{a_First}, {Words(a_Count, a_Word)}";

    static string Words(int a_Count, string a_Word) => $"{a_Count} {a_Word}{(Math.Abs(a_Count) == 1 ? "" : "s")}";
}

public static class PLXExtensions_TimeSpan
{
    /// <summary>The time that a timer has left, rounded up to whole seconds.</summary>
    public static string ToCountdown(this TimeSpan a_Time) =>
        TimeSpan.FromSeconds(Math.Ceiling(a_Time.TotalSeconds)).ToStringFormat(false, false, false);

    /// <summary>"26h 5m". A field that is zero is omitted unless its flag is set.</summary>
    public static string ToStringFormat(this TimeSpan a_Time, bool a_ShowHours, bool a_ShowMinutes, bool a_ShowSeconds)
    {
        (int Count, string Unit, bool IsShown)[] fields =
        [
            ((int)a_Time.TotalHours, "h", a_ShowHours),
            (a_Time.Minutes, "m", a_ShowMinutes),
            (a_Time.Seconds, "s", a_ShowSeconds),
        ];
        return string.Join(
            ' ',
            fields.Where(a_Field => a_Field.IsShown || a_Field.Count > 0).Select(a_Field => a_Field.Count + a_Field.Unit)
        );
    }
}
