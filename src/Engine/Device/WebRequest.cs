using System.Net.Http.Headers;
using System.Text;

namespace Pobbles.Engine;

/// <summary>An HTTP request that runs in the background. Its result is set on the main thread in a later frame.</summary>
public sealed class WebRequest : IWait
{
    /// <summary>The maximum size of a response body in bytes.</summary>
    public const int LARGEST = 64 << 20;

    static readonly HttpClient s_Internet = NewClient(a_UseProxy: true);

    /// <summary>For servers on this computer. A proxy cannot reach them, and looking for one can take seconds.</summary>
    static readonly HttpClient s_Loopback = NewClient(a_UseProxy: false);

    readonly CancellationTokenSource m_Cancellation = new();
    bool m_IsDone;

    /// <summary>The timeout as a value of <see cref="Clock.Real"/>, which runs faster than wall time in tests.</summary>
    double m_Deadline = double.MaxValue;

    WebRequest() { }

    static HttpClient NewClient(bool a_UseProxy) =>
        new(
            new SocketsHttpHandler
            {
                MaxConnectionsPerServer = 16,
                ConnectTimeout = TimeSpan.FromSeconds(15),
                UseProxy = a_UseProxy,
            }
        )
        {
            Timeout = Timeout.InfiniteTimeSpan,
        };

    public bool IsDone
    {
        get
        {
            if (!m_IsDone && Clock.Real > m_Deadline)
                m_Cancellation.Cancel();
            return m_IsDone;
        }
        private set => m_IsDone = value;
    }

    /// <summary>0 to 1.</summary>
    public float Progress { get; private set; }

    /// <summary>The HTTP status code, or 0 if there was no response.</summary>
    public int Status { get; private set; }

    /// <summary>Why the request failed, or null on success. An HTTP error response may still have a body.</summary>
    public string? Error { get; private set; }
    public byte[] Bytes { get; private set; } = [];
    public string Text => Encoding.UTF8.GetString(Bytes);
    public bool Succeeded => IsDone && Error == null;

    public static WebRequest Get(
        string a_Address,
        float a_Seconds = 20,
        IEnumerable<KeyValuePair<string, string>>? a_Headers = null
    ) => Send(HttpMethod.Get, a_Address, null, a_Seconds, a_Headers);

    public static WebRequest PostForm(
        string a_Address,
        IEnumerable<KeyValuePair<string, string>> a_Fields,
        float a_Seconds = 20,
        IEnumerable<KeyValuePair<string, string>>? a_Headers = null
    ) => Send(HttpMethod.Post, a_Address, new FormUrlEncodedContent(a_Fields), a_Seconds, a_Headers);

    public static WebRequest Post(
        string a_Address,
        byte[] a_Body,
        string a_ContentType,
        float a_Seconds = 20,
        IEnumerable<KeyValuePair<string, string>>? a_Headers = null
    )
    {
        ByteArrayContent body = new(a_Body);
        body.Headers.ContentType = MediaTypeHeaderValue.Parse(a_ContentType);
        return Send(HttpMethod.Post, a_Address, body, a_Seconds, a_Headers);
    }

    /// <summary>Returns a completed request whose body is the content of a local file.</summary>
    public static WebRequest OfFile(string a_Path)
    {
        WebRequest request = new() { IsDone = true, Progress = 1 };
        try
        {
            request.Bytes = File.ReadAllBytes(a_Path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            request.Error = e.Message;
        }
        return request;
    }

    /// <summary>Aborts the request, which then completes with an error.</summary>
    public void Cancel() => m_Cancellation.Cancel();

    static WebRequest Send(
        HttpMethod a_Method,
        string a_Address,
        HttpContent? a_Body,
        float a_Seconds,
        IEnumerable<KeyValuePair<string, string>>? a_Headers
    )
    {
        WebRequest request = new();
        if (!Uri.TryCreate(a_Address, UriKind.Absolute, out Uri? address) || address.Scheme is not ("http" or "https"))
        {
            request.Error = $"'{a_Address}' is not a web address";
            request.IsDone = true;
            return request;
        }
        HttpRequestMessage message = new(a_Method, address) { Content = a_Body };
        foreach ((string name, string value) in a_Headers ?? [])
            message.Headers.TryAddWithoutValidation(name, value);
        request.m_Cancellation.CancelAfter(TimeSpan.FromSeconds(a_Seconds));
        request.m_Deadline = Clock.Real + a_Seconds;
        MainThread.RunInBackground(() => request.Run(message));
        return request;
    }

    async Task Run(HttpRequestMessage a_Message)
    {
        int status = 0;
        string? error = null;
        byte[] bytes = [];
        try
        {
            HttpClient client = a_Message.RequestUri!.IsLoopback ? s_Loopback : s_Internet;
            using HttpResponseMessage response = await client.SendAsync(
                a_Message,
                HttpCompletionOption.ResponseHeadersRead,
                m_Cancellation.Token
            );
            status = (int)response.StatusCode;
            if (!response.IsSuccessStatusCode)
                error = $"{status} {response.ReasonPhrase}";
            bytes = await Read(response.Content);
        }
        catch (OperationCanceledException)
        {
            error = "no answer in time";
        }
        catch (Exception e)
        {
            error = e.Message;
        }
        MainThread.Post(() =>
        {
            Status = status;
            Error = error;
            Bytes = bytes;
            Progress = 1;
            IsDone = true;
        });
    }

    async Task<byte[]> Read(HttpContent a_Content)
    {
        long length = a_Content.Headers.ContentLength ?? 0;
        using MemoryStream whole = new();
        await using Stream stream = await a_Content.ReadAsStreamAsync(m_Cancellation.Token);
        byte[] piece = new byte[1 << 16];
        for (int read; (read = await stream.ReadAsync(piece, m_Cancellation.Token)) > 0; )
        {
            if (whole.Length + read > LARGEST)
                throw new IOException("the response is too large");
            whole.Write(piece, 0, read);
            if (length > 0)
                Progress = Math.Min(.99f, whole.Length / (float)length);
        }
        return whole.ToArray();
    }
}
