/*
 * Checks the runner game's obstacles, pickups, pits, pausing and reports to its loader. Most tests
 * call Enter and then StartRunning, which returns when the countdown is over and the runner moves.
 * RunInto then sets up one meeting at a time, and the tests read the outcome from the lives, meter
 * and coins of the single PlayerController. Lives carry over from one RunInto to the next, so the
 * order of the calls matters.
 */
namespace Pobbles.Playthrough;

public sealed class RunnerTests : MiniGamePlayer
{
    static PlayerController Runner => PlayerController.Instance!;
    static TrackGenerator Track => Scenes.Find<TrackGenerator>()!;

    void StartRunning()
    {
        PayAndStart();
        WaitFor(() => Runner.GameStarted);
    }

    /// <summary>Runs into a template, placed in the runner's lane on an otherwise empty stretch of road.</summary>
    static void RunInto(string a_Template, Key a_Key = Key.None)
    {
        // Stops new pieces from being laid and hides what already lies on the road, but keeps the
        // segments to run on. RunInto does not switch the generator on again.
        Track.Enabled = false;
        foreach (SceneObject thing in Track.Owner.Children.Where(a_Child => a_Child.Get<TrackSegment>() == null))
            thing.SetActive(false);
        SceneObject placed = Templates.Make(a_Template);
        // Keeps the runner's own X, so the thing lies in the current lane, 4 units ahead.
        placed.Position = Runner.Owner.Position with { Z = Runner.Z + 4 };
        if (a_Key != Key.None)
            PressKey(a_Key);
        // Long enough to reach and pass the thing, which is then destroyed so that the next call
        // does not meet it.
        FrameLoop.Run(1.8f);
        placed.DestroyNow();
    }

    [Fact]
    public void AFaultlessPlayerIsNeverHitHoweverDenseTheTrackGets()
    {
        Enter("Runner", Era.BronzeAge);
        StartRunning();
        SimulatedRunner player = new(0, 0);
        HashSet<string> met = [];
        while (Runner.Timer < 600)
        {
            // Without pickups, no shield or sprint can hide a hit.
            foreach (SceneObject thing in Track.Owner.Children.Where(a_Child => a_Child.Layer is "Coin" or "PowerUp"))
                thing.SetActive(false);
            player.Act();
            FrameLoop.Step(FRAME);
            // A run starts with 2 lives, so a single hit shows at once and the message tells
            // where.
            Assert.True(Runner.LivesLeft == 2, $"Hit at {Runner.Z}.");
            met.UnionWith(Track.Obstacles.Select(a_Obstacle => a_Obstacle.Owner.Name));
            met.Add($"{Track.Track[0].Type}");
        }
        // Proves that the track offered each of these kinds, since a run that met no pits would
        // pass too easily.
        Assert.Superset(new HashSet<string> { "Pit", "Bridge", "RunnerBarrel", "RunnerGate", "RunnerColumn" }, met);
        // The count stays small after 600 seconds only if pieces left behind are removed.
        Assert.InRange(Track.Owner.Children.Count, 5, 60);
    }

    [Fact]
    public void EachObstacleIsPassedOnlyByItsOwnMove()
    {
        (string Obstacle, Key Move, bool Passes)[] cases =
        [
            ("RunnerLog", Key.Up, true),
            ("RunnerLog", Key.Down, false),
            ("RunnerLog", Key.Left, false),
            ("RunnerGate", Key.Down, true),
            ("RunnerGate", Key.None, false),
            ("RunnerColumn", Key.Up, false),
            ("RunnerColumn", Key.Right, true),
            ("RunnerBarrel", Key.Up, true),
            ("RunnerBarrel", Key.None, false),
        ];
        Enter("Runner", Era.BronzeAge);
        foreach ((string obstacle, Key move, bool passes) in cases)
        {
            FrameLoop.Run(1);
            // Begins each case with 2 lives and without paying. StartGame skips the menu, so its
            // popup has to be closed by hand.
            Runner.ResetInstance();
            Runner.StartGame();
            UIPopup_MiniGameMenuBase.Instance!.UIGroup.CloseNow();
            RunInto(obstacle, move);
            // A log passed with Up leaves 2 lives, while the same log with Down leaves 1.
            Assert.True(Runner.LivesLeft == (passes ? 2 : 1), $"{obstacle} with {move}");
        }
    }

    [Fact]
    public void AShieldTakesOneHitAndAFullMeterWinsALifeBackAndSprintsThroughObstacles()
    {
        Enter("Runner", Era.BronzeAge);
        StartRunning();
        RunInto("RunnerShield");
        RunInto("RunnerLog");
        // The shield took the log's hit, so both lives are left.
        Assert.Equal(2, Runner.LivesLeft);
        RunInto("RunnerBigGem");
        RunInto("RunnerLog");
        // The big gem gives 20 coins and fills part of the meter. The log then costs a life and
        // empties the meter, but leaves the coins.
        Assert.Equal((1, 0f, 20), (Runner.LivesLeft, Runner.PowerupMeter, Runner.CoinsCollected));

        // With these 49, the small gem that follows fills the meter. That wins back the lost life
        // and starts the sprint, which carries the runner through the column.
        Runner.AddCoin(49);
        RunInto("RunnerGem");
        RunInto("RunnerColumn");
        Assert.Equal((2, true), (Runner.LivesLeft, Runner.SprintEnabled));
        WaitFor(() => !Runner.SprintEnabled, 2);
        FrameLoop.Run(1);
        // The sprint has ended, so two logs take both lives and end the run.
        RunInto("RunnerLog");
        RunInto("RunnerLog");
        // The score is the distance plus the coins: 20 + 49 + 1 = 70.
        Assert.Equal(Runner.Distance + 70, Finish(null));
    }

    [Fact]
    public void APitEndsTheRunEvenWithAShieldAndInAJumpButABlinkingRunnerStepsAside()
    {
        static void LayPitAhead(TrackLayout a_Layout)
        {
            TrackSegment pit = Templates.Make<TrackSegment>();
            pit.Owner.Position = new(0, 0, Runner.Z + 4);
            pit.Build(TrackSegmentType.Pit, a_Layout, Plot.Start, Track.DistBetweenRoads);
        }

        Enter("Runner", Era.BronzeAge);
        StartRunning();
        // Hit soon after the start, to make the runner blink.
        Templates.Make("RunnerLog").Position = new(0, 0, 2);
        WaitFor(() => Runner.GodModeEnabled);
        LayPitAhead(TrackLayout.DoubleLeft);
        FrameLoop.Run(1.5f);
        // No key was pressed, so the runner moved to lane 1 without help.
        Assert.Equal((1, false), (Runner.Lane, Runner.IsDead));

        RunInto("RunnerShield");
        // This time the runner holds a shield and jumps, and must still fall.
        LayPitAhead(TrackLayout.Right);
        PressKey(Key.Up);
        WaitFor(() => Runner.IsDead, 1);
    }

    [Fact]
    public void ALoaderHearsOfEachRunUntilThePlayerExits()
    {
        List<(int Gems, int Seconds)> reports = [];
        StartOnIsland();
        new RunnerGameLoader().LoadMiniGame(0, (a_Gems, a_Seconds, _) => reports.Add((a_Gems, a_Seconds)));
        WaitFor(() => MiniGameManager.Instance != null);
        StartRunning();
        Runner.AddCoin(7);
        // The timer stands just above 1.6 when the run is paused, and the report below says 2
        // seconds, so the time is not cut down to whole seconds.
        WaitFor(() => Runner.Timer > 1.6f);
        Runner.PauseGame();
        Templates.Make<GameOverScreen>().Initialise(Runner.Distance, Runner.CoinsCollected, 1250);
        WaitFor(() => Shows($"{Runner.Score}") && Shows("1,250"));
        Press("Play again");
        WaitFor(() => MiniGameManager.Instance is { IsRunning: false });

        Runner.Exit();
        Runner.Exit();
        // Playing again reported the first run. The second was never started, so it reports zeros,
        // and the repeated Exit adds nothing.
        Assert.Equal([(7, 2), (0, 0)], reports);
    }

    [Fact]
    public void AFocusLostInTheCountdownPausesAtTheStartAndAPauseHoldsAJumpAndCanEndTheRun()
    {
        Enter("Runner", Era.BronzeAge);
        PayAndStart();
        Application.SetFocused(false);
        FrameLoop.Run(10);
        // Ten seconds would have outlasted the countdown, so the runner stands near 0 because the
        // game is paused.
        Assert.InRange(Runner.Z, 0, .5f);
        Application.SetFocused(true);
        Press("Keep running");

        // Moves 240 pixels sideways and 20 along Y, so the longer direction counts and the runner
        // changes lane. The next drag is mainly along Y and makes a jump.
        Drag(new(640, 300), new(400, 320));
        WaitFor(() => !Runner.IsStrafing);
        Drag(new(640, 300), new(660, 500));
        PressKey(Key.Escape);
        float height = Runner.Height;
        FrameLoop.Run(5);
        // Five seconds pass in mid-jump, and the height must be exactly the same.
        Assert.Equal((-1, true, height), (Runner.Lane, Runner.IsJumping, Runner.Height));
        PressKey(Key.Escape);
        WaitFor(() => Runner.Z > 15);

        Press("PauseButton");
        Press("Help");
        Press("Power-ups");
        Assert.True(Shows("A big gem is worth 20 small ones."));
        // Escape leaves the help and the pause together, since the pause button can be pressed
        // again straight away. The second visit goes back step by step instead.
        PressKey(Key.Escape);
        Press("PauseButton");
        Press("Help");
        Press("Power-ups");
        Press("Back");
        Press("Finish");
        Assert.InRange(Finish(null), 15, 30);
        StartRunning();
        // The second game shares the scene with the first, so lane, lives and score must have been
        // reset.
        Assert.Equal((0, 2), (Runner.Lane, Runner.LivesLeft));
        Assert.InRange(Runner.Score, 0, 1);
    }
}
