/*
 * Runs a round of the endless runner as a routine and passes its totals on. OnStartMinigame stops
 * the earlier round, swaps in fresh data, resets the runner, the bend and the track, then starts
 * Play. Play waits out the countdown and the run, copies the runner's totals into the data and
 * calls EndMinigame. OnEndMinigame hands the same data to the high score, the badge and the
 * results popup.
 */
using System.Collections;

namespace Pobbles.Game;

public sealed class EndlessRunnerGameData : MiniGameData
{
    public int m_GemsCollected;
}

/// <summary>The endless runner: drives one run from the countdown to the results.</summary>
public sealed class MiniGameManager_EndlessRunner : MiniGameManager
{
    /// <summary>Lets the child see what ended the run before the results cover it.</summary>
    const float END_DELAY_SECONDS = 1;

    PlayerController m_PlayerController;
    CurvedController m_CurvedController;
    TrackGenerator m_TrackGenerator;
    EndlessRunnerGameData m_EndlessRunnerGameData = new();

    public override string LeaderboardName => "EndlessRunner";

    public override int GetScore() => m_EndlessRunnerGameData.m_Score;

    public void AddPointsToScore(int a_Points) => m_EndlessRunnerGameData.m_Score += a_Points;

    protected override void SetCurrencyReward(int a_Value) => m_EndlessRunnerGameData.m_CurrencyReward = a_Value;

    protected override void OnStartMinigame()
    {
        // Must come first: a Play left over from an earlier round would go on waiting for IsDead
        // and add its points to the new round's data.
        StopRoutines();
        m_EndlessRunnerGameData = new();
        OnResetMiniGame();
        StartRoutine(Play(m_EndlessRunnerGameData));
    }

    protected override void OnResetMiniGame()
    {
        m_PlayerController.ResetInstance();
        m_CurvedController.ResetInstance();
        m_TrackGenerator.ResetInstance();
    }

    protected override void OnEndMinigame()
    {
        CompareWithHighScoreAndUpdateLeaderboardIfRequired(m_EndlessRunnerGameData.m_Score);
        UpdateWinConsecutiveMinigamesBadge(m_EndlessRunnerGameData.m_SatisfiedWinCondition);
        UIPopup_MiniGameMenuBase.Instance!.Open(m_EndlessRunnerGameData);
    }

    IEnumerator Play(EndlessRunnerGameData a_Run)
    {
        yield return MiniGameCallout.CountDown();
        m_PlayerController.StartGame();
        // ForceQuit sets IsDead as well, so a run that is given up reaches the results by the same
        // path as a crash.
        yield return Wait.Until(() => m_PlayerController.IsDead);
        // Must precede IsWinningScore, which reads the sum. The points land in a_Run because the
        // field still refers to the same object: 420 units and 35 gems add 455.
        AddPointsToScore(m_PlayerController.Score);
        a_Run.m_GemsCollected = m_PlayerController.CoinsCollected;
        a_Run.m_SatisfiedWinCondition = IsWinningScore(a_Run.m_Score);
        a_Run.m_TimeElapsed = m_PlayerController.Timer;
        yield return Wait.Seconds(END_DELAY_SECONDS);
        EndMinigame();
    }
}
