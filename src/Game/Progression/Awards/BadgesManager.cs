namespace Pobbles.Game;

/// <summary>
/// A player's badges. Other systems report progress, and each level whose requirement is met is awarded in turn.
/// </summary>
public sealed class BadgesManager : PlayerManager<BadgesManager>
{
    public const string BADGE_ID_EARN_BADGES = "Badge.EarnBadges",
        BADGE_ID_QUIZ_COMPLETE = "Badge.QuizMastery",
        BADGE_ID_HELP_FRIENDS = "Badge.HelpFriends",
        BADGE_ID_WIN_CONSECUTIVE_MINIGAMES = "Badge.WinConsecutiveMiniGames",
        BADGE_ID_RECEIVE_LIKES = "Badge.FriendsLikeYourVirtualWorld",
        BADGE_ID_CONSECUTIVE_DAILY_LOGIN = "Badge.LoginConsecutiveDays";

    BadgeData? m_BadgeData;

    /// <summary>Raised with the badge id and the new level, once for each level earned.</summary>
    public event Action<string, int>? m_OnAnyBadgeEarned;

    public IReadOnlyDictionary<string, SingleBadgeData> BadgesData => m_BadgeData?.m_BadgeDataDict ?? [];
    public bool AnyBadgeContainsActiveAlert => BadgesData.Values.Any(a_Badge => a_Badge.m_AlertUser);

    public int GetLevelForBadge(string a_BadgeID) => BadgesData.GetValueOrDefault(a_BadgeID)?.m_LevelAchieved ?? 0;

    public int GetProgressForBadge(string a_BadgeID) => BadgesData.GetValueOrDefault(a_BadgeID)?.m_CurrentProgress ?? 0;

    public int GetTotalNumberOfBadgeLevelsEarned(params ReadOnlySpan<string> a_ExclusionList)
    {
        int levels = 0;
        foreach (SingleBadgeData badge in BadgesData.Values)
        {
            if (!a_ExclusionList.Contains(badge.m_BadgeID))
                levels += badge.m_LevelAchieved;
        }

        return levels;
    }

    protected override void DoLoadData() => m_BadgeData = m_SSDM!.BadgesData;

    public void SaveData() => m_SSDM!.BadgesData = m_BadgeData!;

    /// <summary>Returns false if the badge does not exist or the progress is less than 1.</summary>
    public bool AddProgressForBadge(string a_BadgeID, int a_Progress)
    {
        Log.Info($"[{Owner.Name}] Adding progress [{a_Progress}] for badge ID [{a_BadgeID}]");
        if (a_Progress < 1 || Find(a_BadgeID) is not var (badge, design))
            return false;
        if (BadgesData.ContainsKey(a_BadgeID))
            badge.m_CurrentProgress += a_Progress;
        else
            badge.m_CurrentProgress = a_Progress + design.m_DefaultProgressValue;
        AwardLevelsAndSave(badge, design);
        return true;
    }

    /// <summary>
    /// Returns false if the badge does not exist, the value is negative, or <paramref name="a_OnlyIfHigher"/> is set and the
    /// value is not higher than the current progress.
    /// </summary>
    public bool SetProgressForBadge(string a_BadgeID, int a_Value, bool a_OnlyIfHigher = false)
    {
        Log.Info($"[{Owner.Name}] Setting progress [{a_Value}] for badge ID [{a_BadgeID}]");
        if (a_Value < 0 || Find(a_BadgeID) is not var (badge, design))
            return false;
        if (a_OnlyIfHigher && BadgesData.ContainsKey(a_BadgeID) && badge.m_CurrentProgress >= a_Value)
            return false;
        badge.m_CurrentProgress = a_Value;
        AwardLevelsAndSave(badge, design);
        return true;
    }

    (SingleBadgeData Badge, DBData_Badge Design)? Find(string a_BadgeID) =>
        m_BadgeData != null && BadgesDatabase.Instance?.GetData(a_BadgeID) is { } design
            ? (BadgesData.GetValueOrDefault(a_BadgeID) ?? new(a_BadgeID), design)
            : null;

    void AwardLevelsAndSave(SingleBadgeData a_Badge, DBData_Badge a_Design)
    {
        m_BadgeData!.m_BadgeDataDict[a_Badge.m_BadgeID] = a_Badge;
        while (
            a_Design.GetLevelData(a_Badge.m_LevelAchieved + 1) is { } next && a_Badge.m_CurrentProgress >= next.m_ProgressRequired
        )
        {
            a_Badge.m_LevelAchieved = next.m_Level;
            a_Badge.m_AlertUser = true;
            Log.Info(
                $"[{Owner.Name}] Badge with ID:Level [{a_Badge.m_BadgeID}:{next.m_Level}] has been earned! Informing subscribers..."
            );
            m_OnAnyBadgeEarned.Raise(a_Badge.m_BadgeID, next.m_Level);
        }
        SaveData();
    }
}
