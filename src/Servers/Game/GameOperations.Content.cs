using Pobbles.GameNet;

namespace Pobbles.Servers;

sealed partial class GameOperations
{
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

    ContentUpdateResp KeepItem(string a_MaskedId, ContentUpdateReq a_Request)
    {
        string id = a_Request.create ? Guid.NewGuid().ToString("N") : a_Request.gameContentId;
        if (!a_Request.create) CheckOwner(a_MaskedId, id);
        m_Database.Execute("""
            insert into Items (Id, Owner, Title, Description, ContentType, VideoUrl, Visibility, Filter, Created, Updated)
                values (@id, @a_MaskedId, @title, @description, @contentType, @videoUrl, @visibility, @filter, @Now, @Now)
                on conflict do update set Title = @title, Description = @description, ContentType = @contentType, VideoUrl = @videoUrl, Visibility = @visibility, Filter = @filter, Updated = @Now
            """, new { id, a_MaskedId, title = a_Request.title ?? "", a_Request.description, contentType = a_Request.contentType ?? "", a_Request.videoUrl, a_Request.visibility, a_Request.filter, Now = Text(DateTime.UtcNow) });
        return new() { gameContentId = id };
    }

    FileUploadResp Upload(string a_MaskedId, FileUploadReq a_Request)
    {
        string id = a_Request.gameContentId ?? "";
        CheckOwner(a_MaskedId, id);
        GameContentFiles.Keep(m_Database, id, (GameContentFiles.CONTENT, a_Request.content), ("thumbnail", a_Request.thumbnail), ("secondary", a_Request.secondary), ("tertiary", a_Request.tertiary));
        return new() { gameContentId = id, contentUrl = GameContentFiles.Address(FileAddress, id, GameContentFiles.CONTENT), binaryVersion = Get(id)!.BinaryVersion };
    }

    ContentGetResp GetItems(string a_MaskedId, ContentGetReq a_Request)
    {
        ContentGetResp response = new();
        foreach (string id in a_Request.gameContentId)
        {
            if (Get(id) is not { } item || (item.Visibility == Visibility.PRIVATE && item.Owner != a_MaskedId)) continue;
            response.gameContent.Add(new()
            {
                gameContentId = id,
                title = item.Title,
                description = item.Description,
                creator = item.Owner,
                creatorScreenName = item.OwnerName,
                contentType = item.ContentType,
                videoUrl = item.VideoUrl,
                contentUrl = item.BinaryVersion > 0 ? GameContentFiles.Address(FileAddress, id, GameContentFiles.CONTENT) : "",
                createdDate = item.Created,
                lastUpdate = item.Updated,
                rating = item.Rating,
                votes = item.Votes,
                binaryVersion = item.BinaryVersion,
                visibility = item.Visibility,
                filter = item.Filter,
            });
        }
        return response.gameContent.Count > 0 ? response : throw NoSuchItem();
    }

    ContentRateResp Rate(string a_MaskedId, ContentRateReq a_Request)
    {
        string id = a_Request.gameContentId ?? "";
        if (Get(id) == null) throw NoSuchItem();
        m_Database.Execute("insert or replace into Ratings values (@id, @a_MaskedId, @rating, @comment)", new { id, a_MaskedId, a_Request.rating, a_Request.comment });
        Item item = Get(id)!;
        return new() { gameContentId = id, rating = item.Rating, vouteCount = (int)item.Votes };
    }

    Item? Get(string a_Id) => m_Database.One<Item>("""
        select Items.*, Users.ScreenName as OwnerName,
            (select count(*) from Ratings where ItemId = Items.Id) as Votes, (select coalesce(avg(Rating), 0) from Ratings where ItemId = Items.Id) as Rating
        from Items join Users on MaskedId = Owner where Items.Id = @a_Id
        """, new { a_Id });

    void CheckOwner(string a_MaskedId, string a_Id)
    {
        if ((Get(a_Id) ?? throw NoSuchItem()).Owner != a_MaskedId) throw new Refusal(GameErrors.NOT_OWNER, "This item belongs to somebody else.");
    }

    static Refusal NoSuchItem() => new(GameErrors.CONTENT_DOES_NOT_EXIST, "There is no such item.");
}
