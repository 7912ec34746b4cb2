/*
 * Clears away what the game puts in the child's way, so that plans are made on a free island.
 * Arrive and Play call Respond, which repeats RespondOnce until IsLeftAlone finds nothing more.
 * RespondOnce hands the screen to the first handler that fits; a handler does one thing and
 * returns true, or returns false if its controls are not ready. After a false, Respond lets a
 * frame pass and asks again.
 */
namespace Pobbles.SimulatedChild;

// Answering whatever takes over the screen: dialogues, pointers, messages and popups.
sealed partial class Child
{
    public const string NAME = "Zoe12";
    public const string PASSWORD = "secret99";

    const float SECONDS_PER_WORD = .4f;
    const int MAX_RESPONSES = 600;

    /// <summary>The longest that the screen may offer nothing to tap: a battle.</summary>
    const float PATIENCE_SECONDS = 240;

    static readonly string[] s_ClosingButtons = ["TakeGift", "Claim", "Woohoo!", "Yay!", "I'm so excited!", "Island"];

    /// <summary>Plays until the island is free and stays so.</summary>
    void Respond()
    {
        float watched = 0;
        for (int responses = 0; !IsLeftAlone(); )
        {
            a_Diary.ThrowIfGameFailed();
            // There are two ways to be stuck: watched grows only while nothing can be done and
            // restarts at each response, whereas responses adds up over the whole call and catches
            // a screen that keeps coming back.
            if (watched > PATIENCE_SECONDS || responses > MAX_RESPONSES)
                throw new InvalidOperationException($"The child is stuck. {Eyes.Describe()}");
            if (!Eyes.IsLoading && RespondOnce())
            {
                responses++;
                watched = 0;
                continue;
            }
            a_Computer.Step(Clock.LONGEST_FRAME);
            watched += Clock.LONGEST_FRAME;
            a_Diary.Watched(watched);
        }
        a_Diary.LookAtIsland();
    }

    /// <summary>Queued popups and dialogues need up to two frames to appear.</summary>
    bool IsLeftAlone() => !m_Hands.WaitFor(() => !Eyes.IsIslandFree, 2 * Clock.LONGEST_FRAME);

    /// <summary>Returns false if the screen asks for nothing at the moment.</summary>
    bool RespondOnce()
    {
        // The order decides who gets the screen when several things are open. A message comes
        // first, even during a quiz or a dialogue, and if its button is not ready no later handler
        // is tried.
        if (UIPopup_GenericPopup.Instance is { Active: true } message)
            return AnswerMessage(message);
        if (UIPopup_NewUser.Instance is { Active: true } form)
            return Register(form);
        if (ScolaContentManager.Instance is { IsSessionRunning: true } content)
            return PlayQuiz(content);
        if (
            a_Habits.SkipsFilm
            && DialogueManager.Instance?.CurrentDialogue is Dialogue_StoneAge_Intro
            && Hands.Find("Skip") is { } skip
        )
        {
            return m_Hands.Press(skip);
        }
        if (DialogueManager.Instance is { SayBox.IsShowing: true } dialogues)
            return Listen(dialogues.SayBox);
        if (UIPopup_SelectAgePopup.Instance is { Active: true })
            return m_Hands.Press(NextEra.ToString()) && m_Hands.Press(NextEra == Eyes.Era ? "Stay here" : "Set sail!");
        if (Eyes.IsInDialogue)
            return FollowPointer();
        if (UIPopup_InvasionInfo.Instance is { Active: true } && Hands.Find("Defend!") is { } defend)
            return m_Hands.Press(defend);
        if (InvasionManager.IsDoingInvasion)
            return LeaveBattle();
        return UIManager.Instance is { StackOccupied: true } && ClosePopup();
    }

    /// <summary>
    /// The last era leads to itself, and RespondOnce then presses "Stay here" instead of "Set
    /// sail!".
    /// </summary>
    static Era NextEra =>
        Eyes.Era switch
        {
            Era.StoneAge => Era.BronzeAge,
            Era.BronzeAge => Era.DynastyAge,
            _ => Era.RenaissanceAge,
        };

    void Read(string a_Text) => m_Hands.Think(a_Text.Split(' ').Length * SECONDS_PER_WORD);

    bool AnswerMessage(UIPopup_GenericPopup a_Message)
    {
        if (a_Message.Owner.Below<UIContent_GenericButton>()?.Get<Button>() is not { } first || !Hands.IsReachable(first))
            return false;
        string text = string.Join(" | ", Eyes.TextsOf(a_Message.Owner));
        a_Diary.Trace($"message: {text}");
        Read(text);
        return m_Hands.Press(first);
    }

    bool Register(UIPopup_NewUser a_Form)
    {
        TextField[] fields = [.. a_Form.Owner.AllBelow<TextField>()];
        // Text in the first field means that the form was already begun, so it is not typed again
        // while the form stays open.
        if (fields.Length < 2 || !Hands.IsReachable(fields[0]) || fields[0].Text != "")
            return false;
        m_Hands.Type(fields[0], NAME);
        m_Hands.PressKey(Key.Tab);
        return m_Hands.Type(fields[1], PASSWORD) && m_Hands.Press("Form_SubmitButton");
    }

    bool Listen(SayBox a_Box)
    {
        if (a_Box.Choices.Any())
        {
            string[] liked = [$"Grade {a_Habits.Grade}", "Yes, I am new!", "Yes", WantsToStay ? "I still have things to do" : ""];
            // The box's order decides, not that of the liked texts; without a match the first
            // choice is taken.
            Button choice = a_Box.Choices.FirstOrDefault(a_Choice => liked.Contains(a_Choice.Text)) ?? a_Box.Choices.First();
            a_Diary.Trace($"choice: {a_Box.Line} {choice.Text}");
            return m_Hands.Press(choice);
        }
        string line = a_Box.Line;
        if (a_Box.IsLineDismissed)
            return false;
        a_Diary.Trace($"line: {line}");
        Read(line);
        // One tap may not finish the line, so up to four are made, stopping once it changes, is
        // dismissed or the box is gone.
        for (int taps = 0; taps < 4 && a_Box.IsAlive() && a_Box.Line == line && !a_Box.IsLineDismissed; taps++)
            m_Hands.Tap(new Vector2(Camera.Screen.X / 2, Camera.Screen.Y - 1));
        return true;
    }

    bool FollowPointer()
    {
        if (HintTarget.ActiveHintTarget is not { HintPointer: { } pointer } target)
            return false;
        m_Hands.Think(1);
        // Dragging a building needs a still camera, because DropPixelFor turns a place on the
        // ground into a pixel.
        if (target.Get<UIBuildingTab>() != null)
            m_Hands.WaitFor(() => !Hands.View.IsInCinematicPanEvent);
        Vector2 before = pointer.TargetPixel;
        m_Hands.Step();
        // A pointer that moved more than 10 pixels within one frame is still in motion, and a tap
        // could miss it; the next call aims anew.
        if (HintTarget.ActiveHintTarget != target || Vector2.Distance(before, pointer.TargetPixel) > 10)
            return false;
        a_Diary.Trace($"pointer: {target.HintTargetID}");
        if (target.Get<UIBuildingTab>() is { } tab)
            m_Hands.Drag(pointer.TargetPixel, DropPixelFor(BuildingType(tab.BuildingTypeID)));
        else
            m_Hands.Tap(pointer.TargetPixel);
        m_Hands.Step();
        return true;
    }

    static Vector2 DropPixelFor(DBData_Building a_Type) => Hands.PixelOf(FreeGroundFor(a_Type.m_GridDimensions)!.Position);

    bool LeaveBattle()
    {
        // Stays false for as long as the battle has no results, which is the wait that
        // PATIENCE_SECONDS allows for.
        if (
            InvasionGameplayManager.Instance?.Results is not { } results
            || Hands.Find("Island") is not { } home
            || !m_Hands.Press(home)
        )
        {
            return false;
        }
        a_Diary.Did($"{results.numStars}-star battle", $"lost {results.numBuildingsLost} of {results.numBuildings}", true);
        return true;
    }

    bool ClosePopup()
    {
        // PanelClose is only looked for when none of the other buttons is in reach, so a gift is
        // taken rather than closed.
        if ((Hands.Find(s_ClosingButtons) ?? Hands.Find("PanelClose")) is { } button)
            return m_Hands.Press(button);
        if (UIBuildMenu.ActiveBuildMenu is not { UIGroup.Interactable: true })
            return false;
        m_Hands.PressKey(Key.Escape);
        return true;
    }
}
