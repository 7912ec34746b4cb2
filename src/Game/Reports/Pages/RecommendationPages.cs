/*
 * Two pages that differ only in the report they request, one for a topic and one for a subtopic.
 * Each passes its activities to the shared ShowActivities, which makes the rows and tells whether
 * there were any.
 */
namespace Pobbles.Game;

/// <summary>A numbered list of recommended lessons and videos.</summary>
public abstract class RecommendationsPage<TReport> : ReportPage<TReport>
    where TReport : ChildReport
{
    Column m_Rows;

    protected bool ShowActivities(List<ScolaReportData_RecommendationData> a_Activities)
    {
        int number = 0;
        // Each activity is wrapped in an array of its own, so two activities for the same
        // objective make two numbered rows. LearningBySubtopicPage uses the same row type but
        // gives it a whole group.
        m_Rows.Fill<ScolaReportData_RecommendationData, UIScolaReportLearningObjectiveFeedbackItem>(
            a_Activities,
            (a_Row, a_Activity) => a_Row.Show(++number, [a_Activity], Popup.OpenActivity)
        );
        return number > 0;
    }
}

public sealed class RecommendationsByTopicPage : RecommendationsPage<ScolaServerResponse_GetChildReport_RecommendationsByTopic>
{
    public override ReportRequest Request => ScolaServerManager.GetChildReport_RecommendationsByTopic;

    protected override bool Fill(ScolaServerResponse_GetChildReport_RecommendationsByTopic a_Report) =>
        ShowActivities(a_Report.Data);
}

public sealed class RecommendationsBySubtopicPage
    : RecommendationsPage<ScolaServerResponse_GetChildReport_RecommendationsBySubtopic>
{
    public override ReportRequest Request => ScolaServerManager.GetChildReport_RecommendationsBySubtopic;

    protected override bool Fill(ScolaServerResponse_GetChildReport_RecommendationsBySubtopic a_Report) =>
        ShowActivities(a_Report.Data);
}
