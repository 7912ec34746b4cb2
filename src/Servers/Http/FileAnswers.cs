using Microsoft.AspNetCore.Http;

namespace Pobbles.Servers;

/// <summary>Answers a request for a file.</summary>
static class FileAnswers
{
    /// <summary>What the path says under this name.</summary>
    public static string Part(this HttpContext a_Context, string a_Name) => (string)a_Context.Request.RouteValues[a_Name]!;

    /// <summary>No content means that there is no such file.</summary>
    public static async Task Send(this HttpContext a_Context, string a_Type, byte[]? a_Content)
    {
        if (a_Content == null)
        {
            a_Context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }
        a_Context.Response.ContentType = a_Type;
        a_Context.Response.ContentLength = a_Content.Length;
        await a_Context.Response.Body.WriteAsync(a_Content);
    }
}
