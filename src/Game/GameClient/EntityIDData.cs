/*
 * Stores the ID counters as a count followed by pairs of type and number, and reads them back the
 * same way. Callers change the dictionary in place, then assign the record to EntityIDsData, which
 * passes it to Store.
 */
namespace Pobbles.Game;

/// <summary>The last ID assigned for each entity type, in the order in which the types first got one.</summary>
public sealed class EntityIDData : BaseSerializedData
{
    public OrderedDictionary<string, int> m_IDsDict { get; } = [];

    public EntityIDData(EngineSerializer? a_Reader, int a_Version)
    {
        // A null reader gives a count of 0 and so an empty dictionary.
        for (int left = a_Reader?.DeserializeCount() ?? 0; left > 0; left--)
        {
            string kind = a_Reader!.DeserializeString();
            // The indexer lets a repeated type overwrite its earlier number, where Add would
            // throw.
            m_IDsDict[kind] = a_Reader.DeserializeInt();
        }
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(m_IDsDict.Count);
        foreach ((string kind, int id) in m_IDsDict)
        {
            writer.Serialize(kind);
            writer.Serialize(id);
        }
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public EntityIDData EntityIDsData
    {
        get => Read(SaveDataType.EntityIDs, static (a_Reader, a_Version) => new EntityIDData(a_Reader, a_Version));
        set => Store(SaveDataType.EntityIDs, value);
    }
}
