namespace Pobbles.Game;

/// <summary>One choice of a multiple-choice question. Its letter is also its keyboard shortcut.</summary>
public sealed class QuizQuestionUI_MCButton : Button
{
    const float HEIGHT = 80;
    const float MIN_HEIGHT = 60;
    const int LETTERS = 26;

    Text m_ButtonLabel;
    Image m_LabelDisc;
    Image m_Mark;
    Column m_MaterialsParent;

    public Column MaterialContentParent => m_MaterialsParent;
    public string ResponseID => Get<ScolaQuestionResponseElement>()!.QuestionResponseID;

    /// <summary>The width at which its content needs no line break, in canvas units.</summary>
    public float UnwrappedWidth => m_MaterialsParent.Prefer(float.MaxValue).X;

    public void Init(string a_ResponseID, int a_Index)
    {
        Get<ScolaQuestionResponseElement>()!.Initialise(a_ResponseID);
        m_ButtonLabel.Value = a_Index < LETTERS ? $"{(char)('A' + a_Index)}" : $"{a_Index + 1}";
        Key = a_Index < LETTERS ? Key.A + a_Index : Key.None;
    }

    public void Resize(float a_Scale) => Owner.Rect!.Minimum = new(0, Math.Max(MIN_HEIGHT, HEIGHT * a_Scale));

    public void SetSelected(bool a_Selected)
    {
        Chosen = a_Selected;
        SetColour(a_Selected ? "Blue" : "White");
    }

    /// <summary>Shows the choice as right or wrong, or unmarked for null.</summary>
    public void Mark(bool? a_IsCorrect)
    {
        m_Mark.Owner.SetActive(a_IsCorrect != null);
        m_Mark.Sprite = a_IsCorrect == true ? "Icons/tick" : "Icons/close";
        SetColour(
            a_IsCorrect switch
            {
                true => "Green",
                false => "Red",
                null => "White",
            }
        );
    }

    void SetColour(string a_Family)
    {
        Colour = a_Family;
        m_LabelDisc.Colour = a_Family == "White" ? "Sand" : "Paper";
        foreach (Text text in m_MaterialsParent.Owner.AllBelow<Text>(true))
            text.Colour = a_Family + ".text";
    }
}
