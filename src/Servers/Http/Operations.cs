using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Pobbles.Servers;

/// <summary>An operation of the learning server. Takes the request's fields and returns the object to send as JSON.</summary>
delegate object Operation(Form a_Form);

/// <summary>Runs an operation in a transaction and writes its result or refusal as the JSON reply.</summary>
static class Operations
{
    public static async Task Answer(this LearningDatabase a_Database, HttpContext a_Context, Operation a_Operation)
    {
        object reply;
        try
        {
            IFormCollection fields = a_Context.Request.HasFormContentType
                ? await a_Context.Request.ReadFormAsync()
                : FormCollection.Empty;
            reply = a_Database.Run(() => a_Operation(new(a_Context.Request, fields)));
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

    static readonly System.Text.Json.JsonSerializerOptions s_KeepPropertyNames = new();
}
