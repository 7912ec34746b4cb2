namespace Pobbles.Game;

/// <summary>A chart of right and wrong answers, as shares or as counts.</summary>
public abstract class QuestionChartPage<TReport> : ReportPage<TReport>
    where TReport : ChildReport
{
    ReportChart m_Chart;

    /// <summary>The scale of counts ends at a multiple of this.</summary>
    [Authored]
    int m_ScaleStep = 30;

    /// <param name="a_Decorate">Adds to the bar at the given index.</param>
    protected bool ShowCounts(QuestionCount[] a_Counts, Func<ReportBar, int, ReportBar>? a_Decorate = null)
    {
        if (a_Counts.Length == 0)
            return false;
        ReportDataDisplayFormat format = Popup.Format;
        ChartScale scale =
            format == ReportDataDisplayFormat.absolute
                ? ChartScale.Covering(a_Counts.Max(a_Count => a_Count.Total), m_ScaleStep, 4)
                : new(100, 4, "%");
        IEnumerable<ReportBar> bars = a_Counts.Select(a_Count => a_Count.Bar(format));
        string caption = $"{ReportText.Count(a_Counts.Sum(a_Count => a_Count.Total), "question")} attempted";
        m_Chart.Show(caption, scale, [.. a_Decorate == null ? bars : bars.Select(a_Decorate)]);
        return true;
    }
}

/// <summary>One bar for each subtopic of a topic.</summary>
public sealed class QuestionsAttemptedByTopicPage
    : QuestionChartPage<ScolaServerResponse_GetChildReport_QuestionsAttemptedByTopic>
{
    public override ReportRequest Request => ScolaServerManager.GetChildReport_QuestionsAttemptedByTopic;

    /// <summary>Offers the topics of the longest period, whichever period is shown.</summary>
    public override void LoadChoices() =>
        Popup.Fetch<ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubject>(
            ScolaServerManager.GetChildReport_QuestionsAttemptedBySubject,
            ReportInterval.quarterly,
            null,
            a_Topics => Popup.SetChoices(a_Topics?.Data ?? [])
        );

    protected override bool Fill(ScolaServerResponse_GetChildReport_QuestionsAttemptedByTopic a_Report) =>
        ShowCounts([
            .. a_Report.Data.Select(a_Row => new QuestionCount(a_Row.TopicName, a_Row.QuestionsCorrect, a_Row.QuestionsWrong)),
        ]);
}

/// <summary>One bar for each quiz of a subtopic. A quiz with mistakes can be reviewed.</summary>
public sealed class QuestionsAttemptedBySubtopicPage
    : QuestionChartPage<ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubtopic>
{
    public override ReportRequest Request => ScolaServerManager.GetChildReport_QuestionsAttemptedBySubtopic;

    protected override bool Fill(ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubtopic a_Report) =>
        ShowCounts([.. a_Report.Data.Select(CountOf)], (a_Bar, a_Index) => WithReview(a_Bar, a_Report.Data[a_Index]));

    static QuestionCount CountOf(ScolaReportData_SubtopicAttemptData a_Attempt, int a_Index) =>
        new(ReportBar.AttemptName(a_Index, a_Attempt.AttemptDate), a_Attempt.QuestionsCorrect, a_Attempt.QuestionsWrong);

    ReportBar WithReview(ReportBar a_Bar, ScolaReportData_SubtopicAttemptData a_Attempt) =>
        a_Bar with
        {
            Rating = a_Attempt.Rating,
            Action =
                a_Attempt.QuestionsWrong > 0 && a_Attempt.IsReviewable ? ("Review", () => Popup.ReviewAttempt(a_Attempt)) : null,
        };
}

/// <summary>One bar for each assessment and exercise.</summary>
public sealed class PracticesPage : QuestionChartPage<ScolaServerResponse_GetChildReport_Practices>
{
    public override ReportRequest Request => ScolaServerManager.GetChildReport_Practices;

    protected override bool Fill(ScolaServerResponse_GetChildReport_Practices a_Report) =>
        ShowCounts([
            .. a_Report.Data.Select(a_Row => new QuestionCount(a_Row.PracticeName, a_Row.QuestionsCorrect, a_Row.QuestionsWrong)),
        ]);
}
