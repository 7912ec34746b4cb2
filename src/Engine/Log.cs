namespace Pobbles.Engine;

/// <summary>How much a line of the log matters.</summary>
public enum LogLevel { Info, Warning, Error }

/// <summary>The program's log. Lines go to whoever listens: the console, a file, a test.</summary>
public static class Log
{
    /// <summary>Every line, with the object that it is about where there is one. May be raised on any thread.</summary>
    public static event Action<LogLevel, string>? Written;

    public static void Info(string a_Text, object? a_About = null) => Write(LogLevel.Info, a_Text, a_About);
    public static void Warning(string a_Text, object? a_About = null) => Write(LogLevel.Warning, a_Text, a_About);
    public static void Error(string a_Text, object? a_About = null) => Write(LogLevel.Error, a_Text, a_About);

    /// <summary>An error that was caught, with the place where it happened.</summary>
    public static void Error(Exception a_Error, object? a_About = null) => Write(LogLevel.Error, a_Error.ToString(), a_About);

    static void Write(LogLevel a_Level, string a_Text, object? a_About)
    {
        var about = a_About switch
        {
            null => "",
            SceneObject o => $" ({o.Path})",
            Component c => $" ({c.Owner?.Path}, {c.GetType().Name})",
            _ => $" ({a_About})",
        };
        Written?.Invoke(a_Level, a_Text + about);
    }
}
