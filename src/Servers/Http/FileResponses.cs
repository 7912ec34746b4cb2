using Microsoft.AspNetCore.Http;

namespace Pobbles.Servers;

/// <summary>Helpers for endpoints that serve files.</summary>
static class FileResponses
{
    public static string RouteValue(this HttpContext a_Context, string a_Name) => (string)a_Context.Request.RouteValues[a_Name]!;

    /// <summary>Sends the content, or status 404 if it is null.</summary>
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
