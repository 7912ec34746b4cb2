/*
 * Takes the era's first standard building through its life: unlocked by a game event, dragged from
 * the build menu, finished, paid out and destroyed. Place carries out the drag and returns the
 * building, and the later steps work on that same object. Waiting times are cut short by changing
 * the timers, and the destruction by changing the saved record.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>A building's life, from its announcement and the build menu to its upgrade, and its repair after an invasion.</summary>
sealed class Buildings : GameExhibit
{
    protected override void Run()
    {
        Give(150);
        string typeID = BuildingsDatabase.Instance!.GetBuildingTypeList(SceneEraHelper.CurrentEra, BuildingCategory.Standard)![0];
        // The third part of the type ID names the building: Building.BronzeAge.Library would give
        // Library.
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(
            $"EventID.{SceneEraHelper.CurrentEra}.UnlockBuilding.{typeID.Split('.')[2]}",
            true
        );
        WaitForThumbnails();
        Picture("unlocked");
        Click("BuildIt");
        WaitForThumbnails();
        Picture("menu");
        Click("Decoration");
        WaitForThumbnails();
        Picture("decorations");
        Click("Standard");

        GameEntity_Building building = Place(typeID);
        Picture("site");
        ShowInfo(building, "constructing");
        Finish(building.UpgradeComponent.WaitTimer!);
        Click(building.Owner.Position);
        Give(150);
        ShowInfo(building, "standing");
        Finish(building.PayoutWaitTimer!);
        Picture("payout");

        SingleBuildingData record = BuildingManager.Instance!.BuildingsData[building.EntityUniqueID];
        record.Destroyed = true;
        building.InitializeFromSerializedBuildingData(record);
        Wait();
        Picture("rubble");
        ShowInfo(building, "destroyed");
    }

    static GameEntity_Building Place(string a_TypeID)
    {
        Press(UIBuildMenu.ActiveBuildMenu!.GetButtonForBuilding(a_TypeID)!.Owner.Rect!.ScreenCentre);
        Vector3 middle = Scenes.Find<CameraController>()!.PivotCurrentPosition;
        IEnumerable<Vector3> obstacles = Scenes.FindAll<GameEntity_Obstacle>().Select(a_Obstacle => a_Obstacle.Owner.Position);
        // Drags the building onto the obstacle nearest to the middle, to show it where it cannot
        // stand. MinBy throws if the island has no obstacles.
        MoveTo(PixelOf(obstacles.MinBy(a_Place => Vector3.Distance(a_Place, middle))));
        Picture("floating");
        // Relies on the dragged building being the only one on the island; Single throws
        // otherwise.
        BuildingFootprint footprint = Scenes.FindAll<GameEntity_Building>().Single().BuildingFootprint;
        MoveTo(PixelOf(BuildingGrid.Instance!.FindFreeNode(footprint, new(middle.X, middle.Z))!.Position));
        Picture("fits");
        Release();
        return BuildingManager.Instance!.GetAllBuildingsOfType(a_TypeID).Single();
    }

    static void ShowInfo(GameEntity_Building a_Building, string a_Label)
    {
        Click(a_Building.Owner.Position);
        WaitForThumbnails();
        Picture(a_Label);
        Click("PanelClose");
    }

    static void Finish(WaitTimer a_Timer)
    {
        // A timer that ends when it started is already over; the wait gives the game frames to
        // notice.
        a_Timer.EndTime = a_Timer.StartTime;
        Wait();
    }

    static void WaitForThumbnails()
    {
        Wait();
        // Pictures taken before each thumbnail has its texture would show gaps.
        Until(() => Scenes.FindAll<ModelThumbnail>().All(a_Thumbnail => a_Thumbnail.Image.Texture != null), 600);
    }
}
