using Pobbles.GameNet;

namespace Pobbles.Game;

/// <summary>The messages screen, with two lists: friends' game records that wait for an answer, and the system inbox.</summary>
public sealed partial class UIPopup_GameNotifications : UIPopup<UIPopup_GameNotifications>
{
    SceneObject m_ContentTabs;
    UIPopupTab m_NotificationsTab,
        m_InboxTab;
    SocialList m_NotificationsList,
        m_SystemInbox;

    /// <summary>Whether a game record or an unread message waits for the player.</summary>
    public bool HasAlert => m_HasNotifications || m_FeedbackReplies.Exists(static a_Message => a_Message.IsNew);

    bool m_HasNotifications;

    static MessagingManager Messaging => MessagingManager.Instance!;
    static bool IsChild => ScolaServerManager.GetCurrentUser()?.userType == ScolaUserType.child;
    IEnumerable<UIGameNotificationTab> NotificationTabs => m_NotificationsList.Rows<UIGameNotificationTab>();

    protected override void OnCreated()
    {
        base.OnCreated();
        m_UIGroup.m_OnEndCloseSequenceE += OnClosed;
        if (IsChild)
            StartListeningForPushNotifications();
    }

    protected override void OnFirstFrame() => SystemInbox_GetFeedbackReplies();

    protected override void OnDestroyed() => StopListeningForPushNotifications();

    public override void Open()
    {
        if (Active || ScolaServerManager.GetCurrentUser() == null)
            return;
        m_UIGroup.Open();
        Messaging.SuspendMessaging = true;
        m_ContentTabs.SetActive(IsChild);
        if (IsChild && (m_HasNotifications || m_NotificationsTab.IsActive))
            NotificationsList_ShowWindow();
        else
            SystemInbox_ShowWindow();
    }

    public void OpenInboxFromPushNotification() => Open();

    public override void Close() => m_UIGroup.Close();

    void OnClosed()
    {
        Messaging.SuspendMessaging = false;
        Messaging.Async_SendQueuedGameSubmitDatasToServer(NotificationsList_UpdateNotifications);
        SystemInbox_GetFeedbackReplies();
    }

    void ActivateNode(SocialList a_List)
    {
        bool isInbox = a_List == m_SystemInbox;
        m_SystemInbox.Owner.SetActive(isInbox);
        m_InboxTab.SetTabActiveState(isInbox);
        m_NotificationsList.Owner.SetActive(!isInbox);
        m_NotificationsTab.SetTabActiveState(!isInbox);
    }

    public void NotificationsList_ShowWindow()
    {
        ActivateNode(m_NotificationsList);
        NotificationsList_UpdateNotifications();
    }

    void NotificationsList_UpdateNotifications()
    {
        Log.Info($"[{Owner.Name}] Updating Notifications");
        m_NotificationsList.ShowLoading();
        Messaging.SuspendMessaging = false;
        Messaging.Async_GetGameDetailsFromServer(
            NotificationsList_OnRowsChanged,
            () => m_NotificationsList.ShowFailure(NotificationsList_UpdateNotifications)
        );
    }

    /// <summary>Shows a row for the record, reusing the one from an earlier fetch. Returns false without a sender or a message.</summary>
    /// <param name="a_UserName">The sender's masked user id.</param>
    /// <param name="a_FriendName">The name shown until the sender is found among the friends.</param>
    public bool NotificationsList_QueueNotification(
        GameDetail a_GameDetail,
        string a_UserName,
        string a_Message,
        Action<GameDetail, bool> a_OnResponseE,
        bool a_ShowIgnoreButton,
        string a_FriendName
    )
    {
        if (string.IsNullOrEmpty(a_UserName) || string.IsNullOrEmpty(a_Message))
            return false;
        UIGameNotificationTab row =
            NotificationTabs.FirstOrDefault(a_Row => a_Row.GameDetailID == a_GameDetail.gameId)
            ?? m_NotificationsList.Add<UIGameNotificationTab>();
        row.Initialise(a_GameDetail, a_UserName, a_Message, a_OnResponseE, a_ShowIgnoreButton, a_FriendName);
        NotificationsList_OnRowsChanged();
        if (row.SingleFriendData == null)
            FriendsListManager.Instance!.GetFriendsList(_ => UpdateTabSingleFriendDataLink(row));
        return true;
    }

    static void UpdateTabSingleFriendDataLink(UIGameNotificationTab a_Row)
    {
        if (
            a_Row.IsAlive()
            && FriendsListManager.Instance!.GetFriendDataUsingPLXMaskedUserName(a_Row.PLXMaskedUsername) is { } friend
        )
        {
            a_Row.SetSingleFriendData(friend);
        }
    }

    internal void NotificationsList_OnRowsChanged()
    {
        m_HasNotifications = NotificationTabs.Any();
        m_NotificationsList.ShowNotice(
            m_HasNotifications ? null : "When a friend needs help with a building,\nor sends you some, you will see it here."
        );
    }
}
