/*
 * Tests the layer machinery below the popups: UIGroup with its transition, the UIManager that
 * orders the layers and queues actions, and the Tween, TransitionOverlay and Interpolator that
 * move them. The constructor defines a bare layer template, which also serves UIPopup_Test, and
 * then adds the manager. Layer makes further layers from it, and Listen writes their four sequence
 * events to m_Events, so the tests compare order as well as number. Many tests switch the
 * transition off to get results within the call.
 */
using System.Numerics;

namespace Pobbles.Game.Tests;

/// <summary>A minimal screen for tests.</summary>
public sealed class UIPopup_Test : UIPopup<UIPopup_Test>
{
    /// <summary>
    /// Counts calls that arrive at the override, which shows whether the close button goes through
    /// the popup's own Close or past it to the group.
    /// </summary>
    public int CloseCalls { get; private set; }

    public override void Open() => m_UIGroup.Open();

    public override void Close()
    {
        CloseCalls++;
        m_UIGroup.Close();
    }
}

[Collection("Engine")]
public sealed class PopupTests : GameTest
{
    readonly List<string> m_Events = [];
    readonly UIManager m_Manager;

    public PopupTests()
    {
        // The canvas starts inactive, so a layer is hidden until it is opened. The transition
        // lasts one second unless the tween attribute says otherwise, and runs on unscaled time.
        Templates.Define(
            "TestLayer",
            """
            <Object tween="1">
              <UIGroup>
                <Canvas active="false" with="CanvasGroup"><Object name="Root" place="fill"/></Canvas>
                <Tween name="TransitionTween" duration="{tween}" useUnscaledDeltaTime="true"/>
              </UIGroup>
            </Object>
            """
        );
        Templates.Define("UIPopup_Test", "<TestLayer/>");
        m_Manager = new SceneObject("UIManager").Add<UIManager>();
        FrameLoop.Step();
    }

    UIGroup Layer(string a_Name)
    {
        UIGroup group = Templates.Make("TestLayer").Below<UIGroup>()!;
        group.Owner.Name = a_Name;
        FrameLoop.Step();
        return group;
    }

    void Listen(UIGroup a_Group)
    {
        a_Group.m_OnStartOpenSequenceE += () => m_Events.Add("opening");
        a_Group.m_OnEndOpenSequenceE += () => m_Events.Add("open");
        a_Group.m_OnStartCloseSequenceE += () => m_Events.Add("closing");
        a_Group.m_OnEndCloseSequenceE += () => m_Events.Add("closed");
    }

    [Fact]
    public void AScreenComesAndGoesOnceAndCannotCloseWhileItComes()
    {
        UIPopup_Test popup = Templates.Make<UIPopup_Test>();
        FrameLoop.Step();
        Listen(popup.UIGroup);
        // The tip speaks of the screen below, so opening a popup must remove it.
        Interface.ShowTip("A tip about what was there before", Vector2.Zero);
        popup.Open();
        // A second Open during the opening is ignored; otherwise "opening" would be noted twice.
        popup.Open();
        FrameLoop.Run(.5f);
        Assert.Empty(Scenes.FindAll<Tip>());
        // Half of the one-second transition has passed, so this Close is refused, and the next
        // second ends with the popup open.
        popup.Close();
        Assert.Equal(["opening"], m_Events);
        FrameLoop.Run(1);
        Assert.Equal(["opening", "open"], m_Events);
        Assert.True(popup.UIGroup.Interactable && popup.UIGroup.Root.Owner.Active);
        popup.Close();
        // Opening during the closing is ignored too, and the popup still ends closed.
        popup.Open();
        FrameLoop.Run(1.1f);
        Assert.Equal(["opening", "open", "closing", "closed"], m_Events);
        Assert.False(popup.Active || popup.UIGroup.Root.Owner.Active || m_Manager.StackOccupied);
    }

    [Fact]
    public void TheCloseButtonCallsThePopupsOwnClose()
    {
        // Replaces the bare template from the constructor by one that has a PanelClose button.
        Templates.Define("UIPopup_Test", "<Popup/>");
        UIPopup_Test popup = Templates.Make<UIPopup_Test>();
        popup.Open();
        FrameLoop.Run(1);
        popup.Owner.Find("PanelClose")!.Get<Button>()!.Click();
        Assert.Equal(1, popup.CloseCalls);
    }

    [Fact]
    public void WithoutATransitionEverythingHappensWithinTheCall()
    {
        UIGroup group = Layer("a");
        group.UseTweenTransition = false;
        Listen(group);
        group.Open();
        group.Close();
        Assert.Equal(["opening", "open", "closing", "closed"], m_Events);
    }

    [Fact]
    public void LayersAreNumberedAnewAndTheTopOneTakesInput()
    {
        UIGroup[] layers = [Layer("a"), Layer("b"), Layer("c")];
        foreach (UIGroup layer in layers)
        {
            layer.UseTweenTransition = false;
            layer.Open();
        }
        FrameLoop.Step();
        layers[1].Close();
        FrameLoop.Step();
        // Closing b sends it to the bottom and the others keep their order: b gets 0, a gets 1 and
        // c gets 2.
        Assert.Equal([1, 0, 2], layers.Select(l => l.Canvas.SortingOrder));
        // Of the two layers still open, only the upper one is active and takes input.
        Assert.Equal([false, false, true], layers.Select(l => l.Interactable && l.Root.Owner.Active));
        m_Manager.DisableInput = true;
        FrameLoop.Step();
        Assert.False(layers[2].Interactable);
    }

    [Fact]
    public void AKeyTakesAllLayersAwayAndBringsThemBack()
    {
        Templates.Define("TestHelper", """<UIManagerHelper hotKey="F9"/>""");
        Templates.Make("TestHelper");
        UIGroup layer = Layer("a");
        layer.UseTweenTransition = false;
        layer.Open();
        // The first press hides the layers, the second brings them back. The key is let go in
        // between, so that it counts as a new press.
        foreach (bool shown in new[] { false, true })
        {
            Input.KeyDown(Key.F9);
            FrameLoop.Step();
            Input.KeyUp(Key.F9);
            Assert.Equal(shown, layer.Root.Owner.Active);
        }
    }

    [Fact]
    public void QueuedActionsWaitForAnEmptyStackAndRunOneAtATime()
    {
        UIGroup group = Layer("a");
        group.UseTweenTransition = false;
        group.Open();
        // As a named function this gives equal delegates both times it is queued, and the queue
        // keeps one of them: "second" appears once in the end.
        void Second() => m_Events.Add("second");
        m_Manager.QueueOnStackEmptiedEvent(() =>
        {
            m_Events.Add("first");
            // Opening the layer again fills the stack, so the next action has to wait until it is
            // closed once more.
            group.Open();
        });
        m_Manager.QueueOnStackEmptiedEvent(Second);
        m_Manager.QueueOnStackEmptiedEvent(Second);
        FrameLoop.Run(.2f);
        Assert.Empty(m_Events);
        group.Close();
        FrameLoop.Run(.2f);
        Assert.Equal(["first"], m_Events);
        group.Close();
        FrameLoop.Run(.2f);
        Assert.Equal(["first", "second"], m_Events);
    }

    [Fact]
    public void ALayerIsShownForOneFrameToTakeItsPicture()
    {
        UIGroup group = Layer("a");
        // The action runs while the root is visible, though the group does not count as open.
        // Afterwards the root is hidden again.
        group.ForceOpenIfClosedAndExecuteDelegate(() => m_Events.Add($"drawn {group.Root.Owner.Active}"));
        FrameLoop.Step();
        FrameLoop.Step();
        Assert.Equal(["drawn True"], m_Events);
        Assert.False(group.Root.Owner.Active || group.Active);

        // A real Open before the picture is taken cancels the waiting action, and the layer must
        // then stay visible.
        group.ForceOpenIfClosedAndExecuteDelegate(() => m_Events.Add("never"));
        group.Open();
        FrameLoop.Run(1.2f);
        Assert.True(group.Root.Owner.Active && group.Interactable);
        Assert.DoesNotContain("never", m_Events);
    }

    [Fact]
    public void ATweenMayTurnRoundInItsOwnCallback()
    {
        Tween tween = new SceneObject("t").Add<Tween>();
        // The way back starts inside the callback that ends the way in. The tween must not
        // overwrite the new direction when that callback returns.
        tween.TweenIn(null, () => tween.TweenOut(null, () => m_Events.Add("back"), true));
        FrameLoop.Run(2.2f);
        Assert.Equal(["back"], m_Events);
        Assert.Equal(Tween.State.Out, tween.CurrentState);
    }

    [Fact]
    public void TheOverlayCoversRunsTheCallbackAndUncovers()
    {
        Templates.Define(
            "TestOverlay",
            """<TransitionOverlay><Canvas name="Root"><Image name="Cover" place="fill" with="CanvasGroup"/></Canvas></TransitionOverlay>"""
        );
        TransitionOverlay overlay = Templates.Make("TestOverlay").Get<TransitionOverlay>()!;
        FrameLoop.Step();
        Assert.False(overlay.Active);
        Clock.Scale = 0;
        // Game time stands still here, so covering and uncovering must run on unscaled time. The
        // callback comes while the screen is covered, and the overlay goes by itself.
        overlay.FadeIn(() => m_Events.Add($"covered {overlay.Active}"), true);
        FrameLoop.Run(1.5f);
        Assert.Equal(["covered True"], m_Events);
        Assert.False(overlay.Active);
    }

    [Theory]
    [InlineData(Interpolator.Mode.Linear, .5f)]
    [InlineData(Interpolator.Mode.Smooth, .5f)]
    [InlineData(Interpolator.Mode.Accelerative, .25f)]
    [InlineData(Interpolator.Mode.Decelerative, .75f)]
    public void EasingsPassTheirMiddle(Interpolator.Mode a_Mode, float a_Point)
    {
        // Halfway, accelerating gives .5 * .5 = .25 and decelerating gives 1 - .25 = .75; the
        // linear and the smooth curve both pass through .5.
        Interpolator interpolator = new(a_Mode);
        interpolator.Compute(1, .5f, true);
        Assert.Equal(a_Point, interpolator.Point);
    }
}
