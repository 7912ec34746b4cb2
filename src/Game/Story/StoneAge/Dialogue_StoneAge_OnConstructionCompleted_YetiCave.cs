namespace Pobbles.Game;

public sealed class Dialogue_StoneAge_OnConstructionCompleted_YetiCave : Dialogue
{
    const string MESSAGE_PAN_COMPLETED = "StoneAge_OnConstructionCompleted_YetiCave_PanCameraToBuildingAndStartDialogueCompleted";
    const string YETI_TYPE_ID = "StoneAge.Flimbo.Yeti";

    public static void SpawnYetiIfMissing()
    {
        FlimboManager roster = FlimboManager.Instance!;
        roster.SpawnFlimbosFromSerialisedData();
        if (roster.GetFlimboCountForID(YETI_TYPE_ID, true) > 0)
            return;
        if (roster.SpawnFlimbo(YETI_TYPE_ID, "", true) == null)
            Log.Error($"Unable to spawn flimbo of type [{YETI_TYPE_ID}]!");
        else
            roster.SaveData();
    }

    protected override void OnDialogueStarted() => SpawnYetiIfMissing();

    public void PanCameraToBuilding()
    {
        GameEntity_Building? cave = BuildingManager
            .Instance!.GetAllBuildingsOfType("Building.StoneAge.YetiCave")
            .FirstOrDefault();
        Guidance.PanTo(cave?.Owner, CameraView.Building, () => Send(MESSAGE_PAN_COMPLETED));
    }
}
