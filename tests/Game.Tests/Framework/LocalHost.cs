/*
 * Listens on a loopback port and answers each request through the delegate given by the test, one
 * request after another. The constructor opens the listener and starts Serve on a pool thread,
 * where the delegate also runs. Disposing closes the listener, which ends the loop.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Text;

namespace Pobbles.Game.Tests;

/// <summary>A local web server that gives scripted replies and records the request bodies.</summary>
public sealed class LocalHost : IDisposable
{
    readonly HttpListener m_Listener;
    readonly Func<string, (int Status, string Text)> m_Answer;

    public LocalHost(Func<string, (int Status, string Text)> a_Answer)
    {
        // Must be set before Serve starts, because a request may arrive at once.
        m_Answer = a_Answer;
        m_Listener = Listen();
        _ = Task.Run(Serve);
    }

    public string Address { get; private set; } = "";
    /// <summary>
    /// Filled on the serving thread and read by the test, hence the concurrent queue.
    /// </summary>
    public ConcurrentQueue<string> Bodies { get; } = new();

    public void Dispose() => m_Listener.Close();

    HttpListener Listen()
    {
        // Ports are tried upwards from 41000 until one is free. Each try uses a new listener, and
        // Address ends up naming the port that worked.
        for (int port = 41000; ; port++)
        {
            HttpListener listener = new();
            Address = $"http://127.0.0.1:{port}";
            listener.Prefixes.Add(Address + "/");
            try
            {
                listener.Start();
                return listener;
            }
            catch (HttpListenerException)
            {
                listener.Close();
            }
        }
    }

    async Task Serve()
    {
        while (m_Listener.IsListening)
        {
            HttpListenerContext context = await m_Listener.GetContextAsync();
            using StreamReader body = new(context.Request.InputStream);
            // The body is recorded before the reply goes out, so a client that has its answer can
            // rely on finding it in Bodies.
            Bodies.Enqueue(await body.ReadToEndAsync());
            (context.Response.StatusCode, string text) = m_Answer(context.Request.Url!.AbsolutePath);
            context.Response.Close(Encoding.UTF8.GetBytes(text), true);
        }
    }
}
