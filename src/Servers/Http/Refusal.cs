using Microsoft.AspNetCore.Http;

namespace Pobbles.Servers;

/// <summary>Thrown to reject a request. The code and message are sent to the game, which may show the message.</summary>
sealed class Refusal(int a_Code, string a_Message) : Exception(a_Message)
{
    public int Code => a_Code;

    /// <summary>
    /// Also sends the code as the HTTP status and the message as the reason phrase. Needed for requests where the game checks
    /// only the status.
    /// </summary>
    public bool UseHttpStatus { get; init; }

    /// <summary>
    /// Extra data sent with the error. The game treats a refused login that has results as one that can be retried.
    /// </summary>
    public object? Results { get; init; }

    public static Refusal EmailNotSupported =>
        new(StatusCodes.Status501NotImplemented, "This server sends no email.") { UseHttpStatus = true };

    /// <summary>Returns the error in the JSON format of the service at this path.</summary>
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
