namespace Pobbles.Game;

/// <summary>One tome that the player has found.</summary>
public sealed class SingleTomeData(string a_TomeID)
{
    public string TomeID { get; } = a_TomeID;
    public bool IsDeciphered { get; set; }

    /// <summary>True until the child has looked at the tome.</summary>
    public bool AlertUser { get; set; }
}

/// <summary>The tomes that a player has found, and the timers of those that are being deciphered.</summary>
public sealed class TomeData : BaseSerializedData
{
    const int FIRST_VERSION_WITH_ALERTS = 8;
    const int FIRST_VERSION_WITH_TIMERS = 12;

    public OrderedDictionary<string, SingleTomeData> m_TomeDataDict { get; } = [];

    /// <summary>By timer name. The values are null on a friend's island.</summary>
    public OrderedDictionary<string, WaitTimer?> m_ActiveWaitTimersDict { get; } = [];

    /// <param name="a_SaveVersion">The version of the whole save, which also decides whether alerts are stored.</param>
    /// <param name="a_Timers">The local player's timers; null on a friend's island.</param>
    public TomeData(EngineSerializer? a_Reader, int a_Version, int a_SaveVersion, WaitTimeManager? a_Timers)
    {
        if (a_Reader == null)
            return;
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
        {
            SingleTomeData tome = new(a_Reader.DeserializeString()) { IsDeciphered = a_Reader.DeserializeBool() };
            if (Math.Max(a_Version, a_SaveVersion) >= FIRST_VERSION_WITH_ALERTS)
                tome.AlertUser = a_Reader.DeserializeBool();
            m_TomeDataDict[tome.TomeID] = tome;
        }
        if (a_Version < FIRST_VERSION_WITH_TIMERS)
            return;
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
        {
            string timer = a_Reader.DeserializeString();
            if (timer != "")
                m_ActiveWaitTimersDict.TryAdd(timer, a_Timers?.GetWaitTimer(timer));
        }
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(m_TomeDataDict.Count);
        foreach (SingleTomeData tome in m_TomeDataDict.Values)
        {
            writer.Serialize(tome.TomeID);
            writer.Serialize(tome.IsDeciphered);
            writer.Serialize(tome.AlertUser);
        }
        writer.Serialize(m_ActiveWaitTimersDict.Count);
        foreach (string timer in m_ActiveWaitTimersDict.Keys)
            writer.Serialize(timer);
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public TomeData TomesData
    {
        get =>
            Read(
                SaveDataType.Tomes,
                (a_Reader, a_Version) =>
                    new TomeData(
                        a_Reader,
                        a_Version,
                        m_GlobalDataVersion,
                        m_IsLocalStaticInstance ? Manager<WaitTimeManager>() : null
                    )
            );
        set => Store(SaveDataType.Tomes, value);
    }
}
