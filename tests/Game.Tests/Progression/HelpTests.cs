/*
 * Drives two kinds of help on one screen built from markup: pages that are turned one at a time,
 * and a presenter who speaks line by line and points at objects.
 */
namespace Pobbles.Game.Tests;

public sealed class HelpTests : GameTest
{
    /// <summary>
    /// Texts and arrow objects are paired by position between the bars: the first line has "-" and
    /// points at nothing, the second points at Report.
    /// </summary>
    const string SCREEN = """
        <Canvas>
          <Button name="Report" place="top-left 300 16">Report</Button>
          <HelpOverlayHelper> <Object name="One"/> <Object name="Two"/> </HelpOverlayHelper>
          <UIParentsTutorial speechTexts="Good day!|This is the report." arrowObjects="-|Report"/>
        </Canvas>
        """;

    readonly SceneObject m_Screen;

    public HelpTests()
    {
        Templates.Define("HelpScreen", SCREEN);
        m_Screen = Templates.Make("HelpScreen");
        FrameLoop.Step();
    }

    /// <summary>
    /// Gives "" once every page is hidden, which is how closed help is recognised.
    /// </summary>
    string Pages =>
        string.Join(' ', m_Screen.Find("OverlaysRoot")!.Children.Where(a_Page => a_Page.Active).Select(a_Page => a_Page.Name));

    [Fact]
    public void HelpIsPagedThroughAndReportsLeavingItsLastPage()
    {
        int closings = 0;
        HelpOverlayHelper help = m_Screen.Below<HelpOverlayHelper>()!;
        help.StartHelp(() => closings++);
        help.ShowPrevHelpScreen();
        Assert.Equal("One", Pages);
        help.ShowNextHelpScreen();
        Assert.Equal(("Two", 0), (Pages, closings));
        help.ShowNextHelpScreen();
        Assert.Equal(("", 1), (Pages, closings));
        help.StartHelp();
        Assert.Equal("One", Pages);
    }

    [Fact]
    public void ThePresenterCompletesALineBeforeItGoesOnAndLeavesASecondAfterTheLast()
    {
        UIParentsTutorial presenter = m_Screen.Below<UIParentsTutorial>()!;
        SceneObject copies = m_Screen.Find("Copies")!;
        presenter.startFirstIntro();
        // This click only completes the first line, so nothing is copied yet; the next one moves
        // on to the line that points at Report.
        presenter.onClicked();
        Assert.Empty(copies.Children);
        presenter.onClicked();
        FrameLoop.Run(1);
        Assert.Equal(m_Screen.Find("Report")!.Rect!.Area, Assert.Single(copies.Children).Rect!.Area);
        presenter.onClicked();
        // The copies outlast the final click by about a second: still there after .5, gone after
        // 1.1.
        FrameLoop.Run(.5f);
        Assert.True(copies.Active);
        FrameLoop.Run(.6f);
        Assert.False(copies.Active);
    }
}
