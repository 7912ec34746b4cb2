using System.Numerics;

namespace Pobbles.Game;

/// <summary>Where in a question a text stands, which decides its size.</summary>
public enum QuizTextRole
{
    Question,
    Choice,
    LongChoice,
    Solution,
}

/// <summary>Builds the elements of one question's view from its materials, and resizes them all together.</summary>
public sealed class QuizQuestionUIFactory(Func<string, Texture?> a_GetImage, Action<string, string> a_OnBlankChanged)
{
    /// <summary>Choices with more characters than this get a smaller font.</summary>
    const int SHORT_CHOICE_LENGTH = 12;
    const float MIN_FONT_SIZE = 21;
    const string UNKNOWN_MATERIAL = "Trying to create question material UI but encountered unknown material type: ";

    /// <summary>The greatest heights of a picture inside a line and on a line of its own, in canvas units.</summary>
    const float INLINE_IMAGE_HEIGHT = 110;
    const float IMAGE_HEIGHT = 300;

    /// <summary>The greatest width of a picture in a choice or a solution, as a share of the view's width.</summary>
    const float SMALL_IMAGE_SHARE = .3f;

    /// <summary>Each takes the scale and the width of the view.</summary>
    readonly List<Action<float, float>> m_Resizers = [];

    public List<QuizBlank> Blanks { get; } = [];

    /// <summary>All choices of a question share one font, so that none of them stands out.</summary>
    public static QuizTextRole RoleOfChoices(IEnumerable<ScolaQuestionMCAnswerData> a_Answers)
    {
        static int Length(ScolaQuestionMCAnswerData a_Answer) =>
            a_Answer.answerMaterials?.OfType<ScolaQuestionTextMaterial>().Sum(a_Word => a_Word.text.Length + 1) ?? 0;

        return a_Answers.Any(a_Answer => Length(a_Answer) > SHORT_CHOICE_LENGTH) ? QuizTextRole.LongChoice : QuizTextRole.Choice;
    }

    public void Resize(float a_Scale, float a_Width)
    {
        foreach (Action<float, float> resize in m_Resizers)
            resize(a_Scale, a_Width);
    }

    public QuizQuestionUI_MCButton CreateMultipleChoiceButtonElement(
        ScolaQuestionMCAnswerData a_Answer,
        int a_Index,
        QuizTextRole a_Role,
        SceneObject a_Parent
    )
    {
        QuizQuestionUI_MCButton button = Make<QuizQuestionUI_MCButton>(nameof(QuizQuestionUI_MCButton), a_Parent);
        button.Init(a_Answer.id, a_Index);
        AddContent(a_Answer.answerMaterials, button.MaterialContentParent, a_Role);
        return button;
    }

    /// <summary>Adds one element per line: a wrapping text, or a flow of words, pictures and blanks.</summary>
    public void AddContent(ScolaQuestionMaterial[]? a_Materials, Column a_Parent, QuizTextRole a_Role)
    {
        foreach (List<ScolaQuestionMaterial> line in QuestionLines.Split(a_Materials ?? []))
        {
            if (line.TrueForAll(a_Material => a_Material is ScolaQuestionTextMaterial))
            {
                CreateTextElement([.. line.Cast<ScolaQuestionTextMaterial>()], a_Parent.Owner, a_Role);
                continue;
            }
            SceneObject flow = Templates.Make("QuizLine", a_Parent.Owner);
            foreach (ScolaQuestionMaterial material in line)
            {
                if (material is ScolaQuestionTextMaterial word)
                    CreateTextElement([word], flow, a_Role);
                else if (material is ScolaQuestionImageMaterial image)
                    CreateTextureElement(image, flow, a_Role, line.Count > 1);
                else if (material is ScolaQuestionInputFieldMaterial blank)
                    CreateInputFieldElement(blank, flow);
                else
                    Log.Error(UNKNOWN_MATERIAL + material.GetType().Name);
            }
        }
    }

    void CreateTextElement(ScolaQuestionTextMaterial[] a_Words, SceneObject a_Parent, QuizTextRole a_Role)
    {
        Text text = Make<Text>("QuizText", a_Parent);
        text.Value = QuestionLines.Join(a_Words);
        TextStyle style = a_Role switch
        {
            QuizTextRole.Question => Look.Style(a_Words.All(a_Word => a_Word.isBold) ? "Question" : "Story"),
            QuizTextRole.Choice => Look.Style("Answer"),
            QuizTextRole.LongChoice => Look.Style("Button"),
            _ => Look.Style("Message"),
        };
        m_Resizers.Add(
            (a_Scale, _) => text.Style = style with { Size = Math.Max(MIN_FONT_SIZE, MathF.Round(style.Size * a_Scale)) }
        );
    }

    void CreateTextureElement(ScolaQuestionImageMaterial a_Material, SceneObject a_Parent, QuizTextRole a_Role, bool a_IsInline)
    {
        Texture? texture = a_GetImage(a_Material.uri);
        QuizPicture picture = Make<QuizPicture>(nameof(QuizPicture), a_Parent);
        // A picture in a choice must not take the click from its button.
        picture.Show(texture, a_Role is QuizTextRole.Question or QuizTextRole.Solution);
        float ratio = texture == null ? 1 : (float)texture.Width / texture.Height;
        bool isLarge = a_Role == QuizTextRole.Question && !a_IsInline && texture != null;
        float height = isLarge ? Math.Clamp(a_Material.height, INLINE_IMAGE_HEIGHT, IMAGE_HEIGHT) : INLINE_IMAGE_HEIGHT;
        float share = a_Role == QuizTextRole.Question ? 1 : SMALL_IMAGE_SHARE;
        m_Resizers.Add(
            (a_Scale, a_Width) =>
            {
                float width = Math.Min(height * ratio * a_Scale, a_Width * share * Math.Min(a_Scale, 1));
                picture.Owner.Rect!.Size = new Vector2(width, width / ratio);
            }
        );
    }

    void CreateInputFieldElement(ScolaQuestionInputFieldMaterial a_Material, SceneObject a_Parent)
    {
        QuizBlank blank = Make<QuizBlank>(nameof(QuizBlank), a_Parent);
        blank.Init(a_Material, a_OnBlankChanged);
        if (Blanks.Count > 0)
            QuizBlank.Link(Blanks[^1].Fields[^1], blank.Fields[0]);
        Blanks.Add(blank);
        m_Resizers.Add((a_Scale, _) => blank.Resize(a_Scale));
    }

    static T Make<T>(string a_Template, SceneObject a_Parent)
        where T : Component => Templates.Make(a_Template, a_Parent).Get<T>()!;
}
