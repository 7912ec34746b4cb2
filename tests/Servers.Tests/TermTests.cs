/*
 * Plays one child's term against a learning server and compares the replies with figures worked
 * out by hand. xUnit builds a new instance for each test and each row of data, so the constructor
 * registers a child and sends the whole term anew before every check. Statements go in through
 * Send, and reports come back through Report or direct REST calls. The expected figures are sums
 * over the rows in the constructor, so a changed row there affects many tests. Some tests send
 * more answers first and then look at what the server offers next.
 */
using System.Text.Json.Nodes;
using System.Xml.Linq;

namespace Pobbles.Servers.Tests;

/// <summary>A child learns for a term; then its parent reads the reports.</summary>
public class TermTests : IDisposable
{
    readonly LearningClient m_Client = new();
    readonly string m_Child;

    /// <summary>
    /// The child must be registered first, because its id is part of the update and of each
    /// statement. The ages of the rows are spread so that the daily, weekly, monthly and quarterly
    /// reports each take in a different number of them.
    /// </summary>
    public TermTests()
    {
        m_Child = m_Client.Register("Mira");
        m_Client.Act("update", ("user_id", m_Child), ("first_name", "Mira"), ("grade_id", "3"));
        // Each row: how many days ago, the quiz, right (1) and wrong (0) answers, seconds for each answer.
        (int DaysAgo, string Quiz, string Subtopic, string Answers, int Seconds)[] term =
        [
            (80, "J-3.1.1-11", "3.1.1", "000111", 30),
            (60, "J-3.1.1-12", "3.1.1", "111111", 20),
            (59, "J-3.1.1-13", "3.1.1", "111111", 20),
            (20, "J-3.1.2-14", "3.1.2", "110000", 40),
            (5, "J-3.2.1-15", "3.2.1", "111110", 10),
            (4, "A-3.3-1", "3.3.1", "1111100000", 12),
            (0, "E-3.1-1", "3.1.1", "11", 15),
        ];
        // Checks each reply at once, so a refused statement shows up here and not as a wrong sum
        // in some report.
        foreach ((int daysAgo, string quiz, string subtopic, string answers, int seconds) in term)
            Assert.True(Send(quiz, subtopic, answers, seconds, daysAgo).IsSuccessStatusCode);
    }

    public void Dispose() => m_Client.Dispose();

    /// <summary>
    /// The time lies a further minute back, so an answer given 0 days ago is already past when a
    /// report is asked for. The last parameter is the text of the given answer, which only the test
    /// of reviews changes.
    /// </summary>
    HttpResponseMessage Send(
        string a_Quiz,
        string a_Subtopic,
        string a_Answers,
        int a_Seconds,
        int a_DaysAgo,
        string a_Given = "7"
    ) =>
        m_Client.Learn(
            m_Child,
            a_Quiz,
            a_Subtopic,
            a_Answers,
            ServerClock.UtcNow.AddDays(-a_DaysAgo).AddMinutes(-1),
            a_Seconds,
            a_Given
        );

    /// <summary>
    /// Turns each "name=value" into a pair, so a field without an equals sign would throw. Name,
    /// grade and subject go with every report.
    /// </summary>
    JsonNode Report(string a_Path, params string[] a_Fields) =>
        m_Client.Rest(
            "/report/" + a_Path,
            [
                ("userName", m_Child),
                ("grade", "3"),
                ("subject", "8"),
                .. a_Fields.Select(a_Field => a_Field.Split('=')).Select(a_Pair => (a_Pair[0], a_Pair[1])),
            ]
        );

    /// <summary>
    /// Each row names the report, its extra fields, the list to read from the reply, the columns to
    /// compare and the expected rows, divided by bars. The first one adds up like this: topic 3.1
    /// has 3 + 6 + 6 + 2 = 17 right and 3 + 4 = 7 wrong answers, and 17 of 24 is 70.8 percent. An
    /// empty last text expects an empty list.
    /// </summary>
    [Theory]
    // The journey by topic, and the assessment and the exercise together.
    [InlineData(
        "questionsattempted",
        "frequency=quarterly",
        "topics",
        "name correct wrong correct_percentage",
        "Numbers to 10,000 17 7 70.8|Adding and subtracting 5 1 83.3|Practices 7 5 58.3"
    )]
    [InlineData(
        "questionsattempted",
        "frequency=weekly",
        "topics",
        "name correct wrong wrong_percentage",
        "Adding and subtracting 5 1 16.7|Practices 7 5 41.7"
    )]
    [InlineData("questionsattempted", "frequency=daily", "topics", "name correct wrong", "Practices 2 0")]
    [InlineData(
        "questionsattempted",
        "frequency=quarterly topic=3.1 subTopic=3.1.1 package=J-3.1.1-11",
        "attempts",
        "package correct wrong total rating",
        "J-3.1.1-11 3 3 6 2|J-3.1.1-12 6 0 6 4|J-3.1.1-13 6 0 6 5"
    )]
    [InlineData(
        "questionsattemptedbytopic",
        "frequency=quarterly topic=3.1",
        "topics",
        "topic correct wrong",
        "3.1.1 15 3|3.1.2 2 4"
    )]
    [InlineData(
        "practices",
        "frequency=quarterly",
        "valo",
        "name correct wrong",
        "Times tables 5 5|Numbers to 10,000, Adding and subtracting, Times tables 2 0"
    )]
    [InlineData(
        "timespent",
        "frequency=quarterly",
        "topics",
        "name time percentage",
        "Numbers to 10,000 660 75.9|Adding and subtracting 60 6.9|Practices 150 17.2"
    )]
    [InlineData("timespentbytopic", "frequency=monthly topic=3.1", "topics", "topic time percentage", "3.1.2 240 100")]
    [InlineData(
        "timespentbyvalo",
        "frequency=quarterly topic=Practices",
        "topics",
        "name time",
        "Times tables 120|Numbers to 10,000, Adding and subtracting, Times tables 30"
    )]
    [InlineData("learningbytopic", "topic=3.1", "subTopics", "subTopic rating package", "3.1.1 5 J-3.1.1-13|3.1.2 2 J-3.1.2-14")]
    [InlineData("learningpractices", "", "practice", "name attempts score valo", "Times tables 1 50 3.3")]
    // The exercise has only been begun.
    [InlineData("learningpractices", "", "premium", "attempts score premium", "")]
    [InlineData("additionalpractices", "valo=3.3", "attempts", "topic score percentage", "A-3.3-1 5 50")]
    [InlineData("premiumpractices", "premium=3.1", "attempts", "topic score percentage", "")]
    [InlineData("recommendationsbytopic", "topic=3.1", "recommendations", "learningObjective type", "3.1.2.a GL")]
    [InlineData(
        "recommendationsbysubtopic",
        "topic=3.1 subTopic=3.1.2",
        "recommendations",
        "learningObjective type",
        "3.1.2.a GL"
    )]
    [InlineData(
        "learningbysubtopicdetails",
        "topic=3.1 subTopic=3.1.2 package=J-3.1.2-14",
        "recommendations",
        "learningObjective sequence",
        "3.1.2.a 1"
    )]
    [InlineData("overview", "", "overview", "topic rating", "3.1 3|3.2 5|3.3 3|3.4 0|3.5 0|3.6 0|3.7 0|3.8 0")]
    [InlineData("timespentbysubtopic", "frequency=quarterly topic=3.1 subTopic=3.1.1", "topics", "topic time", "3.1.1 420")]
    [InlineData(
        "questionsattemptedbysubtopic",
        "frequency=monthly topic=3.1 subTopic=3.1.2",
        "attempts",
        "package correct wrong reviewable",
        "J-3.1.2-14 2 4 false"
    )]
    [InlineData("reviewbypackage", "package=J-3.1.2-14", "results", "score result", "33.3 J-3.1.2-14")]
    [InlineData("reviewbypackage", "package=J-3.1.2-99", "results", "score", "")]
    public void ReportsTellWhatHappened(string a_Report, string a_Fields, string a_List, string a_Columns, string a_Rows)
    {
        // Dropping empty parts matters for reports without extra fields: an empty text would
        // otherwise become one field without a value.
        JsonNode reply = Report(a_Report, a_Fields.Split(' ', StringSplitOptions.RemoveEmptyEntries));
        Assert.Equal((m_Child, "3", "8"), ((string?)reply["userName"], (string?)reply["grade"], (string?)reply["subject"]));
        // A missing list or column throws instead of counting as empty. ToString makes a JSON
        // number and a JSON text look alike, so the type of a value is not checked here.
        Assert.Equal(
            a_Rows,
            string.Join(
                '|',
                reply[a_List]!
                    .AsArray()
                    .Select(a_Row => string.Join(' ', a_Columns.Split(' ').Select(a_Column => a_Row![a_Column]!.ToString())))
            )
        );
    }

    /// <summary>
    /// The figures are right, wrong and total answers, then seconds, then whole minutes from the
    /// other report. For a week, the rows of 5, 4 and 0 days ago count: 5 + 5 + 2 = 12 right, 1 + 5
    /// = 6 wrong, 60 + 120 + 30 = 210 seconds, and 3.5 minutes are cut to 3.
    /// </summary>
    [Theory]
    [InlineData("daily", "2 0 2 30 0")]
    [InlineData("weekly", "12 6 18 210 3")]
    [InlineData("monthly", "14 10 24 450 7")]
    [InlineData("quarterly", "29 13 42 870 14")]
    public void TimeAndQuestionsAddUp(string a_Period, string a_Figures)
    {
        JsonNode reply = Report("timenquestions", $"frequency={a_Period}");
        JsonNode questions = reply["questionsAttempted"]!;
        Assert.Equal(
            a_Figures,
            $"{questions["correct"]} {questions["wrong"]} {questions["total"]} {reply["timeSpent"]} {Report("timespent", $"frequency={a_Period}")["total"]}"
        );
    }

    /// <summary>
    /// Sends the two subtopics in the order of their ids and expects them the other way round, so
    /// neither sorting by id nor the order of arrival would pass.
    /// </summary>
    [Theory]
    [InlineData("questionsattemptedbytopic")]
    [InlineData("timespentbytopic")]
    public void SubtopicsFollowTheCurriculumNotTheirIds(string a_Report)
    {
        foreach (string subtopic in new[] { "4.3.1", "4.3.3" })
            Send($"J-{subtopic}-1", subtopic, "111111", 5, 0);
        JsonArray rows = m_Client.Rest("/report/" + a_Report, ("userName", m_Child), ("grade", "4"), ("topic", "4.3"))[
            "topics"
        ]!.AsArray();
        Assert.Equal(["4.3.3", "4.3.1"], rows.Select(a_Row => (string?)a_Row!["topic"]));
    }

    /// <summary>
    /// Half of the answers right gives 2 stars. Two faultless trainings in a row give 4 and then 5,
    /// so the stars also depend on what came before.
    /// </summary>
    [Fact]
    public void EachTrainingOfASubtopicHasTheStarsReachedWithIt() =>
        Assert.Equal(
            ["J-3.1.1-11 2", "J-3.1.1-12 4", "J-3.1.1-13 5"],
            m_Client.Rest("/learningjourney/report/show", ("userName", m_Child), ("subTopic", "3.1.1"))["report"]!
                .AsArray()
                .Select(a_Row => $"{a_Row!["id"]} {a_Row["mastery"]}")
        );

    [Fact]
    public void TheFirstPageShowsStarsForEveryTopic()
    {
        JsonArray learning = Report("learningpractices")["learning"]!.AsArray();
        // One rating for each of the eight topics of the grade, with 0 for those not begun. A
        // newly registered child without any answers gets the title of a message instead.
        Assert.Equal(["3", "5", "3", "0", "0", "0", "0", "0"], learning.Select(a_Topic => a_Topic!["rating"]!.ToString()));
        Assert.Equal(
            "Insufficient Data",
            (string?)
                m_Client.Rest("/report/learningpractices", ("userName", m_Client.Register("Otto")), ("grade", "3"))[
                    "noDataMessageTitle"
                ]
        );
    }

    [Fact]
    public void AReviewNamesOnlyTheWrongAnswers()
    {
        // One right and one wrong answer, so a single item proves that the right one is left out.
        // The quotes and the "<" must be escaped in the XML to come back unchanged after parsing.
        Send("J-3.4.1-16", "3.4.1", "10", 5, 0, "a 'b' <");
        XDocument results = System.Xml.Linq.XDocument.Parse(
            (string)Report("reviewbypackage", "package=J-3.4.1-16")["results"]![0]!["results"]!
        );
        XElement item = Assert.Single(results.Descendants("item"));
        Assert.Equal(
            ("J-3.4.1-16-11-3.4.1", "a 'b' <"),
            (item.Attribute("ident")!.Value, item.Descendants("text").Single().Value)
        );
    }

    [Fact]
    public void TheJourneyFollowsTheChild()
    {
        // Asks the server again on each call, so two uses in a row may get different replies.
        JsonNode Next() => m_Client.Rest("/learningjourney/show", ("userName", m_Child));
        // 3.1.1 is mastered; 3.1.2 went badly, so its lesson comes before its next quiz.
        Assert.Matches(@"/lessons/L-3\.1\.2-\d+/lesson\.xml$", (string)Next()["url"]!);
        // The reference comes in braces, while a statement needs the bare id.
        string lesson = ((string)Next()["ref"]!).Trim('{', '}');
        // A lesson has no answers to send; the empty text reports it as done, and after that the
        // quiz is offered.
        Send(lesson, "3.1.2", "", 0, 0);
        Assert.Matches(@"/quizzes/J-3\.1\.2-\d+\.zip$", (string)Next()["url"]!);
        // Asking twice without any answer in between must still offer two different quizzes.
        Assert.NotEqual((string)Next()["url"]!, (string)Next()["url"]!);

        // Switches 3.1.2 off. The journey then passes over it and also over 3.2.1, where five of
        // six answers were right, and goes on with 3.2.2.
        JsonArray changed = m_Client.Rest(
            "/learningjourney/subtopic/toggle/" + m_Child,
            ("userName", m_Child),
            ("grade", "3"),
            ("topic", "3.1"),
            ("subTopic", "3.1.2"),
            ("status", "false")
        )["subtopic"]!.AsArray();
        Assert.Equal("false", (string?)Assert.Single(changed)!["active"]);
        Assert.Equal("3.2.2", (string?)Next()["subTopic"]);
        // Reassessing the topic touches two subtopics and brings 3.2.1 back although it went well
        // before. A faultless training then lets the child move on again.
        Assert.Equal(
            2,
            m_Client.Rest("/learningjourney/topic/reassess/" + m_Child, ("topic", "3.2"), ("status", "true")).AsArray().Count
        );
        Assert.Equal("3.2.1", (string?)Next()["subTopic"]);
        Send("J-3.2.1-17", "3.2.1", "111111", 5, 0);
        Assert.Equal("3.2.2", (string?)Next()["subTopic"]);
    }

    [Fact]
    public void AnAssessmentGoesOnWhereTheChildStopped()
    {
        JsonNode Show() => m_Client.Rest("/learningactivity/show", ("userName", m_Child), ("valo", "3.5"));
        // Four of the ten answers leave the assessment open, so the same id comes back with a
        // count of 4. The second statement holds all ten, beginning with the same four, and the
        // next assessment starts from 0.
        Send("A-3.5-1", "3.5.1", "1101", 5, 0);
        Assert.Equal(("{A-3.5-1}", 4), ((string?)Show()["id"], (int)Show()["count"]!));
        Send("A-3.5-1", "3.5.1", "1101111111", 5, 0);
        Assert.Equal(("{A-3.5-2}", 0), ((string?)Show()["id"], (int)Show()["count"]!));
        JsonArray list = m_Client.Rest("/learningactivity/valo/show", ("userName", m_Child), ("grade", "3"))["valo"]!.AsArray();
        // 3.3 is complete through the ten answers sent in the constructor, 3.5 through those sent
        // here.
        Assert.Equal(
            ["3.3", "3.5"],
            list.Where(a_Row => (string?)a_Row!["complete"] == "true").Select(a_Row => (string?)a_Row!["code"])
        );
    }

    /// <summary>
    /// Body and version are the same in every row, so the header makes the difference. The last row
    /// offers the server's real key under the wrong scheme; it is put in at run time because
    /// attribute values must be constants.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("Basic")]
    [InlineData("Basic Z2FtZTpndWVzc2Vk")]
    [InlineData("Bearer {key}")]
    public void StatementsOfStrangersAreRefused(string? a_Authorization) =>
        Assert.Equal(
            401,
            (int)m_Client.Post(new JsonObject(), "1.0.1", a_Authorization?.Replace("{key}", m_Client.Server.Key)).StatusCode
        );

    /// <summary>
    /// Each row breaks one rule: no content, a list instead of an object, an unknown child, a verb
    /// whose id is no address, and a version that is not accepted. The last two name the real
    /// child, so the refusal cannot come from an unknown account.
    /// </summary>
    [Theory]
    [InlineData("{}", "1.0.1")]
    [InlineData("[]", "1.0.1")]
    [InlineData("""{"actor":{"account":{"name":"nobody"}},"verb":{"id":"http://a/b"},"object":{"id":"http://a/b"}}""", "1.0.1")]
    [InlineData("""{"actor":{"account":{"name":"{child}"}},"verb":{"id":"no address"},"object":{"id":"http://a/b"}}""", "1.0.1")]
    [InlineData("""{"actor":{"account":{"name":"{child}"}},"verb":{"id":"http://a/b"},"object":{"id":"http://a/b"}}""", "2.0")]
    public void RefusesWhatIsNoStatement(string a_Statement, string a_Version) =>
        Assert.Equal(400, (int)m_Client.Post(JsonNode.Parse(a_Statement.Replace("{child}", m_Child))!, a_Version).StatusCode);
}
