/*
 * Starts a server on a data folder and talks to it over HTTP for the tests, which read the
 * replies. Act and Rest post form fields and parse the JSON that comes back, while Learn and
 * LearnOne turn answers into a statement that Report sends to the statements endpoint. Requests
 * block until the reply is there, so calls reach the server in the order in which a test makes
 * them. The client owns both the server and the folder, and disposing it deletes the folder.
 */
using System.Net;
using System.Net.Http.Json;
using System.Text;
using System.Text.Json.Nodes;

namespace Pobbles.Servers.Tests;

/// <summary>A client for a private server, whose data folder can be reused by a second server.</summary>
sealed class LearningClient : IDisposable
{
    const string ACTIONS = "/VANE/webservices/secured/rest/TutorixREST.ashx?action=";

    readonly HttpClient m_Http = new();

    /// <summary>
    /// Without a folder it creates a new temporary one, so tests share no data. Given the Folder of
    /// another client, the new server starts on the data already stored there.
    /// </summary>
    public LearningClient(string? a_Folder = null)
    {
        Folder = a_Folder ?? Directory.CreateTempSubdirectory("learning").FullName;
        Server = new(Folder);
        // Goes with each request that sets no Authorization of its own, as the statements do.
        m_Http.DefaultRequestHeaders.Authorization = new("Bearer", Server.Key);
    }

    public string Folder { get; }

    public HttpServer Server { get; }

    /// <summary>Of the reply to the latest <see cref="Act"/> or <see cref="Rest"/>.</summary>
    public HttpStatusCode LastStatus { get; private set; }

    public JsonNode Act(string a_Action, params (string, string)[] a_Fields) => Post(ACTIONS + a_Action, a_Fields);

    public JsonNode Rest(string a_Path, params (string, string)[] a_Fields) => Post("/api/v1" + a_Path, a_Fields);

    /// <summary>
    /// Doesn't check the status, so a test can look at a 404 like any other reply. The caller
    /// disposes the reply.
    /// </summary>
    public HttpResponseMessage Get(string a_Path) => m_Http.GetAsync(Server.Address + a_Path).Result;

    /// <summary>Registers a child with the given browser header.</summary>
    public HttpResponseMessage RegisterFromWebPage(string a_Name, string a_Header, string a_Value)
    {
        using HttpRequestMessage request = new(HttpMethod.Post, $"{Server.Address}{ACTIONS}registration")
        {
            Content = new FormUrlEncodedContent(
                new Dictionary<string, string>
                {
                    ["user_name"] = a_Name,
                    ["password"] = "cipher",
                    ["user_type"] = "2",
                }
            ),
        };
        request.Headers.Add(a_Header, a_Value);
        return m_Http.SendAsync(request).Result;
    }

    /// <summary>
    /// Returns the new user's id, by which the other requests name the user. Type 2 is a child and
    /// 1 a parent. A refused registration has no user_id to return, so it fails here and not later
    /// in the test.
    /// </summary>
    public string Register(string a_Name, string a_Password = "cipher", int a_Type = 2) =>
        Act("registration", ("user_name", a_Name), ("password", a_Password), ("user_type", $"{a_Type}"))["results"]![
            "user_id"
        ]!.ToString();

    /// <summary>Reports a quiz to the server: 1 is a right answer, 0 a wrong one. Training asks its questions by these answers.</summary>
    public HttpResponseMessage Learn(
        string a_Child,
        string a_Quiz,
        string a_Subtopic,
        string a_Answers,
        DateTime a_At,
        int a_Seconds = 10,
        string a_Given = "7"
    )
    {
        // Questions of a journey quiz get the numbers that Training picks for these answers,
        // others simply count from 1.
        IEnumerable<int> numbers = a_Quiz.StartsWith('J') ? Training.NumbersOf(a_Answers) : Enumerable.Range(1, a_Answers.Length);
        // For example, quiz T-3-100 with answers 10 in subtopic 3.1.1 gives the items
        // T-3-100-01-3.1.1 with score 1 and T-3-100-02-3.1.1 with score 0.
        IEnumerable<string> responses = numbers.Zip(
            a_Answers,
            (a_Number, a_Right) =>
                $"{{'item':'{a_Quiz}-{a_Number:00}-{a_Subtopic}', 'text':'{a_Given}', 'score':'{a_Right}', 'response':'FIB_1', 'seconds':'{a_Seconds}'}}"
        );
        return Report(a_Child, a_Quiz, $"[{string.Join(',', responses)}]", a_At);
    }

    /// <summary>Reports a single right answer, as the game does during assessments, exercises and the weekly challenge.</summary>
    /// <param name="a_Count">How many questions of the quiz the child has answered with this one.</param>
    public HttpResponseMessage LearnOne(string a_Child, string a_Quiz, string a_Subtopic, int a_Number, int a_Count) =>
        Report(
            a_Child,
            a_Quiz,
            $"{{'item':'{a_Quiz}-{a_Number:00}-{a_Subtopic}','text':'7','score':'1','response':'FIB_1','seconds':'10','count':'{a_Count}','total':'10'}}",
            ServerClock.UtcNow
        );

    /// <summary>
    /// The child is the account name, and the quiz is the last part of the object's id. The
    /// response is a text that holds the answers, with single quotes, and not nested JSON. The time
    /// is the caller's, so a test can report answers from the past or out of order.
    /// </summary>
    HttpResponseMessage Report(string a_Child, string a_Quiz, string a_Response, DateTime a_At)
    {
        const string HOME = "https://learning.example";
        return Post(
            new JsonObject
            {
                ["actor"] = new JsonObject
                {
                    ["objectType"] = "Agent",
                    ["account"] = new JsonObject { ["homePage"] = HOME, ["name"] = a_Child },
                },
                ["verb"] = new JsonObject { ["id"] = HOME + "/expapi/verbs/Attempted" },
                ["object"] = new JsonObject { ["id"] = $"{HOME}/expapi/activities/{a_Quiz}" },
                ["result"] = new JsonObject { ["response"] = a_Response },
                ["timestamp"] = a_At.ToString("O"),
            },
            "1.0.1"
        );
    }

    /// <summary>
    /// Signs in by Basic authentication, with the server's key as the password of the user "game".
    /// </summary>
    public HttpResponseMessage Post(JsonNode a_Statement, string a_Version) =>
        Post(a_Statement, a_Version, "Basic " + Convert.ToBase64String(Encoding.UTF8.GetBytes("game:" + Server.Key)));

    public HttpResponseMessage Post(JsonNode a_Statement, string a_Version, string? a_Authorization)
    {
        using HttpRequestMessage request = new(HttpMethod.Post, Server.Address + "/api/v1/learninglocker/statements")
        {
            Content = JsonContent.Create(a_Statement),
        };
        request.Headers.Add("X-Experience-API-Version", a_Version);
        // Skips the format check that Add makes, so a test can send a malformed value too.
        request.Headers.TryAddWithoutValidation("Authorization", a_Authorization);
        return m_Http.SendAsync(request).Result;
    }

    JsonNode Post(string a_Path, (string Name, string Value)[] a_Fields)
    {
        using FormUrlEncodedContent form = new(a_Fields.Select(a_Field => KeyValuePair.Create(a_Field.Name, a_Field.Value)));
        using HttpResponseMessage reply = m_Http.PostAsync(Server.Address + a_Path, form).Result;
        // Set before the body is parsed, so the status is known even if the body is not JSON and
        // parsing throws.
        LastStatus = reply.StatusCode;
        return JsonNode.Parse(reply.Content.ReadAsStringAsync().Result)!;
    }

    /// <summary>
    /// The server stops before its folder is deleted, so that it no longer works on the files. A
    /// folder that was passed in is deleted as well.
    /// </summary>
    public void Dispose()
    {
        m_Http.Dispose();
        Server.Dispose();
        Directory.Delete(Folder, recursive: true);
    }
}
