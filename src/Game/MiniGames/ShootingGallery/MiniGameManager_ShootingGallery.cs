/*
 * Runs the game as a chain of rounds. PrepareRound loads the counters and shows the card, whose
 * callback, BeginRound, starts the targets; arrows and targets then report through ArrowHit,
 * ArrowMissed and LoseHealth. A won round leads back to PrepareRound, while running out of arrows
 * or hearts leads to EndMinigame. IsRoundActive is the gate between these phases: while it is
 * false, shots are refused and arrows that land late change nothing.
 */
using System.Collections;

namespace Pobbles.Game;

/// <summary>The shooting gallery: hit each round's quota of enemies before they attack and before the arrows run out.</summary>
public sealed partial class MiniGameManager_ShootingGallery : MiniGameManager
{
    const float PREPARE_SECONDS = 1;

    /// <summary>Lets the child read why the game is over before the results cover it.</summary>
    const float END_DELAY_SECONDS = 1.2f;

    ShootingGalleryMinigameUI m_MinigameUI;
    ShootingGallery_Target[] m_Targets;
    ShootingGalleryResults m_GameResults = new();

    public override string LeaderboardName => "ShootingGallery";
    public ShootingGalleryMinigameUI MinigameUI => m_MinigameUI;
    public bool IsRoundActive { get; private set; }
    public int Round => m_GameResults.round;
    public int Ammo { get; private set; }
    public int TargetsRemaining { get; private set; }

    public int Health
    {
        // The clamp means that a heart caught at full health adds nothing, and that LoseHealth can
        // test for exactly 0.
        get;
        private set => field = Math.Clamp(value, 0, MiniGameHearts.MAX_HEALTH);
    }

    public override int GetScore() => m_GameResults.m_Score;

    protected override void SetCurrencyReward(int a_Value) => m_GameResults.m_CurrencyReward = a_Value;

    protected override void OnFrame()
    {
        // Time spent on the card or between rounds is not counted.
        if (IsRoundActive)
            m_GameResults.m_TimeElapsed += Clock.Delta;
    }

    protected override void OnResetMiniGame()
    {
        // A new object, so that nothing from the last game carries over into the score, the round
        // or the shot counts.
        m_GameResults = new();
        Health = MiniGameHearts.MAX_HEALTH;
        Ammo = 0;
        TargetsRemaining = 0;
    }

    protected override void OnStartMinigame()
    {
        OnResetMiniGame();
        StartRoutine(PrepareRound(1));
    }

    protected override void OnEndMinigame()
    {
        // When the last heart is lost the round is still running, so its targets are stopped here.
        // After running out of arrows, EndRound has already been called.
        if (IsRoundActive)
            EndRound();
        CompareWithHighScoreAndUpdateLeaderboardIfRequired(GetScore());
        UIPopup_MiniGameMenuBase.Instance!.Open(m_GameResults);
    }

    /// <summary>Uses an arrow, if there is one. Its target is the lowest on the screen that covers the viewport x, if any.</summary>
    public bool PlayerShoot(float a_XPosViewportSpace, out ShootingGallery_Target? a_Target)
    {
        a_Target = null;
        if (!IsRoundActive || Ammo <= 0)
            return false;
        // MinBy gives null when no target covers x, and the arrow then flies on as a miss.
        a_Target = m_Targets
            .Where(a_Spot => a_Spot.IsActive && a_Spot.Covers(a_XPosViewportSpace))
            .MinBy(a_Spot => Camera.Main!.WorldToView(a_Spot.Owner.Position).Y);
        // The arrow is spent when it leaves the bow, not when it lands, so Ammo can be 0 while the
        // deciding arrow is still in the air.
        Ammo--;
        m_GameResults.totalShotsFired++;
        return true;
    }

    /// <summary>Counts even if the target has gone down meanwhile, but not once the round is over.</summary>
    public void ArrowHit(ShootingGallery_Target a_Target)
    {
        if (!IsRoundActive)
            return;
        a_Target.GetHit();
        switch (a_Target.Type)
        {
            case ShootingGallery_Target.TargetType.Health:
                Health++;
                break;
            case ShootingGallery_Target.TargetType.Ammo:
                Ammo += m_AmmoToGive;
                MiniGameCallout.Show($"+{m_AmmoToGive} arrows", a_Target.Centre);
                break;
            default:
                m_GameResults.m_Score += m_ScorePerTarget;
                m_GameResults.totalTargetsHit++;
                TargetsRemaining--;
                MiniGameCallout.Show($"+{m_ScorePerTarget}", a_Target.Centre);
                break;
        }
        // Checked after the reward, so a bundle caught with the last arrow keeps the round alive:
        // Ammo has gone from 0 to m_AmmoToGive by now.
        CheckForRoundEndCondition();
    }

    public void ArrowMissed()
    {
        if (!IsRoundActive)
            return;
        MiniGameSounds.Play("Thud");
        CheckForRoundEndCondition();
    }

    public void LoseHealth(int a_Hearts)
    {
        Health -= a_Hearts;
        MiniGameSounds.Play("Hurt");
        CameraShake.Instance!.Shake();
        if (Health == 0)
            EndMinigame();
    }

    IEnumerator PrepareRound(int a_Round)
    {
        // The counters keep the old round's values during this pause. They must all be set before
        // the card appears, because BeginRound reads Round to find its values.
        yield return Wait.Seconds(PREPARE_SECONDS);
        RoundVals values = GetRoundData(a_Round);
        m_GameResults.round = a_Round;
        TargetsRemaining = values.numTargetsToHit;
        Ammo = values.maxAmmo;
        m_MinigameUI.ShowPreRoundScreen(a_Round, values, BeginRound);
    }

    void BeginRound()
    {
        RoundVals values = GetRoundData(Round);
        Log.Info(
            $"Round started! [ Round Num: {Round}, Targets to hit: {values.numTargetsToHit}, "
                + $"Max active targets: {values.maxTargetsActive}, Min wait time: {values.minPopupTime}, "
                + $"Max wait time: {values.maxPopupTime}, Min active time: {values.minActiveTime}, "
                + $"Max active time: {values.maxActiveTime}, Ammo: {values.maxAmmo} ]"
        );
        // Set before the targets start, so that shots and hits count from their first appearance.
        IsRoundActive = true;
        foreach (ShootingGallery_Target target in m_Targets)
            target.OnRoundStarted(values);
    }

    void EndRound()
    {
        Log.Info("Round ended!");
        IsRoundActive = false;
        foreach (ShootingGallery_Target target in m_Targets)
            target.OnRoundEnded();
    }

    void CheckForRoundEndCondition()
    {
        // Winning is tested first, so the last arrow hitting the last enemy wins the round. An
        // arrow deactivates itself before it reports, so it is not among ActiveArrows: with no
        // ammo and two arrows flying, the first miss leaves 1 and the second one ends the round.
        if (TargetsRemaining <= 0)
            WinRound();
        else if (Ammo <= 0 && m_MinigameUI.ActiveArrows == 0)
            RunOutOfArrows();
    }

    void RunOutOfArrows()
    {
        // Ends the round before the delay, so that no enemy can take a heart while the message is
        // up.
        EndRound();
        MiniGameCallout.ShowLarge("No arrows left!");
        MiniGameSounds.Play("Hurt");
        Delay.Seconds(END_DELAY_SECONDS, EndMinigame, this);
    }

    void WinRound()
    {
        Log.Info($"Won round {Round}!");
        EndRound();
        // Read now, because PrepareRound overwrites Ammo for the next round. Arrows still in the
        // air earn nothing, as they have already been taken off.
        int bonus = Ammo * m_ScorePerAmmoRemaining;
        m_GameResults.m_Score += bonus;
        MiniGameCallout.ShowLarge(bonus > 0 ? $"Bonus +{bonus}" : "Well done!");
        MiniGameSounds.Play("Go");
        StartRoutine(PrepareRound(Round + 1));
    }
}
