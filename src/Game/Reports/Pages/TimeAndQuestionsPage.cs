namespace Pobbles.Game;

/// <summary>
/// The total time and the total questions of a period, each leading to its split by topic. The totals are always those of the child's
/// current grade, the split is that of the chosen one. So there is no way to the split while another grade is chosen.
/// </summary>
public sealed class TimeAndQuestionsPage : ReportPage<ScolaServerResponse_GetChildReport_TimeAndQuestions>
{
    /// <summary>A unit is used once more than one of it has been spent; the last one otherwise.</summary>
    static readonly (string Unit, int Minutes, int Top)[] s_TimeScales =
    [
        ("weeks", 10080, 10),
        ("days", 1440, 7),
        ("hours", 60, 24),
        ("mins", 1, 60),
    ];

    static readonly int[] s_QuestionScales = [100, 500, 1000, 5000, 20000, 100000];

    Text m_TimeSummary;
    Text m_QuestionsSummary;
    ReportChart m_TimeChart;
    ReportChart m_QuestionsChart;

    public override ReportRequest Request => ScolaServerManager.GetChildReport_TimeAndQuestions;

    protected override bool Fill(ScolaServerResponse_GetChildReport_TimeAndQuestions a_Report)
    {
        ScolaReportData_QuestionsAttemptedData totals = a_Report.Data;
        ShowTime(totals);
        ShowQuestions(totals);
        return totals.SecondsSpent > 0 || totals.QuestionsTotal > 0;
    }

    void ShowTime(ScolaReportData_QuestionsAttemptedData a_Totals)
    {
        (string unit, int minutes, int top) = s_TimeScales.FirstOrDefault(
            a_Scale => a_Totals.MinutesSpent > a_Scale.Minutes,
            s_TimeScales[^1]
        );
        m_TimeSummary.Value = ReportText.Duration(a_Totals.SecondsSpent);
        ReportBar bar = new("Quizzes and lessons", a_Totals.SecondsSpent / 60d / minutes, m_TimeSummary.Value)
        {
            Action =
                a_Totals.SecondsSpent > 0 && Popup.IsCurrentGrade ? ("By topic", Popup.ShowTabOf<TimeSpentBySubjectPage>) : null,
        };
        m_TimeChart.Show($"Time spent ({unit})", new(top, 2), [bar]);
    }

    void ShowQuestions(ScolaReportData_QuestionsAttemptedData a_Totals)
    {
        int top = s_QuestionScales.FirstOrDefault(a_Top => a_Totals.QuestionsTotal <= a_Top, s_QuestionScales[^1]);
        m_QuestionsSummary.Value = ReportText.Count(a_Totals.QuestionsTotal, "question");
        QuestionCount count = new("All quizzes", a_Totals.QuestionsCorrect, a_Totals.QuestionsWrong);
        ReportBar bar = count.Bar(ReportDataDisplayFormat.absolute) with
        {
            Action =
                a_Totals.QuestionsTotal > 0 && Popup.IsCurrentGrade
                    ? ("By topic", Popup.ShowTabOf<QuestionsAttemptedBySubjectPage>)
                    : null,
        };
        m_QuestionsChart.Show("Questions", new(top, 2), [bar]);
    }
}
