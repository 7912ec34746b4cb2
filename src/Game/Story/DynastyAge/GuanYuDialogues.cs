/*
 * Covers Guan Yu's part in the Dynasty Age: his arrival, his quiz, the Great Wall and the age
 * choice. Base classes supply the common sequences, and the start hooks here add the camera, the
 * spawn or the choice of block.
 */
namespace Pobbles.Game;

/// <summary>The arrival in the Dynasty Age, at which Guan Yu joins the island.</summary>
public sealed class Dialogue_DynastyAge_Intro() : ArrivalDialogue("DynastyAge.Tome.BarracksSky", 60)
{
    public const string GUAN_YU_ID = "DynastyAge.Flimbo.GuanYu";

    protected override string GiftText =>
        "Great General Guan Yu\nhas given you a gift!\n\nYou have received a\nTome of Central Camp!";

    protected override void OnDialogueStarted()
    {
        base.OnDialogueStarted();
        Guidance.KeepCameraAtFinish();
        // Guarded by the id, since an aborted arrival plays again in a later scene.
        FlimboManager.Instance!.SpawnIfMissing(GUAN_YU_ID);
    }

    public void PointToBreezy() =>
        Guidance.TapEntity(FlimboManager.Instance!.GetFlimboByName("Breezy"), CameraView.Character, FinishDialogue);
}

/// <summary>Guan Yu's quiz for the Tome of Great Wall.</summary>
public sealed class Dialogue_DynastyAge_GuanYuQuiz() : QuizDialogue("GeneralGuanYu", "GuanYu")
{
    protected override void OnDialogueStarted()
    {
        base.OnDialogueStarted();
        Guidance.PanTo(Scenes.Find<GameEntity_GuanYu>()?.Owner, CameraView.Character);
    }

    public override void FinishDialogueSuccessfully()
    {
        // Recorded before the award sequence begins, so it does not depend on how that ends.
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_COMPLETED_GUAN_YU_QUIZ, true);
        AwardTome(
            "DynastyAge.Tome.GreatWall",
            EProgressionPoint.DynastyAge_Quiz,
            "Tome of Great Wall!",
            "General Guan Yu has given you the Tome of Great Wall!"
        );
    }
}

public sealed class Dialogue_DynastyAge_DecypherTomeOfGreatWall : Dialogue
{
    const string MESSAGE_UNTRAINED = "Level1/2";
    const string MESSAGE_TRAINED = "Level3";

    protected override void OnDialogueStarted()
    {
        GameEntity_Flimbo? general = FlimboManager.Instance!.GetFlimboByName("Guan Yu");
        // Replaces the start block in the next frame. Level 2 sends "Level3" and level 1 sends
        // "Level1/2"; a missing general compares as false and counts as untrained.
        Send(general?.FlimboUpgradable.CurrentLevel >= 2 ? MESSAGE_TRAINED : MESSAGE_UNTRAINED);
    }
}

public sealed class Dialogue_DynastyAge_BuiltGreatWall : Dialogue
{
    protected override void OnDialogueStarted() => Guidance.KeepCameraAtFinish();
}

public sealed class Dialogue_DynastyAge_TransitionToNextAge()
    : AgeChoiceDialogue(EProgressionPoint.DynastyAge_TransitionToNextAge)
{
    protected override string WonderTypeID => "Building.DynastyAge.GreatWall";
}
