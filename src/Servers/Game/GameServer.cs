using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Routing;
using Pobbles.GameNet;

namespace Pobbles.Servers;

/// <summary>
/// The game server, which stores accounts, islands, friends, shared records and leaderboards. Each TCP connection carries one
/// request with a 4-byte length prefix and one response with a 3-byte length prefix.
/// </summary>
public sealed class GameServer : IDisposable
{
    static readonly TimeSpan s_RequestTimeout = TimeSpan.FromSeconds(60);
    static readonly TimeSpan s_AcceptRetryDelay = TimeSpan.FromMilliseconds(50);

    readonly TcpListener m_Listener;
    readonly CancellationTokenSource m_Shutdown = new();
    readonly RequestReader m_Reader = new();
    readonly GameOperations m_Operations;
    readonly Task m_Listening;

    /// <param name="a_Folder">The folder of the database.</param>
    /// <param name="a_Friend">The friend that every player starts with.</param>
    /// <param name="a_Port">0 picks a free port.</param>
    public GameServer(string a_Folder, DefaultFriend a_Friend, int a_Port = 0)
    {
        Directory.CreateDirectory(a_Folder);
        Database = new GameDatabase(Path.Combine(a_Folder, "game.db"));
        Password = InstallationPassword.LoadOrCreate(Database);
        m_Operations = new GameOperations(Database, a_Friend);
        m_Listener = new TcpListener(IPAddress.Loopback, a_Port);
        m_Listener.Start();
        m_Listening = Listen();
    }

    internal GameDatabase Database { get; }

    public int Port => ((IPEndPoint)m_Listener.LocalEndpoint).Port;

    /// <summary>The server's public key, with which the game encrypts its credentials.</summary>
    public byte[] PublicKey => m_Operations.PublicKey;

    /// <summary>The password of the accounts, which differs between installations.</summary>
    public string Password { get; }

    /// <summary>
    /// Keyed by operation name, such as "USER_LOGIN". <see cref="Fault.CutConnection"/> runs the operation and then sends
    /// only half of the response.
    /// </summary>
    public Faults Faults { get; } = new();

    /// <summary>Ends all sessions, as if they had timed out.</summary>
    public void ExpireSessions() => m_Operations.ExpireSessions();

    /// <summary>Adds the routes that serve the files of content items to a web server.</summary>
    public void MapFiles(IEndpointRouteBuilder a_Routes) => GameContentFiles.Map(a_Routes, Database);

    /// <summary>The scheme, host and port of the web server that serves the files.</summary>
    public string FileAddress
    {
        set => m_Operations.FileAddress = value;
    }

    async Task Listen()
    {
        long connections = 0;
        while (!m_Shutdown.IsCancellationRequested)
        {
            try
            {
                TcpClient connection = await m_Listener.AcceptTcpClientAsync(m_Shutdown.Token);
                long connectionNumber = ++connections;
                _ = Task.Run(() => Serve(connection, connectionNumber));
            }
            catch (SocketException) when (!m_Shutdown.IsCancellationRequested)
            {
                // Usually temporary, such as running out of sockets. Keep listening so that islands can still be saved.
                await Task.Delay(s_AcceptRetryDelay);
            }
            catch (Exception error) when (error is OperationCanceledException or SocketException or ObjectDisposedException)
            {
                // The server is shutting down.
            }
        }
    }

    async Task Serve(TcpClient a_Connection, long a_ConnectionNumber)
    {
        try
        {
            using TcpClient connection = a_Connection;
            connection.NoDelay = true;
            using CancellationTokenSource timeout = CancellationTokenSource.CreateLinkedTokenSource(m_Shutdown.Token);
            timeout.CancelAfter(s_RequestTimeout);
            NetworkStream stream = connection.GetStream();
            byte[] message = await m_Reader.Read(stream, timeout.Token);
            RequestHeader request = new ProtoBufSerializer().Deserialize<RequestHeader>(message);
            await Answer(
                stream,
                request,
                a_ConnectionNumber,
                Faults.Next(request.operation.ToString()) ?? new Fault(),
                timeout.Token
            );
        }
        catch (Exception error)
            when (error is IOException or OperationCanceledException or ProtocolException or ObjectDisposedException)
        {
            // The client disconnected, timed out or sent an invalid message.
        }
    }

    async Task Answer(
        NetworkStream a_Stream,
        RequestHeader a_Request,
        long a_ConnectionNumber,
        Fault a_Fault,
        CancellationToken a_Cancel
    )
    {
        await Task.Delay(a_Fault.Delay, a_Cancel);
        ResponseHeader response =
            a_Fault.ErrorCode != 0
                ? GameOperations.Refuse(new Refusal(a_Fault.ErrorCode, a_Fault.ErrorMessage))
                : m_Operations.Answer(a_Request, a_ConnectionNumber);
        byte[] message = a_Fault.EmptyBody ? [] : new ProtoBufSerializer().Serialize(response);
        byte[] frame = [(byte)(message.Length >> 16), (byte)(message.Length >> 8), (byte)message.Length, .. message];
        if (a_Fault.CutConnection)
            frame = frame[..(frame.Length / 2)];
        foreach (byte[] segment in a_Fault.OneBytePerSegment ? frame.Chunk(1) : [frame])
            await a_Stream.WriteAsync(segment, a_Cancel);
    }

    public void Dispose()
    {
        m_Shutdown.Cancel();
        m_Listening.Wait();
        m_Listener.Dispose();
        Database.Dispose();
    }
}
