using System.Reflection;
using System.Runtime.CompilerServices;

namespace Pobbles.Engine;

/// <summary>The severity of a log message.</summary>
public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// <summary>The application log. Messages go to the subscribers of <see cref="Written"/>: console, file or test.</summary>
public static class Log
{
    /// <summary>An identical exception is logged at most once in this many seconds.</summary>
    const double REPEAT_SECONDS = 10;

    static readonly Dictionary<string, double> s_Errors = [];

    /// <summary>Raised for every message, with its context object appended. May be raised on any thread.</summary>
    public static event Action<LogLevel, string>? Written;

    /// <summary>Every caught exception, even one whose log line is suppressed as a repeat. May be raised on any thread.</summary>
    public static event Action<Exception>? ExceptionCaught;

    public static void Info(string a_Text, object? a_About = null) => Write(LogLevel.Info, a_Text, a_About);

    public static void Warning(string a_Text, object? a_About = null) => Write(LogLevel.Warning, a_Text, a_About);

    public static void Error(string a_Text, object? a_About = null) => Write(LogLevel.Error, a_Text, a_About);

    /// <summary>Logs a caught exception with its stack trace (asset errors without). Repeats are rate-limited.</summary>
    public static void Error(Exception a_Error, object? a_About = null)
    {
        ExceptionCaught?.Invoke(a_Error);
        string text = (a_Error is AssetException ? a_Error.Message : a_Error.ToString()) + About(a_About);
        lock (s_Errors)
        {
            if (s_Errors.TryGetValue(text, out double time) && Clock.Real - time < REPEAT_SECONDS)
                return;
            if (s_Errors.Count > 1000)
                s_Errors.Clear();
            s_Errors[text] = Clock.Real;
        }
        Write(LogLevel.Error, text, null);
    }

    /// <summary>Resets the rate limiting of repeated exceptions.</summary>
    internal static void Clear()
    {
        lock (s_Errors)
            s_Errors.Clear();
    }

    static void Write(LogLevel a_Level, string a_Text, object? a_About)
    {
        a_Text += About(a_About);
        foreach (Action<LogLevel, string> listener in Delegate.EnumerateInvocationList(Written))
        {
            // A failing listener is ignored: logging its exception would recurse.
            try
            {
                listener(a_Level, a_Text);
            }
            catch (Exception) { }
        }
    }

    static string About(object? a_About) =>
        a_About switch
        {
            null => "",
            SceneObject o => $" ({o.Path})",
            Component c => $" ({c.Owner?.Path}, {c.GetType().Name})",
            _ when a_About.GetType().IsDefined(typeof(CompilerGeneratedAttribute)) => About(Owner(a_About, 3)),
            _ => $" ({a_About})",
        };

    /// <summary>
    /// Finds the component or scene object that a lambda captured, searching nested closures to the given depth.
    /// </summary>
    static object? Owner(object? a_Closure, int a_Depth)
    {
        if (a_Depth == 0 || a_Closure?.GetType().IsDefined(typeof(CompilerGeneratedAttribute)) != true)
            return null;
        object?[] held = a_Closure
            .GetType()
            .GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Select(f => f.GetValue(a_Closure))
            .ToArray();
        return held.FirstOrDefault(v => v is Component or SceneObject)
            ?? held.Select(v => Owner(v, a_Depth - 1)).FirstOrDefault(v => v != null);
    }

    /// <summary>Logs a caught exception with a text of the caller's own.</summary>
    public static void Caught(Exception a_Error, string a_Text, object? a_About = null)
    {
        ExceptionCaught?.Invoke(a_Error);
        Error(a_Text, a_About);
    }
}
