/*
 * Takes a mini-game from the island's menu through its start, play and results pages to the top
 * scores. The base class owns that sequence and calls Play in the middle, where each subclass
 * plays its own game and takes its own pictures. Afterwards the base class waits for the game to
 * stop running, so Play may return while it still goes on.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>Opens a mini-game from the island and shows its menus around one game.</summary>
abstract class MiniGameExhibit(string a_Tab) : GameExhibit
{
    protected override Era StartEra => Era.DynastyAge;

    /// <summary>
    /// Called right after the click that pays for the game, so an implementation has to wait out
    /// any countdown itself. The game must be able to end without further input, within the limit
    /// of 120 that Run sets.
    /// </summary>
    protected abstract void Play();

    protected override void Run()
    {
        // Starting a game costs 5 energy, which this covers.
        Give(20, Constants.CURRENCY_TYPE_ENERGY);
        Click("Menu");
        Click("MiniGames");
        Click(a_Tab);
        Picture("chooser");
        Click("Play");
        // Both conditions count: the manager may exist while the transition still covers the
        // screen.
        Until(() => MiniGameManager.Instance != null && TransitionOverlay.Instance is { Active: false });
        Picture("menu");
        Click("How to play");
        Picture("instructions");
        Click("StartButton");
        Click("Use 5 energy");
        Play();
        Until(() => !MiniGameManager.Instance!.IsRunning, 120);
        Wait(1);
        Picture("results");
        Click("Top scores");
        Wait(2);
        Picture("scores");
    }
}

sealed class WhackGame() : MiniGameExhibit("Whack")
{
    protected override void Play()
    {
        Wait(.7f);
        Picture("countdown");
        Wait(45);
        // Picks a hole that accepts a tap at this very moment and is not of the do-not-tap type.
        // First throws if there is none.
        GameEntity_FlimboWhackHole hole = Scenes
            .FindAll<GameEntity_FlimboWhackHole>()
            .First(a_Hole => a_Hole is { AcceptsTap: true, IsTypeDoNotTap: false });
        Press(PixelOf(hole.Owner.Position + Vector3.UnitY));
        Input.Release();
        Wait(.2f);
        Picture("play");
    }
}

sealed class StatuesGame() : MiniGameExhibit("Statues")
{
    protected override void Play()
    {
        MiniGameManager_FallingStatues game = (MiniGameManager_FallingStatues)MiniGameManager.Instance!;
        // Counts game time by adding up the length of each frame, so the loop covers 40 seconds at
        // any frame rate.
        for (float time = 0; time < 40; time += Clock.Delta)
        {
            FallingStatue? next = Scenes
                .FindAll<FallingStatue>()
                .FirstOrDefault(a_Statue => a_Statue is { IsFalling: true, StatueType: EStatueType.Normal });
            // Puts the player straight under the first normal statue found falling, and back at X
            // = 0 when there is none.
            game.Player.Owner.Position = game.Player.Owner.Position with { X = next?.Owner.Position.X ?? 0 };
            FrameLoop.Step();
        }
        Picture("play");
    }
}

sealed class GalleryGame() : MiniGameExhibit("Gallery")
{
    protected override void Play()
    {
        Wait(1.5f);
        Picture("round");
        Click(Camera.Screen / 2);
        MiniGameManager_ShootingGallery game = (MiniGameManager_ShootingGallery)MiniGameManager.Instance!;
        Until(() => game.NumActiveTargets > 0);
        Wait(.5f);
        Press(PixelOf(Scenes.FindAll<ShootingGallery_Target>().First(a_Target => a_Target.IsActive).Centre));
        Input.Release();
        Wait(.1f);
        Picture("play");
        // Past all targets: enough hits would win the round, and the game would go on.
        Input.MoveTo(Vector2.Zero);
        // Uses up the remaining ammo. Press and release each get a frame of their own, so that
        // each round of the loop is a separate press.
        while (game.Ammo > 0)
        {
            Input.KeyDown(Key.Space);
            FrameLoop.Step();
            Input.KeyUp(Key.Space);
            FrameLoop.Step();
        }
        Until(() => !game.IsRoundActive);
        Wait(.4f);
        Picture("no-arrows");
    }
}
