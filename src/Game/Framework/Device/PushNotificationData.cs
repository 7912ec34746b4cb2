namespace Pobbles.Game;

/// <summary>A message that somebody sent to this device.</summary>
public sealed record PushNotificationData(string? Title, string? Body, string From, IReadOnlyDictionary<string, string>? Data)
{
    /// <summary>The words come from the message itself, or from its data where it has none.</summary>
    public static PushNotificationData FromMessage(PushMessage a_Message)
    {
        (string? title, string? body) = a_Message switch
        {
            { Notification: { } notification } => notification,
            { Data: { } data } when data.TryGetValue("title", out string? said) && data.TryGetValue("body", out string? text) => (
                said,
                text
            ),
            { Data: { } data } when data.TryGetValue("message", out string? text) => ("New Message", text),
            _ => default((string?, string?)),
        };
        return new PushNotificationData(title, body, a_Message.From, a_Message.Data);
    }
}
