namespace Pobbles.Game;

/// <summary>Says in a few lines what a report is about. Empty lines are hidden. No report page uses it at present.</summary>
public sealed class HeaderInfoPanel : Component
{
    Text m_SubjectText,
        m_TopicText,
        m_SubtopicText,
        m_VALOText;

    /// <summary>The subject gives way to a subtopic or an activity.</summary>
    public void Show(string a_Subject = "", string a_Topic = "", string a_Subtopic = "", string a_Activity = "")
    {
        ShowLine(m_SubjectText, a_Subtopic == "" && a_Activity == "" ? a_Subject : "");
        ShowLine(m_TopicText, a_Topic);
        ShowLine(m_SubtopicText, a_Subtopic);
        ShowLine(m_VALOText, a_Activity);
    }

    static void ShowLine(Text a_Line, string a_Text)
    {
        a_Line.Value = a_Text;
        a_Line.Owner.SetActive(a_Text != "");
    }
}
