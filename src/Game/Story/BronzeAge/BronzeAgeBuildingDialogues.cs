/*
 * Holds the Bronze Age dialogues about tomes, finished buildings and the first obstacle. Some
 * override the start or finish hook to change the game around the talk, while those without a body
 * take all their behaviour from their base class. The public methods guide the player or the
 * camera, and hand Guidance a callback that finishes the dialogue or sends a message.
 */
namespace Pobbles.Game;

/// <summary>Talk about a tome that has just been deciphered, without the tome popup in the way.</summary>
public abstract class DecipheredTomeDialogue : Dialogue
{
    protected override void OnDialogueStarted() => UIPopup_TomeInfo.Instance!.Close();
}

public sealed class Dialogue_BronzeAge_OnDecipheredTomeOfLibrary : DecipheredTomeDialogue
{
    protected override void OnDialogueFinished() => AwardBronzeCoinsForBuildingCost();

    /// <summary>
    /// Takes the amounts from the library's level 1 upgrade data, so a changed building cost
    /// changes this award too. A cost in several currencies leads to one TopUp call for each.
    /// </summary>
    static void AwardBronzeCoinsForBuildingCost()
    {
        SingleUpgrade firstLevel = BuildingsDatabase.Instance!.GetData("Building.BronzeAge.Library")!.GetUpgradeData(1)!;
        foreach (UpgradeCost cost in firstLevel.UpgradeCosts)
            Guidance.TopUp(cost.m_CurrencyType, cost.m_CurrencyAmount);
    }
}

public sealed class Dialogue_BronzeAge_OnConstructionCompleted_Library : Dialogue;

/// <summary>Shows the way to the mini-games, as something to do while waiting.</summary>
public sealed class Dialogue_BronzeAge_OnStartedClearingFirstObstacle : Dialogue
{
    /// <summary>
    /// FinishDialogue is passed as a callback and not called here, so the dialogue goes on until
    /// Guidance invokes it.
    /// </summary>
    public void PromptPlayerToTapOnHUDMinigamesButton() =>
        Guidance.PressButtons(["UIElement.MainMenuButton", "UIElement.MainMenu.MinigamesButton"], FinishDialogue);
}

public sealed class Dialogue_BronzeAge_OnDiscoveredTomeOfShipyard() : TomeDialogue("BronzeAge.Tome.Shipyard");

public sealed class Dialogue_BronzeAge_OnDecipheredTomeOfShipyard : DecipheredTomeDialogue;

public sealed class Dialogue_BronzeAge_OnConstructionCompleted_Shipyard : ShipyardDialogue;

/// <summary>Cleo moves into the palace.</summary>
public sealed class Dialogue_BronzeAge_OnConstructionCompleted_Palace : Dialogue
{
    public const string CLEO_TYPE_ID = "BronzeAge.Flimbo.Cleopatra";
    const string MESSAGE_PAN_COMPLETED = "BronzeAge_OnConstructionCompleted_Palace_PanCameraToBuildingAndStartDialogueCompleted";

    protected override void OnDialogueStarted() => FlimboManager.Instance!.SpawnIfMissing(CLEO_TYPE_ID);

    /// <summary>
    /// The message is sent from the callback of the pan, so whatever waits for it does not continue
    /// before then.
    /// </summary>
    public void PanCameraToBuilding() => Guidance.PanToBuilding("Building.BronzeAge.Palace", () => Send(MESSAGE_PAN_COMPLETED));
}
