/*
 * Carries a running quiz session forward by one action per call; RespondOnce calls PlayQuiz as
 * long as the session runs. An open question goes to Answer, and anything else is passed by
 * pressing the first known button in reach. The two share m_TimesAsked: PlayQuiz counts a start
 * under the dialogue's type name, and Answer reads the count to lower the chance of a mistake.
 * Inside a dialogue, the start therefore has to be counted before Answer runs.
 */
namespace Pobbles.SimulatedChild;

// Answering questions. The right answer is the one thing that the child knows without seeing it.
sealed partial class Child
{
    const float QUESTION_SECONDS = 10;
    const float SOLUTION_SECONDS = 8;
    const float LESSON_PAGE_SECONDS = 12;

    /// <summary>How often each question of a guide's quiz has been asked. Seeing the solution halves the chance of a mistake.</summary>
    readonly Dictionary<string, int> m_TimesAsked = [];

    bool PlayQuiz(ScolaContentManager a_Content)
    {
        if (a_Content.Owner.Below<QuizUIQuestionScreen>() is { IsAnsweringQuestion: true })
            return Answer(a_Content);
        if (Hands.Find("StartButton", "OkayButton", "ContinueButton", "Claim", "NextButton", "FinishButton") is not { } button)
            return false;
        if (button.Owner.Name == "NextButton")
            m_Hands.Think(LESSON_PAGE_SECONDS);
        if (button.Owner.Name == "FinishButton")
            a_Diary.Did("lesson", "", false);
        if (button.Owner.Name == "StartButton")
        {
            string dialogue = DialogueManager.Instance!.CurrentDialogue?.GetType().Name ?? "";
            m_TimesAsked[dialogue] = m_TimesAsked.GetValueOrDefault(dialogue) + 1;
        }
        return m_Hands.Press(button);
    }

    bool Answer(ScolaContentManager a_Content)
    {
        ScolaQuestion question = a_Content.QuizManager.CurrentQuestion!;
        string? dialogue = DialogueManager.Instance!.CurrentDialogue?.GetType().Name;
        // The count includes the current start, so the first round gives 0 repeats.
        int repeats = dialogue == null ? 0 : m_TimesAsked[dialogue] - 1;
        // With Mistakes at .4, the third round has 2 repeats and a chance of .4 / 4 = .1 to go
        // wrong.
        bool isRight = m_Random.NextDouble() >= a_Habits.Mistakes / Math.Pow(2, repeats);
        m_Hands.Step();
        m_Hands.Think(QUESTION_SECONDS);
        if (question is ScolaQuestionMC choices)
        {
            string right = question.ExpectedAnswers[choices.typeId].First();
            string choice = isRight ? right : choices.mcAnswerData.First(a_Answer => a_Answer.id != right).id;
            m_Hands.Press(QuizQuestionUI.MC_BUTTON_NAME_PREFIX + choice);
        }
        foreach (QuizBlank blank in a_Content.Owner.AllBelow<QuizBlank>().ToArray())
        {
            // The answer holds one part per field: "3_4" fills two fields with 3 and 4. A wrong
            // answer puts a 9 in front of each, giving 93 and 94.
            string[] parts = question.ExpectedAnswers[blank.ResponseID].First().Split('_');
            foreach ((TextField field, string part) in blank.Fields.Zip(parts))
                m_Hands.Type(field, isRight ? part : "9" + part);
        }
        if (!m_Hands.Press("ConfirmAnswerButton"))
            throw new InvalidOperationException($"The question cannot be answered. {Eyes.Describe()}");
        if (question.areAnswersCorrect != isRight)
            a_Diary.Note("An answer was not marked as it was meant");
        a_Diary.Did("answer", isRight ? "right" : "wrong", false);
        m_Hands.Think(isRight ? 1 : SOLUTION_SECONDS);
        return true;
    }
}
