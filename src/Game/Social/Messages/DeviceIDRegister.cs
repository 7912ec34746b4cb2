namespace Pobbles.Game;

/// <summary>
/// Connects the game to the device's push client. Hands out the device token, and relays push messages to listeners, keeping
/// them while nobody listens. The token and the lists survive a log-out.
/// </summary>
public sealed class DeviceIDRegister : Component
{
    static readonly List<Action<PushNotificationData>> s_Handlers = [];
    static readonly List<PushNotificationData> s_QueuedPushNotificationsReceived = [];
    static Action<string>? s_TokenCallbacks;
    static string? s_DeviceToken;

    static IPushMessages Client => DeviceServices.PushMessages;

    protected override void OnCreated()
    {
        if (Client.CheckDependencies() == null)
            InitializePushMessaging();
        else
            Client.RepairDependencies(OnRepaired);
    }

    protected override void OnDestroyed()
    {
        Client.Received -= OnMessageReceived;
        Client.TokenReceived -= SetDeviceToken;
    }

    void OnRepaired()
    {
        if (Client.CheckDependencies() is { } problem)
            Log.Error($"Push messaging is not available: {problem}");
        else if (this.IsAlive())
            InitializePushMessaging();
    }

    static void InitializePushMessaging()
    {
        Client.Received += OnMessageReceived;
        Client.TokenReceived += SetDeviceToken;
    }

    /// <summary>Calls back at once if the token is known, and otherwise when it arrives.</summary>
    public static void RequestDeviceToken(Action<string> a_Callback)
    {
        if (s_DeviceToken != null)
            a_Callback(s_DeviceToken);
        else
            s_TokenCallbacks += a_Callback;
    }

    public static void SetDeviceToken(string a_Token)
    {
        s_DeviceToken = a_Token;
        Action<string>? waiting = s_TokenCallbacks;
        s_TokenCallbacks = null;
        waiting.Raise(a_Token);
    }

    public static void RegisterForPushNotificationEvents(Action<PushNotificationData> a_Handler)
    {
        s_Handlers.Add(a_Handler);
        SendPushNotificationEvents();
    }

    public static void DeregisterForPushNotificationEvents(Action<PushNotificationData> a_Handler) =>
        s_Handlers.Remove(a_Handler);

    static void OnMessageReceived(PushMessage a_Message)
    {
        Log.Info($"Received a push message from: {a_Message.From}");
        OnPushNotificationReceivedEvent(PushNotificationData.FromMessage(a_Message));
    }

    public static void OnPushNotificationReceivedEvent(PushNotificationData a_Message)
    {
        s_QueuedPushNotificationsReceived.Add(a_Message);
        SendPushNotificationEvents();
    }

    static void SendPushNotificationEvents()
    {
        if (s_Handlers.Count == 0)
            return;
        List<PushNotificationData> messages = [.. s_QueuedPushNotificationsReceived];
        s_QueuedPushNotificationsReceived.Clear();
        foreach (Action<PushNotificationData> handler in s_Handlers.ToArray())
            messages.ForEach(handler.Raise);
    }

    static DeviceIDRegister() =>
        Statics.OnReset(() =>
        {
            s_Handlers.Clear();
            s_QueuedPushNotificationsReceived.Clear();
            s_TokenCallbacks = null;
            s_DeviceToken = null;
        });
}
