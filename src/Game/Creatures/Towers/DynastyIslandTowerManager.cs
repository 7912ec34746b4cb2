/*
 * Builds the towers and generals from the owner's event log once the save has loaded, and pairs
 * them up afterwards. On the local player's island a routine regularly sends idle generals to
 * exposed towers; a general's arrival is saved as a bit, and CaptureTower then removes him and has
 * the tower record its capture. Generals themselves are not saved: their number follows from the
 * counts of those trained and the towers captured. StartCapturingTower is the one place that links
 * a general and a tower, and TowerState depends on that link.
 */
using System.Collections;
using System.Numerics;
using static Pobbles.Game.GameEntity_DynastyIslandTower;

namespace Pobbles.Game;

/// <summary>Owns the Dynasty island's towers and the army generals who capture them. Each capture uses up one general.</summary>
public sealed class DynastyIslandTowerManager : BehaviourSingleton<DynastyIslandTowerManager>
{
    public const int TOWER_COUNT = 15;
    const float BARRACKS_SPAWN_DISTANCE = 5;

    readonly List<GameEntity_DynastyIslandTower> m_Towers = [];
    readonly List<GameEntity_FlimboDynastyGeneral> m_SpawnedGenerals = [];

    /// <summary>In seconds.</summary>
    [Authored]
    float m_CaptureCheckInterval = 5;

    /// <summary>In the order of their ids.</summary>
    public IReadOnlyList<GameEntity_DynastyIslandTower> Towers => m_Towers;

    /// <summary>The generals without a tower, less the exposed towers. Negative if towers wait for a general.</summary>
    public int SpareGenerals =>
        m_SpawnedGenerals.Count(a_General => a_General.TargetTower == null) - GetAllAvailableTowersForCapture().Count;

    static GameEventManager Events => GameEventManager.CurrentPlayerInstance!;

    /// <summary>
    /// Waits for the save, because the towers' states and the number of generals are read from the
    /// event log.
    /// </summary>
    protected override void OnFirstFrame() => ServerSaveDataManager.CurrentPlayerInstance!.FireOnDataLoadedOrNow(Populate);

    public GameEntity_FlimboDynastyGeneral[] GetSpawnedArmyGenerals() => [.. m_SpawnedGenerals];

    /// <summary>
    /// A new snapshot at each call, in the order of ids. Dequeuing from it does not change any
    /// tower; a tower drops out of later calls once it has a capturer.
    /// </summary>
    public Queue<GameEntity_DynastyIslandTower> GetAllAvailableTowersForCapture() =>
        new(m_Towers.Where(a_Tower => a_Tower.State == TowerState.Exposed));

    /// <summary>Where a general stands to capture the tower.</summary>
    public Vector3 GetPathingLocationForTower(GameEntity_DynastyIslandTower a_Tower) =>
        Ground.Current!.Mark($"TowerGate{a_Tower.TowerID}").Position;

    /// <summary>
    /// The limit looks at the recorded count and not at m_SpawnedGenerals, which shrinks with each
    /// capture; otherwise captures would make room for more generals than there are towers.
    /// </summary>
    public void SpawnNewArmyGeneralFlimboFromBarracks(DynastyBarracksArmyGeneralSpawner a_Barracks)
    {
        if (ValueOf(Constants.EVENT_STR_DYNASTY_GENERALS_SPAWN_COUNT) >= TOWER_COUNT)
            return;
        Log.Info("Spawning a new Army General flimbo from barracks");
        Vector3? beside = Navigation.Nearest(a_Barracks.Owner.Position, BARRACKS_SPAWN_DISTANCE, WalkAreas.Walkable);
        SpawnArmyGeneral(beside ?? FlimboManager.Instance!.GetRandomSpawnPosition());
        Events.RecordGameEvent(Constants.EVENT_STR_DYNASTY_GENERALS_SPAWN_COUNT, true);
    }

    /// <summary>
    /// Sets both sides of the link. The general no longer counts as idle, and the tower goes from
    /// Exposed to BeingCaptured, so neither is paired again.
    /// </summary>
    public void StartCapturingTower(GameEntity_FlimboDynastyGeneral a_General, GameEntity_DynastyIslandTower a_Tower)
    {
        a_General.TargetTower = a_Tower;
        a_General.SetHintTargetID($"DynastyAge.General.{a_Tower.TowerID}");
        a_Tower.StartBeingCaptured(a_General);
    }

    /// <summary>Saves that a general waits at the tower, so that he stands there again after a restart.</summary>
    public void TowerReadyForConfirmCapture(GameEntity_DynastyIslandTower a_Tower)
    {
        // The OR keeps the bits of other towers: with tower 1 saved as 1, tower 3 adds 4 and gives
        // 5.
        int reached = ValueOf(Constants.EVENT_STR_DYNASTY_TOWER_STATE_BITFIELD) | BitOf(a_Tower);
        Events.SetGameEventValue(Constants.EVENT_STR_DYNASTY_TOWER_STATE_BITFIELD, reached);
    }

    public void CaptureTower(GameEntity_DynastyIslandTower a_Tower)
    {
        // The general is taken into a local here, since the tower forgets its capturer when it is
        // captured.
        if (!ServerSaveDataManager.IsInLocalPlayerInstance || a_Tower.Capturer is not { } general)
            return;
        Log.Info($"Tower {a_Tower.TowerID} was captured!");
        // Leaves the list before he is destroyed, so that the routine and SpareGenerals do not
        // meet a destroyed general.
        m_SpawnedGenerals.Remove(general);
        general.Owner.Destroy();
        // Comes before the count is read below, so that the count includes this capture.
        a_Tower.CaptureTower();
        AudioManager.Instance?.PlaySound(AudioClip.Find("Tower_Captured"));
        // The last capture has a story gate of its own, and an earlier one may have started another gate.
        DialogueManager dialogues = DialogueManager.Instance!;
        if (ValueOf(Constants.EVENT_STR_DYNASTY_NUM_TOWERS_CAPTURED) < TOWER_COUNT && !dialogues.IsAnyDialogueActive)
            dialogues.PlayDialogue_DynastyAge_TowerCaptured(null);
    }

    static int ValueOf(string a_EventID) => Events.IsEventRecorded(a_EventID, out int value) ? value : 0;

    /// <summary>
    /// Ids start at 1, so tower 1 has bit 0 (value 1) and tower 15 has bit 14 (value 16384).
    /// </summary>
    static int BitOf(GameEntity_DynastyIslandTower a_Tower) => 1 << (a_Tower.TowerID - 1);

    void Populate()
    {
        foreach (SceneObject mark in Ground.Current!.Marks("Tower"))
        {
            SceneObject made = Templates.Make(nameof(GameEntity_DynastyIslandTower), Owner);
            made.Position = mark.Position;
            m_Towers.Add(made.Get<GameEntity_DynastyIslandTower>()!);
            // The id is the mark's place in the list, from 1. Saved events and bits use it, so
            // reordering the marks would give a tower another one's progress.
            m_Towers[^1].Init(m_Towers.Count);
        }
        // During an invasion the towers stand, but no generals are spawned or sent.
        if (InvasionManager.IsDoingInvasion)
            return;
        SpawnStartingGenerals();
        if (ServerSaveDataManager.IsInLocalPlayerInstance)
            StartRoutine(SendIdleGenerals());
    }

    void SpawnStartingGenerals()
    {
        int trained = Math.Clamp(ValueOf(Constants.EVENT_STR_DYNASTY_GENERALS_SPAWN_COUNT), 0, TOWER_COUNT);
        int captured = m_Towers.Count(a_Tower => a_Tower.State == TowerState.Captured);
        // Each captured tower has used up one general: with 5 trained and 2 captured, i runs from
        // 2 to 4 and 3 are spawned. If captures are not fewer than the trained, none is.
        for (int i = captured; i < trained; i++)
            SpawnArmyGeneral(FlimboManager.Instance!.GetRandomSpawnPosition());
    }

    void SpawnArmyGeneral(Vector3 a_Position)
    {
        SceneObject made = Templates.Make(nameof(GameEntity_FlimboDynastyGeneral));
        GameEntity_FlimboDynastyGeneral general = made.Get<GameEntity_FlimboDynastyGeneral>()!;
        general.NavMeshAgent.Warp(a_Position);
        m_SpawnedGenerals.Add(general);

        // The link to a tower is not saved, so after a restart a tower with a waiting general
        // reads as Exposed again; its bit tells that he had arrived. Bits of captured towers stay
        // set but are skipped by the state.
        int reached = ValueOf(Constants.EVENT_STR_DYNASTY_TOWER_STATE_BITFIELD);
        if (GetAllAvailableTowersForCapture().FirstOrDefault(a_Tower => (reached & BitOf(a_Tower)) != 0) is not { } tower)
            return;
        general.NavMeshAgent.Warp(GetPathingLocationForTower(tower));
        // Linking at once takes the tower out of the exposed ones, so the next general spawned
        // gets another tower or stays idle.
        StartCapturingTower(general, tower);
    }

    IEnumerator SendIdleGenerals()
    {
        while (true)
        {
            // Fetched anew in each pass, to include towers exposed since. The wait lies outside
            // the inner loop, so generals may be added or removed between passes without upsetting
            // the enumeration.
            Queue<GameEntity_DynastyIslandTower> exposed = GetAllAvailableTowersForCapture();
            foreach (GameEntity_FlimboDynastyGeneral general in m_SpawnedGenerals)
            {
                if (general.TargetTower == null && exposed.TryDequeue(out GameEntity_DynastyIslandTower? tower))
                    StartCapturingTower(general, tower);
            }
            yield return Wait.Seconds(m_CaptureCheckInterval);
        }
    }
}
