/*
 * Meets the conditions for building the Great Wall, then drags it from the build menu onto the
 * island with a held press. Pictures are taken of the menu, the wall while carried and the wall
 * after release.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>Dragging the Great Wall, whose place may be out of view.</summary>
sealed class GreatWall : GameExhibit
{
    const string WALL = "Building.DynastyAge.GreatWall";

    protected override Era StartEra => Era.DynastyAge;

    protected override void Run()
    {
        CurrencyManager.LocalPlayerInstance!.SetCurrency(Era.DynastyAge.Currency(), 3000, true);
        SingleUpgrade level = BuildingsDatabase.Instance!.GetData(WALL)!.GetUpgradeData(1)!;
        // Sets each event to exactly the count that the first level asks for, instead of playing
        // through them.
        foreach (WorldEventRequirement need in level.WorldEventRequirements)
            GameEventManager.LocalPlayerInstance!.SetGameEventValue(need.m_WorldEventID, need.m_WorldEventCount);
        UIPopup_BuildingUnlocked.Instance!.RemoveFromQueue(WALL);
        BuildMenuManager.Instance!.DisplayBuildingInBuildMenu(WALL, false);
        Wait();
        Picture("menu");
        Press(UIBuildMenu.ActiveBuildMenu!.GetButtonForBuilding(WALL)!.Owner.Rect!.ScreenCentre);
        // The press is still held here. On a screen of 1000 by 500 the wall is carried to (500,
        // 300).
        MoveTo(Camera.Screen * new Vector2(.5f, .6f));
        Wait(1.5f);
        Picture("carried");
        Release();
        Wait();
        Picture("placed");
    }
}
