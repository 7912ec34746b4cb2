using System.Runtime.Versioning;

namespace Pobbles.Servers;

/// <summary>All servers that the game needs, in this process and reachable from this machine only, with their data in one folder.</summary>
public sealed class LocalServers : IDisposable
{
    public LocalServers(string a_Folder, DefaultFriend a_Friend)
    {
        try
        {
            // Restrict the folder to its owner, because it also holds the server's private key.
            if (!OperatingSystem.IsWindows())
                CreateForOwner(a_Folder);
            Game = new GameServer(a_Folder, a_Friend);
        }
        catch (UnauthorizedAccessException error)
        {
            throw new StorageException(StorageException.FORBIDDEN, error);
        }
        try
        {
            Http = new HttpServer(a_Folder, Game.MapFiles);
        }
        catch
        {
            Game.Dispose();
            throw;
        }
        Game.FileAddress = Http.Address;
    }

    [UnsupportedOSPlatform("windows")]
    static void CreateForOwner(string a_Folder)
    {
        const UnixFileMode OWNER = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        Directory.CreateDirectory(a_Folder, OWNER);
        try
        {
            // A folder that was put back from a copy may be open to everybody.
            File.SetUnixFileMode(a_Folder, OWNER);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Some disks, such as most USB sticks, have no permissions.
        }
    }

    /// <summary>Accounts, islands, friends and leaderboards.</summary>
    public GameServer Game { get; }

    /// <summary>Learning, the content host and the files of the islands.</summary>
    public HttpServer Http { get; }

    public void Dispose()
    {
        Http.Dispose();
        Game.Dispose();
    }
}
