using System.Net.Http.Headers;
using System.Text;

namespace Pobbles.Engine;

/// <summary>A request that runs elsewhere; its answer is there from some later frame on.</summary>
public sealed class WebRequest : IWait
{
    /// <summary>No answer may be larger.</summary>
    public const int LARGEST = 64 << 20;

    static readonly HttpClient s_Client = new(
        new SocketsHttpHandler { MaxConnectionsPerServer = 16, ConnectTimeout = TimeSpan.FromSeconds(15) }
    )
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    readonly CancellationTokenSource m_Cancellation = new();
    bool m_IsDone;

    /// <summary>By the program's clock, which tests turn faster than the real one.</summary>
    double m_Deadline = double.MaxValue;

    WebRequest() { }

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

    /// <summary>The status of the answer; 0 when there was none.</summary>
    public int Status { get; private set; }

    /// <summary>Why there is no good answer; none when it is good. A refusal may have a body all the same.</summary>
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

    /// <summary>A file as if it had just been fetched.</summary>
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

    /// <summary>Ends the request; it is then done, with an error.</summary>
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
            (request.Error, request.IsDone) = ($"'{a_Address}' is no web address", true);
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
            using HttpResponseMessage response = await s_Client.SendAsync(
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
        MainThread.Post(() => (Status, Error, Bytes, Progress, IsDone) = (status, error, bytes, 1, true));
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
                throw new IOException("the answer is too large");
            whole.Write(piece, 0, read);
            if (length > 0)
                Progress = Math.Min(.99f, whole.Length / (float)length);
        }
        return whole.ToArray();
    }
}
