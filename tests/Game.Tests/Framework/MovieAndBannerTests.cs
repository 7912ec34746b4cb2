/*
 * Drives the video player, the news banner and the feedback button the way a player would, by
 * clicking keys and letting frames run. The constructor sets up the manager and the generic popup
 * on which the questions depend, and each test then makes the screen it needs from a template. No
 * video file is provided, so playback goes through the player's card for a missing video. Music
 * muting, deployment settings and the banner's shown flag are shared state, which the tests check
 * or reset.
 */
using SkiaSharp;

namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class MovieAndBannerTests : GameTest
{
    /// <summary>
    /// Collects what PlayMovie reports at the end of each video: true when it was cut short by the
    /// viewer or by another video, false when it ended by itself, which includes a missing one.
    /// </summary>
    readonly List<bool> m_Ends = [];

    public MovieAndBannerTests()
    {
        new SceneObject("UIManager").Add<UIManager>();
        Templates.Make<UIPopup_GenericPopup>();
        // One frame lets the new objects wake before a test uses them.
        FrameLoop.Step();
    }

    public override void Dispose()
    {
        // These settings are static and would otherwise reach the tests that run afterwards.
        Deployment.TrackingServer = "";
        Deployment.BannerPicture = "";
        Deployment.BannerPage = "";
        base.Dispose();
    }

    /// <summary>
    /// Finds a button by its object's name or its caption, since popup keys are known by their
    /// text. It throws if there is no match, so a missing key fails the test at once.
    /// </summary>
    static void Click(Component a_Screen, string a_Name) =>
        a_Screen.Owner.AllBelow<Button>().First(a_Button => a_Button.Owner.Name == a_Name || a_Button.Text == a_Name).Click();

    [Fact]
    public void AVideoThatIsMissingShowsItsCardAndGivesTheMusicBack()
    {
        MoviePlayer player = Templates.Make<MoviePlayer>();
        player.PlayMovie("Intro", true, false, MovieInteruptType.NonInteruptable, m_Ends.Add);
        // After one second the card is still up; three more are enough for it to go and for the
        // callback to report false.
        FrameLoop.Run(1);
        Assert.True(player.Active && AudioManager.Instance!.MuteMusic);
        Assert.Contains(player.Owner.AllBelow<Text>(), a_Text => a_Text.Owner.Name == "ErrorNotice" && a_Text.Owner.Active);
        FrameLoop.Run(3);
        Assert.Equal([false], m_Ends);
        Assert.False(player.Active || AudioManager.Instance.MuteMusic);
    }

    [Fact]
    public void AVideoIsEndedAfterAQuestionAndByTheNextOne()
    {
        MoviePlayer player = Templates.Make<MoviePlayer>();
        // Muted before the video starts, so the player has to restore this state and not simply
        // switch the music on. The last assertion checks that it is still muted.
        AudioManager.Instance!.ToggleMute();
        player.PlayMovie("A", true, false, MovieInteruptType.NonInteruptable, m_Ends.Add);
        player.PlayMovie("B", true, false, MovieInteruptType.CancelWithConfirmationDialog, m_Ends.Add);
        // Starting B ends A, whose callback gets true before PlayMovie returns.
        Assert.Equal([true], m_Ends);
        Assert.True(player.Owner.Below<AudioSource>()!.Mute);
        // Cancelling only pauses the video and asks; the end comes after YES.
        Click(player, "CancelButton");
        FrameLoop.Run(.5f);
        Assert.Equal(MovieState.Paused, player.State);
        Click(UIPopup_GenericPopup.Instance!, "YES");
        FrameLoop.Run(.5f);
        Assert.Equal([true, true], m_Ends);
        Assert.True(AudioManager.Instance.MuteMusic);
    }

    [Fact]
    public void AVideoWaitsBehindTheQuestionAndGoesOnAfterIt()
    {
        MoviePlayer player = Templates.Make<MoviePlayer>();
        player.PlayMovie("A", true, false, MovieInteruptType.CancelWithConfirmationDialog, m_Ends.Add);
        Click(player, "CancelButton");
        // Five seconds outlast the card of a missing video, which the first test sees gone after
        // four. Still no end may be reported while the question is open.
        FrameLoop.Run(5);
        // A disabled video player clears its video.
        Assert.NotNull(player.Owner.Below<VideoPlayer>());
        Assert.Empty(m_Ends);
        Click(UIPopup_GenericPopup.Instance!, "NO");
        FrameLoop.Run(.5f);
        // NO lets the video finish by itself, hence false and not true.
        Assert.Equal([false], m_Ends);
    }

    /// <summary>
    /// The player is destroyed in mid-play and without a callback, so its own clean-up has to
    /// unmute the music.
    /// </summary>
    [Fact]
    public void AVideoThatGoesWithItsSceneGivesTheMusicBack()
    {
        MoviePlayer player = Templates.Make<MoviePlayer>();
        player.PlayMovie("A", true, false, MovieInteruptType.NonInteruptable, null);
        player.Owner.DestroyNow();
        Assert.False(AudioManager.Instance!.MuteMusic);
    }

    [Fact]
    public void NewsAreShownOnceARunAndNotOnADayOnWhichSomebodySaidSo()
    {
        UIPopup_Banner banner = Templates.Make<UIPopup_Banner>();
        WaitTimeManager timers = NewIsland.Timers();
        // No banner picture is configured yet, so Open leaves the banner hidden.
        banner.Open();
        Assert.False(banner.Active);

        using SKBitmap picture = new(4, 3);
        File.WriteAllBytes(Folders.UserData + "/news.png", picture.Encode(SKEncodedImageFormat.Png, 100).ToArray());
        // The picture goes into the cache under the very address that the same call assigns to
        // BannerPicture, so the banner can load it without a server.
        ServerCaching.WWWCacheRawBytes(
            File.ReadAllBytes(Folders.UserData + "/news.png"),
            Deployment.BannerPicture = "http://127.0.0.1:1/news.png",
            0
        );
        // Eight in the evening local time leaves 24 - 20 = 4 hours to midnight, the time that the
        // "Banner" timer must show below.
        Clock.Device = () => new DateTime(2019, 3, 7, 20, 0, 0, DateTimeKind.Local).ToUniversalTime();
        string opened = "";
        Deployment.BannerPage = "https://news.example/today";
        Application.Opener = a_Address => opened = a_Address;
        banner.OpenOnArrival();
        Assert.True(FrameLoop.RunUntil(() => banner.Owner.Find<RawImage>("BannerImage")!.Texture != null));
        // Ticking the toggle is what starts the timer that keeps the banner away for the rest of
        // the day.
        banner.Owner.AllBelow<Toggle>().Single().On = true;
        FrameLoop.Run(.5f);
        Click(banner, "ReadMore");
        Assert.Equal("https://news.example/today", opened);
        banner.Close();
        FrameLoop.Run(.5f);
        Assert.True(UIPopup_Banner.hasShown);
        banner.OpenOnArrival();
        Assert.False(banner.Active);
        Assert.Equal(TimeSpan.FromHours(4), timers.GetWaitTimer("Banner")!.TimeRemaining);

        // A maintenance notice appears although the news has been shown and its timer runs, and it
        // offers neither the toggle nor the link.
        banner.ShowMaintenance("", Deployment.BannerPicture);
        Assert.True(banner.Active);
        Assert.False(banner.Owner.Find("NodeShowAgain")!.Active || banner.Owner.Find("ReadMore")!.Active);
    }

    [Fact]
    public void FeedbackThatSaysNothingIsAskedForAgain()
    {
        // Without a tracking server there is nowhere to send feedback, so the button hides itself.
        // The server must therefore be set before the next one is made.
        Assert.False(Templates.Make<FeedbackButton>().Owner.Active);
        Deployment.TrackingServer = "http://127.0.0.1:0";
        FeedbackButton key = Templates.Make<FeedbackButton>();
        UIPopup_GenericPopup popup = UIPopup_GenericPopup.Instance!;
        key.Owner.Get<Button>()!.Click();
        // The first "Okay" accepts the invitation, "Send" submits an empty field, and the second
        // "Okay" dismisses the complaint and brings the field back.
        foreach (string answer in new[] { "Okay", "Send", "Okay" })
        {
            // Frames must run before each click so that the popup can change to its next question.
            FrameLoop.Run(.6f);
            Click(popup, answer);
        }
        FrameLoop.Run(.6f);
        popup.Owner.AllBelow<SoftKeyboardInputField>().Single().Text = "More Pobbles!";
        Click(popup, "Send");
        FrameLoop.Run(.6f);
        Assert.Contains(popup.Owner.AllBelow<Text>(), a_Text => a_Text.Value == "Thank you for leaving us feedback!");
    }
}
