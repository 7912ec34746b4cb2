/*
 * Drives buttons, text fields, lists and other controls through the real input queue and checks
 * what their events report. A test builds its controls from XML with Show, finds them by name, and
 * sends taps and keys that take effect when a frame is stepped. Most tests collect the events in a
 * list, so that their order is checked along with their number. The small components at the end
 * throw or take notes on purpose, and the XML refers to them by their type names.
 */
using System.Numerics;

namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public class ControlTests : InterfaceTest
{
    /// <summary>
    /// A and B stand side by side with C below A. Up from A has nothing above it and so comes round
    /// to C, and Left twice ends where it began.
    /// </summary>
    [Theory]
    [InlineData("Right", "B")]
    [InlineData("Down", "C")]
    [InlineData("Left Left", "A")]
    [InlineData("Up", "C")]
    [InlineData("Right Right Down", "C")]
    public void ArrowsLeadToTheNextControlAndRoundAtTheEdge(string a_Keys, string a_Focus)
    {
        Show(
            """<Object place="fill"> <Button name="A" place="0 0 80 60"/> <Button name="B" place="100 0 80 60"/> <Button name="C" place="0 100 80 60"/> </Object>"""
        );
        Interface.Focus = Find<Button>("A");
        Strike([.. a_Keys.Split(' ').Select(Enum.Parse<Key>)]);
        Assert.Equal(a_Focus, Interface.Focus!.Owner.Name);
    }

    [Fact]
    public void AButtonRunsWhatItsFileSaysBeforeWhatWasAdded()
    {
        // The click attribute calls Note on the Recorder of the surrounding object with "authored"
        // as its argument.
        Show(
            """<Object place="fill" with="Recorder"> <Button name="Go" place="100 100 200 60" click="Note authored">Go</Button> </Object>"""
        );
        (Button? button, List<string>? notes) = (Find<Button>("Go"), Scenes.Find<Recorder>()!.Notes);
        button.Clicked.Add(() => notes.Add("added"));
        Tap("Go");
        // Muting silences only the handler from the XML, so this click adds a single "added".
        button.Clicked.AuthoredMuted = true;
        button.Click();
        // Replace drops the handlers added in code but not the authored one, which is heard again
        // once it is no longer muted. The key press therefore gives "authored", then "other".
        button.Clicked.Replace(() => notes.Add("other"));
        button.Clicked.AuthoredMuted = false;
        Strike(Key.Tab, Key.Enter);
        Assert.Equal(["authored", "added", "added", "authored", "other"], notes);
    }

    [Fact]
    public void ADoubleClickDoesNotPressWhatItsFirstHalfHasMadeOfTheButton()
    {
        Show("""<Object place="fill"> <Button name="Go" place="100 100 200 60">Choose</Button> </Object>""");
        List<string> pressed = [];
        Button button = Find<Button>("Go");
        button.Clicked.Add(() =>
        {
            pressed.Add(button.Text);
            button.Text = "Buy";
        });
        Tap("Go");
        Tap("Go");
        // The first tap turned "Choose" into "Buy", so the quick second tap is dropped, as it was
        // meant for the button as it looked before.
        Assert.Equal(["Choose"], pressed);
        // The pause separates the next pair from the earlier taps. Both taps of that pair count,
        // because the text is "Buy" before and after the first of them.
        FrameLoop.Run(.6f);
        Tap("Go");
        Tap("Go");
        Assert.Equal(["Choose", "Buy", "Buy"], pressed);
    }

    [Fact]
    public void AControlThatIsDestroyedByItsOwnHandlerHarmsNothing()
    {
        Show("""<Object place="fill"> <Button name="Go" place="100 100 200 60">Go</Button> </Object>""");
        // The first child of Screen is the whole piece, so the button goes together with its
        // parent while its own click is still running.
        Find<Button>("Go").Clicked.Add(() => Screen.Children[0].DestroyNow());
        Tap("Go");
        // A further tap on the empty place shows that no reference to the destroyed button is
        // still followed, since the log must stay empty.
        Tap(new Vector2(200, 590));
        Assert.Empty(Screen.Children);
        Assert.Empty(Lines);
    }

    [Fact]
    public void AControlThatFailsLeavesTheOthersAndTheFrameAlone()
    {
        // Without these declarations the exceptions would make Dispose fail the test.
        ExpectException<InvalidOperationException>("no press");
        ExpectException<InvalidOperationException>("no click");
        ExpectException<InvalidOperationException>("no shape");
        // ShapelessKey lies exactly over the text field and throws when asked whether it has a
        // point, yet the tap must still reach the field.
        Show(
            """<Object place="fill"> <FailingKey name="Bad" place="100 100 200 60"/> <TextField name="Who" place="100 200 200 60"/> <ShapelessKey place="100 200 200 60"/> </Object>"""
        );
        int anywhere = 0;
        void Count(Contact a_Contact) => anywhere++;
        Interface.PressedAnywhere += Count;
        Interface.ReleasedAnywhere += Count;
        Tap("Bad");
        Tap("Who");
        Type("Kim");
        Interface.PressedAnywhere -= Count;
        Interface.ReleasedAnywhere -= Count;
        // Two taps give two presses and two releases, so the count is 4 although the first tap
        // landed on a control that threw.
        Assert.Equal((4, "Kim"), (anywhere, Find<TextField>("Who").Text));
        // One line each for press, click and shape, and each must name the control at fault.
        Assert.Equal(
            3,
            Lines.Count(l => l.StartsWith("Error") && (l.Contains("Screen/Piece/Bad, FailingKey") || l.Contains("ShapelessKey")))
        );
    }

    [Fact]
    public void AHigherCanvasCoversTheLowerOneAndTheWorld()
    {
        int low = 0,
            high = 0;
        Show("""<Object place="fill"> <Button name="Low" place="100 100 200 60"/> </Object>""");
        Find<Button>("Low").Clicked.Add(() => low++);
        SceneObject upper = new("Upper");
        upper.Add<Canvas>().SortingOrder = 5;
        // The image fills the upper canvas, so it hides Low even where it has no button of its
        // own.
        Show("""<Image place="fill" colour="Ink"> <Button name="High" place="600 100 200 60"/> </Image>""", upper);
        Find<Button>("High").Clicked.Add(() => high++);
        Tap("Low");
        Tap("High");
        Assert.Equal((0, 1), (low, high));
        Assert.True(Interface.Covers(new(900, 300)));

        CanvasGroup group = upper.Add<CanvasGroup>();
        // A group that is not interactive still stops touches: High does not react, and Low
        // beneath it gets nothing either.
        group.Interactable = false;
        FrameLoop.Step();
        Tap("High");
        Tap("Low");
        Assert.Equal((0, 1), (low, high));
        // Only now do touches pass through the upper canvas to Low, and the point at 900, 300
        // counts as free.
        group.BlocksTouches = false;
        Tap("Low");
        Assert.Equal((1, 1), (low, high));
        Assert.False(Interface.Covers(new(900, 300)));

        // The lock holds back Low, but a canvas with IsAbove set still takes touches, so only High
        // counts once more.
        Interface.Locked = true;
        Tap("Low");
        upper.Get<Canvas>()!.IsAbove = true;
        group.Interactable = true;
        group.BlocksTouches = true;
        Tap("High");
        Assert.Equal((1, 2), (low, high));
    }

    [Fact]
    public void ATextFieldTakesWhatItMayAndTellsWhenItIsDone()
    {
        Show(
            """<Object place="fill"> <TextField name="Who" place="100 100 400 60" allow="letters space" max="6"/> <TextField name="Age" place="100 200 400 60" allow="digits" mask="true"/> </Object>"""
        );
        (TextField? who, TextField? age) = (Find<TextField>("Who"), Find<TextField>("Age"));
        List<string> told = [];
        who.Changed.Add(t => told.Add(t));
        who.EditEnded.Add(t => told.Add("end " + t));
        // The 4 is refused, which leaves "Zoe". Left and Backspace remove the o before the caret,
        // giving "Ze", and of "<i" only the i is taken, giving "Zie". Tab ends the edit and moves
        // on to Age, where the x is refused.
        Tap("Who");
        Type("Zo4e");
        Strike(Key.Left, Key.Backspace);
        Type("<i");
        Strike(Key.Tab);
        Type("9x");
        Assert.Equal(("Zie", "9"), (who.Text, age.Text));
        // The mask changes only what is shown: Text still holds "9".
        Assert.Equal("•", age.Owner.Find<Text>("Value")!.Value);
        Assert.Equal(["Z", "Zo", "Zoe", "Ze", "Zie", "end Zie"], told);
        who.SetSilently("Kim");
        Assert.Equal(6, told.Count);
        who.Text = "Mia";
        Assert.Equal("Mia", told[^1]);
    }

    [Fact]
    public void ControlAndASelectTheWholeTextUntilTheNextEdit()
    {
        Show("""<Column place="fill"> <TextField name="Who" max="5"/> </Column>""");
        TextField who = Find<TextField>("Who");
        Interface.Focus = who;
        // "Maria" already fills the maximum of 5, so "Ben" fits only if the selected text is
        // removed before the length is checked.
        who.Text = "Maria";
        SelectAll();
        Type("Ben");
        Assert.Equal("Ben", who.Text);
        SelectAll();
        // Right drops the selection and leaves the caret at the end, so the 0 is appended instead
        // of replacing the text.
        Strike(Key.Right);
        Type("0");
        Assert.Equal("Ben0", who.Text);
        SelectAll();
        Strike(Key.Backspace);
        Assert.Equal("", who.Text);

        static void SelectAll()
        {
            // Control must stay down while A is struck. The last step lets the frame take in both
            // releases before the next key comes.
            Input.KeyDown(Key.Control);
            Strike(Key.A);
            Input.KeyUp(Key.Control);
            FrameLoop.Step();
        }
    }

    [Fact]
    public void AFieldThatAlwaysListensHearsWhatIsTypedAfterATapBesideIt()
    {
        Show(
            """<Column place="fill"> <TextField name="A" alwaysListens="true"/> <TextField name="B" alwaysListens="true"/> <Button name="C"/> </Column>"""
        );
        // Nothing has been focused yet, and still the first field takes these characters.
        Type("12");
        Tap(new Vector2(1270, 10));
        Assert.Equal(Find<TextField>("A"), Interface.Focus);
        Tap("C");
        Type("34");
        Interface.Focus = null;
        Type("5");
        // All that is typed after the tap on C ends up in B, even the 5 that comes when the focus
        // is null.
        Assert.Equal(("12", "345"), (Find<TextField>("A").Text, Find<TextField>("B").Text));
    }

    [Fact]
    public void WhatComesInOneFrameIsTypedInItsOrder()
    {
        Show("""<Column place="fill"> <TextField name="Who"/> <TextField name="Password"/> </Column>""");
        Interface.Focus = Find<TextField>("Who");
        // The characters are queued before the first key, so by arrival alone the 7 would land in
        // Who. Put in order with the keys, Backspace removes the dot after "Zx", "oe" follows, and
        // Tab comes before the 7.
        foreach (char c in "Zx.oe7")
            Input.Type(c);
        foreach (Key key in new[] { Key.Z, Key.X, Key.Backspace, Key.O, Key.E, Key.Tab, Key.Digit7 })
            Input.KeyDown(key);
        FrameLoop.Step();
        Assert.Equal(("Zxoe", "7"), (Find<TextField>("Who").Text, Find<TextField>("Password").Text));
    }

    [Fact]
    public void ValuesRaiseTheirEventOrStaySilent()
    {
        Show(
            """<Column place="fill"> <Toggle name="T"/> <Slider name="S" size="400 56"/> <DropDown name="D" choices="One|Two|Three"/> <Tabs name="Tabs" names="A|B" size="400 60"/> </Column>"""
        );
        List<object> told = [];
        Find<Toggle>("T").Changed.Add(v => told.Add(v));
        Find<Slider>("S").Changed.Add(v => told.Add(v));
        Find<DropDown>("D").Changed.Add(v => told.Add(v));
        Find<Tabs>("Tabs").Changed.Add(v => told.Add(v));
        Find<Toggle>("T").SetSilently(true);
        Find<Slider>("S").SetSilently(.3f);
        Find<DropDown>("D").SetSilently(1);
        Find<Tabs>("Tabs").SetSilently(1);
        Assert.Empty(told);
        Tap("T");
        Tap("S");
        Find<Tabs>("Tabs").Chosen = 0;
        Tap("D");
        Tap(Interface.Above.AllBelow<Button>().Last().Owner.Rect!.ScreenCentre);
        // The toggle was silently true and so turns false, the slider is tapped in its middle, the
        // tabs go back to 0, and the last of three choices has index 2.
        Assert.Equal([false, .5f, 0, 2], told);
        Assert.Equal("Three", Find<DropDown>("D").ChosenText);
        Assert.False(Find<DropDown>("D").IsOpen);
    }

    [Fact]
    public void ALongListOfChoicesStaysInTheWindowAndBeginsAtTheChosenOne()
    {
        string choices = string.Join('|', Enumerable.Range(1, 30));
        Show(
            $"""<Object place="fill"> <DropDown name="D" place="centre 0 0 300 60" choices="{choices}" chosen="20"/> </Object>"""
        );
        Tap("D");
        Area list = Find<Rect>("List").Area;
        Assert.True(list is { Y: >= 0, Bottom: <= 720, Height: > 250 }, $"{list}");
        // The chosen index counts from 0, so 20 is the choice with the text "21".
        Button chosen = Interface.Above.AllBelow<Button>().Single(b => b.Text == "21");
        Assert.True(list.Has(chosen.Owner.Rect!.Area.Centre));
        // Position 0 is the lower end of the list, which brings the last choice into reach of a
        // tap.
        Find<Scroll>("Scroll").VerticalPosition = 0;
        FrameLoop.Step();
        Tap(Interface.Above.AllBelow<Button>().Last().Owner.Rect!.ScreenCentre);
        Assert.Equal("30", Find<DropDown>("D").ChosenText);
    }

    [Fact]
    public void AFingerInAListScrollsItAndPressesNothing()
    {
        Show("""<Scroll place="100 100 300 200"> <Column name="Rows"/> </Scroll>""");
        int pressed = 0;
        Find<Column>("Rows")
            .Fill<int, Button>(Enumerable.Range(0, 20), (row, _) => row.Clicked.Replace(() => pressed++), "MenuRow");
        Scroll scroll = Scenes.Find<Scroll>()!;
        // Starting half way leaves room to scroll in both directions.
        scroll.VerticalPosition = .5f;
        FrameLoop.Step();
        Assert.Equal(.5f, scroll.VerticalPosition, .01f);
        Input.MoveTo(new(200, 500));
        Input.Press();
        FrameLoop.Step();
        // Screen pixels count upwards, so the finger moves up by 100 within the list, which takes
        // the position towards 0.
        for (int y = 500; y <= 600; y += 20)
        {
            Input.MoveTo(new(200, y));
            FrameLoop.Step();
        }
        Input.Release();
        FrameLoop.Run(1);
        Assert.Equal(0, pressed);
        Assert.True(scroll.VerticalPosition < .45f);
    }

    [Fact]
    public void ThingsAreDraggedAndDropped()
    {
        Show(
            """<Object place="fill"> <TouchArea name="From" place="100 100 100 100"/> <TouchArea name="To" place="500 100 100 100"/> </Object>"""
        );
        (TouchArea? from, TouchArea? to) = (Find<TouchArea>("From"), Find<TouchArea>("To"));
        List<string> told = [];
        from.DragBegan += _ => told.Add("begin");
        from.Moved += c => told.Add($"drag {c.Movement.X}");
        from.DragEnded += c => told.Add($"end on {c.Under?.Owner.Name}");
        from.Clicked.Add(() => told.Add("click"));
        to.Dropped += c => told.Add($"got {c.Owner.Name}");
        Input.MoveTo(from.Owner.Rect!.ScreenCentre);
        Input.Press();
        FrameLoop.Step();
        // The first 50 pixels begin the drag and are not reported by Moved. The next movement runs
        // from x 200 to 550, hence "drag 350".
        Input.MoveTo(from.Owner.Rect!.ScreenCentre + new Vector2(50, 0));
        FrameLoop.Step();
        Input.MoveTo(to.Owner.Rect!.ScreenCentre);
        FrameLoop.Step();
        Input.Release();
        FrameLoop.Step();
        // DragEnded comes before Dropped, the dropped contact still belongs to the area where it
        // began, and no click is raised.
        Assert.Equal(["begin", "drag 350", "end on To", "got From"], told);
    }
}

/// <summary>
/// Throws on press and again on click, so a single tap yields two separate failures.
/// </summary>
public sealed class FailingKey : Control
{
    protected override void OnPress(in Contact a_Contact) => throw new InvalidOperationException("no press");

    public override void Click() => throw new InvalidOperationException("no click");
}

public sealed class ShapelessKey : Control
{
    protected internal override bool Has(Vector2 a_Point) => throw new InvalidOperationException("no shape");
}

public sealed class Recorder : Component
{
    public List<string> Notes { get; } = [];

    /// <summary>
    /// Reached by its name from a click attribute in XML, so a new name here needs the same change
    /// there.
    /// </summary>
    void Note(string a_What) => Notes.Add(a_What);
}
