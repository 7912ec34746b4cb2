/*
 * Takes snapshots of a player's progress as named numbers and fails a test when a later one has
 * lost something. Read gathers them from the save and from the running managers, Balances from the
 * currency manager, and both store them through Add. AssertKeptIn is called on the earlier
 * snapshot and is given the later one. The local player's save and managers must exist before a
 * snapshot is taken.
 */
namespace Pobbles.Playthrough;

/// <summary>A player's named numbers that must not go down.</summary>
sealed class Progress
{
    /// <summary>
    /// Read at construction, so a snapshot remembers who was signed in at that moment; null if
    /// nobody was.
    /// </summary>
    readonly string? m_Player = ScolaServerManager.GetCurrentUser()?.id;

    public Dictionary<string, long> Values { get; } = [];

    /// <summary>Reads the save and the island on screen, so that something which was shown but never stored is missed later.</summary>
    public static Progress Read()
    {
        ServerSaveDataManager save = ServerSaveDataManager.LocalPlayerInstance!;
        Progress progress = new();
        foreach (SingleBuildingData building in save.BuildingsData.m_BuildingsDataDict.Values.SelectMany(a_Era => a_Era.Values))
            progress.Add(building.EntityUniqueID, building.CurrentLevel);
        foreach (SingleBuildingData building in BuildingManager.Instance!.BuildingsData.Values)
            progress.Add(building.EntityUniqueID, building.CurrentLevel);
        foreach (SingleFlimboData creature in save.FlimboData.m_FlimboDataDict.Values.SelectMany(a_Era => a_Era))
            progress.Add(creature.FlimboUniqueID, creature.CurrentLevel);
        foreach (SingleTomeData tome in TomesManager.Instance!.TomesData.Values)
            progress.Add(tome.TomeID, tome.IsDeciphered ? 1 : 0);
        foreach (string obstacle in save.ObstaclesData.m_ObstacleDataDict)
            progress.Add(obstacle, 1);
        // A quest without a received reward still gets a 0, so it may rise to 1 later but must not
        // vanish.
        foreach (SingleQuestData quest in save.QuestsData.m_QuestDataDict.Values)
            progress.Add(quest.m_QuestID, quest.m_QuestRewardReceived ? 1 : 0);
        foreach ((Era era, int level) in PlayerProgressManager.LocalPlayerInstance!.GetLevelInAllUnlockedAges())
            progress.Add($"Level in {era}", level);
        TutorialData tutorial = save.TutorialData;
        // GetValues sorts by number, so SkipLast leaves out the section with the highest one.
        IEnumerable<ETutorialSection> sections = Enum.GetValues<ETutorialSection>().SkipLast(1);
        foreach (ETutorialSection section in sections.Where(tutorial.IsTutorialSectionCompleted))
            progress.Add($"Tutorial {section}", 1);
        return progress;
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

    /// <summary>Does nothing if the later progress is another player's.</summary>
    public void AssertKeptIn(Progress a_Later)
    {
        if (a_Later.m_Player != m_Player)
            return;
        foreach ((string name, long value) in Values)
        {
            // A name that is missing later becomes -1, so even a recorded 0 counts as lost and is
            // reported as "gone".
            long later = a_Later.Values.GetValueOrDefault(name, -1);
            if (later < value)
                Assert.Fail($"Progress is lost: {name} was {value} and is {(later < 0 ? "gone" : later)}.");
        }
    }

    /// <summary>
    /// Keeps the higher number if a name comes twice: level 2 in the save and level 3 on screen
    /// give 3. A first value is compared with itself and so is stored unchanged.
    /// </summary>
    void Add(string a_Name, long a_Value) => Values[a_Name] = Math.Max(a_Value, Values.GetValueOrDefault(a_Name, a_Value));
}
