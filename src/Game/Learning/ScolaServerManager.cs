using System.Collections;
using System.Runtime.CompilerServices;

namespace Pobbles.Game;

/// <summary>
/// The game's side of the learning server. Every operation answers later, on the main thread, through one of its callbacks.
/// </summary>
public sealed partial class ScolaServerManager : BehaviourSingletonPersistent<ScolaServerManager>
{
    const float FORM_SECONDS = 20;

    public static string lmsUrl => GetServerURLsForCurrentEnvironment().lmsUrl;
    public static string aleUrl => GetServerURLsForCurrentEnvironment().aleUrl;
    public static string lrsUrl => GetServerURLsForCurrentEnvironment().lrsUrl;

    public static ScolaServerEnvironment ServerEnvironment => ScolaServerEnvironment.LIVE;

    public static ScolaServerURLs GetServerURLsForCurrentEnvironment() =>
        ScolaServerURLs.OnHosts(
            Deployment.LearningActionServer == "" ? Deployment.LearningServer : Deployment.LearningActionServer,
            Deployment.LearningServer
        );

    static string ActionUrl(string a_Action) => $"{lmsUrl}?action={a_Action}";

    /// <summary>
    /// Posts a form of names and values in turn; without any, fetches the address. One of the callbacks gets the text of the
    /// reply, or of the error.
    /// </summary>
    public static void postTo(string a_Url, string?[]? a_Pairs, Action<string>? a_OnComplete, Action<string>? a_OnError) =>
        Instance?.StartRoutine(_postTo(a_Url, a_Pairs ?? [], a_OnComplete, a_OnError));

    static IEnumerator _postTo(string a_Url, string?[] a_Pairs, Action<string>? a_OnComplete, Action<string>? a_OnError)
    {
        string sent = $"postTo({a_Url},{{{LogText.Fields(a_Pairs)}}})";
        Log.Info(sent);
        WebRequest request = Start(a_Url, a_Pairs, FORM_SECONDS);
        yield return request;
        if (request.Error != null)
        {
            Log.Info($"{sent}--> error: {request.Error}");
            a_OnError?.Invoke(request.Error);
            yield break;
        }
        string reply = request.Text;
        Log.Info($"{sent}--> reply: {LogText.Reply(reply)}");
        a_OnComplete?.Invoke(reply);
    }

    internal static WebRequest Start(string a_Url, string?[] a_Pairs, float a_Seconds) =>
        a_Pairs.Length == 0
            ? WebRequest.Get(a_Url, a_Seconds)
            : WebRequest.PostForm(
                a_Url,
                a_Pairs.Chunk(2).Select(a_Pair => KeyValuePair.Create(a_Pair[0] ?? "", a_Pair[1] ?? "")),
                a_Seconds
            );

    /// <summary>Name and value of a field that is sent only when it has a value.</summary>
    static string[] Filled(string a_Name, string? a_Value) => string.IsNullOrEmpty(a_Value) ? [] : [a_Name, a_Value];

    /// <summary>
    /// Posts a form and reads the reply. What cannot be read goes to <paramref name="a_OnError"/>, in the words of
    /// <paramref name="a_Complaint"/> when it is given: from the reply's text and the reason.
    /// </summary>
    /// <param name="a_Unanswered">Stands before the error when no good reply comes at all.</param>
    static void Ask<T>(
        string a_Url,
        string?[] a_Pairs,
        Func<Reply, T> a_Read,
        Action<T>? a_OnAnswer,
        Action<string>? a_OnError,
        Func<string, string, string>? a_Complaint = null,
        string a_Unanswered = ""
    )
    {
        postTo(
            a_Url,
            a_Pairs,
            a_Text =>
            {
                T answer;
                try
                {
                    answer = a_Read(new(a_Text));
                }
                catch (Exception reason)
                {
                    string error =
                        a_Complaint == null ? reason.Message : a_Complaint(LogText.WithoutSecrets(a_Text), reason.Message);
                    Log.Warning($"The reply of {a_Url} cannot be read: {reason.Message}");
                    a_OnError?.Invoke(error);
                    return;
                }
                a_OnAnswer?.Invoke(answer);
            },
            a_Error => a_OnError?.Invoke(a_Unanswered + a_Error)
        );
    }

    /// <summary>Sends a request that is told by its exchanges; the caller may keep it to recognise the answer.</summary>
    /// <param name="a_Name">For the log.</param>
    static ScolaServerRequest Send(Exchange a_First, ScolaServerCallback? a_Callback, [CallerMemberName] string a_Name = "")
    {
        ExchangeRequest request = new(a_Name, a_First);
        request.Send(a_Callback);
        return request;
    }
}
