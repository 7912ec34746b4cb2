/*
 * Shows whose island is being visited and sends a like for it. OnEvent_Click submits the like
 * unless one is already recorded, then closes the popup; Refresh derives the message and the two
 * buttons from m_AlreadyLiked.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>Lets the player like the visited island, once a visit.</summary>
public sealed class UIPopup_Like : UIPopup<UIPopup_Like>
{
    const int LIKE_RATING = 1;

    Text m_Title,
        m_MessageText;
    Button m_LikeButton,
        m_AlreadyLikedButton;
    UIParticleController m_LikeBurst;
    /// <summary>
    /// Set when a like is sent, before the server confirms it, and then overwritten with the
    /// outcome.
    /// </summary>
    bool m_AlreadyLiked;

    static GameContentItem? VisitedItem => RemotePlayerDataManager.Instance?.m_GameContentItem;

    public static string IslandTitle(string a_Owner) => $"{a_Owner.WithPossessive()} Island";

    public override void Open()
    {
        m_UIGroup.Open();
        Refresh();
        Log.Info("opening like popup");
    }

    public override void Close() => m_UIGroup.Close();

    public void Refresh()
    {
        m_Title.Plain = true;
        m_Title.Value = IslandTitle(VisitedItem?.GetSplitScreenName(1) ?? "");
        m_MessageText.Value = m_AlreadyLiked ? "You like this island. How kind!" : "Do you like this island? Tell your friend!";
        m_LikeButton.Owner.SetActive(!m_AlreadyLiked);
        m_AlreadyLikedButton.Owner.SetActive(m_AlreadyLiked);
    }

    public void OnEvent_Click()
    {
        if (!m_AlreadyLiked)
            SubmitLikeToCurrentRemotePlayer();
        Close();
    }

    public void SubmitLikeToCurrentRemotePlayer()
    {
        // Without a visited item, or with an empty id, nothing is sent and the flag stays false.
        if (VisitedItem?.gameContentId is not { Length: > 0 } item)
            return;
        // Set before the request, so that another click during the wait sends no second like and
        // the Refresh below already shows the liked state.
        m_AlreadyLiked = true;
        // After a failure the player can like the island again.
        ServerManager.GameContentRate(item, "", LIKE_RATING, (a_Success, _) => m_AlreadyLiked = a_Success);
        GameEventManager.LocalPlayerInstance!.RecordGameEvent(Constants.EVENT_STR_LIKE_OTHER_PLAYERS_WORLD, false);
        AnalyticsManager.Social_Like();
        SocialSounds.PlayLike();
        m_LikeBurst.Play();
        Refresh();
    }
}
