using System.Diagnostics;
using System.Net.Sockets;

namespace Pobbles.Engine;

/// <summary>Finds out whether a server can be reached, and how fast it answers.</summary>
public sealed class ServerProbe : IWait
{
    ServerProbe() { }

    public bool IsDone { get; private set; }

    /// <summary>From the call to the answer; negative when none came.</summary>
    public int Milliseconds { get; private set; } = -1;

    /// <summary>Knocks at the port of a web address.</summary>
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
        // Whatever the reason is: nobody answers there.
        catch (Exception) { }
        MainThread.Post(() => (Milliseconds, IsDone) = (milliseconds, true));
    }
}
