/*
 * Both the offer and the completion test compare the player's current level in EraRestriction with
 * the authored level, so the stored progress is ignored.
 */
namespace Pobbles.Game;

/// <summary>Waits for a player level in its era. It is offered only one level before that.</summary>
public sealed class DailyChallenge_AchievePlayerLevel : DailyChallenge
{
    public const string REWARD_GRANTED_EVENT_ID = "EventID.DailyChallenge.AchievePlayerLevel.RewardGranted";

    [Authored]
    int m_RequiredLevel = 1;

    public string RewardGrantedID => $"{REWARD_GRANTED_EVENT_ID}:{EraRestriction}.{m_RequiredLevel}";

    bool IsChildInItsEra => Child != null && EraRestriction != Era.None && base.CanStartChallenge();
    int Level => PlayerProgressManager.LocalPlayerInstance!.CurrentPlayerLevelInAge(EraRestriction);

    /// <summary>
    /// With a required level of 5 it can start at level 4, not at 3 or 5, yet it completes at 5 or
    /// above.
    /// </summary>
    public override bool CanStartChallenge() => IsChildInItsEra && Level + 1 == m_RequiredLevel;

    public override bool AreRequirementsComplete(byte[]? a_Progress) => IsChildInItsEra && Level >= m_RequiredLevel;

    protected override void ApplyRewards()
    {
        // The ID carries the era and the level, so a once-only reward is tracked separately for
        // each such pair.
        if (IsRewardedOnceOnly && Events.IsEventRecorded(RewardGrantedID))
            return;
        base.ApplyRewards();
        Events.RecordGameEvent(RewardGrantedID, true);
    }
}
