using System.Collections;
using System.Text;

namespace Pobbles.Game;

/// <summary>The URL and descriptions of a piece of learning content. Fields that the server omits are empty.</summary>
/// <param name="url">Its ending identifies the type: quiz package, lesson or video.</param>
public sealed record ScolaContentAddress(string url, string id)
{
    public string subjectDesc { get; init; } = "";
    public string gradeDesc { get; init; } = "";
    public string topicDesc { get; init; } = "";
    public string subtopicDesc { get; init; } = "";
    public string loDesc { get; init; } = "";

    /// <summary>Number of questions that the child has already answered.</summary>
    public int questionsToSkip { get; init; }

    /// <summary>Why there is nothing to learn now, in words for the child. Empty if there is content.</summary>
    public string notice { get; init; } = "";
}

/// <summary>An assessment available to the child.</summary>
/// <param name="code">The code used to request it.</param>
public record ScolaVALO(
    string id,
    int sequence,
    string description,
    string gradeId,
    string subjectId,
    string code,
    bool completed
);

/// <param name="grouping">Exercises with the same value form a group.</param>
public sealed record ScolaTopical(
    string grouping,
    string id,
    int sequence,
    string description,
    string gradeId,
    string subjectId,
    string code,
    bool completed
) : ScolaVALO(id, sequence, description, gradeId, subjectId, code, completed);

/// <param name="count">Number of questions that the child has already answered.</param>
public sealed record ScolaServerResponse_GetLearningActivityURL(
    string id,
    string url,
    string subjectDesc,
    string gradeDesc,
    string desc,
    int count
) : ScolaServerResponse;

public sealed record ScolaServerResponse_GetQuizContent(ScolaQuiz quiz) : ScolaServerResponse;

/// <param name="folder">URL of the folder that contains the document and its images, ending in "/".</param>
public sealed record ScolaServerResponse_GetGuidedLearning(string document, string folder) : ScolaServerResponse;

// Requests for the current user's learning content and its files.
public sealed partial class ScolaServerManager
{
    /// <summary>Shorter than the default, because the child waits on a screen without a way out.</summary>
    const float DOWNLOAD_TIMEOUT_SECONDS = 30;

    /// <summary>Requests the next quiz, lesson or video in the learning journey.</summary>
    public static void GetQuizOrInterventionURL(Action<ScolaContentAddress>? a_OnResponse, Action<string>? a_OnError) =>
        PostAndParse(
            $"{aleUrl}/learningjourney/show",
            ["userName", currentUser?.id],
            a_Reply =>
            {
                ReplyObject reply = a_Reply.Object;
                if (reply.Text("notice") is { Length: > 0 } notice)
                    return new ScolaContentAddress("", "") { notice = notice };
                if (!reply.ContainsKey("url"))
                {
                    throw new UnreadableReply("No content quiz retrieved! Json response does not contain the 'url' field");
                }
                return new ScolaContentAddress(Escaped(reply.Text("url")), reply.Needed<string>("ref"))
                {
                    subjectDesc = reply.Text("subject"),
                    gradeDesc = reply.Text("grade"),
                    topicDesc = reply.Text("topicDesc"),
                    subtopicDesc = reply.Text("subTopicDesc"),
                    loDesc = reply.Text("learningObjective"),
                };
            },
            a_OnResponse,
            a_OnError
        );

    /// <summary>Requests an assessment by its code.</summary>
    public static ScolaServerRequest GetLearningActivityURL(string a_Code, ScolaServerCallback? a_Callback) =>
        Send(
            new(
                $"{aleUrl}/learningactivity/show",
                ["userName", currentUser?.id, "valo", a_Code],
                a_Reply =>
                {
                    ReplyObject reply = a_Reply.Object;
                    return new ScolaServerResponse_GetLearningActivityURL(
                        reply.Text("id") is { Length: > 0 } id ? id : "PlaceholderIdLALALA",
                        Escaped(reply.Needed<string>("data")),
                        reply.Text("subject"),
                        reply.Text("grade"),
                        reply.Text("valo"),
                        reply.Needed<int>("count")
                    );
                }
            ),
            a_Callback
        );

    /// <summary>Requests a topical exercise by its code.</summary>
    public static void GetTopicalActivityURL(
        string a_Code,
        Action<ScolaContentAddress>? a_OnResponse,
        Action<string>? a_OnError
    ) =>
        PostAndParse(
            $"{aleUrl}/learningactivity/topical/show",
            ["userName", currentUser?.id, "topical", a_Code],
            a_Reply => new ScolaContentAddress(Escaped(a_Reply.Object.Needed<string>("url")), a_Reply.Object.Text("id"))
            {
                subjectDesc = a_Reply.Object.Text("subject"),
                gradeDesc = a_Reply.Object.Text("grade"),
                questionsToSkip = a_Reply.Object.Needed<int>("count"),
            },
            a_OnResponse,
            a_OnError,
            a_Reason => $"Error parsing Topical Activity URL return : {a_Reason}"
        );

    public static void GetLearningActivitiesVALOList(Action<ScolaVALO[]>? a_OnResponse, Action<string>? a_OnError) =>
        GetActivities(
            "valo/show",
            "valo",
            (a_Row, a_Index) => ActivityFrom(a_Row, a_Index, a_Row.Text("complete") == "true"),
            a_OnResponse,
            a_OnError
        );

    public static void GetTopicalActivitiesList(Action<ScolaTopical[]>? a_OnResponse, Action<string>? a_OnError) =>
        GetActivities(
            "topical/playstore",
            "products",
            (a_Row, a_Index) =>
            {
                ScolaVALO activity = ActivityFrom(a_Row, a_Index, a_Row.IsTrue("complete"));
                return new ScolaTopical(
                    a_Row.Text("tags", $"i{a_Index}"),
                    activity.id,
                    activity.sequence,
                    activity.description,
                    activity.gradeId,
                    activity.subjectId,
                    activity.code,
                    activity.completed
                );
            },
            a_OnResponse,
            a_OnError
        );

    static void GetActivities<T>(
        string a_Path,
        string a_ListKey,
        Func<ReplyObject, int, T> a_Read,
        Action<T[]>? a_OnResponse,
        Action<string>? a_OnError
    ) =>
        PostAndParse(
            $"{aleUrl}/learningactivity/{a_Path}",
            ["userName", currentUser?.id, "grade", currentUser?.profile?.gradeID],
            a_Reply => a_Reply.Object.NeededArray(a_ListKey).Select(ReplyReading.AsObject).Select(a_Read).ToArray(),
            a_OnResponse,
            a_OnError,
            a_Reason => $"Error parsing VALO list : {a_Reason}"
        );

    static ScolaVALO ActivityFrom(ReplyObject a_Row, int a_Index, bool a_IsCompleted) =>
        new(
            a_Row.Text("_id", "no id"),
            a_Row.Optional("sequence", a_Index),
            a_Row.Text("description", "no description"),
            a_Row.Text("grade", "1"),
            a_Row.Text("subject", "no subject"),
            a_Row.Text("code", "no code"),
            a_IsCompleted
        );

    /// <summary>Downloads and parses a quiz package.</summary>
    public static ScolaServerRequest GetQuizContent(string a_Url, string a_ID, ScolaServerCallback? a_Callback) =>
        Send(
            new(
                Escaped(a_Url),
                [],
                a_Reply =>
                {
                    if (a_Reply.Bytes.Length == 0)
                        throw new UnreadableReply("Quiz content is empty!");
                    ScolaQuiz quiz =
                        ScolaQuiz.CreateFromZip(a_Reply.Bytes, a_ID)
                        ?? throw new UnreadableReply("The quiz package holds no questions.");
                    return new ScolaServerResponse_GetQuizContent(quiz);
                }
            )
            {
                ExpectsJson = false,
                TimeoutSeconds = DOWNLOAD_TIMEOUT_SECONDS,
            },
            a_Callback
        );

    /// <summary>Downloads a lesson's text. The caller downloads its images.</summary>
    public static ScolaServerRequest GetGuidedLearningContent(string a_Url, ScolaServerCallback? a_Callback) =>
        Send(
            new(
                a_Url,
                [],
                a_Reply =>
                {
                    if (a_Reply.Bytes.Length == 0)
                        throw new UnreadableReply("Guided Learning content is empty!");
                    string folder = a_Url[..(a_Url.LastIndexOf('/') + 1)];
                    return new ScolaServerResponse_GetGuidedLearning(Encoding.UTF8.GetString(a_Reply.Bytes), folder);
                }
            )
            {
                ExpectsJson = false,
                TimeoutSeconds = DOWNLOAD_TIMEOUT_SECONDS,
            },
            a_Callback
        );

    /// <summary>Downloads and unpacks a zip file that needs a token. An empty reply is only logged.</summary>
    public static void GetZipContentTest(string a_Url, string a_Token, Action<IDictionary<string, byte[]>> a_Callback)
    {
        Instance?.StartRoutine(Download());

        IEnumerator Download()
        {
            WebRequest request = WebRequest.Get(
                a_Url,
                DOWNLOAD_TIMEOUT_SECONDS,
                new Dictionary<string, string> { ["__token__"] = a_Token }
            );
            yield return request;
            if (request.Succeeded && request.Bytes.Length > 0)
                a_Callback(ZipPackage.UnZipToMemory(request.Bytes));
            else
                Log.Error($"No zip content at [{a_Url}]. {request.Error}");
        }
    }

    /// <summary>Escapes the braces around a content ID, which are not valid in a URL.</summary>
    internal static string Escaped(string a_Url) => a_Url.Replace("{", "%7B").Replace("}", "%7D");
}
