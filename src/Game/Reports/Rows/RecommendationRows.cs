namespace Pobbles.Game;

/// <summary>The buttons that open a recommended lesson and video. A button without its activity is hidden.</summary>
public sealed class UIScolaReportLearningObjectiveRecommedationItem : Component
{
    Button m_LessonButton;
    Button m_VideoButton;

    public void Show(
        IEnumerable<ScolaReportData_RecommendationData> a_Activities,
        Action<ScolaReportData_RecommendationData> a_Open
    )
    {
        m_LessonButton.Offer(OpenerOf(ActivityTypes.LESSON));
        m_VideoButton.Offer(OpenerOf(ActivityTypes.VIDEO));

        Action? OpenerOf(string a_Type) =>
            a_Activities.FirstOrDefault(a_Activity => a_Activity.ActivityType == a_Type && a_Activity.Url != "") is { } activity
                ? () => a_Open(activity)
                : null;
    }
}

/// <summary>A numbered learning objective with one pair of buttons for each step of its recommended activities.</summary>
public sealed class UIScolaReportLearningObjectiveFeedbackItem : Component
{
    Text m_Description;
    Column m_Steps;

    public void Show(
        int a_Number,
        ScolaReportData_RecommendationData[] a_Activities,
        Action<ScolaReportData_RecommendationData> a_Open
    )
    {
        m_Description.Value = $"{a_Number}. {a_Activities[0].LearningObjectiveDesc}";
        m_Steps.Fill<IEnumerable<ScolaReportData_RecommendationData>, UIScolaReportLearningObjectiveRecommedationItem>(
            a_Activities.GroupBy(a_Activity => a_Activity.Sequence).OrderBy(a_Step => a_Step.Key, StringComparer.Ordinal),
            (a_Row, a_Step) => a_Row.Show(a_Step, a_Open)
        );
    }
}
