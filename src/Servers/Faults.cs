using System.Collections.Concurrent;

namespace Pobbles.Servers;

/// <summary>What a server does wrong on purpose, so that the game meets it in a test before a child does.</summary>
public sealed record Fault
{
    public TimeSpan Delay { get; init; }

    /// <summary>Refuse with this error code of the service; 0 = none.</summary>
    public int ErrorCode { get; init; }
    public string ErrorMessage { get; init; } = "Refused for a test.";
    public bool CutConnection { get; init; }
    public bool EmptyBody { get; init; }
    public bool OneByteASegment { get; init; }

    /// <summary>HTTP only: answer with this status; 0 = the usual one.</summary>
    public int HttpStatus { get; init; }

    /// <summary>HTTP only: answer with this text instead of the operation's own.</summary>
    public string? Reply { get; init; }

    /// <summary>How many calls it hits.</summary>
    public int Times { get; init; } = int.MaxValue;
}

/// <summary>The fault switches of a server, one an operation.</summary>
public sealed class Faults
{
    public const string EVERY_OPERATION = "*";

    readonly ConcurrentDictionary<string, Fault> m_Faults = new();

    public void Set(string a_Operation, Fault a_Fault) => m_Faults[a_Operation] = a_Fault;

    public void Clear() => m_Faults.Clear();

    /// <summary>The fault that this call of the operation meets, or none.</summary>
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
