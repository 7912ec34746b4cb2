/*
 * Leads from a logged-in profile to a loaded save. ResolveSaveItem settles which item ID to use,
 * CheckMyGameSaveGCID either loads that item or creates one, and OnGameContentItem starts the
 * download that passes the bytes to ServerSaveDataManager. The steps are chained by server
 * callbacks, and a step that cannot go on ends in OnLoginErrorOccured. Item requests and file
 * downloads have separate retry limits.
 */
using System.Collections;
using Pobbles.GameNet;

namespace Pobbles.Game;

// Finds or creates the player's save item on the game server and downloads it. The profile holds the item's ID.
public sealed partial class GameManager
{
    /// <summary>
    /// Counts the retries after the first attempt: attempts 0 to 10 make 11 downloads at most.
    /// </summary>
    const int MAX_DOWNLOAD_RETRIES = 10;
    /// <summary>
    /// Limits the item requests of one ResolveSaveItem run, including those made after a missing
    /// item was replaced.
    /// </summary>
    const int MAX_ITEM_REQUESTS = 10;
    const float RETRY_DELAY_SECONDS = .5f;

    /// <summary>
    /// Kept so that a newer item reply can stop the download of an earlier one. Otherwise both
    /// could load into the same save.
    /// </summary>
    Routine? m_GameContentDownload;
    int m_ItemRequests;

    /// <summary>The local player's save item. Null until it has been fetched.</summary>
    public GameContentItem? CurrentGameContentItem { get; private set; }

    /// <summary>
    /// Starts the search with a fresh request count. An ID in the profile wins and makes the
    /// temporary one obsolete; the temporary one comes next; with neither, CheckMyGameSaveGCID
    /// creates an item.
    /// </summary>
    void ResolveSaveItem()
    {
        m_ItemRequests = 0;
        if (!string.IsNullOrEmpty(MyGameSaveGCID))
        {
            SavedTemporaryGameContentID = null;
        }
        else if (SavedTemporaryGameContentID is { Length: > 0 } item)
        {
            Log.Warning(
                $"User logged in with no Game Save GCID stored (maybe cached?), but has on temporary stored. Using it - [{item}]."
            );
            // Store the ID on the server too, or another device would create a second island.
            StoreSaveItemIDInProfile(item, null);
        }
        CheckMyGameSaveGCID();
    }

    /// <summary>
    /// Runs at the start and again after the server has reported the item as missing, when the ID
    /// has just been removed and the creation branch is wanted.
    /// </summary>
    void CheckMyGameSaveGCID()
    {
        if (!string.IsNullOrEmpty(MyGameSaveGCID))
        {
            Log.Info($"You have an existing game content item of ID [{MyGameSaveGCID}]. Time to load it up!");
            ReallyLoadMyGameContentData();
            return;
        }
        Log.Info("Got my profile, but no game data exists yet! Going to create it and add the GCID to my user extensions.");
        ServerManager.GameContentCreate(
            "Title",
            "GameSave_Version_" + plxBuildInfo.BundleVersion,
            "",
            "",
            Visibility.PUBLIC,
            0,
            WhileAlive(OnGameContentCreated)
        );
    }

    /// <summary>
    /// Updates the local profile first and then sends the same extension to the server. Callers can
    /// go on with the local value at once; the callback tells whether the server has stored it.
    /// </summary>
    void StoreSaveItemIDInProfile(string a_Item, Action<bool, ServerResponse>? a_Callback)
    {
        UserProfileExtension extension = new()
        {
            type = Constants.SERVER_USER_EXTENSION_TYPE,
            name = Constants.SERVER_USER_EXTENSION_GAME_SAVE,
            metadata = a_Item,
        };
        AddOrUpdateLocalUserProfileExtensions(extension);
        ServerManager.UserSetExtensions(extension, a_Callback);
    }

    void OnGameContentCreated(bool a_Success, ServerResponse a_Response)
    {
        // A successful reply without an ID counts as a failure too, since there would be nothing
        // to load or store.
        if (!a_Success || a_Response.m_Response.payloadContentUpdateResp?.gameContentId is not { Length: > 0 } item)
        {
            Log.Error($"Error creating game content! Error: {a_Response}].");
            OnLoginErrorOccured();
            return;
        }
        Log.Info($"Successfully created game content with ID [{item}]! Updating my user extensions...");
        // Kept before the profile is updated. If that update fails, the next ResolveSaveItem finds
        // this ID and reuses the item instead of creating another.
        SavedTemporaryGameContentID = item;
        StoreSaveItemIDInProfile(
            item,
            WhileAlive(
                (a_IsStored, a_Answer) =>
                {
                    if (a_IsStored)
                    {
                        ReallyLoadMyGameContentData();
                        return;
                    }
                    Log.Error($"Error updating my profile with GCID as screen name! Error: {a_Answer}].");
                    OnLoginErrorOccured();
                }
            )
        );
    }

    /// <summary>
    /// Prefers bytes already held in memory. In that case no item is requested and
    /// CurrentGameContentItem keeps its value, which may be null.
    /// </summary>
    void ReallyLoadMyGameContentData()
    {
        if (ServerSaveDataManager.LocalPlayerInstance?.LoadFromStaticBytes() == true)
        {
            Log.Info("Loaded game content from static bytes");
            return;
        }
        // The count is compared before it goes up, so values 0 to 9 send a request and the
        // eleventh call gives up.
        if (m_ItemRequests++ >= MAX_ITEM_REQUESTS)
        {
            OnLoginErrorOccured();
            return;
        }
        Log.Info($"Now trying to load your game content with ID [{MyGameSaveGCID}]...");
        ServerManager.GameContentGet(MyGameSaveGCID!, WhileAlive(OnGameContentItem));
    }

    /// <summary>
    /// Sorts the reply into three cases: an item starts the download, a missing item is replaced by
    /// a new one, and anything else, including a success with an empty list, is tried again after a
    /// delay.
    /// </summary>
    void OnGameContentItem(bool a_Success, ServerResponse a_Response)
    {
        if (a_Success && a_Response.m_Response.payloadContentGetResp?.gameContent.FirstOrDefault() is { } item)
        {
            Log.Info($"Just got your game save content item! its data is: {a_Response}");
            CurrentGameContentItem = item;
            m_GameContentDownload?.Stop();
            m_GameContentDownload = StartRoutine(DownloadGameContentData(item));
        }
        else if (!a_Success && a_Response.ErrorCode == ServerManager.SERVER_ERROR_CODE_GAME_CONTENT_DOESNT_EXIST)
        {
            Log.Warning(
                $"Error getting your game content - doesn't exist! Might be invalid GCID - resetting it now and creating a new GC. Response: {a_Response}"
            );
            // Without this removal CheckMyGameSaveGCID would find the same ID and ask for the
            // missing item again. The request count is not reset here, so repeated replacements
            // still come to an end.
            m_CurrentUserProfile!.extensions.Remove(
                GetCurrentUserExtension(Constants.SERVER_USER_EXTENSION_TYPE, Constants.SERVER_USER_EXTENSION_GAME_SAVE)!
            );
            CheckMyGameSaveGCID();
        }
        else
        {
            Log.Error(
                a_Success
                    ? $"Content Get / Game Content is null or empty! Response = [{a_Response}]. Going to try again..."
                    : $"Error getting your game content! Error was [{a_Response.ErrorCode} - {a_Response.ErrorMessage}] aka:\n{a_Response}"
            );
            // The request count ends this loop. If all ten requests fail this way, the delays add
            // up to 5 seconds before the login error.
            Delay.Seconds(RETRY_DELAY_SECONDS, ReallyLoadMyGameContentData, this);
        }
    }

    IEnumerator DownloadGameContentData(GameContentItem a_Item)
    {
        ServerSaveDataManager save = ServerSaveDataManager.LocalPlayerInstance!;
        // Both versions must be 0. An item with only a draft version has been uploaded and is
        // downloaded below.
        if (a_Item is { binaryVersion: 0, draftBinaryVersion: 0 })
        {
            Log.Info("Your save file has never been uploaded - going to default to an empty save file.");
            save.LoadNewGame();
            yield break;
        }
        string address = ServerManager.GetProperDownloadURL(a_Item.contentUrl);
        // The loop has no condition of its own. A loaded save or a new game leaves the whole
        // routine, so the code after the loop is reached only when the retries are used up.
        for (int attempt = 0; ; attempt++)
        {
            Log.Info($"Downloading file from [{address}]...");
            WebRequest file = WebRequest.Get(address);
            yield return file;
            // An empty file is a failed download. Treating it as a new game would overwrite the player's island.
            if (file is { Succeeded: true, Bytes.Length: > 0 })
            {
                Log.Info($"Got [{file.Bytes.Length}] bytes of data! Loading it up now...");
                save.LoadFromGameContent(file.Bytes);
                yield break;
            }
            string error = $"Error downloading game data - error was [{file.Error ?? "the file is empty"}]";
            // Asked only after a failed download. A URL that stands for a missing file cannot
            // succeed later, so the player gets a new game without further retries.
            if (ServerManager.IsMissingFileURL(a_Item.contentUrl))
            {
                Log.Warning(
                    $"{error}, going to load empty game content for new game - for game content [{a_Item.gameContentId}]."
                );
                save.LoadNewGame();
                yield break;
            }
            // Checked before the wait, so the last failure is reported at once. The ten waits
            // before it take 5 seconds in all.
            if (attempt == MAX_DOWNLOAD_RETRIES)
                break;
            Log.Error($"{error}, Retrying...");
            yield return Wait.RealSeconds(RETRY_DELAY_SECONDS);
        }
        Log.Error("Failed to download your game data 10 times in a row - give up!");
        OnLoginErrorOccured();
    }
}
