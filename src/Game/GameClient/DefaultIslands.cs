namespace Pobbles.Game;

/// <summary>Islands that come with the game.</summary>
public static class DefaultIslands
{
    const string FRIEND_RESOURCE = "SaveData/DefaultFriendIsland";

    /// <summary>Full name and user name of the friend whom every player has.</summary>
    public const string FRIEND_SCREEN_NAME = "Cleo_CleoPobble";

    /// <summary>The island of that friend.</summary>
    public static byte[] OfFriend() => Load(FRIEND_RESOURCE, HelperFunctions.GetUsernameFromSplitValue(FRIEND_SCREEN_NAME));

    /// <summary>The island that stands in for a player's who has none yet.</summary>
    public static byte[] OfNobody() =>
        Load(Constants.DEFAULT_GAME_CONTENT_BYTES_RESOURCES_PATH, Constants.DEFAULT_GAME_CONTENT_BYTES_EMBEDDED_SCOLAUSERNAME);

    // The owner's stamp depends on this installation's key, so it is put on here. Without a file the island is a new one.
    static byte[] Load(string a_Resource, string a_Owner)
    {
        CloudSave save = AuthoredIsland.Read(a_Resource, plxResources.Load<string>(a_Resource) ?? "");
        save.OwnerStamp = ScolaServerManager.Encrypt(a_Owner);
        return save.Encode();
    }
}
