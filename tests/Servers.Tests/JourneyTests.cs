using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Xunit.Abstractions;

namespace Pobbles.Servers.Tests;

/// <summary>Simulated pupils follow the learning journey. What they know decides each answer.</summary>
public sealed class JourneyTests(ITestOutputHelper a_Output) : IDisposable
{
    /// <summary>Six weeks with two trainings on each school day.</summary>
    const int TRAININGS = 60;

    static readonly DateTime s_Start = ServerClock.UtcNow.AddDays(-TRAININGS);

    readonly LearningClient m_Client = new();

    public void Dispose() => m_Client.Dispose();

    [Theory]
    [InlineData("1")]
    [InlineData("2")]
    [InlineData("3")]
    [InlineData("4")]
    [InlineData("5")]
    [InlineData("6")]
    public void EveryPupilMovesOn(string a_Grade)
    {
        Subtopic[] subtopics = [.. Curriculum.OfGrade(a_Grade)];
        int count = subtopics.Length;
        Subtopic gap = subtopics[count / 3];
        Random random = new(1);

        Pupil noHardOnes = Learn("solves easy and medium", a_Grade, (_, a_Difficulty) => a_Difficulty != Difficulty.Hard);
        Assert.InRange(noHardOnes.Complete, count * 3 / 4, count);

        Pupil oneGap = Learn("knows all but one", a_Grade, (a_Subtopic, _) => a_Subtopic != gap.Id);
        Assert.Equal((count - 1, count), (oneGap.Complete, oneGap.Met));
        Assert.Contains($"<strong>{gap.Name}</strong>", LastMessage(oneGap.Id));
        Assert.InRange(LongestRest(oneGap, gap), 9, 14);

        string[] gaps = [.. subtopics.Take(4).Select(a_Subtopic => a_Subtopic.Id)];
        Pupil fourGaps = Learn("knows all but the first four", a_Grade, (a_Subtopic, _) => !gaps.Contains(a_Subtopic));
        Assert.Equal((count - 4, count), (fourGaps.Complete, fourGaps.Met));

        Pupil all = Learn("knows all", a_Grade, (_, _) => true);
        Assert.Equal(count, all.Complete);
        Assert.Contains("You have finished all your topics!", LastMessage(all.Id));
        Assert.Equal("4", (string?)m_Client.Act("userprofile", ("user_id", all.Id))["results"]!["grade_changes_left"]);

        Pupil guesser = Learn("guesses", a_Grade, (_, _) => random.Next(4) == 0);
        Assert.InRange(guesser.Complete, 0, 2);
        Assert.InRange(guesser.Met, 3, count);
    }

    /// <param name="Trained">The subtopic of each training.</param>
    sealed record Pupil(string Id, int Complete, string[] Trained)
    {
        public int Met => Trained.Distinct().Count();
    }

    /// <summary>The highest number of trainings after which the subtopic came again.</summary>
    static int LongestRest(Pupil a_Pupil, Subtopic a_Subtopic)
    {
        int[] trainings =
        [
            .. a_Pupil
                .Trained.Index()
                .Where(a_Training => a_Training.Item == a_Subtopic.Id)
                .Select(a_Training => a_Training.Index),
        ];
        return trainings.Zip(trainings[1..], (a_Training, a_Next) => a_Next - a_Training - 1).Max();
    }

    /// <summary>Registers a pupil that does what the learning server gives it.</summary>
    Pupil Learn(string a_Name, string a_Grade, Func<string, Difficulty, bool> a_Solves)
    {
        string pupil = Register(a_Name, a_Grade);
        List<string> trained = [];
        int lessons = 0;
        while (trained.Count < TRAININGS)
        {
            DateTime at = s_Start.AddHours((trained.Count + lessons) * 8);
            JsonNode next = m_Client.Rest("/learningjourney/show", ("userName", pupil));
            string id = ((string)next["ref"]!).Trim('{', '}');
            string subtopic = (string)next["subTopic"]!;
            if (id[0] == 'L')
            {
                m_Client.Learn(pupil, id, subtopic, "", at);
                lessons++;
                continue;
            }
            string answers = Training.Answers(a_Difficulty => a_Solves(subtopic, a_Difficulty));
            m_Client.Learn(pupil, id, subtopic, answers, at);
            trained.Add(subtopic);
        }
        JsonArray journey = Journey(pupil);
        int complete = journey.Count(a_Step => (string?)a_Step!["complete"] == "true");
        Pupil result = new(pupil, complete, [.. trained]);
        a_Output.WriteLine(
            $"Grade {a_Grade}, {a_Name}: {complete} of {journey.Count} complete, {result.Met} met, {lessons} lessons"
        );
        return result;
    }

    string Register(string a_Name, string a_Grade)
    {
        string pupil = m_Client.Register(a_Name);
        m_Client.Act("update", ("user_id", pupil), ("first_name", a_Name), ("grade_id", a_Grade));
        return pupil;
    }

    JsonArray Journey(string a_Pupil) =>
        m_Client.Rest("/learningjourney/subtopic/show", ("userName", a_Pupil))["subtopic"]!.AsArray();

    string LastMessage(string a_Pupil) =>
        (string)m_Client.Rest("/user/message/show", ("userName", a_Pupil))["notification"]!.AsArray()[^1]!["content"]!;

    /// <summary>The stars in the reports, such as "3.1.1 4", without subtopics that have none.</summary>
    string Stars(string a_Pupil, string a_Topic = "3.1")
    {
        JsonNode report = m_Client.Rest("/report/learningbytopic", ("userName", a_Pupil), ("grade", "3"), ("topic", a_Topic));
        IEnumerable<string> stars =
            from subtopic in report["subTopics"]!.AsArray()
            where (int)subtopic["rating"]! > 0
            select $"{subtopic["subTopic"]} {subtopic["rating"]}";
        return string.Join(", ", stars);
    }

    [Theory]
    // One answer decides nothing, right or wrong.
    [InlineData("T-3-100 1", "", false)]
    [InlineData("T-3-100 0", "", false)]
    // Too few clear answers to complete the subtopic.
    [InlineData("T-3-100 1111", "3.1.1 4", false)]
    // Solves all medium questions, but no hard one: good, but not excellent.
    [InlineData("J-3.1.1-1 101010", "3.1.1 4", false)]
    [InlineData("J-3.1.1-1 101010|J-3.1.1-2 101010", "3.1.1 4", true)]
    [InlineData("J-3.1.1-1 111111", "3.1.1 5", true)]
    // Fails a single medium question, then one in each training.
    [InlineData("J-3.1.1-1 101001", "3.1.1 4", false)]
    [InlineData("J-3.1.1-1 101001|J-3.1.1-2 101001", "3.1.1 3", false)]
    // Fails half or all of the medium questions.
    [InlineData("J-3.1.1-1 110010", "3.1.1 3", false)]
    [InlineData("J-3.1.1-1 010101", "3.1.1 1", false)]
    // As many right answers, of which the last ones differ.
    [InlineData("J-3.1.1-1 100110", "3.1.1 4", false)]
    [InlineData("J-3.1.1-1 100101", "3.1.1 2", false)]
    // What was learned long ago and is forgotten now, and the reverse.
    [InlineData("J-3.1.1-1 111111|J-3.1.1-2 000000|J-3.1.1-3 000000", "3.1.1 1", false)]
    [InlineData("J-3.1.1-1 000000|J-3.1.1-2 111111|J-3.1.1-3 111111", "3.1.1 5", true)]
    public void StarsSayWhatTheAnswersProve(string a_Quizzes, string a_Stars, bool a_IsComplete)
    {
        string pupil = Register("Mira", "3");
        foreach ((int index, string quiz) in a_Quizzes.Split('|').Index())
            m_Client.Learn(pupil, quiz.Split(' ')[0], "3.1.1", quiz.Split(' ')[1], s_Start.AddDays(index));
        Assert.Equal(a_Stars, Stars(pupil));
        Assert.Equal(a_IsComplete ? "true" : "false", (string?)Journey(pupil)[0]!["complete"]);
    }

    [Fact]
    public void AnswersThatAreRepeatedLateOrObsoleteChangeNoStars()
    {
        string pupil = Register("Mira", "3");
        m_Client.Learn(pupil, "J-3.1.1-8", "3.1.1", "111111", s_Start.AddDays(8));
        m_Client.Learn(pupil, "J-3.1.1-7", "3.1.1", "111111", s_Start.AddDays(7));
        m_Client.Learn(pupil, "J-3.1.2-1", "3.1.2", "000000", s_Start.AddDays(9));
        const string STARS = "3.1.1 5, 3.1.2 1";
        Assert.Equal(STARS, Stars(pupil));

        // Sent again, with other results and a later time.
        m_Client.Learn(pupil, "J-3.1.2-1", "3.1.2", "000001", s_Start.AddDays(10));
        // Arrives weeks after it was answered.
        m_Client.Learn(pupil, "J-3.1.1-1", "3.1.1", "000000", s_Start);
        // About a subtopic and questions that do not exist.
        m_Client.Learn(pupil, "J-3.1.99-1", "3.1.99", "000000", s_Start.AddDays(10));
        m_Client.Learn(pupil, "T-3-100", "3.1.1", "1111111111000000000000", s_Start.AddDays(6));
        Assert.Equal(STARS, Stars(pupil));

        // Stored by a version that still had another subtopic.
        m_Client.Learn(pupil, "J-3.2.1-1", "3.2.1", "111111", s_Start.AddDays(10));
        using (SqliteConnection file = new($"Data Source={Directory.GetFiles(m_Client.Folder, "*.db").Single()};Pooling=False"))
        {
            file.Open();
            using SqliteCommand rename = new("update Answers set Subtopic = '3.2.99' where Subtopic = '3.2.1'", file);
            Assert.Equal(6, rename.ExecuteNonQuery());
        }
        Assert.Equal(STARS, Stars(pupil));
        Assert.Equal("", Stars(pupil, "3.2"));
        Assert.Equal("3.1.2", (string?)m_Client.Rest("/learningjourney/show", ("userName", pupil))["subTopic"]);
    }

    /// <summary>It says that the subtopic will come again, but the weekly challenge asks about the whole grade.</summary>
    [Theory]
    // The first subtopic waits after three trainings, and the second is in progress.
    [InlineData(1, "3.1.2")]
    // Both wait. The second has fewer stars, but the first has rested longer.
    [InlineData(3, "3.1.1")]
    public void TheWeeklyTipNamesWhatTrainingComesBackToFirst(int a_TrainingsOfSecond, string a_Named)
    {
        string pupil = Register("Mira", "3");
        m_Client.Learn(pupil, "T-3-100", "3.5.1", "0000", s_Start);
        Assert.StartsWith("Train your Pobbles", LastMessage(pupil));
        for (int number = 1; number <= 3; number++)
            m_Client.Learn(pupil, $"J-3.1.1-{number}", "3.1.1", "110010", s_Start.AddMinutes(number));
        for (int number = 1; number <= a_TrainingsOfSecond; number++)
            m_Client.Learn(pupil, $"J-3.1.2-{number}", "3.1.2", "000000", s_Start.AddHours(number));
        Assert.Contains($"<strong>{Curriculum.Find(a_Named)!.Name}</strong>", LastMessage(pupil));
    }

    [Fact]
    public void AnyNumberOfAnswersMayArriveLate()
    {
        const int COUNT = 70;
        string pupil = Register("Mira", "3");
        m_Client.Learn(pupil, $"J-3.1.1-{COUNT + 1}", "3.1.1", "111111", s_Start.AddDays(1));
        m_Client.Learn(pupil, $"J-3.1.1-{COUNT + 2}", "3.1.1", "111111", s_Start.AddDays(2));
        for (int number = 1; number <= COUNT; number++)
            m_Client.Learn(pupil, $"J-3.1.1-{number}", "3.1.1", "000000", s_Start.AddMinutes(number)).EnsureSuccessStatusCode();

        JsonNode reports = m_Client.Rest("/learningjourney/report/show", ("userName", pupil), ("subTopic", "3.1.1"))["report"]!;
        Assert.Equal(
            Enumerable.Range(1, COUNT + 2).Select(a_Number => $"J-3.1.1-{a_Number}"),
            reports.AsArray().Select(a_Report => (string?)a_Report!["id"])
        );
    }

    [Theory]
    [InlineData("J-3.1.1-5")]
    [InlineData("A-3.1-1")]
    [InlineData("E-3.4-1")]
    [InlineData("T-3-100")]
    public void AStoredAnswerTellsItsDifficulty(string a_Quiz)
    {
        QuizId id = QuizId.Parse(a_Quiz)!;
        Assert.All(
            Quizzes.QuestionsOf(id),
            a_Item => Assert.Equal(a_Item.Difficulty, new Answer { Quiz = a_Quiz, Item = a_Item.Id }.Difficulty)
        );
    }
}
