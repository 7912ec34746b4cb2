/*
 * Plays the running game through its developer tools and checks the effects on game, save and
 * server. Most tests begin with AddTools, which adds the tools' scene to the island, and then
 * press buttons by caption, from the cheats to the entry points. The server form is made from its
 * template without that scene, and the video path is checked by a plain call. The Engine
 * collection keeps these tests from running in parallel with its other classes.
 */
namespace Pobbles.Playthrough;

[Collection("Engine")]
public sealed class DeveloperToolTests : Computer
{
    /// <summary>
    /// Sets the static flag before the scene is added, so that its objects meet the chosen value
    /// from the start; the second of frames gives them time to act on it.
    /// </summary>
    void AddTools(bool a_Kept)
    {
        StartOnIsland();
        DeveloperLayer.IsKept = a_Kept;
        Scenes.Add("scDeveloperTools");
        FrameLoop.Run(1);
    }

    [Fact]
    public void ARunningGameNeverShowsTheTools()
    {
        AddTools(false);
        Assert.Null(Scenes.Find<CheatsAndEntryPointsEnabler>(true));
        Assert.Null(Scenes.Find<CheatsPopup>(true));
        Assert.Null(Scenes.Find<EntryPointsPopup>(true));
    }

    [Fact]
    public void TheCheatsWorkAndGiveWayToTheEntryPoints()
    {
        AddTools(true);
        Press("Cheats");
        for (int i = 0; i < 5; i++)
            Press("VideoFormat");
        Assert.True(Shows("(.flv)"));
        CheatsPopup.Instance!.Owner.Below<Slider>()!.Value = 1.5f;
        Assert.Equal(1.5f, CheatsPopup.m_Difficulty, .001f);
        Press("Play video");
        WaitFor(() => Shows("No Video Found"));
        Press("Okay");
        FrameLoop.Run(1);

        Press("Jump");
        WaitFor(() => EntryPointsPopup.Instance!.Active && !CheatsPopup.Instance.Active);
        Press("Back to my own island");
        // The child is still on the island at the press, so the test first waits for it to go;
        // otherwise the next wait could end before the journey began.
        WaitFor(() => !IsOnIsland);
        Until(() => IsOnIsland);
    }

    [Fact]
    public void TheEntryPointsStartAMiniGame()
    {
        AddTools(true);
        Press("Jump");
        Press("Start mini-game");
        WaitFor(() => MiniGameManager.Instance is MiniGameManager_WhackAFlimbo);
        Press("Island");
        WaitFor(() => IsOnIsland);
    }

    [Fact]
    public void AStoredSaveIsPlayedWithoutReplacingTheOwnOne()
    {
        AddTools(true);
        Pebbles = 12;
        int buildings = Scenes.FindAll<GameEntity_Building>().Count();
        Press("Jump");
        FrameLoop.Run(1);
        Type("SaveName", "DefaultFriendIsland");
        Press("Load save");
        WaitFor(() => !HelperFunctions.IsInAgeScene());
        Until(() => HelperFunctions.IsInAgeScene() && InputWorks);
        Assert.True(Scenes.FindAll<GameEntity_Building>().Count() > buildings);
        // Made while the loaded save is played, this change must not reach the child's own: the
        // restart has to bring back the 12 set before loading.
        Pebbles = 99;
        Restart();
        Assert.Equal(12, Pebbles);
    }

    [Fact]
    public void TheCheatsGiveAPrizeAndLoadATestQuiz()
    {
        AddTools(true);
        Press("Cheats");
        Press("Yearly prize");
        WaitFor(() => GlimraRewardsManager.Instance!.currentRewardsToClaim == GlimraRewardsType.yearly);
        Until(() => IsOnIsland);
        Press("Cheats");
        Press("Clear boosts");
        WaitFor(() => GlimraRewardsManager.Instance!.currentRewardsToClaim == GlimraRewardsType.none);

        Press("Cheats");
        FrameLoop.Run(1);
        Type("ZipUrlToLoad", $"{Servers.Http.Address}/quizzes/J-1.1.1-1.zip");
        Press("Load quiz URL");
        WaitFor(() => ScolaContentManager.Instance!.IsOpen());
    }

    /// <summary>
    /// The extension is the text after the last dot, cut at a slash or question mark: "a.b/c/d"
    /// gives .b, "a.mp4?next=1" gives .mp4, and no dot gives none.
    /// </summary>
    [Theory]
    [InlineData("http://host/a.mp4?next=1", "TestVideo.mp4")]
    [InlineData("http://host/a.b/c/d", "TestVideo.b")]
    [InlineData("video", "TestVideo")]
    public void ATestVideoStaysInItsFolder(string a_Url, string a_File) =>
        Assert.Equal($"{Folders.Temporary}/Debug/{a_File}", CheatsPopup.TestVideoPath(a_Url));

    [Fact]
    public void TheServerFormLogsInAndSendsWhatWasTyped()
    {
        StartOnIsland();
        GPBTestQorin form = Templates.Make<GPBTestQorin>();
        WaitFor(() => form.LoggedIn);
        FrameLoop.Run(.5f);
        form.Owner.Find("Metadata:")!.Below<TextField>()!.Text = "typed";
        Press("User Add Extension");
        FrameLoop.Run(1);

        ServerResponse? stored = null;
        ServerManager.UserGetExtensions("Name", "Type", (_, a_Response) => stored = a_Response);
        WaitFor(() => stored != null);
        Assert.Equal("typed", Assert.Single(stored!.m_Response.payloadUserProfileExtResp!.preferences).metadata);

        // Every request can be sent with empty fields, and the server goes on answering.
        foreach (Button request in form.Owner.AllBelow<Button>().Where(a_Button => a_Button.Text != "Login as new user").ToList())
        {
            request.Click();
            FrameLoop.Run(.2f);
        }
        // Cleared because the earlier answer would satisfy the wait below at once, whether or not
        // the server still answers.
        stored = null;
        ServerManager.UserGetExtensions("Name", "Type", (_, a_Response) => stored = a_Response);
        WaitFor(() => stored != null);
    }
}
