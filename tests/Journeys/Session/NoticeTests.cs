namespace Pobbles.Journeys;

/// <summary>Notices about saving say what is wrong, and one tap answers them.</summary>
[Collection("Engine")]
public sealed class NoticeTests : Computer
{
    const string UPLOAD = "GAME_CONTENT_UPLOAD";

    static bool IsShown(string a_Text) => UIPopup_GenericPopup.Instance is { Active: true } && Said.Contains(a_Text);

    [Fact]
    public void OnAFullDiskTheChildPlaysOnAndTheIslandIsSavedOnceThereIsRoom()
    {
        StartOnIsland();
        Servers.Game.Faults.Set(UPLOAD, new() { ErrorCode = ServerManager.SERVER_ERROR_CODE_DISK_FULL });
        Pebbles = 7;
        WaitFor(() => IsShown("The disk is full"));
        Press("Okay");
        WaitFor(() => IsOnIsland);
        FrameLoop.Run(60);
        Assert.True(IsOnIsland, Said);

        Servers.Game.Faults.Clear();
        WaitFor(() => !ServerSaveDataManager.LocalPlayerInstance!.IsSaving);
        KillAndRestart();
        Assert.Equal(7, Pebbles);
    }

    [Fact]
    public void AnAnswerCountsEvenIfTheFaultIsReportedAgainMeanwhile()
    {
        StartOnIsland();
        GameManager session = GameManager.Instance!;
        session.ShowInternetConnectionLostNotification();
        Press("Okay");
        for (int frame = 0; frame < 90 && !session.IsBusy; frame++)
        {
            session.ShowInternetConnectionLostNotification();
            FrameLoop.Step();
        }
        Assert.True(session.IsBusy, "The answer was dropped.");
        Until(() => IsAtMainMenu || IsOnIsland);
    }
}
