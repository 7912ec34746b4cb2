/*
 * Starts three challenges while the save is prepared, then brings them into different states from
 * the island: one is skipped through its info page and others are advanced by recorded game
 * events. The daily reward popup follows once the board's popup is closed.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The board on the island, and the popup with a running, a completed and a skipped challenge.</summary>
sealed class DailyChallenges : GameExhibit
{
    protected override void PrepareSave()
    {
        base.PrepareSave();
        // Run depends on these being started, as it clicks Busy Day by its title.
        foreach (string name in (string[])["Piggyback", "BusyDay", "TopOfTheClass"])
            DailyChallengeManager.LocalPlayerInstance!.DailyChallengeData.StartDailyChallenge("Challenge." + name);
    }

    protected override void Run()
    {
        GameEventManager events = GameEventManager.LocalPlayerInstance!;
        events.RecordGameEvent(Constants.EVENT_STR_DAILY_CHALLENGE_QUIZ_FOUR_STAR_STUDENT, false);
        Wait(2);
        Picture("board");
        Click(Scenes.Find<DailyChallengeBoard>()!.Owner.Position);
        Picture("open");
        Click("Busy Day");
        Picture("info");
        Click("Skip this Daily Challenge");
        Click("Confirm");
        Click("PanelClose");
        events.RecordGameEvent(Constants.EVENT_STR_ANY_FLIMBO_MOVED, false);
        Wait(1.2f);
        Picture("completed");
        Click("PanelClose");
        // Days count from zero, so 4 opens the fifth.
        DailyRewardPopup.Instance!.Open(4);
        Wait();
        Picture("fifth-day");
        Click("Claim");
        Wait(3);
        Picture("dudevo");
    }
}
