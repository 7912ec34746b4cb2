using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Pobbles.Servers;

/// <summary>The files of learning content. They are made when they are asked for: their names say all that is needed.</summary>
static class LearningFiles
{
    public static void Map(IEndpointRouteBuilder a_Routes)
    {
        a_Routes.MapGet("/quizzes/{id}.zip", a_Context => Send(a_Context, "application/zip", Made(a_Context, Quizzes.Package)));
        a_Routes.MapGet("/lessons/{id}/lesson.xml", a_Context => Send(a_Context, "application/xml", Made(a_Context, Lesson.Document)));
        a_Routes.MapGet("/lessons/{id}/{page}", a_Context => Send(a_Context, "image/png", Made(a_Context, a_Id => Lesson.Image(a_Id, Name(a_Context, "page")))));
    }

    static byte[]? Made(HttpContext a_Context, Func<QuizId, byte[]?> a_Make) => QuizId.Parse(Name(a_Context, "id")) is { } id ? a_Make(id) : null;

    public static string AddressOf(string a_Host, QuizId a_Id) => a_Id.Kind == QuizKind.Lesson ? $"{a_Host}/lessons/{a_Id}/lesson.xml" : $"{a_Host}/quizzes/{a_Id}.zip";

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
