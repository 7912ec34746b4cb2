namespace Pobbles.Game;

/// <summary>
/// Turns top places on the Glimra points board into boosts, and keeps each boost's creature on the island while it lasts.
/// On a visited island it shows the friend's boosts.
/// </summary>
public sealed class GlimraRewardsManager : BehaviourSingleton<GlimraRewardsManager>
{
    /// <summary>What a boost multiplies its timers by.</summary>
    public const float BOOSTED_TIME_FACTOR = .7f;
    public const int MONTH = 1;
    public const int YEAR = 12;

    const int FIRST_RANK_WITHOUT_REWARD = 4;
    const int SECONDS_PER_DAY = 86400;
    const int MONTHLY_BOOST_DAYS = 7;
    const int YEARLY_BOOST_DAYS = 30;
    const float STATUS_INTERVAL_SECONDS = 60;

    readonly Dictionary<Furry, SceneObject> m_Furries = [];
    SceneObject m_EnergyBoostIcon;
    GlimraRewardsData? m_GlimrasData;
    ServerSaveDataManager? m_SSDM;
    float m_SecondsToStatusUpdate;

    /// <summary>The creatures still to come for the reward that is being claimed.</summary>
    int m_FurriesToSpawn;

    public static bool energyFurryExists => IsOnIsland(Furry.Ravad);
    public static bool explorationFurryExists => IsOnIsland(Furry.Vedazo);
    public static bool harvestFurryExists => IsOnIsland(Furry.Zuzavi);

    public GlimraRewardsType currentRewardsToClaim => m_GlimrasData?.nextUnclaimedReward ?? GlimraRewardsType.none;

    public static bool IsOnIsland(Furry a_Furry) => Instance is { } boosts && boosts.m_Furries.ContainsKey(a_Furry);

    /// <summary>Seconds since 1970 by the server's clock.</summary>
    public static int getUTCNowSeconds() => ToStamp(ServerManager.GetEstimatedServerTimeNow());

    /// <summary>Zero or negative once the boost is over.</summary>
    public long SecondsLeft(Furry a_Furry) => (long)(m_GlimrasData?.Expiries[(int)a_Furry] ?? 0) - getUTCNowSeconds();

    protected override void OnFirstFrame()
    {
        if (InvasionManager.IsDoingInvasion)
            return;
        m_SSDM = ServerSaveDataManager.CurrentPlayerInstance;
        m_SSDM?.FireOnDataLoadedOrNow(Load);
    }

    protected override void OnFrame()
    {
        m_SecondsToStatusUpdate -= Clock.Delta;
        if (m_GlimrasData != null && m_SecondsToStatusUpdate <= 0)
            UpdateStatus();
    }

    void Load()
    {
        if (!this.IsAlive())
            return;
        m_GlimrasData = m_SSDM!.GlimraRewardsData;
        UpdateStatus();
        if (!ServerSaveDataManager.IsInLocalPlayerInstance)
            return;
        checkAndRewardGlimrasTop(FIRST_RANK_WITHOUT_REWARD, MONTH);
        checkAndRewardGlimrasTop(FIRST_RANK_WITHOUT_REWARD, YEAR);
    }

    void UpdateStatus()
    {
        // Never longer than the interval, because frame time stands still while the computer sleeps.
        m_SecondsToStatusUpdate = STATUS_INTERVAL_SECONDS;
        foreach (Furry furry in Enum.GetValues<Furry>())
        {
            long left = SecondsLeft(furry);
            if (left <= 0)
            {
                Dismiss(furry);
                continue;
            }
            m_SecondsToStatusUpdate = Math.Min(m_SecondsToStatusUpdate, left);
            if (!m_Furries.ContainsKey(furry))
                m_Furries[furry] = UIPopup_SelectFurries.spawnFurry(furry);
        }
        m_EnergyBoostIcon.SetActive(energyFurryExists);
    }

    void Dismiss(Furry a_Furry)
    {
        if (m_Furries.Remove(a_Furry, out SceneObject? creature))
            creature.Destroy();
    }

    /// <summary>Awards a reward if the child's rank in a finished period of that many months is below <paramref name="a_Top"/>.</summary>
    public void checkAndRewardGlimrasTop(int a_Top, int a_Months, Action? a_Done = null)
    {
        if (ScolaServerManager.GetCurrentUser() is not { } user || !int.TryParse(user.profile?.gradeID, out int grade))
            return;
        ScolaServerManager.GetFinishedGlimraLeaderboard(grade, a_Months, OnReply, a_Error => Log.Warning(a_Error));

        void OnReply(ReplyObject? a_Reply)
        {
            if (!this.IsAlive())
                return;
            LeaderboardReply? board = LeaderboardReply.From(a_Reply);
            ScolaLeaderboardData? own = board?.Entries.Find(a_Entry => a_Entry.userId == user.id);
            // Some servers answer with the running period, in which the date of the row changes with every new point.
            bool isFinished = board?.End < ServerManager.GetEstimatedServerTimeNow();
            if (isFinished && own?.ranking < a_Top)
                Award(a_Months, ToStamp(own.date));
            a_Done?.Invoke();
        }
    }

    public void doClaimRewards()
    {
        UIPopup_SelectFurries popup = UIPopup_SelectFurries.Instance!;
        if (currentRewardsToClaim == GlimraRewardsType.yearly)
        {
            m_FurriesToSpawn = Enum.GetValues<Furry>().Length;
            popup.OpenClaimKQCredits(() => popup.OpenUnlockAll(onFurryUnlocked));
        }
        else if (currentRewardsToClaim != GlimraRewardsType.none)
        {
            m_FurriesToSpawn = 1;
            popup.OpenUnlockOne(onFurryUnlocked);
        }
    }

    /// <summary>A running boost is extended from its end. The reward counts as claimed with its last creature.</summary>
    void onFurryUnlocked(Furry a_Furry, SceneObject a_Creature)
    {
        int days = currentRewardsToClaim == GlimraRewardsType.yearly ? YEARLY_BOOST_DAYS : MONTHLY_BOOST_DAYS;
        long start = Math.Max(m_GlimrasData!.Expiries[(int)a_Furry], getUTCNowSeconds());
        m_GlimrasData.Expiries[(int)a_Furry] = int.CreateSaturating(start + days * SECONDS_PER_DAY);
        Dismiss(a_Furry);
        m_Furries[a_Furry] = a_Creature;
        if (--m_FurriesToSpawn > 0)
            return;
        m_GlimrasData.claimNextUnclaimedReward();
        m_SSDM!.SaveTogether(SaveData);
    }

    public void awardGlimraRewardsCheat(int a_Months) => Award(a_Months, getUTCNowSeconds());

    public void clearAllGlimraRewardsCheat()
    {
        m_GlimrasData!.clearAllRewards();
        SaveData();
    }

    void Award(int a_Months, int a_PeriodStamp)
    {
        if (!m_GlimrasData!.awardGlimraReward((GlimraRewardsType)(int)Math.Sqrt(a_Months), a_PeriodStamp))
            return;
        SaveData();
        // The server paid the year's credits when it was asked for the board, after the HUD had read the balance.
        if (a_Months == YEAR)
            UIPopup_KQCreditsShop.Instance!.refreshKQCredits();
    }

    void SaveData()
    {
        m_SSDM!.GlimraRewardsData = m_GlimrasData!;
        m_SecondsToStatusUpdate = 0;
    }

    static int ToStamp(DateTime a_Time) => int.CreateSaturating(Math.Round((a_Time - DateTime.UnixEpoch).TotalSeconds));
}
