/*
 * Gives the verdict on one answer, with praise or comfort, sound and confetti, over the marked
 * question. The Open overload with arguments stores the question and callback, then calls the
 * plain Open, which can be used again to return from the solution. The okay button closes the
 * screen and raises the callback.
 */
namespace Pobbles.Game;

/// <summary>Tells the child whether an answer was right, in practice mode.</summary>
public sealed class QuizUIQuestionSummaryScreen : QuizUIScreenBase
{
    static readonly string[] s_Praise =
    [
        "Yes! Well done!",
        "That's it!",
        "Brilliant!",
        "You got it!",
        "Spot on!",
        "Great thinking!",
    ];
    static readonly string[] s_Comfort =
    [
        "Good try!\nLet's see why.",
        "Tricky one!\nLet's take a look.",
        "Mistakes help\nus learn!",
    ];

    Text m_Verdict;
    Text m_AnswerCorrectText;
    Text m_AnswerIncorrectText;
    SceneObject m_Experience;
    Text m_ExperienceText;
    UIParticleController m_Confetti;
    Button m_ShowSolutionButton;
    Button m_OkayButton;
    QuizUIQuestionScreen m_QuestionScreen;
    ScolaQuestion? m_Question;
    Action? m_OnClosedCallback;

    public void Open(ScolaQuestion a_Question, Action a_OnClosed, string a_OkayText)
    {
        m_Question = a_Question;
        m_OnClosedCallback = a_OnClosed;
        m_OkayButton.Text = a_OkayText;
        bool isCorrect = a_Question.areAnswersCorrect;
        m_Verdict.Value = isCorrect ? "Correct!" : "Not quite";
        m_AnswerCorrectText.Owner.SetActive(isCorrect);
        // The phrases take turns: the first right answer gives index 0, the sixth 5, and the
        // seventh 0 again. Math.Max keeps a count of zero from giving index -1.
        m_AnswerCorrectText.Value = s_Praise[Math.Max(0, Player.NumQuestionsCorrect - 1) % s_Praise.Length];
        m_AnswerIncorrectText.Owner.SetActive(!isCorrect);
        m_AnswerIncorrectText.Value = s_Comfort[Math.Max(0, Player.NumQuestionsIncorrect - 1) % s_Comfort.Length];
        m_ShowSolutionButton.Colour = isCorrect ? "Paper" : "Sunny";
        m_Experience.SetActive(isCorrect && ContentManager.IsTraining);
        m_ExperienceText.Value = $"+{Constants.QUIZ_XP_REWARD_PER_CORRECT_ANSWER}";
        // The plain Open reads m_Question, so the question must be stored by now.
        Open();
        PlaySound(isCorrect ? "Quiz_Right" : "Quiz_Wrong");
        if (isCorrect)
            m_Confetti.Play();
    }

    /// <summary>
    /// Coming back from a solution uses this overload, so the sound and confetti are not repeated.
    /// It needs a question from an earlier call of the other overload.
    /// </summary>
    public override void Open()
    {
        base.Open();
        Player.HideHeader();
        m_QuestionScreen.ShowAnsweredQuestion(m_Question!);
    }

    public void OnOkayButtonPressed()
    {
        // Closes first, so the callback can open what comes next.
        Close();
        Guard.RaiseOnce(ref m_OnClosedCallback);
    }

    /// <summary>
    /// True makes the solution return here. The stored callback stays pending until okay is
    /// pressed.
    /// </summary>
    public void ShowSolution() => Player.ShowQuestionSolution(m_Question!, true);
}
