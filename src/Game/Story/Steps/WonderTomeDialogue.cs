namespace Pobbles.Game;

/// <summary>A guide who has given the wonder's tome says what to do with it next.</summary>
public abstract class WonderTomeDialogue(string a_TomeID) : Dialogue
{
    protected override void OnDialogueStarted()
    {
        string wonder = TomesDatabase.Instance!.GetData(a_TomeID)!.BuildingID;
        SetVariable("IsBeingRead", TomesManager.Instance!.IsDecipherInProgress(a_TomeID));
        SetVariable("IsRead", TomesManager.Instance.IsTomeDeciphered(a_TomeID));
        SetVariable("IsPlaced", BuildingManager.Instance!.GetBuildingTypeCount(wonder) > 0);
    }
}
