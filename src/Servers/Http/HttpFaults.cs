/*
 * Looks up a fault for each web request and, if there is one, changes how the request is answered.
 * Invoke passes a request without a fault straight to the next handler. Otherwise it waits, then
 * aborts the connection or sends the body from Answer, which is either made up or captured from
 * the next handler.
 */
using System.Text.Json;
using Microsoft.AspNetCore.Http;

namespace Pobbles.Servers;

/// <summary>Middleware that applies simulated faults to web requests.</summary>
sealed class HttpFaults(Faults a_Faults, RequestDelegate a_Next)
{
    /// <summary>
    /// The key of the request's fault: its action, or else its path relative to the REST API, or else its full path.
    /// </summary>
    static string OperationOf(HttpRequest a_Request)
    {
        if (a_Request.Query["action"] is [{ Length: > 0 } action, ..])
            return action;
        if (a_Request.Path.StartsWithSegments(RestApi.PATH, out PathString operation))
            return operation.Value!;
        return a_Request.Path.Value!;
    }

    public async Task Invoke(HttpContext a_Context)
    {
        if (a_Faults.Next(OperationOf(a_Context.Request)) is not { } fault)
        {
            await a_Next(a_Context);
            return;
        }
        await Task.Delay(fault.Delay, a_Context.RequestAborted);
        // The cut comes before Answer, so the handler never runs and the request changes nothing.
        if (fault.CutConnection)
        {
            a_Context.Abort();
            return;
        }
        byte[] body = await Answer(a_Context, fault);
        // 0 keeps the status that the handler set.
        if (fault.HttpStatus != 0)
            a_Context.Response.StatusCode = fault.HttpStatus;
        a_Context.Response.ContentLength = body.Length;
        foreach (byte[] segment in fault.OneBytePerSegment ? body.Chunk(1) : [body])
        {
            await a_Context.Response.Body.WriteAsync(segment);
            // Without a flush for each segment, single bytes could be merged into one write.
            await a_Context.Response.Body.FlushAsync();
        }
    }

    async Task<byte[]> Answer(HttpContext a_Context, Fault a_Fault)
    {
        // The first match wins, and in these three cases the handler does not run.
        if (a_Fault.EmptyBody)
            return [];
        if (a_Fault.Reply != null)
            return System.Text.Encoding.UTF8.GetBytes(a_Fault.Reply);
        if (a_Fault.ErrorCode != 0)
        {
            return JsonSerializer.SerializeToUtf8Bytes(
                new Refusal(a_Fault.ErrorCode, a_Fault.ErrorMessage).Envelope(a_Context.Request.Path)
            );
        }

        Stream connection = a_Context.Response.Body;
        using MemoryStream answer = new();
        // Holding the output in memory lets Invoke still change the status and length afterwards.
        a_Context.Response.Body = answer;
        await a_Next(a_Context);
        a_Context.Response.Body = connection;
        return answer.ToArray();
    }
}
