/*
 * Puts a School that can ask for help into the save, then photographs the help screens in turn.
 * PrepareSave runs on the save data, and Run relies on the building it adds there. The sample
 * players are registered first, but their rows join the list only after the picture of the list as
 * the game fills it.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The views of asking friends for help with the School.</summary>
sealed class Collaboration : SocialExhibit
{
    const string SCHOOL = "Building.StoneAge.School";

    protected override void PrepareSave()
    {
        base.PrepareSave();
        ServerSaveDataManager save = ServerSaveDataManager.LocalPlayerInstance!;
        BuildingData buildings = save.BuildingsData;
        // The building is placed at level 0, and its collaboration record is stored under the same
        // unique ID, which ties the two together.
        SingleBuildingData school = new(Era.StoneAge, SCHOOL, 1)
        {
            CurrentLevel = 0,
            GridCoordinate = IslandGrid.NodeAt(new(-3, -14)),
        };
        buildings.Add(school);
        buildings.m_BuildingCollaborationDataDict.Add(school.EntityUniqueID, new(school.EntityUniqueID));
        save.BuildingsData = buildings;
    }

    protected override void Run()
    {
        List<SingleFriendData> samples = RegisterSamplePlayers(50);
        // Taking the first element fails if PrepareSave has not put a School into the save.
        GameEntity_Building school = BuildingManager.Instance!.GetAllBuildingsOfType(SCHOOL)[0];
        school.OpenCollaboration();
        PictureWhenLoaded("main");
        // The timer is reset while the popup is open, so Refresh is needed before the picture.
        BuildingManager.Instance.ResetCollaborationDataCooldownTimer(school);
        UIPopup_Collaboration.Instance!.Refresh();
        PictureWhenLoaded("cooldown");
        UIPopup_Collaboration.Instance.ViewSelectFriends();
        PictureWhenLoaded("only-cleo");
        SocialList list = Scenes.Find<SocialList>()!;
        // Passes true for the second player alone, so one row among the fifty differs from the
        // rest.
        foreach ((int index, SingleFriendData player) in samples.Index())
            list.Add<UICollaborationFriendTab>().Initialise(player, index == 1, () => { });
        Wait();
        Click("OverlayButton");
        PictureWhenLoaded("fifty");
        Click("Send");
        PictureWhenLoaded("sent");
        Click("Okay");
        PictureWhenLoaded("ready");
    }
}
