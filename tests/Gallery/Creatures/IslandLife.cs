/*
 * Watches ten creatures among buildings, then drags one with the pointer.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>A minute of watching the creatures in a village; then one is carried about.</summary>
sealed class IslandLife : GameExhibit
{
    protected override void Run()
    {
        Crowd.AddBuildings(7, 18);
        FlimboManager.Instance!.SpawnStartingFlimbos(10);
        for (int seconds = 10; seconds <= 60; seconds += 10)
        {
            Wait(10);
            Picture($"after{seconds}");
        }

        GameEntity_Flimbo flimbo = FlimboManager.Instance.ActiveFlimbos[0];
        flimbo.AtttachToNavmesh(Ground.Current!.Mark("FirstTome").Position);
        // Gives the creature a waiting action so that it does not walk away from the pixel about
        // to be pressed.
        flimbo.InterruptAI(new AgentAction_Wait(flimbo.AIManager));
        Press(PixelOf(flimbo.Owner.Position + Vector3.UnitY));
        // Holds the pointer still for a moment before moving, as picking a creature up takes a
        // long press.
        Wait(.8f);
        MoveTo(Input.Pointer + new Vector2(120, 30));
        Picture("carried");
        Release();
        Picture("dropped");
    }
}
