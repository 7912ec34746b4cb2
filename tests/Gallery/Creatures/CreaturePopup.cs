/*
 * Walks through the creature popup in one continuous session. Run sets up a roster and the first
 * creature's values, opens the popup by clicking the creature on the island, then switches between
 * creatures by clicking their IDs. Later steps depend on the state left by earlier ones.
 */
using System.Numerics;
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The creature popup: stroking, a wish, the gift and a level-up.</summary>
sealed class CreaturePopup : GameExhibit
{
    protected override void Run()
    {
        FlimboManager roster = FlimboManager.Instance!;
        roster.SpawnStartingFlimbos(8);
        string special = FlimboInfoDatabase.Instance!.GetAllFlimboIDsForEra(SceneEraHelper.CurrentEra)[^1];
        roster.SpawnFlimbo(special.Split(':')[0], "", true);
        GameEntity_Flimbo flimbo = roster.ActiveFlimbos[0];
        FlimboUpgradable state = flimbo.FlimboUpgradable;
        state.AddExp(40);
        state.skillValue = .82f;
        state.hungerValue = .46f;
        state.affectionvalue = .8f;
        Wait(1.5f);
        Picture("island");
        // Aims one unit above the creature's position, at its body instead of the ground.
        Click(flimbo.Owner.Position + Vector3.UnitY);
        Picture("open");

        Vector2 portrait = UIPopup_FlimboInfo.Instance!.Owner.Find("PobblePortrait")!.Rect!.ScreenCentre;
        // Moving the pointer while it is pressed makes this a stroke and not a click.
        Press(portrait);
        MoveTo(portrait + new Vector2(40, 0));
        Release();
        Picture("stroked");
        Wait(9);
        Picture("wish");

        // Moves the last claim into the past so that the special creature, spawned last, has a
        // gift ready.
        roster.ActiveFlimbos[^1].FlimboUpgradable.lastClaimTime -= 90000;
        Click(special);
        Picture("gift");
        Click("TakeGift");
        Wait();
        Click("TakeGift");
        Picture("special");

        Give(20, Constants.CURRENCY_TYPE_WISDOM);
        state.AddExp(100);
        Click(state.EntityUniqueID);
        Picture("ready");
        Click("Level Up!");
        Wait(.5f);
        Picture("intro");
        Wait(.9f);
        Picture("outro");
        Wait(4);
        Picture("admired");
    }
}
