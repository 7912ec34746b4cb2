namespace Pobbles.Game;

/// <summary>The camera follows the first creature that sets out on a voyage.</summary>
public sealed class Dialogue_StoneAge_StartFirstExploreEvent : Dialogue
{
    const float FOLLOW_SECONDS = 5;

    protected override void OnDialogueStarted()
    {
        ExplorationManager.Instance!.GetExploringFlimboUniqueID(SceneEraHelper.CurrentEra, out string id);
        if (FlimboManager.Instance!.GetFlimbo(id) is { } traveller)
            Guidance.PanTo(traveller.Owner, CameraView.Boat, () => Guidance.After(FOLLOW_SECONDS, FinishDialogue));
        else
            FinishDialogue();
    }
}
