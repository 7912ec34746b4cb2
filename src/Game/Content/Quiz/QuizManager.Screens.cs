/*
 * Switches between the question, summary, answers and paintboard screens. Methods that show a
 * screen close the others through HideAllScreens, or through Open when the quiz is inactive,
 * before opening their own. The header is not among those closed, so it keeps its text until
 * ShowHeading or HideHeader changes it. Painting is a mode on top of a question, switched by
 * TogglePaintingMode.
 */
namespace Pobbles.Game;

// Switching between the quiz screens.
public sealed partial class QuizManager
{
    QuizUIHeaderScreen m_HeaderScreen;
    QuizUIQuestionScreen m_QuestionScreen;
    QuizUIQuestionSummaryScreen m_QuestionSummaryScreen;
    QuizUIAnswersScreen m_AnswersScreen;
    QuizUIPaintboardScreen m_PaintboardScreen;
    QuizProgress m_Progress;

    public bool IsPainting { get; private set; }

    public void ShowHeading(string a_Text)
    {
        m_HeaderScreen.SetHeaderText(a_Text);
        m_HeaderScreen.ShowHeader();
        m_HeaderScreen.Open();
    }

    public void HideHeader() => m_HeaderScreen.Close();

    /// <summary>Shows whether the answer was right. The question stays in view, with the child's answer marked.</summary>
    public void ShowQuestionSummary(ScolaQuestion a_Question, Action a_OnClosed, string a_ButtonText)
    {
        HideAllScreens();
        m_Progress.Show(m_Quiz!, true, false);
        m_QuestionSummaryScreen.Open(a_Question, a_OnClosed, a_ButtonText);
    }

    public void ShowQuestionSolution(ScolaQuestion a_Question, bool a_FromSummary)
    {
        // Read before ShowHeading replaces it, so that the callback can put it back.
        string heading = m_HeaderScreen.GetHeaderText();
        HideAllScreens();
        ShowHeading("Solution");
        m_QuestionScreen.ShowQuestionSolution(a_Question, a_FromSummary, () => m_HeaderScreen.SetHeaderText(heading));
    }

    public void ShowAnswersScreen()
    {
        // Open activates the parent and hides the screens itself, but also wipes question data and
        // the drawing, so it is kept for an inactive parent.
        if (m_Parent.ActiveSelf)
            HideAllScreens();
        else
            Open();
        m_Progress.Owner.SetActive(false);
        m_AnswersScreen.Open();
    }

    /// <summary>
    /// Needs a quiz loaded by StartContent or InjectQuizData.
    /// </summary>
    public void InitAnswersScreen(bool a_HideAnswers) => m_AnswersScreen.Init(m_Quiz!.GetAnsweredQuestions(), a_HideAnswers);

    public void CloseAnswersScreen() => FinishedContent();

    public void TogglePaintingMode()
    {
        IsPainting = !IsPainting;
        // Uses the value just flipped: answering is off while painting is on.
        m_QuestionScreen.SetAnswering(!IsPainting);
        if (IsPainting)
            StartPainting();
        else
            FinishPainting();
    }

    void StartPainting()
    {
        m_PaintboardScreen.Open();
        Overlay.DisableOverlay();
        if (ContentManager.IsOnlineContent)
            AnalyticsManager.ShowPaintboard();
    }

    void FinishPainting()
    {
        m_PaintboardScreen.Close();
        Overlay.EnableOverlay();
        if (ContentManager.IsOnlineContent)
            AnalyticsManager.ExitPaintboard();
    }

    void ShowQuestion(ScolaQuestion a_Question)
    {
        HideAllScreens();
        ShowHeading($"Question {CurrentQuestionNumber}");
        m_Progress.Show(m_Quiz!, QuizType == EQuizType.Practice, true);
        m_QuestionScreen.ShowQuestion(a_Question);
    }

    void HideAllScreens()
    {
        // Reset along with closing the paintboard, so that the next toggle starts painting instead
        // of finishing it.
        IsPainting = false;
        m_PaintboardScreen.Close();
        m_QuestionScreen.Close();
        m_AnswersScreen.Close();
        m_QuestionSummaryScreen.Close();
    }
}
