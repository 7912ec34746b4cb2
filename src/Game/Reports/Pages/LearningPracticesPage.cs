/*
 * Draws the landing page of the reports from one report, then fetches the time spent as a second
 * one. Fill keeps the topics rated above zero and uses that one list for the topic rows, for both
 * summaries and for the detail pages opened from a row. NeedsHelp is the single test that splits
 * strengths from weaknesses and decides which topics may offer recommendations. LoadTime runs last
 * and writes its figure when its callback is called, so the page does not wait for it.
 */
namespace Pobbles.Game;

/// <summary>The first page: a summary of strengths, weaknesses and time, beside the topics, practices and exercises.</summary>
public sealed class LearningPracticesPage : ReportPage<ScolaServerResponse_GetChildReport_LearningPractices>
{
    const int MAX_SUMMARY_LINES = 3;

    Text m_Strengths;
    Text m_Weaknesses;
    Text m_Time;
    Text m_TimePeriod;
    ReportSection m_Topics;
    ReportSection m_Practices;
    ReportSection m_Exercises;

    public override ReportRequest Request => ScolaServerManager.GetChildReport_LearningPractices;

    protected override bool Fill(ScolaServerResponse_GetChildReport_LearningPractices a_Report)
    {
        List<ScolaReportData_TopicData> topics = a_Report.TopicData.FindAll(a_Topic => a_Topic.Rating > 0);
        m_Topics.Fill<ScolaReportData_TopicData, UIScolaReportLearningPracticeTopicMasteryItem>(
            topics,
            (a_Row, a_Topic) => ShowTopic(a_Row, a_Topic, topics)
        );
        m_Practices.Fill<ScolaReportData_PracticeData, UIScolaReportLearningPracticeItem>(
            a_Report.PracticeData,
            (a_Row, a_Practice) =>
                a_Row.Show(
                    a_Practice.PracticeName,
                    a_Practice.AttemptCount,
                    a_Practice.Percentage,
                    () => Popup.ShowDetail<AdditionalPracticesPage>(a_Practice, a_Report.PracticeData)
                )
        );
        m_Exercises.Fill<ScolaReportData_TopicalData, UIScolaReportLearningPracticeItem>(
            a_Report.TopicalData,
            (a_Row, a_Exercise) =>
                a_Row.Show(
                    a_Exercise.TopicalName,
                    a_Exercise.AttemptCount,
                    a_Exercise.Percentage,
                    () => Popup.ShowDetail<TopicalExercisesPage>(a_Exercise, a_Report.TopicalData)
                )
        );
        // The best topics come first, and equal ratings keep the order of the report. Both
        // fallback sentences speak of four stars, which fits only while the limit in NeedsHelp is
        // 3, so change them together.
        m_Strengths.Value = Summary(
            topics.Where(a_Topic => !NeedsHelp(a_Topic)).OrderByDescending(a_Topic => a_Topic.Rating),
            "No topic has four stars yet."
        );
        m_Weaknesses.Value = Summary(
            topics.Where(NeedsHelp).OrderBy(a_Topic => a_Topic.Rating),
            "Every topic so far has four stars or more."
        );
        LoadTime();
        // Any one of the three lists is enough to show the page. The time has no say, because it
        // comes from a separate fetch.
        return topics.Count + a_Report.PracticeData.Count + a_Report.TopicalData.Count > 0;
    }

    static bool NeedsHelp(ScolaReportData_TopicData a_Topic) =>
        a_Topic.Rating <= Constants.REPORTS_MAXIMUM_VIEWABLE_TOPIC_RECOMMENDATIONS_RATING;

    void ShowTopic(
        UIScolaReportLearningPracticeTopicMasteryItem a_Row,
        ScolaReportData_TopicData a_Topic,
        List<ScolaReportData_TopicData> a_Topics
    )
    {
        // The detail page gets only the topics that need help, while the one for mastery below
        // gets every started topic.
        void ShowHelp() => Popup.ShowDetail<RecommendationsByTopicPage>(a_Topic, a_Topics.Where(NeedsHelp));

        // All three conditions must hold. Otherwise the row receives null in place of an action
        // and has no recommendations to offer.
        bool offersHelp = NeedsHelp(a_Topic) && Popup.IsCurrentGrade && Popup.OffersRecommendations;
        a_Row.Show(a_Topic, () => Popup.ShowDetail<LearningByTopicPage>(a_Topic, a_Topics), offersHelp ? ShowHelp : null);
    }

    static string Summary(IEnumerable<ScolaReportData_TopicData> a_Topics, string a_IfNone)
    {
        string[] lines = [.. a_Topics.Select(a_Topic => a_Topic.TopicName)];
        // The closing line takes one of the three places, so it must count the topic it displaces.
        // With 5 topics, two names are followed by "and 3 more topics" (5 - 3 + 1). The smallest
        // count is 2, from 4 topics, so the plural always fits.
        if (lines.Length > MAX_SUMMARY_LINES)
            lines = [.. lines[..(MAX_SUMMARY_LINES - 1)], $"and {lines.Length - MAX_SUMMARY_LINES + 1} more topics"];
        return lines.Length == 0 ? a_IfNone : string.Join('\n', lines);
    }

    void LoadTime()
    {
        // Stands in until the callback below replaces it, and overwrites the time of an earlier
        // period.
        m_Time.Value = "…";
        m_TimePeriod.Value = $"in quizzes and lessons\nin {ReportText.Period(Popup.Interval)}";
        // A null report gives "Not Available", whereas a report without any time gives "0m", so a
        // failure is not mistaken for no practice.
        Popup.Fetch<ScolaServerResponse_GetChildReport_TimeSpentBySubject>(
            ScolaServerManager.GetChildReport_TimeSpentBySubject,
            Popup.Interval,
            null,
            a_Time =>
                m_Time.Value =
                    a_Time == null ? "Not Available" : ReportText.Duration(a_Time.Data.Sum(a_Topic => a_Topic.SecondsSpent))
        );
    }
}
