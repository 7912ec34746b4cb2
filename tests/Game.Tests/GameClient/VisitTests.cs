/*
 * Drives the game client against a test server and checks what a player sees when calling on
 * someone else's island. Most tests first move in as the owner, change something recognisable,
 * save at once and restart, then move in as another player, because the visit has to load what the
 * server kept. Visit then presses the button and compares what the session told, "visit" or
 * "home". The remaining tests open a scene for a named player, have the default friend answer a
 * submitted game, and download one address under several versions.
 */
using Pobbles.GameNet;
using Pobbles.Servers;
using static Pobbles.Game.Tests.Islander;

namespace Pobbles.Game.Tests;

public sealed class VisitTests : GameClientTest
{
    void Visit(string a_Item, string a_User, string a_End)
    {
        // Entries of an earlier visit would end the wait below at once and spoil the exact
        // comparison.
        Session.Told.Clear();
        RemotePlayerVisitButton button = new SceneObject("Visit").Add<RemotePlayerVisitButton>();
        button.SetRemotePlayerGCIDHack(a_Item, a_User);
        button.OnEvent_Click();
        // No frame has run since the click, so the click itself has to block the input.
        Assert.Equal(InputAreas.All, InputLock.Blocked);
        Assert.True(FrameLoop.RunUntil(() => Session.Told.Count > 0, 60));
        // The whole list is compared, so a visit that tells two endings fails even if the first is
        // right.
        Assert.Equal([a_End], Session.Told);
    }

    [Fact]
    public void AVisitShowsTheFriendsIslandAndEveryFailureEndsAtHome()
    {
        MoveIn(Session, "bob-1");
        // This avatar is the mark by which the island is recognised after the restart.
        ServerSaveDataManager.LocalPlayerInstance!.AccountData.SelectedAvatarID = "bob's";
        string bobs = Session.MyGameSaveGCID!,
            unsaved = "";
        ServerSaveDataManager.LocalPlayerInstance.SaveImmediately(true);
        // This content is created without the save above being written to it; its id is visited
        // further down.
        unsaved = Ask(a_Then =>
            ServerManager.GameContentCreate("Title", "", "", "", Visibility.PUBLIC, 0, a_Then)
        ).m_Response.payloadContentUpdateResp!.gameContentId;
        RestartGame();
        MoveIn(Session);

        Visit(bobs, "", "visit");
        Assert.Equal("bob's", ServerSaveDataManager.CurrentPlayerInstance!.AccountData.SelectedAvatarID);
        Assert.Equal(bobs, RemotePlayerDataManager.Instance!.m_GameContentItem!.gameContentId);
        // Visiting the island that is already shown has to end as a visit again.
        Visit(bobs, "", "visit");
        // With neither item nor user the player goes home: the remote item is cleared and the
        // current instance is the local one again.
        Visit("", "", "home");
        Assert.Null(RemotePlayerDataManager.Instance.m_GameContentItem);
        Assert.Same(ServerSaveDataManager.LocalPlayerInstance, ServerSaveDataManager.CurrentPlayerInstance);

        // The name "eve" turns the saved island and the unknown item into "home", while the
        // content without a save still ends as "visit".
        Visit(bobs, "eve", "home");
        Visit("nobody's", "eve", "home");
        Visit(unsaved, "eve", "visit");
        // Failures set for 9 times do not send the player home; the visit still ends as one and
        // shows the saved avatar.
        Servers.Http.Faults.Set(Faults.EVERY_OPERATION, new Fault { HttpStatus = 500, Times = 9 });
        Visit(bobs, "", "visit");
        Assert.Equal("bob's", ServerSaveDataManager.CurrentPlayerInstance.AccountData.SelectedAvatarID);
    }

    [Fact]
    public void APlayerIsAlsoVisitedByName()
    {
        ScolaUser? bob = null;
        ScolaServerManager.RegisterChildUser(
            "bobby",
            ScolaServerManager.Encrypt("secret99"),
            "2",
            a_Response => bob = a_Response.scolaUser,
            null
        );
        // The answer arrives through the callback while frames run, and the id is needed for
        // moving in next.
        Assert.True(FrameLoop.RunUntil(() => bob != null, 60));
        MoveIn(Session, bob!.id).AccountData.SelectedAvatarID = "bob's";
        ServerSaveDataManager.LocalPlayerInstance!.SaveImmediately(true);
        RestartGame();
        MoveIn(Session);
        ScolaServerManager.SetCurrentUser(new("1", "ann", "", "", "p", ScolaUserType.child));
        // The visits below have to work while the starting tutorial is still open.
        Session.IsStartingTutorialCompleted = false;

        Visit("", "bobby", "visit");
        Assert.Equal("bob's", ServerSaveDataManager.CurrentPlayerInstance!.AccountData.SelectedAvatarID);
        // "bob" is only the beginning of "bobby", and such a partial name must not lead to the
        // island.
        Visit("", "bob", "home");
        // The name that was found above now ends at home, because the search for it fails.
        Servers.Http.Faults.Set("search", new Fault { HttpStatus = 500 });
        Visit("", "bobby", "home");
    }

    /// <summary>
    /// An empty name opens the scene without a visit, while "Ann" must leave a remote player
    /// instance holding server data.
    /// </summary>
    [Theory]
    [InlineData("", false)]
    [InlineData("Ann", true)]
    public void ASceneOpensWithTheDefaultIslandForANamedPlayer(string a_Player, bool a_IsVisit)
    {
        // The button changes the scene, and the player's object has to outlive that change.
        MoveIn(Session).Owner.KeepAcrossScenes = true;
        // The delegates are kept so that they can be put back once the made-up, empty "Beach" has
        // opened.
        Func<IReadOnlyList<string>> list = Scenes.List;
        Func<string, IReadOnlyList<SceneObject>?> reader = Scenes.Reader;
        Scenes.List = () => ["Beach"];
        Scenes.Reader = _ => [];
        LoadSceneWithRemoteData button = new SceneObject("Open").Add<LoadSceneWithRemoteData>();
        button.m_TargetPlayerName = a_Player;
        button.m_TargetScene = "Beach";
        button.OnEvent_Click();
        Assert.True(FrameLoop.RunUntil(() => Scenes.Current == "Beach", 30));
        Scenes.List = list;
        Scenes.Reader = reader;
        FrameLoop.Run(2);
        Assert.Equal(
            a_IsVisit,
            ServerSaveDataManager.RemotePlayerInstance is { HasReceivedServerData: true, Owner.Parent: null }
        );
    }

    [Fact]
    public void TheDefaultFriendIsAlwaysAtHome()
    {
        MoveIn(Session);
        UserProfile friend = Ask(a_Then => ServerManager.UserGetProfile(Deployment.DefaultFriendId, true, a_Then))
            .m_Response.payloadUserProfileResp!.userName.Single();
        // The metadata of this extension is the item id that the visit takes.
        string item = friend.extensions.Single(a_Extension => a_Extension.name == "GameSave").metadata!;
        Visit(item, friend.GetSplitScreenName(1), "visit");
        ServerSaveDataManager island = ServerSaveDataManager.CurrentPlayerInstance!;
        Assert.Equal(Era.StoneAge, island.PlayerProgressData.GetLatestAge());
        // Each era needs at least six buildings and four flimbos.
        Assert.All(
            EraCurrency.Eras,
            a_Era =>
                Assert.True(
                    island.BuildingsData.m_BuildingsDataDict.OfEra(a_Era).Count > 5
                        && island.FlimboData.m_FlimboDataDict.OfEra(a_Era).Count > 3
                )
        );

        GameSubmitData plea = ServerManager.GetGameSubmitData(
            [5, 0],
            [new() { userName = LogIn("ann-1") }, new() { userName = Deployment.DefaultFriendId, active = true }],
            GameSubmitData.GameSubmitAction.CREATE,
            false,
            false
        );
        Assert.True(Ask(a_Then => ServerManager.GameSubmit([plea], a_Then)).Succeeded);
        GameDetail help = Ask(a_Then => ServerManager.GameList("", GameListReq.GameListStatus.ACTIVE, true, true, "", a_Then))
            .m_Response.payloadGameListResp!.games.Single();
        // The plea went out as 5, 0 with the friend active and comes back as 5, 1 with the first
        // player active, so the friend has answered by the time the list is read.
        Assert.Equal([5, 1], help.data!);
        Assert.Equal([true, false], help.players.Select(a_Player => a_Player.active));
    }

    [Fact]
    public void FilesAreDownloadedOnceAVersion()
    {
        string address = Servers.Http.Address + "/vaskel/database/live/config.json";
        // Returns the status of one request. The context 7 has to come back with the answer; with
        // any other, answer stays null and the wait fails.
        int Get(int a_Version)
        {
            WebRequest? answer = null;
            ServerCaching.WWWDownloadOrCache(
                address,
                a_Version,
                (a_Request, a_Context) => answer = (WebRequest)(a_Context is 7 ? a_Request : null!),
                7
            );
            Assert.True(FrameLoop.RunUntil(() => answer != null, 20));
            return answer!.Status;
        }
        // Version 3 is downloaded (200); 2 and 3 then come from the cache (0), as an older version
        // is satisfied by a newer file. Version 4 is downloaded once, and -1 is downloaded
        // although 4 is cached.
        Assert.Equal([200, 0, 0, 200, 0, 200], new[] { 3, 2, 3, 4, 4, -1 }.Select(Get));
        Assert.True(File.Exists(Folders.UserData + "/WWWCache/-2147483647"));
        // One line remains for the address, with the last version and the file's name, so entries
        // are replaced and not added.
        Assert.Equal($"{address},-1,-2147483647\n", File.ReadAllText(Folders.UserData + "/WWWCache/CachingFile.txt"));
        ServerCaching.WWWClearCache();
        Assert.Equal(200, Get(0));
        ServerCaching.WWWRemoveCachedURL(address);
        // A failed download reaches the caller as 500 and must not be remembered as cached.
        Servers.Http.Faults.Set(Faults.EVERY_OPERATION, new Fault { HttpStatus = 500 });
        Assert.Equal(500, Get(0));
        Assert.False(ServerCaching.WWWHasCachedURL(address));

        // The cache cannot be written, but the caller still gets the file.
        Servers.Http.Faults.Clear();
        ServerCaching.WWWClearCache();
        // A plain file now stands where the cache folder belongs, which works only because the
        // cache was cleared first.
        File.WriteAllText(Folders.UserData + "/WWWCache", "in the way");
        ExpectException<IOException>();
        Assert.Equal(200, Get(0));
    }
}
