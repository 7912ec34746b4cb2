namespace Pobbles.Engine;

/// <summary>Optional platform services. Each does nothing until the application assigns an implementation.</summary>
public static class DeviceServices
{
    sealed class NullService : IDeviceAnalytics, ILocalNotifications, IPushMessages, IHostPage;

    public static IDeviceAnalytics Analytics { get; set; } = new NullService();
    public static ILocalNotifications Notifications { get; set; } = new NullService();
    public static IPushMessages PushMessages { get; set; } = new NullService();
    public static IHostPage HostPage { get; set; } = new NullService();
}

/// <summary>The platform's analytics service.</summary>
public interface IDeviceAnalytics
{
    void LogEvent(string a_Name, params IReadOnlyList<(string Key, object? Value)> a_Parameters) { }
    void SetUserProperty(string a_Name, string a_Value) { }
    void SetScreen(string a_Name, string a_Class) { }
}

/// <summary>Scheduled notifications that the device shows even when the game is not running.</summary>
public interface ILocalNotifications
{
    void Schedule(TimeSpan a_Delay, string a_Title, string a_Subtitle) { }
    void CancelAll() { }
}

/// <summary>A push message: its sender, an optional visible notification and optional data for the game.</summary>
public sealed record PushMessage(
    string From,
    (string Title, string Body)? Notification = null,
    IReadOnlyDictionary<string, string>? Data = null
);

/// <summary>Receives push messages sent to this device.</summary>
public interface IPushMessages
{
    event Action<PushMessage> Received
    {
        add { }
        remove { }
    }

    /// <summary>Raised with the token that addresses this device, whenever it changes.</summary>
    event Action<string> TokenReceived
    {
        add { }
        remove { }
    }

    /// <summary>Returns null if the service is available, and otherwise what is wrong.</summary>
    string? CheckDependencies() => null;

    /// <summary>Tries to make the service available, then calls back.</summary>
    void RepairDependencies(Action a_OnComplete) => a_OnComplete();
}

/// <summary>The web page that embeds the game, if any.</summary>
public interface IHostPage
{
    /// <summary>Calls a script function of the page.</summary>
    void Call(string a_Function, params IReadOnlyList<object> a_Arguments) { }
}
