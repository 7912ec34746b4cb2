namespace Pobbles.Game;

// Experience, level-ups and their rewards.
public sealed partial class PlayerProgressManager
{
    /// <summary>
    /// The player's level on this island before the first level-up that has not been shown in a popup yet. Null if all have been.
    /// </summary>
    public DBData_PlayerLevel? m_OnLevelUpStartingPlayerLevelDBData =>
        m_PlayerProgressData?.PlayerProgressDataForCurrentAge is { } progress && progress.CelebratedLevel < progress.PlayerLevel
            ? Row(progress.Age, progress.CelebratedLevel)
            : null;

    /// <summary>Null if the era has no such level.</summary>
    public static DBData_PlayerLevel? Row(Era a_Age, int a_Level) =>
        PlayerLevelsDatabase.Instance?.GetData(PlayerLevelsDatabase.LevelID(a_Age, a_Level));

    public void RecalculateCurrentPlayerExp(bool a_SkipEvents = false)
    {
        foreach (Era age in ErasToUpdate.ToArray())
        {
            List<string> quests = m_SSDM!.QuestsData.CompletedIn(age);
            long total = quests.Sum(a_Quest => Math.Max(0L, QuestsDatabase.Instance?.GetData(a_Quest)?.m_ExpReward ?? 0));
            SetPlayerExpInAge(age, (ulong)total, a_SkipEvents);
        }
    }

    public void SetPlayerExpInAge(Era a_Age, ulong a_Amount, bool a_SkipEvents = false)
    {
        if (m_PlayerProgressData?.GetPlayerProgressDataForAge(a_Age) is not { } progress)
        {
            Log.Error($"[{Owner.Name}] Cannot set exp because no AgeProgressData exists for age [{a_Age}]!");
            return;
        }
        if (progress.PlayerExp < a_Amount || a_SkipEvents)
        {
            AddPlayerExpInAge(a_Age, unchecked(a_Amount - progress.PlayerExp), a_SkipEvents);
            return;
        }
        // Lowering the experience never lowers the level.
        progress.PlayerExp = a_Amount;
        SaveData();
    }

    public void AddPlayerExpInAge(Era a_Age, ulong a_Amount, bool a_SkipEvents = false)
    {
        if (m_PlayerProgressData?.GetPlayerProgressDataForAge(a_Age) is not { } progress)
        {
            Log.Error($"[{Owner.Name}] Cannot add exp because no AgeProgressData exists for age [{a_Age}]!");
            return;
        }
        ulong expBefore = progress.PlayerExp;
        int levelBefore = progress.PlayerLevel;
        int start = Math.Clamp(levelBefore, 1, Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE);
        if (Row(a_Age, start) is not { } reached)
        {
            Log.Error(
                $"[{Owner.Name}] Unable to get DBData for current player level [{PlayerLevelsDatabase.LevelID(a_Age, start)}], cannot add exp to player."
            );
            return;
        }
        ulong total = unchecked(expBefore + a_Amount);
        while (Row(a_Age, reached.m_Level + 1) is { } next && total >= next.m_TotalExpRequired)
            reached = next;
        // Experience is capped at the top level's requirement.
        if (Row(a_Age, reached.m_Level + 1) == null)
            total = reached.m_TotalExpRequired;
        progress.PlayerExp = total;
        progress.PlayerLevel = reached.m_Level;
        if (a_SkipEvents && reached.m_Level != levelBefore)
            progress.CelebratedLevel = reached.m_Level;
        SaveData();
        if (a_SkipEvents)
            return;

        Log.Info($"Earning [{total - expBefore}] exp. Starting exp [{expBefore}], Final exp: [{total}]");
        m_OnExpEarnedE.Raise(expBefore, total, levelBefore);
        if (reached.m_Level == levelBefore)
            return;
        Log.Info(
            $"Earning [{reached.m_Level - levelBefore}] level(s). Starting level [{levelBefore}], Final level: [{reached.m_Level}]"
        );
        UpdateCurrencyCaps();
        giveLevelUpRewards();
        m_OnLevelAttainedE.Raise(levelBefore, reached.m_Level);
        GameEventManager.LocalPlayerInstance?.RecordGameEvent(Constants.EVENT_STR_PLAYER_LEVEL_ADVANCED, false);
        AnnounceLevelUp();
    }

    /// <summary>Shows the level-ups that have not been shown yet, as soon as the player is free.</summary>
    public void AnnounceLevelUp()
    {
        if (m_OnLevelUpStartingPlayerLevelDBData != null)
            UIManager.Instance?.QueueOnStackEmptiedEvent(ShowLevelUpWhenFree);
    }

    void ShowLevelUpWhenFree()
    {
        if (!Interruption.Postpone(ShowLevelUpWhenFree))
            ShowLevelUp();
    }

    /// <summary>
    /// Shows all levels gained on this island since the last popup as one level-up. Returns false if there are none.
    /// </summary>
    public bool ShowLevelUp()
    {
        if (m_OnLevelUpStartingPlayerLevelDBData is not { } starting)
            return false;
        AgeProgressData progress = m_PlayerProgressData!.PlayerProgressDataForCurrentAge!;
        DBData_PlayerLevel reached = Row(progress.Age, progress.PlayerLevel)!;
        progress.CelebratedLevel = progress.PlayerLevel;
        SaveData();
        RefillEnergy(reached);
        UIPopup_PlayerLevelUp.Instance!.Open(starting, reached);
        return true;
    }

    /// <summary>The popup says "Refilled", but the player may have used energy since the level-up.</summary>
    static void RefillEnergy(DBData_PlayerLevel a_Level)
    {
        CurrencyManager currencies = CurrencyManager.LocalPlayerInstance!;
        if (a_Level.m_EnergyReward >= currencies.GetCurrencyCap(Constants.CURRENCY_TYPE_ENERGY))
            currencies.AddCurrency(Constants.CURRENCY_TYPE_ENERGY, a_Level.m_EnergyReward);
    }

    /// <summary>
    /// All eras share wisdom and energy, so their caps follow the latest era. A level gained on an earlier island does not lower
    /// them.
    /// </summary>
    public void UpdateCurrencyCaps()
    {
        if (m_SSDM?.Manager<CurrencyManager>() is not { IsDataLoaded: true } currencies)
            return;
        if (Row(GetLatestAge(), CurrentPlayerLevelInAge(GetLatestAge())) is { } latest)
        {
            currencies.SetCurrencyCap(Constants.CURRENCY_TYPE_WISDOM, latest.m_WisdomCap);
            currencies.SetCurrencyCap(Constants.CURRENCY_TYPE_ENERGY, latest.m_EnergyCap);
        }
        foreach (Era age in ErasToUpdate.ToArray())
        {
            if (Row(age, CurrentPlayerLevelInAge(age)) is { } level && age.Currency() is { Length: > 0 } currency)
                currencies.SetCurrencyCap(currency, level.m_AgeCurrencyCap);
        }
    }

    /// <summary>Pays what the popup announces: wisdom and coins whole, and energy up to its cap.</summary>
    void giveLevelUpRewards()
    {
        Era age = SceneEraHelper.CurrentEra;
        if (Row(age, CurrentPlayerLevelInAge(age)) is not { } level || CurrencyManager.LocalPlayerInstance is not { } currencies)
            return;
        currencies.AddCurrency(Constants.CURRENCY_TYPE_WISDOM, level.m_WisdomReward, a_AllowOvercap: true);
        currencies.AddCurrency(Constants.CURRENCY_TYPE_ENERGY, level.m_EnergyReward);
        currencies.AddCurrency(age.Currency(), level.m_AgeCurrencyReward, a_AllowOvercap: true);
    }
}
