/*
 * Loads a topic's stored reports and recommendations, lists them in windows of their own and has a
 * report emailed. LoadEach works through a queue: a good reply is stored in its subtopic and
 * triggers the next request, and the caller's callback learns whether the queue was finished. Only
 * subtopics whose field is still null are queued. ViewReports and ViewRecommendations send nothing
 * and show what is stored by then.
 */
namespace Pobbles.Game;

// A subtopic's stored reports and recommendations.
public sealed partial class DashboardPopup
{
    /// <summary>
    /// The signature that both server calls share, so that LoadEach can take either of them as an
    /// argument.
    /// </summary>
    delegate ScolaServerRequest SubtopicRequest(
        string a_UserID,
        string a_GradeID,
        string a_SubjectID,
        string a_TopicID,
        string a_SubtopicID,
        ScolaServerCallback? a_Callback
    );

    /// <summary>
    /// Null means not loaded yet. An empty array counts as loaded, so a subtopic without reports is
    /// not asked about again.
    /// </summary>
    public void LoadAllReportsForTopic(ScolaTopic a_Topic, Action<bool> a_OnEnd) =>
        LoadEach<ScolaServerResponse_GetSubtopicReport>(
            new(a_Topic.subtopics.Where(a_Subtopic => a_Subtopic.reports == null)),
            ScolaServerManager.GetSubtopicReport,
            (a_Subtopic, a_Reply) => a_Subtopic.SetReports(a_Reply.reports),
            a_OnEnd
        );

    public void LoadAllRecommendationsForTopic(ScolaTopic a_Topic, Action<bool> a_OnEnd) =>
        LoadEach<ScolaServerResponse_GetRecommendation>(
            new(a_Topic.subtopics.Where(a_Subtopic => a_Subtopic.recommendations == null)),
            ScolaServerManager.GetRecommendationForSubTopic,
            (a_Subtopic, a_Reply) => a_Subtopic.SetRecommendations(a_Reply.recommendations),
            a_OnEnd
        );

    /// <summary>Asks for one subtopic at a time, and stops at the first failure.</summary>
    void LoadEach<TReply>(
        Queue<ScolaSubtopic> a_Waiting,
        SubtopicRequest a_Ask,
        Action<ScolaSubtopic, TReply> a_Store,
        Action<bool> a_OnEnd
    )
    {
        // With no child or subject selected, nothing is sent and a_OnEnd is not called. Both are
        // captured here, so the whole run keeps to the same child and subject.
        if (SelectedChild is not { } child || m_SelectedSubject is not { } subject)
            return;
        UIPopup_LoadingScreen.Wait("Loading...");
        AskNext();

        void AskNext()
        {
            // With three subtopics waiting, the fourth call finds the queue empty and ends the
            // run. If nothing was waiting, the first call does so, and a_OnEnd runs before
            // LoadEach returns.
            if (!a_Waiting.TryDequeue(out ScolaSubtopic? subtopic))
            {
                if (EndRequest(child))
                    a_OnEnd(true);
                return;
            }
            a_Ask(
                child.id,
                subject.gradeId,
                subject.id,
                subtopic.topicId,
                subtopic.id,
                (_, a_Reply) => OnReply(subtopic, a_Reply)
            );
        }

        void OnReply(ScolaSubtopic a_Subtopic, ScolaServerResponse a_Response)
        {
            // Only a reply of the expected type carries on the chain. After a failure the rest of
            // the queue is left, and those subtopics remain null and are queued again at the next
            // load.
            if (a_Response is TReply reply)
            {
                a_Store(a_Subtopic, reply);
                AskNext();
            }
            else if (EndRequest(child))
            {
                ParentMessages.Error(a_Response.Error);
                a_OnEnd(false);
            }
        }
    }

    public void ViewReports(ScolaSubtopic a_Subtopic)
    {
        // Null and an empty array are treated alike: the parent gets the message and the current
        // window stays.
        if (a_Subtopic.reports is not { Length: > 0 } reports)
        {
            ParentMessages.Tell(
                "No Reports",
                "There are no reports recorded for this subtopic yet.\n\nReports are only generated once all questions for a subtopic have been completed."
            );
            return;
        }
        // Set before ShowWindow, which builds the heading from it.
        m_SelectedSubtopic = a_Subtopic;
        Fill<ScolaSubtopicReport, DashboardReportInfo>(m_ReportRows, reports);
        ShowWindow(m_ReportsWindowParent);
    }

    public void ViewRecommendations(ScolaSubtopic a_Subtopic)
    {
        m_SelectedSubtopic = a_Subtopic;
        // Recommendations that have not loaded give an empty list.
        Fill<ScolaRecommendation, DashboardRecommendationInfo>(m_RecommendationRows, a_Subtopic.recommendations ?? []);
        ShowWindow(m_RecommendationsWindowParent);
    }

    public void EmailReport(ScolaSubtopicReport a_Report)
    {
        UIPopup_LoadingScreen.Wait("Emailing report...");
        ScolaServerManager.EmailSubtopicReport(
            SelectedChild!.id,
            a_Report.id,
            (_, a_Response) =>
            {
                UIPopup_LoadingScreen.EndWait();
                if (a_Response.Failed)
                    ParentMessages.Error($"Error emailing the report: {a_Response.Error}");
                else
                    ParentMessages.Tell("Success", "An email has been sent.");
            }
        );
    }
}
