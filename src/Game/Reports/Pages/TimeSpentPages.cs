/*
 * Two pages on time spent: a donut that splits a period between topics, and a bar chart for a
 * single topic, opened by clicking a share of the donut. Both take their lengths from the seconds
 * and write them through ReportText.Duration. The topic page also fetches the split by subject to
 * fill its list of choices, which is left empty if that fetch brings nothing.
 */
namespace Pobbles.Game;

/// <summary>How the time of a period splits between the topics.</summary>
public sealed class TimeSpentBySubjectPage : ReportPage<ScolaServerResponse_GetChildReport_TimeSpentBySubject>
{
    ReportDonut m_Donut;

    public override ReportRequest Request => ScolaServerManager.GetChildReport_TimeSpentBySubject;

    protected override bool Fill(ScolaServerResponse_GetChildReport_TimeSpentBySubject a_Report)
    {
        long seconds = a_Report.Data.Sum(a_Topic => a_Topic.SecondsSpent);
        // Drawn even for a total of 0, with "0m" in the middle; the false result then marks the
        // report as empty.
        m_Donut.Show(ReportText.Duration(seconds), "in quizzes\nand lessons", a_Report.Data.Select(ShareOf));
        return seconds > 0;
    }

    /// <summary>
    /// The seconds set the size of the share, while the percentage in the cell is the report's own
    /// figure and is only rounded here.
    /// </summary>
    ReportShare ShareOf(ScolaReportData_TopicTimeSpentData a_Topic) =>
        new(
            a_Topic.TopicName,
            a_Topic.SecondsSpent,
            [ReportText.Duration(a_Topic.SecondsSpent), ReportText.Percent(a_Topic.Percentage)],
            () => Popup.ShowDetail<TimeSpentByTopicPage>(a_Topic)
        );
}

/// <summary>One bar for each subtopic of a topic, or for each practice.</summary>
public sealed class TimeSpentByTopicPage : ReportPage<ScolaServerResponse_GetChildReport_TimeSpentByTopic>
{
    const int SCALE_STEP_MINUTES = 30;

    ReportChart m_Chart;

    public override ReportRequest Request => ScolaServerManager.GetChildReport_TimeSpentByTopic;

    /// <summary>Offers the topics of the longest period, whichever period is shown.</summary>
    public override void LoadChoices() =>
        Popup.Fetch<ScolaServerResponse_GetChildReport_TimeSpentBySubject>(
            ScolaServerManager.GetChildReport_TimeSpentBySubject,
            ReportInterval.quarterly,
            null,
            a_Topics => Popup.SetChoices(a_Topics?.Data ?? [])
        );

    protected override bool Fill(ScolaServerResponse_GetChildReport_TimeSpentByTopic a_Report)
    {
        // Without rows there is no maximum to build the scale from, and Max would throw.
        if (a_Report.Data.Count == 0)
            return false;
        ChartScale scale = ChartScale.Covering(a_Report.Data.Max(a_Row => a_Row.MinutesSpent), SCALE_STEP_MINUTES, 4);
        m_Chart.Show("Time spent (minutes)", scale, [.. a_Report.Data.Select(BarOf)]);
        return true;
    }

    /// <summary>
    /// Dividing by 60d keeps the fraction: 90 seconds make a bar of 1.5 minutes, where whole
    /// division would give 1.
    /// </summary>
    static ReportBar BarOf(ScolaReportData_SubtopicTimeSpentData a_Row) =>
        new(a_Row.SubtopicName, a_Row.SecondsSpent / 60d, ReportText.Duration(a_Row.SecondsSpent));
}
