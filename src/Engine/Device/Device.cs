using System.Runtime.InteropServices;

namespace Pobbles.Engine;

/// <summary>The kind of network connection that the device has.</summary>
public enum Reachability
{
    None,
    Carrier,
    Lan,
}

/// <summary>Information about the device.</summary>
public static class Device
{
    const string ID = "Device.Id";

    /// <summary>A random id, stable as long as the user data folder exists. It contains no personal data.</summary>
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

    /// <summary>Defaults to Lan, because the game's servers run on this device.</summary>
    public static Reachability Reachability { get; set; } = Reachability.Lan;
}
