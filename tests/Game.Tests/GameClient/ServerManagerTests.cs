/*
 * Exercises the client's request methods against a local game server: accounts, friends, exchanged
 * records, score boards, failures and time. Ask sends one request and returns its answer. LogIn
 * decides in whose name the following requests are sent, so the order of the logins is part of
 * each test. Server faults, expired sessions and restarts show which troubles the client overcomes
 * by itself and which error code reaches the caller. The last two tests drive the game's clock
 * instead of waiting in real time.
 */
using System.Net.Sockets;
using Pobbles.GameNet;
using Pobbles.Servers;
using static Pobbles.Game.Tests.Islander;

namespace Pobbles.Game.Tests;

public sealed class ServerManagerTests : GameClientTest
{
    /// <summary>
    /// The id is written "Ann-1" here and searched for as "ANN-1", so the search must ignore case.
    /// </summary>
    static readonly UserPlatform s_Link = new()
    {
        platform = Constants.SERVER_PLATFORM_KQ_LMS,
        nativePlatformId = "Ann-1",
        metadata = "",
    };

    [Fact]
    public void APlayerIsCreatedKnownByAMaskedIdAndFoundByFriends()
    {
        string ann = LogIn("ann-1");
        Assert.True(Ask(a_Then => ServerManager.UserUpdate("Ann Lee_ann", "ann@home", "", a_Then)).Succeeded);
        Assert.True(Ask(a_Then => ServerManager.UserPlatformSubmit(s_Link, false, a_Then)).Succeeded);
        // The null entry has to be skipped. The other two come back with GameSave before
        // PlayerLevel, the reverse of the order in which they are sent.
        Assert.True(
            Ask(a_Then =>
                ServerManager.UserSetExtensions(
                    [
                        null,
                        new()
                        {
                            type = "USER",
                            name = "PlayerLevel",
                            metadata = "7",
                        },
                        new()
                        {
                            type = "USER",
                            name = "GameSave",
                            metadata = "x",
                        },
                    ],
                    a_Then
                )
            ).Succeeded
        );
        // By now the client has had several answers to estimate the server's time from. Twenty
        // seconds leave room for a slow machine.
        Assert.InRange(
            (ServerManager.GetEstimatedServerTimeNow() - Clock.Utc).Duration(),
            TimeSpan.Zero,
            TimeSpan.FromSeconds(20)
        );

        string bob = LogIn("bob-1");
        Assert.NotEqual(ann, bob);
        UserProfile found = Ask(a_Then =>
            ServerManager.FriendSearch(["ANN-1"], Constants.SERVER_PLATFORM_KQ_LMS, FriendSearchType.PLATFORM, a_Then)
        )
            .m_Response.payloadFriendSearchResp!.user.Single();
        // Bob is logged in here, so this is what another player sees: the screen name, but an
        // empty address in place of the one that was set.
        Assert.Equal((ann, "Ann Lee_ann", ""), (found.userName, found.screenName, found.email));
        UserProfile profile = Ask(a_Then => ServerManager.UserGetProfile(ann, true, a_Then))
            .m_Response.payloadUserProfileResp!.userName.Single();
        Assert.Equal(["x", "7"], profile.extensions.Select(a_Extension => a_Extension.metadata));
    }

    [Fact]
    public void FriendsAskAcceptExchangeRecordsAndPart()
    {
        // Bob logs in last, so the friend request below comes from him and goes to Ann.
        string ann = LogIn("ann-1"),
            bob = LogIn("bob-1");
        FriendRequest[] List(FriendRequestsReq.FriendRequestAction a_Which) =>
            [.. Ask(a_Then => ServerManager.FriendRequests("", a_Which, a_Then)).m_Response.payloadFriendRequestsResp!.request];

        Assert.True(Ask(a_Then => ServerManager.FriendAdd(ann, "", false, a_Then)).Succeeded);
        // The one who asked does not find his own request among those waiting for an answer; Ann
        // does, after the next login.
        Assert.Empty(List(FriendRequestsReq.FriendRequestAction.FRIEND_REQUESTS));
        LogIn("ann-1");
        Assert.Equal(
            (bob, ann),
            (
                List(FriendRequestsReq.FriendRequestAction.FRIEND_REQUESTS).Single().userName,
                List(FriendRequestsReq.FriendRequestAction.ALL).Single().friendName
            )
        );
        Assert.True(Ask(a_Then => ServerManager.FriendApprove(bob, "", true, FriendApproveAction.APPROVE, a_Then)).Succeeded);
        Assert.Equal(FriendRequest.FriendRequestStatus.ACCEPTED, List(FriendRequestsReq.FriendRequestAction.ALL).Single().status);
        Assert.Empty(List(FriendRequestsReq.FriendRequestAction.FRIEND_REQUESTS));

        GamePlayer[] players =
        [
            new() { userName = ann, role = GamePlayer.PlayerRole.REFEREE },
            new() { userName = bob, active = true },
        ];
        // The record passes through versions: creating it gives 1, Bob's update 2 and the finish
        // 3. Each submission names the version it builds on, and the answer tells the one now
        // stored.
        GameSubmitData created = ServerManager.GetGameSubmitData(
            [1, 0],
            players,
            GameSubmitData.GameSubmitAction.CREATE,
            false,
            false
        );
        Assert.Equal(1, Submit(created));
        LogIn("bob-1");
        GameDetail game = ActiveGames().Single();
        Assert.Equal([1, 0], game.data!);
        Assert.Equal((bob, true), (game.players[1].userName, game.players[1].active));
        GameSubmitData answer = new()
        {
            gameId = game.gameId!,
            version = game.version,
            action = GameSubmitData.GameSubmitAction.UPDATE,
            gameData = [1, 1],
            players = { players[0], players[1] },
        };
        Assert.Equal(2, Submit(answer));
        // The same object is sent again, so it has to be moved to the version that the update has
        // just produced.
        answer.version = 2;
        answer.action = GameSubmitData.GameSubmitAction.FINISH;
        Assert.Equal(3, Submit(answer));
        // A record whose response was lost is sent again, and must not bring the finished one back.
        Assert.Equal(3, Submit(created));
        // An update that builds on version 1 comes too late. The server answers with 3, the
        // version it holds, and the record stays finished, so no active game is left.
        answer.version = 1;
        answer.action = GameSubmitData.GameSubmitAction.UPDATE;
        Assert.Equal(3, Submit(answer));
        Assert.Empty(ActiveGames());
        Assert.True(Ask(a_Then => ServerManager.FriendUpdate(ann, FriendApproveAction.REMOVE, a_Then)).Succeeded);
        Assert.Empty(List(FriendRequestsReq.FriendRequestAction.ALL));

        int Submit(GameSubmitData a_Record) =>
            Ask(a_Then => ServerManager.GameSubmit([a_Record], a_Then)).m_Response.payloadGameSubmitResp!.games.Single().version;
        List<GameDetail> ActiveGames() =>
            Ask(a_Then =>
                ServerManager.GameList(bob, GameListReq.GameListStatus.ACTIVE, true, true, "", a_Then)
            ).m_Response.payloadGameListResp!.games;
        // The answer is not looked at; the lists afterwards show whether the change took effect.
        void Change(string a_Who, FriendApproveAction a_Action) =>
            Ask(a_Then => ServerManager.FriendUpdate(a_Who, a_Action, a_Then));
        // Ann blocks Bob. His own attempts to remove or unblock change nothing, because only the
        // one who blocked can lift it. When Ann does so, nothing remains between them, not even
        // his earlier request.
        Ask(a_Then => ServerManager.FriendAdd(ann, "", false, a_Then));
        LogIn("ann-1");
        Change(bob, FriendApproveAction.BLOCK);
        LogIn("bob-1");
        Change(ann, FriendApproveAction.REMOVE);
        Change(ann, FriendApproveAction.UNBLOCK);
        Assert.Equal(FriendRequest.FriendRequestStatus.BLOCKED, List(FriendRequestsReq.FriendRequestAction.ALL).Single().status);
        LogIn("ann-1");
        Change(bob, FriendApproveAction.UNBLOCK);
        Assert.Empty(List(FriendRequestsReq.FriendRequestAction.ALL));
    }

    [Fact]
    public void AskingTheDefaultFriendKeepsTheAnswerOfAnother()
    {
        string bob = LogIn("bob-1"),
            ann = LogIn("ann-1");
        GameSubmitData record = NewRequest(bob);
        // The server gives the record its id on creation. Bob's update needs it to reach this
        // record instead of making a new one.
        record.gameId = Submit(record).gameId!;

        LogIn("bob-1");
        record.action = GameSubmitData.GameSubmitAction.UPDATE;
        record.version = 1;
        record.gameData![^1] = 1;
        // Flips the flag of both players, so that the turn passes from Bob to Ann.
        record.players.ForEach(a_Player => a_Player.active = !a_Player.active);
        Assert.Equal(2, Submit(record).version);

        LogIn("ann-1");
        // This request carries the same data as the first one to Bob and differs only in the
        // friend. It must become a second record and not take the place of the one that Bob has
        // answered.
        Submit(NewRequest(Deployment.DefaultFriendId));
        Assert.Equal(
            [bob, Deployment.DefaultFriendId],
            Ask(a_Then => ServerManager.GameList(ann, GameListReq.GameListStatus.ACTIVE, true, true, "", a_Then))
                .m_Response.payloadGameListResp!.games.Select(a_Game => a_Game.players[1].userName)
        );

        // The data is a header and what the record is about; its last byte says whether the friend helps.
        GameSubmitData NewRequest(string a_Friend) =>
            ServerManager.GetGameSubmitData(
                [.. new byte[11], 7, 0],
                [new() { userName = ann, role = GamePlayer.PlayerRole.REFEREE }, new() { userName = a_Friend, active = true }],
                GameSubmitData.GameSubmitAction.CREATE,
                false,
                false
            );
        GameSubmitResponseData Submit(GameSubmitData a_Record) =>
            Ask(a_Then => ServerManager.GameSubmit([a_Record], a_Then)).m_Response.payloadGameSubmitResp!.games.Single();
    }

    [Fact]
    public void BoardsRankTheBestScores()
    {
        // Ann's best score, 40, is neither her first nor her last, so a board that kept the latest
        // would show 30.
        foreach ((string player, int[] scores) in new[] { ("ann-1", new[] { 5, 40, 30 }), ("bob-1", [100]) })
        {
            LogIn(player);
            foreach (int score in scores)
            {
                Assert.NotNull(
                    Ask(a_Then =>
                        ServerManager.LeaderboardSubmit(
                            [
                                new()
                                {
                                    levelId = "Runner-Periodic",
                                    score = $"{score}",
                                    screenName = player,
                                },
                            ],
                            a_Then
                        )
                    ).m_Response.payloadLeaderboardSubmitResp
                );
            }
        }
        LogIn("ann-1");
        IEnumerable<string> Rows(ServerResponse a_Answer) =>
            a_Answer.m_Response.payloadLeaderboardListResp!.entries.Select(a_Row =>
                $"{a_Row.rank} {a_Row.screenName} {a_Row.score}"
            );
        // The scores went only to Runner-Periodic, and asking for both boards gives two rows in
        // all, ordered by score.
        Assert.Equal(
            ["1 bob-1 100", "2 ann-1 40"],
            Rows(Ask(a_Then => ServerManager.LeaderboardList(["Runner-Periodic", "Runner-AllTime"], 0, 5, a_Then)))
        );
        // The rank still counts all players: Ann's single row says 2, not 1.
        Assert.Equal(
            ["2 ann-1 40"],
            Rows(Ask(a_Then => ServerManager.LeaderboardListSingleUser(["Runner-Periodic"], "ann-1", a_Then)))
        );
    }

    /// <summary>
    /// Each fault is paired with the code that the caller gets. Slow or split answers are simply
    /// put together. The refusal about two open sessions is tried again: three of them are overcome
    /// by the fourth try, while four use up all tries and end as unknown. A cut connection and an
    /// empty body look the same to the caller.
    /// </summary>
    static readonly (Fault Fault, int Code)[] s_Troubles =
    [
        (new Fault { OneBytePerSegment = true }, ServerManager.SERVER_ERROR_CODE_SUCCESS),
        (new Fault { Delay = TimeSpan.FromMilliseconds(50) }, ServerManager.SERVER_ERROR_CODE_SUCCESS),
        (new Fault { CutConnection = true }, ServerManager.SERVER_ERROR_CODE_RECEIVE_EXCEPTION),
        (new Fault { EmptyBody = true }, ServerManager.SERVER_ERROR_CODE_RECEIVE_EXCEPTION),
        (new Fault { ErrorCode = -11 }, ServerManager.SERVER_ERROR_CODE_LOGGED_IN_ON_ANOTHER_DEVICE),
        (
            new Fault
            {
                ErrorCode = -15,
                ErrorMessage = "There are two open Sessions.",
                Times = 3,
            },
            ServerManager.SERVER_ERROR_CODE_SUCCESS
        ),
        (
            new Fault
            {
                ErrorCode = -15,
                ErrorMessage = "There are two open Sessions.",
                Times = 4,
            },
            ServerManager.SERVER_ERROR_CODE_UNKNOWN
        ),
        (
            new Fault { ErrorCode = -10, ErrorMessage = "The username or password is incorrect." },
            ServerManager.SERVER_ERROR_CODE_NO_ACTIVE_SESSION
        ),
        (new Fault { ErrorCode = -10 }, ServerManager.SERVER_ERROR_CODE_NO_ACTIVE_SESSION),
    ];

    [Fact]
    public void EachTroubleEndsInOneAnswer()
    {
        string ann = LogIn("ann-1");
        foreach ((Fault fault, int code) in s_Troubles)
        {
            Servers.Game.Faults.Set("USER_GET_PROFILE", fault);
            // The fault stands on both sides only so that a failing comparison prints which one it
            // was.
            Assert.Equal((fault, code), (fault, Ask(a_Then => ServerManager.UserGetProfile(ann, false, a_Then)).ErrorCode));
        }
        // With the server gone, even the connection fails, which has a code different from that of
        // a lost answer.
        Servers.Game.Dispose();
        Assert.Equal(
            ServerManager.SERVER_ERROR_CODE_SOCKET_EXCEPTION,
            Ask(a_Then => ServerManager.UserGetProfile(ann, false, a_Then)).ErrorCode
        );
    }

    [Fact]
    public void TheServerHangsUpOnWhatIsNoRequestAndGoesOnServing()
    {
        string ann = LogIn("ann-1");
        // Takes the bytes of a request that the server has accepted. Every shorter beginning of
        // it, from none to all but one byte, is then sent as a broken request.
        byte[] whole = Ask(a_Then => ServerManager.UserGetProfile(ann, false, a_Then)).m_ServerStateObject.m_BytesToSend;
        byte[][] lies =
        [
            [0xFF, 0xFF, 0xFF, 0xFF],
            [0, 0xFF, 0xFF, 0xFF, 1],
            [0, 0, 0, 4, 0xFB, 0x07, 0xFB, 0x07],
        ];
        // More requests than the server has connection slots, so that a leaked slot is noticed.
        foreach (byte[] frame in Enumerable.Range(0, whole.Length).Select(a_Length => whole[..a_Length]).Concat(lies))
        {
            using Socket stranger = new(SocketType.Stream, ProtocolType.Tcp) { ReceiveTimeout = 20_000 };
            stranger.Connect("127.0.0.1", Servers.Game.Port);
            stranger.Send(frame);
            // Tells the server that no more bytes will come, so that it need not wait for the
            // rest.
            stranger.Shutdown(SocketShutdown.Send);
            // Zero bytes mean that the server closed the connection. If it kept it open, Receive
            // would throw after 20 seconds instead of blocking the test.
            Assert.Equal(0, stranger.Receive(new byte[1]));
        }
        Assert.True(Ask(a_Then => ServerManager.UserGetProfile(ann, false, a_Then)).Succeeded);
    }

    [Fact]
    public void AnExpiredSessionIsOpenedAgainAndARefusedLoginIsToldToTheOneWhoWaits()
    {
        string ann = LogIn("ann-1");
        // The caller of the next request notices nothing: the client logs in again and then gets
        // the profile. A restart of the servers is overcome in the same way.
        Servers.Game.ExpireSessions();
        Assert.True(Ask(a_Then => ServerManager.UserGetProfile(ann, false, a_Then)).Succeeded);
        RestartServers();
        Assert.True(Ask(a_Then => ServerManager.UserGetProfile(ann, false, a_Then)).Succeeded);

        ServerManager.m_CurrentPassword = "something else";
        ServerResponse refused = Ask(a_Then => ServerManager.UserGetProfile(ann, false, a_Then));
        Assert.Contains("username or password is incorrect", refused.ErrorMessage);
        // The refusal of the password is delivered to the request that was waiting, under its own
        // operation and not that of a login, so the caller can tell what failed.
        Assert.Equal(RequestHeader.Operation.USER_GET_PROFILE, refused.m_ServerStateObject.m_Operation);
    }

    [Fact]
    public void SilenceEndsByGameTimeAndTheThirdTimeIsTold()
    {
        LogIn("ann-1");
        // The fault has no limit on its uses and stays for all four rounds, so no logout is
        // answered in time.
        Servers.Game.Faults.Set("USER_LOGOUT", new Fault { Delay = TimeSpan.FromMinutes(5) });
        for (int time = 1; time <= 4; time++)
        {
            List<int> codes = [];
            ServerManager.UserLogout((_, a_Answer) => codes.Add(a_Answer.ErrorCode));
            // With the scale at 0, a thousand steps of a quarter second bring no timeout, because
            // it is measured in game time and a halted game must not lose its requests.
            Clock.Scale = 0;
            for (int frame = 0; frame < 1000; frame++)
                FrameLoop.Step(.25f);
            Assert.Empty(codes);
            Clock.Scale = 1;
            // Each step of the exchange, on its own thread, restarts the timeout.
            for (int frame = 0; frame < 10_000 && codes.Count == 0; frame++)
                FrameLoop.Step(.25f);
            Assert.Equal([ServerManager.SERVER_ERROR_CODE_TIMEOUT], codes);
            // The first two timeouts are silent. The third brings one message and the fourth
            // another, so the counts are 0, 0, 1 and 2.
            Assert.Equal(Math.Max(0, time - 2), Session.Told.Count);
        }
    }

    [Fact]
    public void AClockThatJumpsIsTold()
    {
        int jumps = 0;
        void Count() => jumps++;
        ServerManager.OnExcessiveTimeDifferenceDetectedE += Count;
        // The first number is how far the server's clock is ahead, the second the total of events
        // so far. 30 minutes are tolerated and 61 are told, but only once while the difference
        // stays. The return to 0 is a jump again and makes it 2.
        foreach ((int minutes, int expected) in new[] { (0, 0), (30, 0), (61, 1), (61, 1), (0, 2) })
        {
            Clock.Device = () => new DateTime(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);
            ServerManager.UpdateServerTime(Clock.LocalTime.AddMinutes(minutes));
            Assert.Equal(expected, jumps);
        }
        // The event is static, so the handler would otherwise go on counting in later tests.
        ServerManager.OnExcessiveTimeDifferenceDetectedE -= Count;
        // The round trip must keep the last digits too, here the 123.
        Assert.Equal(
            1_500_000_000_123,
            ServerManager.GetServerTimeFromDateTime(ServerManager.GetDateTimeFromServerTime(1_500_000_000_123))
        );
        // Zero and DateTime.MinValue stand for each other, so a time that was never set stays
        // unset in both directions.
        Assert.Equal(
            (0, DateTime.MinValue),
            (ServerManager.GetServerTimeFromDateTime(default), ServerManager.GetDateTimeFromServerTime(0))
        );
    }
}
