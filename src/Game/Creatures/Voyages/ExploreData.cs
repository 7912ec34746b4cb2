/*
 * Holds the uncollected voyages of the save data and converts them to and from the serializer. The
 * constructor must read in exactly the order in which GetEngineSerializer writes: the count, a
 * timer name and a creature ID per voyage, then the last explorer. ServerSaveDataManager reads and
 * stores the whole object under the ExploreEvents key.
 */
namespace Pobbles.Game;

/// <summary>A voyage whose reward has not been collected yet.</summary>
public sealed record SingleExploreData(string m_WaitTimerName, string m_FlimboUniqueID);

/// <summary>A player's voyages, at most one per era, by the name of their timers.</summary>
public sealed class ExploreData : BaseSerializedData
{
    const int FIRST_VERSION = 13,
        FIRST_VERSION_WITH_LAST_EXPLORER = 40;

    public OrderedDictionary<string, SingleExploreData> m_ExploreDataDict { get; } = [];

    /// <summary>The creature whose reward was collected last.</summary>
    public string m_LastExplorerName { get; set; } = "";

    public ExploreData(EngineSerializer? a_Reader, int a_Version)
    {
        // Without a reader, or with data of version 12 or lower, the dictionary and the last
        // explorer's name stay empty.
        if (a_Reader == null || a_Version < FIRST_VERSION)
            return;
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
        {
            SingleExploreData voyage = new(a_Reader.DeserializeString(), a_Reader.DeserializeString());
            // The indexer lets a repeated timer name replace the earlier voyage, where Add would
            // throw.
            m_ExploreDataDict[voyage.m_WaitTimerName] = voyage;
        }
        // Data of versions 13 to 39 was read without this string, so the name stays empty for it.
        if (a_Version >= FIRST_VERSION_WITH_LAST_EXPLORER)
            m_LastExplorerName = a_Reader.DeserializeString();
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(m_ExploreDataDict.Count);
        foreach (SingleExploreData voyage in m_ExploreDataDict.Values)
        {
            writer.Serialize(voyage.m_WaitTimerName);
            writer.Serialize(voyage.m_FlimboUniqueID);
        }
        writer.Serialize(m_LastExplorerName);
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public ExploreData ExploreData
    {
        get => Read(SaveDataType.ExploreEvents, static (a_Reader, a_Version) => new ExploreData(a_Reader, a_Version));
        set => Store(SaveDataType.ExploreEvents, value);
    }
}
