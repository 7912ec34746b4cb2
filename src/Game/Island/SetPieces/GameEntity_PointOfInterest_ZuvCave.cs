/*
 * Marks the cave with a bubble and answers taps for as long as the local player, outside an
 * invasion, has not recorded the event of unlocking the professor. Start, taps, game events and
 * the end of the dialogue all lead to CheckForDisplayBubbleIcons, which works out the bubble
 * afresh from the current state and can therefore be called repeatedly.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>The cave in which Professor Zuv snores until the rubble before it is cleared. A tap plays a dialogue about it.</summary>
public sealed class GameEntity_PointOfInterest_ZuvCave : GameEntity_PointOfInterest
{
    const float BUBBLE_HEIGHT = 4;

    [Authored]
    bool m_DisableIconBubbleAfterDialogueHasBeenViewed = true;

    GameEventManager? m_GameEventManager;

    /// <summary>Not saved, so the bubble is back in the next scene.</summary>
    bool m_HasViewedDialogue;

    static bool IsUndiscovered =>
        ServerSaveDataManager.IsInLocalPlayerInstance
        && !InvasionManager.IsDoingInvasion
        && !GameEventManager.LocalPlayerInstance!.IsEventRecorded(Constants.EVENT_STR_UNLOCKED_PROFESSOR_ZUV);

    protected override void OnFirstFrame()
    {
        RegisterOnClickCallback(OnClicked);
        m_GameEventManager = GameEventManager.LocalPlayerInstance!;
        // Listening to every event lets the bubble vanish as soon as the unlocking is recorded.
        m_GameEventManager.m_OnAnyGameEventOccured += OnGameEvent;
        CheckForDisplayBubbleIcons();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_GameEventManager?.m_OnAnyGameEventOccured -= OnGameEvent;
    }

    public void CheckForDisplayBubbleIcons()
    {
        // An existing bubble is kept, so repeated calls do not spawn a second one.
        if (!IsUndiscovered || (m_HasViewedDialogue && m_DisableIconBubbleAfterDialogueHasBeenViewed))
            AlertBubble = null;
        else
            AlertBubble ??= this.SpawnStoryBubble(Vector3.UnitY * BUBBLE_HEIGHT);
    }

    void OnGameEvent(string a_EventID) => CheckForDisplayBubbleIcons();

    void OnClicked(Component? a_Source)
    {
        if (!IsUndiscovered)
            return;
        // Set before the check, so that the bubble is already gone while the dialogue plays.
        m_HasViewedDialogue = true;
        CheckForDisplayBubbleIcons();
        DialogueManager.Instance!.PlayDialogue_StoneAge_PreDiscoverProfessorZuvDialogue(CheckForDisplayBubbleIcons);
    }
}
