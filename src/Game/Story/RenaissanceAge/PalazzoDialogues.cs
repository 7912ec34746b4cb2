namespace Pobbles.Game;

/// <summary>The artists' quiz. A tap on an artist starts it without a progression point, so it completes that point itself.</summary>
public sealed class Dialogue_RenaissanceAge_Quiz() : QuizDialogue("GreatArtists", "GreatArtists")
{
    public const string TOME_ID = "RenaissanceAge.Tome.Conservatory";

    public override void FinishDialogueSuccessfully() =>
        AwardTome(
            TOME_ID,
            EProgressionPoint.RenaissanceAge_Quiz,
            "Tome of Palazzo dei Conservatori!",
            "Leonardo has given you the Tome of Palazzo dei Conservatori!"
        );
}

public sealed class Dialogue_RenaissanceAge_DecipherTomePolazzo : Dialogue;

public sealed class Dialogue_RenaissanceAge_BuiltPolazzo : Dialogue
{
    protected override void OnDialogueStarted() => Guidance.KeepCameraAtFinish();
}

public sealed class Dialogue_RenaissanceAge_TransitionToNextAge()
    : AgeChoiceDialogue(EProgressionPoint.RenaissanceAge_TransitionToNextAge)
{
    protected override string WonderTypeID => "Building.RenaissanceAge.Conservatory";
}
