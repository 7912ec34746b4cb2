/*
 * Keeps one view per question and shows one at a time, in one of three states: answering, marked,
 * or with the solution. The public Show methods go through ShowView, which resets the control
 * groups, and then switch on what their state needs before FitView sizes the content. Edits come
 * back from the view through SetMCAnswer and SetInputFieldAnswer, which pass them to the player
 * and refresh the confirm button. The cached views last until CleanUpData destroys them.
 */
namespace Pobbles.Game;

/// <summary>Shows one question: to be answered, with the child's answer marked, or with its solution.</summary>
public sealed partial class QuizUIQuestionScreen : QuizUIScreenBase
{
    Scroll m_ScrollRect;
    SceneObject m_ScrollRectContentParent;

    /// <summary>The controls that exist only while answering, and only in a solution.</summary>
    SceneObject m_Answering;
    SceneObject m_Reviewing;
    Button m_ConfirmAnswerButton;
    Rect m_KeyboardDock;

    readonly Dictionary<ScolaQuestion, QuizQuestionUI> m_QuestionUIs = [];
    QuizQuestionUI? m_CurrentQuestionUI;
    ScolaQuestion? m_Question;

    /// <summary>
    /// The active state of the answering controls doubles as the flag that lets answers through.
    /// </summary>
    public bool IsAnsweringQuestion => m_Answering.Active;

    public void ShowQuestion(ScolaQuestion a_Question)
    {
        QuizQuestionUI view = ShowView(a_Question);
        m_Answering.SetActive(true);
        UpdateConfirmButton();
        FitView();
        view.Get<SpringIn>()!.Restart();
        view.FocusFirstEmptyField();
    }

    /// <summary>Shows a confirmed question with the child's answer marked right or wrong.</summary>
    public void ShowAnsweredQuestion(ScolaQuestion a_Question)
    {
        // ShowView leaves both control groups off, so a marked question has neither confirm nor
        // review controls.
        ShowView(a_Question).ShowResult(false);
        FitView();
    }

    /// <summary>Suspends or resumes answering, while the paintboard lies over the question.</summary>
    public void SetAnswering(bool a_Answering)
    {
        m_Answering.SetActive(a_Answering);
        m_CurrentQuestionUI!.CanInteractWithUI(a_Answering);
        if (a_Answering)
            m_CurrentQuestionUI.FocusFirstEmptyField();
    }

    public override void Close()
    {
        base.Close();
        // Raised after the base has closed, so the callback finds this screen already closed.
        Guard.RaiseOnce(ref m_OnClosed);
    }

    public void CleanUpData()
    {
        foreach (QuizQuestionUI view in m_QuestionUIs.Values)
            view.Owner.DestroyNow();
        m_QuestionUIs.Clear();
        // Otherwise the next ShowView would try to hide a destroyed view.
        m_CurrentQuestionUI = null;
    }

    public void SetMCAnswer(string a_AnswerID)
    {
        if (!IsAnsweringQuestion)
            return;
        Player.SetMCAnswer(a_AnswerID);
        UpdateConfirmButton();
        // Enter would click the focused choice again; let it confirm instead.
        if (Interface.Focus != null)
            Interface.Focus = m_ConfirmAnswerButton;
    }

    public void SetInputFieldAnswer(string a_ResponseID, string a_Text)
    {
        if (!IsAnsweringQuestion)
            return;
        // Leading, trailing and repeated spaces are dropped: "  3   cm " reaches the player as "3
        // cm".
        Player.SetInputFieldAnswer(a_ResponseID, string.Join(' ', a_Text.Split(' ', StringSplitOptions.RemoveEmptyEntries)));
        UpdateConfirmButton();
    }

    public void ConfirmAnswer()
    {
        if (IsAnsweringQuestion)
            Player.ConfirmAnswer();
    }

    /// <summary>
    /// With an incomplete answer, Enter leads to the next field to fill instead of confirming.
    /// </summary>
    void OnEnterPressed()
    {
        if (Player.CanConfirmAnswer())
            ConfirmAnswer();
        else
            m_CurrentQuestionUI?.FocusFirstEmptyField();
    }

    void UpdateConfirmButton() => m_ConfirmAnswerButton.Owner.SetActive(Player.CanConfirmAnswer());

    /// <summary>
    /// Makes the view on first use and reuses it later, so its fields and marks persist between
    /// showings. Callers switch on the control group they need afterwards.
    /// </summary>
    QuizQuestionUI ShowView(ScolaQuestion a_Question)
    {
        Open();
        m_Answering.SetActive(false);
        m_Reviewing.SetActive(false);
        // Must come before the activation below: if the same question is shown again, both calls
        // act on the same view, and the reverse order would leave it hidden.
        m_CurrentQuestionUI?.Owner.SetActive(false);
        if (!m_QuestionUIs.TryGetValue(a_Question, out QuizQuestionUI? view))
        {
            view = Templates.Make(nameof(QuizQuestionUI), m_ScrollRectContentParent).Get<QuizQuestionUI>()!;
            view.Owner.Name = "Question_" + a_Question.identifier;
            view.InitQuestion(Player, this, a_Question);
            foreach (SoftKeyboardInputField field in view.Owner.AllBelow<SoftKeyboardInputField>())
                field.KeyboardDock = m_KeyboardDock;
            m_QuestionUIs[a_Question] = view;
        }
        view.Owner.SetActive(true);
        m_CurrentQuestionUI = view;
        m_Question = a_Question;
        return view;
    }

    void FitView()
    {
        // The layout is brought up to date first, because the room for the view is read from it.
        Interface.Arrange();
        m_CurrentQuestionUI!.Fit(m_ScrollRect.ViewSize);
        m_ScrollRect.VerticalPosition = 1;
    }
}
