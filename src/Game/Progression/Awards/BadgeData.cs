namespace Pobbles.Game;

/// <summary>A player's progress on one badge. Progress can decrease, but an achieved level is kept.</summary>
public sealed class SingleBadgeData(string a_BadgeID)
{
    public string m_BadgeID { get; } = a_BadgeID;
    public int m_CurrentProgress { get; set; }

    /// <summary>0 until the first level is earned.</summary>
    public int m_LevelAchieved { get; set; }

    /// <summary>True if there is a new level that the player has not looked at.</summary>
    public bool m_AlertUser { get; set; }
}

/// <summary>The badges on which a player has made progress, in the order in which they were started.</summary>
public sealed class BadgeData : BaseSerializedData
{
    public OrderedDictionary<string, SingleBadgeData> m_BadgeDataDict { get; } = [];

    public BadgeData(EngineSerializer? a_Reader)
    {
        for (int left = a_Reader?.DeserializeCount() ?? 0; left > 0; left--)
        {
            SingleBadgeData badge = new(a_Reader!.DeserializeString())
            {
                m_CurrentProgress = a_Reader.DeserializeInt(),
                m_LevelAchieved = a_Reader.DeserializeInt(),
                m_AlertUser = a_Reader.DeserializeBool(),
            };
            m_BadgeDataDict[badge.m_BadgeID] = badge;
        }
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(m_BadgeDataDict.Count);
        foreach (SingleBadgeData badge in m_BadgeDataDict.Values)
        {
            writer.Serialize(badge.m_BadgeID);
            writer.Serialize(badge.m_CurrentProgress);
            writer.Serialize(badge.m_LevelAchieved);
            writer.Serialize(badge.m_AlertUser);
        }
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public BadgeData BadgesData
    {
        get => Read(SaveDataType.Badges, static (a_Reader, _) => new BadgeData(a_Reader));
        set => Store(SaveDataType.Badges, value);
    }
}
