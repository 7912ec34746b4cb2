/*
 * Places a finished library and one creature on the island, then drags each towards the top and
 * the bottom of the window with the pointer held down. Carry leaves the pointer released and the
 * tip gone, so the second run starts afresh.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>Carries a building and then a creature to the edges of the window.</summary>
sealed class Carrying : GameExhibit
{
    const float HOLD_SECONDS = .7f;

    /// <summary>Until the tip that refuses the place has gone.</summary>
    const float TIP_SECONDS = 5;

    protected override Era StartEra => Era.BronzeAge;

    protected override void Run()
    {
        FlimboManager.Instance!.SpawnStartingFlimbos(1);
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        GameEntity_Building building = BuildingManager.SpawnBuilding("Building.BronzeAge.Library")!;
        BuildingGrid grid = BuildingGrid.Instance!;
        Vector3 middle = camera.PivotCurrentPosition;
        // The building needs its place on the grid before it is initialised and its first
        // construction is confirmed.
        grid.PositionFootprint(
            building.BuildingFootprint,
            grid.FindFreeNode(building.BuildingFootprint, new(middle.X, middle.Z)),
            true
        );
        building.FirstBuildInitialise();
        building.UpgradeComponent.ConfirmUpgrade();
        Wait(2);
        Carry(building, "building");
        Carry(FlimboManager.Instance!.ActiveFlimbosNew.First(), "creature");
    }

    static void Carry(GameEntity a_Entity, string a_Label)
    {
        CameraController camera = SceneInputManager.Instance!.CameraController!;
        // Centres the view on the entity, keeping angle and zoom, so that the press lands on it
        // inside the window.
        camera.SetCurrentState(new(a_Entity.Owner.Position, camera.CurrentRotation, camera.CurrentTilt, camera.CurrentZoom));
        Press(PixelOf(a_Entity.Owner.Position + Vector3.UnitY));
        // The pointer must rest before it moves, so that the press counts as picking up and not as
        // dragging the view.
        Wait(HOLD_SECONDS);
        foreach ((string place, Vector2 share) in new[] { ("top", new Vector2(.4f, .7f)), ("bottom", new(.5f, .12f)) })
        {
            // The shares count from the lower left: (.5, .12) on a screen of 1000 x 800 is pixel
            // (500, 96).
            MoveTo(share * Camera.Screen);
            Picture($"{a_Label}-{place}");
        }
        Release();
        Wait(TIP_SECONDS);
    }
}
