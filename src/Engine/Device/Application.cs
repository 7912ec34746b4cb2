using System.Diagnostics;
using System.Reflection;

namespace Pobbles.Engine;

/// <summary>The application's lifecycle and system events. Minimising the window pauses it; losing focus does not.</summary>
public static class Application
{
    public static event Action<bool>? Paused;
    public static event Action<bool>? Focused;
    public static event Action? Closing;

    public static string Version { get; } = Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3) ?? "1.0.0";

    /// <summary>True from the start of <see cref="Close"/>.</summary>
    public static bool IsQuitting { get; private set; }

    /// <summary>Set by <see cref="Quit"/>. The main loop responds by calling <see cref="Close"/>.</summary>
    public static bool QuitRequested { get; private set; }
    public static bool IsPaused { get; private set; }

    /// <summary>The most frames that the window shows in a second. 0 or less means no limit.</summary>
    public static int TargetFrameRate { get; set; } = 60;

    /// <summary>If false, the game pauses while another window has the focus.</summary>
    public static bool RunsInBackground { get; set; } = true;

    /// <summary>A size in pixels that the window takes before its next frame.</summary>
    public static (int Width, int Height)? RequestedWindowSize { get; set; }

    /// <summary>Opens a URL with the system's default application. Tests replace it.</summary>
    public static Action<string> Opener { get; set; } =
        a_Address => Process.Start(new ProcessStartInfo(a_Address) { UseShellExecute = true })?.Dispose();

    public static void Quit() => QuitRequested = true;

    /// <summary>Withdraws a <see cref="Quit"/> to which the main loop has not yet responded.</summary>
    public static void CancelQuit() => QuitRequested = false;

    public static void SetPaused(bool a_Paused)
    {
        if (IsPaused == a_Paused)
            return;
        IsPaused = a_Paused;
        Paused.Raise(a_Paused);
        if (a_Paused)
            Preferences.Save();
    }

    public static void SetFocused(bool a_Focused) => Focused.Raise(a_Focused);

    /// <summary>
    /// Sets <see cref="IsQuitting"/>, raises <see cref="Closing"/>, destroys all objects and saves the preferences.
    /// </summary>
    public static void Close()
    {
        if (IsQuitting)
            return;
        IsQuitting = true;
        Closing.Raise();
        Scenes.Clear();
        Preferences.Save();
    }

    /// <summary>Resets the engine so that tests can start a new run in the same process.</summary>
    public static void Reopen()
    {
        Scenes.Clear();
        Delay.Clear();
        Log.Clear();
        Input.Clear();
        Statics.Reset();
        Interface.Reset();
        IsQuitting = QuitRequested = IsPaused = false;
        Clock.Scale = 1;
        Clock.CaptureFrameRate = 0;
    }

    /// <summary>Opens an http, https or mailto URL. Returns false for other schemes or on failure.</summary>
    public static bool OpenAddress(string a_Address)
    {
        if (
            !Uri.TryCreate(a_Address, UriKind.Absolute, out Uri? address) || address.Scheme is not ("http" or "https" or "mailto")
        )
        {
            Log.Warning($"Only web and mail addresses are opened, not '{a_Address}'.");
            return false;
        }
        try
        {
            Opener(address.AbsoluteUri);
            return true;
        }
        catch (Exception e)
        {
            Log.Warning($"The system cannot open '{a_Address}': {e.Message}");
            return false;
        }
    }
}
