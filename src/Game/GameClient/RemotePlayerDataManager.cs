using System.Collections;
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>Fetches the island of another player and keeps what is known of it while it is visited.</summary>
public sealed class RemotePlayerDataManager : BehaviourSingletonPersistent<RemotePlayerDataManager>
{
    const int MAX_DOWNLOADS = 10;

    string m_RemoteUserScolaUserName = "";
    byte[]? m_GameBytes;

    /// <summary>The visited player's save item; its creator's screen name tells whose island it is.</summary>
    public GameContentItem? m_GameContentItem { get; private set; }

    /// <summary>Looks for a player's save item by the learning-platform user name; answers empty text when there is none.</summary>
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

    /// <summary>Fetches the player's item and its file, then runs the action, whatever came of it.</summary>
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
    /// Makes the fetched island the visited one; a player who has none yet is shown with the default island. False when there
    /// is no such player, or when the island cannot be read.
    /// </summary>
    public bool LoadGameBytesIntoRemotePlayerSSDM() =>
        m_GameContentItem != null
        && (
            m_GameBytes is { Length: > 0 }
                ? Load(m_GameBytes, m_RemoteUserScolaUserName)
                : LoadDefaultGameBytesIntoRemotePlayerSSDM()
        );

    public bool LoadDefaultGameBytesIntoRemotePlayerSSDM() =>
        Load(DefaultIslands.OfNobody(), Constants.DEFAULT_GAME_CONTENT_BYTES_EMBEDDED_SCOLAUSERNAME);

    public void ClearData() => (m_GameContentItem, m_GameBytes) = (null, null);

    static bool Load(byte[] a_Island, string a_Owner) =>
        ServerSaveDataManager
            .SetupSaveDataForRemotePlayer(ServerSaveDataManager.LocalPlayerInstance?.Owner)
            .LoadRemotePlayersData(a_Island, a_Owner);
}
