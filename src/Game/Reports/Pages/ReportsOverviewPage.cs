namespace Pobbles.Game;

/// <summary>Every topic of the grade, started or not, with its mastery and what it teaches.</summary>
public sealed class ReportsOverviewPage : ReportPage<ScolaServerResponse_GetChildReport_Overview>
{
    Column m_Rows;

    public override ReportRequest Request => ScolaServerManager.GetChildReport_Overview;

    protected override bool Fill(ScolaServerResponse_GetChildReport_Overview a_Report)
    {
        m_Rows.Fill<ScolaReportData_TopicData, UIScolaReportTopicOverviewItem>(
            a_Report.Data,
            (a_Row, a_Topic) => a_Row.Show(a_Topic)
        );
        return a_Report.Data.Count > 0;
    }
}
