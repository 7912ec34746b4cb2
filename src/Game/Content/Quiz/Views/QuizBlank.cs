namespace Pobbles.Game;

/// <summary>One blank of a question: a single field, or the stacked fields of a fraction or mixed number.</summary>
public sealed class QuizBlank : Component
{
    const float MAX_WIDTH = 420;
    const float FRACTION_WIDTH = 104;
    const float FIELD_HEIGHT = 62;
    const float MIN_SCALE = .85f;

    Row m_Parts;
    Image m_Mark;
    Image m_MarkDisc;
    float m_FieldWidth;

    public List<TextField> Fields { get; } = [];
    public string ResponseID { get; private set; } = "";

    /// <summary>The fields' texts joined by "_". Empty while any field is empty or holds a question mark.</summary>
    string Answer
    {
        get
        {
            string[] texts = [.. Fields.Select(a_Field => a_Field.Text.Trim())];
            return texts.Any(a_Text => a_Text == "" || a_Text.Contains('?')) ? "" : string.Join('_', texts);
        }
    }

    /// <summary>Lets the up and down keys move between two fields.</summary>
    public static void Link(TextField a_Earlier, TextField a_Later)
    {
        a_Earlier.Neighbours[Direction.Down] = a_Later;
        a_Later.Neighbours[Direction.Up] = a_Earlier;
    }

    /// <param name="a_OnChanged">Gets the blank's id and its whole answer after each edit.</param>
    public void Init(ScolaQuestionInputFieldMaterial a_Material, Action<string, string> a_OnChanged)
    {
        ResponseID = a_Material.id;
        bool isFraction = a_Material.inputFormat.Contains('/');
        m_FieldWidth = isFraction ? FRACTION_WIDTH : Math.Min(a_Material.width, MAX_WIDTH);
        foreach ((int index, string group) in a_Material.inputFormat.Split(',').Index())
        {
            if (index > 0)
                AddPart(",", a_Material, m_Parts.Owner);
            AddNumber(group.Split('/'), a_Material);
        }
        // A format such as "2?" has no part that is only a field, but the blank must be answerable.
        if (Fields.Count == 0)
            AddPart("?", a_Material, m_Parts.Owner);
        foreach (TextField field in Fields)
            field.Changed.Add(_ => a_OnChanged(ResponseID, Answer));
    }

    /// <summary>Fills the fields with an answer that was given earlier.</summary>
    public void ShowAnswer(string a_Answer)
    {
        foreach ((TextField field, string text) in Fields.Zip(a_Answer.Split('_', Fields.Count)))
            field.SetSilently(text);
    }

    public void Resize(float a_Scale)
    {
        float scale = Math.Max(a_Scale, MIN_SCALE);
        TextStyle style = Look.Style("Question");
        foreach (Text text in m_Parts.Owner.AllBelow<Text>(true))
            text.Style = style with { Size = MathF.Round(style.Size * scale) };
        foreach (TextField field in Fields)
            field.Owner.Rect!.Size = new(m_FieldWidth * scale, FIELD_HEIGHT * scale);
    }

    /// <summary>If the question was answered wrongly, only blanks that differ from all expected answers get a cross.</summary>
    public void Mark(bool a_IsQuestionCorrect, IEnumerable<string> a_Expected)
    {
        string answer = ScolaQuestionResponseCondition.cleanStrVal(Answer, true);
        bool isExpected = a_Expected.Any(a_Text => ScolaQuestionResponseCondition.cleanStrVal(a_Text, true) == answer);
        bool isWrong = !a_IsQuestionCorrect && !isExpected;
        m_MarkDisc.Owner.SetActive(a_IsQuestionCorrect || isWrong);
        m_MarkDisc.Colour = isWrong ? "Red" : "Green";
        m_Mark.Sprite = isWrong ? "Icons/close" : "Icons/tick";
        foreach (TextField field in Fields)
            field.Wrong = isWrong;
    }

    /// <summary>An odd part comes first, as the whole number; the others are stacked in pairs.</summary>
    void AddNumber(string[] a_Parts, ScolaQuestionInputFieldMaterial a_Material)
    {
        int wholeParts = a_Parts.Length % 2;
        if (wholeParts == 1)
            AddPart(a_Parts[0], a_Material, m_Parts.Owner);
        foreach (string[] pair in a_Parts.Skip(wholeParts).Chunk(2))
        {
            SceneObject fraction = Templates.Make("QuizFraction", m_Parts.Owner);
            AddPart(pair[0], a_Material, fraction).SiblingIndex = 0;
            AddPart(pair[1], a_Material, fraction);
        }
    }

    SceneObject AddPart(string a_Part, ScolaQuestionInputFieldMaterial a_Material, SceneObject a_Parent)
    {
        if (a_Part != "?")
        {
            SceneObject label = Templates.Make("QuizText", a_Parent);
            label.Get<Text>()!.Value = a_Part;
            return label;
        }
        SoftKeyboardInputField field = Templates.Make("QuizField", a_Parent).Get<SoftKeyboardInputField>()!;
        field.Owner.Add<ScolaQuestionResponseElement>().Initialise(ResponseID);
        if (a_Material.touchScreenKeyboardType != TouchScreenKeyboardType.Default)
        {
            field.inputType = SoftKeyboardInputTypes.NUMERALS;
            field.Filters.Add((_, _, a_Character) => char.IsLetter(a_Character) ? '\0' : a_Character);
        }
        if (Fields.Count > 0)
            Link(Fields[^1], field);
        Fields.Add(field);
        return field.Owner;
    }
}
