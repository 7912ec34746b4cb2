using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace Pobbles.Servers;

/// <summary>
/// Blocks requests from web pages open on this computer (cross-site requests and DNS rebinding). Those have an Origin header
/// or a host other than the loopback address; the game's requests have neither.
/// </summary>
static class BrowserRequests
{
    public static void Reject(IApplicationBuilder a_Application) =>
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
