/*
 * Implements the operations on content items: creating and editing their descriptions, uploading
 * their files, listing, deleting, reporting and rating them. SaveItem creates the row in Items and
 * returns its id, which Upload needs before it can store any files. Reads of items go through the
 * ITEMS query, which adds the owner's name and the rating figures, and MessageOf turns its rows
 * into replies. Methods that change or delete an existing item call CheckOwner first, and a
 * request that cannot be met ends in a Refusal with a code from GameErrors.
 */
using Pobbles.GameNet;

namespace Pobbles.Servers;

sealed partial class GameOperations
{
    /// <summary>For each item, the number of the connection that last uploaded its files.</summary>
    readonly Dictionary<string, long> m_LastUploadConnections = [];

    /// <summary>
    /// One row of the ITEMS query. Dapper fills the properties by column name, so a renamed
    /// property must match its column or alias. OwnerName, Rating and Votes are computed by the
    /// query and are not columns of Items.
    /// </summary>
    sealed class Item
    {
        public string Id { get; init; } = "";
        public string Owner { get; init; } = "";
        public string OwnerName { get; init; } = "";
        public string Title { get; init; } = "";
        public string Description { get; init; } = "";
        public string ContentType { get; init; } = "";
        public string VideoUrl { get; init; } = "";
        public Visibility Visibility { get; init; }
        public long Filter { get; init; }
        public string Created { get; init; } = "";
        public string Updated { get; init; } = "";
        public int BinaryVersion { get; init; }
        public float Rating { get; init; }
        public long Votes { get; init; }
    }

    ContentUpdateResp SaveItem(string a_MaskedId, ContentUpdateReq a_Request)
    {
        // A new item gets a fresh id of 32 hexadecimal digits, and any id in the request is
        // ignored. Otherwise the item must already exist and belong to the player.
        string id = a_Request.create ? Guid.NewGuid().ToString("N") : a_Request.gameContentId;
        if (!a_Request.create)
            CheckOwner(a_MaskedId, id);
        // One statement serves both cases: a new id inserts, an existing one conflicts and
        // updates. The update leaves Owner, Created and BinaryVersion alone, so editing the
        // description affects neither the files nor their version.
        m_Database.Execute(
            """
            insert into Items (Id, Owner, Title, Description, ContentType, VideoUrl, Visibility, Filter, Created, Updated)
                values (@id, @a_MaskedId, @title, @description, @contentType, @videoUrl, @visibility, @filter, @Now, @Now)
                on conflict do update set Title = @title, Description = @description, ContentType = @contentType, VideoUrl = @videoUrl, Visibility = @visibility, Filter = @filter, Updated = @Now
            """,
            new
            {
                id,
                a_MaskedId,
                title = a_Request.title ?? "",
                a_Request.description,
                contentType = a_Request.contentType ?? "",
                a_Request.videoUrl,
                a_Request.visibility,
                a_Request.filter,
                Now = Text(ServerClock.UtcNow),
            }
        );
        return new() { gameContentId = id };
    }

    FileUploadResp Upload(string a_MaskedId, FileUploadReq a_Request, long a_ConnectionNumber)
    {
        string id = a_Request.gameContentId ?? "";
        CheckOwner(a_MaskedId, id);
        // Drafts are not stored separately, so accepting one would overwrite the published island.
        if (a_Request.draft || a_Request.promoteDraftContent)
            throw new Refusal(GameErrors.UNKNOWN, "This server keeps no drafts.");
        // Only the game instance that logged in last may save, because it has loaded the latest island.
        string? latestServer = m_Database.One<string>(
            "select ServerId from LatestLogins where MaskedId = @a_MaskedId",
            new { a_MaskedId }
        );
        if (latestServer != m_ServerId)
            throw new Refusal(GameErrors.LOGGED_IN_ELSEWHERE, "This player has logged in somewhere else since.");
        // Reject a delayed upload if the game timed out on it and has since uploaded a newer island.
        if (a_ConnectionNumber < m_LastUploadConnections.GetValueOrDefault(id))
            throw new Refusal(GameErrors.UNKNOWN, "A later upload has overtaken this one.");
        // Equal numbers pass the check above, so one connection may upload repeatedly. After an
        // upload on connection 7, one from connection 5 is refused, while 7 and 8 are accepted. An
        // item without an entry counts as 0.
        m_LastUploadConnections[id] = a_ConnectionNumber;
        GameContentFiles.Store(
            m_Database,
            id,
            (GameContentFiles.CONTENT, a_Request.content),
            ("thumbnail", a_Request.thumbnail),
            ("secondary", a_Request.secondary),
            ("tertiary", a_Request.tertiary)
        );
        // The item is read again after Store, so that the reply carries the version that Store has
        // just raised.
        return new()
        {
            gameContentId = id,
            contentUrl = GameContentFiles.Address(FileAddress, id, GameContentFiles.CONTENT),
            binaryVersion = Get(id)!.BinaryVersion,
        };
    }

    /// <summary>
    /// Unknown items and other players' private ones are left out without an error. The request is
    /// refused only if nothing remains, which includes an empty list of ids.
    /// </summary>
    ContentGetResp GetItems(string a_MaskedId, ContentGetReq a_Request)
    {
        ContentGetResp response = new();
        foreach (string id in a_Request.gameContentId)
        {
            if (Get(id) is { } item && (item.Visibility != Visibility.PRIVATE || item.Owner == a_MaskedId))
                response.gameContent.Add(MessageOf(item));
        }
        return response.gameContent.Count > 0 ? response : throw NoSuchItem();
    }

    /// <summary>A page of the player's own items and of all public ones.</summary>
    ContentListResp ListItems(string a_MaskedId, ContentListReq a_Request)
    {
        // SQL parameters can stand for values but not for column names or directions, so these
        // switches map the request to fixed pieces of SQL. A new sort field needs a column or
        // alias that ITEMS provides.
        string order = a_Request.sortOrder switch
        {
            ContentListReq.SortField.RATING => "Rating",
            ContentListReq.SortField.CREATED_DATE => "Created",
            ContentListReq.SortField.LAST_UPDATED => "Updated",
            ContentListReq.SortField.TITLE => "Title",
            ContentListReq.SortField.CREATOR => "OwnerName",
            _ => "Votes",
        };
        // In SQLite, unlike in C#, & binds more tightly than =, so no parentheses are needed. With
        // a stored filter of 6 and a requested one of 3, the common bits are 2: EXACT and ALL
        // fail, but the default matches. A requested filter of 0 bypasses this condition.
        string match = a_Request.filterMatch switch
        {
            ContentListReq.FilterMatch.EXACT => "Filter = @filter",
            ContentListReq.FilterMatch.ALL => "Filter & @filter = @filter",
            _ => "Filter & @filter <> 0",
        };
        string direction = a_Request.sortSequence == ContentListReq.SortSequence.ASCENDING ? "asc" : "desc";
        int size = Math.Clamp(a_Request.pageSize, 1, MAX_PAGE_SIZE);
        ContentListResp response = new();
        // An empty creator or type switches its condition off, and a creator may be given by
        // public id or screen name. Items.rowid breaks ties, so that items with equal sort values
        // keep their order from page to page. Pages count from 1, and lower numbers mean the
        // first: page 3 with size 20 skips 40 rows. The 1L makes the multiplication 64-bit, so a
        // high page number cannot overflow. The upvotes are the average times the count, so 4
        // votes averaging 0.75 give 3.
        response.results.AddRange(
            m_Database
                .Query<Item>(
                    $"""
                    {ITEMS} where (Visibility = @PUBLIC or Owner = @a_MaskedId) and (@filter = 0 or {match}) and (@Creator = '' or @Creator in (Owner, OwnerName))
                        and (@Type = '' or ContentType = @Type) and instr(lower(Title), lower(@Name))
                    order by {order} {direction}, Items.rowid limit @size offset @Skipped
                    """,
                    new
                    {
                        a_MaskedId,
                        a_Request.filter,
                        size,
                        Visibility.PUBLIC,
                        Creator = a_Request.creator ?? "",
                        Type = a_Request.contentType ?? "",
                        Name = a_Request.title ?? "",
                        Skipped = (Math.Max(a_Request.pageNumber, 1) - 1L) * size,
                    }
                )
                .Select(a_Item => new ContentListResp.SortedContentList
                {
                    contentItem = MessageOf(a_Item),
                    upvotes = (long)(a_Item.Rating * a_Item.Votes),
                })
        );
        return response;
    }

    /// <summary>
    /// The content address stays empty until the first upload, because a new item starts at version
    /// 0 and has no file to fetch.
    /// </summary>
    GameContentItem MessageOf(Item a_Item) =>
        new()
        {
            gameContentId = a_Item.Id,
            title = a_Item.Title,
            description = a_Item.Description,
            creator = a_Item.Owner,
            creatorScreenName = a_Item.OwnerName,
            contentType = a_Item.ContentType,
            videoUrl = a_Item.VideoUrl,
            contentUrl =
                a_Item.BinaryVersion > 0 ? GameContentFiles.Address(FileAddress, a_Item.Id, GameContentFiles.CONTENT) : "",
            createdDate = a_Item.Created,
            lastUpdate = a_Item.Updated,
            rating = a_Item.Rating,
            votes = a_Item.Votes,
            binaryVersion = a_Item.BinaryVersion,
            visibility = a_Item.Visibility,
            filter = a_Item.Filter,
        };

    void DeleteItem(string a_MaskedId, string a_Id)
    {
        CheckOwner(a_MaskedId, a_Id);
        // The tables declare no foreign keys, so files and ratings would outlive their item if
        // they were not deleted here.
        m_Database.Execute(
            """
            delete from Files where ItemId = @a_Id;
            delete from Ratings where ItemId = @a_Id;
            delete from Items where Id = @a_Id
            """,
            new { a_Id }
        );
    }

    /// <summary>Stores a player's report about an item, for the server's administrator.</summary>
    void Flag(string a_MaskedId, ContentFlagReq a_Request)
    {
        if (Get(a_Request.gameContentId ?? "") == null)
            throw NoSuchItem();
        // The table's key is item and player, so a second report by the same player replaces the
        // first.
        m_Database.Execute(
            "insert or replace into Flags values (@gameContentId, @a_MaskedId, @reason, @Now)",
            new
            {
                a_Request.gameContentId,
                a_MaskedId,
                a_Request.reason,
                Now = Text(ServerClock.UtcNow),
            }
        );
    }

    /// <summary>
    /// Rowid order is the order of writing. Since Rate replaces a row instead of updating it, a
    /// changed rating moves to the end. Ratings holds no dates, so the reply's date fields are
    /// filled with empty text. An unknown item gives an empty page, not a refusal.
    /// </summary>
    ContentReviewResp ListRatings(ContentReviewReq a_Request)
    {
        int size = Math.Clamp(a_Request.pageSize, 1, MAX_PAGE_SIZE);
        ContentReviewResp response = new();
        response.results.AddRange(
            m_Database.Query<ContentReviewResults>(
                """
                select ScreenName as reviewerScreenName, Rating, Comment, '' as createdDate, '' as lastUpdated
                from Ratings join Users using (MaskedId) where ItemId = @gameContentId order by Ratings.rowid limit @size offset @Skipped
                """,
                new
                {
                    a_Request.gameContentId,
                    size,
                    Skipped = (Math.Max(a_Request.pageNumber, 1) - 1L) * size,
                }
            )
        );
        return response;
    }

    ContentRateResp Rate(string a_MaskedId, ContentRateReq a_Request)
    {
        string id = a_Request.gameContentId ?? "";
        if (Get(id) == null)
            throw NoSuchItem();
        // Each player has one rating per item, so rating again replaces the earlier one and does
        // not add a vote.
        m_Database.Execute(
            "insert or replace into Ratings values (@id, @a_MaskedId, @rating, @comment)",
            new
            {
                id,
                a_MaskedId,
                a_Request.rating,
                a_Request.comment,
            }
        );
        // Votes and average are computed when the item is read, so this second read includes the
        // rating just stored.
        Item item = Get(id)!;
        return new()
        {
            gameContentId = id,
            rating = item.Rating,
            vouteCount = (int)item.Votes,
        };
    }

    /// <summary>
    /// Ends before any "where", so that callers can append their own conditions. Ratings of 5 and 2
    /// give 2 votes and a rating of 3.5; without ratings avg is null, which coalesce turns into 0.
    /// The inner join hides an item whose owner has no row in Users.
    /// </summary>
    const string ITEMS = """
        select Items.*, Users.ScreenName as OwnerName,
            (select count(*) from Ratings where ItemId = Items.Id) as Votes, (select coalesce(avg(Rating), 0) from Ratings where ItemId = Items.Id) as Rating
        from Items join Users on MaskedId = Owner
        """;

    Item? Get(string a_Id) => m_Database.One<Item>(ITEMS + " where Items.Id = @a_Id", new { a_Id });

    /// <summary>
    /// A missing item is refused as missing before owners are compared, so callers may rely on the
    /// item existing once this returns.
    /// </summary>
    void CheckOwner(string a_MaskedId, string a_Id)
    {
        if ((Get(a_Id) ?? throw NoSuchItem()).Owner != a_MaskedId)
            throw new Refusal(GameErrors.NOT_OWNER, "This item belongs to somebody else.");
    }

    /// <summary>
    /// Returns the exception and leaves throwing to the caller, so that it also fits into "??
    /// throw" and "? :" expressions.
    /// </summary>
    static Refusal NoSuchItem() => new(GameErrors.CONTENT_DOES_NOT_EXIST, "There is no such item.");
}
