/*
 * Compares growth stages without levelling any creature up. Run swaps the models of ten creatures
 * on the island, then shows a grown model in the say box and finally opens the popup of the first
 * creature.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>Creatures of all growth stages on the island, and a fully grown one in the say box and in its popup.</summary>
sealed class GrownPobbles : GameExhibit
{
    protected override void Run()
    {
        FlimboManager roster = FlimboManager.Instance!;
        roster.SpawnStartingFlimbos(10);
        foreach ((int index, GameEntity_Flimbo flimbo) in roster.ActiveFlimbos.Index())
        {
            // Counts down from the maximum to 1 and starts again: a maximum of 4 would give 4, 3,
            // 2, 1, 4. Creature 0 is therefore fully grown, which the popup at the end relies on.
            int stage = Constants.MAX_FLIMBO_LEVEL - index % Constants.MAX_FLIMBO_LEVEL;
            flimbo.SetModelAnimatorPrefabOverride(flimbo.GetModelPrefabForLevel(stage));
            flimbo.ShowModel(true);
        }
        Vector3 start = Ground.Current!.Mark("Start").Position;
        SceneInputManager.Instance!.CameraController!.SetCurrentState(new(start, 0, 30, 55));
        Wait(5);
        Picture("island");

        SayBox box = DialogueManager.Instance!.SayBox;
        box.Portrait.Show(DialogueHelper.Character("Zippy"));
        box.Say("Look how I have grown!", "Wave");
        Wait();
        // The portrait's model has to exist before its level can be set, hence the wait after Say.
        box.Portrait.Owner.Below<ModelView>(true)!.Models[0].Level = Constants.MAX_FLIMBO_LEVEL;
        Wait(2);
        Picture("speaking");
        box.Hide();
        Wait();

        UIPopup_FlimboInfo.Instance!.Open(roster.ActiveFlimbos[0]);
        Wait(2);
        Picture("popup");
    }
}
