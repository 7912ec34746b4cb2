using System.Runtime.InteropServices;

namespace Pobbles.Engine;

/// <summary>How the device reaches its servers.</summary>
public enum Reachability
{
    None,
    Carrier,
    Lan,
}

/// <summary>Facts about the device, as text.</summary>
public static class Device
{
    const string ID = "Device.Id";

    /// <summary>The same for as long as the user's data folder lives; tells nothing about the person.</summary>
    public static string Id
    {
        get
        {
            if (!Preferences.Has(ID))
                Preferences.Set(ID, Guid.NewGuid().ToString("N"));
            return Preferences.Text(ID);
        }
    }

    public static string Name => Environment.MachineName;
    public static string Model => RuntimeInformation.ProcessArchitecture.ToString();
    public static string System => RuntimeInformation.OSDescription;
    public static string Platform =>
        OperatingSystem.IsWindows() ? "Windows"
        : OperatingSystem.IsMacOS() ? "Mac"
        : "Linux";
    public static string Language { get; set; } = "English";

    /// <summary>The game's own servers run on this device, so by default it always reaches them.</summary>
    public static Reachability Reachability { get; set; } = Reachability.Lan;
}
