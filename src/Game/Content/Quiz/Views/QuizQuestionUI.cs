/*
 * Builds and updates the view of one question. InitQuestion comes first, as it creates the factory
 * that the other methods rely on; it fills the body and adds either blanks or choice buttons.
 * InitSolution later adds the review cards, and ShowResult locks the controls and marks the
 * answers. Edits and clicks go out to the question screen, while Fit tries sizes until the content
 * fits the room it is given.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>The view of one question: its text, pictures, blanks and choices and, in a review, its solution.</summary>
public sealed class QuizQuestionUI : Component
{
    public const string MC_BUTTON_NAME_PREFIX = "MCButton_";

    /// <summary>The sizes to try until the question fits. If it does not fit at the last one, it scrolls.</summary>
    static readonly float[] s_Scales = [1.3f, 1.15f, 1, .92f, .84f, .76f, .68f];

    /// <summary>From this scale down, short choices move into a single row to save height.</summary>
    const float SINGLE_ROW_SCALE = .84f;

    Column m_Body;
    Grid m_Choices;
    SceneObject m_Solution;
    Column m_Response;
    Grid m_Cards;

    readonly List<QuizQuestionUI_MCButton> m_Buttons = [];
    QuizQuestionUIFactory m_Factory = null!;
    ScolaQuestion m_Question = null!;
    bool m_HasInitSolution;

    /// <summary>
    /// Null until InitSolution has run, and afterwards if the solution holds no video.
    /// </summary>
    public ScolaQuestionMaterial_Video? VideoSolutionMaterial { get; private set; }

    public void InitQuestion(QuizManager a_Player, QuizUIQuestionScreen a_Screen, ScolaQuestion a_Question)
    {
        m_Question = a_Question;
        m_Factory = new(a_Player.GetQuizTexture, a_Screen.SetInputFieldAnswer);
        if (a_Question is ScolaQuestionFIB blanks)
        {
            m_Factory.AddContent(blanks.questionMaterials, m_Body, QuizTextRole.Question);
            // Answers given earlier are put back into the blanks; a blank without one gets an
            // empty text.
            foreach (QuizBlank blank in m_Factory.Blanks)
                blank.ShowAnswer(blanks.Answers.GetValueOrDefault(blank.ResponseID, ""));
        }
        if (a_Question is not ScolaQuestionMC choices)
            return;
        m_Factory.AddContent(choices.questionMaterials, m_Body, QuizTextRole.Question);
        m_Choices.Owner.SetActive(true);
        // The role is worked out from all choices together, so they share one.
        QuizTextRole role = QuizQuestionUIFactory.RoleOfChoices(choices.mcAnswerData);
        foreach (ScolaQuestionMCAnswerData answer in choices.mcAnswerData)
            AddChoice(answer, role, a_Screen);
    }

    /// <summary>Adds the verdict, the explanation of a wrong choice and the worked solution, once.</summary>
    public void InitSolution()
    {
        // The view is kept and can show its solution repeatedly; without this the cards would be
        // added again each time.
        if (m_HasInitSolution)
            return;
        m_HasInitSolution = true;
        if (m_Question.GetResponseMaterial() is { } verdict)
            m_Factory.AddContent([verdict], m_Response, QuizTextRole.Solution);
        ScolaQuestionMaterial[]? solution = m_Question.GetSolutionMaterials();
        AddCard("Explanation:", m_Question.GetExplanationMaterial());
        AddCard("Solution:", solution);
        // Counted after both calls, since AddCard makes no card for missing materials. The cards
        // made stand side by side.
        m_Cards.Columns = m_Cards.Owner.Children.Count;
        // If there are several videos, the last one counts.
        VideoSolutionMaterial = solution?.OfType<ScolaQuestionMaterial_Video>().LastOrDefault();
    }

    /// <summary>Locks the controls and marks the child's answer. With the solution, also marks the right choice.</summary>
    public void ShowResult(bool a_WithSolution)
    {
        CanInteractWithUI(false);
        m_Solution.SetActive(a_WithSolution);
        // Null if the question has no choices or none was chosen.
        string? chosen = (m_Question as ScolaQuestionMC)?.choiceId;
        ILookup<string, string> expected = m_Question.ExpectedAnswers;
        foreach (QuizQuestionUI_MCButton button in m_Buttons)
        {
            bool isExpected = expected.Any(a_Answers => a_Answers.Contains(button.ResponseID));
            // The chosen button shows whether the question was answered correctly. An unchosen
            // right choice is marked only with the solution, so the marked question alone does not
            // give it away: with B chosen and A right, A gets its mark only in the solution.
            if (button.ResponseID == chosen)
                button.Mark(m_Question.areAnswersCorrect);
            else
                button.Mark(a_WithSolution && isExpected ? true : null);
        }
        // A lookup returns an empty sequence for an unknown key, so a blank without expected
        // answers raises no error here.
        foreach (QuizBlank blank in m_Factory.Blanks)
            blank.Mark(m_Question.areAnswersCorrect, expected[blank.ResponseID]);
    }

    /// <summary>Locks or unlocks the controls without greying them out.</summary>
    public void CanInteractWithUI(bool a_CanInteract)
    {
        // One group covers all the choices, but each blank has a group of its own.
        m_Choices.Get<CanvasGroup>()!.Interactable = a_CanInteract;
        foreach (QuizBlank blank in m_Factory.Blanks)
            blank.Get<CanvasGroup>()!.Interactable = a_CanInteract;
        // Takes the focus away from a field that has just been locked. Unlocking does not give it
        // back; callers use FocusFirstEmptyField for that.
        if (!a_CanInteract)
            Interface.Focus = null;
    }

    /// <summary>
    /// Visits all the buttons, so the earlier choice loses its highlight.
    /// </summary>
    public void HighlightButton(QuizQuestionUI_MCButton a_Button)
    {
        foreach (QuizQuestionUI_MCButton button in m_Buttons)
            button.SetSelected(button == a_Button);
    }

    /// <summary>
    /// A field with only spaces counts as empty. If none is empty, the focus stays where it is.
    /// </summary>
    public void FocusFirstEmptyField()
    {
        IEnumerable<TextField> fields = m_Factory.Blanks.SelectMany(a_Blank => a_Blank.Fields);
        if (fields.FirstOrDefault(a_Field => a_Field.Text.Trim() == "") is { } empty)
            Interface.Focus = empty;
    }

    /// <summary>Chooses the largest size at which the content fits the given room, in canvas units.</summary>
    public void Fit(Vector2 a_Room)
    {
        // The scales run from large to small, so the first that fits is the largest. Each pass
        // must resize the content and set the columns before it measures the height. If none fits,
        // the content keeps the last scale, .68.
        foreach (float scale in s_Scales)
        {
            m_Factory.Resize(scale, a_Room.X);
            foreach (QuizQuestionUI_MCButton button in m_Buttons)
                button.Resize(scale);
            // At .92 the choices still use two columns; from .84 down they share one row, provided
            // none of them would wrap.
            m_Choices.Columns = scale <= SINGLE_ROW_SCALE && ChoicesFitOneRow(a_Room.X) ? m_Buttons.Count : 2;
            if (Get<Column>()!.Prefer(a_Room.X).Y <= a_Room.Y)
                return;
        }
    }

    bool ChoicesFitOneRow(float a_Width)
    {
        // A row of n buttons has n - 1 gaps, so one gap is added before dividing and taken off
        // each share. With a width of 1000, a gap of 20 and 4 buttons, each gets 1020 / 4 - 20 =
        // 235.
        float each = (a_Width + m_Choices.Gap.X) / m_Buttons.Count - m_Choices.Gap.X;
        return m_Buttons.TrueForAll(a_Button => a_Button.UnwrappedWidth <= each);
    }

    void AddChoice(ScolaQuestionMCAnswerData a_Answer, QuizTextRole a_Role, QuizUIQuestionScreen a_Screen)
    {
        // The current count serves as the button's index, starting at 0, so the button joins the
        // list only after it is made.
        QuizQuestionUI_MCButton button = m_Factory.CreateMultipleChoiceButtonElement(
            a_Answer,
            m_Buttons.Count,
            a_Role,
            m_Choices.Owner
        );
        button.Owner.Name = MC_BUTTON_NAME_PREFIX + a_Answer.id;
        // The highlight changes at once in this view; the screen passes the id on to the player
        // and refreshes the confirm button.
        button.Clicked.Add(() =>
        {
            HighlightButton(button);
            a_Screen.SetMCAnswer(a_Answer.id);
        });
        m_Buttons.Add(button);
    }

    void AddCard(string a_Heading, ScolaQuestionMaterial[]? a_Materials)
    {
        // Null and empty materials both end here, so a heading never stands on a card alone.
        if (a_Materials is not { Length: > 0 })
            return;
        Column card = Templates.Make("QuizSolutionCard", m_Cards.Owner).Below<Column>(true)!;
        m_Factory.AddContent([new ScolaQuestionTextMaterial(a_Heading, true)], card, QuizTextRole.Solution);
        m_Factory.AddContent(a_Materials, card, QuizTextRole.Solution);
    }
}
