namespace Pobbles.Game;

/// <summary>The encoded saves of the islands that ship with the game.</summary>
public static class DefaultIslands
{
    const string FRIEND_RESOURCE = "SaveData/DefaultFriendIsland";

    /// <summary>The default friend's full name and user name, joined by an underscore.</summary>
    public const string FRIEND_SCREEN_NAME = "Cleo_CleoPobble";

    /// <summary>The island of the default friend, whom every player has.</summary>
    public static byte[] OfFriend() =>
        Load(
            FRIEND_RESOURCE,
            HelperFunctions.GetUsernameFromSplitValue(FRIEND_SCREEN_NAME),
            Constants.FRIENDS_LIST_DEFAULT_FRIEND_AVATAR_ID
        );

    /// <summary>The sum of the default friend's levels in all eras.</summary>
    public static int FriendLevel() => Read(FRIEND_RESOURCE).CumulativeLevel;

    /// <summary>The island shown when visiting a player who has never saved.</summary>
    public static byte[] OfNobody() =>
        Load(
            Constants.DEFAULT_GAME_CONTENT_BYTES_RESOURCES_PATH,
            Constants.DEFAULT_GAME_CONTENT_BYTES_EMBEDDED_SCOLAUSERNAME,
            Constants.DEFAULT_PLAYER_AVATAR_ID
        );

    static AuthoredIsland Read(string a_Resource) => new(a_Resource, plxResources.Load<string>(a_Resource) ?? "");

    // The owner stamp is encrypted with this installation's key, so the file cannot hold it. A missing file gives an empty save.
    internal static byte[] Load(string a_Resource, string a_Owner, string a_Avatar)
    {
        CloudSave save = Read(a_Resource).ToSave();
        save.Sections[(int)SaveDataType.PlayerAccountData] = new AccountData(a_Avatar).GetEngineSerializer().ByteArray;
        save.OwnerStamp = ScolaServerManager.Encrypt(a_Owner);
        return save.Encode();
    }
}
