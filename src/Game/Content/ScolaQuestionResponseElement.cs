namespace Pobbles.Game;

/// <summary>Tags a control in a question with the id of the response that it stands for.</summary>
public sealed class ScolaQuestionResponseElement : Component
{
    bool m_Initialised;

    public string QuestionResponseID { get; private set; } = "";

    /// <summary>Sets the id. Later calls are ignored and return false.</summary>
    public bool Initialise(string a_ResponseId)
    {
        if (m_Initialised)
            return false;
        m_Initialised = true;
        QuestionResponseID = a_ResponseId;
        return true;
    }
}
