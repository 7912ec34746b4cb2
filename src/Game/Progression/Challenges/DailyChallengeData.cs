/*
 * Keeps the active challenges of a player in the save, one record for each ID. StartDailyChallenge
 * adds a running record, which Complete or Abort then ends. An ended record keeps its place until
 * ClearDailyChallengeData removes it. Each class writes its fields in the order in which its
 * reading constructor expects them, so the two sides must change together.
 */
namespace Pobbles.Game;

/// <summary>The state of one active challenge. None of its marks can be taken back.</summary>
public sealed class SingleDailyChallengeData
{
    const int FIRST_VERSION_WITH_NOTIFICATION = 33;

    public string m_DailyChallengeID { get; }
    public DateTime m_StartingDate { get; }
    /// <summary>
    /// Keeps its default value while the challenge runs and after an abort.
    /// </summary>
    public DateTime m_CompletionDate { get; private set; }

    /// <summary>The progress, in a format that depends on the kind of challenge.</summary>
    public byte[]? m_ByteData { get; set; }
    /// <summary>
    /// Complete and Abort both require IsRunning, so whichever comes first shuts out the other.
    /// </summary>
    public bool ChallengeCompleted { get; private set; }
    public bool ChallengeAborted { get; private set; }
    public bool RewardClaimed { get; private set; }
    public bool NotificationDisplayed { get; private set; }

    public bool IsRunning => !ChallengeCompleted && !ChallengeAborted;
    public bool AwaitsNotification => ChallengeCompleted && !NotificationDisplayed;

    public SingleDailyChallengeData(string a_ID)
    {
        m_DailyChallengeID = a_ID;
        // Server time, as for the completion and the refill, so the dates can be compared.
        m_StartingDate = ServerManager.GetEstimatedServerTimeNow();
    }

    public SingleDailyChallengeData(EngineSerializer a_Reader, int a_Version)
    {
        m_DailyChallengeID = a_Reader.DeserializeString();
        m_StartingDate = a_Reader.DeserializeDateTime();
        m_CompletionDate = a_Reader.DeserializeDateTime();
        m_ByteData = a_Reader.DeserializeByteArray();
        ChallengeCompleted = a_Reader.DeserializeBool();
        ChallengeAborted = a_Reader.DeserializeBool();
        RewardClaimed = a_Reader.DeserializeBool();
        // Older saves lack this flag, and reading it anyway would eat into the next record. For
        // them, a completed and paid challenge counts as announced, while a completed but unpaid
        // one still awaits its notification.
        NotificationDisplayed =
            a_Version >= FIRST_VERSION_WITH_NOTIFICATION ? a_Reader.DeserializeBool() : ChallengeCompleted && RewardClaimed;
    }

    public void Write(EngineSerializer a_Writer)
    {
        a_Writer.Serialize(m_DailyChallengeID);
        a_Writer.Serialize(m_StartingDate);
        a_Writer.Serialize(m_CompletionDate);
        a_Writer.Serialize(m_ByteData);
        a_Writer.Serialize(ChallengeCompleted);
        a_Writer.Serialize(ChallengeAborted);
        a_Writer.Serialize(RewardClaimed);
        a_Writer.Serialize(NotificationDisplayed);
    }

    /// <summary>Returns false unless the challenge was running.</summary>
    public bool Complete()
    {
        // Lets only the first call through, so a completion is dated, logged and reported to
        // analytics once. DailyChallenge also uses the result to tell whether the record changed.
        if (!IsRunning)
            return false;
        ChallengeCompleted = true;
        m_CompletionDate = ServerManager.GetEstimatedServerTimeNow();
        Log.Info($"[SingleDailyChallengeData] Completed Daily Challenge with ID: [{m_DailyChallengeID}]");
        AnalyticsManager.DailyChallenge_Complete(m_DailyChallengeID);
        return true;
    }

    /// <summary>Returns false unless the challenge was running.</summary>
    public bool Abort()
    {
        if (!IsRunning)
            return false;
        ChallengeAborted = true;
        return true;
    }

    public void MarkRewardClaimed() => RewardClaimed = true;

    public void MarkNotificationDisplayed() => NotificationDisplayed = true;
}

/// <summary>The save section with a player's active daily challenges.</summary>
public sealed class DailyChallengeData : BaseSerializedData
{
    /// <summary>
    /// Also sets the number of notes on the DailyChallengeBoard, and with it the width of its
    /// texture.
    /// </summary>
    public const int MAX_CHALLENGES = 3;
    const int FIRST_VERSION = 30;

    /// <summary>
    /// Ordered, so that the challenges keep the order in which they were started, also through
    /// saving and loading.
    /// </summary>
    readonly OrderedDictionary<string, SingleDailyChallengeData> m_ActiveChallengeDataDict = [];

    /// <summary>The server time of the last refill.</summary>
    public DateTime LastResetTimeStamp { get; private set; }

    /// <summary>A copy, so that challenges can be started and cleared while it is read.</summary>
    public List<SingleDailyChallengeData> Records => [.. m_ActiveChallengeDataDict.Values];
    /// <summary>
    /// Not a test for equality, because loading doesn't limit the number of records.
    /// </summary>
    public bool IsFull => m_ActiveChallengeDataDict.Count >= MAX_CHALLENGES;

    public DailyChallengeData(EngineSerializer? a_Reader, int a_Version)
    {
        // Without a reader, or with a save from before this section, there are no challenges and
        // the refill time keeps its default value.
        if (a_Reader == null || a_Version < FIRST_VERSION)
            return;
        LastResetTimeStamp = a_Reader.DeserializeDateTime();
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
        {
            SingleDailyChallengeData record = new(a_Reader, a_Version);
            // Assigned by key, so a repeated ID replaces the earlier record, where adding it would
            // throw.
            m_ActiveChallengeDataDict[record.m_DailyChallengeID] = record;
        }
    }

    /// <summary>
    /// Null if the challenge isn't active. Otherwise this is the stored record itself, so changes
    /// to it show up in the next GetEngineSerializer.
    /// </summary>
    public SingleDailyChallengeData? GetSingleDailyChallengeData(string a_ID) =>
        m_ActiveChallengeDataDict.GetValueOrDefault(a_ID);

    /// <summary>Returns false if there is no room or the challenge is already active.</summary>
    public bool StartDailyChallenge(string a_ID) => a_ID != "" && !IsFull && m_ActiveChallengeDataDict.TryAdd(a_ID, new(a_ID));

    /// <summary>
    /// Makes room for another challenge, whatever the state of the record. Returns false if the ID
    /// isn't active.
    /// </summary>
    public bool ClearDailyChallengeData(string a_ID) => m_ActiveChallengeDataDict.Remove(a_ID);

    public void ResetTimeStamp() => LastResetTimeStamp = ServerManager.GetEstimatedServerTimeNow();

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(LastResetTimeStamp);
        // The count must precede the records, since the constructor uses it to know how many to
        // read.
        writer.Serialize(m_ActiveChallengeDataDict.Count);
        foreach (SingleDailyChallengeData record in m_ActiveChallengeDataDict.Values)
            record.Write(writer);
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public DailyChallengeData DailyChallengesData
    {
        get => Read(SaveDataType.DailyChallenges, static (a_Reader, a_Version) => new DailyChallengeData(a_Reader, a_Version));
        set => Store(SaveDataType.DailyChallenges, value);
    }
}
