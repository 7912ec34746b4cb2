using System.Collections;
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>Downloads another player's island and holds its data during a visit.</summary>
public sealed class RemotePlayerDataManager : BehaviourSingletonPersistent<RemotePlayerDataManager>
{
    const int MAX_DOWNLOADS = 10;

    byte[]? m_GameBytes;

    /// <summary>The learning-platform user name of the player who was visited last.</summary>
    public string m_RemoteUserScolaUserName { get; private set; } = "";

    /// <summary>The visited player's save item. Its creator's screen name identifies the owner.</summary>
    public GameContentItem? m_GameContentItem { get; private set; }

    /// <summary>Finds a player's save item ID by learning-platform user name. The callback gets "" if there is none.</summary>
    public static void FindGameContentID(string a_ScolaUserName, Action<string> a_OnAnswer) =>
        ScolaServerManager.FindUser(
            a_ScolaUserName,
            a_Users =>
            {
                if (a_Users.FirstOrDefault(a_User => a_User.userName == a_ScolaUserName) is not { } user)
                {
                    a_OnAnswer("");
                }
                else
                {
                    ServerManager.UserGetProfile(
                        user.id,
                        true,
                        (_, a_Answer) =>
                        {
                            UserProfile? profile = a_Answer.m_Response.payloadUserProfileResp?.userName.FirstOrDefault();
                            string? item = GameManager
                                .GetUserProfileExtension(
                                    profile,
                                    Constants.SERVER_USER_EXTENSION_TYPE,
                                    Constants.SERVER_USER_EXTENSION_GAME_SAVE
                                )
                                ?.metadata;
                            if (string.IsNullOrEmpty(item))
                                Log.Warning($"The player [{a_ScolaUserName}] has no island: {a_Answer}");
                            a_OnAnswer(item ?? "");
                        }
                    );
                }
            },
            _ => a_OnAnswer("")
        );

    /// <summary>Downloads the player's save item and its file, then calls the callback, even after a failure.</summary>
    public void AsyncLoadGameContentForGCID(string a_ScolaUserName, string a_GameContentID, Action a_OnComplete)
    {
        ClearData();
        m_RemoteUserScolaUserName = a_ScolaUserName;
        ServerManager.GameContentGet(
            a_GameContentID,
            (a_Success, a_Answer) =>
            {
                m_GameContentItem = a_Success ? a_Answer.m_Response.payloadContentGetResp?.gameContent.FirstOrDefault() : null;
                if (m_GameContentItem == null)
                    Log.Warning("Unable to get remote user data.");
                StartRoutine(DownloadGameContentData(m_GameContentItem, a_OnComplete));
            }
        );
    }

    IEnumerator DownloadGameContentData(GameContentItem? a_Item, Action a_OnComplete)
    {
        for (int attempt = 1; a_Item is { binaryVersion: > 0 } && m_GameBytes == null && attempt <= MAX_DOWNLOADS; attempt++)
        {
            WebRequest request = WebRequest.Get(ServerManager.GetProperDownloadURL(a_Item.contentUrl));
            yield return request;
            if (request.Succeeded)
                m_GameBytes = request.Bytes;
            else
                Log.Warning($"Error downloading game data - error was [{request.Error}], attempt {attempt} of {MAX_DOWNLOADS}.");
        }
        a_OnComplete();
    }

    /// <summary>
    /// Loads the downloaded island as the visited one, or the default island if no file was downloaded. Returns false if the
    /// save item was not found or the island cannot be read.
    /// </summary>
    public bool LoadGameBytesIntoRemotePlayerSSDM()
    {
        if (m_GameContentItem == null)
            return false;
        if (m_GameBytes is { Length: > 0 })
            return Load(m_GameBytes, m_RemoteUserScolaUserName);
        return LoadDefaultGameBytesIntoRemotePlayerSSDM();
    }

    public bool LoadDefaultGameBytesIntoRemotePlayerSSDM() =>
        Load(DefaultIslands.OfNobody(), Constants.DEFAULT_GAME_CONTENT_BYTES_EMBEDDED_SCOLAUSERNAME);

    public void ClearData()
    {
        m_GameContentItem = null;
        m_GameBytes = null;
    }

    static bool Load(byte[] a_Island, string a_Owner) =>
        ServerSaveDataManager
            .SetupSaveDataForRemotePlayer(ServerSaveDataManager.LocalPlayerInstance?.Owner)
            .LoadRemotePlayersData(a_Island, a_Owner);
}
