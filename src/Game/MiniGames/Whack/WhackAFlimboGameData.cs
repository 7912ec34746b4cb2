namespace Pobbles.Game;

public sealed class WhackAFlimboGameData : MiniGameData
{
    /// <summary>In seconds.</summary>
    public float m_BonusTimeAwarded,
        m_TimePenaltyReceived;
    public int m_TotalFlimbosToSpawn,
        m_FlimbosSpawned,
        m_FlimbosWhacked;

    /// <summary>The seconds that count against the time limit.</summary>
    public float NetTimeUsed => m_TimeElapsed + m_TimePenaltyReceived - m_BonusTimeAwarded;
}
