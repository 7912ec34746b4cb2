/*
 * Works out how hard each round is from the authored values, and decides what a target shows when
 * its turn comes. GetRoundData depends on nothing but the round number and those values, so the
 * manager can call it for the card before the round and again at the start and get the same
 * answer. A target calls ChooseTargetType and, for an enemy, CanSpawnNewTarget before it pops up.
 * Both look at the live state of m_Targets, so there is no separate count to keep in step.
 */
namespace Pobbles.Game;

// How the rounds grow harder, and what a target shows. Times are in seconds.
public sealed partial class MiniGameManager_ShootingGallery
{
    [Authored]
    int m_BaseNumTargetsToHit = 2,
        m_BaseAmmo = 5,
        m_StartingMaxNumberOfActiveTargets = 2,
        m_NumActiveTargetsIncreasePerRound = 1;

    /// <summary>Extra enemies and arrows for each round after the first.</summary>
    [Authored]
    float m_NumTargetsRoundMultiplier = 3,
        m_AmmoRoundMultiplier = 4;

    /// <summary>How long a target waits between two appearances.</summary>
    [Authored]
    float m_StartingMinPopupWaitTime = 3,
        m_StartingMaxPopupWaitTime = 5,
        m_PopupTimeReductionPerRound = .2f,
        m_PopupWaitTimeAbsoluteMin = 1;

    /// <summary>How long a target stays up.</summary>
    [Authored]
    float m_StartingMinActiveTime = 3,
        m_StartingMaxActiveTime = 4,
        m_ActiveTimeReductionPerRound = .1f,
        m_ActiveTimeAbsoluteMin = 1;

    [Authored]
    int m_ScorePerTarget,
        m_ScorePerAmmoRemaining,
        m_AmmoToGive = 5;

    [Authored]
    float m_HealthSpawnChanceWhen1HeartLeft = .1f,
        m_HealthSpawnChanceWhen2HeartsLeft = .05f,
        m_AmmoSpawnChance = .05f;

    public int ScorePerTarget => m_ScorePerTarget;
    public int ScorePerAmmoRemaining => m_ScorePerAmmoRemaining;
    public int NumActiveTargets => CountActive(ShootingGallery_Target.TargetType.Enemy);

    /// <summary>
    /// Round 1 gets the base values, as played is 0. With the defaults here, round 3 has 2 + 3 * 2
    /// = 8 enemies to hit, 5 + 4 * 2 = 13 arrows, waits of 2.6 to 4.6 seconds and up to 2 + 2 * 1 =
    /// 4 enemies up at once.
    /// </summary>
    public RoundVals GetRoundData(int a_Round)
    {
        int played = a_Round - 1;
        // The two ends of the range meet the floor separately: with the defaults the shortest wait
        // reaches 1 in round 11 and the longest in round 21, after which the wait no longer
        // varies.
        float WaitTime(float a_Start) => MathF.Max(m_PopupWaitTimeAbsoluteMin, a_Start - m_PopupTimeReductionPerRound * played);
        float ActiveTime(float a_Start) => MathF.Max(m_ActiveTimeAbsoluteMin, a_Start - m_ActiveTimeReductionPerRound * played);
        // Rounding up lets a fractional multiplier count from round 2 on: 1.5 adds 2, then 3, then
        // 5.
        return new(
            m_BaseNumTargetsToHit + (int)MathF.Ceiling(m_NumTargetsRoundMultiplier * played),
            m_BaseAmmo + (int)MathF.Ceiling(m_AmmoRoundMultiplier * played),
            WaitTime(m_StartingMinPopupWaitTime),
            WaitTime(m_StartingMaxPopupWaitTime),
            ActiveTime(m_StartingMinActiveTime),
            ActiveTime(m_StartingMaxActiveTime),
            m_StartingMaxNumberOfActiveTargets + played * m_NumActiveTargetsIncreasePerRound
        );
    }

    public bool CanSpawnNewTarget() => NumActiveTargets < GetRoundData(Round).maxTargetsActive;

    /// <summary>At most one heart and one bundle of arrows are up at a time.</summary>
    public ShootingGallery_Target.TargetType ChooseTargetType()
    {
        float heartChance = Health switch
        {
            1 => m_HealthSpawnChanceWhen1HeartLeft,
            2 => m_HealthSpawnChanceWhen2HeartsLeft,
            _ => 0,
        };
        // Arrows are rolled for only when no heart was chosen, so the order matters: with one
        // heart left and neither bonus up, the chance of arrows is .9 * .05 = .045.
        if (CountActive(ShootingGallery_Target.TargetType.Health) == 0 && Chance.Share() < heartChance)
            return ShootingGallery_Target.TargetType.Health;
        if (CountActive(ShootingGallery_Target.TargetType.Ammo) == 0 && Chance.Share() < m_AmmoSpawnChance)
            return ShootingGallery_Target.TargetType.Ammo;
        return ShootingGallery_Target.TargetType.Enemy;
    }

    int CountActive(ShootingGallery_Target.TargetType a_Type) =>
        m_Targets.Count(a_Target => a_Target.IsActive && a_Target.Type == a_Type);
}
