using System.Collections;

namespace Pobbles.Game;

/// <summary>The island's side of invasions: unlocking them, friends' towers, the announcement, and going to and from battles.</summary>
public sealed partial class InvasionManager : BehaviourSingleton<InvasionManager>
{
    const string TOWER_PREFIX = "Tower";
    const int VOYAGES_TO_UNLOCK = 2;

    /// <summary>Invasions that start this soon after the unlock are skipped, so that there is time to build towers.</summary>
    static readonly TimeSpan s_GracePeriod = TimeSpan.FromHours(12);

    GameEntity_FriendTowerLocation[] m_FriendTowerLocations;
    Routine? m_Announcement;

    public static event Action? Event_InvasionModeUnlocked;

    /// <summary>The save identifies a spot by its index in this list.</summary>
    public IReadOnlyList<GameEntity_FriendTowerLocation> FriendTowerLocations => m_FriendTowerLocations;

    static ServerSaveDataManager LocalSave => ServerSaveDataManager.LocalPlayerInstance!;
    static bool IsAtHome => ServerSaveDataManager.IsInLocalPlayerInstance;
    static Era LatestEra => PlayerProgressManager.LocalPlayerInstance?.GetLatestAge() ?? Era.None;

    /// <summary>Monsters come only to the player's latest era.</summary>
    public static bool IsLatestEraShown => LatestEra != Era.None && LatestEra == SceneEraHelper.CurrentEra;

    protected override void OnFirstFrame()
    {
        IEnumerable<SceneObject> marks = Ground.Current!.Marks("FriendTower");
        foreach ((GameEntity_FriendTowerLocation spot, SceneObject mark) in m_FriendTowerLocations.Zip(marks))
            spot.Owner.Position = mark.Position;
        LoadFriendTowers();
        SetFriendTowerLocationVisibility(IsDoingInvasion || IsInvasionUnlocked());
        if (IsDoingInvasion)
        {
            BeginBattle();
            return;
        }
        if (!IsAtHome || !IsLatestEraShown)
            return;
        CheckForAbandonedInvasions();
        if (IsInvasionUnlocked())
            WatchCreatures();
        // The game may have been closed between the voyage's reward and the unlock.
        TryUnlockInvasion();
    }

    public static bool CanUnlockInvasion()
    {
        if (!IsAtHome || !IsLatestEraShown || IsInvasionUnlocked())
            return false;
        string voyageEvent = $"{Constants.EVENT_STR_ANY_EXPLORE_EVENT_COMPLETED}.{LatestEra}";
        GameEventManager.LocalPlayerInstance!.IsEventRecorded(voyageEvent, out int voyages);
        return voyages >= VOYAGES_TO_UNLOCK;
    }

    /// <summary>Unlocks invasions if enough voyages have been made.</summary>
    public static void TryUnlockInvasion()
    {
        if (CanUnlockInvasion())
            UnlockInvasionForCurrentAge();
    }

    public static void UnlockInvasionForCurrentAge()
    {
        if (!IsAtHome || IsInvasionUnlocked())
            return;
        Log.Info("Unlocking invasion mode!");
        GameEventManager.LocalPlayerInstance!.RecordGameEvent($"EventID.InvasionUnlocked.{LatestEra}", true);
        Event_InvasionModeUnlocked.Raise();
        foreach (ScheduledInvasionData invasion in InvasionScheduler.GetAllUpcomingInvasions() ?? [])
        {
            if (invasion.startDate < InvasionScheduler.Now + s_GracePeriod)
                SkipInvasion(invasion.code, true);
        }
    }

    /// <summary>Shows the friend-tower spots, and unlocks the towers of the island's creatures and of those who come later.</summary>
    public void FinishedUnlockingInvasionMode()
    {
        SetFriendTowerLocationVisibility(true);
        WatchCreatures();
    }

    void WatchCreatures()
    {
        FlimboManager roster = FlimboManager.Instance!;
        roster.Event_OnFlimboSpawned -= OnFlimboSpawned;
        roster.Event_OnFlimboSpawned += OnFlimboSpawned;
        foreach (GameEntity_Flimbo creature in roster.ActiveFlimbosNew)
            OnFlimboSpawned(creature);
    }

    static void OnFlimboSpawned(GameEntity_Flimbo a_Creature)
    {
        FlimboUpgradable state = a_Creature.FlimboUpgradable;
        if (IsInvasionUnlocked() && state.FlimboTypeID.Contains("Vodorav"))
            UnlockTower(state.FlimboName);
    }

    public static void UnlockTower(string a_CreatureName)
    {
        string towerID = TOWER_PREFIX + a_CreatureName;
        if (!IsAtHome || a_CreatureName == "" || IsTowerUnlocked(towerID))
            return;
        Log.Info($"Unlocking flimbo tower: {towerID}");
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(TowerUnlockEvent(towerID), true);
    }

    /// <summary>"TowerZippy" gives "Zippy".</summary>
    public static string CreatureOf(string a_TowerID) => a_TowerID.Replace(TOWER_PREFIX, "");

    /// <summary>The building type of a tower in the scene's era.</summary>
    public static string GenerateBuildingIDFromTowerID(string a_TowerID) => $"Building.{SceneEraHelper.CurrentEra}.{a_TowerID}";

    public void SetFriendTowerLocationVisibility(bool a_Visible)
    {
        foreach (GameEntity_FriendTowerLocation spot in m_FriendTowerLocations)
            spot.Owner.SetActive(a_Visible);
    }

    /// <summary>Places the tower and saves it. The friend cannot lend another until the list of recent friends is reset.</summary>
    public void BuildFriendTower(string a_TowerID, string a_FriendID, GameEntity_FriendTowerLocation a_Spot)
    {
        if (!IsAtHome)
            return;
        int index = Array.IndexOf(m_FriendTowerLocations, a_Spot);
        if (index < 0)
        {
            Log.Error("InvasionManager:BuildTower() : Cannot find the index of the chosen tower");
            return;
        }
        a_Spot.BuildFriendTower(a_TowerID, a_FriendID);
        ChangeRecord(a_Record => a_Record.AddFriendTower(index, a_TowerID, a_FriendID));
        Particles.Once("SmokeRingPuffs", a_Spot.Owner.Position);
        AudioManager.Instance?.PlayUISound(ESFX.GameEvent_BuildingComplete);
    }

    void LoadFriendTowers()
    {
        if (PlayerProgressManager.CurrentPlayerInstance?.GetLatestAge() != SceneEraHelper.CurrentEra)
            return;
        foreach (FriendTowerData tower in ServerSaveDataManager.CurrentPlayerInstance!.InvasionData.FriendTowers)
        {
            if (m_FriendTowerLocations.ElementAtOrDefault(tower.index) is { } spot)
                spot.BuildFriendTower(tower.towerID, tower.friendID);
            else
                Log.Error("InvasionManager:LoadFromSerializedData() : Tower index is out of range! Skipping tower...");
        }
    }

    static void ChangeRecord(Action<InvasionData> a_Change)
    {
        InvasionData record = LocalSave.InvasionData;
        a_Change(record);
        LocalSave.InvasionData = record;
    }

    /// <summary>From now on, announces each running invasion once, as soon as the player is doing nothing else.</summary>
    public void CheckForActiveInvasion()
    {
        if (IsAtHome && IsLatestEraShown)
            m_Announcement ??= StartRoutine(AnnounceInvasions());
    }

    static IEnumerator AnnounceInvasions()
    {
        while (IsAtHome)
        {
            while (FindUnannouncedInvasion() != null && !Interruption.IsWelcome())
                yield return null;
            if (FindUnannouncedInvasion() is { } invasion)
            {
                invasion.hasViewedForStart = true;
                UIPopup_InvasionInfo.Instance!.Open();
            }
            yield return Wait.Seconds(1);
        }
    }

    static ScheduledInvasionData? FindUnannouncedInvasion()
    {
        ScheduledInvasionData? next = InvasionScheduler.GetNextInvasion();
        bool isDue = next is { hasViewedForStart: false } && InvasionScheduler.IsInvasionActive(next);
        return isDue && IsInvasionUnlocked() ? next : null;
    }

    /// <summary>True while the announcement is open or about to open.</summary>
    public static bool IsAnnouncing => UIPopup_InvasionInfo.Instance is { Active: true } || FindUnannouncedInvasion() != null;
}
