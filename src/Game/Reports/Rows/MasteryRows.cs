/*
 * Rows that show how well a topic or subtopic is mastered. Each kind has a Show method that passes
 * the name and rating to the shared ShowMastery and then sets up its own part: buttons for the
 * first two, a list of objectives for the last.
 */
namespace Pobbles.Game;

/// <summary>A topic's or subtopic's name with its rating, in stars and in words.</summary>
public abstract class MasteryRow : Component
{
    Text m_NameText;
    UIStarRating m_Rating;
    Text m_Verdict;

    /// <summary>
    /// Stars and words come from the same rating, so they cannot disagree: 3 gives "Almost there",
    /// and 0 or less "Not started".
    /// </summary>
    protected void ShowMastery(string a_Name, int a_Rating)
    {
        m_NameText.Value = a_Name;
        m_Rating.SetRating(a_Rating);
        m_Verdict.Value = ReportText.Verdict(a_Rating);
    }
}

public sealed class UIScolaReportLearningPracticeTopicMasteryItem : MasteryRow
{
    Button m_TopicButton;
    Button m_RecommendationsButton;

    public void Show(ScolaReportData_TopicData a_Topic, Action a_OnClick, Action? a_OnRecommendations)
    {
        ShowMastery(a_Topic.TopicName, a_Topic.Rating);
        // Replaced rather than added, so that filling the row again does not leave the click of an
        // earlier topic behind.
        m_TopicButton.Clicked.Replace(a_OnClick);
        // The action may be null, when the page has no recommendations to offer for this topic.
        m_RecommendationsButton.Offer(a_OnRecommendations);
    }
}

public sealed class UIScolaReportSubtopicMasteryListItem : MasteryRow
{
    Button m_AttemptedButton;
    Button m_RecommendationsButton;

    public void Show(ScolaReportData_SubtopicData a_Subtopic, Action a_OnAttempts, Action? a_OnRecommendations)
    {
        ShowMastery(a_Subtopic.SubtopicName, a_Subtopic.Rating);
        m_AttemptedButton.Offer(a_OnAttempts);
        m_RecommendationsButton.Offer(a_OnRecommendations);
    }
}

/// <summary>A topic above its numbered learning objectives.</summary>
public sealed class UIScolaReportTopicOverviewItem : MasteryRow
{
    Column m_Objectives;

    public void Show(ScolaReportData_TopicData a_Topic)
    {
        ShowMastery(a_Topic.TopicName, a_Topic.Rating);
        // The index starts at 0, so one is added and the first objective reads "1.".
        m_Objectives.Fill<string, Text>(
            a_Topic.Objectives.Select((a_Objective, a_Index) => $"{a_Index + 1}. {a_Objective.Description}"),
            (a_Row, a_Text) => a_Row.Value = a_Text,
            "UIOverviewTopicLearningObjectiveItem"
        );
    }
}
