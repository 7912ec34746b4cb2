/*
 * Plays through the invasion popups by clicking named controls and takes a picture at each stop
 * through Settle. Run first gives coins, tickets and unlocked features, and the four parts then
 * follow in a fixed order, since each starts from the screen that the one before left. The last
 * two parts need an invasion from the server: one shifts the server's clock, the other replaces
 * the server's reply.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The invasion, monster and tower popups, a tower from building to repair, and borrowing a friend's.</summary>
sealed class InvasionScreens : GameExhibit
{
    static InvasionManager Invasions => InvasionManager.Instance!;

    protected override void Run()
    {
        FlimboManager.Instance!.SpawnStartingFlimbos(3);
        Give(200);
        Give(20, Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET);
        InvasionManager.UnlockInvasionForCurrentAge();
        Invasions.FinishedUnlockingInvasionMode();
        InvasionManager.UnlockTower("Treeny");
        // Takes the towers' unlock announcements out of the queue, so that none opens over the
        // controls clicked next.
        foreach (DBData_InvasionTower tower in InvasionDatabase.Instance!.GetAllTowers())
            UIPopup_BuildingUnlocked.Instance!.RemoveFromQueue(InvasionManager.GenerateBuildingIDFromTowerID(tower.towerID));
        Wait();
        ShowTower();
        BorrowTower();
        ShowSchedule();
        ShowRunningInvasion();
    }

    static void ShowTower()
    {
        Click("Invasion");
        Settle("empty");
        Click("Towers");
        Click("Glamy");
        Settle("locked");
        Click("Treeny");
        Settle("not-built");
        Click("BuildTower");
        Wait(1);
        string typeID = InvasionManager.GenerateBuildingIDFromTowerID("TowerTreeny");
        // The button stays pressed through the moves below, which drag the tower out of the menu;
        // only Release puts it down.
        Press(UIBuildMenu.ActiveBuildMenu!.GetButtonForBuilding(typeID)!.Owner.Rect!.ScreenCentre);
        MoveTo(Camera.Screen * new Vector2(.2f, .85f));
        // Single throws unless exactly one tower exists, so the drag must have created it by now
        // and no other may stand on the island.
        GameEntity_DefenseTower tower = Scenes.FindAll<GameEntity_DefenseTower>().Single();
        Vector3 middle = Scenes.Find<CameraController>()!.PivotCurrentPosition;
        // Asks for a free node near the middle of the view that fits the tower's footprint, so
        // that the drop is accepted.
        MoveTo(PixelOf(BuildingGrid.Instance!.FindFreeNode(tower.BuildingFootprint, new(middle.X, middle.Z))!.Position));
        Picture("range");
        Release();
        Click(tower.Owner.Position);
        // The picture falls between the two steps, while the tower is still being built; both
        // together must outlast its building time.
        PassTime(30);
        Settle("constructing");
        PassTime(31);
        Click("FinishTower");
        Settle("built");
        foreach (TowerTier kind in TowerTier.All)
        {
            Click($"Upgrade{kind.Name}");
            Click("Okay");
        }
        Settle("upgraded");
        Click("PanelClose");
        Settle("badges");

        SingleBuildingData record = BuildingManager.Instance!.BuildingsData[tower.EntityUniqueID];
        // Marks the saved record and loads the tower from it again, which shows the damage without
        // a battle.
        record.Destroyed = true;
        tower.InitializeFromSerializedBuildingData(record);
        Click(tower.Owner.Position);
        Settle("damaged");
        Click("PanelClose");
    }

    static void BorrowTower()
    {
        Click(Invasions.FriendTowerLocations[2].Owner.Position + Vector3.UnitY);
        Click("Choose");
        Until(() => Scenes.Find<UIInvasionFriendListItem>() != null);
        Settle("friends");
        Click("Ask");
        Settle("lend");
        // Finds the tower's entry through its hint target. Press and Release without a move
        // between them make a tap.
        Press(
            HintTargetManager
                .Instance!.GetHintTarget(UIPopup_InvasionTowerInfo.LendHintIDOf("TowerJolly"))!
                .Owner.Rect!.ScreenCentre
        );
        Release();
        Settle("spots");
        Click("Choose");
        Settle("helped");
        Click("PanelClose");
    }

    static void ShowSchedule()
    {
        // Only the server's clock moves, so the game sees the first invasion as still to come.
        Pobbles.Servers.ServerClock.Offset += TimeSpan.FromDays(3);
        bool isFetched = false;
        InvasionScheduler.CheckForInvasions(() => isFetched = true);
        Until(() => isFetched);
        // The clock goes back only after the answer has arrived; otherwise the request could be
        // answered at the unshifted time.
        Pobbles.Servers.ServerClock.Offset -= TimeSpan.FromDays(3);
        Click("Invasion");
        Settle("upcoming");
        Click("Monsters");
        Settle("monsters");
        Click("Stompers");
        Settle("stompers");
        Click("Puffdragons");
        Settle("dragons");
        Click("PanelClose");
        Click("PanelClose");
    }

    static void ShowRunningInvasion()
    {
        DateTime now = ServerManager.GetEstimatedServerTimeNow();
        // Runs from a day ago to a day ahead, so it includes the present moment. The format s
        // writes no time zone, hence the Z after each date. Single braces are JSON here and double
        // ones insert values.
        string schedule = $$"""
            [{"_id":"1","code":"now","skippable":true,"difficulty":1,"monsterType":["Dragon1_boss"],
              "startDate":"{{now.AddDays(-1):s}}Z","endDate":"{{now.AddDays(1):s}}Z",
              "rewards":[{"_id":"","points":0,"star":1,"items":[{"code":"wisdom","_id":"","amount":5,"name":""}]}]}]
            """;
        // Must be set before the check below, which is what fetches the schedule.
        Viewer.Current.Servers.Http.Faults.Set("/multiplayer/show", new() { Reply = schedule });
        InvasionScheduler.CheckForInvasions(() => { });
        Until(() => UIPopup_InvasionInfo.Instance!.Active);
        Settle("running");
    }

    static void Settle(string a_Label)
    {
        Wait();
        // Thumbnails get their textures some time after a popup opens. Without any thumbnails All
        // is true at once and nothing is waited for.
        FrameLoop.RunUntil(() => Scenes.FindAll<ModelThumbnail>().All(a_Thumbnail => a_Thumbnail.Image.Texture != null), 200);
        Picture(a_Label);
    }
}
