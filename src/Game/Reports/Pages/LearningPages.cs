/*
 * Two report pages that the popup draws through Display. The first gives each subtopic rated above
 * zero a row, whose buttons hand the popup that subtopic and the list to open beside it. The
 * second groups the recommended activities by learning objective and numbers the groups. In both,
 * Fill returns false when no row was made.
 */
namespace Pobbles.Game;

/// <summary>The subtopics of a topic that the child has practised, with their mastery.</summary>
public sealed class LearningByTopicPage : ReportPage<ScolaServerResponse_GetChildReport_LearningByTopic>
{
    Column m_Rows;

    public override ReportRequest Request => ScolaServerManager.GetChildReport_LearningByTopic;

    protected override bool Fill(ScolaServerResponse_GetChildReport_LearningByTopic a_Report)
    {
        // A rating of 0 or less means not started, so a report holding only such subtopics counts
        // as empty.
        List<ScolaReportData_SubtopicData> subtopics = a_Report.Data.FindAll(a_Subtopic => a_Subtopic.Rating > 0);
        m_Rows.Fill<ScolaReportData_SubtopicData, UIScolaReportSubtopicMasteryListItem>(
            subtopics,
            (a_Row, a_Subtopic) =>
            {
                void ShowAttempts() => Popup.ShowDetail<QuestionsAttemptedBySubtopicPage>(a_Subtopic, subtopics);
                // The list handed on is narrowed to the subtopics that pass the same rating test
                // as this button.
                void ShowHelp() => Popup.ShowDetail<LearningBySubtopicPage>(a_Subtopic, subtopics.Where(NeedsHelp));

                a_Row.Show(a_Subtopic, ShowAttempts, NeedsHelp(a_Subtopic) && Popup.OffersRecommendations ? ShowHelp : null);
            }
        );
        return subtopics.Count > 0;
    }

    static bool NeedsHelp(ScolaReportData_SubtopicData a_Subtopic) =>
        a_Subtopic.Rating <= Constants.REPORTS_MAXIMUM_VIEWABLE_SUBTOPIC_RECOMMENDATIONS_RATING;
}

/// <summary>The learning objectives that a child should work on in a subtopic, each with its lessons and videos.</summary>
public sealed class LearningBySubtopicPage : ReportPage<ScolaServerResponse_GetChildReport_LearningBySubtopicDetails>
{
    Text m_Advice;
    Column m_Rows;
    Button m_AllActivitiesButton;

    public override ReportRequest Request => ScolaServerManager.GetChildReport_LearningBySubtopicDetails;

    protected override bool Fill(ScolaServerResponse_GetChildReport_LearningBySubtopicDetails a_Report)
    {
        m_Advice.Value = $"{Popup.ChildName} needs more practice with:";
        // This counts activities, not rows: two activities for one objective make a single row but
        // still show the button.
        m_AllActivitiesButton.Owner.SetActive(a_Report.Data.Count > 1);
        // The row callback raises this, so after Fill it is also the number of rows.
        int number = 0;
        m_Rows.Fill<IEnumerable<ScolaReportData_RecommendationData>, UIScolaReportLearningObjectiveFeedbackItem>(
            a_Report.Data.GroupBy(a_Activity => a_Activity.LearningObjectiveID),
            (a_Row, a_Activities) => a_Row.Show(++number, [.. a_Activities], Popup.OpenActivity)
        );
        return number > 0;
    }

    void OnAllActivitiesClicked() => Popup.ShowInstead<RecommendationsBySubtopicPage>();
}
