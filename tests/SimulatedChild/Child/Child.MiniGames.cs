namespace Pobbles.SimulatedChild;

// A few rounds in each visit, when nothing else is left to do.
sealed partial class Child
{
    const float GAME_FRAME = .1f;
    const float LONGEST_GAME_SECONDS = 300;

    /// <summary>Enough for the fee and a voyage.</summary>
    const int ENERGY_FOR_A_GAME = 8;

    static readonly string[] s_GamesByEra = ["Whack", "Runner", "Gallery", "Statues"];

    /// <summary>How many more rounds the child feels like in this visit.</summary>
    public int GamesLeft { get; set; }

    /// <summary>The game that a challenge asks for, otherwise the newest; in the next round the one before it.</summary>
    string ChosenGame =>
        Eyes.OpenChallenges.Select(GameFor).FirstOrDefault(a_Game => a_Game != null)
        ?? s_GamesByEra[Math.Max(0, NumberOfEra - (a_Habits.Games - GamesLeft))];

    static string? GameFor(string a_Challenge) =>
        a_Challenge switch
        {
            "Challenge.QuickHands" => "Whack",
            "Challenge.SharpEyes" => "Gallery",
            "Challenge.SafeHands" => "Statues",
            _ => null,
        };

    static int NumberOfEra =>
        Eyes.Era switch
        {
            Era.BronzeAge => 1,
            Era.DynastyAge => 2,
            Era.RenaissanceAge => 3,
            _ => 0,
        };

    IEnumerable<Plan> MiniGames()
    {
        if (GamesLeft > 0 && Eyes.Energy >= ENERGY_FOR_A_GAME)
            yield return new("play", ChosenGame, PlayMiniGame, false);
    }

    bool PlayMiniGame()
    {
        if (!new[] { "Menu", "MiniGames", ChosenGame, "Play" }.All(m_Hands.Press))
            return false;
        GamesLeft--;
        bool hasStarted =
            m_Hands.WaitFor(() => MiniGameManager.Instance != null && !Eyes.IsLoading, 10)
            && m_Hands.Press("StartButton")
            && m_Hands.Press("Use 5 energy")
            && m_Hands.WaitFor(() => MiniGameManager.Instance!.IsRunning, 10);
        if (!hasStarted)
            return false;

        SimulatedPlayer player = new(1.1f * a_Habits.Slowness, 1.6f);
        MiniGameManager game = MiniGameManager.Instance!;
        int score = 0;
        for (float played = 0; game.IsRunning; played += GAME_FRAME)
        {
            score = game.GetScore();
            if (played < LONGEST_GAME_SECONDS)
                player.Act(game);
            a_Computer.Step(GAME_FRAME);
        }
        Input.Cancel();
        a_Diary.Trace($"score: {score}");
        m_Hands.WaitFor(() => false, 3);
        return m_Hands.Press("Island");
    }
}
