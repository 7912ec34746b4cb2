namespace Pobbles.Playthrough;

// Quizzes, played by taps and typing.
public abstract partial class Computer
{
    protected static ScolaContentManager Content => ScolaContentManager.Instance!;

    protected static bool IsAsked => Content.Owner.Below<QuizUIQuestionScreen>() is { IsAnsweringQuestion: true };

    /// <summary>
    /// Plays the quiz that is opening, from its start screen to its last answer. A training quiz then waits on the rewards screen
    /// (press "Claim"); any other leaves by itself. Returns the number of questions.
    /// </summary>
    /// <param name="a_Wrong">How many questions to get wrong, starting with the first.</param>
    protected int PlayQuiz(int a_Wrong = 0)
    {
        Press("StartButton");
        int count = 0;
        for (; IsAsked; count++)
        {
            AnswerQuestion(count >= a_Wrong);
            if (Content.QuizManager.QuizType == EQuizType.Practice)
                Press("OkayButton");
        }
        if (Content.QuizManager.QuizType == EQuizType.Quiz)
            Press("ContinueButton");
        return count;
    }

    /// <summary>Makes the learning journey hand out the file at this path of the local server.</summary>
    protected void SetNextJourneyItem(string a_Path) =>
        Servers.Http.Faults.Set(
            "/learningjourney/show",
            new() { Reply = $$"""{"url":"{{Servers.Http.Address}}{{a_Path}}","ref":"{X}"}""" }
        );

    /// <summary>Chooses or types an answer to the question on the screen, and confirms it.</summary>
    protected void AnswerQuestion(bool a_Right)
    {
        WaitFor(() => IsAsked);
        ScolaQuestion question = Content.QuizManager.CurrentQuestion!;
        if (question is ScolaQuestionMC choices)
        {
            string right = question.ExpectedAnswers[choices.typeId].First();
            string choice = a_Right ? right : choices.mcAnswerData.First(a_Answer => a_Answer.id != right).id;
            Press(QuizQuestionUI.MC_BUTTON_NAME_PREFIX + choice);
        }
        foreach (QuizBlank blank in Content.Owner.AllBelow<QuizBlank>().ToArray())
        {
            FrameLoop.Run(.5f);
            string[] parts = question.ExpectedAnswers[blank.ResponseID].First().Split('_');
            foreach ((TextField field, string part) in blank.Fields.Zip(parts))
            {
                Press(field);
                Type(a_Right ? part : "9" + part);
            }
        }
        Press("ConfirmAnswerButton");
        Assert.Equal(a_Right, question.areAnswersCorrect);
    }
}
