using System.Diagnostics;
using System.Reflection;

namespace Pobbles.Engine;

/// <summary>The program as a whole, and what the system tells it. Minimised is paused; out of focus is not.</summary>
public static class Application
{
    public static event Action<bool>? Paused;
    public static event Action<bool>? Focused;
    public static event Action? Closing;

    public static string Version { get; } = Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3) ?? "1.0.0";

    /// <summary>From the moment at which the program begins to end.</summary>
    public static bool IsQuitting { get; private set; }

    /// <summary>Somebody asked for the end; whoever runs the frames calls <see cref="Close"/>.</summary>
    public static bool QuitRequested { get; private set; }
    public static bool IsPaused { get; private set; }

    /// <summary>How addresses are opened. A test listens here.</summary>
    public static Action<string> Opener { get; set; } =
        a_Address => Process.Start(new ProcessStartInfo(a_Address) { UseShellExecute = true })?.Dispose();

    public static void Quit() => QuitRequested = true;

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

    /// <summary>First the mark, then the notice, then everything is destroyed.</summary>
    public static void Close()
    {
        if (IsQuitting)
            return;
        IsQuitting = true;
        Closing.Raise();
        Scenes.Clear();
        Preferences.Save();
    }

    /// <summary>A run begins anew in the same process: for tests.</summary>
    public static void Reopen()
    {
        Scenes.Clear();
        Delay.Clear();
        Log.Clear();
        Input.Clear();
        Interface.Reset();
        IsQuitting = QuitRequested = IsPaused = false;
        (Clock.Scale, Clock.CaptureFrameRate) = (1, 0);
    }

    /// <summary>Opens a web page or a mail with the system; anything else is refused.</summary>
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
