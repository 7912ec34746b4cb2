using System.Numerics;

namespace Pobbles.Playthrough;

// Reading dialogues and following pointers. Unless a test class says otherwise, the story stays out of its way.
public abstract partial class Computer
{
    /// <summary>Whether the story's progression points may start. If not, dialogues play only when something starts them.</summary>
    protected virtual bool PlaysStory => false;

    /// <summary>Whether a new child arrives on the raft and plays the starting tutorial. Needs <see cref="PlaysStory"/>.</summary>
    protected virtual bool PlaysTutorial => false;

    protected static SayBox SayBox => DialogueManager.Instance!.SayBox;
    protected static bool IsInDialogue => DialogueManager.Instance is { IsAnyDialogueActive: true };

    /// <summary>Taps through the lines until a choice is offered or the say box goes. Returns the lines.</summary>
    protected List<string> ReadLines()
    {
        List<string> lines = [];
        WaitFor(() => SayBox.IsShowing);
        while (SayBox.IsShowing && !SayBox.Choices.Any())
        {
            if (lines.LastOrDefault() != SayBox.Line)
                lines.Add(SayBox.Line);
            FrameLoop.Step(FRAME);
            Tap(new Vector2(Interface.Width / 2, Interface.Height - 1));
        }
        FrameLoop.Run(.5f);
        return lines;
    }

    /// <summary>Waits for a pointer, lets the screen and the camera settle, and taps what it points at.</summary>
    protected void FollowPointer() => Tap(WaitForPointer());

    /// <summary>Drags what the pointer points at to a pixel.</summary>
    protected void DragFromPointer(Vector2 a_To) => Drag(WaitForPointer(), a_To);

    /// <summary>Runs the game's time without waiting for the replies that a silent server owes.</summary>
    protected static void HurryUntil(Func<bool> a_Condition)
    {
        for (double end = Clock.Now + 40; !a_Condition(); FrameLoop.Step(.25f))
            Assert.True(Clock.Now < end, Said);
    }

    Vector2 WaitForPointer()
    {
        WaitFor(() => HintTarget.ActiveHintTarget != null);
        FrameLoop.Run(.5f);
        WaitFor(IsPointerAtRest);
        return HintTarget.ActiveHintTarget!.HintPointer!.TargetPixel;
    }

    static bool IsPointerAtRest()
    {
        Vector2? before = HintTarget.ActiveHintTarget?.HintPointer?.TargetPixel;
        FrameLoop.Step(FRAME);
        Vector2? after = HintTarget.ActiveHintTarget?.HintPointer?.TargetPixel;
        return (after - before)?.Length() < .5f;
    }

    void ApplyStoryMode(string a_Scene, int a_Number, bool a_Added)
    {
        if (!PlaysStory)
            ProgressionPointManager.Instance?.StopStartingProgressionPoints();
        if (!PlaysTutorial && HelperFunctions.IsInAgeScene())
            StartingTutorial.Skip();
    }
}
