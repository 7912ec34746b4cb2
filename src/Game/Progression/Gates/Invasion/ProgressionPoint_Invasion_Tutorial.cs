namespace Pobbles.Game;

/// <summary>Starts twice: its first part leaves the scene for the tutorial battle, and its second plays back on the island.</summary>
public sealed class ProgressionPoint_Invasion_Tutorial : ProgressionPoint
{
    static ProgressionPointData SavedPoints => ServerSaveDataManager.LocalPlayerInstance!.ProgressionPointData;

    static EProgressionPoint UnlockPointOfEra =>
        SceneEraHelper.CurrentEra switch
        {
            Era.StoneAge => EProgressionPoint.StoneAge_InvasionUnlocked,
            Era.BronzeAge => EProgressionPoint.BronzeAge_InvasionUnlocked,
            Era.DynastyAge => EProgressionPoint.DynastyAge_InvasionUnlocked,
            Era.RenaissanceAge => EProgressionPoint.RenaissanceAge_InvasionUnlocked,
            _ => EProgressionPoint.None,
        };

    public override bool CanStartProgressionPoint() => base.CanStartProgressionPoint() && InvasionManager.IsInvasionUnlocked();

    protected override void OnProgressionPointStarted()
    {
        if (SavedPoints.IsProgressionPointCompleted(EProgressionPoint.Invasion_TutorialPart1))
            PlaySecondPart();
        else
            DialogueManager.Instance!.PlayDialogue_Invasion_TutorialPart1(OnBattleLeftOut);
    }

    protected override void OnProgressionPointFinished()
    {
        SavedPoints.SetProgressionPointAsCompleted(UnlockPointOfEra);
        InvasionManager.Instance!.FinishedUnlockingInvasionMode();
    }

    /// <summary>The first part calls back only if it did not reach the battle. Waiting here would keep saving off.</summary>
    void OnBattleLeftOut()
    {
        SavedPoints.SetProgressionPointAsCompleted(EProgressionPoint.Invasion_TutorialPart1);
        PlaySecondPart();
    }

    void PlaySecondPart() => DialogueManager.Instance!.PlayDialogue_Invasion_TutorialPart2(FinishProgressionPoint);
}
