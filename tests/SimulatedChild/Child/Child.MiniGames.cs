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
            yield return new("play", GameOfEra, PlayMiniGame, false);
    }

    bool PlayMiniGame()
    {
        if (!new[] { "Menu", "MiniGames", GameOfEra, "Play" }.All(m_Hands.Press))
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
        m_Hands.WaitFor(() => false, 3);
        return m_Hands.Press("Island");
    }
}
