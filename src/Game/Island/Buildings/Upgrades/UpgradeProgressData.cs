/*
 * Converts the table of upgrade levels to and from its saved form, and gives ServerSaveDataManager
 * a property that reads and stores it. The writer puts out a count, then a tag and a level per
 * entry, and the constructor must read them in that same order.
 */
namespace Pobbles.Game;

/// <summary>The level of each upgradable object on the island, by the object's tag.</summary>
public sealed class UpgradeProgressData : BaseSerializedData
{
    public OrderedDictionary<string, int> m_UpgradesProgress { get; } = [];

    public UpgradeProgressData(EngineSerializer? a_Reader)
    {
        // Without a reader the count is 0, so the table starts empty.
        for (int left = a_Reader?.DeserializeCount() ?? 0; left > 0; left--)
        {
            string tag = a_Reader!.DeserializeString();
            m_UpgradesProgress[tag] = a_Reader.DeserializeIntAsSingleByte();
        }
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(m_UpgradesProgress.Count);
        foreach ((string tag, int level) in m_UpgradesProgress)
        {
            writer.Serialize(tag);
            writer.SerializeIntAsSingleByte(level);
        }
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public UpgradeProgressData UpgradeProgressData
    {
        get => Read(SaveDataType.UpgradeProgress, static (a_Reader, _) => new UpgradeProgressData(a_Reader));
        set => Store(SaveDataType.UpgradeProgress, value);
    }
}
