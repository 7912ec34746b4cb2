using System.Collections;
using System.Runtime.CompilerServices;

namespace Pobbles.Game;

/// <summary>
/// The learning-server client. Every request is asynchronous and calls one of its callbacks on the main thread.
/// </summary>
public sealed partial class ScolaServerManager : BehaviourSingletonPersistent<ScolaServerManager>
{
    const float FORM_TIMEOUT_SECONDS = 20;

    /// <summary>The error text of a request that got no usable reply. Only the log has the technical reason.</summary>
    public const string REQUEST_FAILED = "That did not work. Please check your internet connection.";

    public static string lmsUrl => GetServerURLsForCurrentEnvironment().lmsUrl;
    public static string aleUrl => GetServerURLsForCurrentEnvironment().aleUrl;
    public static string lrsUrl => GetServerURLsForCurrentEnvironment().lrsUrl;

    public static ScolaServerEnvironment ServerEnvironment => ScolaServerEnvironment.LIVE;

    public static ScolaServerURLs GetServerURLsForCurrentEnvironment() => LIVE_SERVER_URLS;

    public static ScolaServerURLs STAGING_SERVER_URLS =>
        ScolaServerURLs.OnHosts(Deployment.StagingLearningActionServer, Deployment.StagingLearningServer);

    public static ScolaServerURLs LIVE_SERVER_URLS =>
        ScolaServerURLs.OnHosts(
            Deployment.LearningActionServer == "" ? Deployment.LearningServer : Deployment.LearningActionServer,
            Deployment.LearningServer
        );

    static string ActionUrl(string a_Action) => $"{lmsUrl}?action={a_Action}";

    /// <summary>
    /// Posts a form of alternating names and values, or sends a GET if there are none. One of the callbacks receives the
    /// reply's text or the error.
    /// </summary>
    public static void postTo(string a_Url, string?[]? a_Pairs, Action<string>? a_OnComplete, Action<string>? a_OnError) =>
        Instance?.StartRoutine(_postTo(a_Url, a_Pairs ?? [], a_OnComplete, a_OnError));

    static IEnumerator _postTo(string a_Url, string?[] a_Pairs, Action<string>? a_OnComplete, Action<string>? a_OnError)
    {
        string sent = $"postTo({a_Url},{{{LogText.Fields(a_Pairs)}}})";
        Log.Info(sent);
        WebRequest request = Start(a_Url, a_Pairs, FORM_TIMEOUT_SECONDS);
        yield return request;
        if (request.Error != null)
        {
            Log.Info($"{sent}--> error: {request.Error}");
            a_OnError?.Invoke(new Reply(request.Text).Refusal ?? REQUEST_FAILED);
            yield break;
        }
        string reply = request.Text;
        Log.Info($"{sent}--> reply: {LogText.Reply(reply)}");
        a_OnComplete?.Invoke(reply);
    }

    internal static WebRequest Start(string a_Url, string?[] a_Pairs, float a_Seconds)
    {
        Dictionary<string, string> headers = [];
        if (Deployment.LocalServerKey != "")
            headers["Authorization"] = $"Bearer {Deployment.LocalServerKey}";
        return a_Pairs.Length == 0
            ? WebRequest.Get(a_Url, a_Seconds, headers)
            : WebRequest.PostForm(
                a_Url,
                a_Pairs.Chunk(2).Select(a_Pair => KeyValuePair.Create(a_Pair[0] ?? "", a_Pair[1] ?? "")),
                a_Seconds,
                headers
            );
    }

    /// <summary>Returns a field's name and value, or an empty array if the value is null or empty.</summary>
    static string[] OptionalField(string a_Name, string? a_Value) => string.IsNullOrEmpty(a_Value) ? [] : [a_Name, a_Value];

    /// <summary>
    /// Posts a form and parses the reply. Transport and parse errors go to <paramref name="a_OnError"/>, and so does the server's
    /// message if it refused the request.
    /// </summary>
    /// <param name="a_FormatParseError">Builds the message for a parse error from its reason.</param>
    /// <param name="a_TransportErrorPrefix">Prefix for the message of a transport error.</param>
    static void PostAndParse<T>(
        string a_Url,
        string?[] a_Pairs,
        Func<Reply, T> a_Read,
        Action<T>? a_OnAnswer,
        Action<string>? a_OnError,
        Func<string, string>? a_FormatParseError = null,
        string a_TransportErrorPrefix = ""
    )
    {
        postTo(
            a_Url,
            a_Pairs,
            a_Text =>
            {
                Reply reply = new(a_Text);
                T answer;
                try
                {
                    answer = a_Read(reply);
                }
                catch (Exception reason)
                {
                    Log.Warning($"The reply of {a_Url} cannot be read: {reason.Message}");
                    a_OnError?.Invoke(reply.Refusal ?? a_FormatParseError?.Invoke(reason.Message) ?? reason.Message);
                    return;
                }
                a_OnAnswer?.Invoke(answer);
            },
            a_Error => a_OnError?.Invoke(a_TransportErrorPrefix + a_Error)
        );
    }

    /// <summary>Sends a chain of exchanges. The caller can keep the returned request to match it to its response.</summary>
    /// <param name="a_Name">The request's name in the log.</param>
    static ScolaServerRequest Send(Exchange a_First, ScolaServerCallback? a_Callback, [CallerMemberName] string a_Name = "")
    {
        ExchangeRequest request = new(a_Name, a_First);
        request.Send(a_Callback);
        return request;
    }
}
