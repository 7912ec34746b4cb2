/*
 * Records four frames with the movie creator and checks the picture files it leaves behind.
 * Pictures are delivered by hand after each frame, so no real rendering is needed.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class FilmTests : EngineTest
{
    [Fact]
    public void AFilmGetsAFolderOfItsOwnAndAPictureForEachFrame()
    {
        // Film1 is taken beforehand, so the recording has to move on to Film2.
        Directory.CreateDirectory(LocalStorage.GetFullPath("Film1"));
        Templates.Define(
            "TestFilm",
            "<Object with='EditorMovieCreator' outputFolder='Film' doRecording='true' startCaptureFileAtZero='true'/>"
        );
        EditorMovieCreator film = Templates.Make("TestFilm").Get<EditorMovieCreator>()!;
        for (int frame = 0; frame < 4; frame++)
        {
            // The pause covers the second frame only. It resets the capture rate to 0 and uses up
            // no file number, so four frames give pictures 0000 to 0002.
            film.RecordingPaused = frame == 1;
            FrameLoop.Step();
            Assert.Equal(frame == 1 ? 0 : 25, Clock.CaptureFrameRate);
            Interface.DeliverPictures(() => Texture.Blank(4, 4));
        }
        Assert.Equal(
            ["shot_0000.png", "shot_0001.png", "shot_0002.png"],
            Directory.EnumerateFiles(LocalStorage.GetFullPath("Film2")).Select(Path.GetFileName).Order()
        );
    }
}
