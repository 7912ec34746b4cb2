namespace Pobbles.Game;

/// <summary>The answer to a request; each operation has a kind of its own. Callers test <see cref="Failed"/>, then the kind.</summary>
public record ScolaServerResponse : IReplyOutcome
{
    public bool Failed { get; init; }

    /// <summary>Why it failed; empty otherwise.</summary>
    public string Error { get; init; } = "";

    public static ScolaServerResponse FromError(string a_Error) => new() { Failed = true, Error = a_Error };

    /// <summary>Some answers hold passwords and tokens, which no log may show.</summary>
    public sealed override string ToString() => Failed ? $"{GetType().Name}: {Error}" : GetType().Name;
}
