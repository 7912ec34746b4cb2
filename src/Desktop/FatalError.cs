using System.Runtime.InteropServices;

namespace Pobbles.Desktop;

/// <summary>Tells the user why the game cannot run: in the log, on the console and, on Windows, in a message box.</summary>
static partial class FatalError
{
    const uint ERROR_ICON = 0x10;

    /// <param name="a_Cause">Only for the log.</param>
    public static void Report(string a_Message, object? a_Cause = null)
    {
        Log.Error($"{a_Message} {a_Cause}".TrimEnd());
        // The published game has no console there.
        if (OperatingSystem.IsWindows())
            ShowMessage(0, a_Message, "Pobbles", ERROR_ICON);
    }

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int ShowMessage(nint a_Owner, string a_Text, string a_Title, uint a_Kind);
}
