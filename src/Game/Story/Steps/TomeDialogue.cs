namespace Pobbles.Game;

/// <summary>Talk about a tome that the child has. Its flowchart asks only for what has not been done yet.</summary>
public abstract class TomeDialogue(string a_TomeID) : Dialogue
{
    protected override void OnDialogueStarted()
    {
        string building = TomesDatabase.Instance!.GetData(a_TomeID)!.BuildingID;
        SetVariable("IsBeingRead", TomesManager.Instance!.IsDecipherInProgress(a_TomeID));
        SetVariable("IsRead", TomesManager.Instance.IsTomeDeciphered(a_TomeID));
        SetVariable("IsPlaced", BuildingManager.Instance!.GetBuildingTypeCount(building) > 0);
    }
}
