/*
 * Checks how each section of a save is read from its old layouts and written in the current one. A
 * table of cases holds the stored bytes, their version and the bytes expected today. Save wraps
 * one section in a whole save, Load gives it to a new manager, and Read picks the section's data,
 * whose serializer gives the bytes to compare. The same table also feeds the tests with cut
 * sections and false entry counts. The device clock stands still, because missing times are filled
 * with the current one.
 */
namespace Pobbles.Game.Tests;

/// <summary>Checks the bytes of the save sections in all old versions and in the current one.</summary>
[Collection("Engine")]
public sealed class SectionTests : EngineTest
{
    const int NOW = 1_700_000_000;
    const string LIBRARY = "Building.BronzeAge.Library",
        POBBLE = "StoneAge.Flimbo.Vodorav",
        TOME = "StoneAge.Tome.School";
    /// <summary>
    /// Three dates with the same clock reading that differ only in their kind. The timer cases use
    /// them to show that a date stored as local is relabelled as UTC without its hours being
    /// shifted.
    /// </summary>
    static readonly DateTime s_Date = new(2026, 3, 1),
        s_LocalDate = new(2026, 3, 1, 0, 0, 0, DateTimeKind.Local),
        s_UtcDate = new(2026, 3, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// xUnit makes a new instance for each test, so the clock is set again before every case.
    /// </summary>
    public SectionTests() => Clock.Device = () => DateTime.UnixEpoch.AddSeconds(NOW);

    /// <summary>
    /// The type of each value decides its width: 2 takes four bytes and (byte)2 takes one, so a
    /// cast in the table is part of the layout. A type without a case below is skipped without an
    /// error, so a new type needs a case here.
    /// </summary>
    static byte[] Bytes(params object[] a_Values)
    {
        EngineSerializer writer = new();
        foreach (object value in a_Values)
        {
            switch (value)
            {
                case int number:
                    writer.Serialize(number);
                    break;
                case byte number:
                    writer.Serialize(number);
                    break;
                case float number:
                    writer.Serialize(number);
                    break;
                case string text:
                    writer.Serialize(text);
                    break;
                case bool flag:
                    writer.Serialize(flag);
                    break;
                case DateTime date:
                    writer.Serialize(date);
                    break;
            }
        }
        return writer.ByteArray;
    }

    /// <summary>
    /// What is both the name of the case and the key by which the tests find it, so it must be
    /// unique. Stored is in the layout of Version, Today in the current one.
    /// </summary>
    sealed record Case(string What, SaveDataType Section, int Version, byte[] Stored, byte[] Today);

    /// <summary>
    /// Static fields are set in the order of the text, so the table must stay below the dates it
    /// uses. The first number of a section is its count of entries. Fields that an old version
    /// lacks get a default: buildings of version 18 get a bonus of 0, creatures of version 12 get
    /// the number -1 and NOW for their four times. Entries that can't be used are dropped: of two
    /// buildings with the same type and number the first stays, and the creature of the unknown era
    /// "Moon" disappears.
    /// </summary>
    static readonly Case[] s_Cases =
    [
        Same(
            "buildings",
            SaveDataType.Buildings,
            2,
            "StoneAge",
            "Building.StoneAge.Hut",
            1,
            0f,
            5,
            6,
            1,
            false,
            "BronzeAge",
            LIBRARY,
            3,
            .25f,
            10,
            12,
            2,
            true,
            1,
            LIBRARY + ":3",
            s_Date,
            2,
            "ann",
            "bob"
        ),
        new(
            "buildings without damage",
            SaveDataType.Buildings,
            37,
            Bytes(1, "BronzeAge", LIBRARY, 3, .25f, 10, 12, 2, 0),
            Bytes(1, "BronzeAge", LIBRARY, 3, .25f, 10, 12, 2, false, 0)
        ),
        new(
            "buildings without eras and help",
            SaveDataType.Buildings,
            19,
            Bytes(1, "?", LIBRARY, 3, .25f, 10, 12, 2),
            Bytes(1, "StoneAge", LIBRARY, 3, .25f, 10, 12, 2, false, 0)
        ),
        new(
            "buildings without bonus",
            SaveDataType.Buildings,
            18,
            Bytes(1, "?", LIBRARY, 3, 10, 12, 2),
            Bytes(1, "StoneAge", LIBRARY, 3, 0f, 10, 12, 2, false, 0)
        ),
        new("no buildings yet", SaveDataType.Buildings, 1, Bytes(1, 2, 3), Bytes(0, 0)),
        new(
            "a building twice, and one without a type",
            SaveDataType.Buildings,
            43,
            Bytes(
                3,
                "StoneAge",
                LIBRARY,
                3,
                0f,
                1,
                1,
                2,
                false,
                "StoneAge",
                LIBRARY,
                3,
                0f,
                9,
                9,
                9,
                false,
                "StoneAge",
                "",
                4,
                0f,
                1,
                1,
                1,
                false,
                0
            ),
            Bytes(1, "StoneAge", LIBRARY, 3, 0f, 1, 1, 2, false, 0)
        ),
        Same("upgrades", SaveDataType.UpgradeProgress, 2, LIBRARY + ":3:Upgrade", (byte)2, "x", (byte)255),
        Same("obstacles", SaveDataType.Obstacles, 2, "StoneAge.Obstacle.1", "Dynasty.Obstacle.33"),
        Same("creatures", SaveDataType.Flimbos, 1, POBBLE, 3, 450, "Anna", 7, NOW - 40, NOW - 30, NOW - 20, NOW - 10),
        new(
            "creatures without gifts",
            SaveDataType.Flimbos,
            41,
            Bytes(1, POBBLE, 3, 450, "Berta", 7, NOW - 40, NOW - 30, NOW - 20),
            Bytes(1, POBBLE, 3, 450, "Berta", 7, NOW - 40, NOW - 30, NOW - 20, NOW)
        ),
        new(
            "creatures without care",
            SaveDataType.Flimbos,
            40,
            Bytes(1, POBBLE, 3, 450, "Clara", 7),
            Bytes(1, POBBLE, 3, 450, "Clara", 7, NOW, NOW, NOW, NOW)
        ),
        new(
            "creatures without numbers",
            SaveDataType.Flimbos,
            12,
            Bytes(1, POBBLE, 3, 450, "Dora"),
            Bytes(1, POBBLE, 3, 450, "Dora", -1, NOW, NOW, NOW, NOW)
        ),
        new(
            "a creature of no era",
            SaveDataType.Flimbos,
            40,
            Bytes(2, "Moon.Flimbo", 1, 0, "Emma", 1, POBBLE, 1, 0, "Frida", 2),
            Bytes(1, POBBLE, 1, 0, "Frida", 2, NOW, NOW, NOW, NOW)
        ),
        new("no creatures yet", SaveDataType.Flimbos, 1, Bytes(1, 2), Bytes(0)),
        Same("tomes", SaveDataType.Tomes, 2, TOME, true, false, "y", false, true, 1, "TomeManager.Decipher.y"),
        new("tomes without timers", SaveDataType.Tomes, 11, Bytes(1, TOME, true, true), Bytes(1, TOME, true, true, 0)),
        new(
            "tomes without alerts",
            SaveDataType.Tomes,
            7,
            Bytes(2, TOME, true, "y", false),
            Bytes(2, TOME, true, false, "y", false, false, 0)
        ),
        Same(
            "collectibles",
            SaveDataType.Collectibles,
            2,
            "StoneAge",
            2,
            1f,
            2f,
            3f,
            "pebble",
            12,
            "BronzeAge",
            1,
            4f,
            5f,
            6f,
            TOME
        ),
        new(
            "collectibles without eras",
            SaveDataType.Collectibles,
            25,
            Bytes(1, 1, 4f, 5f, 6f, TOME),
            Bytes(1, "StoneAge", 1, 4f, 5f, 6f, TOME)
        ),
        new(
            "a collectible of an unknown kind",
            SaveDataType.Collectibles,
            25,
            Bytes(3, 1, 4f, 5f, 6f, TOME, 3, 0, 0, 0, 0),
            Bytes(1, "StoneAge", 1, 4f, 5f, 6f, TOME)
        ),
        Same("timers", SaveDataType.WaitTimer, 1, "Explore.StoneAge", s_UtcDate, s_UtcDate.AddHours(1), true),
        new(
            "timers marked as local",
            SaveDataType.WaitTimer,
            43,
            Bytes(1, "Explore.StoneAge", s_LocalDate, s_LocalDate.AddHours(1), true),
            Bytes(1, "Explore.StoneAge", s_UtcDate, s_UtcDate.AddHours(1), true)
        ),
        Same("events", SaveDataType.GameEvents, 2, "EventID.ObstacleCleared", 7, "EventID.TomeFound", 2),
        new(
            "obstacles of no era among the events",
            SaveDataType.GameEvents,
            33,
            Bytes(3, "EventID.ObstacleCleared", 7, "EventID.TomeFound", 1, "EventID.TomeFound", 2),
            Bytes(1, "EventID.TomeFound", 2)
        ),
        Same("badges", SaveDataType.Badges, 2, "Badge.QuizMastery", 12, 2, true, "Badge.HelpFriends", 0, 1, false),
    ];

    /// <summary>
    /// For the current version the stored bytes are also the expected ones, so reading and writing
    /// must give back exactly what was there.
    /// </summary>
    static Case Same(string a_What, SaveDataType a_Section, params object[] a_Values) =>
        new(a_What, a_Section, CloudSave.SERVER_SAVE_DATA_VERSION, Bytes(a_Values), Bytes(a_Values));

    /// <summary>
    /// Hands out only the names, which xUnit can show and pass on easily; the tests look up the
    /// case itself.
    /// </summary>
    public static TheoryData<string> AllCases => [.. s_Cases.Select(a_Case => a_Case.What)];

    /// <summary>
    /// The last arm takes all other sections to the timers, so a case for a further section needs
    /// its own arm here.
    /// </summary>
    static BaseSerializedData Read(ServerSaveDataManager a_Manager, SaveDataType a_Section) =>
        a_Section switch
        {
            SaveDataType.Buildings => a_Manager.BuildingsData,
            SaveDataType.UpgradeProgress => a_Manager.UpgradeProgressData,
            SaveDataType.Obstacles => a_Manager.ObstaclesData,
            SaveDataType.Flimbos => a_Manager.FlimboData,
            SaveDataType.Tomes => a_Manager.TomesData,
            SaveDataType.Collectibles => a_Manager.CollectiblesData,
            SaveDataType.GameEvents => a_Manager.GameEventsData,
            SaveDataType.Badges => a_Manager.BadgesData,
            _ => a_Manager.WaitTimeData,
        };

    /// <summary>A save of that version, as after a download.</summary>
    static byte[] Save(SaveDataType a_Section, int a_Version, byte[] a_Bytes)
    {
        EngineSerializer save = new();
        save.Serialize(a_Version);
        // The owner stamp is in the layout from version 32 on. Writing it for an older version
        // would shift everything after it.
        if (a_Version >= 32)
            save.Serialize("");
        // A count of zero section versions makes each section take the version of the whole save,
        // which is how a case chooses the layout to be read.
        save.Serialize(0);
        foreach (SaveDataType section in Enum.GetValues<SaveDataType>())
            save.Serialize(section == a_Section ? a_Bytes : null);
        return [CloudSave.SERVER_SAVE_COMPRESSION_ID, .. HelperFunctions.Compress(save.ByteArray)];
    }

    static ServerSaveDataManager Load(SaveDataType a_Section, int a_Version, byte[] a_Bytes)
    {
        ServerSaveDataManager manager = new SceneObject("Save").Add<ServerSaveDataManager>();
        // Loading succeeds even if the section inside is damaged. Such damage shows only in the
        // section's data and in IsSavingDisabled.
        Assert.True(manager.LoadFromGameContent(Save(a_Section, a_Version, a_Bytes)));
        return manager;
    }

    [Theory]
    [MemberData(nameof(AllCases))]
    public void EveryVersionIsReadAndWrittenAsToday(string a_Case)
    {
        Case expected = Array.Find(s_Cases, a_One => a_One.What == a_Case)!;
        Assert.Equal(
            expected.Today,
            Read(Load(expected.Section, expected.Version, expected.Stored), expected.Section).GetEngineSerializer().ByteArray
        );
    }

    [Theory]
    [MemberData(nameof(AllCases))]
    public void ASectionThatWasCutOffIsShownAsEmptyAndNeverReplaced(string a_Case)
    {
        Case whole = Array.Find(s_Cases, a_One => a_One.What == a_Case)!;
        // In version 1 these sections did not exist yet and their bytes are ignored, so damaging
        // them would show nothing.
        if (whole.Version == 1)
            return;
        // One copy claims int.MaxValue entries in its first four bytes, the other lacks its last
        // byte.
        byte[] tooMany = [.. BitConverter.GetBytes(int.MaxValue), .. whole.Stored[4..]],
            cut = whole.Stored[..^1];
        // A section of zero bytes gives the empty form to compare with, which differs by section:
        // buildings end up as two zero counts, creatures as one.
        byte[] empty = Read(Load(whole.Section, whole.Version, []), whole.Section).GetEngineSerializer().ByteArray;
        // Reading stops at a collectible of an unknown kind: that case claims 3 entries, holds two
        // and yields one. Its end and its count are thus never reached, so the filter leaves no
        // damaged copy of it to try.
        foreach (byte[] damaged in new[] { cut, tooMany }.Where(a_Bytes => whole.What != "a collectible of an unknown kind"))
        {
            ServerSaveDataManager manager = Load(whole.Section, whole.Version, damaged);
            Assert.Equal(empty, Read(manager, whole.Section).GetEngineSerializer().ByteArray);
            // The player sees an empty section, so a save now would overwrite the stored one with
            // nothing. Saving has to be off to prevent that.
            Assert.True(manager.IsSavingDisabled);
        }
    }

    [Theory]
    [MemberData(nameof(AllCases))]
    public void AFriendsSectionWithAbsurdlyManyEntriesIsRefusedAtOnce(string a_Case)
    {
        Case honest = Array.Find(s_Cases, a_One => a_One.What == a_Case)!;
        if (honest.Version == 1)
            return;
        // The count is false but small enough to be believed by a mere check for negative or huge
        // numbers. The friend's save as a whole still loads; the refusal comes when the section is
        // read and appears only in the log.
        byte[] forged = [.. BitConverter.GetBytes(100_000), .. honest.Stored[4..]];
        ServerSaveDataManager friend = ServerSaveDataManager.SetupSaveDataForRemotePlayer(null);
        Assert.True(friend.LoadRemotePlayersData(Save(honest.Section, honest.Version, forged), "eve"));
        Read(friend, honest.Section);
        Assert.Contains(Lines, a_Line => a_Line.Contains("There are too many entries: 100000."));
    }

    /// <summary>
    /// The same bytes are loaded as version 33 and as version 34, and only the older one asks for
    /// the conversion.
    /// </summary>
    [Fact]
    public void OldIslandsDoNotKnowInWhichEraAnObstacleWasCleared() =>
        Assert.Equal(
            [true, false],
            new[] { 33, 34 }.Select(a_Version =>
                Load(
                    SaveDataType.Obstacles,
                    a_Version,
                    Bytes(1, "StoneAge.Obstacle.1")
                ).ObstaclesData.AgeSpecificTrackingConversionRequired
            )
        );

    /// <summary>The first version in which the celebrated level is saved is 45.</summary>
    [Fact]
    public void OldIslandsHaveCelebratedTheirLevelAlready() =>
        Assert.Equal(
            [3, 2],
            new[] { 44, 45 }.Select(a_Version =>
                Load(SaveDataType.PlayerProgress, a_Version, Bytes((int)Era.StoneAge, 1, (int)Era.StoneAge, 500, 0, 3, 2))
                    .PlayerProgressData.GetPlayerProgressDataForAge(Era.StoneAge)!
                    .CelebratedLevel
            )
        );

    [Fact]
    public void CreaturesOfOneNameAreCaredForTogetherAndNeverInTheFuture()
    {
        // Both objects have the same kind and name and therefore share their times. The time 500
        // seconds ahead is cut back to NOW, which the second object then reports.
        SingleFlimboData one = new(POBBLE, "Greta") { hungerTimeStamp = NOW + 500 },
            other = new(POBBLE, "Greta");
        Assert.Equal(NOW, other.hungerTimeStamp);
        other.hungerTimeStamp = NOW - 500;
        Load(SaveDataType.Flimbos, 43, Bytes(1, POBBLE, 1, 0, "Greta", 1, NOW - 9, NOW - 9, NOW - 9, NOW - 9))
            .FlimboData.GetEngineSerializer();
        // For each need the older time remains. Hunger was at NOW - 500, so the loaded NOW - 9
        // doesn't replace it, while the skill time goes back from NOW to NOW - 9.
        Assert.Equal((NOW - 500, NOW - 9), (one.hungerTimeStamp, one.skillTimeStamp));
    }
}
