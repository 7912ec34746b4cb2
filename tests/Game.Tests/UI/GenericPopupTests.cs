/*
 * Drives one UIPopup_GenericPopup through opening, answering, closing, replacement and being
 * forced shut. The constructor adds a UIManager before it makes the popup, then steps a frame. A
 * test opens a message, runs frames until the transition has passed, answers through Tap or the
 * keyboard, and compares m_Events, which the Note callbacks fill, with the expected answers. The
 * waits matter: several tests make a call on purpose while the popup is still coming or going.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class GenericPopupTests : GameTest
{
    readonly List<string> m_Events = [];
    readonly UIPopup_GenericPopup m_Popup;

    public GenericPopupTests()
    {
        new SceneObject("UIManager").Add<UIManager>();
        m_Popup = Templates.Make<UIPopup_GenericPopup>();
        FrameLoop.Step();
    }

    /// <summary>
    /// The callback looks at the popup when it runs, not when it is made. An answer that runs
    /// before the popup has gone is noted as "yes too soon", so a plain "yes" also proves that the
    /// screen was empty.
    /// </summary>
    Action Note(string a_What) => () => m_Events.Add($"{a_What}{(m_Popup.Active ? " too soon" : "")}");

    /// <summary>
    /// Texts come in the order of the object tree, which puts the message first, then the buttons,
    /// then the title.
    /// </summary>
    string[] Shown => [.. m_Popup.Owner.AllBelow<Text>().Where(t => t.Value != "").Select(t => t.Value)];

    /// <summary>Taps through real input, so that a covered or disabled control is not pressed.</summary>
    void Tap(string a_Text)
    {
        // The object name is accepted as well as the label, so "PanelClose" finds the closing
        // button by its name.
        Button button = m_Popup.Owner.AllBelow<Button>().First(b => b.Text == a_Text || b.Owner.Name == a_Text);
        Input.MoveTo(button.Owner.Rect!.ScreenCentre);
        Input.Press();
        // Press and release fall into separate frames, so the interface sees the button go down
        // before it comes up.
        FrameLoop.Step();
        Input.Release();
        FrameLoop.Step();
    }

    [Theory]
    [InlineData("Yes", "yes")]
    [InlineData("No", "no")]
    [InlineData("PanelClose", "close")]
    public void AnAnswerRunsOnceAndOnAnEmptyScreen(string a_Key, string a_Event)
    {
        m_Popup.Show2ButtonPopup("Visit", "Sail there?", "Yes", "No", Note("yes"), Note("no"), Note("close"));
        FrameLoop.Run(.5f);
        Assert.Equal(["Sail there?", "Yes", "No", "Visit"], Shown);
        Tap(a_Key);
        FrameLoop.Run(.5f);
        Assert.Equal([a_Event], m_Events);
        Assert.False(m_Popup.Active);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AFatalNoticeCanBeAnsweredWhileTheGameStandsStillAndLocked(bool a_IsLockedFirst)
    {
        // With game time at a standstill, the popup can only open and close by unscaled time.
        Clock.Scale = 0;
        // The two cases lock input at opposite times: true locks it while the notice opens and
        // frees it before the tap, false locks it just before the tap.
        UIManager.Instance!.DisableInput = a_IsLockedFirst;
        m_Popup.Show1ButtonPopup("Error", "Please start again.", "Restart", Note("restart"));
        FrameLoop.Run(.5f);
        UIManager.Instance.DisableInput = !a_IsLockedFirst;
        FrameLoop.Run(.5f);
        Tap("Restart");
        FrameLoop.Run(.5f);
        Assert.Equal(["restart"], m_Events);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(40)]
    public void ANoticeThatForcesItsWayShowsItsOwnTextAndOnlyItsOwnAnswerRuns(int a_FramesAfterTheAnswer)
    {
        m_Popup.Show2ButtonPopup("Build", "Build a hut?", "Build", "No", Note("built"), Note("not built"), Note("closed"));
        FrameLoop.Run(.5f);
        // With 0 the question is still open when the notice forces its way; with 1 or 40 it has
        // been answered with "No" and that many more frames have passed.
        if (a_FramesAfterTheAnswer > 0)
        {
            // The question popup is closing or closed.
            Tap("No");
            for (int i = 0; i < a_FramesAfterTheAnswer; i++)
                FrameLoop.Step();
        }
        // Drops "not built" from the answer above, so that whatever is noted from here on comes
        // from the forced change or the notice.
        m_Events.Clear();
        m_Popup.ForceClosed();
        // The button has no callback here; "restart" is handed over as the action for closing,
        // which the tap on PanelClose must run.
        m_Popup.Show1ButtonPopup("Error", "Please start again.", "Restart", null, Note("restart"));
        FrameLoop.Run(.5f);
        Assert.Equal(["Please start again.", "Restart", "Error"], Shown);
        Tap("PanelClose");
        FrameLoop.Run(.5f);
        Assert.Equal(["restart"], m_Events);
    }

    [Theory]
    [InlineData(null, "okay")]
    [InlineData("No", null)]
    public void EnterPressesOnlyAnOnlyButton(string? a_SecondButton, string? a_Event)
    {
        m_Popup.OpenPopup("Title", "Text");
        m_Popup.AddButton("Okay", Note("okay"));
        // A null label adds no button, so "Okay" stays the only one and Enter runs it. With "No"
        // there are two, and Enter must choose neither.
        m_Popup.AddButton(a_SecondButton, Note("no"));
        FrameLoop.Run(.5f);
        Input.KeyDown(Key.Enter);
        FrameLoop.Run(.5f);
        Assert.Equal(a_Event == null ? [] : [a_Event], m_Events);
    }

    [Fact]
    public void AMessageWhileAnotherIsOpenOnlyExchangesTheKeys()
    {
        m_Popup.Show1ButtonPopup("First", "One.", "Old");
        FrameLoop.Run(.5f);
        m_Popup.Show1ButtonPopup("Second", "Two.", "New");
        FrameLoop.Step();
        // The second call changes the button to "New", while text and title stay those of the
        // first message.
        Assert.Equal(["One.", "New", "First"], Shown);
    }

    [Fact]
    public void AMessageThatComesWhileAnAnsweredOneGoesIsSeen()
    {
        m_Popup.Show1ButtonPopup("First", "One.", "Okay", Note("answered"));
        FrameLoop.Run(.5f);
        Tap("Okay");
        m_Popup.Show1ButtonPopup("Second", "Two.", "Yes", Note("yes"));
        // Noted at once after Tap, this shows that the first answer has run and that the second
        // message did not run it again.
        Assert.Equal(["answered"], m_Events);
        FrameLoop.Run(.5f);
        Assert.Equal(["Two.", "Yes", "Second"], Shown);
        Tap("Yes");
        FrameLoop.Run(.5f);
        Assert.Equal(["answered", "yes"], m_Events);
    }

    [Fact]
    public void APopupThatIsClosedWhileItComesGoesAsSoonAsItIsThere()
    {
        m_Popup.Show1ButtonPopup("Title", "Text", "Okay");
        FrameLoop.Step();
        m_Popup.Close();
        // A close during the opening is put off, not dropped: the popup is still active now and
        // gone after the transition.
        Assert.True(m_Popup.Active);
        FrameLoop.Run(1);
        Assert.False(m_Popup.Active);
        // A popup that is not open refuses a button and says so with false.
        Assert.False(m_Popup.AddButton("Late"));
    }

    [Fact]
    public void TheInputLineIsTypedIntoAndEmptyTheNextTime()
    {
        m_Popup.OpenPopup("Link", "Type the code.");
        m_Popup.AddButton("Send", () => m_Events.Add(m_Popup.getInputText()));
        m_Popup.showInputText();
        FrameLoop.Run(.5f);
        // The line break is typed like a key but must not become part of the text, which is read
        // as "42".
        foreach (char c in "42\n")
            Input.Type(c);
        FrameLoop.Step();
        Tap("Send");
        FrameLoop.Run(.5f);
        // Opening anew has to empty the input line; the text sent before must not be offered
        // again.
        m_Popup.OpenPopup("Link", "Type the code.");
        Assert.Equal(["42"], m_Events);
        Assert.Equal("", m_Popup.getInputText());
    }

    [Fact]
    public void AMessageThatFollowsOneWhichWasClosedWhileItCameStays()
    {
        m_Popup.OpenPopup("Wait", "One moment.");
        FrameLoop.Step();
        m_Popup.Close();
        // The close asked for above belongs to "Wait". If it were still pending after this call,
        // it would take "Sorry" away as well.
        m_Popup.Show1ButtonPopup("Sorry", "That failed.", "Okay");
        FrameLoop.Run(1);
        Assert.Equal(["That failed.", "Okay", "Sorry"], Shown);
    }

    [Fact]
    public void ANoticeThatForcesItsWayLiesOverWhatHadBuriedThePopup()
    {
        UIPopup_FullScreenContentOverlay cover = Templates.Make<UIPopup_FullScreenContentOverlay>();
        m_Popup.Show1ButtonPopup("First", "One.", "Old");
        // The overlay opens after the popup and lies over it. Tap uses real input, so "Restart"
        // can only be pressed if the forced notice comes out on top.
        cover.Open("Watch this.", null, 0, false);
        FrameLoop.Run(.5f);
        m_Popup.ForceClosed();
        m_Popup.Show1ButtonPopup("Error", "Please start again.", "Restart", Note("restart"));
        FrameLoop.Run(.5f);
        Tap("Restart");
        FrameLoop.Run(.5f);
        Assert.Equal(["restart"], m_Events);
    }

    [Theory]
    [InlineData("https://news.example/today", "type:\n\nhttps://news.example/today")]
    [InlineData("mailto:help@news.example?subject=Hello", "write to:\n\nhelp@news.example")]
    [InlineData("file:///home/zoe/today.html", null)]
    public void WithoutABrowserThePlayerIsToldOnlyAddressesThatTheGameWouldOpen(string a_Address, string? a_Told)
    {
        Action<string> browser = Application.Opener;
        // Stands for a machine without a browser. The real opener is put back before the asserts,
        // so a failing one cannot leave this in place for other tests.
        Application.Opener = _ => throw new FileNotFoundException("No browser");
        WebPage.Open(a_Address);
        Application.Opener = browser;
        FrameLoop.Run(.5f);
        // An address the game would not open, such as the file one, must bring up no popup. For
        // mail the player is told the bare address, without "mailto:" and the subject.
        Assert.Equal(a_Told != null, m_Popup.Active);
        Assert.EndsWith(a_Told ?? "", Shown.FirstOrDefault() ?? "");
    }

    [Fact]
    public void TheInputLineTakesMoreThanAFewWords()
    {
        const string WISH = "I would like a Pobble that can fly, and a bigger boat for all of them.";
        m_Popup.OpenPopup("Enter Your Feedback", "");
        m_Popup.showInputText();
        FrameLoop.Run(.5f);
        foreach (char sign in WISH)
            Input.Type(sign);
        FrameLoop.Step();
        Assert.Equal(WISH, m_Popup.getInputText());
    }

    [Fact]
    public void ALongTextIsReadWithThePageKeys()
    {
        // Fourteen lines are more than the popup shows at once, so there is something to scroll.
        m_Popup.Show1ButtonPopup("Story", string.Join('\n', Enumerable.Range(1, 14)), "Okay");
        FrameLoop.Run(.5f);
        // Position 0 is the bottom of the text and 1 the top.
        foreach ((Key key, float position) in new[] { (Key.PageDown, 0f), (Key.PageUp, 1f) })
        {
            Input.KeyDown(key);
            FrameLoop.Run(1);
            Input.KeyUp(key);
            Assert.Equal(position, m_Popup.Owner.Below<Scroll>()!.VerticalPosition);
        }
    }
}
