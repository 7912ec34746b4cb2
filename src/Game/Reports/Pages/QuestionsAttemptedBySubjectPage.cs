/*
 * Draws a donut with one share for each topic and the overall count and score in its middle. Fill
 * adds up the topics for the middle text, ShareOf turns each topic into a share with its table
 * cells, and ShowTopic chooses the detail page when a share is clicked.
 */
namespace Pobbles.Game;

/// <summary>How the questions of a period split between the topics.</summary>
public sealed class QuestionsAttemptedBySubjectPage : ReportPage<ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubject>
{
    ReportDonut m_Donut;

    public override ReportRequest Request => ScolaServerManager.GetChildReport_QuestionsAttemptedBySubject;

    protected override bool Fill(ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubject a_Report)
    {
        // Widened before adding, because a sum of ints throws once it passes the int range.
        long total = a_Report.Data.Sum(a_Topic => (long)a_Topic.QuestionsTotal);
        long correct = a_Report.Data.Sum(a_Topic => (long)a_Topic.QuestionsCorrect);
        // This must come before the division by the total below, which cuts the fraction off: 2
        // right out of 3 reads 66%.
        if (total <= 0)
            return false;
        m_Donut.Show(
            $"{total}",
            $"{(total == 1 ? "question" : "questions")}\n{correct * 100 / total}% right",
            a_Report.Data.Select(ShareOf)
        );
        return true;
    }

    ReportShare ShareOf(ScolaReportData_TopicAttemptedData a_Topic)
    {
        QuestionCount count = new(a_Topic.TopicName, a_Topic.QuestionsCorrect, a_Topic.QuestionsWrong);
        // The wrong share is taken from 100, so the two rounded figures still add up at halves:
        // 37.5 becomes 38% and 62.5 becomes 62%.
        string[] cells =
        [
            $"{count.Total}",
            $"{count.Correct} ({ReportText.Percent(count.CorrectPercentage)})",
            $"{count.Wrong} ({ReportText.Percent(100 - count.CorrectPercentage)})",
        ];
        return new(a_Topic.TopicName, count.Total, cells, () => ShowTopic(a_Topic));
    }

    /// <summary>
    /// The practices page opens without a row, while the topic page is handed the clicked topic.
    /// </summary>
    void ShowTopic(ScolaReportData_TopicAttemptedData a_Topic)
    {
        string name = a_Topic.TopicName;
        // The practices page exists only for the current grade; the topic page lists the practices of an earlier one.
        bool isPractices =
            name.StartsWith("other", StringComparison.OrdinalIgnoreCase)
            || name.StartsWith("valo", StringComparison.OrdinalIgnoreCase)
            || name == ChildReportQuestion.PRACTICES && Popup.IsCurrentGrade;
        if (isPractices)
            Popup.ShowDetail<PracticesPage>();
        else
            Popup.ShowDetail<QuestionsAttemptedByTopicPage>(a_Topic);
    }
}
