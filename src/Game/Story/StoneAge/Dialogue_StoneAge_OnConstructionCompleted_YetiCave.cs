/*
 * Spawns the yeti when the dialogue starts, unless he exists already, and sends a message once a
 * separately called pan has reached his cave.
 */
namespace Pobbles.Game;

public sealed class Dialogue_StoneAge_OnConstructionCompleted_YetiCave : Dialogue
{
    public const string YETI_TYPE_ID = "StoneAge.Flimbo.Yeti";
    const string MESSAGE_PAN_COMPLETED = "StoneAge_OnConstructionCompleted_YetiCave_PanCameraToBuildingAndStartDialogueCompleted";

    protected override void OnDialogueStarted() => FlimboManager.Instance!.SpawnIfMissing(YETI_TYPE_ID);

    public void PanCameraToBuilding() => Guidance.PanToBuilding("Building.StoneAge.YetiCave", () => Send(MESSAGE_PAN_COMPLETED));
}
