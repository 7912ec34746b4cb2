/*
 * Gives the tests a player on the game server by taking the steps of login, profile, save item and
 * download in order. Ask turns the callback style of ServerManager into a plain call by running
 * frames until the reply is there, and the other methods build on it. MoveIn is the full path and
 * leaves the id of the save item in the session, where the save manager can find it.
 */
using Pobbles.GameNet;

namespace Pobbles.Game.Tests;

/// <summary>A child with an island on the game server, logged in as the game does it.</summary>
internal static class Islander
{
    /// <summary>Sends a request and runs frames until its reply arrives.</summary>
    public static ServerResponse Ask(Func<Action<bool, ServerResponse>, ServerStateObject> a_Request)
    {
        // A list, not a single variable, so that a callback that comes twice is noticed.
        List<(bool Success, ServerResponse Answer)> answers = [];
        a_Request((a_Success, a_Answer) => answers.Add((a_Success, a_Answer)));
        Assert.True(FrameLoop.RunUntil(() => answers.Count > 0, 300), "no answer");
        // One more frame gives a second callback the chance to arrive before Assert.Single counts
        // them.
        FrameLoop.Step();
        Assert.Equal(answers[0].Answer.Succeeded, Assert.Single(answers).Success);
        return answers[0].Answer;
    }

    /// <summary>Logs in, creating the user the first time. Returns the masked id.</summary>
    public static string LogIn(string a_UserId)
    {
        // The login request takes no name or password; they are handed over in these static
        // fields, which stay set for later requests.
        ServerManager.m_CurrentUserID = a_UserId;
        ServerManager.m_CurrentPassword = ServerManager.DEFAULT_PASSWORD;
        ServerResponse login = Ask(LogIn);
        // Creating a user does not replace the login, so it is sent again afterwards. Other errors
        // do not lead to a new user.
        if (login.ErrorCode == ServerManager.SERVER_ERROR_CODE_USER_NOT_FOUND)
        {
            Assert.True(Ask(a_Then => ServerManager.UserCreate(a_UserId, "", a_Then)).Succeeded);
            login = Ask(LogIn);
        }
        return login.m_Response.payloadUserLoginResp!.maskedUserId;
    }

    static ServerStateObject LogIn(Action<bool, ServerResponse> a_Then) =>
        ServerManager.UserLogin(false, false, false, false, false, UserLoginType.Realtime, "", a_Then);

    /// <summary>Logs in and loads the island into a new save manager.</summary>
    public static ServerSaveDataManager MoveIn(TestSession a_Session, string a_UserId = "ann-1")
    {
        string masked = LogIn(a_UserId);
        UserProfile profile = Ask(a_Then => ServerManager.UserGetProfile(masked, true, a_Then))
            .m_Response.payloadUserProfileResp!.userName.Single();
        // A first visit finds no extension in the profile and creates the item; later visits reuse
        // the recorded id. More than one extension would make SingleOrDefault throw.
        a_Session.MyGameSaveGCID = profile.extensions.SingleOrDefault()?.metadata ?? CreateItem();
        ServerSaveDataManager manager = new SceneObject("Save").Add<ServerSaveDataManager>();
        manager.LoadFromGameContent(Download(a_Session.MyGameSaveGCID));
        return manager;
    }

    static string CreateItem()
    {
        string item = Ask(a_Then =>
            ServerManager.GameContentCreate("Title", "", "", "", Visibility.PUBLIC, 0, a_Then)
        ).m_Response.payloadContentUpdateResp!.gameContentId;
        // The profile is what links the player to the item. Without this record the next MoveIn
        // would create another, empty one.
        UserProfileExtension extension = new()
        {
            type = Constants.SERVER_USER_EXTENSION_TYPE,
            name = Constants.SERVER_USER_EXTENSION_GAME_SAVE,
            metadata = item,
        };
        Assert.True(Ask(a_Then => ServerManager.UserSetExtensions(extension, a_Then)).Succeeded);
        return item;
    }

    /// <summary>The save on the server; null if nothing was ever saved.</summary>
    public static byte[]? Download(string a_Item)
    {
        GameContentItem item = Ask(a_Then => ServerManager.GameContentGet(a_Item, a_Then))
            .m_Response.payloadContentGetResp!.gameContent.Single();
        // Version 0 marks an item without a save, so there is no file to fetch.
        if (item.binaryVersion == 0)
            return null;
        WebRequest file = WebRequest.Get(ServerManager.GetProperDownloadURL(item.contentUrl));
        Assert.True(FrameLoop.RunUntil(() => file.IsDone, 60) && file.Succeeded, file.Error);
        return file.Bytes;
    }
}
