using System.Globalization;

namespace Pobbles.Engine;

/// <summary>
/// Appends warnings and errors to a file, with the time and the program's version. A full file replaces the previous one, which has
/// ".old" appended to its name.
/// </summary>
public sealed class LogFile(string a_Path, int a_MaxBytes = 512 * 1024)
{
    const int MAX_MESSAGE_LENGTH = 8000;

    readonly Lock m_Lock = new();

    /// <summary>A listener for <see cref="Log.Written"/>. Thread-safe.</summary>
    public void Write(LogLevel a_Level, string a_Text)
    {
        if (a_Level == LogLevel.Info)
            return;
        string text = a_Text[..Math.Min(a_Text.Length, MAX_MESSAGE_LENGTH)];
        string line = string.Create(
            CultureInfo.InvariantCulture,
            $"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {Application.Version} {a_Level}: {text}\n"
        );
        lock (m_Lock)
        {
            if (File.Exists(a_Path) && new FileInfo(a_Path).Length >= a_MaxBytes)
                File.Move(a_Path, a_Path + ".old", overwrite: true);
            File.AppendAllText(a_Path, line);
        }
    }
}
