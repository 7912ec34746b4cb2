namespace Pobbles.Game;

/// <summary>A finished shipyard: the child is led to send the boat out, and can then watch it sail away.</summary>
public abstract class ShipyardDialogue : Dialogue
{
    protected override void OnDialogueStarted() => Guidance.KeepCameraAtFinish();

    public void PromptUserToTapOnExplorationVehicle() => Guidance.SendOnVoyage(FinishDialogue);
}
