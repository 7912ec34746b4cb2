/*
 * Tests single interface parts, among them drag areas, toggles, lists, scroll hints, notices,
 * button handlers and fades. Make wraps a piece of template markup in a canvas, builds it and
 * steps one frame, so that the layout is ready before a test looks for positions. Small helper
 * types stand in for game code: TestDraggable and TestTarget write down what is called on them,
 * and TestSpeedToggle gives the generic toggle base a concrete setting. Input goes through the
 * pointer or keys where reaching the part matters, and by direct calls elsewhere.
 */
using System.Numerics;

namespace Pobbles.Game.Tests;

public enum TestSpeed
{
    Slow,
    Fast,
}

public sealed class TestSpeedToggle : UISelectorToggleBase<TestSpeed>;

/// <summary>
/// Writes down which drag events the base class raises and where, so that a whole gesture can be
/// compared as one list.
/// </summary>
public sealed class TestDraggable : UIDraggable
{
    public List<string> Events { get; } = [];

    protected override void OnEvent_Click(Vector3 a_At) => Note("click", a_At);

    protected override void OnEvent_LeftDragStart(Vector3 a_Start, Vector3 a_At) => Note("left", a_At);

    protected override void OnEvent_RightDragStart(Vector3 a_Start, Vector3 a_At) => Note("right", a_At);

    protected override void OnEvent_UpDragStart(Vector3 a_Start, Vector3 a_At) => Note("up", a_At);

    protected override void OnEvent_DownDragStart(Vector3 a_Start, Vector3 a_At) => Note("down", a_At);

    protected override void OnEvent_ContinueDrag(Vector3 a_At) => Note("on", a_At);

    protected override void OnEvent_EndDrag(Vector3 a_At) => Note("end", a_At);

    /// <summary>
    /// The gesture starts at 100, 100, so subtracting 100 leaves the distance moved: a pointer at
    /// 88, 105 is noted as "-12 5".
    /// </summary>
    void Note(string a_What, Vector3 a_At) => Events.Add($"{a_What} {a_At.X - 100} {a_At.Y - 100}");
}

public sealed class TestTarget : Component
{
    public List<string> Events { get; } = [];

    /// <summary>
    /// Nothing here calls this directly; the button handler finds it by the name in methodToInvoke.
    /// </summary>
    void Resume() => Events.Add("resume");

    /// <summary>
    /// Called by name with an argument: the setting "Note light" runs this method with "light".
    /// </summary>
    void Note(string a_What) => Events.Add(a_What);
}

[Collection("Engine")]
public sealed class WidgetTests : GameTest
{
    /// <summary>
    /// The name "Piece" is defined anew by each call, so one call's markup does not reach the next.
    /// </summary>
    static SceneObject Make(string a_Xml)
    {
        Templates.Define("Piece", $"""<Canvas>{a_Xml}</Canvas>""");
        SceneObject made = Templates.Make("Piece");
        FrameLoop.Step();
        return made;
    }

    /// <summary>
    /// Moving 9 is still a click and 10 is a drag. The longer way gives the direction, with y
    /// growing upwards; for 10 and -10, which are equal, the vertical wins and the result is
    /// "down".
    /// </summary>
    [Theory]
    [InlineData(9, 0, "click 0 0")]
    [InlineData(-12, 5, "left -12 5|on -12 5|end -12 5")]
    [InlineData(12, -5, "right 12 -5|on 12 -5|end 12 -5")]
    [InlineData(10, -10, "down 10 -10|on 10 -10|end 10 -10")]
    [InlineData(3, 20, "up 3 20|on 3 20|end 3 20")]
    public void AMouseClicksOrDragsInADirection(int a_X, int a_Y, string a_Events)
    {
        TestDraggable dragged = new SceneObject("Menu").Add<TestDraggable>();
        FrameLoop.Step();
        Input.MoveTo(new(100));
        Input.Press();
        FrameLoop.Step();
        dragged.BeginInteractionEvent(dragged);
        Input.MoveTo(new(100 + a_X, 100 + a_Y));
        // One frame starts the drag and the next continues it, so the start and "on" are both
        // raised before the release.
        FrameLoop.Step();
        FrameLoop.Step();
        Input.Release();
        FrameLoop.Step();
        dragged.EndInteractionEvent(dragged);
        // The drag continues in the frame of the release.
        Assert.Equal(a_Events.Split('|'), dragged.Events.Distinct());
        // Beginning again with no button held must not write anything to the log.
        dragged.BeginInteractionEvent(dragged);
        Assert.Empty(Lines);
    }

    [Fact]
    public void OneOfSeveralSettingsIsOnAndToldOnce()
    {
        Templates.Define("TestSpeedToggle", "<Tab/>");
        TestSpeedToggle[] toggles = Make(
                """<TabRow> <TestSpeedToggle setting="Slow"/> <TestSpeedToggle setting="Fast"/> </TabRow>"""
            )
            .AllBelow<TestSpeedToggle>()
            .ToArray();
        List<TestSpeed> told = [];
        foreach (TestSpeedToggle toggle in toggles)
            toggle.SetCallback(told.Add);
        toggles[0].Click();
        toggles[1].Click();
        // A click on the toggle that is already on changes nothing and is not told, so Fast
        // appears once.
        toggles[1].Click();
        Assert.Equal([TestSpeed.Slow, TestSpeed.Fast], told);
        Assert.Equal([false, true], toggles.Select(t => t.IsActive));
    }

    [Fact]
    public void AListOwnsItsItemsAndTakesThemFromAnother()
    {
        UIContentGroup[] groups = Make(
                """<UIContentGroup contentVisible="true"> <Column name="ContentNode"/> </UIContentGroup> <UIContentGroup> <Column name="ContentNode"/> </UIContentGroup>"""
            )
            .AllBelow<UIContentGroup>()
            .ToArray();
        UIContent_Text[] items = Enumerable.Range(0, 3).Select(_ => Templates.Make<UIContent_Text>()).ToArray();
        foreach (UIContent_Text? item in items)
            Assert.True(groups[0].AddChild(item));
        // An item that is already in the list and a null are both refused with false.
        Assert.False(groups[0].AddChild(items[0]) || groups[0].AddChild(null));
        // Adding an item to another list takes it out of the first, hence the counts 2 and 1.
        Assert.True(groups[1].AddChild(items[0]));
        Assert.Equal((2, 1), (groups[0].ChildCount, groups[1].ChildCount));
        // The second list was made without contentVisible, so the item is switched off on moving
        // there until the contents are shown.
        Assert.False(items[0].Owner.Active);
        groups[1].ToggleContentVisibility();
        Assert.True(items[0].Owner.Active);
        // The two ways for a list to lose its items, clearing it and destroying it, must both
        // destroy the items too.
        groups[0].Clear();
        groups[1].Owner.DestroyNow();
        Assert.DoesNotContain(items, i => i.IsAlive());
    }

    [Fact]
    public void ArrowsShowWhereAListGoesOnAndScrollThere()
    {
        // The content is 500 high in a window of 200, so at the start there is more below and
        // nothing above.
        SceneObject made = Make(
            """
            <Scroll name="List" place="0 0 300 200"> <Column> <Object size="* 500"/> </Column> </Scroll>
            <UIScrollHint windowContentScrollRect="List"/>
            """
        );
        SceneObject arrows = made.Find("ContentScrollHintMasterTween")!;
        string Shown() => string.Join(' ', arrows.Children.Where(c => c.ActiveSelf).Select(c => c.Name));
        FrameLoop.Step();
        Assert.Equal("ContentDownScrollHint", Shown());
        // In the middle the list goes on both ways, so both arrows must show.
        made.Below<Scroll>()!.VerticalPosition = .5f;
        FrameLoop.Step();
        FrameLoop.Step();
        Assert.Equal("ContentUpScrollHint ContentDownScrollHint", Shown());
        Input.MoveTo(made.Find<Rect>("ContentDownScrollHint")!.ScreenCentre);
        Input.Press();
        FrameLoop.Step();
        Input.Release();
        // The press on the lower arrow scrolls to the end within this second; then only the upper
        // arrow is left, fully visible.
        FrameLoop.Run(1);
        Assert.Equal(("ContentUpScrollHint", 1), (Shown(), arrows.Get<CanvasGroup>()!.Alpha));
    }

    [Fact]
    public void TheTextOverEverythingGoesAfterItsTimeAndThenSaysSo()
    {
        new SceneObject("UIManager").Add<UIManager>();
        UIPopup_FullScreenContentOverlay overlay = Templates.Make<UIPopup_FullScreenContentOverlay>();
        FrameLoop.Step();
        int closed = 0;
        overlay.Open("Watch this.", () => closed++, 2, false);
        // Refused, because the first text is still up. If its callback ran, closed would jump by
        // 10 and not by 1.
        overlay.Open("Not this.", () => closed += 10, 1, false);
        // The first text has 2 seconds: nothing is told after 1.9, and after .5 more it has gone.
        FrameLoop.Run(1.9f);
        Assert.Equal(0, closed);
        FrameLoop.Run(.5f);
        Assert.Equal((1, false), (closed, overlay.Active));
        // It can be closed while it is still opening.
        overlay.Open("Again.", () => closed++, 0, true);
        FrameLoop.Step();
        overlay.Close();
        // Closing during the opening takes effect within the call, without any further frame.
        Assert.Equal((2, false), (closed, overlay.Active));
        overlay.Open("By a key.", () => closed++, 0, true);
        FrameLoop.Run(.5f);
        Input.KeyDown(Key.Enter);
        FrameLoop.Run(.5f);
        Assert.Equal((3, false), (closed, overlay.Active));
    }

    [Fact]
    public void ATabThatIsChosenByKeysTellsSo()
    {
        UIPopup_SingleTab tab = Make("""<TabRow> <UIPopup_SingleTab text="Maths"/> </TabRow>""").Below<UIPopup_SingleTab>()!;
        List<string> told = [];
        tab.OnTabClicked += a_Tab => told.Add(a_Tab.TitleText);
        // Focus and Enter choose the tab without a pointer, and the event must come just as for a
        // click.
        Interface.Focus = tab;
        Input.KeyDown(Key.Enter);
        FrameLoop.Step();
        Assert.Equal(["Maths"], told);
    }

    /// <summary>
    /// Each sentence ends with a line break, the last one too. Without a heading the notice stays
    /// inactive, which counts as null.
    /// </summary>
    [Theory]
    [InlineData("Hill School", "Well done. Go on.", "Well done.\nGo on.\n")]
    [InlineData("", "Well done.", null)]
    public void ANoticeNeedsAHeadingAndGivesEachSentenceALine(string a_Header, string a_Message, string? a_Shown)
    {
        UIMessage notice = Templates.Make<UIMessage>();
        notice.SetText(a_Header, a_Message);
        Assert.Equal(a_Shown, notice.Active ? notice.Owner.Find<Text>("MessageText")!.Value : null);
    }

    [Theory]
    [InlineData("Small", 620, 352)]
    [InlineData("ExtraLarge", 840, 590)]
    public void PopupsShareTheirSizes(string a_Size, float a_Width, float a_Height)
    {
        SceneObject popup = Make($"""<Popup with="PopupFrameSizeStandardiser" frameSize="{a_Size}" close=""/>""");
        // A popup's canvas is inactive until it is opened; it is switched on here directly, so
        // that the panel gets its size without a transition.
        popup.Below<UIGroup>()!.Canvas.Owner.SetActive(true);
        FrameLoop.Step();
        Area panel = popup.Find<Rect>("Panel")!.Area;
        Assert.Equal((a_Width, a_Height), (panel.Width, panel.Height));
    }

    [Fact]
    public void AKeyCallsAMethodByNameUnlessTheFingerLeavesIt()
    {
        SceneObject made = Make(
            """<Object place="fill" with="TestTarget"> <UIButtonHandler place="100 100 200 80"/> </Object>"""
        );
        (UIButtonHandler? key, TestTarget? target) = (made.Below<UIButtonHandler>()!, made.Below<TestTarget>()!);
        // Presses in the middle of the key, moves sideways by the given distance and lets go
        // there.
        void Press(float a_X)
        {
            Input.MoveTo(key.Owner.Rect!.ScreenCentre);
            Input.Press();
            FrameLoop.Step();
            Input.MoveTo(key.Owner.Rect!.ScreenCentre + new Vector2(a_X, 0));
            FrameLoop.Step();
            Input.Release();
            FrameLoop.Step();
        }
        // Without a target and a method name a press must pass without effect or exception.
        Press(0);
        key.scriptWithMethodToInvoke = target;
        key.methodToInvoke = "Resume";
        // The key is 200 wide, so its edge lies 100 from the middle: 150 lets go outside and
        // cancels, 50 is still on the key and calls Resume.
        Press(150);
        Assert.Empty(target.Events);
        Press(50);
        Assert.Equal(["resume"], target.Events);
    }

    [Fact]
    public void AKeyTellsWhatItBeginsToLookLike()
    {
        SceneObject made = Make(
            """
            <Object place="fill" with="TestTarget">
              <Button place="100 100 200 80" with="UIButtonAnimatonEventReceiver" enterNormalStateEvent="Note normal" enterHighlightedStateEvent="Note light" enterPressedStateEvent="Note pressed" enterDisabledStateEvent="Note off"/>
            </Object>
            """
        );
        Button key = made.Below<Button>()!;
        Input.MoveTo(key.Owner.Rect!.ScreenCentre);
        FrameLoop.Run(.1f);
        Input.Press();
        FrameLoop.Run(.1f);
        Input.Release();
        FrameLoop.Run(.1f);
        key.Interactable = false;
        FrameLoop.Step();
        // "light" comes twice because the pointer is still on the key after the release, so it
        // returns to the highlighted look before it is disabled.
        Assert.Equal(["normal", "light", "pressed", "light", "off"], made.Below<TestTarget>()!.Events);
    }

    [Fact]
    public void AFadeEndsOnceAndSwitchesItsObjectOnAndOff()
    {
        FadeCanvasOnEnableDisable fade = Make(
                """<Object place="fill" active="false" with="FadeCanvasOnEnableDisable CanvasGroup"/>"""
            )
            .Below<FadeCanvasOnEnableDisable>(true)!;
        int told = 0;
        // The object starts inactive. Fading it out first must not hinder the fade in that follows
        // at once.
        fade.FadeOut(true);
        fade.FadeIn(true, () => told++);
        List<float> alphas = [];
        // Steps of a tenth of a second take a sample of the alpha per frame for as long as the
        // fade lasts.
        for (; fade.IsFading(); FrameLoop.Step(.1f))
            alphas.Add(MathF.Round(fade.Get<CanvasGroup>()!.Alpha, 1));
        Assert.Equal((1, 1f), (told, alphas[^1]));
        // More than five samples in rising order show a gradual fade that never falls back.
        Assert.True(alphas.Count > 5 && alphas.SequenceEqual(alphas.Order()), string.Join(' ', alphas));
        fade.FadeOut(true);
        FrameLoop.Run(.7f);
        // Fading out switches the object off at its end. The count stays 1, so the callback of the
        // earlier fade is not run again.
        Assert.Equal((1, false), (told, fade.Owner.ActiveSelf));
        // One that is started at the end of another still reports its own end.
        fade.FadeIn(true, () => fade.FadeIn(false, () => told = 10));
        FrameLoop.Run(1.5f);
        Assert.Equal(10, told);
    }
}
