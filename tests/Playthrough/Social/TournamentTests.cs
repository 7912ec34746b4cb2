/*
 * Plays the quiz tournament through its popup: paying the entry fee, answering, reading score and
 * ranking, and getting past failed server replies. Enter sets the balance and pays, PlayQuiz
 * answers, and WaitForResults returns once the child is back on the island with the challenge
 * completed. Each fault is set before the step that runs into it.
 */
namespace Pobbles.Playthrough;

public sealed class TournamentTests : Computer
{
    const string STATUS = "/tournament/show";

    /// <summary>
    /// Looked up on each use, so no old popup is kept across Restart or SwitchTo.
    /// </summary>
    static UIPopupTournament Tournament => UIPopupTournament.Instance!;

    static int Balance
    {
        get => CurrencyManager.LocalPlayerInstance!.GetCurrency(Era.StoneAge.Currency());
        set => CurrencyManager.LocalPlayerInstance!.SetCurrency(Era.StoneAge.Currency(), value, true);
    }

    /// <summary>
    /// The fee is 50, so 70 leaves 20, while 49 is one too few.
    /// </summary>
    void Enter()
    {
        Balance = 70;
        Press("TourneyButton");
        Press("Start!");
        Press("Okay");
    }

    /// <summary>
    /// Until also answers messages and closes the daily popups, which WaitFor would leave in the
    /// way. The island is checked first, so the popup is not read before that holds.
    /// </summary>
    void WaitForResults() => Until(() => IsOnIsland && Tournament.tourneyState() == ZippysChallengeState.PlayerCompleted);

    [Fact]
    public void TwoChildrenCompeteAndTheBetterOneLeadsTheBoard()
    {
        Register("BenFox");
        StartOnIsland("AnnLee");
        Press("TourneyButton");
        Balance = 49;
        Press("Start!");
        Assert.Contains("Not enough", Said);
        Press("Okay");
        CloseLastPopup();
        Enter();
        PlayQuiz(2);
        WaitForResults();

        SwitchTo("BenFox");
        Enter();
        PlayQuiz();
        WaitForResults();
        Press("TourneyButton");
        Assert.True(Shows("10 of 10"));
        // Only one request fails, and the rows must then appear without a second press.
        Servers.Http.Faults.Set("/tournament/leaderboard/show", new() { HttpStatus = 500, Times = 1 });
        Press("Leaderboard");
        WaitFor(() => Rows<TournamentRankRow>().Length == 2);
        IEnumerable<string> names = Rows<Text>().Where(a_Text => a_Text.Owner.Name == "NameText").Select(a_Text => a_Text.Value);
        Assert.Equal(["BenFox", "AnnLee"], names);
    }

    [Fact]
    public void TheChallengeEndsEvenIfAnAnswerWasLost()
    {
        StartOnIsland();
        // One cut connection costs one answer, hence 9 of 10 below.
        Servers.Http.Faults.Set("/learninglocker/statements", new() { CutConnection = true, Times = 1 });
        Enter();
        PlayQuiz();
        WaitForResults();
        Press("TourneyButton");
        Assert.True(Shows("9 of 10"));
    }

    [Fact]
    public void TheFeeIsChargedOnceEvenIfTheQuizDoesNotLoad()
    {
        StartOnIsland();
        // The address of the quiz is read from the status, so the status must have arrived.
        WaitFor(() => Tournament.Status != null);
        Servers.Http.Faults.Set(new Uri(Tournament.Status!.Text("data")).AbsolutePath, new() { HttpStatus = 500 });
        Enter();
        WaitFor(() => Balance == 20);
        // Gives a second charge or a refund time to show in the balance.
        FrameLoop.Run(5);
        Servers.Http.Faults.Clear();
        Restart();
        Press("TourneyButton");
        Press("Continue!");
        AnswerFirstQuestion();
        Assert.Equal(20, Balance);
    }

    void AnswerFirstQuestion()
    {
        WaitFor(() => !Tournament.Active);
        Press("StartButton");
        AnswerQuestion(true);
    }

    [Fact]
    public void AnErrorReplyIsNoTournamentAndIsRetriedOnce()
    {
        Servers.Http.Faults.Set(STATUS, new() { Reply = """{"errors":["down"]}""" });
        StartOnIsland();
        for (int i = 0; i < 5; i++)
            Tournament.updateTourneyStatus();
        WaitFor(() => Lines.Count(a_Line => a_Line.Contains("GetTournamentStatusError!")) == 6);
        Assert.False(Tournament.IsAvailable);

        Servers.Http.Faults.Clear();
        WaitFor(() => Tournament.IsAvailable, 130);
        FrameLoop.Run(5);
        // Six errors and one good reply make 7; a separate retry for each failed call would make
        // more.
        Assert.Equal(7, Lines.Count(a_Line => a_Line.Contains(STATUS) && !a_Line.Contains("-->")));
    }
}
