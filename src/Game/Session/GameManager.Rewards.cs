namespace Pobbles.Game;

// What a child earns by learning and by coming back, and the badges that follow from the session.
public sealed partial class GameManager
{
    bool m_HasCheckedForDailyBonus;

    /// <summary>Gives experience to the creature in training; the creatures set it.</summary>
    public static Action<int>? Trainer { get; set; }

    /// <summary>Puts a new creature of that kind and name on the island; the creatures set it.</summary>
    public static Action<string, string>? Spawner { get; set; }

    /// <summary>Pays what a quiz has earned.</summary>
    public void addRewards(QuizRewards a_Rewards)
    {
        Log.Info(
            $"Adding rewards to {(IsStudyModeEnabled ? "lockbox" : "players account")}: [ Wisdom: {a_Rewards.wisdom} | Gold: {a_Rewards.gold} | XP: {a_Rewards.xp} ]"
        );
        if (CurrencyManager.LocalPlayerInstance is not { } purse)
            return;
        if (IsStudyModeEnabled)
        {
            purse.AddCurrency(Constants.CURRENCY_TYPE_LOCKBOX_GOLD, a_Rewards.gold, false);
            purse.AddCurrency(Constants.CURRENCY_TYPE_LOCKBOX_WISDOM, a_Rewards.wisdom, false);
            purse.AddCurrency(Constants.CURRENCY_TYPE_LOCKBOX_XP, a_Rewards.xp, false);
            return;
        }
        purse.AddCurrency(SceneEraHelper.CurrentEra.Currency(), a_Rewards.gold, false);
        purse.AddCurrency(Constants.CURRENCY_TYPE_WISDOM, a_Rewards.wisdom, false);
        Trainer?.Invoke(a_Rewards.xp);
    }

    /// <summary>Counts the days in a row on which the child has come; once in a run.</summary>
    public void CheckForDailyBonus()
    {
        if (m_HasCheckedForDailyBonus || ServerSaveDataManager.LocalPlayerInstance is not { IsSavingDisabled: false } save)
            return;
        Log.Info("Checking for daily bonus");
        int level = save.AccountData.SetLastLoginDateTime(ServerManager.GetEstimatedServerTimeNow());
        if (level > 0)
            GiveRewardForLevel(level);
        m_HasCheckedForDailyBonus = true;
    }

    static void GiveRewardForLevel(int a_Level)
    {
        Log.Info($"Received daily log on bonus! [ {a_Level} ]");
        BadgesManager.LocalPlayerInstance?.SetProgressForBadge(BadgesManager.BADGE_ID_CONSECUTIVE_DAILY_LOGIN, a_Level + 1);
        DailyRewardPopup.Instance?.Open(a_Level - 1);
    }

    public void GiveDailyReward(DailyRewardData a_Reward)
    {
        (EDailyRewardType type, string id, int quantity) = a_Reward;
        Log.Info($"Giving daily reward to player! [ Reward Type: {type}, Reward ID: {id}, Quantity: {quantity} ]");
        GameEventManager? events = GameEventManager.LocalPlayerInstance;
        switch (type)
        {
            case EDailyRewardType.Currency:
                string currency = id == Constants.CURRENCY_TYPE_CURRENT_AGE ? SceneEraHelper.CurrentEra.Currency() : id;
                if (
                    currency == SceneEraHelper.CurrentEra.Currency()
                    || currency is Constants.CURRENCY_TYPE_ENERGY or Constants.CURRENCY_TYPE_WISDOM
                )
                {
                    CurrencyManager.LocalPlayerInstance?.AddCurrency(currency, quantity, false);
                }
                else
                {
                    Log.Error($"Unknown currency type: {type} | {id}");
                }
                break;
            case EDailyRewardType.Flimbo:
                Spawner?.Invoke(id, "Unnamed special Flimbo");
                break;
            case EDailyRewardType.Special:
                events?.RecordGameEvent(Constants.EVENT_STR_DAILY_REWARD_DAY_5, true);
                break;
            default:
                Log.Error("Daily rewards is not valid!!!");
                return;
        }
        events?.RecordGameEvent(Constants.EVENT_STR_ANY_DAILY_REWARD_COLLECTED, false);
    }

    /// <summary>Levels of other badges are progress of the one for earning badges.</summary>
    void OnBadgeEarned(string a_BadgeID, int a_Level)
    {
        if (a_BadgeID == BadgesManager.BADGE_ID_EARN_BADGES || BadgesManager.LocalPlayerInstance is not { } badges)
            return;
        badges.SetProgressForBadge(
            BadgesManager.BADGE_ID_EARN_BADGES,
            badges.GetTotalNumberOfBadgeLevelsEarned(BadgesManager.BADGE_ID_EARN_BADGES)
        );
    }

    /// <summary>Friends who like the island give their votes to its save item.</summary>
    void UpdateLikesBadgeData()
    {
        if (CurrentGameContentItem is { } island)
        {
            BadgesManager.LocalPlayerInstance?.SetProgressForBadge(
                BadgesManager.BADGE_ID_RECEIVE_LIKES,
                (int)Math.Clamp(island.votes, 0, int.MaxValue)
            );
        }
    }
}
