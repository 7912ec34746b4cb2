/*
 * Tests how hint targets are found by their id, and when the pointer of an active target appears,
 * leaves and moves. Target builds a target on the shared interactable canvas; a test then
 * activates it and runs the frame loop before it looks at the result. ChangeStack flips the input
 * flag of the UI manager made in the constructor, which counts here as a change of the UI stack.
 */
using System.Numerics;

namespace Pobbles.Game.Tests;

public sealed class HintTests : GameTest
{
    readonly UIManager m_Stack;

    public HintTests() => m_Stack = Templates.Make("ScreenBasics").Below<UIManager>()!;

    static HintTarget Target(string a_ID, string a_Place = "centre 0 0 100 60")
    {
        SceneObject owner = new(a_ID, UICanvasHelper.InteractableCanvas!.Owner);
        owner.Add<Rect>().Put(a_Place);
        HintTarget target = owner.Add<HintTarget>();
        target.SetHintTargetID(a_ID);
        return target;
    }

    /// <summary>
    /// Waits before the change, so the argument is the time since the previous step. The flag is
    /// flipped, not set, so that each call is a real change.
    /// </summary>
    void ChangeStack(float a_AfterSeconds)
    {
        FrameLoop.Run(a_AfterSeconds);
        m_Stack.DisableInput = !m_Stack.DisableInput;
        FrameLoop.Step();
    }

    [Fact]
    public void OfTwoTargetsWithOneIdTheFirstThatLivesIsFound()
    {
        HintTarget first = Target("Row");
        Target("Row").Owner.DestroyNow();
        Assert.Same(first, HintTargetManager.Instance!.GetHintTarget("Row"));
        // This time the first target still lives when its double is made, so the id must pass on
        // to the double once the first is destroyed.
        HintTarget rebuilt = Target("Row");
        first.Owner.DestroyNow();
        Assert.Same(rebuilt, HintTargetManager.Instance.GetHintTarget("Row"));
    }

    [Fact]
    public void APointerGoesAfterItsStackChangesButNotWithinTheGraceTime()
    {
        HintTarget target = Target("A");
        target.ActivatePointer(2);
        // The change after .2 seconds falls within the grace time and does not count. The one .6
        // seconds later is the first of the two allowed, so the pointer still stands; the third
        // call completes the two.
        ChangeStack(.2f);
        ChangeStack(.6f);
        Assert.NotNull(target.HintPointer);
        ChangeStack(0);
        Assert.Empty(Scenes.FindAll<HintPointer>());
    }

    [Fact]
    public void ADeferredPointerTakesOverAtTheNextChangeAndHidesItself()
    {
        FrameLoop.Run(.1f);
        List<string> events = [];
        HintTarget first = Target("A");
        HintTarget second = Target("B");
        first.m_OnDeactivatedE += () => events.Add("first off");
        // Ten changes are more than this test makes, so the first pointer does not run out before
        // the second takes over.
        first.ActivatePointer(10);
        second.ActivateOnUIStackChangeEvent(true, () => events.Add("on"), () => events.Add("off"));
        FrameLoop.Run(1);
        Assert.Same(first, HintTarget.ActiveHintTarget);
        ChangeStack(0);
        // No stack change follows, so "off" must come from the passing of time alone.
        FrameLoop.Run(5);
        Assert.Equal(["first off", "on", "off"], events);
    }

    [Fact]
    public void ThePointerStaysInTheWindowWhenItsTargetLeavesIt()
    {
        HintTarget target = Target("A", "centre 2000 0 100 60");
        target.ActivatePointer();
        FrameLoop.Run(.1f);
        HintPointer pointer = target.HintPointer!;
        Vector2 position = pointer.Owner.Rect!.Offset;
        Assert.True(pointer.IsAtEdge);
        Assert.InRange(position.X, Interface.Size.X - 60, Interface.Size.X);
        // Bringing the target back checks that the edge state is worked out anew while the pointer
        // is shown.
        target.Owner.Rect!.Put("centre 0 0 100 60");
        FrameLoop.Run(.1f);
        Assert.False(pointer.IsAtEdge);
    }

    [Fact]
    public void ThePointerStandsBesideItsTargetIfTextsAreAboveAndBelow()
    {
        UIGroup popup = Templates.Make("Layer").Below<UIGroup>(true)!;
        popup.Open();
        SceneObject root = popup.Owner.Below<Canvas>()!.Owner.Children[0];
        HintTarget target = Target("A");
        target.Owner.SetParent(root, false);
        foreach (string place in new[] { "centre 0 -80 100 40", "centre 0 80 100 40" })
        {
            SceneObject label = new("Label", root);
            label.Add<Rect>().Put(place);
            label.Add<Text>().Value = "Label";
        }
        target.ActivatePointer();
        FrameLoop.Run(1);
        // The labels 80 above and below the target block both places, so the pointer stands 100 to
        // the left of the centre.
        Assert.Equal(Interface.Size / 2 - new Vector2(100, 0), target.HintPointer!.Owner.Rect!.Offset);
    }
}
