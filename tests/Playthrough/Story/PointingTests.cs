/*
 * Checks what stays usable while something else claims the child's attention. One test runs a
 * scripted step that points at the quests button and compares buttons, bubble and arrow before,
 * during and after it. The other opens a screen over a message and expects the message to stay
 * within reach.
 */
using System.Numerics;

namespace Pobbles.Playthrough;

/// <summary>What a guided step does with everything that it does not point at.</summary>
public sealed class PointingTests : Computer
{
    static Button ButtonOf(string a_HintTarget) => HintTargetManager.Instance!.GetHintTarget(a_HintTarget)!.Owner.Get<Button>()!;

    [Fact]
    public void LockedButtonsLookLockedBubblesHideAndTheArrowAnswersAWrongTap()
    {
        StartOnIsland();
        UIIconBubble bubble = UIIconManager.Instance!.SpawnBubble(
            UIIconType.eGold,
            Ground.Current!.Mark("Start"),
            Vector3.Zero,
            -1,
            () => { }
        )!;
        Button build = ButtonOf("UIElement.BuildMenuButton");
        Button quests = ButtonOf("UIElement.QuestsMenuButton");
        // No line leads to the block "never", so the dialogue stays open until the guided press
        // calls FinishDialogue.
        ScriptedDialogue.Play(
            "[start]\ncall Step\n\n[never]\nend",
            a_Dialogue => a_Dialogue.Guide.PressButton("UIElement.QuestsMenuButton", a_Dialogue.FinishDialogue)
        );
        FrameLoop.Run(1);
        Assert.Equal((ControlState.Disabled, ControlState.Normal, false), (build.State, quests.State, bubble.Visible));

        SceneObject arrow = HintTarget.ActiveHintTarget!.HintPointer!.Owner.Find("Root")!;
        Assert.Equal(Vector3.One, arrow.LocalScale);
        // Passes the control itself, which taps at once; Press with a name would wait for an
        // enabled button and time out on this one.
        Press(build);
        // The tap runs only two frames, so the arrow is caught while its scale is still changed.
        Assert.NotEqual(Vector3.One, arrow.LocalScale);
        Assert.True(IsInDialogue);

        Press(quests);
        FrameLoop.Run(1);
        Assert.False(IsInDialogue);
        Assert.Equal((ControlState.Normal, true), (build.State, bubble.Visible));
    }

    [Fact]
    public void AMessageStaysAboveAScreenThatOpensWithIt()
    {
        StartOnIsland();
        Roster.SpawnStartingFlimbos(1);
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Hello", "A letter for you!", "Okay");
        CreaturePopup.Open(Roster.ActiveFlimbos[0]);
        // Press finds only a button that a tap would reach, so this times out if the creature
        // screen covers the message.
        Press("Okay");
        WaitFor(() => !UIPopup_GenericPopup.Instance.Active);
        Assert.True(CreaturePopup.Active);
    }
}
