/*
 * Pictures an era's special character before and after it appears. Run points the camera at the
 * place, then either unlocks the guide found in the scene or, where there is none, spawns a
 * creature.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The story characters and set pieces of the era chosen with --era.</summary>
sealed class Guides : GameExhibit
{
    protected override void Run()
    {
        Era era = SceneEraHelper.CurrentEra;
        Wait(3);
        SceneInputManager.Instance!.CameraController!.SetCurrentState(
            new(Ground.Current!.Mark(era == Era.RenaissanceAge ? "Artist2" : "Guide").Position, 0, 30, 55)
        );
        Wait(3);
        Picture($"{era}.before");
        if (Scenes.Find<GameEntity_Guide>(true) is { } guide)
        {
            string unlock =
                era == Era.StoneAge ? Constants.EVENT_STR_UNLOCKED_PROFESSOR_ZUV : Constants.EVENT_STR_UNLOCKED_SPHYNX;
            // Recorded first, so that CheckForActivate finds the guide unlocked.
            GameEventManager.LocalPlayerInstance!.RecordGameEvent(unlock, true);
            guide.CheckForActivate();
        }
        else
        {
            string type = era == Era.DynastyAge ? "GuanYu" : "GreatArtist";
            // Builds IDs such as DynastyAge.Flimbo.GuanYu.
            FlimboManager.Instance!.SpawnFlimbo($"{era}.Flimbo.{type}", type, true);
        }
        Wait(2);
        Picture($"{era}.after");
    }
}
