/*
 * Checks that assessments, exercises and the weekly challenge go on correctly when answers are
 * lost, late or repeated. The constructor registers a child in grade 3, and each test sends
 * answers through m_Client. Next then asks the server which quiz would follow and how many
 * questions to skip, as the text "{id} count", for example "{A-3.5-1} 9".
 */
using System.Text.Json.Nodes;

namespace Pobbles.Servers.Tests;

/// <summary>Assessments, exercises and the weekly challenge report each answer on its own, so one may be lost, late or repeated.</summary>
public sealed class ActivityTests : IDisposable
{
    const string SUBTOPIC = "3.5.1";

    readonly LearningClient m_Client = new();
    readonly string m_Child;

    public ActivityTests()
    {
        m_Child = m_Client.Register("Mira");
        m_Client.Act("update", ("user_id", m_Child), ("first_name", "Mira"), ("grade_id", "3"));
    }

    public void Dispose() => m_Client.Dispose();

    /// <summary>
    /// Sends grade 3, matching the profile set in the constructor. Without a field of its own, a
    /// call sends an empty pair along.
    /// </summary>
    JsonNode Ask(string a_Path, string a_Field = "", string a_Value = "") =>
        m_Client.Rest(a_Path, ("userName", m_Child), ("grade", "3"), (a_Field, a_Value));

    /// <summary>What the game would be given next: the id and how many questions to skip.</summary>
    string Next(string a_Activity)
    {
        JsonNode next = a_Activity switch
        {
            "assessment" => Ask("/learningactivity/show", "valo", "3.5"),
            "exercise" => Ask("/learningactivity/topical/show", "topical", (string)Exercises[1]!["code"]!),
            _ => Ask("/tournament/show"),
        };
        return $"{next["id"]} {next["count"]}";
    }

    JsonArray Exercises => Ask("/learningactivity/topical/playstore")["products"]!.AsArray();

    /// <summary>
    /// The expected count is the highest number that has arrived, up to 10. "1 2 4" gives 4
    /// although 3 was lost, "3 1 2" gives 3, and "1 99" gives 10.
    /// </summary>
    [Theory]
    [InlineData("1 2 3", 3)]
    [InlineData("1 2 2 1 3 3", 3)]
    [InlineData("3 1 2", 3)]
    [InlineData("1 2 4", 4)]
    [InlineData("2 3 4 5 6 7 8 9", 9)]
    [InlineData("1 2 3 4 5 6 7 8 9 10", 10)]
    [InlineData("1 2 3 4 6 7 8 9 10", 10)]
    [InlineData("10 9 8 7 6 4 3 2 1 1", 10)]
    [InlineData("1 99", 10)]
    public void ALostLateOrRepeatedAnswerKeepsNoActivityOpen(string a_Arriving, int a_Answered)
    {
        foreach (string activity in new[] { "assessment", "exercise", "challenge" })
        {
            string quiz = Next(activity).Split(' ')[0].Trim('{', '}');
            // Asking twice without answering must return the same quiz at 0, so asking alone opens
            // no new round.
            Assert.Equal($"{{{quiz}}} 0", Next(activity));
            foreach (int number in a_Arriving.Split(' ').Select(int.Parse))
                m_Client.LearnOne(m_Child, quiz, SUBTOPIC, number, number);

            // A finished assessment or exercise starts over under an id that ends in 2 instead of
            // 1, with count 0. The challenge keeps its id and stays at 10.
            bool startsAgain = a_Answered == 10 && activity != "challenge";
            Assert.Equal(startsAgain ? $"{{{quiz[..^1]}2}} 0" : $"{{{quiz}}} {a_Answered}", Next(activity));
        }
    }

    [Fact]
    public void ARoundThatAnEarlierReleaseLeftOpenEndsWithItsLastQuestion()
    {
        // Stores nine answers, one for each character, which leaves the round open at 9. The tenth
        // then closes it.
        m_Client.Learn(m_Child, "A-3.5-1", SUBTOPIC, "111111111", ServerClock.UtcNow);
        Assert.Equal("{A-3.5-1} 9", Next("assessment"));
        m_Client.LearnOne(m_Child, "A-3.5-1", SUBTOPIC, 9, 10);
        Assert.Equal("{A-3.5-2} 0", Next("assessment"));
    }

    [Fact]
    public void NoExerciseIsListedUnderTheCodeOfAnAssessment()
    {
        IEnumerable<string?> assessments = Ask("/learningactivity/valo/show")["valo"]!
            .AsArray()
            .Select(a_Row => (string?)a_Row!["code"]);
        Assert.Empty(assessments.Intersect(Exercises.Select(a_Row => (string?)a_Row!["code"])));
    }
}
