namespace Pobbles.Game;

/// <summary>An assessment or a topical exercise with its attempts and its score.</summary>
public sealed class UIScolaReportLearningPracticeItem : Component
{
    Text m_NameText;
    Text m_AttemptCount;
    Text m_Percentage;

    public void Show(string a_Name, int a_AttemptCount, float a_Percentage, Action a_OnClick)
    {
        m_NameText.Value = a_Name;
        m_AttemptCount.Value = ReportText.Count(a_AttemptCount, "attempt");
        m_Percentage.Value = $"{ReportText.Percent(a_Percentage)} right";
        Get<Button>()!.Clicked.Replace(a_OnClick);
    }
}
