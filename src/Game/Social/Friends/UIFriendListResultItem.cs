/*
 * Shows one friend's name, level and likes, and passes clicks on to the SocialPopup that built the
 * row. SetupFriendListResultItem must run before any click, because it supplies both the popup and
 * the friend.
 */
namespace Pobbles.Game;

/// <summary>A friend in the friends window, with buttons to visit and to remove them.</summary>
public sealed class UIFriendListResultItem : PlayerRow
{
    Button m_VisitFriendButton;
    SceneObject m_RemoveFriendNode;
    Text m_LikesCountText;

    public SingleFriendData SingleFriendData { get; private set; } = null!;
    SocialPopup Popup { get; set; } = null!;

    public void SetupFriendListResultItem(SocialPopup a_Popup, SingleFriendData a_Friend)
    {
        Popup = a_Popup;
        SingleFriendData = a_Friend;
        ShowPlayer(a_Friend.KQ_UserName);
        ShowLevel(a_Friend.PlayerLevel);
        m_LikesCountText.Value = $"{a_Friend.TotalLikesCount}";
        m_RemoveFriendNode.SetActive(!a_Friend.IsDefaultFriend);
        // Only the default friend's visit button gets this id, so that a hint aimed at it finds
        // that one row.
        if (a_Friend.IsDefaultFriend)
        {
            m_VisitFriendButton
                .Owner.GetOrAdd<HintTarget>()
                .SetHintTargetID(Constants.FRIENDS_LIST_DEFAULT_FREIND1_HINT_TARGET_ID);
        }
    }

    public void OnClick_VisitFriend() => Popup.DoVisitFriend(SingleFriendData);

    public void OnClick_DeleteFriend()
    {
        UIPopup_GenericPopup popup = UIPopup_GenericPopup.Instance!;
        popup.OpenPopup("Remove Friend", $"Are you sure you want to remove {PlayerName} from your friends list?");
        popup.AddButton("No!");
        popup.AddButton("I am sure", Remove, ButtonColor.Red);
    }

    /// <summary>
    /// Runs after the confirmation, by which time the row may be gone. The row leaves without
    /// waiting for the server; if the removal fails, the popup rebuilds the list.
    /// </summary>
    void Remove()
    {
        if (this.IsAlive())
            TransitionAndDestroy();
        Popup.RemoveFriend(SingleFriendData);
    }
}
