namespace Pobbles.Game;

/// <summary>How the reports write their figures.</summary>
static class ReportText
{
    const int SECONDS_PER_HOUR = 3600;

    /// <summary>Rounded to a whole number, halves to the even neighbour.</summary>
    public static string Percent(double a_Percentage) => $"{Math.Round(a_Percentage):0}%";

    /// <summary>"2h 5m", or "12m 30s" under an hour, so that short times neither vanish nor add up wrongly.</summary>
    public static string Duration(long a_Seconds)
    {
        if (a_Seconds <= 0)
            return "0m";
        long shown = a_Seconds < SECONDS_PER_HOUR ? a_Seconds : a_Seconds - a_Seconds % 60;
        return TimeSpan.FromSeconds(Math.Min(shown, int.MaxValue)).ToStringFormat(false, false, false);
    }

    /// <summary>The server's times are UTC, in which an evening's quiz may fall on the next day.</summary>
    public static DateTime Local(DateTime a_Time) => a_Time.Kind == DateTimeKind.Utc ? a_Time.ToLocalTime() : a_Time;

    public static string Count(long a_Count, string a_Noun) => a_Count == 1 ? $"1 {a_Noun}" : $"{a_Count} {a_Noun}s";

    public static string Verdict(int a_Rating) =>
        a_Rating switch
        {
            <= 0 => "Not started",
            <= 2 => "Needs help",
            3 => "Almost there",
            4 => "Good",
            _ => "Excellent",
        };

    public static string Period(ReportInterval a_Interval) =>
        a_Interval switch
        {
            ReportInterval.daily => "the last 24 hours",
            ReportInterval.weekly => "the last 7 days",
            ReportInterval.monthly => "the last month",
            _ => "the last 3 months",
        };

    /// <summary>The name of a row that has a detail page.</summary>
    public static string NameOf(ScolaReportData a_Row) =>
        a_Row switch
        {
            ScolaReportData_TopicData topic => topic.TopicName,
            ScolaReportData_TopicAttemptedData topic => topic.TopicName,
            ScolaReportData_TopicTimeSpentData topic => topic.TopicName,
            ScolaReportData_SubtopicData subtopic => subtopic.SubtopicName,
            ScolaReportData_PracticeData practice => practice.PracticeName,
            ScolaReportData_TopicalData exercise => exercise.TopicalName,
            _ => throw new ArgumentException($"{a_Row.GetType().Name} has no detail page."),
        };
}
