/*
 * Listens to the local player's game events from its first frame until it is destroyed, and
 * answers the tracked one by spawning and saving a creature while there is room.
 */
namespace Pobbles.Game;

/// <summary>Gives the player a creature whenever a game event happens, until the island has enough of its type.</summary>
public sealed class FlimboRewardHelper : Component
{
    [Authored]
    string m_TrackedGameEventID = "",
        m_FlimboTypeID = "";

    [Authored]
    int m_MaxItemCount = 1;

    protected override void OnFirstFrame()
    {
        if (ServerSaveDataManager.IsInLocalPlayerInstance && m_FlimboTypeID != "")
            GameEventManager.LocalPlayerInstance?.m_OnAnyGameEventOccured += OnGameEvent;
    }

    protected override void OnDestroyed() => GameEventManager.LocalPlayerInstance?.m_OnAnyGameEventOccured -= OnGameEvent;

    void OnGameEvent(string a_EventID)
    {
        if (a_EventID != m_TrackedGameEventID)
            return;
        FlimboManager roster = FlimboManager.Instance!;
        // Saved creatures must be on the island before the count, or an early event would overlook
        // them.
        roster.SpawnFlimbosFromSerialisedData();
        if (roster.GetFlimboCountForID(m_FlimboTypeID, true) >= m_MaxItemCount)
            return;
        roster.SpawnFlimbo(m_FlimboTypeID, "", true);
        roster.SaveData();
    }
}
