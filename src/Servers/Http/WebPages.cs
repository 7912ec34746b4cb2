using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace Pobbles.Servers;

/// <summary>
/// Any web page that is open on this computer can send requests here, too. A browser names the page behind them, or the name
/// by which the page has found this server; the game does neither.
/// </summary>
static class WebPages
{
    public static void KeepOut(IApplicationBuilder a_Application) =>
        a_Application.Use(
            (a_Context, a_Next) =>
            {
                if (a_Context.Request.Headers.Origin.Count == 0 && a_Context.Request.Host.Host == $"{IPAddress.Loopback}")
                    return a_Next(a_Context);
                a_Context.Response.StatusCode = StatusCodes.Status403Forbidden;
                return Task.CompletedTask;
            }
        );
}
