/*
 * Follows a tome from the ground to its deciphered state. Run first prepares tomes in different
 * states so that the collection shows variety, then picks up one more and reads it. Deciphering
 * runs on the server's clock, so PassTime is used there instead of Wait.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>A tome is picked up and deciphered; every page of the tome popup is shown on the way.</summary>
sealed class Tomes : GameExhibit
{
    const string ELDERS = "StoneAge.Tome.VillageEldersHut";

    protected override void Run()
    {
        TomesManager tomes = TomesManager.Instance!;
        foreach (string name in (string[])["StrawHut", "Workshop", "School"])
            tomes.AddNewTome($"StoneAge.Tome.{name}");
        tomes.OnEvent_TomeDeciphered("StoneAge.Tome.StrawHut");
        // Drops the announcement queued by the deciphering, which would otherwise cover the
        // island.
        UIPopup_BuildingUnlocked.Instance!.RemoveFromQueue("Building.StoneAge.StrawHut");
        tomes.DisableAlertForTome("StoneAge.Tome.Workshop");
        Give(12, Constants.CURRENCY_TYPE_WISDOM);
        SceneObject tome = CollectibleManager
            .Instance!.CreateTomeInstance(ELDERS, Ground.Current!.Mark("FirstTome").Position, true)!
            .Owner;
        Wait(3);
        Picture("island");
        Click(tome.Position);
        Picture("flying");
        Wait(2);
        Click("Tomes");
        Picture("collection");
        foreach (string name in (string[])["Yeti Cave", "School"])
        {
            Click($"Tome of {name}");
            Picture(name.Replace(" ", ""));
            Click("Back");
        }
        Click("Dynasty");
        // Thumbnails get their textures over several frames, so the picture waits until none is
        // missing.
        Until(() => Scenes.FindAll<ModelThumbnail>().All(a_Picture => a_Picture.Image.Texture != null), 6000);
        Picture("dynasty");
        Click("Stone");
        Click("Tome of Village Elders' Hut");
        Click("Read it!");
        // Stops partway through; the 20 seconds that follow complete the deciphering.
        PassTime(12);
        Picture("deciphering");
        PassTime(20);
        Picture("deciphered");
    }
}
