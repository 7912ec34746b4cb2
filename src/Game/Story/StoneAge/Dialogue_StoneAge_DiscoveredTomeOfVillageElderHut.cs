using System.Numerics;

namespace Pobbles.Game;

/// <summary>Braver comes back on the raft and stays.</summary>
public sealed class Dialogue_StoneAge_DiscoveredTomeOfVillageElderHut : Dialogue
{
    const string MESSAGE_ARRIVED = "OnFlimboArrived";
    const string MESSAGE_SELECTED = "OnFinishedSelectingFlimbo";

    GameEntity_Flimbo Braver { get; set; } = null!;

    /// <summary>He is saved already if the game was closed during this dialogue.</summary>
    static GameEntity_Flimbo? SavedBraver => FlimboManager.Instance!.GetFlimbo("StoneAge.Flimbo.Vodorav:3");

    /// <summary>Nobody may see him on the island before he arrives.</summary>
    protected override void OnDialogueStarted()
    {
        // The island may have only just loaded.
        FlimboManager.Instance!.SpawnFlimbosFromSerialisedData();
        if (SavedBraver is not { } braver)
            return;
        braver.Owner.SetActive(false);
        Guidance.AtFinish(() => braver.Owner.SetActive(true));
    }

    /// <summary>Only the arrival of the boat can be skipped.</summary>
    public override void skip() => ExplorationManager.Instance!.SkipArrival();

    public void ShowFlimboArrivingOnRaftSequence()
    {
        Braver = SavedBraver ?? FlimboManager.Instance!.SpawnNewFlimbo(Era.StoneAge)!;
        Braver.Owner.SetActive(true);
        Guidance.DimButtons();
        Guidance.PanTo(Ground.Current!.Mark("Landing1"), CameraView.Boat);
        ExplorationManager.Instance!.PlayEndExplorationSequence(Braver, true, () => Send(MESSAGE_ARRIVED));
        Guidance.AtFinish(() =>
        {
            Braver.AIManager.Enabled = true;
            Braver.ResumeAI();
        });
    }

    public void PromptPlayerToSelectFlimbo()
    {
        Braver.OverrideAlertBubble(Braver.SpawnStoryBubble(Vector3.UnitY * 2));
        // Keeps the tap from opening his popup.
        Braver.m_OnClick_OverrideE += () => { };
        Guidance.TapEntity(Braver, CameraView.Character, Welcome, Welcome);
    }

    void Welcome()
    {
        Braver.ClearOnClickOverrideE();
        Braver.OverrideAlertBubble(null);
        Guidance.Announce(
            "Exploration",
            "Your Pobble has returned and is now a permanent inhabitant of your island!",
            "Okay",
            () => Send(MESSAGE_SELECTED)
        );
    }
}
