using Pobbles.Game;
using Pobbles.Servers;

namespace Pobbles.Desktop;

/// <summary>The servers of this device, for a child who plays at home without any others.</summary>
public static class LocalPlay
{
    /// <summary>Starts them with their data among the user's, and lets the game play with them.</summary>
    public static LocalServers Start()
    {
        LocalServers servers = new(
            Folders.UserData + "/Servers",
            new DefaultFriend(Deployment.DefaultFriendId, DefaultIslands.FRIEND_SCREEN_NAME, DefaultIslands.OfFriend())
        );
        Deployment.UseLocalServers(servers.Http.Address, servers.Http.StatementKey, servers.Game.Port, servers.Game.PublicKey);
        return servers;
    }
}
