namespace Pobbles.Game;

public sealed class Dialogue_RenaissanceAge_Intro() : ArrivalDialogue("RenaissanceAge.Tome.InventorsWorkshop", 30);

public sealed class Dialogue_RenaissanceAge_DecipherTomeWorkshop : Dialogue;

/// <summary>The great artist moves in.</summary>
public sealed class Dialogue_RenaissanceAge_BuiltWorkshop : Dialogue
{
    protected override void OnDialogueStarted() => FlimboManager.Instance!.SpawnIfMissing(Constants.GREAT_ARTIST_ID);
}

/// <summary>Greets the artist whom a level-up brings. It starts during that level-up, so it waits for its end.</summary>
public abstract class NewArtistDialogue : Dialogue
{
    const string MESSAGE_ARTIST_ARRIVED = "ArtistArrived";

    protected override void OnDialogueStarted()
    {
        clearSkipBtn();
        Guidance.When(() => GameEntity_GreatArtistDummy.GreatArtist is not { FlimboUpgradable.IsLevellingUp: true }, Greet);
    }

    void Greet()
    {
        // The level-up has turned the input on.
        Guidance.BlockInput();
        registerSkipBtn();
        Send(MESSAGE_ARTIST_ARRIVED);
    }
}

public sealed class Dialogue_RenaissanceAge_GreatArtistLvl2 : NewArtistDialogue;

public sealed class Dialogue_RenaissanceAge_GreatArtistLvl3 : NewArtistDialogue;

/// <summary>Points at one obstacle. Clearing is never locked in this era, so the child may have dealt with it already.</summary>
public sealed class Dialogue_RenaissanceAge_ObstacleClearing : Dialogue
{
    static GameEntity_Obstacle? Obstacle => ObstaclesManager.Instance!.GetActiveObstacleEntity("RenaissanceAge.Obstacle.24");

    protected override void OnDialogueStarted() =>
        SetVariable("IsObstacleUntouched", Obstacle is { IsClearEventInProgress: false });

    public void HighlightObstacle() => Guidance.TapEntity(Obstacle, CameraView.Building, FinishDialogue);
}

/// <summary>Nothing starts this dialogue.</summary>
public sealed class Dialogue_RenaissanceAge_OnDiscoveredTomeOfShipyard : Dialogue;

public sealed class Dialogue_RenaissanceAge_BuiltShipyard : ShipyardDialogue;
