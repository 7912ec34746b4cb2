/*
 * Turns a player's creatures into save data and back. FlimbosData writes a count and then one
 * record per creature, and its constructor reads them in the same order and groups them by era.
 * Fields are told apart only by position, so Serialize and Deserialize must change together, with
 * a version constant guarding each addition. Care timestamps live outside the creature, in the
 * shared CareStamps tables. ServerSaveDataManager.FlimboData loads and stores the whole set.
 */
namespace Pobbles.Game;

/// <summary>One creature as it is saved.</summary>
public sealed class SingleFlimboData(string a_FlimboTypeID, string a_FlimboName)
{
    /// <summary>
    /// A record of version 12 ends after the name; 13 to 40 add the number, 41 adds three care
    /// times, and 42 adds the last claim.
    /// </summary>
    const int FIRST_VERSION_WITH_NUMBERS = 13;
    const int FIRST_VERSION_WITH_CARE = 41;
    const int FIRST_VERSION_WITH_GIFTS = 42;

    public string FlimboTypeID { get; } = a_FlimboTypeID;
    public string FlimboName { get; } = a_FlimboName;
    public int CurrentLevel { get; set; } = 1;
    public int CurrentExp { get; set; }

    /// <summary>Unique among creatures of the same type; -1 until assigned.</summary>
    public int UniqueID { get; set; } = -1;

    /// <summary>The era that the type id starts with, or <see cref="Era.None"/>.</summary>
    public Era Age { get; } = EnumValidationHelper.ValidEras.GetValueOrDefault(a_FlimboTypeID.Split('.')[0]);

    /// <summary>
    /// Joins type and number, as in "RenaissanceAge.Flimbo.GreatArtist:1". It is empty until a
    /// number is assigned.
    /// </summary>
    public string FlimboUniqueID => UniqueID < 0 || FlimboTypeID == "" ? "" : $"{FlimboTypeID}:{UniqueID}";

    /// <summary>
    /// The value sits in a shared table under FlimboName, so creatures with the same name share one
    /// stamp.
    /// </summary>
    public int skillTimeStamp
    {
        get => CareStamps.Skill[FlimboName];
        set => CareStamps.Skill[FlimboName] = value;
    }
    public int hungerTimeStamp
    {
        get => CareStamps.Hunger[FlimboName];
        set => CareStamps.Hunger[FlimboName] = value;
    }
    public int affectionTimeStamp
    {
        get => CareStamps.Affection[FlimboName];
        set => CareStamps.Affection[FlimboName] = value;
    }
    public int lastClaimTimeStamp
    {
        get => CareStamps.LastClaim[FlimboName];
        set => CareStamps.LastClaim[FlimboName] = value;
    }

    public static SingleFlimboData Deserialize(EngineSerializer a_Reader, int a_Version)
    {
        string type = a_Reader.DeserializeString();
        int level = a_Reader.DeserializeInt();
        int exp = a_Reader.DeserializeInt();
        // The name comes after level and experience in the record, but the constructor needs it,
        // so those two wait in locals.
        SingleFlimboData creature = new(type, a_Reader.DeserializeString()) { CurrentLevel = level, CurrentExp = exp };
        if (a_Version >= FIRST_VERSION_WITH_NUMBERS)
            creature.UniqueID = a_Reader.DeserializeInt();
        if (a_Version >= FIRST_VERSION_WITH_CARE)
        {
            // The time is read even if the table already has one for this name, because the
            // argument is evaluated before the call. That keeps the reader in step with the
            // record.
            CareStamps.Skill.SetIfMissing(creature.FlimboName, a_Reader.DeserializeUnixTime());
            CareStamps.Hunger.SetIfMissing(creature.FlimboName, a_Reader.DeserializeUnixTime());
            CareStamps.Affection.SetIfMissing(creature.FlimboName, a_Reader.DeserializeUnixTime());
        }
        if (a_Version >= FIRST_VERSION_WITH_GIFTS)
            CareStamps.LastClaim.SetIfMissing(creature.FlimboName, a_Reader.DeserializeUnixTime());
        return creature;
    }

    /// <summary>Also assigns <see cref="UniqueID"/> if the creature has none yet.</summary>
    public void Serialize(EngineSerializer a_Writer)
    {
        // Without an IDManager the number stays -1 and is written that way; the next save tries
        // again.
        if (UniqueID < 0)
            UniqueID = IDManager.Instance?.AcquireID(FlimboTypeID) ?? -1;
        SerializeWithoutCare(a_Writer);
        a_Writer.Serialize(skillTimeStamp);
        a_Writer.Serialize(hungerTimeStamp);
        a_Writer.Serialize(affectionTimeStamp);
        a_Writer.Serialize(lastClaimTimeStamp);
    }

    /// <summary>Writes the older record format, which has no care timestamps.</summary>
    internal void SerializeWithoutCare(EngineSerializer a_Writer)
    {
        a_Writer.Serialize(FlimboTypeID);
        a_Writer.Serialize(CurrentLevel);
        a_Writer.Serialize(CurrentExp);
        a_Writer.Serialize(FlimboName);
        a_Writer.Serialize(UniqueID);
    }
}

/// <summary>The creatures that live on a player's islands.</summary>
public sealed class FlimbosData : BaseSerializedData
{
    const int FIRST_VERSION = 2;

    public OrderedDictionary<Era, List<SingleFlimboData>> m_FlimboDataDict { get; } = [];

    public FlimbosData(EngineSerializer? a_Reader, int a_Version)
    {
        if (a_Reader == null || a_Version < FIRST_VERSION)
            return;
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
        {
            SingleFlimboData creature = SingleFlimboData.Deserialize(a_Reader, a_Version);
            // A creature without a valid era is dropped only after its whole record has been read,
            // so the next record starts at the right place. The next save then leaves it out.
            if (creature.Age != Era.None)
                m_FlimboDataDict.OfEra(creature.Age).Add(creature);
        }
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        // Must equal the number of records that follow, because the constructor reads exactly that
        // many.
        writer.Serialize(m_FlimboDataDict.Values.Sum(a_Creatures => a_Creatures.Count));
        foreach (SingleFlimboData creature in m_FlimboDataDict.Values.SelectMany(a_Creatures => a_Creatures))
            creature.Serialize(writer);
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public FlimbosData FlimboData
    {
        get => Read(SaveDataType.Flimbos, static (a_Reader, a_Version) => new FlimbosData(a_Reader, a_Version));
        set => Store(SaveDataType.Flimbos, value);
    }
}
