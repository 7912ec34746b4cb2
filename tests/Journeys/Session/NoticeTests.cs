/*
 * Checks the notices shown when saving fails: their text, that one press on Okay answers them, and
 * that the island is saved once the fault is gone. The tests set an upload fault or report a lost
 * connection directly, answer the notice and run frames to see whether play goes on. Clearing the
 * faults has to come before waiting for a save to end, as uploads fail until then.
 */
namespace Pobbles.Journeys;

/// <summary>Notices about saving say what is wrong, and one tap answers them.</summary>
[Collection("Engine")]
public sealed class NoticeTests : Computer
{
    const string UPLOAD = "GAME_CONTENT_UPLOAD";

    static readonly Fault s_FullDisk = new()
    {
        ErrorCode = ServerManager.SERVER_ERROR_CODE_CANNOT_SAVE,
        ErrorMessage = "The disk is full",
    };

    /// <summary>
    /// Looks at the popup as well as the text, so words left from a closed notice do not count.
    /// </summary>
    static bool IsShown(string a_Text) => UIPopup_GenericPopup.Instance is { Active: true } && Said.Contains(a_Text);

    [Fact]
    public void OnAFullDiskTheChildPlaysOnAndTheIslandIsSavedOnceThereIsRoom()
    {
        StartOnIsland();
        Servers.Game.Faults.Set(UPLOAD, s_FullDisk);
        Pebbles = 7;
        WaitFor(() => IsShown("The disk is full"));
        // However late the answer, the notice must not appear again right after it.
        FrameLoop.Run(130);
        Press("Okay");
        WaitFor(() => IsOnIsland);
        // A minute of play in which the fault still stands, and the answered notice must not take
        // the child off the island.
        FrameLoop.Run(60);
        Assert.True(IsOnIsland, Said);

        Servers.Game.Faults.Clear();
        WaitFor(() => !ServerSaveDataManager.LocalPlayerInstance!.IsSaving);
        // A kill skips the last save on closing, so the 7 pebbles must come from the save made
        // once there was room.
        KillAndRestart();
        Assert.Equal(7, Pebbles);
    }

    [Fact]
    public void WhatAFullDiskKeptFromBeingSavedSurvivesASleep()
    {
        StartOnIsland();
        Servers.Game.Faults.Set(UPLOAD, s_FullDisk);
        Pebbles = 7;
        WaitFor(() => IsShown("The disk is full"));
        Press("Okay");
        // The clock jumps two hours, as after a sleep, which makes the game leave the island while
        // the pebbles are still unsaved.
        ServerClock.Offset += TimeSpan.FromHours(2);
        FrameLoop.Run(60);
        // It closes the loading screen, but no longer appears once the game is leaving.
        GameManager.Instance!.ShowInternetConnectionLostNotification();
        FrameLoop.Step();
        Assert.True(UIPopup_LoadingScreen.Instance!.Active);
        // The loading screen must give the reason for the wait, not the lost connection reported
        // just before.
        Assert.StartsWith("The disk is full", UIPopup_LoadingScreen.Instance.Line);

        Servers.Game.Faults.Clear();
        Until(() => HelperFunctions.IsInMainMenuScene());
        Until(() => IsOnIsland);
        Assert.Equal(7, Pebbles);
    }

    [Fact]
    public void AnAnswerCountsEvenIfTheFaultIsReportedAgainMeanwhile()
    {
        StartOnIsland();
        GameManager session = GameManager.Instance!;
        session.ShowInternetConnectionLostNotification();
        Press("Okay");
        // The fault is reported anew in every frame after the answer. The game has 90 frames to
        // start acting on the press, so a dropped answer fails the test instead of hanging it.
        for (int frame = 0; frame < 90 && !session.IsBusy; frame++)
        {
            session.ShowInternetConnectionLostNotification();
            FrameLoop.Step();
        }
        Assert.True(session.IsBusy, "The answer was dropped.");
        Until(() => IsAtMainMenu || IsOnIsland);
    }
}
