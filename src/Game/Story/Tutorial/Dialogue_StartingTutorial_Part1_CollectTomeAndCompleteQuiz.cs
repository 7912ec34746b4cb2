namespace Pobbles.Game;

/// <summary>The child picks up the first tome and trains the first creature with a quiz.</summary>
public sealed class Dialogue_StartingTutorial_Part1_CollectTomeAndCompleteQuiz : Dialogue
{
    const string MESSAGE_COLLECTED_TOME = "StartingTutorial_Part1_OnPlayerCollectedTome";
    const string MESSAGE_SKIP_SELECT_GRADE = "StartingTutorial_Part1_SkipSelectGrade";
    const string MESSAGE_SKIP_PRE_TOME = "StartingTutorial_Part1_SkipPreTomeDialogue";

    GameEntity_CollectibleTome? m_SpawnedTome;

    protected override void OnDialogueStarted()
    {
        AnalyticsManager.TutorialStart();
        Guidance.KeepCameraAtFinish();
        FlimboManager.Instance!.SpawnStartingFlimbos(2);
        m_SpawnedTome = CollectibleManager.Instance!.CreateTomeInstance(
            StartingTutorial.StrawHutTomeID,
            Ground.Current!.Mark("FirstTome").Position,
            true
        );
    }

    /// <summary>Only the lines before the tome can be skipped.</summary>
    public override void skip() => Send(MESSAGE_SKIP_PRE_TOME);

    public void HighlightTomeOfStrawHut() =>
        Guidance.TapEntity(m_SpawnedTome, CameraView.Character, OnTomeCollected, OnTomeCollected);

    /// <summary>The grade is asked for in the last section instead.</summary>
    public void CheckB2BUser()
    {
        Log.Info(
            $"Skip grade selection all together, grade assumed to be {ScolaServerManager.GetCurrentUser()?.profile?.gradeID}"
        );
        Send(MESSAGE_SKIP_SELECT_GRADE);
    }

    public void PromptUserToSelectFlimbo() => Guidance.TrainCreature(StartingTutorial.FirstCreature, "Tutorial1", FinishDialogue);

    void OnTomeCollected()
    {
        // The next section needs the tome, even if it could not be tapped.
        m_SpawnedTome?.CollectReward();
        Send(MESSAGE_COLLECTED_TOME);
    }
}
