using System.Globalization;

namespace Pobbles.Game;

public static partial class HelperFunctions
{
    public const string SERVER_DATE_TIME_FORMAT_STRING = "yyyy-MM-dd-HH:mm:ss.fff";
    const string SERVER_DATE_TIME_FORMAT_STRING_ALT = "yyyy-M-d-H:m:s.fff";

    /// <summary>Parses a server UTC timestamp into local time. Returns the current time if it cannot be parsed.</summary>
    public static DateTime GetProperDateTimeFromServerString(string? a_Text)
    {
        if (TryParseServerTime(a_Text, SERVER_DATE_TIME_FORMAT_STRING, out DateTime time))
            return time;
        Log.Warning($"Exception parsing date - input string is [{a_Text}].");
        if (TryParseServerTime(a_Text, SERVER_DATE_TIME_FORMAT_STRING_ALT, out time))
            return time;
        Log.Warning("Second exception parsing input string.");
        return Clock.LocalTime;
    }

    /// <summary>Formats the time without converting it to UTC.</summary>
    public static string GetServerStringFromProperDateTime(DateTime a_Time) =>
        a_Time.ToString(SERVER_DATE_TIME_FORMAT_STRING, CultureInfo.InvariantCulture);

    /// <summary>
    /// The absolute number of whole days between two dates. Throws <see cref="FormatException"/> for an invalid date.
    /// </summary>
    public static int GetDateDifferenceInDays(string a_First, string a_Second) =>
        Math.Abs((DateTime.Parse(a_First) - DateTime.Parse(a_Second)).Days);

    static bool TryParseServerTime(string? a_Text, string a_Format, out DateTime a_Time) =>
        DateTime.TryParseExact(a_Text, a_Format, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out a_Time);
}
