using System.Numerics;

namespace Pobbles.Playthrough;

/// <summary>Whatever disturbs a game, the fee is taken once, the reward is paid once, and the child gets back to the island.</summary>
public sealed class MiniGameInterruptionTests : MiniGamePlayer
{
    static void PlayFor(float a_Seconds)
    {
        SimulatedPlayer player = new(.3f, .3f);
        for (double end = Clock.Now + a_Seconds; Clock.Now < end; FrameLoop.Step(FRAME))
            player.Act(Running);
    }

    /// <summary>As the window does it: the held keys and buttons are cancelled, and never released.</summary>
    static void SwitchAwayAndBack()
    {
        Input.KeyDown(Key.Left);
        Input.Press();
        FrameLoop.Step();
        Application.SetFocused(false);
        Input.Cancel();
        FrameLoop.Run(.5f);
        Application.SetFocused(true);
    }

    /// <summary>No frames run while the window is minimised, and the next one is as long as the absence.</summary>
    static void MinimiseForAMinute()
    {
        Application.SetPaused(true);
        Application.SetPaused(false);
        FrameLoop.Step(60);
    }

    void ResumeIfPaused()
    {
        if (PauseDialogue.Instance is { Active: true })
            Press("Keep running");
    }

    [Theory]
    [MemberData(nameof(Games))]
    public void LostFocusMinimisingLateTapsAndASilentBoardChangeNeitherFeeNorReward(string a_Tab, Era a_Era)
    {
        Fault silence = new() { EmptyBody = true };
        Servers.Game.Faults.Set("LEADERBOARD_LIST", silence);
        Servers.Game.Faults.Set("LEADERBOARD_SUBMIT", silence);
        Enter(a_Tab, a_Era);
        PayAndStart();
        int energy = EnergyLeft;
        SwitchAwayAndBack();
        MinimiseForAMinute();
        PlayFor(15);
        SwitchAwayAndBack();
        ResumeIfPaused();
        MinimiseForAMinute();
        ResumeIfPaused();
        Assert.True(Running.IsRunning);
        WaitFor(() => !Running.IsRunning, 300);

        // The child is still tapping and steering, just where the results' buttons appear.
        Control[] buttons = [.. Scenes.Find("Buttons")!.Parent!.AllBelow<Button>()];
        for (double end = Clock.Now + .6f; Clock.Now < end; )
        {
            Array.ForEach(buttons, a_Button => QuickTap(a_Button.Owner.Rect!.ScreenCentre));
            PressKey(Key.Space);
        }
        FrameLoop.Run(3);
        Assert.InRange(Winnings, 1, 60);
        Assert.Equal(Running.RewardFor(ShownScore), Winnings);
        Assert.InRange(EnergyLeft, energy, energy + 1);

        Press("Top scores");
        WaitFor(() => Shows("No scores to show yet. Play and set one!"));
        Press("Island");
        WaitFor(() => IsOnIsland);
    }

    static void QuickTap(Vector2 a_Pixel)
    {
        Input.MoveTo(a_Pixel);
        Input.Press();
        FrameLoop.Step();
        Input.Release();
        FrameLoop.Step();
    }

    [Theory]
    [MemberData(nameof(Games))]
    public void LeavingOrClosingInMidGameCostsTheFeeAndPaysNothingAndTooLittleEnergyStartsNothing(string a_Tab, Era a_Era)
    {
        Enter(a_Tab, a_Era);
        Currencies.SetCurrency(Constants.CURRENCY_TYPE_ENERGY, 11);
        PayAndStart();
        PlayFor(10);
        GameManager.Instance!.LoadIntoEraScene();
        Until(() => IsOnIsland);
        Assert.Equal(0, Currencies.GetCurrency(a_Era.Currency()));

        Choose(a_Tab);
        PayAndStart();
        PlayFor(10);
        Restart();
        Assert.Equal(0, Currencies.GetCurrency(a_Era.Currency()));
        Assert.InRange(EnergyLeft, 1, 4);

        Choose(a_Tab);
        Press("StartButton");
        Press("Return to Island");
        WaitFor(() => IsOnIsland);
        Assert.InRange(EnergyLeft, 1, 4);
    }
}
