/*
 * Reads and writes the set of cleared obstacle ids as a count followed by that many strings.
 * ObstaclesManager adds to the set in place and then assigns the object back through the property
 * below to store it.
 */
namespace Pobbles.Game;

/// <summary>The obstacles that the player has cleared, on all islands together.</summary>
public sealed class ObstacleData : BaseSerializedData
{
    const int FIRST_VERSION_WITH_COUNTS_BY_ERA = 34;

    public HashSet<string> m_ObstacleDataDict { get; } = [];

    /// <summary>True if the save predates the game events that count cleared obstacles per era.</summary>
    public bool AgeSpecificTrackingConversionRequired { get; }

    public ObstacleData(EngineSerializer? a_Reader, int a_Version)
    {
        // Without a reader there is nothing to convert, so the set stays empty and the flag false.
        if (a_Reader == null)
            return;
        AgeSpecificTrackingConversionRequired = a_Version < FIRST_VERSION_WITH_COUNTS_BY_ERA;
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
            m_ObstacleDataDict.Add(a_Reader.DeserializeString());
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        // The constructor takes the count first to know how many ids to read, so this order must
        // match it.
        writer.Serialize(m_ObstacleDataDict.Count);
        foreach (string obstacle in m_ObstacleDataDict)
            writer.Serialize(obstacle);
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public ObstacleData ObstaclesData
    {
        get => Read(SaveDataType.Obstacles, static (a_Reader, a_Version) => new ObstacleData(a_Reader, a_Version));
        set => Store(SaveDataType.Obstacles, value);
    }
}
