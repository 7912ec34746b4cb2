using System.Net;
using System.Security.Cryptography;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;

namespace Pobbles.Servers;

/// <summary>
/// The local web server. It hosts the learning server's three services, the content host and the tracking endpoint on one
/// loopback port.
/// </summary>
public sealed class HttpServer : IDisposable
{
    const long MAX_REQUEST_BYTES = 4 << 20;

    readonly LearningDatabase m_Database;
    readonly WebApplication m_Application;

    /// <param name="a_Folder">The folder of the learning database and the asset bundles.</param>
    /// <param name="a_Map">Adds extra routes, such as the game server's files.</param>
    /// <param name="a_Port">0 picks a free port.</param>
    public HttpServer(string a_Folder, Action<IEndpointRouteBuilder>? a_Map = null, int a_Port = 0)
    {
        Directory.CreateDirectory(a_Folder);
        m_Database = new LearningDatabase(Path.Combine(a_Folder, "learning.db"));
        WebApplicationBuilder builder = WebApplication.CreateEmptyBuilder(new());
        builder
            .WebHost.UseKestrelCore()
            .ConfigureKestrel(a_Options =>
            {
                a_Options.Listen(IPAddress.Loopback, a_Port);
                a_Options.Limits.MaxRequestBodySize = MAX_REQUEST_BYTES;
                a_Options.AddServerHeader = false;
            });
        builder.Services.AddRoutingCore().AddSingleton<IHostLifetime, GameLifetime>();
        m_Application = builder.Build();
        m_Application.Use(ReportFailure);
        BrowserRequests.Reject(m_Application);
        m_Application.Use(a_Next => new HttpFaults(Faults, a_Next).Invoke);
        m_Application.UseRouting();
        Accounts accounts = new(m_Database);
        Operations operations = new(m_Database, Key, a_Error => Failed?.Invoke(a_Error));
        new ActionEndpoint(m_Database, accounts).Map(m_Application, operations);
        LearningRecords records = new(m_Database, accounts, Key);
        records.Map(m_Application);
        new RestApi(m_Database, accounts, records).Map(m_Application, operations);
        ContentHost.Map(m_Application, a_Folder);
        LearningFiles.Map(m_Application);
        a_Map?.Invoke(m_Application);
        m_Application.Start();
        Address = m_Application
            .Services.GetRequiredService<IServer>()
            .Features.Get<IServerAddressesFeature>()!
            .Addresses.Single();
    }

    /// <summary>Scheme, host and port: the base of all addresses of this server.</summary>
    public string Address { get; }

    /// <summary>
    /// The secret that a client needs for everything that concerns accounts. It is new in each run and is never stored.
    /// </summary>
    public string Key { get; } = RandomNumberGenerator.GetHexString(40, lowercase: true);

    /// <summary>
    /// Raised, on any thread, for an unexpected error, such as a full disk. The client only receives the status 500.
    /// </summary>
    public event Action<Exception>? Failed;

    /// <summary>Keyed by action ("login") or by path ("/user/show").</summary>
    public Faults Faults { get; } = new();

    async Task ReportFailure(HttpContext a_Context, RequestDelegate a_Next)
    {
        try
        {
            await a_Next(a_Context);
        }
        catch (Exception error) when (error is not BadHttpRequestException && !a_Context.RequestAborted.IsCancellationRequested)
        {
            Failed?.Invoke(error);
            throw;
        }
    }

    public void Dispose()
    {
        using CancellationTokenSource timeout = new(TimeSpan.FromSeconds(2));
        m_Application.StopAsync(timeout.Token).GetAwaiter().GetResult();
        ((IDisposable)m_Application).Dispose();
        m_Database.Dispose();
    }

    /// <summary>
    /// Replaces the default host lifetime, which would intercept Ctrl+C. The game starts and stops this server.
    /// </summary>
    sealed class GameLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken a_Stop) => Task.CompletedTask;

        public Task StopAsync(CancellationToken a_Stop) => Task.CompletedTask;
    }
}
