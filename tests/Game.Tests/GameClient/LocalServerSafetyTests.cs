/*
 * Puts the local game server in awkward situations: a damaged key, a folder with loose
 * permissions, data from an older installation, and many connections that never finish a request.
 * The server runs inside the test process, so tests can alter its database directly and measure
 * its memory. RestartServers then shows how it starts on the changed data, and LogIn or MoveIn
 * shows that a player still gets in.
 */
using System.Net.Sockets;
using Pobbles.GameNet;
using Pobbles.Servers;
using static Pobbles.Game.Tests.Islander;

namespace Pobbles.Game.Tests;

/// <summary>What other programs on the computer can and cannot do to the local game server.</summary>
public sealed class LocalServerSafetyTests : GameClientTest
{
    const string FORMER_PASSWORD = "Pobble8!";

    /// <summary>
    /// Holds the connections open until Dispose.
    /// </summary>
    readonly List<TcpClient> m_Strangers = [];

    TcpClient Connect()
    {
        // The timeout turns a send that the server no longer reads into a SocketException after
        // ten seconds, instead of blocking the test.
        TcpClient stranger = new("127.0.0.1", Servers.Game.Port) { SendTimeout = 10_000 };
        m_Strangers.Add(stranger);
        return stranger;
    }

    [Fact]
    public void ADamagedKeyIsReportedAsADamagedFile()
    {
        GameDatabase database = Servers.Game.Database;
        database.Run(() => database.Execute("update Keys set Value = x'30820102' where Name = 'KeyPair'"));
        StorageException error = Assert.Throws<StorageException>(() => new GameServerKeys(database));
        Assert.Contains("game.db is damaged", error.Message);
    }

    [Fact]
    public void AFolderPutBackFromACopyIsClosedToOtherUsersAgain()
    {
        // Unix file modes are not supported on Windows.
        if (OperatingSystem.IsWindows())
            return;
        const UnixFileMode OWNER = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        string folder = Folders.UserData + "/Servers";
        File.SetUnixFileMode(folder, OWNER | UnixFileMode.OtherRead | UnixFileMode.OtherExecute);
        RestartServers();
        Assert.Equal(OWNER, File.GetUnixFileMode(folder));
    }

    [Fact]
    public void AnIslandFromTheTimeOfTheFixedPasswordMovesToTheInstallationsOwn()
    {
        Deployment.GameServerPassword = FORMER_PASSWORD;
        string ann = LogIn("ann-1");
        // Takes the data back to its earlier form: no stored password, no IsNews column and schema
        // version 0.
        Servers.Game.Database.Run(() => Servers.Game.Database.Execute("delete from Keys where Name = 'Password'"));
        Servers.Game.Database.Run(() =>
            Servers.Game.Database.Execute("alter table Friendships drop column IsNews; pragma user_version = 0")
        );
        // The first start converts the data; the second shows that starting on converted data
        // works too. The masked id must stay the same, or Ann would have lost her island.
        for (int start = 0; start < 2; start++)
        {
            RestartGame();
            RestartServers();
            Assert.Equal(ann, LogIn("ann-1"));
        }

        ServerManager.m_CurrentPassword = FORMER_PASSWORD;
        // Sent directly, because LogIn would put DEFAULT_PASSWORD back into the field first.
        ServerResponse login = Ask(a_Then =>
            ServerManager.UserLogin(false, false, false, false, false, UserLoginType.Realtime, "", a_Then)
        );
        Assert.False(login.Succeeded);
    }

    [Theory]
    [InlineData(64)]
    [InlineData(300)]
    public void IdleConnectionsStopNeitherTheSaveAtQuitNorTheShutdown(int a_Count)
    {
        MoveIn(Session).AccountData.SelectedAvatarID = "Avatar.Child.4";
        for (int i = 0; i < a_Count; i++)
            Connect();
        // Closing has to save the new avatar while the idle connections are still open.
        Application.Close();
        RestartGame();
        RestartServers();
        Assert.Equal("Avatar.Child.4", MoveIn(Session).AccountData.SelectedAvatarID);
    }

    [Fact]
    public void UnfinishedHugeRequestsDoNotPileUpInMemory()
    {
        byte[] frame = new byte[15 << 20];
        // The first four bytes announce more than the 15 MiB that follow, so the request stays
        // incomplete.
        frame.AsSpan(1, 3).Fill(0xFF);
        long before = GC.GetTotalMemory(true);
        for (int i = 0; i < 64; i++)
        {
            try
            {
                Connect().Client.Send(frame);
            }
            catch (SocketException)
            {
                // The server dropped this one.
            }
        }
        // Holding all 64 frames would take 960 MiB; the limit is 300. Memory may also shrink, so
        // there is no lower bound.
        Assert.InRange(GC.GetTotalMemory(true) - before, long.MinValue, 300L << 20);
        Assert.NotEmpty(LogIn("ann-1"));
    }

    public override void Dispose()
    {
        m_Strangers.ForEach(a_Stranger => a_Stranger.Dispose());
        base.Dispose();
    }
}
