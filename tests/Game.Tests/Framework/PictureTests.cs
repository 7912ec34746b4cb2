/*
 * Checks picture taking: a part of the interface cut out of a window picture, and a film saved
 * frame by frame. Both only ask for a picture; it arrives when GivePictures is called with a
 * function that supplies the window. The tests supply made-up windows, so no real drawing is
 * needed.
 */
using System.Numerics;

namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class PictureTests : EngineTest
{
    /// <summary>A window in which each pixel says where it is.</summary>
    static Texture Window()
    {
        Texture picture = Texture.Blank(Interface.Width, Interface.Height);
        // Red holds the column and green the row, each divided by 8 so that positions below 2048
        // fit into a byte. Alpha is 255.
        for (int i = 0; i < picture.Width * picture.Height; i++)
        {
            (picture.Pixels![i * 4], picture.Pixels[i * 4 + 1], picture.Pixels[i * 4 + 3]) = ((byte)(i % picture.Width / 8), (byte)(i / picture.Width / 8), 255);
        }
        return picture;
    }

    [Fact]
    public void APartOfTheInterfaceBecomesAPicture()
    {
        Templates.Define("TestBoard", "<Object place='fill' with='Canvas'><Object name='Part' place='top-left 80 160 400 240'/></Object>");
        Rect part = Templates.Make("TestBoard").Find("Part")!.Rect!;
        Interface.Arrange();
        Texture? seen = null;
        new SceneObject("Camera").Add<UICamera>().Render(part, a_Picture => seen = a_Picture);
        Interface.GivePictures(Window);
        // The part starts at 80, 160, so its first pixel must carry 80 / 8 = 10 and 160 / 8 = 20.
        Assert.Equal((400, 240, 10, 20), (seen!.Width, seen.Height, seen.Pixels![0], seen.Pixels[1]));

        part.SetSize(new Vector2(100, 50));
        Interface.Arrange();
        Assert.Equal((100f, 50f), (part.GetWidth(), part.GetHeight()));
    }

    [Fact]
    public void AFilmGetsAFolderOfItsOwnAndAPictureForEachFrame()
    {
        // Film1 is taken, so the recording has to move on to Film2.
        Directory.CreateDirectory(LocalStorage.GetFullPath("Film1"));
        Templates.Define("TestFilm", "<Object with='EditorMovieCreator' outputFolder='Film' doRecording='true'/>");
        EditorMovieCreator film = Templates.Make("TestFilm").Get<EditorMovieCreator>()!;
        for (int frame = 0; frame < 4; frame++)
        {
            film.RecordingPaused = frame == 1;
            FrameLoop.Step();
            // While recording, the clock advances at 25 frames a second; the paused frame sets the
            // rate back to 0.
            Assert.Equal(frame == 1 ? 0 : 25, Clock.FilmRate);
            Interface.GivePictures(() => Texture.Blank(4, 4));
        }
        // Four frames less the paused one make three pictures, numbered without a gap. They are
        // sorted because the file system promises no order.
        Assert.Equal(["shot_0000.png", "shot_0001.png", "shot_0002.png"], Directory.EnumerateFiles(LocalStorage.GetFullPath("Film2")).Select(Path.GetFileName).Order());
    }
}
