namespace Pobbles.Game;

public enum EDailyRewardType
{
    Invalid,
    Currency,
    Flimbo,
    Special,
}

/// <summary>A daily login reward: an amount of a currency, a creature of a given type, or a special reward.</summary>
public sealed record DailyRewardData(EDailyRewardType m_DailyRewardType, string m_DailyRewardId, int m_Quantity);
