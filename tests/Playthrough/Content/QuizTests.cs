/*
 * Plays quizzes through training, study mode, assessments and the story, and checks what each one
 * pays, reports and leaves on the screen. The base class answers the questions and returns how
 * many were asked, so expected sums are worked out from that count and the number of deliberate
 * mistakes. Where several quizzes follow each other, the next journey item is set before the press
 * that leads to it. Training pays one wisdom per right answer plus one per quiz, and 25 XP per
 * right answer; study mode puts the same amounts into the lock box instead of the purse.
 */
namespace Pobbles.Playthrough;

public class QuizTests : Computer
{
    const string STORY_QUIZ = "QuizFiles/Tutorial/Primary1Tutorial1";

    static int Wisdom => Balance(Constants.CURRENCY_TYPE_WISDOM);

    /// <summary>
    /// Looks the purse up on every call, so it also reads the right one after a restart.
    /// </summary>
    static int Balance(string a_Currency) => CurrencyManager.LocalPlayerInstance!.GetCurrency(a_Currency);

    public override void Dispose()
    {
        // One test points this static at the local server, which base.Dispose shuts down, so it is
        // put back first.
        Deployment.TrackingServer = "";
        base.Dispose();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TrainingPaysOnceAndReachesTheSaveAndTheReports(bool a_QuizMode)
    {
        StartOnIsland();
        ScolaUserSettings settings = ScolaServerManager.GetCurrentUser()!.settings!;
        Assert.False(settings.QuizMode);
        settings.QuizMode = a_QuizMode;
        // A claimed reward arrives whole, even above the purse's limit.
        CurrencyManager purse = CurrencyManager.LocalPlayerInstance!;
        // Filling the purse exactly to its cap means that any reward at all goes over the limit.
        int wisdom = purse.GetCurrencyCap(Constants.CURRENCY_TYPE_WISDOM);
        purse.SetCurrency(Constants.CURRENCY_TYPE_WISDOM, wisdom);

        GameEntity_Flimbo pupil = FlimboManager.Instance!.SpawnNewFlimbo(Era.StoneAge)!;
        // The id is kept because the creature must be looked up again after the restart.
        string id = pupil.FlimboUpgradable.EntityUniqueID;
        GameManager.Instance!.TrainFlimbo(pupil);
        int asked = PlayQuiz(a_Wrong: 1);
        Press("Claim");
        // The button has already claimed the reward. These two further claims must add nothing.
        Content.ClaimRewards();
        Content.ClaimRewardsAndNextQuiz();
        Until(() => IsOnIsland);
        Restart();

        // With one mistake, the right answers plus one for the quiz equal the number asked: 10
        // questions give 9 + 1 = 10 wisdom and 9 * 25 = 225 XP.
        Assert.Equal(wisdom + asked, Wisdom);
        Assert.Equal(25 * (asked - 1), FlimboManager.Instance!.GetFlimbo(id)!.FlimboUpgradable.CurrentXP);
        GameEventManager.LocalPlayerInstance!.IsEventRecorded(Constants.EVENT_STR_QUIZ_COMPLETED, out int completed);
        Assert.Equal(2, completed);
        ScolaServerResponse? report = null;
        ScolaServerManager.GetChildReport_QuestionsAttemptedBySubject(
            new(ScolaServerManager.GetCurrentUser()!, "1") { Interval = ReportInterval.weekly },
            (_, a_Response) => report = a_Response
        );
        WaitFor(() => report != null);
        ScolaReportData_TopicAttemptedData topic = Assert.Single(
            Assert.IsType<ScolaServerResponse_GetChildReport_QuestionsAttemptedBySubject>(report).Data
        );
        Assert.Equal((asked - 1, 1), (topic.QuestionsCorrect, topic.QuestionsWrong));
    }

    [Fact]
    public void TimeInWhichTheGameWasMinimisedIsNotLearningTime()
    {
        StartOnIsland();
        Content.StartTrainFlimbo(null, false);
        Press("StartButton");
        WaitFor(() => IsAsked);
        // Held in a variable because the quiz moves on once the question is answered, and the time
        // is read after that.
        ScolaQuestion question = Content.QuizManager.CurrentQuestion!;
        // The first frame after a pause lasts as long as the pause.
        FrameLoop.Step(600);
        AnswerQuestion(true);
        // The lower bound shows that time is still counted, the upper one that the 600 seconds of
        // the long frame are not.
        Assert.InRange(question.time, .1f, 60);
    }

    [Fact]
    public void AQuizWithoutMistakesEarnsCreditsInQuizMode()
    {
        StartOnIsland();
        ScolaServerManager.GetCurrentUser()!.settings!.QuizMode = true;
        int credits = UIPopup_KQCreditsShop.Instance!.getCreditBalance();
        Content.StartTrainFlimbo(null, false);
        PlayQuiz();
        WaitFor(() => Shows("DE Radevus"));
        Assert.Equal(2, Content.QuizManager.GetQuizRewards()!.kqCredit);
        // No claim is pressed here: the credits reach the balance by themselves, some frames after
        // the rewards are known.
        WaitFor(() => UIPopup_KQCreditsShop.Instance.getCreditBalance() == credits + 2);
    }

    [Fact]
    public void AChainShowsItsTotalAndPaysEachItemOnce()
    {
        StartOnIsland();
        int wisdom = Wisdom;
        QuizRewards? total = null;
        Content.OnContentFinishedE += (a_Rewards, _) => total = a_Rewards;

        Content.StartTrainFlimbo(null, false);
        // Subtracting the mistakes leaves the right answers: 10 asked with 3 wrong gives 7.
        int first = PlayQuiz(a_Wrong: 3) - 3;
        SetNextJourneyItem("/quizzes/J-1.1.1-7.zip");
        Press("Next quiz");
        int second = PlayQuiz(a_Wrong: 4) - 4;
        Press("Claim");
        Until(() => IsOnIsland);

        // The last report carries the sum of the chain. With 7 and 6 right answers that is 7 + 6 +
        // 2 = 15 wisdom and 13 * 25 = 325 XP. The purse must rise by just that sum, so no item may
        // be paid again with the total.
        Assert.Equal((first + second + 2, 25 * (first + second)), (total!.wisdom, total.xp));
        Assert.Equal(wisdom + total.wisdom, Wisdom);
    }

    [Fact]
    public void StudyModeGoesOnAfterAQuizThatOpenedUnderItsFirstQuestion()
    {
        StartOnIsland();
        GameManager.Instance!.EnableStudyMode();
        // A tap on a creature in the same moment opens its popup, which leads here. The question stays on top.
        GameManager.Instance.StartQuiz();
        Press("Continue");
        // The count of answers never reaches this limit, so every answer is wrong. Such a quiz
        // ends with "Okay" instead of "Claim".
        PlayQuiz(a_Wrong: int.MaxValue);
        Press("Okay");
        SetNextJourneyItem("/quizzes/J-1.1.1-7.zip");
        Press("Continue!");
        PlayQuiz(a_Wrong: int.MaxValue);
    }

    [Fact]
    public void StudyModeFillsTheLockBoxAndGoesOn()
    {
        StartOnIsland();
        int wisdom = Wisdom;
        GameManager.Instance!.EnableStudyMode();
        AnswerAnotherMessage();
        Press("Continue");
        int asked = PlayQuiz();
        Assert.Equal(EQuizType.Quiz, Content.QuizManager.QuizType);
        Press("Claim");
        SetNextJourneyItem("/quizzes/J-1.1.1-7.zip");
        // Waits for the question first, so that the other message really replaces its buttons and
        // it has to be asked again.
        WaitFor(() => Shows("Continue!"));
        AnswerAnotherMessage();
        Press("Continue!");
        PlayQuiz(a_Wrong: int.MaxValue);
        Assert.False(Shows("Claim"));
        Press("Okay");
        FrameLoop.Run(1);
        Assert.Contains("catch the Lockbox", Said);

        Assert.Equal(wisdom, Wisdom);
        // Both quizzes pay into the box: the first gives asked + 1 wisdom, the second, without a
        // right answer, still gives 1. With 10 questions that makes 12 wisdom and 250 XP, while
        // the purse stays as it was.
        Assert.Equal(asked + 2, Balance(Constants.CURRENCY_TYPE_LOCKBOX_WISDOM));
        Assert.Equal(asked * 25, Balance(Constants.CURRENCY_TYPE_LOCKBOX_XP));

        // It replaces the buttons of the question, which must then be asked again.
        void AnswerAnotherMessage()
        {
            UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Good News", "A new version is available!", "Update");
            Press("Update");
        }
    }

    [Fact]
    public void StudyModeShowsWhatEachQuizPays()
    {
        StartOnIsland();
        GameManager.Instance!.EnableStudyMode();
        Press("Continue");
        SetNextJourneyItem("/quizzes/J-1.1.1-7.zip");
        // The button that ends each round. Going straight to the next quiz must pay the box just
        // as claiming does.
        foreach (string button in new[] { "Next quiz", "Claim", "Claim" })
        {
            int before = Balance(Constants.CURRENCY_TYPE_LOCKBOX_XP);
            int asked = PlayQuiz(a_Wrong: 1);
            WaitFor(() => FindButton(button) != null);
            SceneObject tile = Content.Owner.AllBelow<QuizRewardTile>().First().Owner;
            // The tile shows this quiz's own XP, not a running total: 225 for 10 questions with
            // one mistake, in every round. The box then grows by the same number.
            Assert.Contains(tile.AllBelow<Text>(), a_Text => a_Text.Value == $"{25 * (asked - 1)}");
            Press(button);
            Assert.Equal(before + 25 * (asked - 1), Balance(Constants.CURRENCY_TYPE_LOCKBOX_XP));
            Press("Continue!");
        }
        PlayQuiz(a_Wrong: int.MaxValue);
        Press("Okay");
        FrameLoop.Run(1);
        Assert.Contains("catch the Lockbox", Said);
    }

    [Fact]
    public void AnAssessmentIsScoredAndCanBeReviewedUntilAFailedAttemptReplacesIt()
    {
        StartOnIsland();
        ActivitiesPopup.Instance!.Open();
        Press("Start");
        int asked = PlayQuiz(a_Wrong: 3);
        Until(() => IsOnIsland);
        ActivitiesPopup.Instance.Open();
        // Multiplying before the integer division keeps the percentage: 7 * 100 / 10 is 70,
        // whereas 7 / 10 would already be 0.
        WaitFor(() => Shows($"{(asked - 3) * 100 / asked}%"));

        ActivitiesPopup.Instance.OpenAtTopicalWindow();
        WaitFor(() => FindButton("AttemptButton") != null);
        Assert.Null(FindButton("ReviewButton"));

        ActivitiesPopup.Instance.Open();
        Press("My answers");
        WaitFor(() => Shows($"Score: {asked - 3}/{asked}"));
        Press("Review");
        Assert.True(Shows("Solution:"));
        // Escape closes one layer at a time: first the solution, then, on the second press, the
        // review itself.
        PressKey(Key.Escape);
        Assert.False(Shows("Solution:"));
        FrameLoop.Run(1);
        PressKey(Key.Escape);
        Until(() => IsOnIsland);

        // The new attempt gets the address of an archive that cannot be loaded. Although it never
        // starts, it takes the place of the scored one, whose answers can then no longer be shown.
        Servers.Http.Faults.Set(
            "/learningactivity/show",
            new() { Reply = $$"""{"data":"{{Servers.Http.Address}}/no.zip","count":0}""" }
        );
        ActivitiesPopup.Instance.Open();
        Press("Start");
        Press("Okay");
        Until(() => IsOnIsland);
        ActivitiesPopup.Instance.Open();
        Press("My answers");
        WaitFor(() => Said.Contains("lost in transit"));
    }

    [Fact]
    public void AnAssessmentStartsAgainAfterOneAnswerWasLost()
    {
        StartOnIsland();
        // Only one request is cut, so the first round loses a single answer. The second round must
        // still start and ask all ten questions.
        Servers.Http.Faults.Set("/learninglocker/statements", new() { CutConnection = true, Times = 1 });
        for (int round = 0; round < 2; round++)
        {
            ActivitiesPopup.Instance!.Open();
            Press("Start");
            Assert.Equal(10, PlayQuiz());
            Until(() => IsOnIsland);
        }
    }

    [Fact]
    public void AQuizCanBePlayedWithTheKeyboardAlone()
    {
        StartOnIsland();
        QuizResults? results = null;
        Content.OnContentFinishedE += (_, a_Results) => results = a_Results;
        Content.LoadQuizContentFromResources(STORY_QUIZ, null, ScolaContentAccessType.Tutorial);
        FrameLoop.Run(2);
        PressKey(Key.Enter);

        // The current question becomes null after the last one, which ends the loop.
        while (Content.QuizManager.CurrentQuestion is { } question)
        {
            FrameLoop.Run(.5f);
            // An answer for several fields joins its parts with an underscore: "12_5" is entered
            // as "12" and "5". Enter follows each part, moving on to the next field and, after the
            // last part, confirming the answer.
            foreach (string answer in question.ExpectedAnswers.SelectMany(a_Answers => a_Answers.First().Split('_')))
            {
                // The id of a choice is also the name of its key, so "A" is chosen by pressing
                // Key.A.
                if (question is ScolaQuestionMC)
                    PressKey(Enum.Parse<Key>(answer));
                else
                    Type(answer);
                PressKey(Key.Enter);
            }
            Assert.True(question.areAnswersCorrect);
            FrameLoop.Run(.5f);
            PressKey(Key.Enter);
        }

        WaitFor(() => results != null);
        Assert.Equal(100, results!.PercentCorrect);
    }

    [Fact]
    public void ThePaintboardTakesDragsOverTheQuestionAndIsEmptyInTheNextQuiz()
    {
        StartOnIsland();
        Content.LoadQuizContentFromResources(STORY_QUIZ, null, ScolaContentAccessType.Tutorial);
        Press("StartButton");
        Press("DrawButton");
        PaintingManager board = Content.Owner.Below<PaintingManager>()!;

        // This drag leaves no mark although it crosses (300, 300), a point from which a later drag
        // does draw.
        Drag(new(10, 10), new(400, 400));
        Assert.Empty(board.Marks);
        Drag(new(300, 500), new(320, 200));
        Drag(new(300, 300), new(600, 320));
        // Two marks were drawn and one is undone. The other stays on purpose, so that the empty
        // board in the next quiz proves it was cleared.
        Press("UndoButton");
        Assert.Single(board.Marks);

        Press("DoneButton");
        AnswerQuestion(true);
        Content.LoadQuizContentFromResources(STORY_QUIZ, null, ScolaContentAccessType.Tutorial);
        Press("StartButton");
        // The same board object is checked as before, so it must have been emptied and not merely
        // replaced by a new one.
        Assert.Empty(board.Marks);
    }

    [Theory]
    [InlineData(" ", "Please enter some description")]
    [InlineData("A sea shell is missing", "Thank you for your feedback!")]
    public void ReportingAQuestionNeedsACommentAndLeavesItsSolutionOpen(string a_Comment, string a_Reply)
    {
        StartOnIsland();
        Content.LoadQuizContentFromResources(STORY_QUIZ, null, ScolaContentAccessType.Tutorial);
        Press("StartButton");
        AnswerQuestion(false);
        Press("See why");
        WaitFor(() => FindButton("Back") != null);
        // Without an analytics server the report would reach nobody.
        Assert.Null(FindButton("ReportQnButton"));
        Press("Back");

        // Set only after the first look at the solution, so the same question is seen without the
        // report button and then with it.
        Deployment.TrackingServer = Servers.Http.Address;
        Press("See why");
        Press("ReportQnButton");
        FrameLoop.Run(1);
        // The field needs a tap before it takes the typed comment. A single space counts as no
        // comment and gets the request for a description.
        Press(UIPopup_GenericPopup.Instance!.Owner.Below<TextField>()!);
        Type(a_Comment);
        Press("Yes");
        WaitFor(() => Said.Contains(a_Reply));
        Press("Okay");

        Assert.True(Shows("Solution:"));
    }

    [Fact]
    public void AStoryQuizReportsItsResultsAndPaysNothing()
    {
        StartOnIsland();
        int wisdom = Wisdom;
        List<QuizResults?> reported = [];
        Content.OnContentFinishedE += (_, a_Results) => reported.Add(a_Results);

        Assert.True(
            Content.LoadQuizContentFromResources("QuizFiles/ProfZuv/Primary3ProfZuv", null, ScolaContentAccessType.ProfessorZuv)
        );
        // No claim follows, because a story quiz has no rewards screen to wait on and returns to
        // the island by itself.
        int asked = PlayQuiz(a_Wrong: 1);
        WaitFor(() => IsOnIsland);

        // Exactly one report must arrive. Its totals include the mistake, and the right answers
        // leave the wisdom unchanged.
        QuizResults results = Assert.Single(reported)!;
        Assert.Equal((asked, asked - 1, 1), (results.totalQuestions, results.questionsCorrect, results.questionsIncorrect));
        Assert.Equal(wisdom, Wisdom);
    }
}
