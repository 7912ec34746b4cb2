using System.Numerics;

namespace Pobbles.Playthrough;

// Building, confirming, collecting and moving, by real taps and drags. A building is named as in its type id: "StrawHut".
public abstract partial class Computer
{
    /// <summary>Longer than the hold that picks an entity up.</summary>
    protected const float PICK_UP_SECONDS = .7f;

    protected static BuildingManager Buildings => BuildingManager.Instance!;

    protected static string BuildingTypeID(string a_Name) => $"Building.{SceneEraHelper.CurrentEra}.{a_Name}";

    protected static GameEntity_Building BuildingNamed(string a_Name, int a_Number = 1) =>
        Assert.IsAssignableFrom<GameEntity_Building>(Buildings.GetBuilding($"{BuildingTypeID(a_Name)}:{a_Number}"));

    /// <summary>Records the events that a building needs, without its announcement.</summary>
    protected static void UnlockBuilding(string a_Name)
    {
        string typeID = BuildingTypeID(a_Name);
        SingleUpgrade level = BuildingsDatabase.Instance!.GetData(typeID)!.GetUpgradeData(1)!;
        foreach (WorldEventRequirement requirement in level.WorldEventRequirements)
            GameEventManager.LocalPlayerInstance!.SetGameEventValue(requirement.m_WorldEventID, requirement.m_WorldEventCount);
        UIPopup_BuildingUnlocked.Instance!.RemoveFromQueue(typeID);
    }

    /// <summary>Opens the build menu unless it is open, goes to the building's category and pages to its tab.</summary>
    protected UIBuildingTab ShowInBuildMenu(string a_Name)
    {
        string typeID = BuildingTypeID(a_Name);
        UIBuildMenu menu = BuildMenuManager.Instance!.GetBuildMenu(typeID)!;
        if (UIBuildMenu.ActiveBuildMenu is not { UIGroup.IsClosing: false })
            Press("Build");
        WaitFor(() => UIBuildMenu.ActiveBuildMenu is { UIGroup.Interactable: true });
        if (UIBuildMenu.ActiveBuildMenu != menu)
            Press(UIBuildMenu.ActiveBuildMenu!.GetCategoryButton(menu.BuildingCategory));
        FrameLoop.Run(.5f);
        UIBuildingTab tab = menu.GetButtonForBuilding(typeID)!;
        while (Interface.ControlAt(tab.Owner.Rect!.ScreenCentre) != tab.Button)
        {
            Press(tab.Owner.Rect.ScreenCentre.X < Camera.Screen.X / 2 ? "Earlier" : "Later");
            FrameLoop.Run(.6f);
        }
        return tab;
    }

    /// <summary>Drags a building from its tab to a pixel, whatever lies there.</summary>
    protected void DragFromBuildMenu(string a_Name, Vector2 a_To)
    {
        Drag(ShowInBuildMenu(a_Name).Owner.Rect!.ScreenCentre, a_To);
        FrameLoop.Run(.5f);
    }

    /// <summary>Drags an unlocked building from the menu onto free ground in view. Its construction then runs.</summary>
    protected GameEntity_Building PlaceBuilding(string a_Name)
    {
        string typeID = BuildingTypeID(a_Name);
        int before = Buildings.GetBuildingTypeCount(typeID);
        DragFromBuildMenu(a_Name, PixelOf(FreeGroundFor(a_Name).Position));
        Assert.True(Buildings.GetBuildingTypeCount(typeID) > before, $"{a_Name} was not placed. {Situation}");
        return Buildings.GetAllBuildingsOfType(typeID)[^1];
    }

    /// <summary>Places a building, lets its time pass and confirms it.</summary>
    protected GameEntity_Building Build(string a_Name)
    {
        GameEntity_Building building = PlaceBuilding(a_Name);
        ConfirmBuilding(building);
        return building;
    }

    /// <summary>Lets the running construction or upgrade end, and taps the bubble.</summary>
    protected void ConfirmBuilding(GameEntity_Building a_Building)
    {
        int level = a_Building.UpgradeComponent.CurrentLevel;
        TapBubbleAfter(a_Building.UpgradeComponent.WaitTimer!, a_Building);
        Assert.Equal(level + 1, a_Building.UpgradeComponent.CurrentLevel);
    }

    /// <summary>Lets the payout timer end, and taps the bubble.</summary>
    protected void CollectPayout(GameEntity_Building a_Building) => TapBubbleAfter(a_Building.PayoutWaitTimer!, a_Building);

    protected void TapBubbleAfter(WaitTimer a_Timer, GameEntity_Building a_Building)
    {
        PassTime(a_Timer.HasTimeRemaining ? a_Timer.TimeRemaining + TimeSpan.FromSeconds(1) : TimeSpan.Zero);
        WaitFor(() => a_Building.AlertBubble is UIIconBubble bubble && IsReachable(bubble.Button), 10);
        Press(((UIIconBubble)a_Building.AlertBubble!).Button);
        FrameLoop.Run(.5f);
    }

    protected static void TapBuilding(GameEntity_Building a_Building) =>
        TapWorld(a_Building.Owner.Position + a_Building.IconOffset / 4);

    protected static void MoveBuilding(GameEntity_Building a_Building, Vector3 a_To) =>
        DragWorld(a_Building.Owner.Position + a_Building.IconOffset / 4, a_To, PICK_UP_SECONDS);

    /// <summary>The main node nearest to the middle of the view at which the building fits.</summary>
    protected static BuildingGridNode FreeGroundFor(string a_Name)
    {
        Coordinate_Int size = BuildingsDatabase.Instance!.GetData(BuildingTypeID(a_Name))!.m_GridDimensions;
        Vector3 middle = Ground.Current!.Hit(Camera.Main!.ScreenToRay(Camera.Screen * new Vector2(.5f, .55f)))!.Value.Place;
        return BuildingGrid.Instance!.FindFreeNode(size, new(middle.X, middle.Z))!;
    }
}
