/*
 * Holds the part of the save that outlives a single battle: lent towers, recently used friends
 * with the time at which that list expires, and codes of battles still to be reported. The
 * constructor reads the fields in the order in which GetEngineSerializer writes them, so both must
 * change together. The recent friends expire lazily, when the data is loaded or queried, not by a
 * timer. ServerSaveDataManager reads and stores the whole object as one save entry.
 */
namespace Pobbles.Game;

/// <summary>A tower that a friend has lent, and the spot on which it stands.</summary>
public sealed record FriendTowerData(int index, string towerID, string friendID);

/// <summary>
/// Friends' towers on the island, the friends who lent one recently, and battles not yet reported to the server.
/// </summary>
public sealed class InvasionData : BaseSerializedData
{
    /// <summary>
    /// Each version only appends to the layout: 36 has towers and three counters, 37 adds recent
    /// friends and their reset time, 39 adds pending codes. A version 38 save therefore ends after
    /// the reset time.
    /// </summary>
    const int FIRST_VERSION = 36,
        FIRST_VERSION_WITH_RECENT_FRIENDS = 37,
        FIRST_VERSION_WITH_PENDING = 39;

    readonly List<FriendTowerData> m_FriendTowerData = [];
    readonly HashSet<string> m_RecentFriendIDs = [];
    readonly List<string> m_PendingAbandonedInvasions = [];

    /// <summary>When the list of recently used friends is cleared, in server time.</summary>
    DateTime m_RecentFriendsListResetTime;

    /// <summary>
    /// This is the live list, so adding or clearing towers while looping over it throws.
    /// </summary>
    public IReadOnlyList<FriendTowerData> FriendTowers => m_FriendTowerData;

    public InvasionData(EngineSerializer? a_Reader, int a_Version)
    {
        // A missing or older save leaves all lists empty, which is a valid state.
        if (a_Reader == null || a_Version < FIRST_VERSION)
            return;
        for (int left = a_Reader.DeserializeIntAsSingleByte(); left > 0; left--)
        {
            // Arguments are evaluated from left to right, which matches the written order of
            // index, tower and friend.
            m_FriendTowerData.Add(
                new(a_Reader.DeserializeIntAsSingleByte(), a_Reader.DeserializeString(), a_Reader.DeserializeString())
            );
        }
        // The values are dropped, but they must be read to bring the reader to the recent friends.
        for (int count = 0; count < 3; count++)
            a_Reader.DeserializeUshort();
        if (a_Version < FIRST_VERSION_WITH_RECENT_FRIENDS)
            return;
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
            m_RecentFriendIDs.Add(a_Reader.DeserializeString());
        m_RecentFriendsListResetTime = a_Reader.DeserializeDateTime();
        CheckReset();
        if (a_Version < FIRST_VERSION_WITH_PENDING)
            return;
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
            m_PendingAbandonedInvasions.Add(a_Reader.DeserializeString());
    }

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        // The count and each index are stored as a single byte, so they must fit in one.
        writer.SerializeIntAsSingleByte(m_FriendTowerData.Count);
        foreach (FriendTowerData tower in m_FriendTowerData)
        {
            writer.SerializeIntAsSingleByte(tower.index);
            writer.Serialize(tower.towerID);
            writer.Serialize(tower.friendID);
        }
        // Unused counters of battles played, won and lost.
        for (int count = 0; count < 3; count++)
            writer.Serialize((ushort)0);
        writer.Serialize(m_RecentFriendIDs.Count);
        foreach (string friend in m_RecentFriendIDs)
            writer.Serialize(friend);
        writer.Serialize(m_RecentFriendsListResetTime);
        writer.Serialize(m_PendingAbandonedInvasions.Count);
        foreach (string code in m_PendingAbandonedInvasions)
            writer.Serialize(code);
        return writer;
    }

    public bool HasUsedFriendRecently(string a_FriendID)
    {
        CheckReset();
        return m_RecentFriendIDs.Contains(a_FriendID);
    }

    /// <summary>Replaces any tower that is already on that spot.</summary>
    public void AddFriendTower(int a_Index, string a_TowerID, string a_FriendID)
    {
        if (m_FriendTowerData.RemoveAll(a_Tower => a_Tower.index == a_Index) > 0)
        {
            Log.Error(
                $"Trying to save friend tower for index {a_Index} but save data for this index already exists! Going to replace it with new data"
            );
        }
        m_FriendTowerData.Add(new(a_Index, a_TowerID, a_FriendID));
        AddFriendToRecentlyUsedList(a_FriendID);
    }

    /// <summary>
    /// The lenders stay in the recent list, so clearing the towers does not make them available
    /// again.
    /// </summary>
    public void ClearFriendTowers() => m_FriendTowerData.Clear();

    public void AddFriendToRecentlyUsedList(string a_FriendID)
    {
        // Only the first friend in an empty list sets the reset time. If A and then B are added in
        // the same block, A sets it and B returns here, so later friends never postpone the reset.
        if (a_FriendID == "" || !m_RecentFriendIDs.Add(a_FriendID) || m_RecentFriendsListResetTime != default)
            return;
        m_RecentFriendsListResetTime = GameManager.GetDateTimeForEndOfThisDailyChallengeBlock();
    }

    public void ClearRecentlyUsedFriends()
    {
        m_RecentFriendIDs.Clear();
        m_RecentFriendsListResetTime = default;
    }

    void CheckReset()
    {
        // The default time means that no reset is due. Without that test it would count as long
        // past.
        if (m_RecentFriendsListResetTime != default && InvasionScheduler.Now >= m_RecentFriendsListResetTime)
            ClearRecentlyUsedFriends();
    }

    public void AddPendingInvasion(string a_Code)
    {
        if (a_Code == "" || m_PendingAbandonedInvasions.Contains(a_Code))
            return;
        Log.Info($"Adding pending invasion: {a_Code}");
        m_PendingAbandonedInvasions.Add(a_Code);
    }

    public void RemovePendingInvasion(string a_Code)
    {
        if (m_PendingAbandonedInvasions.Remove(a_Code))
            Log.Info($"Removing pending invasion: {a_Code}");
    }

    /// <summary>
    /// Returns a copy, so a caller can remove codes while looping over the result.
    /// </summary>
    public string[] GetAbandonedInvasions() => [.. m_PendingAbandonedInvasions];
}

public sealed partial class ServerSaveDataManager
{
    public InvasionData InvasionData
    {
        get => Read(SaveDataType.Invasion, static (a_Reader, a_Version) => new InvasionData(a_Reader, a_Version));
        set => Store(SaveDataType.Invasion, value);
    }
}
