/*
 * Drives buttons, toggles, lists and text fields through simulated keys and taps, to pin down
 * which presses count when controls appear, vanish or are struck twice in a row. A test builds its
 * interface from markup with Show, feeds Input directly or through Tap and Strike, and lets frames
 * pass with FrameLoop before it looks at the result. The order of input and frames is the
 * substance of these tests: two events in one frame check something else than the same events in
 * two frames. Input, Interface and FrameLoop are static, so the tests share them within the Engine
 * collection.
 */
using System.Numerics;

namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public class PressTests : InterfaceTest
{
    /// <summary>
    /// Seconds the tests let pass before a press that has to count as a fresh one. It must stay
    /// longer than the time for which the interface holds back a second press; the .25 seconds
    /// between steady taps are too short for that.
    /// </summary>
    const float NEXT_CLICK_SECONDS = .6f;

    /// <summary>Shows two buttons at the same place that both listen to Enter. The first disappears when it is clicked.</summary>
    List<string> ShowTwoScreens()
    {
        Show(
            """<Object place="fill"> <Button name="Below" place="100 100 200 60" key="Enter"/> <Button name="Above" place="100 100 200 60" key="Enter"/> </Object>"""
        );
        (Button below, Button above) = (Find<Button>("Below"), Find<Button>("Above"));
        List<string> clicked = [];
        // Only the upper button is there at first. Its click swaps the two inside the handler, so
        // the rest of the same press, or a quick second one, meets a button that has just appeared
        // with the same place and key.
        below.Owner.SetActive(false);
        below.Clicked.Add(() => clicked.Add("below"));
        above.Clicked.Add(() =>
        {
            clicked.Add("above");
            above.Owner.SetActive(false);
            below.Owner.SetActive(true);
        });
        return clicked;
    }

    /// <summary>
    /// Holds Enter for 30 rounds of .1 seconds, 3 seconds in all and far beyond NEXT_CLICK_SECONDS,
    /// so waiting alone must not let the held key through to the new button. Only letting go and
    /// striking again reaches it.
    /// </summary>
    [Fact]
    public void AHeldKeyClicksOnce()
    {
        List<string> clicked = ShowTwoScreens();
        Input.KeyDown(Key.Enter);
        for (int i = 0; i < 30; i++)
        {
            FrameLoop.Run(.1f);
            // The second argument marks the event as a repeat of a key that is already down.
            Input.KeyDown(Key.Enter, true);
        }
        FrameLoop.Step();
        Assert.Equal(["above"], clicked);
        Input.KeyUp(Key.Enter);
        Strike(Key.Enter);
        Assert.Equal(["above", "below"], clicked);
    }

    /// <summary>
    /// Runs the same double press by key and by pointer, as both must be held back from a button
    /// that the first press has brought up. After NEXT_CLICK_SECONDS the same press gets through.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ADoublePressDoesNotReachWhatItsFirstHalfBringsUp(bool a_ByKey)
    {
        List<string> clicked = ShowTwoScreens();
        Press();
        Press();
        Assert.Equal(["above"], clicked);
        FrameLoop.Run(NEXT_CLICK_SECONDS);
        Press();
        Assert.Equal(["above", "below"], clicked);

        void Press()
        {
            if (a_ByKey)
                Strike(Key.Enter);
            else
                Tap(new Vector2(200, 590));
            FrameLoop.Step();
        }
    }

    [Fact]
    public void TheSecondHalfOfADoubleClickDoesNotReachTheWorldEither()
    {
        Show("""<Object place="fill"> <Button name="Close" place="100 100 200 60"/> </Object>""");
        Button close = Find<Button>("Close");
        close.Clicked.Add(() => close.Owner.SetActive(false));
        Vector2 place = close.Owner.Rect!.ScreenCentre;
        Tap(place);
        // The second press is left open on purpose, as its touch can only be examined before the
        // release. The button is already gone by then, yet the touch must still count as over the
        // interface, or the world behind would receive it.
        Input.Press();
        FrameLoop.Step();
        Assert.True(Input.Touches[0].IsOverInterface);
        Input.Release();
        FrameLoop.Run(.1f);
        // The hold on the place ends with the double click: .1 seconds after the release nothing
        // covers it any more.
        Assert.False(Interface.Covers(place));
    }

    /// <summary>
    /// Two taps without a pause on three kinds of control. The toggle ends up on and the list open,
    /// so their second tap must not undo the first, while the plain button counts both.
    /// </summary>
    [Fact]
    public void ADoubleClickTurnsASwitchOnOpensAListAndCountsTwiceOnAPlusButton()
    {
        Show(
            """<Object place="fill"> <Toggle name="T" place="0 0 90 50"/> <DropDown name="D" place="0 200 300 60" choices="One|Two"/> <Button name="Plus" place="0 400 90 60">+</Button> </Object>"""
        );
        int count = 0;
        Find<Button>("Plus").Clicked.Add(() => count++);
        foreach (string name in new[] { "T", "D", "Plus" })
        {
            Vector2 place = Find<Rect>(name).ScreenCentre;
            Tap(place);
            Tap(place);
            // The list may be open in round D only. Closing it afterwards keeps this true for the
            // Plus round.
            Assert.Equal(name == "D", Find<DropDown>("D").IsOpen);
            Find<DropDown>("D").Close();
            FrameLoop.Step();
        }
        Assert.True(Find<Toggle>("T").On);
        Assert.Equal(2, count);
    }

    /// <summary>
    /// With singleClick two quick taps turn one page, from 1 to 2, and a tap after the pause leads
    /// to 3. The limit does not hold for keys: two strikes of Right lead from 3 to 5. Both cases
    /// expect the same numbers, so leavesFocus must make no difference.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("leavesFocus='true'")]
    public void ADoubleClickTurnsOnePage(string a_Focus)
    {
        Show(
            $"""<Object place="fill"> <Button name="Next" place="0 0 90 60" singleClick="true" key="Right" {a_Focus}/> </Object>"""
        );
        int page = 1;
        Find<Button>("Next").Clicked.Add(() => page++);
        Tap("Next");
        Tap("Next");
        Assert.Equal(2, page);
        FrameLoop.Run(NEXT_CLICK_SECONDS);
        Tap("Next");
        Assert.Equal(3, page);
        Strike(Key.Right, Key.Right);
        Assert.Equal(5, page);
    }

    [Fact]
    public void SteadyTappingTurnsManyPagesButTakesNoChoiceThatAppearsUnderIt()
    {
        Show(
            """<Object place="fill"> <Button name="Next" place="0 0 90 60" singleClick="true"/> <Button name="Choice" place="0 0 90 60" active="false"/> </Object>"""
        );
        int page = 1;
        bool isChosen = false;
        Find<Button>("Next").Clicked.Add(() => page++);
        Find<Button>("Choice").Clicked.Add(() => isChosen = true);
        Vector2 place = Find<Rect>("Next").ScreenCentre;
        TapEachQuarterOfASecond(10);
        // Ten taps starting on page 1 end on page 10, so nine of them count and one is dropped as
        // the second half of a double click. Tapping on at the same pace must not be held back any
        // further.
        Assert.Equal(10, page);

        FrameLoop.Run(NEXT_CLICK_SECONDS);
        TapEachQuarterOfASecond(1);
        Tap(place);
        // The choice appears over the button in the middle of the tapping. The next tap, .25
        // seconds later, must not take it, but one after a full pause does.
        Find<Button>("Choice").Owner.SetActive(true);
        FrameLoop.Run(.25f);
        Tap(place);
        Assert.False(isChosen);
        FrameLoop.Run(NEXT_CLICK_SECONDS);
        Tap(place);
        Assert.True(isChosen);

        void TapEachQuarterOfASecond(int a_Times)
        {
            for (int i = 0; i < a_Times; i++)
            {
                Tap(place);
                FrameLoop.Run(.25f);
            }
        }
    }

    [Fact]
    public void AListCanBeDraggedTwiceInQuickSuccession()
    {
        // The content is 150 + 150 + 900 = 1200 high in a view of 200, which leaves plenty of room
        // to scroll in both drags.
        Show(
            """<Scroll place="0 0 200 200"> <Column size="* auto"> <Button size="* 150"/> <Button size="* 150"/> <Button size="* 900"/> </Column> </Scroll>"""
        );
        Scroll list = Scenes.Find<Scroll>()!;
        Drag(150);
        float position = list.VerticalPosition;
        Assert.True(position < 1);
        // Back, as the list would also roll on by itself.
        Drag(-90);
        Assert.True(list.VerticalPosition > position);

        // Gives the press, the move and the release a frame each, so that the list sees a movement
        // between two frames and not only its end.
        void Drag(float a_Up)
        {
            Vector2 start = list.Owner.Rect!.ScreenCentre;
            Input.MoveTo(start);
            Input.Press();
            FrameLoop.Step();
            Input.MoveTo(start + new Vector2(0, a_Up));
            FrameLoop.Step();
            Input.Release();
            FrameLoop.Step();
        }
    }

    /// <summary>
    /// All four key events arrive before a single frame, so the modifier is already up again when
    /// the frame handles them. The combination must be judged by what was held when its key went
    /// down. Without Shift, Tab would move on from B to C instead of back to A.
    /// </summary>
    [Fact]
    public void ACombinationCountsEvenIfBothKeysAreReleasedInTheSameFrame()
    {
        Show("""<Column place="fill"> <Button name="A"/> <TextField name="B"/> <Button name="C"/> </Column>""");
        Interface.Focus = Find<TextField>("B");
        Input.Clipboard = () => "pasted";
        Combine(Key.Control, Key.V);
        Assert.Equal("pasted", Find<TextField>("B").Text);
        Combine(Key.Shift, Key.Tab);
        Assert.Equal("A", Interface.Focus!.Owner.Name);

        static void Combine(Key a_Modifier, Key a_Key)
        {
            Input.KeyDown(a_Modifier);
            Input.KeyDown(a_Key);
            Input.KeyUp(a_Key);
            Input.KeyUp(a_Modifier);
            FrameLoop.Step();
        }
    }

    [Fact]
    public void ALetterShortcutIsTheLetterAndNotItsPlaceOnAnEnglishKeyboard()
    {
        Show("""<Column place="fill"> <Button name="A" key="A"/> <Button name="Q" key="Q"/> </Column>""");
        List<string> clicked = [];
        foreach (Button button in Scenes.FindAll<Button>())
            button.Clicked.Add(() => clicked.Add(button.Owner.Name));
        // Imitates a keyboard on which the key at the place of Q types an a. The typed letter
        // decides, so A is clicked and Q is not.
        Input.KeyDown(Key.Q);
        Input.Type('a');
        FrameLoop.Step();
        Assert.Equal(["A"], clicked);
    }

    [Fact]
    public void AfterAListClosesTheKeyboardGoesOnAtTheControlThatHadOpenedIt()
    {
        Show(
            """<Column place="fill"> <Button name="A"/> <Button name="B"/> <DropDown name="D" choices="One|Two"/> <Button name="C"/> </Column>"""
        );
        Interface.Focus = Find<DropDown>("D");
        // The first Tab after the list has closed lands on D itself and only the next one on C.
        // The second round starts from a focus that Tab has set, not the test, and must behave
        // alike.
        for (int i = 0; i < 2; i++)
        {
            Strike(Key.Enter, Key.Down, Key.Escape);
            Assert.False(Find<DropDown>("D").IsOpen);
            Strike(Key.Tab);
            Assert.Equal("D", Interface.Focus!.Owner.Name);
        }
        Strike(Key.Tab);
        Assert.Equal("C", Interface.Focus!.Owner.Name);
    }

    [Fact]
    public void OnlyTheTextFieldThatIsTypedIntoIsHighlighted()
    {
        Show("""<Column place="fill"> <TextField name="A"/> <TextField name="B"/> </Column>""");
        Tap("A");
        // The pointer rests on B while A is being typed into. Hovering alone must leave a text
        // field in its normal state.
        Input.MoveTo(Find<Rect>("B").ScreenCentre);
        FrameLoop.Step();
        Assert.Equal((ControlState.Highlighted, ControlState.Normal), (Find<TextField>("A").State, Find<TextField>("B").State));
    }
}
