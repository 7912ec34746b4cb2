/*
 * Covers the time before, during and after the professor's quiz. The first dialogue sets the
 * variables for its lines and pans to the cave before it lets them begin. Passing the quiz records
 * an event and adds the tome, and the last dialogue is built on that same tome id.
 */
namespace Pobbles.Game;

/// <summary>Snoring from the cave, before the professor has been found.</summary>
public sealed class Dialogue_StoneAge_PreDiscoverProfessorZuvDialogue : Dialogue
{
    const string MESSAGE_BEGIN = "BeginDialogueFlow";
    const string RUBBLE = "StoneAge.Obstacle.17";

    protected override void OnDialogueStarted()
    {
        GameEntity_Obstacle? rubble = ObstaclesManager.Instance!.GetActiveObstacleEntity(RUBBLE);
        // Both variables are set before the begin message, so the lines can rely on them. Without
        // active rubble they are false and 0.
        SetVariable("IsBeingCleared", rubble is { IsClearEventInProgress: true });
        SetVariable("level", rubble?.DBData.MissingLevel ?? 0);
        // With no cave in the scene there is nothing to pan to, so the dialogue ends at once.
        if (Scenes.Find<GameEntity_PointOfInterest_ZuvCave>() is { } cave)
            Guidance.PanTo(cave.Owner, CameraView.Building, () => Send(MESSAGE_BEGIN));
        else
            FinishDialogue();
    }

    public void OnDialogueFlowComplete() => FinishDialogue();
}

/// <summary>The professor's quiz for the Tome of Stonehenge.</summary>
public sealed class Dialogue_StoneAge_DiscoverProfessorZuv() : QuizDialogue("ProfZuv", "ProfZuv")
{
    protected override void OnDialogueStarted()
    {
        base.OnDialogueStarted();
        AnalyticsManager.StoneAgeDialogue_ProfessorZuv_Access();
        Guidance.PanTo(Scenes.Find<GameEntity_ProfessorZuv>()?.Owner, CameraView.Character);
    }

    public override void FinishDialogueSuccessfully()
    {
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_COMPLETED_PROFESSOR_ZUV_QUIZ, true);
        TomesManager.Instance!.AddNewTome(GameEntity_ProfessorZuv.TOME_ID);
        // Finishing before the message has closed saves the gate together with the reward.
        FinishDialogue();
        // No callback is passed, so nothing here waits for the child to close the message.
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup(
            "Tome of Wisdom!",
            "Professor Zuv has given you the Tome of Stonehenge!",
            "Awesome!"
        );
    }
}

public sealed class Dialogue_StoneAge_PostQuizPreStonehengeDialogue() : TomeDialogue(GameEntity_ProfessorZuv.TOME_ID);
