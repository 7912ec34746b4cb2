using Pobbles.Playthrough;

namespace Pobbles.SimulatedChild;

// One mini-game a day, when nothing else is left to do.
sealed partial class Child
{
    const float GAME_FRAME = .1f;
    const float LONGEST_GAME_SECONDS = 300;

    /// <summary>Enough for the fee and a voyage.</summary>
    const int ENERGY_FOR_A_GAME = 8;

    DateTime m_LastGameDay;

    /// <summary>The game that a challenge asks for, otherwise the newest.</summary>
    static string ChosenGame => Eyes.OpenChallenges.Select(GameFor).FirstOrDefault(a_Game => a_Game != null) ?? GameOfEra;

    static string? GameFor(string a_Challenge) =>
        a_Challenge switch
        {
            "Challenge.QuickHands" => "Whack",
            "Challenge.SharpEyes" => "Gallery",
            "Challenge.SafeHands" => "Statues",
            _ => null,
        };

    static string GameOfEra =>
        Eyes.Era switch
        {
            Era.BronzeAge => "Runner",
            Era.DynastyAge => "Gallery",
            Era.RenaissanceAge => "Statues",
            _ => "Whack",
        };

    IEnumerable<Plan> MiniGames()
    {
        if (m_LastGameDay != a_Computer.Now.Date && Eyes.Energy >= ENERGY_FOR_A_GAME)
            yield return new("play", ChosenGame, PlayMiniGame, false);
    }

    bool PlayMiniGame()
    {
        if (!new[] { "Menu", "MiniGames", ChosenGame, "Play" }.All(m_Hands.Press))
            return false;
        m_LastGameDay = a_Computer.Now.Date;
        bool hasStarted =
            m_Hands.WaitFor(() => MiniGameManager.Instance != null && !Eyes.IsLoading, 10)
            && m_Hands.Press("StartButton")
            && m_Hands.Press("Use 5 energy")
            && m_Hands.WaitFor(() => MiniGameManager.Instance!.IsRunning, 10);
        if (!hasStarted)
            return false;

        SimulatedPlayer player = new(1.1f * a_Habits.Slowness, 1.6f);
        MiniGameManager game = MiniGameManager.Instance!;
        for (float played = 0; game.IsRunning; played += GAME_FRAME)
        {
            if (played < LONGEST_GAME_SECONDS)
                player.Act(game);
            a_Computer.Step(GAME_FRAME);
        }
        Input.Cancel();
        a_Diary.Trace($"score: {game.GetScore()}");
        m_Hands.WaitFor(() => false, 3);
        return m_Hands.Press("Island");
    }
}
