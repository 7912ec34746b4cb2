using System.Diagnostics;
using System.Net.Sockets;

namespace Pobbles.Engine;

/// <summary>Measures whether a server is reachable and how long it takes to connect.</summary>
public sealed class ServerProbe : IWait
{
    ServerProbe() { }

    public bool IsDone { get; private set; }

    /// <summary>The time taken to connect, or -1 if there is no connection.</summary>
    public int Milliseconds { get; private set; } = -1;

    /// <summary>Tries to open a TCP connection to the URL's host and port, with a timeout in seconds.</summary>
    public static ServerProbe Start(string a_Address, float a_Seconds)
    {
        ServerProbe probe = new();
        if (Uri.TryCreate(a_Address, UriKind.Absolute, out Uri? address))
            MainThread.RunInBackground(() => probe.Run(address, a_Seconds));
        else
            probe.IsDone = true;
        return probe;
    }

    async Task Run(Uri a_Address, float a_Seconds)
    {
        int milliseconds = -1;
        try
        {
            using TcpClient client = new();
            using CancellationTokenSource end = new(TimeSpan.FromSeconds(a_Seconds));
            Stopwatch clock = Stopwatch.StartNew();
            await client.ConnectAsync(a_Address.DnsSafeHost, a_Address.Port, end.Token);
            milliseconds = (int)clock.ElapsedMilliseconds;
        }
        // Any failure means that the server is unreachable.
        catch (Exception) { }
        MainThread.Post(() =>
        {
            Milliseconds = milliseconds;
            IsDone = true;
        });
    }
}
