using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Pobbles.Servers;

/// <summary>The files of learning content. They are made when they are asked for: their names say all that is needed.</summary>
static class LearningFiles
{
    public static void Map(IEndpointRouteBuilder a_Routes)
    {
        a_Routes.MapGet("/quizzes/{id}.zip", a_Context => Send(a_Context, "application/zip", QuizId.Parse(Name(a_Context, "id")) is { } id ? Quizzes.Package(id) : null));
    }

    public static string QuizAddress(string a_Host, QuizId a_Quiz) => $"{a_Host}/quizzes/{a_Quiz}.zip";

    static string Name(HttpContext a_Context, string a_Part) => (string)a_Context.Request.RouteValues[a_Part]!;

    static async Task Send(HttpContext a_Context, string a_Type, byte[]? a_File)
    {
        if (a_File == null)
        {
            a_Context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }
        a_Context.Response.ContentType = a_Type;
        a_Context.Response.ContentLength = a_File.Length;
        await a_Context.Response.Body.WriteAsync(a_File);
    }
}
