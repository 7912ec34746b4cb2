namespace Pobbles.Playthrough;

public class QuizTests : Computer
{
    static int Wisdom => CurrencyManager.LocalPlayerInstance!.GetCurrency(Constants.CURRENCY_TYPE_WISDOM);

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
        int asked = PlayQuiz(a_Wrong: 1);
        WaitFor(() => IsOnIsland);

        QuizResults results = Assert.Single(reported)!;
        Assert.Equal((asked, asked - 1, 1), (results.totalQuestions, results.questionsCorrect, results.questionsIncorrect));
        Assert.Equal(wisdom, Wisdom);
    }
}
