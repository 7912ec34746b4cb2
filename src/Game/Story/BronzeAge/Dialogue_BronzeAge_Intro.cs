namespace Pobbles.Game;

/// <summary>The arrival in the Bronze Age, which brings the era's first creatures and its first tome.</summary>
public sealed class Dialogue_BronzeAge_Intro : Dialogue
{
    const string MESSAGE_TOME_RECEIVED = "OnTomeOfLibraryReceived";

    protected override void OnDialogueStarted() => FlimboManager.Instance!.SpawnStartingFlimbos(3);

    public void AwardTomeOfLibraryToPlayer() =>
        Guidance.GiveTome(
            "BronzeAge.Tome.Library",
            "Tome awarded",
            "Cleo Pobble has given you a gift!\n\nYou have received a Tome of Library!",
            "Yay!",
            () => Send(MESSAGE_TOME_RECEIVED)
        );

    public void PromptUserToViewQuests() => Guidance.PressButton("UIElement.QuestsMenuButton", FinishDialogue);
}
