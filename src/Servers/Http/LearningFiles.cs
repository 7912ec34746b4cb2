/*
 * Maps URLs to generated quiz packages, lesson documents and lesson images, and builds the
 * addresses of the first two. Each route passes through Generate, which parses the id and calls
 * the route's generator, and then through Send, which turns null into status 404. The routes and
 * AddressOf must change together, or the addresses stop matching.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Pobbles.Servers;

/// <summary>Serves quiz and lesson files. They are generated on request from the id in the URL.</summary>
static class LearningFiles
{
    /// <summary>
    /// Repeated for each question, as in ?only=a&amp;only=b.
    /// </summary>
    const string ONLY = "only";

    public static void Map(IEndpointRouteBuilder a_Routes)
    {
        a_Routes.MapGet(
            "/quizzes/{id}.zip",
            a_Context =>
                a_Context.Send(
                    "application/zip",
                    Generate(a_Context, a_Id => Quizzes.Package(a_Id, a_Context.Request.Query[ONLY]))
                )
        );
        a_Routes.MapGet(
            "/lessons/{id}/lesson.xml",
            a_Context => a_Context.Send("application/xml", Generate(a_Context, Lesson.Document))
        );
        // The literal lesson.xml route takes precedence over this one, whatever their order.
        a_Routes.MapGet(
            "/lessons/{id}/{page}",
            a_Context =>
                a_Context.Send("image/png", Generate(a_Context, a_Id => Lesson.Image(a_Id, a_Context.RouteValue("page"))))
        );
    }

    public static string AddressOf(string a_Host, QuizId a_Id) =>
        a_Id.Kind == QuizKind.Lesson ? $"{a_Host}/lessons/{a_Id}/lesson.xml" : $"{a_Host}/quizzes/{a_Id}.zip";

    /// <summary>The URL of a package that contains only the given questions of the quiz.</summary>
    public static string AddressOf(string a_Host, QuizId a_Id, IEnumerable<string> a_Questions) =>
        AddressOf(a_Host, a_Id)
        + QueryString.Create(a_Questions.Select(a_Question => KeyValuePair.Create(ONLY, (string?)a_Question)));

    /// <summary>
    /// An id that does not parse gives null without calling a_Make.
    /// </summary>
    static byte[]? Generate(HttpContext a_Context, Func<QuizId, byte[]?> a_Make) =>
        QuizId.Parse(a_Context.RouteValue("id")) is { } id ? a_Make(id) : null;
}
