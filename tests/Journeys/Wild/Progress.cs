/*
 * Takes snapshots of a player's progress as named numbers and finds out whether a later snapshot
 * has lost something. Read fills one from the running game or from the bytes of a save file. Both
 * go through the same Add overload and so use the same names, which makes a shown state comparable
 * with a stored one. Balances makes a separate snapshot, because money may be spent and is not
 * bound to grow like the rest. FindLoss compares two snapshots, and AssertKeptIn turns a loss into
 * a test failure.
 */
namespace Pobbles.Journeys;

/// <summary>A player's named numbers that must not go down.</summary>
sealed class Progress
{
    /// <summary>
    /// Taken when the snapshot is made, also for one read from a file, so it names the user logged
    /// in at that moment.
    /// </summary>
    readonly string? m_Player = ScolaServerManager.GetCurrentUser()?.id;

    public Dictionary<string, long> Values { get; } = [];

    /// <summary>
    /// Reads the game's copy of the save and the island on screen, so that something which was shown but never stored is missed
    /// later.
    /// </summary>
    public static Progress Read()
    {
        ServerSaveDataManager save = ServerSaveDataManager.LocalPlayerInstance!;
        Progress progress = new();
        progress.Add(
            save.BuildingsData,
            save.FlimboData,
            save.TomesData,
            save.ObstaclesData,
            save.QuestsData,
            save.PlayerProgressData,
            save.TutorialData
        );
        // These entries meet those from the save under the same IDs, and the higher number stays.
        foreach (GameEntity_Building building in BuildingManager.Instance!.GetAllInstantiatedBuildings())
            progress.Add(building.EntityUniqueID, building.UpgradeComponent.CurrentLevel);
        foreach (GameEntity_Flimbo creature in FlimboManager.Instance!.ActiveFlimbos)
            progress.Add(creature.FlimboUpgradable.EntityUniqueID, creature.FlimboUpgradable.CurrentLevel);
        foreach (SingleTomeData tome in TomesManager.Instance!.TomesData.Values)
            progress.Add(tome.TomeID, tome.IsDeciphered ? 1 : 0);
        return progress;
    }

    /// <summary>Reads a save file.</summary>
    public static Progress Read(byte[] a_File)
    {
        CloudSave save = CloudSave.Decode(a_File);
        Progress progress = new();
        progress.Add(
            Section(SaveDataType.Buildings, (a_Reader, a_Version) => new BuildingData(a_Reader, a_Version)),
            Section(SaveDataType.Flimbos, (a_Reader, a_Version) => new FlimbosData(a_Reader, a_Version)),
            Section(SaveDataType.Tomes, (a_Reader, a_Version) => new TomeData(a_Reader, a_Version, save.Version, null)),
            Section(SaveDataType.Obstacles, (a_Reader, a_Version) => new ObstacleData(a_Reader, a_Version)),
            Section(SaveDataType.Quests, (a_Reader, a_Version) => new QuestData(a_Reader, a_Version)),
            Section(SaveDataType.PlayerProgress, (a_Reader, a_Version) => new PlayerProgressData(a_Reader, a_Version)),
            Section(SaveDataType.TutorialData, (a_Reader, a_Version) => new TutorialData(a_Reader, a_Version))
        );
        return progress;

        T Section<T>(SaveDataType a_Type, Func<EngineSerializer?, int, T> a_Make)
        {
            // The enum value is the index for both the bytes and the version. A missing or empty
            // section gives a null reader, so the data class is still built and the snapshot can
            // be filled.
            byte[]? bytes = save.Sections[(int)a_Type];
            return a_Make(bytes is { Length: > 0 } ? new(bytes) : null, save.Versions[(int)a_Type]);
        }
    }

    public static Progress Balances()
    {
        Progress balances = new();
        string[] currencies =
        [
            .. EraCurrency.Eras.Select(EraCurrency.Currency),
            Constants.CURRENCY_TYPE_WISDOM,
            Constants.CURRENCY_TYPE_ENERGY,
            Constants.CURRENCY_TYPE_KQ_POBBLE_TICKET,
        ];
        foreach (string currency in currencies)
            balances.Add(currency, CurrencyManager.LocalPlayerInstance!.GetCurrency(currency));
        return balances;
    }

    void Add(
        BuildingData a_Buildings,
        FlimbosData a_Creatures,
        TomeData a_Tomes,
        ObstacleData a_Obstacles,
        QuestData a_Quests,
        PlayerProgressData a_Levels,
        TutorialData a_Tutorial
    )
    {
        foreach (SingleBuildingData building in a_Buildings.m_BuildingsDataDict.Values.SelectMany(a_Era => a_Era.Values))
            Add(building.EntityUniqueID, building.CurrentLevel);
        foreach (SingleFlimboData creature in a_Creatures.m_FlimboDataDict.Values.SelectMany(a_Era => a_Era))
            Add(creature.FlimboUniqueID, creature.CurrentLevel);
        foreach (SingleTomeData tome in a_Tomes.m_TomeDataDict.Values)
            Add(tome.TomeID, tome.IsDeciphered ? 1 : 0);
        // A listed obstacle has no lower state, so its loss shows only as a missing name.
        foreach (string obstacle in a_Obstacles.m_ObstacleDataDict)
            Add(obstacle, 1);
        foreach (SingleQuestData quest in a_Quests.m_QuestDataDict.Values)
            Add(quest.m_QuestID, quest.m_QuestRewardReceived ? 1 : 0);
        // The prefix keeps levels and tutorial sections apart from the bare IDs used above.
        foreach (Era era in a_Levels.GetUnlockedAges())
            Add($"Level in {era}", a_Levels.GetPlayerProgressDataForAge(era)!.PlayerLevel);
        foreach (ETutorialSection section in Enum.GetValues<ETutorialSection>().SkipLast(1))
            Add($"Tutorial {section}", a_Tutorial.IsTutorialSectionCompleted(section) ? 1 : 0);
    }

    public void AssertKeptIn(Progress a_Later)
    {
        if (FindLoss(a_Later) is { } loss)
            Assert.Fail($"Progress is lost: {loss}.");
    }

    /// <summary>Describes what is missing in later progress. Null if nothing is, or if it is another player's.</summary>
    public string? FindLoss(Progress a_Later)
    {
        if (a_Later.m_Player != m_Player)
            return null;
        foreach ((string name, long value) in Values)
        {
            // The default of -1 lies below the 0 of an undeciphered tome or an open quest, so a
            // vanished entry counts as a loss even if its value was 0.
            long later = a_Later.Values.GetValueOrDefault(name, -1);
            // A level that goes from 3 to 2 gives "was 3 and is 2", a missing one "was 3 and is
            // gone". The search ends at the first loss, and names found only in the later snapshot
            // are ignored.
            if (later < value)
                return $"{name} was {value} and is {(later < 0 ? "gone" : later)}";
        }
        return null;
    }

    /// <summary>
    /// Keeps the higher of two numbers under one name: 2 in the save and 3 on the island give 3. A
    /// new name is compared with its own value and so is stored unchanged.
    /// </summary>
    void Add(string a_Name, long a_Value) => Values[a_Name] = Math.Max(a_Value, Values.GetValueOrDefault(a_Name, a_Value));
}
