/*
 * Plays a downloaded quiz from its first question to its results. StartContent loads it and
 * StartQuiz picks the type; after that DisplayNextQuestion and ConfirmAnswer take turns until no
 * question is left and EndQuiz takes over. In Practice the summary's button leads to the next
 * question, while in Quiz it follows at once. InjectQuizData fills the same fields for a review
 * without playing. Close clears the quiz but keeps results and rewards, which FinishedContent then
 * hands to the content manager.
 */
namespace Pobbles.Game;

public enum EQuizType
{
    /// <summary>Feedback after every question, and no review at the end.</summary>
    Practice,

    /// <summary>No feedback between questions, and a review of all answers at the end.</summary>
    Quiz,
}

/// <summary>Plays one quiz inside the learning content popup.</summary>
public sealed partial class QuizManager : Component
{
    SceneObject m_Parent;
    QuizContent? m_QuizContent;
    ScolaQuiz? m_Quiz;
    QuizResults? m_QuizResults;
    QuizRewards? m_QuizRewards;

    /// <summary>In real time, which the game's time scale does not affect.</summary>
    double m_StartTime;

    /// <summary>In game time, which stops while the game is minimised, so that only time spent learning is reported.</summary>
    double m_QuestionStartTime;

    public event Action? OnQuizStartedE;

    public EQuizType QuizType { get; private set; }

    /// <summary>The seconds allowed for the quiz. They are not enforced or shown.</summary>
    public float QuizTimeDuration { get; private set; }

    /// <summary>Null while no quiz is being played.</summary>
    public ScolaQuestion? CurrentQuestion => m_Quiz?.currentQuestion;
    /// <summary>
    /// Skipped questions count too: after 2 answered and 1 skipped, the next is number 4.
    /// </summary>
    public int CurrentQuestionNumber => m_Quiz == null ? 0 : m_Quiz.numQuestionsAnswered + m_Quiz.numQuestionsSkipped + 1;
    public int NumQuestionsCorrect => m_Quiz?.numCorrectAnswers ?? 0;
    public int NumQuestionsIncorrect => m_Quiz?.numIncorrectAnswers ?? 0;
    public string QuizID => m_Quiz?.id ?? "";
    public string QuizUrl => m_Quiz?.url ?? "";

    ScolaContentManager ContentManager => Owner.Above<ScolaContentManager>()!;
    ScolaContentAccessType AccessType => ContentManager.ContentAccessType;
    FlimboContentOverlay Overlay => ContentManager.FlimboOverlay;

    public QuizRewards? GetQuizRewards() => m_QuizRewards;

    public Texture? GetQuizTexture(string a_Url) => m_Quiz?.GetImage(a_Url);

    /// <summary>
    /// The content must already be downloaded, since its quiz is used without a check.
    /// </summary>
    public void StartContent(QuizContent a_Content, ScolaContentAccessType a_AccessType)
    {
        m_QuizContent = a_Content;
        m_Quiz = a_Content.quiz!;
        m_StartTime = Clock.Real;
        m_Quiz.Initialize(a_AccessType, a_Content.questionsToSkip);
        Open();
        // Reported before StartQuiz, which shows the first question and can even end the quiz at
        // once if there is none.
        ReportStart(a_Content.resourceId);
        StartQuiz();
    }

    /// <summary>Loads a finished quiz for a review. Returns false if the quiz or its results are missing.</summary>
    public bool InjectQuizData(QuizContent? a_Content, QuizResults? a_Results)
    {
        // The fields are left untouched when something is missing, so a failed call does not
        // disturb a loaded quiz.
        if (a_Content?.quiz == null || a_Results == null)
            return false;
        m_QuizContent = a_Content;
        m_Quiz = a_Content.quiz;
        m_QuizResults = a_Results;
        return true;
    }

    public void DisplayNextQuestion()
    {
        ScolaQuiz quiz = m_Quiz!;
        bool hasAskedAll = quiz.numQuestionsAnswered >= quiz.numQuestionsToAnswer;
        // The pattern fails for a question that is still unconfirmed, so that one is shown again
        // instead of being passed over. With no current question, or a confirmed one, the quiz
        // moves on.
        if (!hasAskedAll && quiz.currentQuestion is not { hasConfirmedAnswers: false })
            quiz.NextQuestion();
        // Reached either by answering the required number or by running out of questions earlier.
        if (hasAskedAll || quiz.currentQuestion == null)
        {
            EndQuiz();
            return;
        }
        ShowQuestion(quiz.currentQuestion);
        Overlay.PlayThinkingAnimation();
        // Restarts whenever a question is shown; ConfirmAnswer takes the difference as the
        // answering time.
        m_QuestionStartTime = Clock.Now;
    }

    /// <summary>
    /// The answer is only stored here and does not count until ConfirmAnswer. If the current
    /// question is of another type or missing, it is logged and dropped.
    /// </summary>
    public void SetMCAnswer(string a_AnswerID)
    {
        if (CurrentQuestion is ScolaQuestionMC question)
            question.SetAnswer(a_AnswerID);
        else
            Log.Error("Trying to set multiple choice answer but the current question is not a multiple choice question");
    }

    public void SetInputFieldAnswer(string a_BlankID, string a_Answer)
    {
        if (CurrentQuestion is ScolaQuestionFIB question)
            question.SetAnswer(a_BlankID, a_Answer);
        else
            Log.Error($"Trying to set answer for input field [ {a_BlankID} ] but the current question is not an FIB question");
    }

    /// <summary>
    /// False without a current question or once its answers are confirmed; otherwise the question
    /// itself decides.
    /// </summary>
    public bool CanConfirmAnswer() => CurrentQuestion is { hasConfirmedAnswers: false } question && question.CanConfirmAnswer();

    public void ConfirmAnswer()
    {
        if (!CanConfirmAnswer())
            return;
        ScolaQuestion question = CurrentQuestion!;
        // Must precede OnQuestionAnswered, because DisplayNextQuestion only moves on from a
        // confirmed question.
        m_Quiz!.ConfirmAnswer(question, (float)(Clock.Now - m_QuestionStartTime));
        OnQuestionAnswered(question);
    }

    /// <summary>
    /// Covers a manager destroyed in mid-quiz. After Close the field is null and there is nothing
    /// to release.
    /// </summary>
    protected override void OnDestroyed() => m_Quiz?.ReleaseImages();

    void StartQuiz()
    {
        Log.Info("!!!StartQuiz!!");
        bool isStudyMode = GameManager.Instance is { IsStudyModeEnabled: true };
        bool isQuizMode = ScolaServerManager.GetCurrentUser()?.settings is { QuizMode: true };
        // Either setting is enough for Quiz. A missing game manager, user or settings object
        // counts as off.
        QuizType = isStudyMode || isQuizMode ? EQuizType.Quiz : EQuizType.Practice;
        // Clears what an earlier quiz left behind, since Close keeps both fields.
        m_QuizResults = null;
        m_QuizRewards = null;
        QuizTimeDuration = m_Quiz!.numQuestionsToAnswer * Constants.QUIZ_TIME_PER_QUESTION;
        OnQuizStartedE.Raise();
        DisplayNextQuestion();
    }

    void OnQuestionAnswered(ScolaQuestion a_Question)
    {
        Overlay.PlayIdleAnimation();
        // Sent before the branch below, which in Quiz moves on to another question or ends the
        // quiz.
        if (AccessType.IsReportedPerQuestion())
        {
            GameEventManager.LocalPlayerInstance?.RecordGameEvent(Constants.EVENT_STR_ANY_QUIZ_QUESTION_ANSWERED, true);
            ScolaServerManager.SendValoQnDataToLRS(m_Quiz!, a_Question);
        }
        if (QuizType == EQuizType.Quiz)
        {
            DisplayNextQuestion();
            return;
        }
        // Passing DisplayNextQuestion as the callback makes the quiz wait here until the summary
        // is closed.
        ShowQuestionSummary(a_Question, DisplayNextQuestion, "Okay");
        if (a_Question.areAnswersCorrect)
            Overlay.PlayCorrectAnswerAnimation();
        else
            Overlay.PlayIncorrectAnswerAnimation();
    }

    /// <summary>
    /// Wipes what an earlier quiz left on the question screen and the paintboard. The progress
    /// display stays hidden until a question or summary shows it.
    /// </summary>
    void Open()
    {
        m_Parent.SetActive(true);
        HideAllScreens();
        m_QuestionScreen.CleanUpData();
        m_PaintboardScreen.ClearScreenNoConfirmation();
        m_Progress.Owner.SetActive(false);
    }

    void Close()
    {
        m_QuestionScreen.CleanUpData();
        m_PaintboardScreen.ClearScreenNoConfirmation();
        // Images are released while the quiz is still referenced; after the next lines it can no
        // longer be reached from here.
        m_Quiz?.ReleaseImages();
        m_QuizContent = null;
        m_Quiz = null;
        m_Parent.SetActive(false);
    }

    void FinishedContent()
    {
        Close();
        // Works after Close because that leaves these two fields alone. Empty rewards are passed
        // when none were stored.
        ContentManager.FinishedContent(m_QuizRewards ?? new(), m_QuizResults);
    }
}
