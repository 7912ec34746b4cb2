/*
 * Holds the event counts in memory and turns them into a save section and back: the number of
 * entries, then an id and a count for each. GameEventManager edits the dictionary directly and
 * then assigns the object to GameEventsData to store it.
 */
namespace Pobbles.Game;

/// <summary>How often each game event has occurred for a player. An entry with a count of 0 still counts as recorded.</summary>
public sealed class GameEventData : BaseSerializedData
{
    const int FIRST_VERSION_WITH_OBSTACLES_BY_ERA = 34;

    public OrderedDictionary<string, int> m_GameEventsDict { get; } = [];

    public GameEventData(EngineSerializer? a_Reader, int a_Version)
    {
        // Without a reader the count is 0, so the log starts empty.
        for (int left = a_Reader?.DeserializeCount() ?? 0; left > 0; left--)
        {
            string id = a_Reader!.DeserializeString();
            // Assigning by key lets a repeated id overwrite the earlier count, where Add would
            // throw.
            m_GameEventsDict[id] = a_Reader.DeserializeInt();
        }
        // A save of version 33 loses this entry and counts afresh, while one of version 34 keeps
        // it.
        if (a_Version < FIRST_VERSION_WITH_OBSTACLES_BY_ERA)
            m_GameEventsDict.Remove(Constants.EVENT_STR_ANY_OBSTACLE_CLEARED);
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(m_GameEventsDict.Count);
        foreach ((string id, int count) in m_GameEventsDict)
        {
            writer.Serialize(id);
            writer.Serialize(count);
        }
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public GameEventData GameEventsData
    {
        get => Read(SaveDataType.GameEvents, static (a_Reader, a_Version) => new GameEventData(a_Reader, a_Version));
        set => Store(SaveDataType.GameEvents, value);
    }
}
