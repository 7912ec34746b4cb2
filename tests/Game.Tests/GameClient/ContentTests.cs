/*
 * Exercises player-made content from three sides: requests to the running game server, the caches
 * on the device, and the sort functions of ServerManager. The server tests send requests through
 * Ask, which waits for the reply, and switch between two players with LogIn; the login is shared
 * static state, so a request acts for whoever logged in last. The cache test builds its items
 * locally with Item and sends nothing. Titles reduces a list to its titles in the order received,
 * so comparing them checks selection and sorting together.
 */
using Pobbles.GameNet;
using static Pobbles.Game.Tests.Islander;

namespace Pobbles.Game.Tests;

public sealed class ContentTests : GameClientTest
{
    /// <summary>
    /// Creates an item of type "Island" for the player who is logged in and returns its id. The
    /// filter is a set of bits that a list request can later match against.
    /// </summary>
    static string Create(string a_Title, Visibility a_Visibility, long a_Filter) =>
        Ask(a_Then =>
            ServerManager.GameContentCreate(a_Title, "", "Island", "", a_Visibility, a_Filter, a_Then)
        ).m_Response.payloadContentUpdateResp!.gameContentId!;

    static ContentListResp List(ContentListReq a_Request) =>
        Ask(a_Then => ServerManager.GameContentList(a_Request, a_Then)).m_Response.payloadContentListResp!;

    static IEnumerable<string?> Titles(ContentListResp? a_List) =>
        a_List!.results.Select(a_Result => a_Result.contentItem!.title);

    [Fact]
    public void ContentIsListedRatedAndDeleted()
    {
        // Ann owns three items with filters 1, 3 and 5, created in the order in which the first
        // list must show them.
        LogIn("ann-1");
        string secret = Create("My secret", Visibility.PRIVATE, 1);
        Create("Beach", Visibility.PUBLIC, 3);
        string cave = Create("cave", Visibility.PUBLIC, 5);
        ContentListReq all = new()
        {
            contentType = "Island",
            pageNumber = 1,
            pageSize = 20,
            sortOrder = ContentListReq.SortField.CREATED_DATE,
        };
        Assert.Equal(["My secret", "Beach", "cave"], Titles(List(all)));

        // The same request from another player leaves out Ann's private item.
        LogIn("bob-1");
        Assert.Equal(["Beach", "cave"], Titles(List(all)));
        // The title search ignores case and accepts part of a title: "CAV" finds "cave".
        Assert.Equal(
            ["cave"],
            Titles(
                List(
                    new()
                    {
                        title = "CAV",
                        pageNumber = 1,
                        pageSize = 20,
                    }
                )
            )
        );
        // ANY needs one common bit. Beach has 3 (binary 11), which shares bit 2 with the filter;
        // cave has 5 (binary 101), which does not.
        Assert.Equal(
            ["Beach"],
            Titles(
                List(
                    new()
                    {
                        contentType = "Island",
                        filter = 2,
                        filterMatch = ContentListReq.FilterMatch.ANY,
                        pageNumber = 1,
                        pageSize = 20,
                    }
                )
            )
        );
        // Bob's rating gives cave one vote against none for Beach, which decides the order by
        // votes below.
        Assert.True(Ask(a_Then => ServerManager.GameContentRate(cave, "lovely", 1, a_Then)).Succeeded);
        Assert.Equal(
            "lovely",
            Ask(a_Then => ServerManager.GameContentRatings(cave, 1, 20, a_Then))
                .m_Response.payloadContentReviewResp!.results.Single()
                .comment
        );
        Assert.Equal(
            ["cave"],
            Titles(
                List(
                    new()
                    {
                        contentType = "Island",
                        sortOrder = ContentListReq.SortField.VOTES,
                        sortSequence = ContentListReq.SortSequence.DESCENDING,
                        pageNumber = 1,
                        pageSize = 1,
                    }
                )
            )
        );
        // With one item to a page, the second page continues the same order, so it holds the item
        // with fewer votes.
        Assert.Equal(
            ["Beach"],
            Titles(
                List(
                    new()
                    {
                        contentType = "Island",
                        sortOrder = ContentListReq.SortField.VOTES,
                        sortSequence = ContentListReq.SortSequence.DESCENDING,
                        pageNumber = 2,
                        pageSize = 1,
                    }
                )
            )
        );

        // Bob may rate the cave but not delete it; the refusal must carry the code for a wrong
        // owner, and the item must survive until Ann deletes it.
        Assert.Equal(
            ServerManager.SERVER_ERROR_CODE_GAME_CONTENT_NOT_OWNER,
            Ask(a_Then => ServerManager.GameContentDelete(cave, a_Then)).ErrorCode
        );
        LogIn("ann-1");
        Assert.True(Ask(a_Then => ServerManager.GameContentDelete(cave, a_Then)).Succeeded);
        Assert.Equal(
            ServerManager.SERVER_ERROR_CODE_GAME_CONTENT_DOESNT_EXIST,
            Ask(a_Then => ServerManager.GameContentGet(cave, a_Then)).ErrorCode
        );
        // Deleting one item leaves the owner's others in place.
        Assert.True(Ask(a_Then => ServerManager.GameContentGet(secret, a_Then)).Succeeded);
    }

    /// <summary>
    /// A wrong password must be refused before the right one is tried, so that the address in the
    /// second reply comes from the second request.
    /// </summary>
    [Fact]
    public void AnAddressIsRegisteredOnlyWithThePassword()
    {
        LogIn("ann-1");
        Assert.False(Ask(a_Then => ServerManager.UserRegisterEmail("ann@home", "wrong", a_Then)).Succeeded);
        Assert.Equal(
            "ann@home",
            Ask(a_Then =>
                ServerManager.UserRegisterEmail("ann@home", ServerManager.DEFAULT_PASSWORD, a_Then)
            ).m_Response.payloadUserRegisterEmailResp!.profile!.email
        );
        // The server adds the increment to the player's total, so sending the same 5 twice gives 5
        // and then 10; a repeated submission is not dropped as a duplicate.
        foreach (int total in new[] { 5, 10 })
        {
            Assert.Equal(
                total,
                Ask(a_Then => ServerManager.LeaderboardGlobalSubmit([new() { levelId = "all", increment = 5 }], a_Then))
                    .m_Response.payloadLeaderboardGlobalSubmitResp!.scores.Single()
                    .total
            );
        }
    }

    /// <summary>
    /// Builds an item whose title equals its id and whose creation day is one more than its
    /// version: version 2 gives 3 January. The date format allows versions 0 to 8 here, since the
    /// day has a fixed leading zero.
    /// </summary>
    static GameContentItem Item(string a_Id, int a_Version, int a_Draft = 0, Visibility a_Visibility = Visibility.PRIVATE) =>
        new()
        {
            gameContentId = a_Id,
            title = a_Id,
            binaryVersion = a_Version,
            draftBinaryVersion = a_Draft,
            visibility = a_Visibility,
            rating = .5f,
            votes = 7,
            creatorScreenName = "Ann_ann",
            createdDate = $"2026-01-0{a_Version + 1}-10:00:00.000",
            draftTertiaryUrl = "last",
        };

    [Fact]
    public void ListsAndRecordsAreKeptOnTheDevice()
    {
        ContentListReq request = new()
        {
            creator = "ann",
            pageNumber = 1,
            pageSize = 20,
        };
        ContentListResp answer = new();
        // The id "../a" looks like a path. It must come back unchanged from the cache, both in the
        // list and among the ids.
        answer.results.AddRange(
            new[] { "b", "../a", "c" }.Select(a_Id => new ContentListResp.SortedContentList { contentItem = Item(a_Id, 2, 5) })
        );
        Assert.Null(ServerCaching.GCLoadListFromCache(request));
        ServerCaching.GCCacheListResults(request, answer);
        // A cached list skips an item that has since left the cache, and keeps the order of the
        // rest.
        ServerCaching.GameContent.Remove("c");
        Assert.Equal(["b", "../a"], Titles(ServerCaching.GCLoadListFromCache(request)));
        // A list is found again by its whole request, so another page number is a different list.
        Assert.Null(
            ServerCaching.GCLoadListFromCache(
                new()
                {
                    creator = "ann",
                    pageNumber = 2,
                    pageSize = 20,
                }
            )
        );
        Assert.Equal(["../a", "b"], ServerCaching.GameContent.Ids.Order(StringComparer.Ordinal));
        GameContentItem kept = ServerCaching.GameContent.Load("b")!;
        // Version 2 with draft 5 combines to 2 * 1000 + 5 = 2005. Half of 7 votes is 3.5, cut down
        // to 3 upvotes. "Ann_ann" splits at the underscore, and index 1 is the second half.
        Assert.Equal(
            (2005, 3, "last", "ann"),
            (kept.CompleteBinaryVersion(), kept.GetUpvotes(), kept.draftTertiaryUrl, kept.GetSplitScreenName(1))
        );

        // Caching a newer "b" for offline use also changes what the older list shows, because the
        // list takes its items from the cache by id.
        ServerCaching.GCOfflineCacheItem(new(Item("b", 3), [1, 2]));
        Assert.Equal([1, 2], ServerCaching.GCOfflineLoadAllFromCache().Single().m_LevelBytes);
        Assert.Equal(3, ServerCaching.GCLoadListFromCache(request)!.results[0].contentItem!.binaryVersion);

        GameDetail game = new()
        {
            gameId = "g",
            version = 4,
            state = GameDetail.GameState.COMPLETE,
            data = [9],
            players =
            {
                new() { userName = "ann", alert = true },
            },
        };
        ServerCaching.Games.Save(game);
        GameDetail read = ServerCaching.Games.LoadAll().Single();
        Assert.Equal(
            (4, GameDetail.GameState.COMPLETE, 9, "ann", true),
            (read.version, read.state, read.data![0], read.players[0].userName, read.players[0].alert)
        );
        // A file that cannot be read as a game loads as null instead of throwing, yet it still
        // counts as present in Has below.
        File.WriteAllBytes(ServerCaching.Games.PathOf("g"), [1, 0]);
        Assert.Null(ServerCaching.Games.Load("g"));
        // Clearing the content cache must leave the games alone, although both are kept by
        // ServerCaching.
        ServerCaching.GCClearCache();
        Assert.Empty(ServerCaching.GameContent.Ids);
        Assert.True(ServerCaching.Games.Has("g"));
    }

    /// <summary>
    /// Names sort upwards, while versions and dates put the highest first. For Version, c has 3, b
    /// has 1 with draft 9 and a has 1 without a draft, hence "cba". For PublicPrivate the public b
    /// leads.
    /// </summary>
    [Theory]
    [InlineData(GameContentSortOptions.LevelName, "abc")]
    [InlineData(GameContentSortOptions.PublicPrivate, "bca")]
    [InlineData(GameContentSortOptions.Version, "cba")]
    [InlineData(GameContentSortOptions.CreatedDate, "cba")]
    public void ContentIsSorted(GameContentSortOptions a_Order, string a_Expected)
    {
        List<GameContentItem?> items = [Item("c", 3), Item("a", 1), null, Item("b", 1, 9, Visibility.PUBLIC)];
        // Items a and b both have version 1 and so the same date; moving b to 3 January, between a
        // and c, makes the order definite.
        if (a_Order == GameContentSortOptions.CreatedDate)
            items[3]!.createdDate = "2026-01-03-10:00:00.000";
        items.Sort(ServerManager.GetSortFunction(a_Order));
        // A null entry is allowed and sorts to the front, so the ids are read from the second
        // place on.
        Assert.Null(items[0]);
        Assert.Equal(a_Expected, string.Concat(items.Skip(1).Select(a_Item => a_Item!.gameContentId)));
    }

    /// <summary>An item that has a save file is never mistaken for one without.</summary>
    [Theory]
    [InlineData("http://host/files/null", true)]
    [InlineData("http://host/nullable/3", false)]
    [InlineData("", false)]
    public void OnlyAnAddressThatEndsInNullMeansThatThereIsNoFile(string a_Address, bool a_IsNone) =>
        Assert.Equal(a_IsNone, ServerManager.IsMissingFileURL(a_Address));
}
