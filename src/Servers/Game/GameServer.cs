using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Routing;
using Pobbles.GameNet;

namespace Pobbles.Servers;

/// <summary>
/// The game server: one request a connection, a 4-byte length before the request and a 3-byte length before the answer.
/// It keeps accounts, islands, friends, the records that friends exchange, and leaderboards.
/// </summary>
public sealed class GameServer : IDisposable
{
    const int MAX_MESSAGE = 0xFFFFFF;
    const int MAX_CONNECTIONS = 64;
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(60);
    static readonly TimeSpan s_Pause = TimeSpan.FromMilliseconds(50);

    readonly TcpListener m_Listener;
    readonly CancellationTokenSource m_End = new();
    readonly SemaphoreSlim m_Free = new(MAX_CONNECTIONS);
    readonly GameOperations m_Operations;
    readonly Task m_Listening;

    /// <param name="a_Folder">Where the islands are kept.</param>
    /// <param name="a_Friend">The friend whom every player has.</param>
    /// <param name="a_Port">0 takes any free one.</param>
    public GameServer(string a_Folder, DefaultFriend a_Friend, int a_Port = 0)
    {
        Directory.CreateDirectory(a_Folder);
        Database = new GameDatabase(Path.Combine(a_Folder, "game.db"));
        m_Operations = new GameOperations(Database, a_Friend);
        m_Listener = new TcpListener(IPAddress.Loopback, a_Port);
        m_Listener.Start();
        m_Listening = Listen();
    }

    internal GameDatabase Database { get; }

    public int Port => ((IPEndPoint)m_Listener.LocalEndpoint).Port;

    /// <summary>The public half of the server's key pair, which the game needs to write to it.</summary>
    public byte[] PublicKey => m_Operations.PublicKey;

    /// <summary>Keyed by the protocol's operation: "USER_LOGIN". An answer is cut in its middle, after the server has done its work.</summary>
    public Faults Faults { get; } = new();

    /// <summary>Ends all sessions, as when everybody was away for long.</summary>
    public void ExpireSessions() => m_Operations.ExpireSessions();

    /// <summary>Lets a web server deliver the files of content items. The address is its scheme, host and port.</summary>
    public void MapFiles(IEndpointRouteBuilder a_Routes) => GameContentFiles.Map(a_Routes, Database);

    /// <summary>Where the files are delivered.</summary>
    public string FileAddress
    {
        set => m_Operations.FileAddress = value;
    }

    async Task Listen()
    {
        long connections = 0;
        while (!m_End.IsCancellationRequested)
        {
            await m_Free.WaitAsync();
            try
            {
                TcpClient connection = await m_Listener.AcceptTcpClientAsync(m_End.Token);
                long arrival = ++connections;
                _ = Task.Run(() => Serve(connection, arrival));
            }
            catch (SocketException) when (!m_End.IsCancellationRequested)
            {
                // The system has no more connections to give, for one. That passes, and islands have still to be saved.
                m_Free.Release();
                await Task.Delay(s_Pause);
            }
            catch (Exception error) when (error is OperationCanceledException or SocketException or ObjectDisposedException)
            {
                // The server ends.
            }
        }
    }

    async Task Serve(TcpClient a_Connection, long a_Arrival)
    {
        try
        {
            using TcpClient connection = a_Connection;
            connection.NoDelay = true;
            using CancellationTokenSource end = CancellationTokenSource.CreateLinkedTokenSource(m_End.Token);
            end.CancelAfter(s_Patience);
            NetworkStream stream = connection.GetStream();
            byte[] prefix = new byte[4];
            await stream.ReadExactlyAsync(prefix, end.Token);
            uint length = BinaryPrimitives.ReadUInt32BigEndian(prefix);
            if (length > MAX_MESSAGE)
                return;
            byte[] message = new byte[length];
            await stream.ReadExactlyAsync(message, end.Token);
            RequestHeader request = new ProtoBufSerializer().Deserialize<RequestHeader>(message);
            await Answer(stream, request, a_Arrival, Faults.Next(request.operation.ToString()) ?? new Fault(), end.Token);
        }
        catch (Exception error)
            when (error is IOException or OperationCanceledException or ProtocolException or ObjectDisposedException)
        {
            // Whoever was there has gone, or speaks something else.
        }
        finally
        {
            m_Free.Release();
        }
    }

    async Task Answer(NetworkStream a_Stream, RequestHeader a_Request, long a_Arrival, Fault a_Fault, CancellationToken a_End)
    {
        await Task.Delay(a_Fault.Delay, a_End);
        ResponseHeader response =
            a_Fault.ErrorCode != 0
                ? GameOperations.Refuse(new Refusal(a_Fault.ErrorCode, a_Fault.ErrorMessage))
                : m_Operations.Answer(a_Request, a_Arrival);
        byte[] message = a_Fault.EmptyBody ? [] : new ProtoBufSerializer().Serialize(response);
        byte[] frame = [(byte)(message.Length >> 16), (byte)(message.Length >> 8), (byte)message.Length, .. message];
        if (a_Fault.CutConnection)
            frame = frame[..(frame.Length / 2)];
        foreach (byte[] segment in a_Fault.OneByteASegment ? frame.Chunk(1) : [frame])
            await a_Stream.WriteAsync(segment, a_End);
    }

    public void Dispose()
    {
        m_End.Cancel();
        m_Listener.Dispose();
        m_Listening.Wait();
        Database.Dispose();
    }
}
