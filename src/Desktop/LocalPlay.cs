using Pobbles.Game;
using Pobbles.Servers;

namespace Pobbles.Desktop;

/// <summary>Runs the servers inside this process, for playing offline.</summary>
public static class LocalPlay
{
    /// <summary>Starts the servers, with their data in the user's data folder, and points the game at them.</summary>
    public static LocalServers Start()
    {
        LocalServers servers = new(
            Folders.UserData + "/Servers",
            new DefaultFriend(
                Deployment.DefaultFriendId,
                DefaultIslands.FRIEND_SCREEN_NAME,
                DefaultIslands.OfFriend(),
                DefaultIslands.FriendLevel()
            )
        );
        servers.Http.Failed += a_Error => Log.Error(a_Error, "local web server");
        Deployment.UseLocalServers(
            servers.Http.Address,
            servers.Http.Key,
            servers.Game.Port,
            servers.Game.PublicKey,
            servers.Game.Password
        );
        return servers;
    }
}
