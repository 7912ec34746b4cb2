using System.Numerics;

namespace Pobbles.Journeys;

/// <summary>Plays an era's story beat by beat. Dialogues are played by taps; the waiting and saving up between them are skipped.</summary>
public abstract class EraPlayer : StoryPlayer
{
    const int MAX_STEPS_IN_BEAT = 15;

    /// <summary>Whether the game is closed after the first step of each beat, then after its second, and so on.</summary>
    protected bool Interrupts { get; set; }

    protected static ProgressionPointManager Gates => ProgressionPointManager.Instance!;
    protected static TomesManager Tomes => TomesManager.Instance!;
    protected static int Coins => CurrencyManager.LocalPlayerInstance!.GetCurrency(SceneEraHelper.CurrentEra.Currency());

    protected static string TomeID(string a_Name) => $"{SceneEraHelper.CurrentEra}.Tome.{a_Name}";

    /// <summary>Unlocks the eras in this order and loads the last one's island.</summary>
    protected void ArriveIn(params Era[] a_Eras)
    {
        StartOnIsland();
        foreach (Era era in a_Eras)
            PlayerProgressManager.LocalPlayerInstance!.UnlockAge(era);
        GameManager.Instance!.LoadIntoEraScene(a_Eras[^1]);
        WaitForIsland(a_Eras[^1]);
    }

    protected void WaitForIsland(Era a_Era) =>
        WaitFor(() => SceneEraHelper.CurrentEra == a_Era && !Scenes.IsLoading && TransitionOverlay.Instance is { Active: false });

    /// <summary>Waits for a point to start by itself and plays it to its end.</summary>
    protected void PlayBeat(EProgressionPoint a_Point)
    {
        for (int steps = 1; Interrupts; steps++)
        {
            Assert.True(steps < MAX_STEPS_IN_BEAT, $"{a_Point} never ends.");
            ClosePopupsUntil(IsActive);
            for (int step = 0; step < steps && IsActive(); step++)
                PlayNextStep(() => !IsActive());
            if (Gates.IsProgressionPointCompleted(a_Point))
                return;
            Reopen();
        }
        ClosePopupsUntil(IsActive);
        PlayUntil(() => Gates.IsProgressionPointCompleted(a_Point));

        bool IsActive() => Gates.GetActiveProgressionPointType() == a_Point;
    }

    /// <summary>Closes the game and starts it again, without waiting for a dialogue to end.</summary>
    protected void Reopen()
    {
        Era era = SceneEraHelper.CurrentEra;
        Close();
        Start();
        WaitForIsland(era);
    }

    /// <summary>Plays on to a quiz, and closes the game after one right answer.</summary>
    protected void ReopenInQuiz()
    {
        PlayUntil(Content.IsOpen);
        Press("StartButton");
        AnswerQuestion(true);
        Reopen();
    }

    /// <summary>Plays the dialogue that is starting with these answers, up to its end or the era popup.</summary>
    protected void Talk(params string[] a_Answers)
    {
        Preferred.Clear();
        Preferred.AddRange(a_Answers);
        WaitFor(() => IsInDialogue);
        Dialogue dialogue = DialogueManager.Instance!.CurrentDialogue!;
        PlayUntil(() => !dialogue.IsPlaying || UIPopup_SelectAgePopup.Instance is { UIGroup.Interactable: true, Active: true });
    }

    /// <summary>Answers the offer to move on, and waits for the next island's first dialogue.</summary>
    protected void SailTo(Era a_Era)
    {
        Talk("I am ready for a new age");
        Press(a_Era.ToString());
        Press("Set sail!");
        FrameLoop.Run(1);
        Talk();
        WaitForIsland(a_Era);
        ClosePopupsUntil(() => IsInDialogue);
        Assert.Equal($"{a_Era}_Intro", Gates.GetActiveProgressionPointType().ToString());
    }

    /// <summary>Puts a character's quiz off, fails it and passes it. Interruptions come in the quiz and with the reward.</summary>
    protected void PassQuizAtThirdTry(GameEntity a_Character, string a_Tome, EProgressionPoint a_Point)
    {
        TapBubbleOf(a_Character);
        Talk("Not now");
        WrongAnswers = 1;
        TapBubbleOf(a_Character);
        Talk("I am ready!");
        Assert.False(Tomes.IsTomeFound(TomeID(a_Tome)));

        WrongAnswers = 0;
        TapBubbleOf(a_Character);
        if (Interrupts)
        {
            Type kind = a_Character.GetType();
            ReopenInQuiz();
            Assert.False(Tomes.IsTomeFound(TomeID(a_Tome)));
            TapBubbleOf(Roster.ActiveFlimbos.Single(kind.IsInstanceOfType));
        }
        PlayUntil(() => Shows("has given you the Tome"));
        if (Interrupts)
        {
            Reopen();
            Assert.False(IsInDialogue);
        }
        else
        {
            Talk();
        }
        Assert.True(Gates.IsProgressionPointCompleted(a_Point));
    }

    protected void Decipher(string a_Tome)
    {
        Assert.True(Tomes.IsTomeFound(TomeID(a_Tome)));
        ReturnToIsland();
        Tomes.OnEvent_TomeDeciphered(TomeID(a_Tome));
    }

    /// <summary>The reading ends between two taps. Its dialogue must wait until the taps have stopped.</summary>
    protected void TapWhileATomeIsRead(string a_Tome)
    {
        ReturnToIsland();
        for (int tap = 0; tap < 3; tap++)
        {
            TapSea();
            if (tap == 0)
                Tomes.OnEvent_TomeDeciphered(TomeID(a_Tome));
            FrameLoop.Run(1);
            Assert.False(IsInDialogue);
        }
    }

    /// <summary>Taps where nothing answers, and waits a second.</summary>
    protected static void TapSea()
    {
        Input.MoveTo(new(640, 4));
        Input.Press();
        Input.Release();
        FrameLoop.Run(1);
    }

    protected void Find(string a_Tome)
    {
        ReturnToIsland();
        Tomes.AddNewTome(TomeID(a_Tome));
    }

    /// <summary>Drags a building from the menu, and finishes it at once.</summary>
    protected void Raise(string a_Building)
    {
        UnlockBuilding(a_Building);
        ReturnToIsland();
        CurrencyManager.LocalPlayerInstance!.SetCurrency(SceneEraHelper.CurrentEra.Currency(), 5000, true);
        SceneInputManager.Instance!.CameraController!.ReturnToDefaultView(null);
        FrameLoop.Run(2);
        LookAt(FreeGroundFor(a_Building).Position);
        GameEntity_Building building = PlaceBuilding(a_Building);
        ReturnToIsland();
        building.UpgradeComponent.ConfirmUpgrade();
    }

    /// <summary>Taps a character's bubble, which must be there, until the dialogue starts: a passing creature's may cover it.</summary>
    protected void TapBubbleOf(GameEntity a_Character)
    {
        ReturnToIsland();
        LookAt(a_Character.Owner.Position);
        Assert.NotNull(a_Character.AlertBubble);
        for (int taps = 0; taps < 5 && !IsInDialogue && a_Character.AlertBubble is { } bubble; taps++)
        {
            Press(bubble.Owner.Below<Control>()!);
            FrameLoop.RunUntil(() => IsInDialogue, 1);
        }
    }

    protected static void LookAt(Vector3 a_Place)
    {
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        camera.StopCinematicPanEvent();
        camera.SetCurrentState(new(a_Place, 0, 45, 70));
        FrameLoop.Run(1);
    }

    /// <summary>Closes the popups that are open or queued, and checks that the input then works.</summary>
    protected void ReturnToIsland()
    {
        do
        {
            // What is queued waits for the end of a camera pan, too.
            ClosePopupsUntil(() => IsOnIsland && Interruption.IsWelcome());
            FrameLoop.Run(1);
        } while (!IsOnIsland);
    }

    protected void ClosePopupsUntil(Func<bool> a_Condition)
    {
        for (int tries = 0; tries < 40 && !a_Condition(); tries++)
        {
            FrameLoop.RunUntil(a_Condition, 1);
            if (!IsInDialogue && !a_Condition() && UIManager.Instance!.StackOccupied)
                PressKey(Key.Escape);
        }
        WaitFor(a_Condition, 1);
    }

    /// <summary>Checks that all of the era's dialogues but the given ones have run to their end, with none of their steps left out.</summary>
    protected void AssertAllPlayed(Era a_Era, params string[] a_Except)
    {
        IEnumerable<string> expected = Flowchart
            .All.Keys.Where(a_Name => a_Name.StartsWith($"Dialogue_{a_Era}_"))
            .Except(a_Except.Select(a_Name => $"Dialogue_{a_Era}_{a_Name}"));
        Assert.All(expected, a_Name => Assert.Contains(Lines, a_Line => a_Line.Contains($"[ {a_Name} ] finished!")));
        Assert.DoesNotContain(Lines, a_Line => a_Line.Contains("Leaving out a guided step"));
        Assert.DoesNotContain(Lines, a_Line => a_Line.Contains("already in a current dialogue"));
    }
}
