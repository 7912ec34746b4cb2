/*
 * Shows a found player together with the state of a friend request to them. The row decides
 * nothing about requests: a click hands the row to the callback, and the popup reports progress
 * through SetNewStatus.
 */
using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>A player found by the search, with a button to ask for friendship.</summary>
public sealed class UIFriendSearchResultItem : PlayerRow
{
    public enum FriendRequestStatus
    {
        None,
        Pending,
        OnFriendsList,

        /// <summary>The request did not reach the server and can be sent again.</summary>
        Failed,
    }

    Button m_AddFriend;
    Image m_StatusIcon;
    Action<UIFriendSearchResultItem>? m_OnClickPressed;

    public UserProfile PLXUserProfile { get; private set; } = null!;

    /// <summary>
    /// Leaves the button and the icon untouched, so SetNewStatus has to follow before the row is
    /// complete.
    /// </summary>
    public void SetupFriendSearchResultItem(ScolaUser a_User, UserProfile a_Profile, Action<UIFriendSearchResultItem> a_OnClick)
    {
        PLXUserProfile = a_Profile;
        m_OnClickPressed = a_OnClick;
        ShowPlayer(a_User);
    }

    /// <summary>
    /// Shows either the button or the icon, never both. Failed brings the button back, so that the
    /// player can ask again. For None and Failed the sprite is set too, but its icon is hidden.
    /// </summary>
    public void SetNewStatus(FriendRequestStatus a_Status)
    {
        bool canAsk = a_Status is FriendRequestStatus.None or FriendRequestStatus.Failed;
        m_AddFriend.Owner.SetActive(canAsk);
        m_StatusIcon.Owner.SetActive(!canAsk);
        m_StatusIcon.Sprite = a_Status == FriendRequestStatus.Pending ? "Icons/mail" : "Icons/friends";
        ShowDetail(
            a_Status switch
            {
                FriendRequestStatus.Pending => "Request sent",
                FriendRequestStatus.OnFriendsList => "Already your friend",
                FriendRequestStatus.Failed => "Not sent. Please try again!",
                _ => "Plays Pobbles",
            }
        );
    }

    public void OnClickPressed() => m_OnClickPressed?.Invoke(this);
}
