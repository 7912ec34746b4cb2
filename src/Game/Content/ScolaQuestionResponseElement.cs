namespace Pobbles.Game;

/// <summary>Marks a control of a question with the answer that it gives.</summary>
public sealed class ScolaQuestionResponseElement : Component
{
    bool m_Initialised;

    public string QuestionResponseID { get; private set; } = "";

    /// <summary>Only the first call counts.</summary>
    public bool Initialise(string a_ResponseId)
    {
        if (m_Initialised)
            return false;
        m_Initialised = true;
        QuestionResponseID = a_ResponseId;
        return true;
    }
}
