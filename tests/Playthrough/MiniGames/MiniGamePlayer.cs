/*
 * Plays a mini-game through its buttons, for the test classes that derive from this one. Enter
 * starts on the island, unlocks the era and hands over to Choose, which returns once the game's
 * scene has a manager, and from then on Running can be used. PayAndStart empties the reward
 * currency and pays the fee, and Finish steps frames until the game ends. Since the balance starts
 * at zero, Winnings is the reward of the latest game and not a sum.
 */
namespace Pobbles.Playthrough;

/// <summary>The steps that the tests of the mini-games share.</summary>
public abstract class MiniGamePlayer : Computer
{
    protected static CurrencyManager Currencies => CurrencyManager.LocalPlayerInstance!;
    protected static MiniGameManager Running => MiniGameManager.Instance!;
    protected static int EnergyLeft => Currencies.GetCurrency(Constants.CURRENCY_TYPE_ENERGY);
    protected static int ShownScore => int.Parse(Scenes.Find("EndGameScore_FinalScoreValue")!.Get<Text>()!.Value);
    protected static int Winnings => Currencies.GetCurrency(Running.RewardEra.Currency());

    public static TheoryData<string, Era> Games =>
        new()
        {
            { "Whack", Era.StoneAge },
            { "Runner", Era.BronzeAge },
            { "Gallery", Era.DynastyAge },
            { "Statues", Era.RenaissanceAge },
        };

    protected void OpenChooser()
    {
        Until(() => FindButton("Menu") != null);
        Press("Menu");
        Press("MiniGames");
    }

    protected void Enter(string a_Tab, Era a_Era)
    {
        StartOnIsland();
        PlayerProgressManager.LocalPlayerInstance!.UnlockAge(a_Era);
        Choose(a_Tab);
    }

    protected void Choose(string a_Tab)
    {
        OpenChooser();
        Press(a_Tab);
        Press("Play");
        WaitFor(() => MiniGameManager.Instance != null);
    }

    protected void PayAndStart()
    {
        Currencies.SetCurrency(Running.RewardEra.Currency(), 0);
        Press("StartButton");
        // Read just before the fee is confirmed, so energy regained earlier does not upset the
        // comparison below.
        int energy = EnergyLeft;
        Press("Use 5 energy");
        WaitFor(() => Running.IsRunning);
        Assert.Equal(energy - 5, EnergyLeft);
    }

    /// <summary>Plays one game, checks its fee and reward, and returns the score.</summary>
    private protected int Play(SimulatedPlayer? a_Player)
    {
        PayAndStart();
        return Finish(a_Player);
    }

    /// <summary>Plays the running game to its end, checks that its reward is all that the child has, and returns the score.</summary>
    private protected static int Finish(SimulatedPlayer? a_Player)
    {
        double start = Clock.Now;
        while (Running.IsRunning)
        {
            // Fails after 600 seconds on the game's clock instead of looping for ever when a game
            // does not end.
            Assert.InRange(Clock.Now - start, 0, 600);
            a_Player?.Act(Running);
            FrameLoop.Step(FRAME);
        }
        // Drops input that the player still holds, then gives the results three seconds to appear,
        // because ShownScore is parsed from their text.
        Input.Cancel();
        FrameLoop.Run(3);
        int score = ShownScore;
        Assert.Equal(Running.RewardFor(score), Winnings);
        Assert.Equal(score > 0, Shows("You won"));
        return score;
    }
}
