namespace Pobbles.Game;

public sealed class Dialogue_RenaissanceAge_Intro() : ArrivalDialogue("RenaissanceAge.Tome.InventorsWorkshop", 30);

public sealed class Dialogue_RenaissanceAge_DecipherTomeWorkshop : Dialogue;

/// <summary>The great artist moves in.</summary>
public sealed class Dialogue_RenaissanceAge_BuiltWorkshop : Dialogue
{
    protected override void OnDialogueStarted() => FlimboManager.Instance!.SpawnIfMissing(Constants.GREAT_ARTIST_ID);
}

public sealed class Dialogue_RenaissanceAge_GreatArtistLvl2 : Dialogue;

public sealed class Dialogue_RenaissanceAge_GreatArtistLvl3 : Dialogue;

/// <summary>Points at one obstacle. Clearing is never locked in this era, so the child may have dealt with it already.</summary>
public sealed class Dialogue_RenaissanceAge_ObstacleClearing : Dialogue
{
    static GameEntity_Obstacle? Obstacle => ObstaclesManager.Instance!.GetActiveObstacleEntity("RenaissanceAge.Obstacle.24");

    protected override void OnDialogueStarted()
    {
        SetVariable("IsObstacleUntouched", Obstacle is { IsClearEventInProgress: false });
        Guidance.KeepCameraAtFinish();
    }

    public void ShowObstacle() => Guidance.PanTo(Obstacle?.Owner, CameraView.Building);

    public void HighlightObstacle()
    {
        Guidance.TopUpForClearing(Obstacle);
        Guidance.TapEntity(Obstacle, CameraView.Building, FinishDialogue);
    }
}

/// <summary>Nothing starts this dialogue.</summary>
public sealed class Dialogue_RenaissanceAge_OnDiscoveredTomeOfShipyard : Dialogue;

public sealed class Dialogue_RenaissanceAge_BuiltShipyard : ShipyardDialogue;
