using Microsoft.AspNetCore.Http;

namespace Pobbles.Servers;

/// <summary>An operation that the server will not do, with the words that the player reads.</summary>
sealed class Refusal(int a_Code, string a_Message) : Exception(a_Message)
{
    public int Code => a_Code;

    /// <summary>
    /// Some requests count every reply as a success unless its status says otherwise; the player then reads the reason phrase.
    /// </summary>
    public bool TellsByStatus { get; init; }

    /// <summary>What the player may know all the same: a refused login with it is one that can be tried again.</summary>
    public object? Results { get; init; }

    /// <summary>This server sends no letters, and does not pretend to.</summary>
    public static Refusal NoLetters =>
        new(StatusCodes.Status501NotImplemented, "This server sends no e-mail.") { TellsByStatus = true };

    /// <summary>The two services wrap a refusal in envelopes of their own.</summary>
    public object Envelope(PathString a_Path)
    {
        if (a_Path != ActionEndpoint.PATH)
            return new { errors = new[] { new { code = $"{Code}", message = Message } } };
        var error = new
        {
            code = $"{Code}",
            status = "",
            message = Message,
            description = Message,
        };
        return Results == null ? new { error } : new { error, results = Results };
    }
}
