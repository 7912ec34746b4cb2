/*
 * Plays lessons and videos from the learning journey, and the video in a question's solution, up
 * to the return to the island. Lessons are written inline or taken from the local server, while
 * the journey's video is made with ffmpeg and served by a small listener of its own. Tests that
 * check pay read the wisdom before the session and compare it after the claim. Without ffmpeg the
 * video is an empty array, and its length tells the test which outcome to expect.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Pobbles.Playthrough;

public class LessonTests : Computer
{
    static int Wisdom => CurrencyManager.LocalPlayerInstance!.GetCurrency(Constants.CURRENCY_TYPE_WISDOM);

    [Fact]
    public void ALessonKeepsTypedTextAndPaysAtItsEnd()
    {
        const string PAGE = "/lessons/L-2.2.1-1/1.png";
        StartOnIsland();
        int wisdom = Wisdom;
        // The two pages of a section are one step of the lesson: the first has the field, the
        // second is shown while the answers are ticked. Two sections therefore need one press on
        // Next before Finish appears. The image path goes in without its leading slash.
        string section =
            $"<section><page img='{PAGE[1..]}'><input x='100' y='50' w='200' h='40'/></page><page img='{PAGE[1..]}'/></section>";
        Servers.Http.Faults.Set("/lesson.xml", new() { Reply = $"<lesson>{section}{section}</lesson>" });
        SetNextJourneyItem("/lesson.xml");
        Content.StartTrainFlimbo(null, false);

        Press("StartButton");
        Press("QuizField");
        Type("42");
        Press("ShowAnswersCheckbox");
        // The answer page has no field, so the typed text must outlive the field that showed it
        // and return when the box is unticked.
        Assert.Null(Content.Owner.Below<TextField>());
        Press("ShowAnswersCheckbox");
        Assert.Equal("42", Content.Owner.Below<TextField>()!.Text);
        Assert.Null(FindButton("Finish"));
        Press("NextButton");
        Assert.Equal("", Content.Owner.Below<TextField>()!.Text);
        // Fetched while the lesson is open, since its objects are searched from the screen; the
        // reference is needed later to see that leaving disposed the texture.
        Texture page = Content.Owner.Below<GuidedLearningManager>()!.Owner.Below<RawImage>()!.Texture!;
        Press("Finish");
        Press("Claim");
        Until(() => IsOnIsland);

        Assert.True(page.IsDisposed);
        Assert.Equal(wisdom + 2, Wisdom);
    }

    [Fact]
    public void TheKeyboardOnTheScreenLeavesTheLessonUsableAndADoubleClickTurnsOnePage()
    {
        StartOnIsland();
        Preferences.Set("SoftKeyboard", 1);
        SetNextJourneyItem("/lessons/L-2.1.1-1/lesson.xml");
        Content.StartTrainFlimbo(null, false);
        Press("StartButton");
        // Every round presses Next twice but counts one page, so a second press that also turned
        // the page would break the next page check. The field is on page 3: two rounds here, and
        // the single press at the end reaches page 4.
        for (int page = 1; Content.Owner.Below<TextField>() == null; page++)
        {
            Assert.True(Shows($"Page {page} of 6"));
            Press("NextButton");
            Press(FindButton("NextButton")!);
        }

        Press("QuizField");
        // Keys on the screen and typed input are mixed to show that both reach the same field in
        // order, giving "Bb7".
        Press("B");
        Type("b");
        Press("7");
        WaitFor(() => Content.Owner.Below<TextField>()!.Text == "Bb7");
        Assert.NotNull(FindButton("QuizField"));
        Press("NextButton");
        Assert.True(Shows("Page 4 of 6"));
    }

    /// <summary>Without ffmpeg the video cannot be made or shown, and the same road leads through the error notice.</summary>
    [Fact]
    public void AVideoWatchedTwicePaysOnce()
    {
        StartOnIsland();
        int wisdom = Wisdom;
        byte[] video = MakeVideo();
        using TcpListener host = new(IPAddress.Loopback, 0);
        // Port 0 lets the system pick a free port, so the listener must be started before its
        // endpoint is put into the reply below.
        host.Start();
        _ = Task.Run(() => Serve(host, video));
        Servers.Http.Faults.Set(
            "/learningjourney/show",
            new() { Reply = $$"""{"url":"http://{{host.LocalEndpoint}}/v.mp4","ref":"{V}"}""" }
        );
        Content.StartTrainFlimbo(null, false);

        Press("StartButton");
        Assert.True(Shows("Watch to learn how to answer upcoming questions!"));
        Press("Watch again");
        // Compares two conditions, so it holds on both roads: an empty video must have a fault, a
        // real one must have none.
        Assert.Equal(video.Length == 0, MoviePlayer.Instance!.Owner.Below<VideoPlayer>(true)!.Fault != null);
        Press("Finish");
        Assert.False(SceneInputManager.Instance!.CameraController!.MainCamera.Enabled);
        Press("Claim");
        Until(() => IsOnIsland);

        Assert.Equal(wisdom + 2, Wisdom);
    }

    [Fact]
    public void AVideoSolutionThatIsMissingOrUnplayableLeavesAWayOn()
    {
        StartOnIsland();
        string item = $"""
            <section title="LA"><item ident="1"><presentation><response_lid ident="R"><render_choice>
              <response_label ident="A"><material><mattext>7</mattext></material>
                <explanation><matvideo vdosrc="{Servers.Http.Address}/why.mp4"/></explanation></response_label>
            </render_choice></response_lid></presentation><resprocessing><respcondition title="Yes">
              <conditionvar><varequal respident="R">A</varequal></conditionvar><setvar>1</setvar>
            </respcondition></resprocessing></item></section>
            """;
        // The shipped quiz only opens the session; its questions are replaced before the start
        // button is pressed. The new question has a single choice, so it can only be answered
        // correctly.
        Content.LoadQuizContentFromResources("QuizFiles/Tutorial/Primary1Tutorial1", null, ScolaContentAccessType.Tutorial);
        ((QuizContent)Content.CurrentContent!).quiz = new(item, "", "");
        Press("StartButton");
        AnswerQuestion(true);
        Press("See why");

        Press("Watch video");
        WaitFor(() => Said.Contains("No Video Found"));
        Press("Okay");
        // The first try found no file. This one downloads, so the player opens and a temporary
        // file exists, which must be gone once the player is back on the island.
        Servers.Http.Faults.Set("/why.mp4", new() { Reply = "not a video" });
        Press("Watch video");
        WaitFor(() => MoviePlayer.Instance!.Active);
        Assert.True(File.Exists(Folders.Temporary + "/VideoSolution.mp4"));
        Press("OkayButton");

        WaitFor(() => IsOnIsland);
        Assert.False(File.Exists(Folders.Temporary + "/VideoSolution.mp4"));
    }

    static byte[] MakeVideo()
    {
        string[] folders = Environment.GetEnvironmentVariable("PATH")!.Split(Path.PathSeparator);
        if (!folders.Any(a_Folder => File.Exists(a_Folder + "/ffmpeg")))
            return [];
        // The path is added after the split so that spaces in it cannot break it into several
        // arguments. The faststart flag moves the index to the front of the file, which lets
        // playback begin before the download ends.
        string path = Folders.Temporary + "/card.mp4";
        using Process maker = Process.Start(
            "ffmpeg",
            [.. "-v error -f lavfi -i testsrc=size=320x180:duration=1 -movflags faststart".Split(' '), path]
        );
        maker.WaitForExit();
        return File.ReadAllBytes(path);
    }

    /// <summary>Answers every request with the file, until the listener is disposed.</summary>
    static async Task Serve(TcpListener a_Host, byte[] a_File)
    {
        byte[] header = Encoding.ASCII.GetBytes(
            $"HTTP/1.1 200 OK\r\nContent-Length: {a_File.Length}\r\nConnection: close\r\n\r\n"
        );
        while (true)
        {
            using Socket client = await a_Host.AcceptSocketAsync();
            // One read is enough because the request is ignored: whatever was asked for, the
            // answer is the same file, and the connection closes after it.
            await client.ReceiveAsync(new byte[4096]);
            await client.SendAsync((byte[])[.. header, .. a_File]);
        }
    }
}
