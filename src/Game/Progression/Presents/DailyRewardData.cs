namespace Pobbles.Game;

public enum EDailyRewardType
{
    Invalid,
    Currency,
    Flimbo,
    Special,
}

/// <summary>A daily login reward: an amount of a currency, a creature of a given type, or the visit of the Dudevo.</summary>
public readonly record struct DailyRewardData(EDailyRewardType m_DailyRewardType, string m_DailyRewardId, int m_Quantity)
{
    public string Icon =>
        m_DailyRewardType switch
        {
            EDailyRewardType.Special => "Badges/Dudevo",
            EDailyRewardType.Currency => CurrencyTypeDataManager.GetCurrencyIcon(CurrencyID),
            _ => "Icons/gift",
        };

    string CurrencyID =>
        m_DailyRewardId == Constants.CURRENCY_TYPE_CURRENT_AGE ? SceneEraHelper.CurrentEra.Currency() : m_DailyRewardId;
}

/// <summary>The login rewards, one for each day of a streak.</summary>
public sealed class DailyRewardDatabase : BehaviourSingleton<DailyRewardDatabase>
{
    [Authored]
    List<DailyRewardData> m_DailyRewards = [];

    /// <summary>Takes the place of the Dudevo once they have come, because they stay for good.</summary>
    [Authored]
    DailyRewardData m_InsteadOfSpecial;

    public int RewardCount => m_DailyRewards.Count;

    /// <summary>A day outside the table gets the nearest reward.</summary>
    public DailyRewardData GetReward(int a_Day)
    {
        if (a_Day < 0 || a_Day >= RewardCount)
            Log.Error($"Daily reward level [{a_Day}] exceeds the maximum reward [{RewardCount}]!");
        DailyRewardData reward = m_DailyRewards[Math.Clamp(a_Day, 0, RewardCount - 1)];
        bool isUsedUp = reward.m_DailyRewardType == EDailyRewardType.Special && DailyRewardGameEventHelper.HaveDudevoCome;
        return isUsedUp ? m_InsteadOfSpecial : reward;
    }
}
