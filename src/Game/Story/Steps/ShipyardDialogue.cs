namespace Pobbles.Game;

/// <summary>A finished shipyard: the child is led to send the boat out.</summary>
public abstract class ShipyardDialogue : Dialogue
{
    public void PromptUserToTapOnExplorationVehicle() => Guidance.SendOnVoyage(FinishDialogue);
}
