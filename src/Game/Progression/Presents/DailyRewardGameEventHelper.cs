/*
 * Turns the recorded fifth-day event into visible Dudevo. ApplyDay5Award writes the event for the
 * local player; the component listens to the current player's event manager and lets RavadFinder
 * activate and scatter the creatures. When the event is already in the log at the first frame,
 * they appear at once unless an invasion is on.
 */
namespace Pobbles.Game;

/// <summary>Brings the Dudevo to an island whose owner has claimed the fifth day's present.</summary>
public sealed class DailyRewardGameEventHelper : Component
{
    public const string RAVAD_REWARD_STR = Constants.EVENT_STR_DAILY_REWARD_DAY_5;

    GameEventManager? m_Events;

    public static bool HaveDudevoCome => GameEventManager.CurrentPlayerInstance?.IsEventRecorded(RAVAD_REWARD_STR) == true;

    public static void ApplyDay5Award() => GameEventManager.LocalPlayerInstance?.RecordGameEvent(RAVAD_REWARD_STR, true);

    protected override void OnFirstFrame()
    {
        // Kept in a field so that OnDestroyed unsubscribes from this same manager, even if
        // CurrentPlayerInstance is another by then.
        m_Events = GameEventManager.CurrentPlayerInstance;
        m_Events?.m_OnAnyGameEventOccured += OnGameEvent;
        if (HaveDudevoCome && !InvasionManager.IsDoingInvasion)
            RavadFinder.Instance!.EnableDudevo();
    }

    protected override void OnDestroyed() => m_Events?.m_OnAnyGameEventOccured -= OnGameEvent;

    void OnGameEvent(string a_ID)
    {
        if (a_ID == RAVAD_REWARD_STR)
            RavadFinder.Instance!.EnableDudevo();
    }
}

/// <summary>Holds the island's Dudevo, which are inactive until they have been earned.</summary>
public sealed class RavadFinder : BehaviourSingleton<RavadFinder>
{
    AIManager_Ravad[] m_Dudevo;

    public void EnableDudevo()
    {
        foreach (AIManager_Ravad dudevo in m_Dudevo)
        {
            dudevo.Owner.SetActive(true);
            dudevo.NavMeshAgent.Warp(FlimboManager.Instance!.GetRandomSpawnPosition());
            // Comes after the warp, so that the sparkles mark the creature's new place.
            Particles.Once("SparkleCone", dudevo.Owner.Position);
        }
    }
}
