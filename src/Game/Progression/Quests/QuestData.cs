/*
 * Keeps a player's started quests and quest settings, and converts them to and from the save. A
 * quest's record moves from in progress to reward waiting to claimed, and the section holds these
 * records by quest ID. Values carry no names in the save, so every constructor must read them in
 * the order in which its writing method puts them out. ServerSaveDataManager loads and stores the
 * section as a whole.
 */
using System.Collections;

namespace Pobbles.Game;

public enum QuestDataSettings
{
    ShowCompletedQuests,
    /// <summary>
    /// Not a setting but their number, which sizes the bit array; new settings go before it.
    /// </summary>
    Last,
}

/// <summary>The state of a quest that has been started. Completing and claiming cannot be undone.</summary>
public sealed class SingleQuestData
{
    public string m_QuestID { get; }
    public bool m_QuestStarted { get; } = true;
    public bool m_QuestCompleted { get; private set; }
    public bool m_QuestRewardReceived { get; private set; }
    public bool m_AlertUser { get; set; }

    public bool IsInProgress => m_QuestStarted && !m_QuestCompleted;
    /// <summary>
    /// Together with IsInProgress this gives three stages: a new record is in progress, a completed
    /// one waits for its claim, and after the claim both are false.
    /// </summary>
    public bool IsRewardWaiting => m_QuestStarted && m_QuestCompleted && !m_QuestRewardReceived;

    public SingleQuestData(string a_QuestID) => m_QuestID = a_QuestID;

    public SingleQuestData(EngineSerializer a_Reader)
    {
        m_QuestID = a_Reader.DeserializeString();
        m_QuestStarted = a_Reader.DeserializeBool();
        m_QuestCompleted = a_Reader.DeserializeBool();
        m_QuestRewardReceived = a_Reader.DeserializeBool();
        m_AlertUser = a_Reader.DeserializeBool();
    }

    public void Write(EngineSerializer a_Writer)
    {
        a_Writer.Serialize(m_QuestID);
        a_Writer.Serialize(m_QuestStarted);
        a_Writer.Serialize(m_QuestCompleted);
        a_Writer.Serialize(m_QuestRewardReceived);
        a_Writer.Serialize(m_AlertUser);
    }

    public void MarkCompleted()
    {
        m_QuestCompleted = true;
        m_AlertUser = true;
    }

    public void MarkRewardReceived()
    {
        m_QuestRewardReceived = true;
        m_AlertUser = false;
    }
}

/// <summary>The save section with a player's quests of all eras.</summary>
public sealed class QuestData : BaseSerializedData
{
    const int FIRST_VERSION_WITH_RECORDS = 15;
    const int FIRST_VERSION_WITH_SETTINGS = 24;

    BitArray? m_Settings;

    public OrderedDictionary<string, SingleQuestData> m_QuestDataDict { get; } = [];

    /// <summary>Indexed by <see cref="QuestDataSettings"/>. Completed quests are shown by default.</summary>
    public BitArray Settings
    {
        get
        {
            m_Settings ??= new BitArray((int)QuestDataSettings.Last, true);
            // Lengthens an array saved when there were fewer settings, so that indexing cannot run
            // past its end. Bits added this way are false, unlike the true defaults of a new
            // array. A longer array is not cut.
            m_Settings.Length = Math.Max(m_Settings.Length, (int)QuestDataSettings.Last);
            return m_Settings;
        }
    }

    public QuestData(EngineSerializer? a_Reader, int a_Version)
    {
        if (a_Reader == null || a_Version < FIRST_VERSION_WITH_RECORDS)
            return;
        // Versions 15 to 23 have records but no settings. In version 20, for example, the count
        // comes first, and reading bits there would shift everything after it.
        if (a_Version >= FIRST_VERSION_WITH_SETTINGS)
            m_Settings = a_Reader.DeserializeBitArray();
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
        {
            SingleQuestData record = new(a_Reader);
            // The indexer lets a repeated ID replace the earlier record, where Add would throw.
            m_QuestDataDict[record.m_QuestID] = record;
        }
    }

    /// <summary>
    /// An era is recognised by its name within the quest ID, in matching case. The result is lazy,
    /// so adding a quest while looping over it throws; CompletedIn returns a list of its own.
    /// </summary>
    public IEnumerable<SingleQuestData> OfEra(Era a_Era) =>
        m_QuestDataDict.Values.Where(a_Record => a_Record.m_QuestID.Contains(a_Era.ToString()));

    public List<string> CompletedIn(Era a_Era) =>
        [.. OfEra(a_Era).Where(a_Record => a_Record.m_QuestCompleted).Select(a_Record => a_Record.m_QuestID)];

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        // Writes the field, not the property, so settings that were neither loaded nor asked for
        // go out as null.
        writer.Serialize(m_Settings);
        writer.Serialize(m_QuestDataDict.Count);
        foreach (SingleQuestData record in m_QuestDataDict.Values)
            record.Write(writer);
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public QuestData QuestsData
    {
        get => Read(SaveDataType.Quests, static (a_Reader, a_Version) => new QuestData(a_Reader, a_Version));
        set => Store(SaveDataType.Quests, value);
    }
}
