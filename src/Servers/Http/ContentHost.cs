using System.Reflection;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Pobbles.Servers;

/// <summary>
/// The configuration of the game, its design tables, the pages for parents, and the tracking endpoint.
/// There is no maintenance notice: any answer to it stops the start of the game.
/// </summary>
static class ContentHost
{
    const string TABLES = "/vaskel/database/live/";

    public static void Map(IEndpointRouteBuilder a_Routes)
    {
        a_Routes.MapGet(TABLES + "config.json", a_Context => a_Context.Response.WriteAsJsonAsync(new
        {
            dynastyAge = new { enabled = true, releaseDate = "" }, renaissanceAge = new { enabled = true, releaseDate = "" },
        }));
        a_Routes.MapGet(TABLES + "{file}", a_Context => a_Context.Send("text/plain", Table(a_Context.Part("file"))));
        a_Routes.MapGet("/tornop/app_parentads/page_{number:int}.png", a_Context => a_Context.Send("image/png", ParentPages.Draw(int.Parse(a_Context.Part("number")))));
        a_Routes.MapPost("/api/v1/event/in", a_Context => a_Context.Response.WriteAsync("1"));
    }

    static byte[]? Table(string a_File)
    {
        using var table = Assembly.GetExecutingAssembly().GetManifestResourceStream("Databases/" + a_File);
        if (table == null)
            return null;
        var content = new byte[table.Length];
        table.ReadExactly(content);
        return content;
    }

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
