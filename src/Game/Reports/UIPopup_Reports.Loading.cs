namespace Pobbles.Game;

/// <summary>One of the learning server's report operations.</summary>
public delegate ScolaServerRequest ReportRequest(ChildReportQuestion a_Question, ScolaServerCallback? a_Callback);

// Loading a page's report. Input stays on meanwhile: whatever the user does next supersedes the load.
public sealed partial class UIPopup_Reports
{
    const string NO_DATA_TITLE = "Insufficient Data";

    SceneObject m_LoadingSpinner;
    SceneObject m_Notice;
    Text m_NoticeTitle;
    Text m_NoticeText;
    Button m_RetryButton;
    SpringIn m_HeaderWings;

    /// <summary>Kept until the child or the grade changes, or the popup opens again.</summary>
    readonly Dictionary<(ReportRequest, ChildReportQuestion), ChildReport> m_ResponseCache = [];

    /// <summary>Incremented whenever a load starts or the popup closes, so that late replies can be ignored.</summary>
    int m_LoadNumber;

    /// <summary>Loads a report about the selected child and grade. The callback gets null if that fails.</summary>
    /// <param name="a_OnLoaded">Runs at once for a cached report, and never if another page has started loading.</param>
    public void Fetch<TReport>(
        ReportRequest a_Request,
        ReportInterval a_Interval,
        ScolaReportData? a_Input,
        Action<TReport?> a_OnLoaded
    )
        where TReport : ChildReport
    {
        ChildReportQuestion question = QuestionAbout(a_Input) with { Interval = a_Interval };
        if (m_ResponseCache.TryGetValue((a_Request, question), out ChildReport? cached))
        {
            a_OnLoaded((TReport)cached);
            return;
        }
        a_Request(
            question,
            UnlessSuperseded(a_Response =>
            {
                if (a_Response is TReport report)
                    m_ResponseCache[(a_Request, question)] = report;
                else
                    Log.Error($"[{Owner.Name}] Request failed! {a_Response.Error}");
                a_OnLoaded(a_Response as TReport);
            })
        );
    }

    ChildReportQuestion QuestionAbout(ScolaReportData? a_Input)
    {
        ChildReportQuestion question = new(m_Selection.SelectedChild!, m_Selection.SelectedGradeID);
        return a_Input switch
        {
            ScolaReportData_TopicData row => question with { TopicID = row.TopicID, TopicName = row.TopicName },
            ScolaReportData_TopicAttemptedData row => question with { TopicID = row.TopicID, TopicName = row.TopicName },
            ScolaReportData_TopicTimeSpentData row => question with { TopicID = row.TopicID, TopicName = row.TopicName },
            ScolaReportData_SubtopicData row => question with
            {
                TopicID = row.ParentTopicID,
                TopicName = row.ParentTopicName,
                SubtopicID = row.SubtopicID,
                SubtopicName = row.SubtopicName,
                PackageID = row.PackageID,
            },
            ScolaReportData_SubtopicAttemptData row => question with { PackageID = row.PackageID },
            ScolaReportData_PracticeData row => question with { ActivityID = row.ValoID },
            ScolaReportData_TopicalData row => question with { ActivityID = row.TopicalID },
            _ => question,
        };
    }

    ScolaServerCallback UnlessSuperseded(Action<ScolaServerResponse> a_OnReply)
    {
        int load = m_LoadNumber;
        return (_, a_Response) =>
        {
            if (this.IsAlive() && load == m_LoadNumber)
                a_OnReply(a_Response);
        };
    }

    /// <summary>Loads and shows the current page with the current settings.</summary>
    void Load()
    {
        Visit visit = m_Trail.Peek();
        ReportPage page = visit.Page;
        ShowLoading();
        ShowHeader();
        ReportInterval interval = page.HasInterval ? Interval : ReportInterval.invalid;
        Fetch<ChildReport>(page.Request, interval, visit.Input, a_Report => Display(page, a_Report));
        page.LoadChoices();
    }

    void Display(ReportPage a_Page, ChildReport? a_Report)
    {
        RecordPageView(a_Page.AnalyticsName);
        AnalyticsManager.SetScreen(a_Page.Owner.Name);
        if (a_Report == null)
        {
            ShowNotice("Report Not Available", $"{ChildName}'s report could not be loaded from the server.", Load);
            return;
        }
        ShowSubheading(a_Page, a_Report);
        string period = a_Page.HasInterval ? $" in {ReportText.Period(Interval)}" : "";
        if (a_Report is { NoDataMessageHeader: not "", NoDataMessageContent: not "" })
        {
            string reason = $"{ChildName} has answered no grade {a_Report.Question.GradeID} questions{period}.";
            ShowNotice(a_Report.NoDataMessageHeader, $"{reason}\n{a_Report.NoDataMessageContent}");
        }
        else if (a_Page.Display(a_Report))
        {
            m_LoadingSpinner.SetActive(false);
            a_Page.Owner.SetActive(true);
        }
        else
        {
            ShowNotice(NO_DATA_TITLE, $"{ChildName} {a_Page.WhyEmpty}{period}.");
        }
    }

    /// <summary>Hides every page, so that nothing of the previous child or period stays in view.</summary>
    void ShowLoading()
    {
        m_LoadNumber++;
        RecordPageView("");
        foreach (ReportPage page in m_Pages)
            page.Owner.SetActive(false);
        m_Notice.SetActive(false);
        m_LoadingSpinner.SetActive(true);
        m_HeaderWings.Restart();
    }

    void ShowNotice(string a_Title, string a_Text, Action? a_Retry = null)
    {
        m_LoadingSpinner.SetActive(false);
        m_Notice.SetActive(true);
        m_NoticeTitle.Value = a_Title;
        m_NoticeText.Value = a_Text;
        m_RetryButton.Owner.SetActive(a_Retry != null);
        if (a_Retry != null)
            m_RetryButton.Clicked.Replace(a_Retry);
    }
}
