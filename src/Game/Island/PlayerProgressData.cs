/*
 * Holds and serialises one experience and level entry per unlocked era, along with the era
 * unlocked last. The constructor reads a save of any supported version, and ReadSingleProgress
 * handles those older than separate eras. GetEngineSerializer writes only the newest layout, so
 * its order of fields must stay in step with the constructor's reads. Changing an entry saves
 * nothing by itself: the owner has to assign the whole object to
 * ServerSaveDataManager.PlayerProgressData.
 */
using System.Collections;

namespace Pobbles.Game;

/// <summary>A player's experience and level in one era.</summary>
public sealed class AgeProgressData(Era a_Age)
{
    public Era Age { get; } = a_Age;
    public ulong PlayerExp { get; set; }
    public int PlayerLevel { get; set; } = 1;

    /// <summary>The level that the player was last congratulated on.</summary>
    public int CelebratedLevel { get; set; } = 1;
}

/// <summary>The eras that are open to a player, with experience and level in each. An era without an entry is locked.</summary>
public sealed class PlayerProgressData : BaseSerializedData
{
    /// <summary>
    /// Each constant is the first save version that has the named field or layout. A new field
    /// needs a constant of its own, or older saves are read out of step.
    /// </summary>
    const int FIRST_VERSION_WITH_TOTAL = 22;
    const int FIRST_VERSION_WITH_ERAS = 28;
    const int FIRST_VERSION_WITH_LATEST_ERA = 31;
    const int FIRST_VERSION_WITH_CELEBRATED_LEVEL = 45;

    /// <summary>The eras in reverse order of play, which differs from the order of the enum values.</summary>
    static readonly Era[] s_LatestFirst = [Era.RenaissanceAge, Era.DynastyAge, Era.BronzeAge, Era.StoneAge];

    readonly SortedDictionary<Era, AgeProgressData> m_PlayerAgeProgressData = [];

    public Era MostRecentlyUnlockedAge { get; private set; }

    public PlayerProgressData(EngineSerializer? a_Reader, int a_Version)
    {
        // Without a reader the object stays empty, with no era unlocked.
        // PlayerProgressManager.DoLoadData then opens the Stone Age.
        if (a_Reader == null)
            return;
        if (a_Version < FIRST_VERSION_WITH_ERAS)
        {
            ReadSingleProgress(a_Reader, a_Version);
            return;
        }
        if (a_Version >= FIRST_VERSION_WITH_LATEST_ERA)
            MostRecentlyUnlockedAge = (Era)a_Reader.DeserializeInt();
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
        {
            AgeProgressData age = new((Era)a_Reader.DeserializeInt())
            {
                PlayerExp = a_Reader.DeserializeUlong(),
                PlayerLevel = a_Reader.DeserializeInt(),
            };
            // Saves without this field count each level as already shown, so loading one does not
            // bring up popups for old level-ups.
            age.CelebratedLevel = a_Version >= FIRST_VERSION_WITH_CELEBRATED_LEVEL ? a_Reader.DeserializeInt() : age.PlayerLevel;
            // If an era occurs twice, the first entry wins. The duplicate's fields have been read
            // by now, so the reader is still at the start of the next entry.
            m_PlayerAgeProgressData.TryAdd(age.Age, age);
        }
        // Saves of versions 28 to 30 do not contain the latest era, so it is derived from the
        // order of play: with Stone and Bronze unlocked, it is the Bronze Age.
        if (MostRecentlyUnlockedAge == Era.None)
            MostRecentlyUnlockedAge = s_LatestFirst.FirstOrDefault(IsAgeUnlocked);
    }

    /// <summary>
    /// Reads the old format, which has one level and experience total for all eras. The Stone Age is always unlocked.
    /// </summary>
    void ReadSingleProgress(EngineSerializer a_Reader, int a_Version)
    {
        // A stored level of 0 becomes 1, and one above the maximum becomes the maximum, so that a
        // row can exist for it.
        int level = Math.Clamp((int)a_Reader.DeserializeShort(), 1, Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE);
        // The older total is signed. A negative value becomes 0 here, as a plain cast would turn
        // it into a huge number.
        ulong exp =
            a_Version < FIRST_VERSION_WITH_TOTAL ? (ulong)Math.Max(0, a_Reader.DeserializeLong()) : a_Reader.DeserializeUlong();
        BitArray? unlocked = a_Reader.DeserializeBitArray();
        foreach (Era era in new[] { Era.StoneAge, Era.BronzeAge, Era.DynastyAge })
        {
            // The bit at an era's enum value tells whether it is unlocked. A missing or too short
            // array makes the comparison false, which leaves the era locked.
            bool isUnlocked = era == Era.StoneAge || (unlocked?.Length > (int)era && unlocked[(int)era]);
            if (!isUnlocked)
                continue;
            // The top level's requirement caps the old shared total, which could exceed what a
            // single era allows.
            string topLevelID = PlayerLevelsDatabase.LevelID(era, Constants.PLAYER_LEVEL_MAXIMUM_PER_AGE);
            if (PlayerLevelsDatabase.Instance?.GetData(topLevelID) is not { } top)
                return;

            m_PlayerAgeProgressData[era] = new(era)
            {
                PlayerLevel = level,
                CelebratedLevel = level,
                PlayerExp = Math.Min(exp, top.m_TotalExpRequired),
            };
        }
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize((int)MostRecentlyUnlockedAge);
        writer.Serialize(m_PlayerAgeProgressData.Count);
        foreach (AgeProgressData age in m_PlayerAgeProgressData.Values)
        {
            writer.Serialize((int)age.Age);
            writer.Serialize(age.PlayerExp);
            writer.Serialize(age.PlayerLevel);
            writer.Serialize(age.CelebratedLevel);
        }
        return writer;
    }

    /// <summary>Returns null if the era is locked.</summary>
    public AgeProgressData? GetPlayerProgressDataForAge(Era a_Age) => m_PlayerAgeProgressData.GetValueOrDefault(a_Age);

    public AgeProgressData? PlayerProgressDataForCurrentAge => GetPlayerProgressDataForAge(SceneEraHelper.CurrentEra);

    public bool IsAgeUnlocked(Era a_Age) => m_PlayerAgeProgressData.ContainsKey(a_Age);

    public Era GetLatestAge() => MostRecentlyUnlockedAge;

    /// <summary>Sorted by enum value, not by order of play.</summary>
    public Era[] GetUnlockedAges() => [.. m_PlayerAgeProgressData.Keys];

    /// <summary>
    /// Refuses Era.None and eras already open, leaving their progress untouched. A new entry starts
    /// at level 1 with no experience.
    /// </summary>
    public bool AddNewAgeProgressDataForAge(Era a_Age, bool a_SetAsMostRecent)
    {
        if (a_Age == Era.None || !m_PlayerAgeProgressData.TryAdd(a_Age, new(a_Age)))
            return false;
        if (a_SetAsMostRecent)
            MostRecentlyUnlockedAge = a_Age;
        return true;
    }

    /// <summary>
    /// Eras that are locked but not yet released do not count.
    /// </summary>
    public bool HasAnyMoreAgesLeftToUnlock() => EraCurrency.Eras.Any(a_Age => !IsAgeUnlocked(a_Age) && IsAgeEnabled(a_Age));

    /// <summary>Whether the remote configuration has released the era.</summary>
    public static bool IsAgeEnabled(Era a_Age) =>
        a_Age switch
        {
            Era.RenaissanceAge => Constants.RENAISSANCE_AGE_ENABLED,
            Era.DynastyAge => Constants.DYNASTY_AGE_ENABLED,
            _ => true,
        };
}

public sealed partial class ServerSaveDataManager
{
    public PlayerProgressData PlayerProgressData
    {
        get => Read(SaveDataType.PlayerProgress, static (a_Reader, a_Version) => new PlayerProgressData(a_Reader, a_Version));
        set => Store(SaveDataType.PlayerProgress, value);
    }
}
