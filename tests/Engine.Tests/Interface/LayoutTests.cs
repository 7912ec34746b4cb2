/*
 * Checks where the layout puts things and how text is set, with results worked out by hand. Areas
 * are in design units with y counting down from the top, on a design of 1280 by 720, while corners
 * are in screen pixels with y counting up from the bottom. The tests read areas after a frame has
 * been stepped or the interface arranged. The text tests call Typesetter directly and need no
 * screen.
 */
using System.Numerics;

namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public class LayoutTests : InterfaceTest
{
    /// <summary>
    /// From the right, x is 1280 - 10 - 100 = 1170. A star takes the room that is left, less the
    /// number after it: 1280 - 40 - 30 = 1210. In the centre the offset is added to the middle:
    /// (720 - 50) / 2 + 12 = 347.
    /// </summary>
    [Theory]
    [InlineData("10 20 100 50", 10, 20, 100, 50)]
    [InlineData("top-right 10 20 100 50", 1170, 20, 100, 50)]
    [InlineData("centre 0 12 100 50", 590, 347, 100, 50)]
    [InlineData("bottom 0 20 100 50", 590, 650, 100, 50)]
    [InlineData("40 60 *-30 *", 40, 60, 1210, 660)]
    [InlineData("bottom-right 10 20 *-30 100", 30, 600, 1240, 100)]
    [InlineData("fill 20 10", 20, 10, 1240, 700)]
    [InlineData("fill 1 2 3 4", 1, 2, 1276, 714)]
    public void APlaceCountsInwardsFromItsCorner(string a_Place, float a_X, float a_Y, float a_Width, float a_Height)
    {
        Show($"""<Object place="fill"> <Object name="It" place="{a_Place}"/> </Object>""");
        Assert.Equal(new Area(a_X, a_Y, a_Width, a_Height), Find<Rect>("It").Area);
    }

    [Fact]
    public void RowsColumnsGridsAndFlowsShareTheirRoom()
    {
        Show(
            """
            <Object place="0 0 400 400">
              <Row name="Row" place="0 0 400 40" gap="10"> <Object size="100 40"/> <Object name="One" size="* 20"/> <Object name="Two" size="2* *"/> </Row>
              <Column name="Column" place="0 0 200 300" pad="10" align="bottom"> <Object name="Low" size="* 50" minimum="0 80"/> </Column>
              <Grid name="Grid" place="0 100 210 200" columns="2" gap="10 20"> <Object size="* 30"/> <Object active="false"/> <Object/> <Object name="Third"/> </Grid>
              <Flow name="Flow" place="0 0 100 auto" gap="10" align="top-right"> <Object size="60 20"/> <Object name="Next" size="50 30"/> </Flow>
            </Object>
            """
        );
        // After the fixed 100 and two gaps of 10, 280 remain, shared 1 to 2 as 93.3 and 186.7. One
        // is 20 high and centred in 40, so its y is 10.
        Assert.Equal(new Area(110, 10, 93, 20), Round(Find<Rect>("One").Area));
        Assert.Equal(new Area(213, 0, 187, 40), Round(Find<Rect>("Two").Area));
        // The minimum of 80 beats the height of 50, and aligned to the bottom inside the padding y
        // is 300 - 10 - 80 = 210.
        Assert.Equal(new Area(10, 210, 180, 80), Find<Rect>("Low").Area);
        // The inactive object takes no cell, so Third opens the second row at 100 + 30 + 20 = 150.
        Assert.Equal(new Area(0, 150, 100, 30), Find<Rect>("Third").Area);
        // 60 + 10 + 50 is wider than 100, so Next goes to a second line and ends at the right
        // edge. The automatic height is 20 + 10 + 30 = 60.
        Assert.Equal(new Area(50, 30, 50, 30), Find<Rect>("Next").Area);
        Assert.Equal(60, Find<Rect>("Flow").Area.Height);
    }

    static Area Round(in Area a) => new(MathF.Round(a.X), MathF.Round(a.Y), MathF.Round(a.Width), MathF.Round(a.Height));

    [Fact]
    public void AWindowOfAnyShapeShowsTheWholeDesign()
    {
        Show("""<Object place="fill"> <Object name="It" place="bottom-right 20 20 100 50"/> </Object>""");
        Interface.Resize(2560, 1080);
        Interface.Arrange();
        // The height decides here: 1080 / 720 = 1.5, and the extra width only adds room at the
        // sides.
        Assert.Equal((1.5f, 720f), (Interface.Scale, Interface.Size.Y));
        Vector2[] corners = Find<Rect>("It").Corners;
        // The margin of 20 becomes 30 pixels, so the right edge is 2530 and the left one 2530 -
        // 150 = 2380. The corners run from the lower left over the top to the lower right.
        Assert.Equal(
            [new(2380, 30), new(2380, 105), new(2530, 105), new(2530, 30)],
            corners.Select(c => new Vector2(MathF.Round(c.X), MathF.Round(c.Y)))
        );
        Assert.Equal(new Vector2(50, 25), Round(Find<Rect>("It").FromScreen(new(2455, 67.5f))));
    }

    static Vector2 Round(Vector2 a) => new(MathF.Round(a.X), MathF.Round(a.Y));

    sealed class Boundless : Graphic
    {
        public override Vector2 Prefer(float a_Width) => throw new InvalidOperationException("no size");

        protected internal override void Draw(IPainter a_Painter, in Pose a_Pose) { }
    }

    [Fact]
    public void APartWithoutASizeLeavesTheOthersInTheirPlaces()
    {
        ExpectException<InvalidOperationException>("no size");
        Show(
            """<Object place="fill"> <Row name="Bad" place="0 0 auto 40"/> <Object place="0 100 300 40"> <Row place="fill"> <Object name="Good" size="20 20"/> </Row> </Object> </Object>"""
        );
        // The width of Bad is automatic, so the layout has to ask this child for its size and
        // meets the exception.
        new SceneObject("Boundless", Find<SceneObject>("Bad")).Add<Boundless>();
        Interface.Resize(640, 360);
        FrameLoop.Step();
        FrameLoop.Step();
        Assert.Equal(new Area(0, 110, 20, 20), Find<Rect>("Good").Area);
        // Further frames must not log the same failure again.
        Assert.Single(Lines, l => l.StartsWith("Error") && l.Contains("no size"));
    }

    [Fact]
    public void WhatIsNewIsInItsPlaceAtOnce()
    {
        Templates.Define(
            "Piece",
            """<Object place="fill"> <Row place="0 0 400 40" gap="10"> <Object size="auto 40"> <Image sprite="Icons/star" place="0 0 auto auto"/> </Object> <Object name="After" size="20 20"/> </Row> </Object>"""
        );
        Templates.Make("Piece", Screen);
        FrameLoop.Step();
        float first = Find<Rect>("After").Area.X;
        FrameLoop.Step();
        // After stands behind the icon and a gap of 10, so this holds only if the icon's width was
        // already known in the first frame.
        Assert.True(first > 20);
        Assert.Equal(Find<Rect>("After").Area.X, first);
    }

    /// <summary>
    /// Spaces and line breaks make no glyphs: "3 &lt; 4 and bold" counts 10. Unknown tags, bad
    /// values and a closing tag without its opening stay as text.
    /// </summary>
    [Theory]
    [InlineData("3 < 4 and <b>bold</b>", 10)]
    [InlineData("<what>ever</what>", 17)]
    [InlineData("<color=nonsense>x</color>", 25)]
    [InlineData("H<sub>2</sub>O <color=red>r</color> <size=34>s</size>", 5)]
    [InlineData("</b>", 4)]
    [InlineData("<<<", 3)]
    [InlineData("one\r\n\ttwo", 6)]
    public void OnlyKnownTagsVanish(string a_Text, int a_Letters) =>
        Assert.Equal(a_Letters, Typesetter.Set(a_Text, new()).Glyphs.Length);

    [Fact]
    public void TextIsWrappedAndShrinksToFit()
    {
        TextStyle style = new() { Size = 20 };
        TextBlock block = Typesetter.Set("A text that is too long for one line\nand one more", style, 150);
        Assert.Equal(3, block.Lines.Count);
        Assert.True(block.Size.X <= 150);
        Assert.All(block.Lines, l => Assert.True(l.Width > 0));
        // A word wider than the line is broken inside, as it has no space to wrap at.
        Assert.True(Typesetter.Set("Averyverylongwordwithoutanyspace", style, 60).Lines.Count > 3);
    }
}
