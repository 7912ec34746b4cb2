/*
 * Keeps one voyage per era as two records under the same name: an entry in ExploreData, which
 * names the explorer, and a wait timer. BeginExploreEvent writes both and plays the departure.
 * When the timer finishes, OnWaitTimerFinished leads through EndExploreEvent to the arrival, after
 * which the explorer waits on the beach for the tap that pays the reward and deletes both records.
 * When a scene loads, InitialiseExplorationData rebuilds the matching situation from the save
 * instead. The save manager has to be set before a voyage is begun or deleted, since both need its
 * timers.
 */
namespace Pobbles.Game;

/// <summary>Owns the voyage of the scene's era: one creature sails away, and returns with a reward when a timer has run out.</summary>
public sealed partial class ExplorationManager : BehaviourSingleton<ExplorationManager>
{
    public const int BOOSTED_DURATION_IN_MINUTES = 42;
    /// <summary>
    /// Followed by the era, as in "Explore.StoneAge". The result names the timer and is also the
    /// key of the saved entry, so changing it would cut existing saves off from their voyages.
    /// </summary>
    const string TIMER_PREFIX = "Explore.";

    /// <summary>Voyages cannot start before this event has been recorded.</summary>
    [Authored]
    string m_SceneExplorationRequiredEventID = "";

    /// <summary>The craft is hidden until this point begins.</summary>
    [Authored]
    EProgressionPoint m_SceneExplorationRequiredProgressionPointID = EProgressionPoint.None;

    Era m_Era;
    /// <summary>
    /// Set once InitialiseExplorationData has run outside an invasion. Until then EndExploreEvent
    /// ignores finished timers.
    /// </summary>
    bool m_IsRestored;

    public ExploreData ExploreData { get; private set; } = new(null, 0);
    public string SceneExplorationRequiredEventID => m_SceneExplorationRequiredEventID;

    /// <summary>
    /// BeginExploreEvent reads this when it sets the timer, so a later change does not alter the
    /// length of a voyage already begun.
    /// </summary>
    public static bool IsBoosted => GlimraRewardsManager.explorationFurryExists;

    public static bool HasCompletedAnyVoyage =>
        GameEventManager.LocalPlayerInstance!.IsEventRecorded(Constants.EVENT_STR_ANY_EXPLORE_EVENT_COMPLETED);

    /// <summary>The save of the player whose island this is.</summary>
    ServerSaveDataManager? Save { get; set; }
    WaitTimeManager? Timers { get; set; }
    string TimerName => TIMER_PREFIX + m_Era;
    SingleExploreData? Voyage => VoyageOf(m_Era);
    /// <summary>
    /// Null without a saved voyage, even if a timer of that name is left over.
    /// </summary>
    WaitTimer? VoyageTimer => Voyage == null ? null : Timers!.GetWaitTimer(TimerName);

    protected override void OnCreated()
    {
        base.OnCreated();
        // Comes first, because the names of the timer and of the saved entry are built from the
        // era.
        m_Era = SceneEraHelper.CurrentEra;
        if (ServerSaveDataManager.CurrentPlayerInstance is { } save)
            SetServerSaveDataManager(save);
        else
            Log.Error("Cannot init Exploration manager. SSDM is null!");
    }

    /// <summary>
    /// The craft must have registered itself by the time this fires, because restoring a voyage
    /// puts the explorer on it.
    /// </summary>
    protected override void OnFirstFrame() =>
        Delay.Frames(2, () => Save.OrNone()?.FireOnDataLoadedOrNow(InitialiseExplorationData), this);

    protected override void OnDestroyed() => Timers?.OnWaitTimerFinishedE -= OnWaitTimerFinished;

    public void SetServerSaveDataManager(ServerSaveDataManager a_Manager)
    {
        // Unsubscribing first keeps a replaced manager from still reporting here, and keeps a
        // repeated call with the same one from handling each timer twice.
        Timers?.OnWaitTimerFinishedE -= OnWaitTimerFinished;
        Save = a_Manager;
        Timers = a_Manager.Manager<WaitTimeManager>();
        Timers?.OnWaitTimerFinishedE += OnWaitTimerFinished;
        ReloadData();
    }

    /// <summary>
    /// Save is read when the data arrives, not when this is called, so a manager set in the
    /// meantime is the one used.
    /// </summary>
    public void ReloadData() => Save.OrNone()?.FireOnDataLoadedOrNow(() => ExploreData = Save!.ExploreData);

    public void SaveData() => Save.OrNone()?.ExploreData = ExploreData;

    /// <summary>Also true, for every era, while the island's craft is leaving or arriving.</summary>
    public bool IsExploreEventInProgress(Era a_Era) => ExploreAnimationCoroutine != null || VoyageOf(a_Era) != null;

    /// <summary>A voyage whose timer is missing counts as over.</summary>
    public bool IsExploreEventReadyForCompletionOrNotInProgress() =>
        Voyage == null || (VoyageTimer is not { HasTimeRemaining: true } && ExploreAnimationCoroutine == null);

    public bool GetExploringFlimboUniqueID(Era a_Era, out string a_UniqueID)
    {
        a_UniqueID = VoyageOf(a_Era)?.m_FlimboUniqueID ?? "";
        return VoyageOf(a_Era) != null;
    }

    public bool FlimboInExploration(string a_UniqueID) => Voyage?.m_FlimboUniqueID == a_UniqueID;

    /// <summary>Returns false, with zeros, unless the scene's voyage has time left.</summary>
    public bool GetExploreEventProgressData(out float a_Progress, out TimeSpan a_TimeRemaining) =>
        WaitTimer.GetProgress(VoyageTimer, out a_Progress, out a_TimeRemaining);

    /// <summary>
    /// Stays true after the point has been completed. With no point set, the craft is visible from
    /// the start.
    /// </summary>
    public bool IsExplorationVehicleVisible()
    {
        EProgressionPoint point = m_SceneExplorationRequiredProgressionPointID;
        if (point == EProgressionPoint.None)
            return true;
        ProgressionPointManager gates = ProgressionPointManager.Instance!;
        return gates.IsProgressionPointCompleted(point) || gates.GetActiveProgressionPointType() == point;
    }

    public bool IsExplorationUnlocked() =>
        IsExplorationVehicleVisible()
        && (
            m_SceneExplorationRequiredEventID == ""
            || GameEventManager.LocalPlayerInstance!.IsEventRecorded(m_SceneExplorationRequiredEventID)
        );

    /// <summary>Returns whether the voyage has begun.</summary>
    public bool BeginExploreEvent(GameEntity_Flimbo? a_Flimbo)
    {
        if (!a_Flimbo.IsAlive() || SceneExplorationVehicle == null)
        {
            Log.Error(
                $"[{Owner.Name}] Cannot begin explore event because either the exploring flimbo or the exploration vehicle is null!"
            );
            return false;
        }
        // Only reported. DeleteVoyage below removes the old timer and entry, and the new voyage
        // starts all the same.
        if (Timers!.GetWaitTimer(TimerName) != null)
            Log.Error($"BeginExploreEvent : {TimerName} already exists!!!!!!");
        Log.Info($"[{Owner.Name}] Beginning explore event");
        DeleteVoyage();

        int minutes = IsBoosted ? BOOSTED_DURATION_IN_MINUTES : Constants.EXPLORE_DURATION_IN_MINUTES;
        // The length is given in seconds: a boosted voyage of 42 minutes is 2520.
        Timers.AddNewWaitTimer(TimerName, WaitTimer.EndAfter(minutes * 60), false);
        ExploreData.m_ExploreDataDict[TimerName] = new(TimerName, a_Flimbo.FlimboUpgradable.EntityUniqueID);
        SaveData();
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_ANY_EXPLORE_EVENT_STARTED, false);
        AnalyticsManager.GameAction_Explore();
        // Played after both records are written, so leaving during the departure keeps the voyage,
        // and the next load finds the explorer at sea.
        PlayBeginExplorationSequence(a_Flimbo, null);
        return true;
    }

    /// <summary>
    /// Moves the timer into the past and saves it, but does not end the voyage itself. The arrival
    /// still goes through OnWaitTimerFinished.
    /// </summary>
    public void FinishExploreNow()
    {
        if (VoyageTimer is not { } timer)
            return;
        timer.StartTime = DateTime.MinValue;
        timer.EndTime = DateTime.MinValue;
        Timers!.SaveWaitTimers();
    }

    /// <summary>
    /// Acts only on the timer of this scene's era. The check on IsExplorerWaiting prevents a second
    /// arrival while the explorer already stands on the beach.
    /// </summary>
    public void EndExploreEvent(string a_TimerName)
    {
        Log.Info($"ending explore event with timer name [{a_TimerName}]");
        // A timer that ends while the scene is starting is dealt with by the restoring.
        if (a_TimerName != TimerName || !m_IsRestored || IsExplorerWaiting)
            return;
        // If the explorer is missing, FindExplorer has deleted the voyage and no arrival is
        // played.
        if (FindExplorer() is { } explorer)
            PlayEndExplorationSequence(explorer, false, ShowFlimboReturnedAlert);
    }

    SingleExploreData? VoyageOf(Era a_Era) => ExploreData.m_ExploreDataDict.GetValueOrDefault(TIMER_PREFIX + a_Era);

    void OnWaitTimerFinished(WaitTimer a_Timer)
    {
        // During an invasion the voyage is left in the save, to be restored by a later load
        // without one. The prefix lets timers of other eras through, and EndExploreEvent sorts
        // those out.
        if (!InvasionManager.IsDoingInvasion && a_Timer.Name.StartsWith(TIMER_PREFIX, StringComparison.Ordinal))
            EndExploreEvent(a_Timer.Name);
    }

    void InitialiseExplorationData()
    {
        // The data may arrive after this object has been destroyed.
        if (!this.IsAlive() || InvasionManager.IsDoingInvasion)
            return;
        m_IsRestored = true;
        if (Voyage == null)
        {
            // There is no entry to delete here, but this clears a timer that was left without one.
            DeleteVoyage();
            return;
        }
        // An explorer that has only not been spawned yet must not be taken for missing.
        FlimboManager.Instance!.SpawnFlimbosFromSerialisedData();
        // A voyage that ran out while the player was away skips the arrival, and its explorer is
        // put straight on the beach.
        if (VoyageTimer is { HasTimeRemaining: true })
            SetupExploringFlimbo();
        else
            ShowFlimboReturnedAlert();
        // Comes after the craft has been placed or hidden, because the marker depends on whether
        // the craft is active and near.
        UpdateExplorationVehiclePointOfInterestMarker();
    }

    void SetupExploringFlimbo()
    {
        if (FindExplorer() is not { } explorer)
            return;
        SceneObject craft = SceneExplorationVehicle!.Owner;
        // The rider is seated after the craft has been moved out to sea, and as its child it is
        // hidden along with it.
        craft.Position = m_ExplorationNodes[0].GetRandomWaterDestinationPosition();
        OnSceneCraft(explorer).SeatRider();
        craft.SetActive(false);
    }

    /// <summary>Null without a voyage. Deletes a voyage whose explorer is missing, so that a new one can start.</summary>
    GameEntity_Flimbo? FindExplorer()
    {
        if (Voyage?.m_FlimboUniqueID is not { } id)
            return null;
        if (FlimboManager.Instance!.GetFlimbo(id) is { } explorer)
            return explorer;
        Log.Error(
            $"[{Owner.Name}] Couldn't find flimbo with ID [{id}] specified in the active explore event, so something went wrong. "
                + "Delete event to prevent player being blocked from starting a new event"
        );
        // Clears the timer as well as the entry. The craft is then docked again, since it may have
        // been away with the missing explorer.
        DeleteVoyage();
        SceneExplorationVehicle?.Dock(m_ExplorationNodes[0]);
        SceneExplorationVehicle?.UpdateVisibleState();
        return null;
    }

    /// <summary>
    /// Can be called with nothing to delete. Timer and entry are checked separately, so one left
    /// without the other is still removed, and the save is written only if an entry was there.
    /// </summary>
    void DeleteVoyage()
    {
        IsExplorerWaiting = false;
        if (Timers!.GetWaitTimer(TimerName) != null)
            Timers.RemoveWaitTimer(TimerName, false);
        if (ExploreData.m_ExploreDataDict.Remove(TimerName))
            SaveData();
    }
}
