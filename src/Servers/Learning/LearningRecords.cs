using System.Globalization;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Pobbles.Servers;

/// <summary>
/// The store of learning statements (xAPI 1.0). Statements are stored unchanged. The answers in them are also extracted, as
/// the source of the reports, the learning journey and the leaderboards.
/// </summary>
sealed partial class LearningRecords(LearningDatabase a_Database, Accounts a_Accounts, string a_Key)
{
    const float MAX_ANSWER_SECONDS = 3600;

    /// <summary>How long after its own timestamp a statement counts as late.</summary>
    static readonly TimeSpan s_Late = TimeSpan.FromMinutes(1);

    public void Map(IEndpointRouteBuilder a_Routes) =>
        a_Routes.MapPost(
            RestApi.PATH + "/learninglocker/statements",
            async a_Context =>
            {
                if (!IsClient(a_Context.Request))
                {
                    a_Context.Response.StatusCode = StatusCodes.Status401Unauthorized;
                    return;
                }
                if (!a_Context.Request.Headers["X-Experience-API-Version"].ToString().StartsWith("1.0", StringComparison.Ordinal))
                {
                    await Refuse(a_Context, "Only xAPI version 1.0 is supported.");
                    return;
                }
                try
                {
                    JsonNode? statement = await JsonNode.ParseAsync(a_Context.Request.Body);
                    string id = a_Database.Run(() =>
                        Store(statement as JsonObject ?? throw new Refusal(400, "A statement must be a JSON object."))
                    );
                    await a_Context.Response.WriteAsJsonAsync<string[]>([id]);
                }
                catch (Exception error) when (error is Refusal or JsonException or InvalidOperationException or FormatException)
                {
                    await Refuse(a_Context, error.Message);
                }
            }
        );

    /// <summary>Checks the password of the Basic authorization header. The user name is ignored.</summary>
    bool IsClient(HttpRequest a_Request)
    {
        if (!AuthenticationHeaderValue.TryParse(a_Request.Headers.Authorization, out AuthenticationHeaderValue? given))
            return false;
        if (given.Scheme != "Basic")
            return false;

        Span<byte> credentials = new byte[given.Parameter?.Length ?? 0];
        return Convert.TryFromBase64String(given.Parameter ?? "", credentials, out int length)
            && credentials[..length].EndsWith(Encoding.UTF8.GetBytes(":" + a_Key));
    }

    static Task Refuse(HttpContext a_Context, string a_Reason)
    {
        a_Context.Response.StatusCode = StatusCodes.Status400BadRequest;
        return a_Context.Response.WriteAsync(a_Reason);
    }

    string Store(JsonObject a_Statement)
    {
        Account account = a_Accounts.Get(Text(a_Statement, "actor", "account", "name"));
        _ = new Uri(Text(a_Statement, "verb", "id"), UriKind.Absolute);
        Uri activity = new(Text(a_Statement, "object", "id"), UriKind.Absolute);
        DateTime now = ServerClock.UtcNow;
        // Use the statement's timestamp if it has one, but never a time in the future.
        DateTime at = (string?)a_Statement["timestamp"] is { } given
            ? DateTimeOffset.Parse(given, CultureInfo.InvariantCulture).UtcDateTime
            : now;
        at = at < now ? at : now;
        string id = Guid.NewGuid().ToString();
        a_Database.Execute(
            "insert into Statements values (@id, @AccountId, @at, @Text)",
            new
            {
                id,
                AccountId = account.Id,
                at,
                Text = a_Statement.ToJsonString(),
            }
        );

        if (QuizId.Parse(Uri.UnescapeDataString(activity.Segments[^1])) is not { } quiz)
            return id;
        string response = (string?)a_Statement["result"]?["response"] ?? "";
        if (quiz.Kind == QuizKind.Lesson)
        {
            float seconds = Number(LessonTime().Match(response).Groups["seconds"].Value);
            a_Database.Execute(
                "insert into Lessons values (@AccountId, @Code, @seconds, @at)",
                new
                {
                    AccountId = account.Id,
                    quiz.Code,
                    seconds,
                    at,
                }
            );
            return id;
        }
        // Only the first answer to a question is stored. A repeated one can still tell that the child has come further.
        int added = 0;
        foreach (GroupCollection answer in Response().Matches(response).Select(a_Match => a_Match.Groups))
        {
            if (Quizzes.SubtopicOf(answer["item"].Value) is { } subtopic)
            {
                added += a_Database.Execute(
                    """
                    insert into Answers values (@AccountId, @Quiz, @Item, @Subtopic, @Correct, @Seconds, @Given, @Blanks, @at, @Position)
                    on conflict do update set Position = excluded.Position where excluded.Position > Position
                    """,
                    new
                    {
                        AccountId = account.Id,
                        Quiz = quiz.ToString(),
                        Item = answer["item"].Value,
                        Subtopic = subtopic.Id,
                        Correct = Number(answer["score"].Value) > 0,
                        Seconds = Number(answer["seconds"].Value),
                        Given = answer["text"].Value,
                        Blanks = answer["response"].Value,
                        at,
                        Position = Math.Min((int)Number(answer["count"].Value), Quizzes.LengthOf(quiz.Kind)),
                    }
                );
            }
        }
        // A statement that arrives a second time adds nothing, so it must not end a test that a parent has asked for since.
        if (added == 0)
            return id;
        a_Database.Execute(
            "update Choices set Reassess = 0 where AccountId = @AccountId and Subtopic = @Code",
            new { AccountId = account.Id, quiz.Code }
        );
        // Answers are read in the order of their rows, so those given after a late one are moved behind it.
        if (now - at > s_Late)
        {
            a_Database.Execute(
                "insert or replace into Answers select * from Answers where AccountId = @Id and At > @at order by rowid",
                new { account.Id, at }
            );
        }
        return id;
    }

    /// <summary>
    /// The answers in the order in which they arrived, which a wrong clock does not change, without those about a subtopic that
    /// no longer exists.
    /// </summary>
    public Answer[] AnswersOf(string a_AccountId, DateTime a_Since = default)
    {
        Func<DateTime, DateTime> correct = ClockCorrection(a_AccountId);
        return
        [
            .. a_Database
                .Query<Answer>(
                    "select * from Answers where AccountId = @a_AccountId and At >= @a_Since order by rowid",
                    new { a_AccountId, a_Since }
                )
                .Select(a_Answer => a_Answer with { At = correct(a_Answer.At) })
                .Where(a_Answer => a_Answer.At >= a_Since && Curriculum.Find(a_Answer.Subtopic) != null),
        ];
    }

    /// <summary>The time spent in each lesson that was read to its end, in the order in which they arrived.</summary>
    public TimeSpent[] LessonsOf(string a_AccountId, DateTime a_Since = default)
    {
        Func<DateTime, DateTime> correct = ClockCorrection(a_AccountId);
        return
        [
            .. a_Database
                .Query<(string Subtopic, double Seconds, DateTime At)>(
                    "select Subtopic, Seconds, At from Lessons where AccountId = @a_AccountId and At >= @a_Since order by rowid",
                    new { a_AccountId, a_Since }
                )
                .Where(a_Lesson => Curriculum.Find(a_Lesson.Subtopic) != null)
                .Select(a_Lesson => new TimeSpent(Curriculum.Find(a_Lesson.Subtopic)!, a_Lesson.Seconds, correct(a_Lesson.At)))
                .Where(a_Lesson => a_Lesson.At >= a_Since),
        ];
    }

    /// <summary>
    /// Returns the function through which stored times are read. What was stored while the computer's clock was ahead has a time
    /// in the future, and is moved back by as much as the clock was. The stored times stay, because during a start with a clock
    /// that is years behind all of them lie in the future.
    /// </summary>
    Func<DateTime, DateTime> ClockCorrection(string a_AccountId)
    {
        DateTime now = ServerClock.UtcNow;
        Lazy<Dictionary<DateTime, DateTime>> corrected = new(() => CorrectFutureTimes(a_AccountId, now));
        return a_Time => a_Time <= now ? a_Time : corrected.Value.GetValueOrDefault(a_Time, now);
    }

    /// <summary>The clock may have been wrong several times, so each time is moved back to before the one that arrived next.</summary>
    Dictionary<DateTime, DateTime> CorrectFutureTimes(string a_AccountId, DateTime a_Now)
    {
        Dictionary<DateTime, DateTime> corrected = [];
        DateTime next = a_Now;
        TimeSpan error = TimeSpan.Zero;
        IEnumerable<DateTime> latestFirst = a_Database.Query<DateTime>(
            "select At from Statements where AccountId = @a_AccountId order by rowid desc",
            new { a_AccountId }
        );
        foreach (DateTime time in latestFirst)
        {
            if (time <= a_Now)
            {
                next = time;
                error = TimeSpan.Zero;
                continue;
            }
            if (time - error >= next)
                error = time - next + TimeSpan.FromMilliseconds(1);
            next = corrected[time] = time - error;
        }
        return corrected;
    }

    static string Text(JsonNode a_Statement, params ReadOnlySpan<string> a_Path)
    {
        JsonNode? node = a_Statement;
        foreach (string name in a_Path)
            node = node?[name];
        return (string?)node is { Length: > 0 } text
            ? text
            : throw new Refusal(400, $"The statement lacks {string.Join('.', a_Path.ToArray())}.");
    }

    static float Number(string a_Text) =>
        float.TryParse(a_Text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) && number >= 0
            ? Math.Min(number, MAX_ANSWER_SECONDS)
            : 0;

    // The game writes these objects with single quotes and does not escape quotes inside an answer, so the pattern relies on the
    // next field's name to find the answer's end.
    [GeneratedRegex(
        @"\{'item':'(?<item>[^']*)', ?'text':'(?<text>.*?)', ?'score':'(?<score>-?\d+)', ?'response':'(?<response>[^']*)', ?'seconds':'(?<seconds>[^']*)'(, ?'count':'(?<count>\d+)')?",
        RegexOptions.Singleline
    )]
    private static partial Regex Response();

    [GeneratedRegex(@"'seconds':'(?<seconds>[^']*)'")]
    private static partial Regex LessonTime();
}
