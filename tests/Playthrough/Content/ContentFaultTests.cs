/*
 * Feeds missing, damaged or refused content to training, study mode and the background loader, and
 * checks that the player gets a message and a way on. Each case starts on the island and plants
 * its fault on the local server before the game asks for its next item. The two training theories
 * differ only in what they plant and share one check of the popup, the single report and the
 * return to the island. The study mode cases swap in a good item while the message is still open,
 * because closing it leads to the next request.
 */
namespace Pobbles.Playthrough;

public class ContentFaultTests : Computer
{
    const string DOWNLOAD_ERROR = "Error downloading content: ";

    [Theory]
    [InlineData("/quizzes/none.zip", null, DOWNLOAD_ERROR)]
    [InlineData("/quiz.zip", "not an archive", DOWNLOAD_ERROR)]
    [InlineData("/quiz.zip", "", "Quiz content is empty!")]
    [InlineData("/quiz.exe", null, "Unknown content.")]
    [InlineData("/lesson.xml", "<lesson", DOWNLOAD_ERROR)]
    [InlineData("/lesson.xml", "<lesson><section/></lesson>", DOWNLOAD_ERROR)]
    [InlineData("/lesson.xml", "<l><section><page img='lesson.xml'/></section></l>", DOWNLOAD_ERROR)]
    [InlineData("/lesson.xml", "<l><section><page img='a'><input x='1,5'/></page></section></l>", DOWNLOAD_ERROR)]
    public void BadContentEndsTheSessionWithAMessage(string a_Path, string? a_Body, string a_Message)
    {
        StartOnIsland();
        SetNextJourneyItem(a_Path);
        // Null keeps the server's own answer for the path, while an empty string is planted as a
        // reply without content; the two end in different messages.
        if (a_Body != null)
            Servers.Http.Faults.Set(a_Path, new() { Reply = a_Body });
        AssertTrainingFails(a_Message);
    }

    [Theory]
    [InlineData("{}", "No content quiz retrieved!")]
    [InlineData(null, ScolaServerManager.REQUEST_FAILED)]
    public void AJourneyErrorDuringTheWayInWaitsForThePopup(string? a_Reply, string a_Message)
    {
        StartOnIsland();
        // One parameter drives both failures: "{}" is a reply that lacks a url, and null cuts the
        // connection before any reply.
        Servers.Http.Faults.Set("/learningjourney/show", new() { Reply = a_Reply, CutConnection = a_Reply == null });
        AssertTrainingFails(a_Message);
    }

    [Fact]
    public void StudyModeTriesTheNextQuizAfterADamagedOne()
    {
        StartOnIsland();
        SetNextJourneyItem("/quizzes/none.zip");
        GameManager.Instance!.EnableStudyMode();
        Press("Continue");
        WaitFor(() => Said.Contains(DOWNLOAD_ERROR));
        SetNextJourneyItem("/quizzes/J-1.1.1-7.zip");
        Press("Okay");
        Press("StartButton");
        Assert.True(IsAsked);
    }

    [Fact]
    public void WithoutTopicsStudyModeOffersToTryAgain()
    {
        StartOnIsland();
        Servers.Http.Faults.Set("/learningjourney/show", new() { Reply = """{"notice":"All topics are switched off."}""" });
        GameManager.Instance!.EnableStudyMode();
        Press("Continue");
        WaitFor(() => Said.Contains("All topics are switched off."));
        Assert.DoesNotContain("Error", Said);
        SetNextJourneyItem("/quizzes/J-1.1.1-7.zip");
        Press("Try again");
        Press("StartButton");
        Assert.True(IsAsked);
    }

    [Fact]
    public void TheLoaderFetchesTheNextItemAheadAndRetriesAfterAnError()
    {
        StartOnIsland();
        Servers.Http.Faults.Set("/learningjourney/show", new() { CutConnection = true });
        QuizContentLoader loader = new SceneObject("Loader").Add<QuizContentLoader>();
        FrameLoop.Run(.9f);
        Assert.False(loader.IsContentReady());

        // The loader is not restarted after the cut connection, so the wait below passes only if
        // it asks again by itself.
        SetNextJourneyItem("/quizzes/J-1.1.1-7.zip");
        WaitFor(() => loader.GetNextContent()?.IsContentDownloadedAndReady() == true);
        // Finishing drops the current item at once, hence the null check in the same frame. The
        // next item then arrives without being asked for.
        loader.FinishWithContent();
        Assert.Null(loader.GetNextContent());
        WaitFor(loader.IsContentReady);
    }

    [Theory]
    [InlineData("")]
    [InlineData("QuizFiles/Missing")]
    [InlineData("Databases/Quests")]
    public void AMissingOrDamagedShippedQuizOpensNothing(string a_Path)
    {
        StartOnIsland();
        Assert.False(Content.LoadQuizContentFromResources(a_Path, null, ScolaContentAccessType.Tutorial));
        // Two seconds of frames give a screen that opens late the time to show up.
        FrameLoop.Run(2);
        Assert.True(IsOnIsland);
    }

    void AssertTrainingFails(string a_Message)
    {
        // A list, not a variable, so that a second report would fail the test. A failed session
        // must report once, with null rewards.
        List<QuizRewards?> reported = [];
        Content.OnContentFinishedE += (a_Rewards, _) => reported.Add(a_Rewards);
        Content.StartTrainFlimbo(null, true);

        WaitFor(() => UIPopup_GenericPopup.Instance!.Active);
        // The session counts as open until the message is confirmed; only then do the island and
        // its camera come back.
        Assert.True(Content.IsOpen());
        Assert.Contains(a_Message, Said);
        Press("Okay");
        WaitFor(() => IsOnIsland);

        Assert.False(Content.IsOpen());
        Assert.True(Camera.Main!.Enabled);
        Assert.Null(Assert.Single(reported));
    }
}
