using Pobbles.Servers;

namespace Pobbles.Game.Tests;

/// <summary>A session as the save and the client need one, which remembers what they told it.</summary>
internal sealed class TestSession : IGameSession
{
    public List<string> Told { get; } = [];
    public string UserName { get; set; } = "ann";
    public string? MyGameSaveGCID { get; set; }
    public bool IsStartingTutorialCompleted { get; set; } = true;
    public DateTime GetDateTimeForStartOfThisPlaySessionBlock() => new(2026, 1, 1);
    public void ShowInternetConnectionLostNotification() => Told.Add("connection lost");
    public void ShowUserLoggedInOnOtherDeviceNotification() => Told.Add("other device");
    public void ShowSaveNoticeAndLogOut(string a_Title, string a_Text) => Told.Add(a_Title);
}

/// <summary>The game-server client against the real server, over a real socket.</summary>
[Collection("Engine")]
public abstract class GameClientTest : EngineTest
{
    private protected LocalServers Servers { get; private set; }
    private protected TestSession Session { get; } = new();

    protected GameClientTest()
    {
        Servers = StartServers();
        ServerManager.Session = Session;
        ServerManager.ResetStaticData();
    }

    /// <summary>Starts the servers anew with the same data.</summary>
    protected void RestartServers()
    {
        Servers.Dispose();
        Servers = StartServers();
    }

    LocalServers StartServers()
    {
        LocalServers servers = new(Folders.UserData, new DefaultFriend(Deployment.DefaultFriendId, DefaultIslands.FRIEND_SCREEN_NAME, new CloudSave { OwnerStamp = "friend" }.Encode()));
        (Deployment.GameServerPort, Deployment.GameServerKey) = (servers.Game.Port, servers.Game.PublicKey);
        return servers;
    }

    /// <summary>Sends a request and runs frames until its one answer is there.</summary>
    internal static ServerResponse Ask(Func<Action<bool, ServerResponse>, ServerStateObject> a_Request)
    {
        List<(bool Success, ServerResponse Answer)> answers = [];
        a_Request((a_Success, a_Answer) => answers.Add((a_Success, a_Answer)));
        Assert.True(FrameLoop.RunUntil(() => answers.Count > 0, 300), "no answer");
        FrameLoop.Step();
        Assert.Equal(answers[0].Answer.Succeeded, Assert.Single(answers).Success);
        return answers[0].Answer;
    }

    /// <summary>Logs in, as a new user the first time; gives the masked id.</summary>
    internal static string LogIn(string a_UserId)
    {
        (ServerManager.m_CurrentUserID, ServerManager.m_CurrentPassword) = (a_UserId, ServerManager.DEFAULT_PASSWORD);
        ServerResponse login = Ask(LogIn);
        if (login.ErrorCode == ServerManager.SERVER_ERROR_CODE_USER_NOT_FOUND)
        {
            Assert.True(Ask(a_Then => ServerManager.UserCreate(a_UserId, "", a_Then)).Succeeded);
            login = Ask(LogIn);
        }
        return login.m_Response.payloadUserLoginResp!.maskedUserId;
    }

    internal static ServerStateObject LogIn(Action<bool, ServerResponse> a_Then) =>
        ServerManager.UserLogin(false, false, false, false, false, UserLoginType.Realtime, "", a_Then);

    public override void Dispose()
    {
        ServerManager.Session = null;
        Application.Reopen();
        Servers.Dispose();
        base.Dispose();
    }
}
