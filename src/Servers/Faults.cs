using System.Collections.Concurrent;

namespace Pobbles.Servers;

/// <summary>A failure that a test makes a server simulate.</summary>
public sealed record Fault
{
    public TimeSpan Delay { get; init; }

    /// <summary>Reply with this service error code; 0 for no error.</summary>
    public int ErrorCode { get; init; }
    public string ErrorMessage { get; init; } = "Refused for a test.";
    public bool CutConnection { get; init; }
    public bool EmptyBody { get; init; }
    public bool OneBytePerSegment { get; init; }

    /// <summary>HTTP only: reply with this status code; 0 for the normal one.</summary>
    public int HttpStatus { get; init; }

    /// <summary>HTTP only: reply with this text instead of the operation's result.</summary>
    public string? Reply { get; init; }

    /// <summary>How many calls the fault applies to.</summary>
    public int Times { get; init; } = int.MaxValue;
}

/// <summary>The faults that are set on a server, at most one for each operation.</summary>
public sealed class Faults
{
    public const string EVERY_OPERATION = "*";

    readonly ConcurrentDictionary<string, Fault> m_Faults = new();

    public void Set(string a_Operation, Fault a_Fault) => m_Faults[a_Operation] = a_Fault;

    public void Clear() => m_Faults.Clear();

    /// <summary>Returns the fault for this call, or null, and counts the call against <see cref="Fault.Times"/>.</summary>
    public Fault? Next(string a_Operation) => Take(a_Operation) ?? Take(EVERY_OPERATION);

    Fault? Take(string a_Key)
    {
        while (m_Faults.TryGetValue(a_Key, out Fault? fault))
        {
            if (fault.Times <= 0)
                return null;
            if (fault.Times == int.MaxValue || m_Faults.TryUpdate(a_Key, fault with { Times = fault.Times - 1 }, fault))
                return fault;
        }
        return null;
    }
}
