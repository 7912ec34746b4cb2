using Microsoft.AspNetCore.Http;

namespace Pobbles.Servers;

/// <summary>An operation that the server will not do, with the words that the player reads.</summary>
sealed class Refusal(int a_Code, string a_Message) : Exception(a_Message)
{
    public int Code => a_Code;

    /// <summary>The two services wrap a refusal in envelopes of their own.</summary>
    public object Envelope(PathString a_Path) => a_Path == ActionEndpoint.PATH
        ? new { error = new { code = $"{Code}", status = "", message = Message, description = Message } }
        : new { errors = new[] { new { code = $"{Code}", message = Message } } };
}
