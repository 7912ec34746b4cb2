namespace Pobbles.Game;

/// <summary>The result of one game. Each game derives its own record.</summary>
public class MiniGameData
{
    public int m_Score;

    /// <summary>Play time in seconds.</summary>
    public float m_TimeElapsed;
    public int m_CurrencyReward;

    /// <summary>Whether the game counts towards the badge for consecutive wins.</summary>
    public bool m_SatisfiedWinCondition;
}

/// <summary>A row of a game's reward table. Negative points disable the row.</summary>
public readonly record struct PerformanceReward(int m_PointsRequired, int m_Reward_Currency);
