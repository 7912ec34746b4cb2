using Pobbles.Desktop;
using Pobbles.Servers;

namespace Pobbles.Game.Tests;

/// <summary>A fake session that records the calls of the save manager and the client.</summary>
internal sealed class TestSession : IGameSession
{
    public List<string> Told { get; } = [];
    public string? MyGameSaveGCID { get; set; }
    public bool IsStartingTutorialCompleted { get; set; } = true;

    public DateTime GetDateTimeForStartOfThisPlaySessionBlock() => new(2026, 1, 1);

    public void ShowInternetConnectionLostNotification() => Told.Add("connection lost");

    public void ShowUserLoggedInOnOtherDeviceNotification() => Told.Add("other device");

    public void ShowSaveNoticeAndLogOut(string a_Title, string a_Text) => Told.Add(a_Title);

    public void ReturnToParentsMenu() => Told.Add("restart");

    public bool LoadIntoCurrentPlayersEra()
    {
        Told.Add(ServerSaveDataManager.IsInLocalPlayerInstance ? "home" : "visit");
        return true;
    }
}

/// <summary>The game-server client against the real server, over a real socket.</summary>
[Collection("Engine")]
public abstract class GameClientTest : EngineTest
{
    private protected LocalServers Servers { get; private set; }
    private protected TestSession Session { get; } = new();

    protected GameClientTest()
    {
        Servers = LocalPlay.Start();
        ServerManager.Session = Session;
    }

    /// <summary>Resets the game to a new process, which uses the same session.</summary>
    protected void RestartGame()
    {
        Application.Reopen();
        ServerManager.Session = Session;
    }

    /// <summary>Restarts the servers with the same data.</summary>
    protected void RestartServers()
    {
        Servers.Dispose();
        Servers = LocalPlay.Start();
    }

    public override void Dispose()
    {
        ServerManager.Session = null;
        Application.Reopen();
        Servers.Dispose();
        base.Dispose();
    }
}
