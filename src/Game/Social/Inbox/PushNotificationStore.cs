namespace Pobbles.Game;

/// <summary>The push messages that a user has received on this device, kept in the encrypted preferences.</summary>
public static class PushNotificationStore
{
    const string KEY_PREFIX = "PN_";

    /// <summary>Newest first.</summary>
    public static IEnumerable<InboxMessage> MessagesOf(string a_UserName) =>
        LoadLocalPushNotificationsData(a_UserName)
            .Select(a_Entry => new InboxMessage(
                null,
                a_Entry.Text("title"),
                a_Entry.Text("body"),
                "notice",
                false,
                a_Entry.Text("date")
            ))
            .Reverse();

    /// <summary>Stores the message for the current user. A message with neither title nor body is ignored.</summary>
    public static void SaveNewlyReceivedPushNotification(PushNotificationData a_Message)
    {
        bool isEmpty = string.IsNullOrEmpty(a_Message.Title) && string.IsNullOrEmpty(a_Message.Body);
        if (isEmpty || ScolaServerManager.GetCurrentUser() is not { } user)
            return;
        ReplyObject entry = new()
        {
            ["title"] = a_Message.Title ?? "",
            ["body"] = a_Message.Body ?? "",
            ["date"] = InboxMessage.FormatDay(Clock.LocalTime),
        };
        List<object?> entries = [.. LoadLocalPushNotificationsData(user.userName), entry];
        SecureValueStore.SetString(KEY_PREFIX + user.userName, MiniJSON.jsonEncode(entries)!);
    }

    static IEnumerable<ReplyObject> LoadLocalPushNotificationsData(string a_UserName)
    {
        List<object?> entries = MiniJSON.jsonDecode(SecureValueStore.GetString(KEY_PREFIX + a_UserName)) as List<object?> ?? [];
        return entries.OfType<ReplyObject>().Where(IsComplete);
    }

    static bool IsComplete(ReplyObject a_Entry) =>
        a_Entry.GetValueOrDefault("title") != null
        && a_Entry.GetValueOrDefault("body") != null
        && a_Entry.GetValueOrDefault("date") != null;
}
