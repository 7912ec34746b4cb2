using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Pobbles.Servers;

/// <summary>An operation of the learning server. Takes the request's fields and returns the object to send as JSON.</summary>
delegate object Operation(Form a_Form);

/// <summary>
/// Runs operations in a transaction and writes their results or refusals as JSON replies. Any program on this computer can
/// reach the server, so each request must carry the key, which only the game that started the server knows.
/// </summary>
/// <param name="a_OnFailure">Receives the errors of the disk. The client is only told what the family can do.</param>
sealed class Operations(LearningDatabase a_Database, string a_Key, Action<Exception> a_OnFailure)
{
    static readonly System.Text.Json.JsonSerializerOptions s_KeepPropertyNames = new();

    readonly byte[] m_Authorization = Encoding.UTF8.GetBytes("Bearer " + a_Key);

    public async Task Answer(HttpContext a_Context, Operation a_Operation)
    {
        object reply;
        try
        {
            byte[] authorization = Encoding.UTF8.GetBytes(a_Context.Request.Headers.Authorization.ToString());
            if (!CryptographicOperations.FixedTimeEquals(authorization, m_Authorization))
                throw new Refusal(StatusCodes.Status401Unauthorized, "Only the game may do this.") { UseHttpStatus = true };
            IFormCollection fields = a_Context.Request.HasFormContentType
                ? await a_Context.Request.ReadFormAsync()
                : FormCollection.Empty;
            reply = a_Database.Run(() => a_Operation(new(a_Context.Request, fields)));
        }
        catch (StorageException error)
        {
            a_OnFailure(error);
            Refusal refusal = new(StatusCodes.Status507InsufficientStorage, error.Message);
            // For many requests, the game only checks the status.
            a_Context.Response.StatusCode = refusal.Code;
            reply = refusal.Envelope(a_Context.Request.Path);
        }
        catch (Refusal refusal)
        {
            reply = refusal.Envelope(a_Context.Request.Path);
            if (refusal.UseHttpStatus)
            {
                a_Context.Response.StatusCode = refusal.Code;
                a_Context.Features.GetRequiredFeature<IHttpResponseFeature>().ReasonPhrase = refusal.Message;
            }
        }
        await a_Context.Response.WriteAsJsonAsync(reply, s_KeepPropertyNames);
    }
}
