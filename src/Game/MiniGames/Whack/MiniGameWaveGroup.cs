using System.Collections;

namespace Pobbles.Game;

/// <summary>One wave. Templates give the fields in the order in which they are declared, those of this class first.</summary>
public class MiniGameWaveData
{
    /// <summary>Seconds before the first spawn and after the last.</summary>
    public float m_PreStartDelay,
        m_PostCompleteDelay;
}

public sealed class MiniGameWaveData_WhackAFlimbo : MiniGameWaveData
{
    public int m_FlimboCount;

    /// <summary>Seconds after each spawn.</summary>
    public float m_RespawnTick = 3;
}

/// <summary>Plays a fixed sequence of waves on a timer. It may be begun again from its own final event.</summary>
public abstract class MiniGameWaveGroup<T_WaveData> : Component
    where T_WaveData : MiniGameWaveData
{
    [Authored]
    protected List<T_WaveData> m_Waves = [];
    Routine? m_ProcessWaveCoroutine;

    public event Action? m_OnWaveGroupStartE,
        m_OnFinalWaveCompleteE;

    /// <summary>Carries the index of the completed wave.</summary>
    public event Action<int>? m_OnAnyWaveCompleteE;

    /// <summary>Multiplies every wait. Beginning or stopping the group resets it to 1.</summary>
    public float DifficultyBasedDurationMultiplier { get; private set; } = 1;
    public int CurrentWaveIndex { get; private set; }
    public bool HasCompleted { get; private set; }

    public void SetDifficulty(int a_Level) => DifficultyBasedDurationMultiplier = Math.Clamp(10f / (a_Level + 10), .5f, 1);

    public void BeginWaveGroup()
    {
        StopWaveGroup();
        m_OnWaveGroupStartE.Raise();
        m_ProcessWaveCoroutine = StartRoutine(ProcessWaves());
    }

    public void StopWaveGroup()
    {
        m_ProcessWaveCoroutine?.Stop();
        CurrentWaveIndex = 0;
        DifficultyBasedDurationMultiplier = 1;
        HasCompleted = false;
    }

    /// <summary>Spawns what the wave holds, and yields the seconds to wait in between.</summary>
    protected abstract IEnumerable<float> Spawn(T_WaveData a_Wave);

    IEnumerator ProcessWaves()
    {
        foreach (T_WaveData wave in m_Waves)
        {
            foreach (float seconds in Spawn(wave).Prepend(wave.m_PreStartDelay).Append(wave.m_PostCompleteDelay))
            {
                if (seconds > 0)
                    yield return Wait.Seconds(seconds * DifficultyBasedDurationMultiplier);
            }
            int completed = CurrentWaveIndex++;
            m_OnAnyWaveCompleteE?.Invoke(completed);
            yield return null;
        }
        HasCompleted = true;
        m_OnFinalWaveCompleteE.Raise();
    }
}

public sealed class MiniGameWaveGroup_WhackAFlimbo : MiniGameWaveGroup<MiniGameWaveData_WhackAFlimbo>
{
    public event Action? m_OnFlimboSpawnE;

    public int TotalFlimbosToSpawn => m_Waves.Sum(a_Wave => a_Wave.m_FlimboCount);

    protected override IEnumerable<float> Spawn(MiniGameWaveData_WhackAFlimbo a_Wave)
    {
        for (int i = 0; i < a_Wave.m_FlimboCount; i++)
        {
            m_OnFlimboSpawnE.Raise();
            yield return a_Wave.m_RespawnTick;
        }
    }
}
