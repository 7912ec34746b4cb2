namespace Pobbles.Game;

public enum EDailyRewardType
{
    Invalid,
    Currency,
    Flimbo,
    Special,
}

/// <summary>What a child gets for coming back: so much of a currency, a creature of that kind, or a surprise.</summary>
public sealed record DailyRewardData(EDailyRewardType m_DailyRewardType, string m_DailyRewardId, int m_Quantity);
