using System.Globalization;

namespace Pobbles.Game;

/// <summary>The fields that a digital time shows even when they are zero.</summary>
[Flags]
public enum BFTimeFormat
{
    Seconds = 1,
    Minutes = 2,
    Hours = 4,
    Days = 8,
    MinSec = Minutes | Seconds,
    HrMin = Hours | Minutes,
    HrMinSec = Hours | MinSec,
    DayHr = Days | Hours,
    DayHrMin = Days | HrMin,
    DayHrMinSec = Days | HrMinSec,
    All = -1,
}

public static partial class HelperFunctions
{
    /// <summary>The two largest fields: "1d 3h", "42m 1s", "9s".</summary>
    public static string GetTimeAsShortString(TimeSpan a_Time) =>
        a_Time switch
        {
            { Days: >= 1 } => $"{a_Time.Days}d {Field(a_Time.Hours, "h")}",
            { Hours: >= 1 } => $"{a_Time.Hours}h {Field(a_Time.Minutes, "m")}",
            { Minutes: >= 1 } => $"{a_Time.Minutes}m {Field(SecondsRoundedUp(a_Time), "s")}",
            _ => $"{SecondsRoundedUp(a_Time)}s",
        };

    /// <summary>
    /// The largest non-zero fields as words: "2 days 5 minutes". <c>a_Parts</c> limits their number; 0 means all.
    /// </summary>
    public static string GetTimeAsLongString(TimeSpan a_Time, int a_Parts)
    {
        (int Count, string Word)[] fields =
        [
            (a_Time.Days, "day"),
            (a_Time.Hours, "hour"),
            (a_Time.Minutes, "minute"),
            (SecondsRoundedUp(a_Time), "second"),
        ];
        IEnumerable<string> parts = fields
            .Where(a_Field => a_Field.Count != 0)
            .Select(a_Field => GetSingularOrPluralWord(a_Field.Count, a_Field.Word, ""));
        return string.Join(' ', a_Parts > 0 ? parts.Take(a_Parts) : parts);
    }

    /// <summary>"1.02:03:04", "02:03:04", "03:04" or "04": showing a field also shows all smaller ones.</summary>
    public static string GetTimeAsDigitalString(float a_Seconds, BFTimeFormat a_Format)
    {
        TimeSpan time = TimeSpan.FromSeconds((long)MathF.Floor(a_Seconds));
        if (a_Format.HasFlag(BFTimeFormat.Days) || time.Days >= 1)
            return Format(@"d\.hh\:mm\:ss");
        if (a_Format.HasFlag(BFTimeFormat.Hours) || time.Hours >= 1)
            return Format(@"hh\:mm\:ss");
        if (a_Format.HasFlag(BFTimeFormat.Minutes) || time.Minutes >= 1)
            return Format(@"mm\:ss");
        if (a_Format.HasFlag(BFTimeFormat.Seconds) || time.Seconds >= 1)
            return Format("ss");
        return "";

        string Format(string a_Pattern) => time.ToString(a_Pattern, CultureInfo.InvariantCulture);
    }

    public static string GetNiceLastUpdateString(string a_ServerTime) => GetNiceLastUpdateString(a_ServerTime, Clock.LocalTime);

    /// <summary>Describes a server timestamp relative to the comparison date: "12 minutes ago".</summary>
    public static string GetNiceLastUpdateString(string a_ServerTime, DateTime a_ComparisonDate)
    {
        TimeSpan past = a_ComparisonDate - GetProperDateTimeFromServerString(a_ServerTime);
        return past switch
        {
            { TotalMinutes: <= 1 } => "a moment ago",
            { TotalMinutes: < 50 } => GetSingularOrPluralWord(past.Minutes, "minute", " ago"),
            { TotalHours: < 20 } => GetSingularOrPluralWord(RoundUp(past.TotalHours), "hour", " ago"),
            { TotalDays: < 7 } => GetSingularOrPluralWord(RoundUp(past.TotalDays), "day", " ago"),
            { TotalDays: < 30 } => GetSingularOrPluralWord(RoundUp(past.TotalDays / 7), "week", " ago"),
            _ => "over a month ago",
        };
    }

    /// <summary>"7 Mar 2019".</summary>
    public static string GenerateDateString(DateTime a_Date) => a_Date.ToString("d MMM yyyy");

    /// <summary>"3 - 9 Mar 2019": the start date omits the year and month that it shares with the end date.</summary>
    public static string GeneratePeriodString(DateTime a_Start, DateTime a_End)
    {
        if (a_Start.Date == a_End.Date)
            return GenerateDateString(a_End);
        string start =
            a_Start.Year != a_End.Year ? GenerateDateString(a_Start)
            : a_Start.Month != a_End.Month ? a_Start.ToString("d MMM")
            : a_Start.Day.ToString();
        return $"{start} - {GenerateDateString(a_End)}";
    }

    static string Field(int a_Count, string a_Unit) => a_Count == 0 ? "" : a_Count + a_Unit;

    static string GetSingularOrPluralWord(int a_Count, string a_Word, string a_Suffix) =>
        $"{a_Count} {a_Word}{(a_Count == 1 ? "" : "s")}{a_Suffix}";

    // Rounded up, so that a running timer never shows 0.
    static int SecondsRoundedUp(TimeSpan a_Time) => RoundUp(a_Time.TotalSeconds % 60);

    static int RoundUp(double a_Value) => (int)MathF.Ceiling((float)a_Value);
}
