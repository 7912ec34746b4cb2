/*
 * Builds the review list at the end of a quiz. Init fills one row per answered question and puts
 * the score in the heading. A row hands its question up to the screen, which closes itself before
 * the player shows the solution.
 */
namespace Pobbles.Game;

/// <summary>Lists the answered questions at the end of a quiz, each with a way to its solution.</summary>
public sealed class QuizUIAnswersScreen : QuizUIScreenBase
{
    Scroll m_ScrollRect;
    Grid m_ContentParent;

    public void Init(IReadOnlyList<ScolaQuestion> a_Answered, bool a_HideReview)
    {
        m_ContentParent.Fill<int, QuizUIAnswerButton>(
            Enumerable.Range(0, a_Answered.Count),
            (a_Row, a_Index) => a_Row.Init(a_Answered[a_Index], a_Index + 1, !a_HideReview)
        );
        m_ScrollRect.VerticalPosition = 1;
        // With 7 of 10 right the heading reads "Score: 7/10"; an empty list gives 0/0.
        Player.ShowHeading($"Score: {a_Answered.Count(a_Question => a_Question.areAnswersCorrect)}/{a_Answered.Count}");
    }

    public void ShowSolution(ScolaQuestion a_Question)
    {
        Close();
        // False marks the solution as not opened from the summary, so leaving it leads back to the
        // answers list.
        Player.ShowQuestionSolution(a_Question, false);
    }

    public void OnContinueButtonClicked()
    {
        // A click that arrives after closing must not tell the player to close the list again.
        if (!IsOpen())
            return;
        Close();
        Player.CloseAnswersScreen();
        Log.Info("OnContinueButtonClicked closing !!!");
    }
}

/// <summary>One row of the answers review.</summary>
public sealed class QuizUIAnswerButton : Component
{
    Text m_QuestionNumber;
    SceneObject m_CorrectAnswerImage;
    SceneObject m_IncorrectAnswerImage;
    Button m_ReviewButton;
    ScolaQuestion? m_Question;

    public void Init(ScolaQuestion a_Question, int a_Number, bool a_AllowReview)
    {
        m_Question = a_Question;
        m_QuestionNumber.Value = $"Question {a_Number}";
        m_ReviewButton.Owner.SetActive(a_AllowReview);
        m_CorrectAnswerImage.SetActive(a_Question.areAnswersCorrect);
        m_IncorrectAnswerImage.SetActive(!a_Question.areAnswersCorrect);
    }

    /// <summary>
    /// Init must have set the question, and the row must sit below the screen.
    /// </summary>
    public void OnShowAnswerButtonClicked() => Owner.Above<QuizUIAnswersScreen>()!.ShowSolution(m_Question!);
}
