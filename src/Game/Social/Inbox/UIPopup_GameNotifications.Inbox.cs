namespace Pobbles.Game;

// The system inbox: the learning server's messages, then the push messages stored on this device.
public sealed partial class UIPopup_GameNotifications
{
    List<InboxMessage> m_FeedbackReplies = [];

    public void StartListeningForPushNotifications()
    {
        // A second registration would store each message twice.
        StopListeningForPushNotifications();
        DeviceIDRegister.RegisterForPushNotificationEvents(OnPushNotificationReceived);
    }

    public void StopListeningForPushNotifications() =>
        DeviceIDRegister.DeregisterForPushNotificationEvents(OnPushNotificationReceived);

    void OnPushNotificationReceived(PushNotificationData a_Message) =>
        PushNotificationStore.SaveNewlyReceivedPushNotification(a_Message);

    public void SystemInbox_ShowWindow()
    {
        ActivateNode(m_SystemInbox);
        m_SystemInbox.ShowLoading();
        SystemInbox_GetFeedbackReplies(SystemInbox_OnGetFeedbackReplies, () => m_SystemInbox.ShowFailure(SystemInbox_ShowWindow));
    }

    void SystemInbox_GetFeedbackReplies(Action? a_OnComplete = null, Action? a_OnFailed = null)
    {
        if (ScolaServerManager.GetCurrentUser() is not { } user)
            return;
        ScolaServerManager.postTo($"{ScolaServerManager.aleUrl}/user/message/show", ["userName", user.id], OnReply, OnError);

        void OnReply(string a_Reply)
        {
            if (InboxMessage.ReadReply(a_Reply, DateOnly.FromDateTime(Clock.LocalTime)) is not { } messages)
            {
                OnError("The reply holds no messages.");
                return;
            }
            m_FeedbackReplies = messages;
            if (this.IsAlive())
                a_OnComplete?.Invoke();
        }

        void OnError(string a_Error)
        {
            Log.Warning($"error getFeedbackReplies={a_Error}");
            if (this.IsAlive())
                a_OnFailed?.Invoke();
        }
    }

    void SystemInbox_OnGetFeedbackReplies()
    {
        m_SystemInbox.Clear();
        string userName = ScolaServerManager.GetCurrentUser()?.userName ?? "";
        List<InboxMessage> messages = [.. m_FeedbackReplies, .. PushNotificationStore.MessagesOf(userName)];
        foreach (InboxMessage message in messages)
            m_SystemInbox.Add<UIFeedbackReplyTab>().Initialise(message, () => MarkRead(message));
        if (messages.Count == 0)
            m_SystemInbox.ShowNotice("News and tips for your island\nwill arrive here.");
    }

    static void MarkRead(InboxMessage a_Message)
    {
        if (a_Message.ID == null || ScolaServerManager.GetCurrentUser() is not { } user)
            return;
        ScolaServerManager.postTo(
            $"{ScolaServerManager.aleUrl}/user/message/{user.id}",
            ["userName", user.id, "_id", a_Message.ID, "status", "true"],
            null,
            a_Error => Log.Warning($"ERROR {a_Error} set Notification {a_Message.ID} : true")
        );
    }
}
