/*
 * Plays a generated clip and several unusable files and checks what the player reports at the end.
 * The constructor sets up a player whose Finished event raises m_Ends; xunit makes a new instance
 * per test case, so the count starts at zero. The tests advance the engine through FrameLoop and
 * wait for that count or for a position.
 */
using System.Diagnostics;

namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class VideoPlayerTests : EngineTest
{
    readonly VideoPlayer m_Player;
    int m_Ends;

    public VideoPlayerTests()
    {
        m_Player = new SceneObject("Video").Add<VideoPlayer>();
        m_Player.Finished += () => m_Ends++;
    }

    sealed class FactWithFfmpegAttribute : FactAttribute
    {
        public FactWithFfmpegAttribute()
        {
            // Only a file named exactly ffmpeg in one of the PATH folders counts.
            if (!Environment.GetEnvironmentVariable("PATH")!.Split(Path.PathSeparator).Any(f => File.Exists(f + "/ffmpeg")))
                Skip = "ffmpeg is not installed";
        }
    }

    /// <summary>Generates one second of a moving test pattern with a tone.</summary>
    static void Make(string a_Path)
    {
        using Process maker = Process.Start(
            new ProcessStartInfo(
                "ffmpeg",
                $"-v error -f lavfi -i testsrc=size=320x180:rate=25:duration=1 -f lavfi -i sine=duration=1 -shortest \"{a_Path}\""
            )
        )!;
        // The clip may be played only once ffmpeg has exited and finished writing it.
        maker.WaitForExit();
    }

    [FactWithFfmpeg]
    public void AVideoIsShownToItsEnd()
    {
        // The space and the accented letter check that the path reaches the player whole.
        string path = Folders.Temporary + "/a card é.mp4";
        Make(path);
        m_Player.Play(path);
        Assert.True(FrameLoop.RunUntil(() => m_Player.Position > .5f), m_Player.Fault);
        Texture picture = m_Player.Get<RawImage>()!.Texture!;
        Assert.Equal((320, 180), (picture.Width, picture.Height));
        // A blank picture would hold one colour, the test pattern holds many.
        Assert.True(picture.Pixels!.Distinct().Count() > 50);
        Assert.True(m_Player.Get<AudioSource>()!.IsPlaying);

        m_Player.Paused = true;
        FrameLoop.Run(1);
        // Less than half a second was left, so without the pause the clip would have ended by now.
        Assert.Equal(0, m_Ends);
        m_Player.Paused = false;
        Assert.True(FrameLoop.RunUntil(() => m_Ends == 1));
        Assert.Null(m_Player.Fault);
        Assert.False(m_Player.IsPlaying);
    }

    [Theory]
    [InlineData("notes.mp4", "this is no video")]
    [InlineData("list.m3u8", "#EXTM3U\n#EXTINF:1,\n/etc/hostname\n#EXT-X-ENDLIST")]
    [InlineData("missing.mp4", null)]
    public void WhatIsNoVideoEndsAtOnceAndSaysWhy(string a_Name, string? a_Text)
    {
        // A null text writes nothing, which makes the case of the missing file.
        if (a_Text != null)
            File.WriteAllText($"{Folders.Temporary}/{a_Name}", a_Text);
        m_Player.Play($"{Folders.Temporary}/{a_Name}");
        Assert.True(FrameLoop.RunUntil(() => m_Ends == 1));
        Assert.NotNull(m_Player.Fault);
    }
}
