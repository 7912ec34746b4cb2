namespace Pobbles.Engine;

/// <summary>What the device offers beside the game. Each service is quiet until the program puts a real one in its place.</summary>
public static class DeviceServices
{
    sealed class NullService : IDeviceAnalytics, ILocalNotifications, IPushMessages, IHostPage;

    public static IDeviceAnalytics Analytics { get; set; } = new NullService();
    public static ILocalNotifications Notifications { get; set; } = new NullService();
    public static IPushMessages PushMessages { get; set; } = new NullService();
    public static IHostPage HostPage { get; set; } = new NullService();
}

/// <summary>Counts what is used, on the device's own service.</summary>
public interface IDeviceAnalytics
{
    void LogEvent(string a_Name, params IReadOnlyList<(string Key, object? Value)> a_Parameters) { }
    void SetUserProperty(string a_Name, string a_Value) { }
    void SetScreen(string a_Name, string a_Class) { }
}

/// <summary>Messages that the device shows at a later time, also while the game is not running.</summary>
public interface ILocalNotifications
{
    void Schedule(TimeSpan a_Delay, string a_Title, string a_Subtitle) { }
    void CancelAll() { }
}

/// <summary>A message from elsewhere: what it says, if it says something itself, and data for the game.</summary>
public sealed record PushMessage(
    string From,
    (string Title, string Body)? Notification = null,
    IReadOnlyDictionary<string, string>? Data = null
);

/// <summary>Brings messages that were sent to this device.</summary>
public interface IPushMessages
{
    event Action<PushMessage> Received
    {
        add { }
        remove { }
    }
}

/// <summary>The web page that the game is part of, where it is part of one.</summary>
public interface IHostPage
{
    /// <summary>Calls a function of the page's script.</summary>
    void Call(string a_Function, params IReadOnlyList<object> a_Arguments) { }
}
