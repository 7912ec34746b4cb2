/*
 * Pays quiz and daily rewards into the local player's currencies, creatures and badges. For the
 * daily reward, CheckForDailyBonus gets a level from the login date, GiveRewardForLevel stores it
 * under DailyRewardPopup.UNCLAIMED_EVENT, and the popup is then opened from that stored value.
 * GiveDailyReward hands out one concrete reward and records that it was collected. The two badge
 * methods at the end are driven by events that the manager subscribes to in OnFirstFrame.
 */
namespace Pobbles.Game;

// Quiz rewards, daily login rewards and the badges that the session tracks.
public sealed partial class GameManager
{
    /// <summary>
    /// Set only at the end of a completed check. A call that comes before the save is ready leaves
    /// it false, so a later call can still do the work.
    /// </summary>
    bool m_HasCheckedForDailyBonus;

    /// <summary>Awards a quiz's rewards. In study mode they go into the lockbox.</summary>
    public void addRewards(QuizRewards a_Rewards)
    {
        Log.Info(
            $"Adding rewards to {(IsStudyModeEnabled ? "lockbox" : "players account")}: [ Wisdom: {a_Rewards.wisdom} | Gold: {a_Rewards.gold} | XP: {a_Rewards.xp} ]"
        );
        if (CurrencyManager.LocalPlayerInstance is not { } currencies)
            return;
        if (IsStudyModeEnabled)
        {
            currencies.AddCurrency(Constants.CURRENCY_TYPE_LOCKBOX_GOLD, a_Rewards.gold, false);
            currencies.AddCurrency(Constants.CURRENCY_TYPE_LOCKBOX_WISDOM, a_Rewards.wisdom, false);
            currencies.AddCurrency(Constants.CURRENCY_TYPE_LOCKBOX_XP, a_Rewards.xp, false);
            return;
        }
        currencies.AddCurrency(SceneEraHelper.CurrentEra.Currency(), a_Rewards.gold, a_AllowOvercap: true);
        currencies.AddCurrency(Constants.CURRENCY_TYPE_WISDOM, a_Rewards.wisdom, a_AllowOvercap: true);
        // The XP trains the selected creature. With none selected it is dropped, while gold and
        // wisdom are still paid.
        SelectedFlimbo?.FlimboUpgradable.AddExp(a_Rewards.xp);
    }

    /// <summary>Updates the count of consecutive login days and offers the daily reward. Runs once per session.</summary>
    public void CheckForDailyBonus()
    {
        // The pattern also fails on a missing save manager, so below this line save is not null
        // and may be written to.
        if (m_HasCheckedForDailyBonus || ServerSaveDataManager.LocalPlayerInstance is not { IsSavingDisabled: false } save)
            return;
        Log.Info("Checking for daily bonus");
        // A level of 0 or less means that this login brings no new reward.
        int level = save.AccountData.SetLastLoginDateTime(ServerManager.GetEstimatedServerTimeNow());
        if (level > 0)
            save.SaveTogether(() => GiveRewardForLevel(level));
        // Also runs when level is 0, so a reward left unclaimed by an earlier login is offered
        // again. The stored value is the level, and the popup takes one less: level 3 opens it
        // with 2.
        if (GameEventManager.LocalPlayerInstance!.IsEventRecorded(DailyRewardPopup.UNCLAIMED_EVENT, out int unclaimed))
            DailyRewardPopup.Instance?.Open(unclaimed - 1);
        m_HasCheckedForDailyBonus = true;
    }

    /// <summary>
    /// Records a new login level. The badge counts one ahead of the level, so level 1 sets its
    /// progress to 2. The event holds a single value, so the earlier unclaimed reward has to be
    /// paid before the new level overwrites it.
    /// </summary>
    static void GiveRewardForLevel(int a_Level)
    {
        Log.Info($"Received daily log on bonus! [ {a_Level} ]");
        BadgesManager.LocalPlayerInstance?.SetProgressForBadge(BadgesManager.BADGE_ID_CONSECUTIVE_DAILY_LOGIN, a_Level + 1);
        GameEventManager events = GameEventManager.LocalPlayerInstance!;
        // The popup shows earlier days as claimed, so a present that was not taken on its day is given now.
        if (events.IsEventRecorded(DailyRewardPopup.UNCLAIMED_EVENT, out int unclaimed))
            DailyRewardPopup.Instance?.Pay(unclaimed - 1);
        events.SetGameEventValue(DailyRewardPopup.UNCLAIMED_EVENT, a_Level);
    }

    /// <summary>
    /// Hands out one reward according to its type. An invalid type returns early, so no collection
    /// is recorded for it.
    /// </summary>
    public void GiveDailyReward(DailyRewardData a_Reward)
    {
        (EDailyRewardType type, string id, int quantity) = a_Reward;
        Log.Info($"Giving daily reward to player! [ Reward Type: {type}, Reward ID: {id}, Quantity: {quantity} ]");
        GameEventManager? events = GameEventManager.LocalPlayerInstance;
        switch (type)
        {
            case EDailyRewardType.Currency:
                // Reward data can name the current age instead of a fixed currency. It is resolved
                // here, at payout, so the same entry pays a different currency in another era.
                string currency = id == Constants.CURRENCY_TYPE_CURRENT_AGE ? SceneEraHelper.CurrentEra.Currency() : id;
                bool isEraCurrency = currency == SceneEraHelper.CurrentEra.Currency();
                // Of the era currencies only the current one is accepted. The currency of another
                // era ends in the error below.
                if (isEraCurrency || currency is Constants.CURRENCY_TYPE_ENERGY or Constants.CURRENCY_TYPE_WISDOM)
                {
                    CurrencyManager.LocalPlayerInstance?.AddCurrency(currency, quantity, a_AllowOvercap: true);
                }
                else
                {
                    Log.Error($"Unknown currency type: {type} | {id}");
                }
                break;
            case EDailyRewardType.Flimbo:
                FlimboManager.Instance!.SpawnFlimbo(id, "Unnamed special Flimbo", true);
                FlimboManager.Instance.SaveData();
                break;
            case EDailyRewardType.Special:
                DailyRewardGameEventHelper.ApplyDay5Award();
                break;
            default:
                Log.Error("Daily rewards is not valid!!!");
                return;
        }
        events?.RecordGameEvent(Constants.EVENT_STR_ANY_DAILY_REWARD_COLLECTED, false);
    }

    /// <summary>Counts the levels earned in all other badges towards the "earn badges" badge.</summary>
    void OnBadgeEarned(string a_BadgeID, int a_Level)
    {
        // The "earn badges" badge must not react to itself: setting its progress can earn a level,
        // which would raise this event again.
        if (a_BadgeID == BadgesManager.BADGE_ID_EARN_BADGES || BadgesManager.LocalPlayerInstance is not { } badges)
            return;
        badges.SetProgressForBadge(
            BadgesManager.BADGE_ID_EARN_BADGES,
            badges.GetTotalNumberOfBadgeLevelsEarned(BadgesManager.BADGE_ID_EARN_BADGES)
        );
    }

    /// <summary>Likes are stored as votes on the island's save item.</summary>
    void UpdateLikesBadgeData()
    {
        if (CurrentGameContentItem is { } island)
        {
            // Clamping comes before the cast, so the cast cannot overflow: -3 votes give 0, and
            // 3,000,000,000 would give 2,147,483,647.
            BadgesManager.LocalPlayerInstance?.SetProgressForBadge(
                BadgesManager.BADGE_ID_RECEIVE_LIKES,
                (int)Math.Clamp(island.votes, 0, int.MaxValue)
            );
        }
    }
}
