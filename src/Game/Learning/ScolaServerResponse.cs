namespace Pobbles.Game;

/// <summary>Base class for responses, with a subclass per operation. Check <see cref="Failed"/> first, then the type.</summary>
public record ScolaServerResponse : IReplyOutcome
{
    public bool Failed { get; init; }

    /// <summary>The error message, or empty if there is none.</summary>
    public string Error { get; init; } = "";

    public static ScolaServerResponse FromError(string a_Error) => new() { Failed = true, Error = a_Error };

    /// <summary>Omits the fields, because some responses contain passwords and tokens that must not be logged.</summary>
    public sealed override string ToString() => Failed ? $"{GetType().Name}: {Error}" : GetType().Name;
}
