/*
 * Plays one scripted pass through the obstacle popup, then shows a loot pouch that it creates
 * itself. Run drives a single game session, so each step relies on the state left by the ones
 * before it: the locked, blocked and low pages come first, then the paid clearing. OpenPopup
 * leaves the popup open for the next click, while ShowPopup closes it again.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>An obstacle is cleared and a pouch collected; every page of the obstacle popup is shown on the way.</summary>
sealed class ClearingObstacles : GameExhibit
{
    protected override void Run()
    {
        FlimboManager.Instance!.SpawnStartingFlimbos(3);
        Wait(3);
        GameEntity_Obstacle stump = Obstacle(3);
        ShowPopup(stump, "locked");
        // The locked page is pictured before this event is recorded, since the pages below need a
        // game in which the Workshop has been built.
        GameEventManager.LocalPlayerInstance!.RecordGameEvent("EventID.StoneAge.BuildingConstructed.Workshop.1", true);
        List<GameEntity_Obstacle> all = ObstaclesManager.Instance!.GetAllObstacles();
        ShowPopup(all.First(a_Obstacle => a_Obstacle.IsBlockedByOtherObstacles()), "blocked");
        // Must stay above the call to Give, as this page is pictured with the balance the game
        // started with.
        ShowPopup(all.Last(a_Obstacle => !a_Obstacle.IsBlockedByOtherObstacles()), "low");

        Give(50);
        OpenPopup(stump, "offer");
        Click("Clear this area!");
        PassTime(12);
        Wait(15);
        Picture("working");
        OpenPopup(stump, "progress");
        PassTime(20);
        Picture("complete");
        Click("Hooray!");
        GameEntity_Collectible pouch = CollectibleManager.Instance!.CreateLootInstance(
            CollectibleType.Currency,
            Ground.Current!.Mark("FirstTome").Position,
            "pebble",
            17,
            true
        )!;
        Picture("loot");
        UIPopup_CollectibleInfo.Instance!.Open(pouch);
        Wait();
        Picture("pouch");
    }

    static GameEntity_Obstacle Obstacle(int a_Number) =>
        ObstaclesManager.Instance!.GetActiveObstacleEntity($"StoneAge.Obstacle.{a_Number}")!;

    static void ShowPopup(GameEntity_Obstacle a_Obstacle, string a_Label)
    {
        OpenPopup(a_Obstacle, a_Label);
        Click("PanelClose");
    }

    /// <summary>Opens it without a click on the obstacle, which a Pobble may be standing in front of.</summary>
    static void OpenPopup(GameEntity_Obstacle a_Obstacle, string a_Label)
    {
        UIPopup_ObstacleInfo.Instance!.Open(a_Obstacle);
        Wait();
        Picture(a_Label);
    }
}
