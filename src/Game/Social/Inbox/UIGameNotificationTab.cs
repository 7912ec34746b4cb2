using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>A game record from another player that waits for an answer.</summary>
public sealed class UIGameNotificationTab : PlayerRow
{
    Button m_AcceptButton,
        m_IgnoreButton;
    SceneObject m_FlowCompleteNode;
    GameDetail m_GameDetail = null!;
    Action<GameDetail, bool>? m_OnResponseE;

    public string? GameDetailID => m_GameDetail.gameId;
    public string PLXMaskedUsername { get; private set; } = "";

    /// <summary>The sender, once found among the friends.</summary>
    public SingleFriendData? SingleFriendData { get; private set; }

    public void Initialise(
        GameDetail a_GameDetail,
        string a_PLXMaskedUsername,
        string a_Message,
        Action<GameDetail, bool> a_OnResponseE,
        bool a_ShowIgnoreButton,
        string a_UserName
    )
    {
        m_GameDetail = a_GameDetail;
        PLXMaskedUsername = a_PLXMaskedUsername;
        m_OnResponseE = a_OnResponseE;
        if (SingleFriendData == null)
            ShowName(a_UserName);
        ShowDetail($"\"{a_Message}\"");
        m_AcceptButton.Text = a_ShowIgnoreButton ? "Help" : "Thanks";
        m_IgnoreButton.Owner.SetActive(a_ShowIgnoreButton);
    }

    public void SetSingleFriendData(SingleFriendData a_Friend)
    {
        SingleFriendData = a_Friend;
        ShowPlayer(a_Friend.KQ_UserName);
    }

    public void AcceptClicked() => OnClickResponse(true);

    public void IgnoreClicked() => OnClickResponse(false);

    void OnClickResponse(bool a_AcceptStatus)
    {
        m_OnResponseE?.Invoke(m_GameDetail, a_AcceptStatus);
        m_AcceptButton.Owner.SetActive(false);
        m_IgnoreButton.Owner.SetActive(false);
        m_FlowCompleteNode.SetActive(true);
        if (a_AcceptStatus)
            SocialSounds.PlayAccepted();
        TransitionAndDestroy(UIPopup_GameNotifications.Instance!.NotificationsList_OnRowsChanged);
    }
}
