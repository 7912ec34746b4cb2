/*
 * Runs one timed round of whack-a-creature and keeps its score. OnStartMinigame creates fresh game
 * data and starts ProcessGameRoutine, which counts down, begins a random wave group and adds up
 * time until the limit is used. The wave groups call back through events: one asks for a creature,
 * the other begins the next group, so waves go on while the clock runs. Whacks change the score or
 * the time in the shared m_WhackAFlimboGameData, which OnEndMinigame takes away and hands to the
 * menu.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Whack-a-creature: tap the player's own Pobbles as they pop out of holes, until the time is used up.</summary>
public sealed partial class MiniGameManager_WhackAFlimbo : MiniGameManager
{
    const int POINTS = 5,
        POINTS_WHILE_SLIDING_OUT = 10;

    /// <summary>In seconds.</summary>
    [Authored]
    float m_TimeLimit,
        m_BonusTimeToAwardOnFlimboClickDuringSlideOut = .5f,
        m_TimePenaltyOnDoNotTapFlimboClickDuringSlideOut = 1;

    /// <summary>Each needs at least one wave.</summary>
    MiniGameWaveGroup_WhackAFlimbo[] m_WaveGroups;
    MiniGameWaveGroup_WhackAFlimbo? m_ActiveWaveGroup;

    /// <summary>Null between games.</summary>
    WhackAFlimboGameData? m_WhackAFlimboGameData;

    public event Action<int>? m_OnScoreChangedE;

    /// <summary>Carries the seconds left and the time limit.</summary>
    public event Action<float, float>? m_OnTimerChangedE;

    public override string LeaderboardName => "WhackAFlimbo";

    float DurationMultiplier => m_ActiveWaveGroup?.DifficultyBasedDurationMultiplier ?? 1;

    /// <summary>
    /// Gives -1 between games, so that no game can be told from a score of 0.
    /// </summary>
    public override int GetScore() => m_WhackAFlimboGameData?.m_Score ?? -1;

    protected override void SetCurrencyReward(int a_Value) => m_WhackAFlimboGameData!.m_CurrencyReward = a_Value;

    protected override void OnInitialise()
    {
        SpawnWhackHoles();
        PopulateTappableFlimboInstances();
        PopulateDoNotTapFlimboInstances();
        // Must run only once, as a second subscription would pop two creatures for each spawn and
        // begin two groups at each final wave.
        foreach (MiniGameWaveGroup_WhackAFlimbo group in m_WaveGroups)
        {
            group.m_OnFlimboSpawnE += PopSingleFlimbo;
            group.m_OnFinalWaveCompleteE += BeginRandomWaveGroup;
        }
        base.OnInitialise();
    }

    protected override void OnStartMinigame()
    {
        StopRoutines();
        ResetMiniGame();
        m_WhackAFlimboGameData = new();
        m_OnScoreChangedE?.Invoke(0);
        // Raised before the routine starts, so that listeners show a full timer during the
        // countdown.
        m_OnTimerChangedE?.Invoke(m_TimeLimit, m_TimeLimit);
        StartRoutine(ProcessGameRoutine(m_WhackAFlimboGameData));
    }

    protected override void OnResetMiniGame()
    {
        foreach (GameEntity_FlimboWhackHole hole in m_Holes)
            EmptyHole(hole);
    }

    protected override void OnEndMinigame()
    {
        WhackAFlimboGameData results = m_WhackAFlimboGameData!;
        // Cleared first, so that a whack arriving from here on is ignored. The results live on in
        // the local variable.
        m_WhackAFlimboGameData = null;
        StopRoutines();
        // The group plays its waves in a routine of its own, which would otherwise go on spawning.
        m_ActiveWaveGroup?.StopWaveGroup();
        m_ActiveWaveGroup = null;
        CompareWithHighScoreAndUpdateLeaderboardIfRequired(results.m_Score);
        results.m_SatisfiedWinCondition = IsWinningScore(results.m_Score);
        UpdateWinConsecutiveMinigamesBadge(results.m_SatisfiedWinCondition);
        UIPopup_MiniGameMenuBase.Instance!.Open(results);
    }

    IEnumerator ProcessGameRoutine(WhackAFlimboGameData a_Game)
    {
        yield return MiniGameCallout.CountDown();
        if (m_WaveGroups.Length == 0)
        {
            Log.Error($"[{Owner.Name}] Unable to start game as MiniGameWaveGroup is null!");
            EndMinigame();
            yield break;
        }
        BeginRandomWaveGroup();
        while (a_Game.NetTimeUsed < m_TimeLimit)
        {
            yield return null;
            // Time counts only after the countdown. With 10 seconds elapsed, a 1-second penalty
            // and 0.5 seconds of bonus, 10.5 seconds count against the limit.
            a_Game.m_TimeElapsed += Clock.Delta;
            m_OnTimerChangedE?.Invoke(m_TimeLimit - a_Game.NetTimeUsed, m_TimeLimit);
        }
        EndMinigame();
    }

    void BeginRandomWaveGroup()
    {
        m_ActiveWaveGroup = Chance.Of(m_WaveGroups);
        // Adds up over the groups begun in this game, and counts a group in full even if the clock
        // cuts it short.
        m_WhackAFlimboGameData!.m_TotalFlimbosToSpawn += m_ActiveWaveGroup.TotalFlimbosToSpawn;
        m_ActiveWaveGroup.BeginWaveGroup();
    }

    void OnFlimboWhackedEvent(GameEntity_FlimboWhackHole a_Hole)
    {
        if (m_WhackAFlimboGameData is not { } game)
            return;
        game.m_FlimbosWhacked++;
        Vector3 overHole = a_Hole.Owner.Position + Vector3.UnitY * 3;
        if (a_Hole.IsTypeDoNotTap)
        {
            // A negative setting counts as 0, so that a penalty cannot give time back.
            float penalty = MathF.Max(0, m_TimePenaltyOnDoNotTapFlimboClickDuringSlideOut);
            game.m_TimePenaltyReceived += penalty;
            MiniGameCallout.Show($"Ouch! -{penalty:0.#}s", overHole);
            CameraShake.Instance!.Shake();
            return;
        }

        bool isQuick = a_Hole.SequenceState == GameEntity_FlimboWhackHole.ESequenceState.SlidingOut;
        if (isQuick)
        {
            // The time left never exceeds the limit.
            float bonus = m_BonusTimeToAwardOnFlimboClickDuringSlideOut * DurationMultiplier;
            // With 0.3 seconds used, a bonus of 0.5 gives only 0.3. The inner Max keeps the upper
            // bound from falling below 0, where Math.Clamp would throw.
            game.m_BonusTimeAwarded += Math.Clamp(bonus, 0, MathF.Max(0, game.NetTimeUsed));
        }
        int points = isQuick ? POINTS_WHILE_SLIDING_OUT : POINTS;
        game.m_Score += points;
        MiniGameCallout.Show($"+{points}", overHole);
        m_OnScoreChangedE?.Invoke(game.m_Score);
    }
}
