using System.Collections.Concurrent;

namespace Pobbles.Engine;

/// <summary>
/// Resets static state to that of a new process, so that a test can restart the game. A class joins in its static
/// constructor: <c>static Shop() => Statics.OnReset(() => s_LastTab = 0);</c>
/// </summary>
public static class Statics
{
    static readonly ConcurrentQueue<Action> s_Resets = [];

    /// <summary>The action should only assign and clear: all scene objects are already destroyed when it runs.</summary>
    public static void OnReset(Action a_Reset) => s_Resets.Enqueue(a_Reset);

    /// <summary>Called by <see cref="Application.Reopen"/>.</summary>
    internal static void Reset()
    {
        foreach (Action reset in s_Resets)
            reset();
    }
}

/// <summary>Marks static state that needs no reset: configuration, or a cache that does not depend on the player.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class ProcessWideAttribute : Attribute;
