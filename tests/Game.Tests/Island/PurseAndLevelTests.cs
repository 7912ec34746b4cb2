/*
 * Checks balances and their caps, experience and levels, the regeneration of energy, and what
 * survives saving and loading. The managers come from PlayerTest, and expected amounts are mostly
 * read from the level table, so that changes to the game's balance do not break the tests.
 * Progress and purse are tested together because a new level changes caps and pays rewards.
 */
namespace Pobbles.Game.Tests;

public sealed class PurseAndLevelTests : PlayerTest
{
    const string PEBBLES = Constants.CURRENCY_TYPE_IN_AGE01_STONE_AGE,
        ENERGY = Constants.CURRENCY_TYPE_ENERGY;

    [Fact]
    public void ANewGameBeginsInTheStoneAgeWithAllItsEnergy()
    {
        Assert.Equal([(Era.StoneAge, 1)], Progress.GetLevelInAllUnlockedAges());
        // Energy is the one balance here that starts at its cap, while the others start at 0.
        Assert.Equal(
            (0, 0, Purse.GetCurrencyCap(ENERGY)),
            (Purse.GetCurrency(PEBBLES), Purse.GetCurrency(Constants.CURRENCY_TYPE_WISDOM), Purse.GetCurrency(ENERGY))
        );
    }

    [Theory]
    [InlineData(10, false, 120)]
    [InlineData(-10, false, 110)]
    [InlineData(10, true, 130)]
    [InlineData(-500, false, 0)]
    public void ABalanceAboveItsCapMayShrinkButNotGrow(int a_Amount, bool a_Overcap, int a_Balance)
    {
        ExpectException<InvalidOperationException>("one that fails");
        // The balance is set first and the cap lowered afterwards, which leaves 120 against a cap
        // of 100. Adding 10 then changes nothing unless overcap is allowed, taking 10 away gives
        // 110, and taking 500 stops at 0.
        Purse.SetCurrency(PEBBLES, 120, true);
        Purse.SetCurrencyCap(PEBBLES, 100);
        List<(int, int)> told = [];
        // Registered first on purpose: its exception must not keep the second callback from being
        // told. That one hears of the call even when the balance stays at 120.
        Purse.AddCurrencyChangedCallback(PEBBLES, (_, _) => throw new InvalidOperationException("one that fails"));
        Purse.AddCurrencyChangedCallback(PEBBLES, (a_Before, a_After) => told.Add((a_Before, a_After)));
        Purse.AddCurrency(PEBBLES, a_Amount, a_Overcap);
        Assert.Equal([(120, a_Balance)], told);
    }

    [Fact]
    public void WhatAPlayerHasComesBackFromTheSave()
    {
        Progress.UnlockAge(Era.BronzeAge);
        Purse.SetCurrency(PEBBLES, 42);
        Purse.SetItemCount("Food.Apple", 3);
        Timers.AddNewWaitTimer("Hut:1:Upgrade", Now.AddHours(1), true);
        byte[] blob = Island.CreateFullRawBytes();
        // The first save has to be gone before the second is made, so that the values can come
        // only from the blob.
        Island.Owner.DestroyNow();

        ServerSaveDataManager save = Save();
        save.LoadFromGameContent(blob);
        Assert.Equal(
            (Era.BronzeAge, 42, 3),
            (
                save.Manager<PlayerProgressManager>()!.GetLatestAge(),
                save.Manager<CurrencyManager>()!.GetCurrency(PEBBLES),
                save.Manager<CurrencyManager>()!.GetItemCount("Food.Apple")
            )
        );
        Assert.Equal(TimeSpan.FromHours(1), save.Manager<WaitTimeManager>()!.GetWaitTimer("Hut:1:Upgrade")!.TimeRemaining);
    }

    [Fact]
    public void TheGoldOfOldSavesBecomesPebbles()
    {
        EngineSerializer old = new();
        // The layout is the number of entries, then an ID and an encrypted text for each. The text
        // holds the ID followed by the value, such as gold50.
        old.Serialize(2);
        foreach ((string id, int value) in new[] { ("gold", 50), ("broken", 0) })
        {
            old.Serialize(id);
            old.Serialize(id == "broken" ? "changed by hand" : SecureValueStore.Encrypt(id + value));
        }
        CurrencyData data = new(new EngineSerializer(old.ByteArray), 16, Progress);
        // The 50 moves from gold to pebbles, and an entry that can't be decrypted counts as 0.
        // Energy is missing from the data and starts at its cap.
        Assert.Equal(
            (50, 0, Purse.GetCurrencyCap(ENERGY), 0),
            (data.GetCurrency(PEBBLES), data.GetCurrency("gold"), data.GetCurrency(ENERGY), data.GetCurrency("broken"))
        );
    }

    [Fact]
    public void ExperienceReachesSeveralLevelsAtOnceAndEndsAtTheTop()
    {
        List<(int, int)> levels = [];
        Progress.m_OnLevelAttainedE += (a_Before, a_After) => levels.Add((a_Before, a_After));
        ulong third = PlayerLevelsDatabase.Instance!.GetData("PlayerLevelData.StoneAge.3")!.m_TotalExpRequired;
        Progress.AddPlayerExpInAge(Era.StoneAge, third);
        Progress.AddPlayerExpInAge(Era.StoneAge, 1_000_000);
        Progress.AddPlayerExpInAge(Era.BronzeAge, 5);
        // Each call reports one jump, from the old level to the new one, however many levels lie
        // between. The experience for the Bronze Age, which is not unlocked here, adds no entry.
        Assert.Equal([(1, 3), (3, 10)], levels);
        // Experience beyond the last level is cut to what level 10 requires and not kept as a
        // surplus.
        Assert.Equal(
            PlayerLevelsDatabase.Instance.GetData("PlayerLevelData.StoneAge.10")!.m_TotalExpRequired,
            Progress.CurrentPlayerExpInAge(Era.StoneAge)
        );
        Assert.Equal(
            PlayerLevelsDatabase.Instance.GetData("PlayerLevelData.StoneAge.10")!.m_AgeCurrencyCap,
            Purse.GetCurrencyCap(PEBBLES)
        );
    }

    [Fact]
    public void ALevelGainedOnAnEarlierIslandLowersNoCap()
    {
        const string WISDOM = Constants.CURRENCY_TYPE_WISDOM;
        Progress.UnlockAge(Era.DynastyAge);
        // Brings the caps up to the newly unlocked age before they are noted as the state to
        // compare with.
        Purse.ReloadData();
        (int, int) before = (Purse.GetCurrencyCap(WISDOM), Purse.GetCurrencyCap(ENERGY));
        int pebbles = Purse.GetCurrencyCap(PEBBLES);
        Templates.Define("Era", "<SceneEraHelper sceneEra=\"StoneAge\"/>");
        Templates.Make("Era");
        Progress.AddPlayerExpInAge(Era.StoneAge, PlayerProgressManager.Row(Era.StoneAge, 2)!.m_TotalExpRequired);
        // Wisdom and energy are shared by all ages, so a low level on an early island must not
        // replace their caps. Pebbles belong to that island, and their cap rises.
        Assert.Equal(before, (Purse.GetCurrencyCap(WISDOM), Purse.GetCurrencyCap(ENERGY)));
        Assert.True(Purse.GetCurrencyCap(PEBBLES) > pebbles);
    }

    [Fact]
    public void ALevelUpPaysItsWisdomAndCoinsAboveTheCap()
    {
        Templates.Define("Era", "<SceneEraHelper sceneEra=\"StoneAge\"/>");
        Templates.Make("Era");
        DBData_PlayerLevel second = PlayerProgressManager.Row(Era.StoneAge, 2)!;
        Purse.SetCurrency(Constants.CURRENCY_TYPE_WISDOM, 1000, true);
        Purse.SetCurrency(PEBBLES, 1000, true);
        Progress.AddPlayerExpInAge(Era.StoneAge, second.m_TotalExpRequired);
        // Both rewards are added in full to balances of 1000, and energy is filled up to the cap
        // of the new level.
        Assert.Equal(
            (1000 + second.m_WisdomReward, 1000 + second.m_AgeCurrencyReward, second.m_EnergyCap),
            (Purse.GetCurrency(Constants.CURRENCY_TYPE_WISDOM), Purse.GetCurrency(PEBBLES), Purse.GetCurrency(ENERGY))
        );
    }

    /// <summary>The balance is five below its cap, and the game is closed for a while.</summary>
    [Theory]
    [InlineData(2, 5, 60)]
    [InlineData(10, 2, 120)]
    [InlineData(60, 0, null)]
    public void EnergyComesBackWhileNobodyPlays(int a_Minutes, int a_Missing, int? a_SecondsToNext)
    {
        Purse.SetCurrency(ENERGY, Purse.GetCurrencyCap(ENERGY) - 5);
        // The first regenerator starts the timer and is destroyed, as when the game closes. The
        // second has to make up for the time that passed in between.
        Regenerate().DestroyNow();
        Now = Now.AddMinutes(a_Minutes);
        Regenerate();
        // One unit takes 3 minutes. After 10 minutes 3 units are back, so 2 are missing, and 1
        // minute of the next has passed, which leaves 120 seconds. After an hour the cap is
        // reached and no timer remains, hence null.
        Assert.Equal(a_Missing, Purse.GetCurrencyCap(ENERGY) - Purse.GetCurrency(ENERGY));
        Assert.Equal(a_SecondsToNext, (int?)Timers.GetWaitTimer("CurrencyRegenerator.Tick.energy")?.TimeRemaining.TotalSeconds);

        static SceneObject Regenerate()
        {
            Templates.Define("Regenerator", "<CurrencyRegenerator currencyName=\"energy\"/>");
            SceneObject made = Templates.Make("Regenerator");
            FrameLoop.Step();
            return made;
        }
    }

    [Fact]
    public void AFriendLendsOneTowerADay()
    {
        InvasionData data = new(null, 0);
        data.AddFriendTower(7, "TowerZippy", "Mila");
        // Shares the key 7 with the tower before it and replaces it, but the first friend still
        // counts as used that day.
        data.AddFriendTower(7, "TowerBlossom", "Kofi");
        data.AddPendingInvasion("abc");
        data.AddPendingInvasion("abc");
        data = new(new EngineSerializer(data.GetEngineSerializer().ByteArray), CloudSave.SERVER_SAVE_DATA_VERSION);
        Assert.Equal([new(7, "TowerBlossom", "Kofi")], data.FriendTowers);
        Assert.Equal(["abc"], data.GetAbandonedInvasions());
        Assert.True(data.HasUsedFriendRecently("Mila"));
        Now = Now.Date.AddDays(1);
        Assert.False(data.HasUsedFriendRecently("Mila"));
    }
}
