using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// Converts a hand-written island from assets/SaveData into a player's save. Each entry of the file is an era with the
/// player's level, followed by its buildings, creatures and cleared obstacles. The first era is the current one.
/// </summary>
sealed class AuthoredIsland
{
    /// <summary>The last save version without care timestamps. Creatures loaded from it always start fully cared for.</summary>
    const int VERSION_WITHOUT_CARE = 40;

    readonly PlayerProgressData m_Progress = new(null, CloudSave.SERVER_SAVE_DATA_VERSION);
    readonly BuildingData m_Buildings = new(null, CloudSave.SERVER_SAVE_DATA_VERSION);
    readonly UpgradeProgressData m_Upgrades = new(null);
    readonly ObstacleData m_Obstacles = new(null, CloudSave.SERVER_SAVE_DATA_VERSION);
    readonly EntityIDData m_EntityIDs = new(null, CloudSave.SERVER_SAVE_DATA_VERSION);
    readonly List<SingleFlimboData> m_Creatures = [];

    public AuthoredIsland(string a_File, string a_Text)
    {
        foreach (TextEntry entry in TextEntry.Read(a_File, a_Text))
            Add(entry);
    }

    /// <summary>The sum of the player's levels in all eras.</summary>
    public int CumulativeLevel =>
        m_Progress.GetUnlockedAges().Sum(a_Age => m_Progress.GetPlayerProgressDataForAge(a_Age)!.PlayerLevel);

    public static CloudSave Read(string a_File, string a_Text) => new AuthoredIsland(a_File, a_Text).ToSave();

    void Add(TextEntry a_Entry)
    {
        if (
            !EnumValidationHelper.ValidEras.TryGetValue(a_Entry.Name, out Era age)
            || !m_Progress.AddNewAgeProgressDataForAge(age, m_Progress.GetLatestAge() == Era.None)
        )
        {
            throw a_Entry.Head.Error("expected an era that has not been listed yet");
        }
        if (!a_Entry.Head.Take("level"))
            throw a_Entry.Head.Error("expected 'level' and the player's level");
        AgeProgressData progress = m_Progress.GetPlayerProgressDataForAge(age)!;
        progress.PlayerLevel = progress.CelebratedLevel = a_Entry.Head.Integer("the player's level");
        foreach (Words line in a_Entry.Lines)
        {
            switch (line.Next("a keyword"))
            {
                case "building":
                    AddBuildings(age, line);
                    break;
                case "creature":
                    AddCreature(age, line);
                    break;
                case "cleared":
                    ClearObstacles(line);
                    break;
                default:
                    throw line.Error("expected building, creature or cleared");
            }
            if (!line.End)
                throw line.Error($"expected the end, found '{line.Ahead}'");
        }
    }

    /// <summary>Reads a line such as "building StrawHut 3 at -2 5, 4 6": two huts of level 3.</summary>
    void AddBuildings(Era a_Age, Words a_Line)
    {
        string type = $"Building.{a_Age}.{a_Line.Next("a building")}";
        int level = a_Line.Integer("a level");
        if (!a_Line.Take("at"))
            throw a_Line.Error("expected 'at' and the places");
        foreach (float[] place in a_Line.Points(2, "points of x and z"))
        {
            int number = m_EntityIDs.m_IDsDict[type] = m_EntityIDs.m_IDsDict.GetValueOrDefault(type) + 1;
            SingleBuildingData building = new(a_Age, type, number)
            {
                CurrentLevel = level,
                GridCoordinate = IslandGrid.NodeAt(new Vector2(place[0], place[1])),
            };
            m_Buildings.Add(building);
            m_Upgrades.m_UpgradesProgress[building.EntityUniqueID + ":Upgrade"] = level;
        }
    }

    /// <summary>Reads a line such as "creature Vodorav 1 Zippy level 3". Kind and number form the id in the FlimboInfo table.</summary>
    void AddCreature(Era a_Age, Words a_Line)
    {
        string kind = $"{a_Age}.Flimbo.{a_Line.Next("a kind")}";
        int number = a_Line.Integer("a number");
        string name = a_Line.Next("a name");
        while (!a_Line.End && !a_Line.Take("level"))
            name += " " + a_Line.Next("a name");
        m_Creatures.Add(new(kind, name) { UniqueID = number, CurrentLevel = a_Line.Integer("a level") });
        m_EntityIDs.m_IDsDict[kind] = Math.Max(number, m_EntityIDs.m_IDsDict.GetValueOrDefault(kind));
    }

    /// <summary>Reads a line such as "cleared StoneAge.Obstacle 20": obstacles 1 to 20 are cleared.</summary>
    void ClearObstacles(Words a_Line)
    {
        string kind = a_Line.Next("the prefix of the obstacle ids");
        for (int number = a_Line.Integer("how many"); number > 0; number--)
            m_Obstacles.m_ObstacleDataDict.Add($"{kind}.{number}");
    }

    public CloudSave ToSave()
    {
        CloudSave save = new();
        void Store(SaveDataType a_Type, EngineSerializer a_Record) => save.Sections[(int)a_Type] = a_Record.ByteArray;
        Store(SaveDataType.PlayerProgress, m_Progress.GetEngineSerializer());
        Store(SaveDataType.Buildings, m_Buildings.GetEngineSerializer());
        Store(SaveDataType.UpgradeProgress, m_Upgrades.GetEngineSerializer());
        Store(SaveDataType.Obstacles, m_Obstacles.GetEngineSerializer());
        Store(SaveDataType.EntityIDs, m_EntityIDs.GetEngineSerializer());
        Store(SaveDataType.Flimbos, CreaturesWithoutCare());
        save.Versions[(int)SaveDataType.Flimbos] = VERSION_WITHOUT_CARE;
        return save;
    }

    EngineSerializer CreaturesWithoutCare()
    {
        EngineSerializer writer = new();
        writer.Serialize(m_Creatures.Count);
        foreach (SingleFlimboData creature in m_Creatures)
            creature.SerializeWithoutCare(writer);
        return writer;
    }
}
