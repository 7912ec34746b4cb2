namespace Pobbles.Game;

/// <summary>
/// A player's daily challenges: at most three, refilled once per day of the player and advanced by game events. A
/// visited player's manager only reads.
/// </summary>
public sealed class DailyChallengeManager : PlayerManager<DailyChallengeManager>
{
    static readonly DailyChallengeDuration[] s_Terms =
    [
        DailyChallengeDuration.ShortTerm,
        DailyChallengeDuration.MidTerm,
        DailyChallengeDuration.LongTerm,
    ];

    GameEventManager? m_EventLog;
    bool m_ChallengeUIUpdatePending;
    bool m_OpensPopup;

    public event Action<string>? m_OnAnyChallengeStartedE;
    public event Action<string>? m_OnAnyChallengeCompletedE;
    public event Action? m_OnDailyChallengesResetE;

    /// <summary>Raised a frame after a change, with true if the popup should open by itself.</summary>
    public event Action<bool>? m_OnRefreshChallengeUIE;

    public DailyChallengeData DailyChallengeData { get; private set; } = new(null, 0);

    /// <summary>The templates are children of the local player's manager.</summary>
    public static IEnumerable<DailyChallenge> Pool => LocalPlayerInstance!.Owner.AllBelow<DailyChallenge>();

    /// <summary>The records that have a template, shortest term first.</summary>
    public List<(DailyChallenge Challenge, SingleDailyChallengeData Record)> ActiveChallenges =>
        [
            .. from challenge in Pool
            let record = GetSingleDailyChallengeData(challenge.ID)
            where record != null
            orderby challenge.Duration
            select (challenge, record),
        ];

    /// <summary>A skipped challenge counts as pending.</summary>
    public bool HasPendingDailyChallenges => DailyChallengeData.Records.Exists(a_Record => !a_Record.ChallengeCompleted);
    public bool HasPendingDailyChallengeNotifications => ActiveChallenges.Exists(a_Active => a_Active.Record.AwaitsNotification);

    bool IsAtHome => m_SSDM == ServerSaveDataManager.LocalPlayerInstance && ServerSaveDataManager.IsInLocalPlayerInstance;

    public SingleDailyChallengeData? GetSingleDailyChallengeData(string a_ID) =>
        DailyChallengeData.GetSingleDailyChallengeData(a_ID);

    public void SaveData() => m_SSDM!.DailyChallengesData = DailyChallengeData;

    protected override void DoLoadData()
    {
        DailyChallengeData = m_SSDM!.DailyChallengesData;
        if (m_SSDM != ServerSaveDataManager.LocalPlayerInstance)
            return;
        Unsubscribe();
        GameManager.Instance?.m_OnLoadedIntoWorldE += OnLoadedIntoWorld;
        m_EventLog = m_SSDM.Manager<GameEventManager>();
        m_EventLog?.m_OnAnyGameEventOccured += OnAnyGameEventOccuredE;
    }

    protected override void OnDestroyed() => Unsubscribe();

    void Unsubscribe()
    {
        GameManager.Instance?.m_OnLoadedIntoWorldE -= OnLoadedIntoWorld;
        m_EventLog?.m_OnAnyGameEventOccured -= OnAnyGameEventOccuredE;
    }

    void OnLoadedIntoWorld()
    {
        // The event drops its subscribers each time.
        GameManager.Instance!.m_OnLoadedIntoWorldE += OnLoadedIntoWorld;
        InitialiseChallenges();
    }

    /// <summary>The daily check. The first challenges wait for the end of the starting tutorial.</summary>
    public void InitialiseChallenges()
    {
        bool isNewDay = DailyChallengeData.LastResetTimeStamp < GameManager.GetDateTimeForStartOfThisDailyChallengeBlock();
        bool refills = isNewDay && IsAtHome && StartingTutorial.IsCompleted;
        if (refills)
            ResetAndSpawnNewDailyChallenges();
        else
            m_OnDailyChallengesResetE.Raise();
        RefreshChallengeUI(refills);
    }

    /// <summary>Replaces completed and skipped challenges. Running ones carry over and keep their term's slot.</summary>
    public void ResetAndSpawnNewDailyChallenges()
    {
        if (!IsAtHome)
            return;
        Log.Info($"[{Owner.Name}] Resetting and spawning new challenges");
        foreach (SingleDailyChallengeData finished in DailyChallengeData.Records.Where(a_Record => !a_Record.IsRunning))
            DailyChallengeData.ClearDailyChallengeData(finished.m_DailyChallengeID);
        foreach (DailyChallenge challenge in Pool.Where(a_Challenge => a_Challenge.IsHighPriority))
            TryStart(challenge);
        foreach (DailyChallengeDuration term in s_Terms)
        {
            if (!ActiveChallenges.Exists(a_Active => a_Active.Challenge.Duration == term))
                Draw(term);
        }
        DailyChallengeData.ResetTimeStamp();
        SaveData();
        m_OnDailyChallengesResetE.Raise();
    }

    /// <summary>Refills at once, as if the new era's island were already shown.</summary>
    public void RefreshDailyChallengesOnAgeTransition(Era a_Era)
    {
        SceneEraHelper.Instance?.SetSceneEraTemporaryOverride(a_Era);
        ResetAndSpawnNewDailyChallenges();
        SceneEraHelper.Instance?.ClearSceneEraTemporaryOverride();
    }

    /// <summary>The skipped challenge keeps its slot until the next refill.</summary>
    public void AbortDailyChallenge(string a_ID)
    {
        if (!IsAtHome || GetSingleDailyChallengeData(a_ID)?.Abort() != true)
            return;
        SaveData();
        RefreshChallengeUI(false);
    }

    public void MarkDailyChallengesAsViewed()
    {
        if (!IsAtHome)
            return;
        foreach (SingleDailyChallengeData record in DailyChallengeData.Records.Where(a_Record => a_Record.AwaitsNotification))
            record.MarkNotificationDisplayed();
        SaveData();
    }

    void Draw(DailyChallengeDuration a_Term)
    {
        List<DailyChallenge> candidates = [.. Pool.Where(a_Challenge => a_Challenge.Duration == a_Term)];
        while (candidates.Count > 0)
        {
            DailyChallenge drawn = Chance.Of(candidates);
            if (TryStart(drawn))
                return;
            candidates.Remove(drawn);
        }
    }

    bool TryStart(DailyChallenge a_Challenge)
    {
        if (
            DailyChallengeData.IsFull
            || !a_Challenge.CanStartChallenge()
            || !DailyChallengeData.StartDailyChallenge(a_Challenge.ID)
        )
        {
            return false;
        }
        Log.Info($"[{Owner.Name}] Challenge with ID [{a_Challenge.ID}] has been started! Informing subscribers...");
        m_OnAnyChallengeStartedE.Raise(a_Challenge.ID);
        return true;
    }

    void OnAnyGameEventOccuredE(string a_EventID)
    {
        if (a_EventID == Constants.EVENT_STR_TUTORIAL_COMPLETED_STARTING_TUTORIAL)
            InitialiseChallenges();
        foreach ((DailyChallenge challenge, SingleDailyChallengeData record) in ActiveChallenges)
        {
            if (record.ChallengeAborted || record.RewardClaimed || !challenge.CanProgressHere)
                continue;
            if (!challenge.OnGameEventOccurred(a_EventID, record))
                continue;
            SaveData();
            RefreshChallengeUI(false);
            if (record.ChallengeCompleted)
                OnEvent_ChallengeCompleted(challenge.ID);
        }
    }

    void OnEvent_ChallengeCompleted(string a_ID)
    {
        Log.Info($"[{Owner.Name}] Challenge with ID [{a_ID}] has been completed! Informing subscribers...");
        m_OnAnyChallengeCompletedE.Raise(a_ID);
        // Uploaded a frame later, because whatever recorded the event may not have stored its own changes yet.
        Delay.Frames(1, () => m_SSDM!.SaveTogether(SaveData), this);
    }

    void RefreshChallengeUI(bool a_OpenPopup)
    {
        if (m_ChallengeUIUpdatePending)
        {
            // Two requests in a frame make one refresh, which must not lose the wish to open.
            m_OpensPopup |= a_OpenPopup;
            return;
        }
        m_ChallengeUIUpdatePending = true;
        m_OpensPopup = a_OpenPopup;
        Delay.Frames(1, RaiseRefresh, this);
    }

    void RaiseRefresh()
    {
        m_ChallengeUIUpdatePending = false;
        m_OnRefreshChallengeUIE.Raise(m_OpensPopup);
    }
}
