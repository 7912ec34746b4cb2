/*
 * Checks the pixels and sizes that come out of the interface, drawing parts of it into textures
 * without a window. Show builds the parts from XML, Interface.Picture draws one Rect, and single
 * pixels are compared as four bytes of red, green, blue and opacity. The last test checks that the
 * layout is done before a routine waiting for the end of the frame goes on.
 */
using System.Collections;

namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public class PictureTests : InterfaceTest
{
    [Fact]
    public void APartOfTheInterfaceBecomesAPictureEvenWhileItIsHidden()
    {
        Show(
            """
            <Object place="fill" name="Popup" active="false">
              <Column place="100 100 200 200" gap="10">
                <Object name="Board" size="200 100">
                  <Image place="0 0 100 100" colour="#2868D8"/>
                  <Image place="100 0 50 100" sprite="Icons/star"/>
                  <Text name="Word" place="150 0 50 50" colour="#FF0000">WWW</Text>
                  <Object place="150 50 50 50" with="CanvasGroup" alpha=".5"> <Image place="fill" colour="#00FF00"/> <Image place="fill" colour="#0000FF"/> </Object>
                </Object>
              </Column>
            </Object>
            """
        );
        Texture picture = Interface.Picture(Find<Rect>("Board"), 2);

        Assert.Equal((400, 200), (picture.Width, picture.Height));
        // Pixels lie row after row, 400 to a row at scale 2, with four bytes each.
        byte[] At(int a_X, int a_Y) => picture.Pixels![((a_Y * 400 + a_X) * 4)..((a_Y * 400 + a_X) * 4 + 4)];
        Assert.Equal([0x28, 0x68, 0xD8, 255], At(100, 100));
        Assert.True(At(250, 100)[0] > 200, "the star");
        // Blue covers green at full strength before the group is halved, so no green shows
        // through. The colour is already multiplied by the opacity, hence 128 and not 255.
        Assert.Equal([0, 0, 128, 128], At(350, 150));
        // A stretch of the row is searched, since the exact place of the strokes depends on the
        // font.
        Assert.Contains(Enumerable.Range(335, 35), x => At(x, 30) is [> 250, 0, 0, 255]);
        Assert.Empty(Lines);
    }

    [Theory]
    [InlineData("1", 255)]
    [InlineData(".5", 128)]
    public void AGraphicOnTopCoversLaterRowsAndFadesWithItsGroup(string a_Alpha, byte a_Opacity)
    {
        Show(
            $"""
            <Object place="fill">
              <Object name="Board" place="0 0 50 100" with="CanvasGroup" alpha="{a_Alpha}">
                <Object place="0 0 50 50"> <Image place="0 0 50 100" colour="#00FF00" onTop="true"/> </Object>
                <Image place="0 50 50 50" colour="#0000FF"/>
              </Object>
            </Object>
            """
        );
        Texture picture = Interface.Picture(Find<Rect>("Board"));
        // The point 25, 75 lies in the blue image, which comes later, but the green one reaches
        // down from the row above and is on top.
        int middle = (75 * picture.Width + 25) * 4;
        Assert.Equal([0, a_Opacity, 0, a_Opacity], picture.Pixels![middle..(middle + 4)]);
    }

    [Fact]
    public void AtTheEndOfAFrameEverythingIsInItsPlace()
    {
        float width = 0f;
        IEnumerator Measure(Rect a_New)
        {
            yield return Wait.EndOfFrame;
            width = a_New.Area.Width;
        }
        Show("""<Object place="fill"/>""");
        // This second piece has not been through a frame yet, so its width must be found within
        // the one step below.
        SceneObject made = Templates.Make("Piece", Screen);
        made.Rect!.StartRoutine(Measure(made.Rect!));
        FrameLoop.Step();
        Assert.Equal(1280, width);
    }
}
