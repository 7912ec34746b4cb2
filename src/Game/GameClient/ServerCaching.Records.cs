/*
 * Keeps content items, content lists and game records on disk, so that they can be read back
 * without asking the server. Each RecordCache is given a folder, a way to get a record's ID and
 * version, and a matching pair of write and read functions. A cached list holds only its request
 * key and item IDs. The items themselves go into GameContent, and loading a list looks each ID up
 * again. Offline items are kept in a cache of their own, with their level bytes in a second entry
 * beside the item.
 */
using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using Pobbles.GameNet;

namespace Pobbles.Game;

// Disk caches for the game server's content items, content lists and game records.
public static partial class ServerCaching
{
    const string CONTENT_FOLDER = "GameContentCachev2/";
    const string LIST_FOLDER = "GameContentListCache/";
    const string OFFLINE_FOLDER = "GameContentCacheOffline/";
    /// <summary>
    /// Added to an item's ID to name the entry for its level bytes: item "abc" has its level at
    /// "abc_l".
    /// </summary>
    const string LEVEL_SUFFIX = "_l";

    static readonly RecordCache<GameContentItem> s_OfflineContent = ContentCache(OFFLINE_FOLDER);

    public static RecordCache<GameContentItem> GameContent { get; } = ContentCache(CONTENT_FOLDER);

    /// <summary>
    /// Unlike content items, game records carry their ID in their bytes, so ReadGame can compare it
    /// with the ID asked for.
    /// </summary>
    public static RecordCache<GameDetail> Games { get; } =
        new("GameCachev1/", a_Game => a_Game.gameId, a_Game => a_Game.version, Write, ReadGame);

    /// <summary>Clears all cached content, but not <see cref="Games"/>.</summary>
    public static void GCClearCache()
    {
        foreach (string folder in new[] { CONTENT_FOLDER, LIST_FOLDER, OFFLINE_FOLDER })
            LocalStorage.DeleteFolder(LocalStorage.GetFullPath(folder));
    }

    /// <summary>Caches a list response and the items in it.</summary>
    public static void GCCacheListResults(ContentListReq a_Request, ContentListResp a_Answer)
    {
        // The key goes first in the file, because GCLoadListFromCache accepts a file only if it
        // starts with the key of its own request.
        EngineSerializer writer = KeyOf(a_Request);
        // Results without an item are dropped before counting, so the count written next matches
        // the number of IDs that follow it.
        GameContentItem[] items = [.. a_Answer.results.Select(a_Result => a_Result.contentItem).OfType<GameContentItem>()];
        writer.Serialize(items.Length);
        foreach (GameContentItem item in items)
        {
            // Only a missing or older record is replaced. With version 5 cached, a received 5
            // leaves the record alone and a received 6 overwrites it.
            GameContentItem? cached = GameContent.Load(item.gameContentId ?? "");
            if (cached == null || cached.CompleteBinaryVersion() < item.CompleteBinaryVersion())
                GameContent.Save(item);

            // The ID is written even if the item was not saved above, so loading the list finds
            // whichever record is cached by then.
            writer.Serialize(item.gameContentId);
        }
        LocalStorage.SaveBytes(ListPathOf(a_Request), writer.ByteArray);
    }

    /// <summary>Returns the cached response, without items that are no longer cached. Null if the list is not cached.</summary>
    public static ContentListResp? GCLoadListFromCache(ContentListReq a_Request)
    {
        // A missing list needs no check of its own: null or empty bytes fail the prefix test
        // below.
        byte[] key = KeyOf(a_Request).ByteArray,
            bytes = LocalStorage.ReadBytes(ListPathOf(a_Request));
        // The file name is a hash, so another request may have written this file.
        if (!bytes.AsSpan().StartsWith(key))
            return null;
        ContentListResp answer = new();
        // A damaged list counts as not cached. Only InvalidDataException is handled here; other
        // errors reach the caller.
        try
        {
            // Reading starts just after the key, at the item count.
            EngineSerializer reader = new(bytes, key.Length);
            for (int left = reader.DeserializeCount(); left > 0; left--)
            {
                string id = reader.DeserializeString();
                // The offline copy wins over the downloaded one. An ID found in neither is
                // skipped, so a list of three IDs with one item gone returns two results.
                if ((s_OfflineContent.Load(id) ?? GameContent.Load(id)) is { } item)
                    answer.results.Add(new() { contentItem = item });
            }
        }
        catch (InvalidDataException error)
        {
            Log.Warning($"A cached list cannot be read: {error.Message}");
            return null;
        }
        return answer;
    }

    /// <summary>
    /// The names can include the entries for level bytes, which end in LEVEL_SUFFIX, as well as the
    /// items' own IDs.
    /// </summary>
    public static IEnumerable<string> GCOfflineAllCachedFileNames() => s_OfflineContent.Ids;

    public static bool GCOfflineHasCachedContent(string a_Id) => s_OfflineContent.Has(a_Id);

    /// <summary>
    /// Loads the item first and reads the level bytes only if it exists. Returns null if there is
    /// no item record.
    /// </summary>
    public static OfflineGameContentItem? GCOfflineLoadItemFromCache(string a_Id) =>
        s_OfflineContent.Load(a_Id) is { } item
            ? new(item, LocalStorage.ReadBytes(s_OfflineContent.PathOf(a_Id + LEVEL_SUFFIX)))
            : null;

    /// <summary>
    /// Level entries are filtered out, so "abc" and "abc_l" give one item, and items that fail to
    /// load are dropped. The query is lazy: files are read while the caller enumerates, and again
    /// on each new enumeration.
    /// </summary>
    public static IEnumerable<OfflineGameContentItem> GCOfflineLoadAllFromCache() =>
        s_OfflineContent
            .Ids.Where(a_Id => !a_Id.EndsWith(LEVEL_SUFFIX, StringComparison.Ordinal))
            .Select(GCOfflineLoadItemFromCache)
            .OfType<OfflineGameContentItem>();

    public static void GCOfflineCacheItem(OfflineGameContentItem a_Item)
    {
        // The level is saved before the item. If this write throws, no new item record appears
        // without its level.
        LocalStorage.SaveBytes(
            s_OfflineContent.PathOf(a_Item.m_GameContentItem.gameContentId + LEVEL_SUFFIX),
            a_Item.m_LevelBytes
        );
        s_OfflineContent.Save(a_Item.m_GameContentItem);
    }

    public static void GCOfflineRemoveCachedItem(string a_Id)
    {
        // The item goes first. If the second removal does not happen, only a level entry is left,
        // which GCOfflineLoadAllFromCache ignores.
        s_OfflineContent.Remove(a_Id);
        s_OfflineContent.Remove(a_Id + LEVEL_SUFFIX);
    }

    /// <summary>
    /// Writes the request fields that identify a cached list. The result is both hashed for the
    /// file name and stored at the start of the file, so changing the fields or their order makes
    /// existing lists unreadable. The writer is returned, not its bytes, so that the caller can
    /// append the IDs.
    /// </summary>
    static EngineSerializer KeyOf(ContentListReq a_Request)
    {
        EngineSerializer writer = new();
        writer.Serialize(a_Request.creator);
        writer.Serialize(a_Request.contentType);
        writer.Serialize(a_Request.pageNumber);
        writer.Serialize(a_Request.pageSize);
        writer.Serialize((int)a_Request.sortOrder);
        writer.Serialize((int)a_Request.sortSequence);

        return writer;
    }

    static string ListPathOf(ContentListReq a_Request)
    {
        // Takes the first four bytes of the hash as a signed number: 01 00 00 00 gives "1.bytes"
        // and FF FF FF FF gives "-1.bytes". The fixed byte order and culture keep the name the
        // same on every device.
        int hash = BinaryPrimitives.ReadInt32LittleEndian(SHA256.HashData(KeyOf(a_Request).ByteArray));
        return LocalStorage.GetFullPath(LIST_FOLDER + hash.ToString(CultureInfo.InvariantCulture) + ".bytes");
    }

    /// <summary>
    /// Both content caches share one record format and differ only in their folder.
    /// </summary>
    static RecordCache<GameContentItem> ContentCache(string a_Folder) =>
        new(a_Folder, a_Item => a_Item.gameContentId, a_Item => a_Item.CompleteBinaryVersion(), Write, ReadContent);

    /// <summary>
    /// Writes the fields by position, without names, so ReadContent must read the same types in the
    /// same order. A field added or moved here shifts all that follow it, also for files already on
    /// disk. The ID is left out, because the reader is given it.
    /// </summary>
    static void Write(EngineSerializer a_Writer, GameContentItem a_Item)
    {
        void Texts(params string?[] a_Texts) => Array.ForEach(a_Texts, a_Writer.Serialize);

        Texts(
            a_Item.title,
            a_Item.description,
            a_Item.creator,
            a_Item.creatorScreenName,
            a_Item.contentType,
            a_Item.videoUrl,
            a_Item.createdDate,
            a_Item.lastUpdate
        );
        a_Writer.Serialize(a_Item.rating);
        a_Writer.Serialize(a_Item.downloads);
        a_Writer.Serialize(a_Item.votes);
        // Stored as a number, so renumbering Visibility would change the meaning of cached items.
        a_Writer.Serialize((int)a_Item.visibility);
        a_Writer.Serialize(a_Item.binaryVersion);
        Texts(a_Item.thumbnailUrl, a_Item.contentUrl, a_Item.secondaryFileUrl, a_Item.tertiaryFileUrl);
        a_Writer.Serialize(a_Item.draftBinaryVersion);
        Texts(a_Item.draftThumbnailUrl, a_Item.draftContentUrl, a_Item.draftSecondaryUrl, a_Item.draftTertiaryUrl);
    }

    static GameContentItem ReadContent(EngineSerializer a_Reader, string a_Id) =>
        new()
        {
            // The initialisers must stay in file order.
            gameContentId = a_Id,
            title = a_Reader.DeserializeString(),
            description = a_Reader.DeserializeString(),
            creator = a_Reader.DeserializeString(),
            creatorScreenName = a_Reader.DeserializeString(),
            contentType = a_Reader.DeserializeString(),
            videoUrl = a_Reader.DeserializeString(),
            createdDate = a_Reader.DeserializeString(),
            lastUpdate = a_Reader.DeserializeString(),
            rating = a_Reader.DeserializeFloat(),
            downloads = a_Reader.DeserializeLong(),
            votes = a_Reader.DeserializeLong(),
            visibility = (Visibility)a_Reader.DeserializeInt(),
            binaryVersion = a_Reader.DeserializeInt(),
            thumbnailUrl = a_Reader.DeserializeString(),
            contentUrl = a_Reader.DeserializeString(),
            secondaryFileUrl = a_Reader.DeserializeString(),
            tertiaryFileUrl = a_Reader.DeserializeString(),
            draftBinaryVersion = a_Reader.DeserializeInt(),
            draftThumbnailUrl = a_Reader.DeserializeString(),
            draftContentUrl = a_Reader.DeserializeString(),
            draftSecondaryUrl = a_Reader.DeserializeString(),
            draftTertiaryUrl = a_Reader.DeserializeString(),
        };

    /// <summary>
    /// ReadGame must mirror this order. The ID comes first, for its check.
    /// </summary>
    static void Write(EngineSerializer a_Writer, GameDetail a_Game)
    {
        a_Writer.Serialize(a_Game.gameId);
        a_Writer.Serialize(a_Game.version);
        // The state has one byte, so its enum values must stay within 0 to 255 to be read back
        // correctly. The same holds for the player's role below.
        a_Writer.SerializeIntAsSingleByte((int)a_Game.state);
        a_Writer.Serialize(a_Game.data);
        // The count tells ReadGame how many groups of four player fields follow.
        a_Writer.Serialize(a_Game.players.Count);
        foreach (GamePlayer player in a_Game.players)
        {
            a_Writer.Serialize(player.userName);
            a_Writer.SerializeIntAsSingleByte((int)player.role);
            a_Writer.Serialize(player.active);
            a_Writer.Serialize(player.alert);
        }
    }

    static GameDetail ReadGame(EngineSerializer a_Reader, string a_Id)
    {
        // Must be read even though the requested ID is the one used, because it moves the reader
        // on to the version. A mismatch is only logged.
        string stored = a_Reader.DeserializeString();
        if (stored != a_Id)
            Log.Error($"Deserializing game with ID [{a_Id}], but its bytes thinks it is ID [{stored}].");
        GameDetail game = new()
        {
            gameId = a_Id,
            version = a_Reader.DeserializeInt(),
            state = (GameDetail.GameState)a_Reader.DeserializeByte(),
            data = a_Reader.DeserializeByteArray(),
        };
        // A count of zero leaves the player list as GameDetail creates it.
        for (int left = a_Reader.DeserializeCount(); left > 0; left--)
        {
            game.players.Add(
                new()
                {
                    userName = a_Reader.DeserializeString(),
                    role = (GamePlayer.PlayerRole)a_Reader.DeserializeByte(),
                    active = a_Reader.DeserializeBool(),
                    alert = a_Reader.DeserializeBool(),
                }
            );
        }
        return game;
    }
}

/// <summary>A content item with its file, for offline play.</summary>
public sealed record OfflineGameContentItem(GameContentItem m_GameContentItem, byte[] m_LevelBytes)
{
    /// <summary>
    /// Compared exactly, including case: "abc_offline" counts as brand new, while "abc" or a null
    /// ID does not.
    /// </summary>
    const string OFFLINE_ID_SUFFIX = "_offline";

    /// <summary>True if the item was created on this device and never uploaded.</summary>
    public bool IsBrandNewContent =>
        m_GameContentItem.gameContentId?.EndsWith(OFFLINE_ID_SUFFIX, StringComparison.Ordinal) == true;
}
