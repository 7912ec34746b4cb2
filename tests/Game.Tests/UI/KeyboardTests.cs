/*
 * Tests a SoftKeyboardInputField together with the keyboard on the screen. Field builds an input
 * from a template and writes its changes and finished edits to m_Events; the Tap methods press
 * fields and keys through the pointer. The "SoftKeyboard" preference decides whether the keys show
 * as soon as a field has the focus, so tests of the layout set it first.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class KeyboardTests : GameTest
{
    readonly SceneObject m_Screen;
    readonly List<string> m_Events = [];

    public KeyboardTests()
    {
        m_Screen = new("Screen");
        m_Screen.Add<Canvas>();
        Templates.Make<SoftKeyboard>();
    }

    SoftKeyboardInputField Field(string a_Place, string a_More = "")
    {
        Templates.Define("TestField", $"""<SoftKeyboardInputField place="{a_Place}" {a_More}/>""");
        SoftKeyboardInputField field = Templates.Make("TestField", m_Screen).Get<SoftKeyboardInputField>()!;
        field.Changed.Add(t => m_Events.Add(t));
        field.EditEnded.Add(t => m_Events.Add($"end {t}"));
        FrameLoop.Step();
        return field;
    }

    /// <summary>
    /// A missing panel gives an empty area, which is how a test sees that the keyboard is not
    /// there.
    /// </summary>
    static Area Area(string a_Name) => Scenes.Find(a_Name)?.Rect!.Area ?? default;

    static void Tap(SceneObject a_Thing)
    {
        Input.MoveTo(a_Thing.Rect!.ScreenCentre);
        Input.Press();
        FrameLoop.Step();
        Input.Release();
        FrameLoop.Run(.1f);
    }

    static void Tap(params string[] a_Keys)
    {
        // An object of that name comes first, then a button with that label: "Space" is found by
        // the one, "h" by the other.
        foreach (string key in a_Keys)
            Tap(Scenes.Find(key) ?? Scenes.FindAll<Button>().First(b => b.Text == key).Owner);
    }

    [Fact]
    public void KeysOnTheScreenTypeIntoTheFieldWhichStaysTheChildsPlace()
    {
        SoftKeyboardInputField field = Field("60 60 400 60", "max=\"4\"");
        Tap(field.Owner);
        Assert.Equal(default, Area("KeypadPanel"));
        Tap("ToggleKeyboardBtn", "h", "Btn_ABC", "I", "Btn_123", "7", "Space", "8");
        // With max 4 the text is full after h, I, 7 and the space; the 8 is dropped and causes no
        // change event.
        Assert.Equal("hI7 ", field.Text);
        Assert.Equal(["h", "hI", "hI7", "hI7 "], m_Events);
        Tap("Done");
        Assert.Equal("end hI7 ", m_Events[^1]);
        Assert.Null(Scenes.Find("KeypadPanel"));
    }

    [Fact]
    public void RealKeysWorkAsWellAndALineEndNeverGetsIntoAnAnswer()
    {
        SoftKeyboardInputField field = Field("60 60 400 60");
        Tap(field.Owner);
        foreach (char c in "42\n\t")
            Input.Type(c);
        FrameLoop.Step();
        Assert.Equal("42", field.Text);
        // Tapping a second field takes the focus from the first, which ends its edit with "42".
        Tap(Field("60 400 400 60").Owner);
        Assert.Equal(["4", "42", "end 42"], m_Events);
    }

    [Fact]
    public void AFieldTakesOnlyWhatItsRuleAllowsAndTellsWhenTheChildBegins()
    {
        // The rule lets digits through, so x leaves neither text nor event. A max of 0 sets no
        // limit, since both digits get in.
        SoftKeyboardInputField field = Field("60 60 400 60", """regexMatch="[0-9]" max="0" """);
        field.onStartEdit.Add(t => m_Events.Add($"begin {t}"));
        Interface.Focus = field;
        foreach (char c in "4x2")
            Input.Type(c);
        FrameLoop.Step();
        Interface.Focus = null;
        Assert.Equal(["begin ", "4", "42", "end 42"], m_Events);
    }

    [Fact]
    public void TheLayoutFollowsOnlyCharactersThatTheFieldAccepts()
    {
        Preferences.Set("SoftKeyboard", 1);
        Interface.Focus = Field("60 60 400 60", "regexMatch=\"[0-9A]\"");
        // The digit brings up the number keys, the refused x leaves them standing, and the
        // accepted A changes to capitals.
        foreach ((char typed, string shown) in new[] { ('7', "7"), ('x', "7"), ('A', "A") })
        {
            Input.Type(typed);
            FrameLoop.Step();
            Assert.Contains(Scenes.FindAll<Button>(), b => b.Text == shown);
        }
    }

    [Theory]
    [InlineData("top-left 20 20 300 60")]
    [InlineData("top-right 20 20 300 60")]
    [InlineData("bottom-left 20 20 300 60")]
    [InlineData("bottom-right 20 20 300 60")]
    [InlineData("centre 0 40 900 60")]
    public void TheKeyboardLiesBesideItsFieldAndWithinTheWindow(string a_Place)
    {
        Preferences.Set("SoftKeyboard", 1);
        SoftKeyboardInputField field = Field(a_Place);
        Tap(field.Owner);
        Area keys = Area("KeypadPanel"),
            layouts = Area("SelectorKeypadPanel"),
            own = field.Owner.Rect!.Area;
        foreach (Area panel in new[] { keys, layouts })
        {
            // The bounds are those of a window of 1280 by 720. The least width also catches a
            // missing panel, whose area is empty.
            Assert.True(panel is { Width: > 90, X: >= 0, Y: >= 0, Right: <= 1280, Bottom: <= 720 }, $"{panel}");
            // An overlap without width or height means that the panels at most touch.
            Assert.True(panel.Cut(own) is { Width: 0 } or { Height: 0 }, $"{panel} covers {own}");
        }
        Assert.True(keys.Cut(layouts).Width == 0);
    }
}
