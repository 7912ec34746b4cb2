/*
 * Takes the sphinx story from its quiz through the gift of the Pyramid tome to the finished wonder
 * and the age choice. Flowcharts named after the concrete classes call the public methods, and
 * callbacks answer with messages that start the next block. A passed quiz is recorded before the
 * dialogue finishes, while another result leaves it running.
 */
namespace Pobbles.Game;

/// <summary>The sphinx's quiz. A pass finishes the dialogue, and the sphinx then starts the one with the reward.</summary>
public abstract class SphynxQuizDialogue() : GuideDialogue("Sphynx", "Sphynx")
{
    const string MESSAGE_QUIZ_FAILED = "OnQuizFailed";

    public void OnTriggerSphynxQuiz() => PlayQuiz(OnQuizClosed);

    void OnQuizClosed(QuizResults? a_Results)
    {
        // Null fails the pattern, so a quiz closed without results counts as failed. Unanswered
        // questions fail too: with 5 questions, 4 correct and 0 incorrect, the second test sees 4
        // != 5.
        if (a_Results is not { questionsIncorrect: 0 } || a_Results.questionsCorrect != a_Results.totalQuestions)
        {
            Send(MESSAGE_QUIZ_FAILED);
            return;
        }
        ProgressionPointData points = ServerSaveDataManager.LocalPlayerInstance!.ProgressionPointData;
        // Must come before FinishDialogue, which runs the starter's callback at once, so that the
        // callback already sees the pass.
        points.SetProgressionPointAsCompleted(EProgressionPoint.BronzeAge_OnCompletedSphynxQuiz);
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_COMPLETED_SPHYNX_QUIZ, true);
        FinishDialogue();
    }
}

public sealed class Dialogue_BronzeAge_OnDiscoveredSphynx : SphynxQuizDialogue;

/// <summary>Plays only for a save in which the sphinx counts as discovered although its quiz has not been passed.</summary>
public sealed class Dialogue_BronzeAge_OnCompletedSphynxQuiz : SphynxQuizDialogue;

public sealed class Dialogue_BronzeAge_OnReceivedTomeOfPyramid : Dialogue
{
    const string MESSAGE_TOME_AWARDED = "OnTomeAwarded";

    public void TriggerTomeReward() =>
        Guidance.GiveTome(
            "BronzeAge.Tome.Pyramid",
            "New Tome",
            "The Sphinx has given you a Tome of Pyramid!",
            "Woohoo!",
            ApplyTomeReward
        );

    void ApplyTomeReward() => Guidance.SendGuideToSleep(Scenes.Find<GameEntity_Sphynx>(true)!, () => Send(MESSAGE_TOME_AWARDED));
}

public sealed class Dialogue_BronzeAge_PostQuizPrePyramidDialogue() : TomeDialogue("BronzeAge.Tome.Pyramid");

public sealed class Dialogue_BronzeAge_OnDecipheredTomeOfPyramid : DecipheredTomeDialogue;

/// <summary>Celebrates the Pyramid, and has the child wake the sphinx to see it.</summary>
public sealed class Dialogue_BronzeAge_OnConstructionCompleted_Pyramid : WonderDialogue
{
    const string MESSAGE_SPHYNX_AWAKE = "SphynxAwake";
    const string MESSAGE_SPHYNX_ASLEEP = "SphynxReturnsToSleep";

    /// <summary>
    /// Searched anew at each use, and the scene must contain a sphinx.
    /// </summary>
    static GameEntity_Sphynx Sphynx => Scenes.Find<GameEntity_Sphynx>(true)!;

    public void PromptUserToTapOnSphynx() => Guidance.WakeGuide(Sphynx, () => Send(MESSAGE_SPHYNX_AWAKE));

    /// <summary>
    /// The message goes out from the innermost callback, so the flowchart's next block waits for
    /// both the sleep and the camera's return.
    /// </summary>
    public void SendSphynxToSleep() =>
        Guidance.SendGuideToSleep(Sphynx, () => Guidance.ReturnCamera(() => Send(MESSAGE_SPHYNX_ASLEEP)));
}

public sealed class Dialogue_BronzeAge_TransitionToNextAge() : AgeChoiceDialogue(EProgressionPoint.BronzeAge_TransitionToNextAge)
{
    protected override string WonderTypeID => "Building.BronzeAge.Pyramid";
}
