namespace Pobbles.Game;

/// <summary>A push notification received by this device.</summary>
public sealed record PushNotificationData(string? Title, string? Body, string From, IReadOnlyDictionary<string, string>? Data)
{
    /// <summary>Takes the title and body from the message's notification or, if it has none, from its data.</summary>
    public static PushNotificationData FromMessage(PushMessage a_Message)
    {
        (string? title, string? body) = TextOf(a_Message);
        return new PushNotificationData(title, body, a_Message.From, a_Message.Data);
    }

    static (string? Title, string? Body) TextOf(PushMessage a_Message)
    {
        if (a_Message.Notification is { } notification)
            return notification;
        if (a_Message.Data is not { } data)
            return (null, null);
        if (data.TryGetValue("title", out string? title) && data.TryGetValue("body", out string? body))
            return (title, body);
        if (data.TryGetValue("message", out string? message))
            return ("New Message", message);
        return (null, null);
    }
}
