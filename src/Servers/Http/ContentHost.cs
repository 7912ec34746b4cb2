using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Pobbles.Servers;

/// <summary>The configuration of the game and the tracking endpoint. There is no maintenance notice: any answer to it stops the start of the game.</summary>
static class ContentHost
{
    public static void Map(IEndpointRouteBuilder a_Routes)
    {
        a_Routes.MapGet("/vaskel/database/live/config.json", a_Context => a_Context.Response.WriteAsJsonAsync(new
        {
            dynastyAge = new { enabled = true, releaseDate = "" },
            renaissanceAge = new { enabled = true, releaseDate = "" },
        }));
        a_Routes.MapPost("/api/v1/event/in", a_Context => a_Context.Response.WriteAsync("1"));
    }
}
