namespace Pobbles.Game;

/// <summary>The quiz and the move to the next era, which a tap on the story character of a later era starts.</summary>
public static class EraFinale
{
    /// <summary>Starts the step that is due; null if none is, or if another player's island is shown.</summary>
    public static Action? DueStep(Era a_Era) =>
        a_Era switch
        {
            _ when !ServerSaveDataManager.IsInLocalPlayerInstance || a_Era != SceneEraHelper.CurrentEra => null,
            Era.DynastyAge => DueInDynastyAge(),
            Era.RenaissanceAge => DueInRenaissance(),
            _ => null,
        };

    static Action? DueInDynastyAge()
    {
        ProgressionPointManager gates = ProgressionPointManager.Instance!;
        if (IsBetween(EProgressionPoint.DynastyAge_AllTowersCaptured, EProgressionPoint.DynastyAge_Quiz))
            return () => gates.StartProgressionPointIfPossible(EProgressionPoint.DynastyAge_Quiz);
        if (IsBetween(EProgressionPoint.DynastyAge_BuiltGreatWall, EProgressionPoint.DynastyAge_TransitionToNextAge))
            return () => gates.StartProgressionPointIfPossible(EProgressionPoint.DynastyAge_TransitionToNextAge);
        return null;
    }

    static Action? DueInRenaissance()
    {
        if (IsBetween(EProgressionPoint.RenaissanceAge_BuiltAllMasterpieces, EProgressionPoint.RenaissanceAge_Quiz))
            return () => DialogueManager.Instance!.PlayDialogue_RenaissanceAge_Quiz(null);
        if (IsBetween(EProgressionPoint.RenaissanceAge_BuiltPolazzo, EProgressionPoint.RenaissanceAge_TransitionToNextAge))
            return () => DialogueManager.Instance!.PlayDialogue_Renaissance_TransitionToNextAgeChoice(null);
        return null;
    }

    static bool IsBetween(EProgressionPoint a_Completed, EProgressionPoint a_Pending)
    {
        ProgressionPointManager gates = ProgressionPointManager.Instance!;
        return gates.IsProgressionPointCompleted(a_Completed) && !gates.IsProgressionPointCompleted(a_Pending);
    }
}
