/*
 * Stores the friends' ids as a count followed by that many strings. The constructor and
 * GetEngineSerializer must agree on this layout, and the property on ServerSaveDataManager
 * connects it to the save's Friends entry.
 */
namespace Pobbles.Game;

/// <summary>The save's list of friends' user ids. The list that the player sees always comes from the server instead.</summary>
public sealed class FriendsData : BaseSerializedData
{
    readonly List<string> m_FriendUserIDs = [];

    public FriendsData(EngineSerializer? a_Reader)
    {
        // A missing reader or one without bytes gives an empty list, not an error.
        if (a_Reader is not { ByteArray.Length: > 0 })
            return;
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
            m_FriendUserIDs.Add(a_Reader.DeserializeString());
    }

    public IReadOnlyList<string> GetFriends() => m_FriendUserIDs;

    public void AddFriend(string a_UserID)
    {
        // Adding an id twice has no effect. Ids read from the save are not checked for repeats,
        // and RemoveFriend takes out only the first match.
        if (!m_FriendUserIDs.Contains(a_UserID))
            m_FriendUserIDs.Add(a_UserID);
    }

    public void RemoveFriend(string a_UserID) => m_FriendUserIDs.Remove(a_UserID);

    public override EngineSerializer GetEngineSerializer()
    {
        EngineSerializer writer = base.GetEngineSerializer();
        writer.Serialize(m_FriendUserIDs.Count);
        // The strings must follow the count directly and match it, because the constructor reads
        // exactly that many.
        foreach (string id in m_FriendUserIDs)
            writer.Serialize(id);
        return writer;
    }
}

public sealed partial class ServerSaveDataManager
{
    public FriendsData FriendsData
    {
        get => Read(SaveDataType.Friends, static (a_Reader, _) => new FriendsData(a_Reader));
        set => Store(SaveDataType.Friends, value);
    }
}
