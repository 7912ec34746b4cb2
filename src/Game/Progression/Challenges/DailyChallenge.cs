namespace Pobbles.Game;

/// <summary>Each refill draws one challenge of each term. Special ones start only with high priority.</summary>
public enum DailyChallengeDuration
{
    Invalid,
    Special,
    ShortTerm,
    MidTerm,
    LongTerm,
}

public enum DailyChallengeRewardType
{
    Invalid,
    Wisdom,
    PobbleExp,
}

public readonly record struct DailyChallengeRewardData(DailyChallengeRewardType m_RewardType, int m_RewardAmount);

/// <summary>An entry of the challenge pool. A player's progress is kept in a <see cref="SingleDailyChallengeData"/>.</summary>
public abstract class DailyChallenge : Component
{
    protected const string INFO_TITLE = "Daily Challenge Info";

    [Authored]
    string m_DailyChallengeID = "",
        m_ChallengeName = "",
        m_ChallengeDescription = "",
        m_ChallengeSprite = "Icons/star";

    [Authored]
    Era m_EraRestriction = Era.None;

    [Authored]
    DailyChallengeDuration m_Duration;

    [Authored]
    List<DailyChallengeRewardData> m_Rewards = [];

    [Authored]
    bool m_HighPriority,
        m_CompletionIsCompulsory,
        m_ApplyRewardOnceOnly,
        m_CanProgressInOtherPlayersIsland;

    public string ID => m_DailyChallengeID;
    public string ChallengeName => m_ChallengeName;
    public string Description => m_ChallengeDescription;
    public string Sprite => m_ChallengeSprite;
    public Era EraRestriction => m_EraRestriction;
    public DailyChallengeDuration Duration => m_Duration;
    public bool IsHighPriority => m_HighPriority;
    public bool CanProgressHere => m_CanProgressInOtherPlayersIsland || ServerSaveDataManager.IsInLocalPlayerInstance;

    protected bool IsRewardedOnceOnly => m_ApplyRewardOnceOnly;
    protected string InfoText => $"Daily Challenge: {m_ChallengeName}\n\nHint: {m_ChallengeDescription}";
    protected static GameEventManager Events => GameEventManager.LocalPlayerInstance!;
    protected static ScolaUser? Child =>
        ScolaServerManager.GetCurrentUser() is { userType: ScolaUserType.child } user ? user : null;

    public int RewardOf(DailyChallengeRewardType a_Type) =>
        m_Rewards.Where(a_Reward => a_Reward.m_RewardType == a_Type).Sum(a_Reward => Math.Max(0, a_Reward.m_RewardAmount));

    public virtual bool CanStartChallenge() =>
        ServerSaveDataManager.IsInLocalPlayerInstance
        && (m_EraRestriction == Era.None || m_EraRestriction == SceneEraHelper.CurrentEra);

    public abstract bool AreRequirementsComplete(byte[]? a_Progress);

    /// <summary>Advances the challenge, and pays if that completes it. Returns true if the record changed.</summary>
    public virtual bool OnGameEventOccurred(string a_EventID, SingleDailyChallengeData a_Record)
    {
        bool hasChanged = a_Record.IsRunning && AreRequirementsComplete(a_Record.m_ByteData) && a_Record.Complete();
        if (!a_Record.ChallengeCompleted || a_Record.RewardClaimed)
            return hasChanged;
        // Marked first and even if nothing is paid: paying records further events, and an unclaimed record keeps opening the popup.
        a_Record.MarkRewardClaimed();
        ApplyRewards();
        return true;
    }

    public virtual void OnItemClicked()
    {
        UIPopup_GenericPopup popup = UIPopup_GenericPopup.Instance!;
        popup.OpenPopup(INFO_TITLE, InfoText);
        if (ServerSaveDataManager.IsInLocalPlayerInstance && !m_CompletionIsCompulsory)
            popup.AddButton("Skip this Daily Challenge", ConfirmSkip, ButtonColor.Red);
        popup.AddButton("Okay");
    }

    /// <summary>Creatures exist only on the island, so a challenge that can be completed elsewhere must pay wisdom.</summary>
    protected virtual void ApplyRewards()
    {
        if (RewardOf(DailyChallengeRewardType.Wisdom) is > 0 and int wisdom)
            CurrencyManager.LocalPlayerInstance!.AddCurrency(Constants.CURRENCY_TYPE_WISDOM, wisdom, a_AllowOvercap: true);
        if (RewardOf(DailyChallengeRewardType.PobbleExp) is > 0 and int experience && FlimboManager.Instance is { } roster)
        {
            roster.GrantExpToAllFlimbos(experience);
            roster.SaveData();
        }
    }

    void ConfirmSkip() =>
        UIPopup_GenericPopup.Instance!.Show2ButtonPopup(
            "Confirm Skip Daily Challenge",
            $"Daily Challenge: {m_ChallengeName}\nAre you sure you want to skip this Daily Challenge?",
            "No thanks!",
            "Confirm",
            null,
            () => DailyChallengeManager.LocalPlayerInstance!.AbortDailyChallenge(ID)
        );
}
