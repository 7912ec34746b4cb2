using System.Reflection;

namespace Pobbles.Servers;

/// <summary>A thing to learn, with the questions that practise it.</summary>
sealed record Subtopic(string Id, string Name, Topic Topic)
{
    public string Aim { get; set; } = "";
    public List<QuestionTemplate> Questions { get; } = [];

    /// <summary>Each subtopic has one learning objective.</summary>
    public string ObjectiveId => Id + ".a";
}

sealed record Topic(string Id, string Name, int Grade)
{
    public List<Subtopic> Subtopics { get; } = [];
}

/// <summary>What is learnt in the six grades, read from the question tables.</summary>
static class Curriculum
{
    public const int GRADES = 6;

    /// <summary>The learning platform's number for mathematics, its only subject here.</summary>
    public const string SUBJECT = "8";
    public const string SUBJECT_NAME = "Mathematics";

    static readonly Lazy<Topic[]> s_Topics = new(() => [.. Enumerable.Range(1, GRADES).SelectMany(Read)]);

    static readonly Lazy<Dictionary<string, Subtopic>> s_Subtopics = new(() =>
        Subtopics.ToDictionary(a_Subtopic => a_Subtopic.Id)
    );

    public static Topic[] Topics => s_Topics.Value;

    public static IEnumerable<Subtopic> Subtopics => Topics.SelectMany(a_Topic => a_Topic.Subtopics);

    public static Subtopic? Find(string a_Id) => s_Subtopics.Value.GetValueOrDefault(a_Id);

    public static IEnumerable<Subtopic> OfGrade(string a_Grade) =>
        Subtopics.Where(a_Subtopic => $"{a_Subtopic.Topic.Grade}" == a_Grade);

    static IEnumerable<Topic> Read(int a_Grade)
    {
        List<Topic> topics = [];
        string table = $"Grade{a_Grade}.txt";
        using StreamReader reader = new(Assembly.GetExecutingAssembly().GetManifestResourceStream(table)!);
        for (int number = 1; reader.ReadLine() is { } line; number++)
        {
            if (line.Trim() is not { Length: > 0 } text || text.StartsWith('#'))
                continue;
            (string? word, string? rest) = Cut(text);
            switch (word)
            {
                case "topic":
                    topics.Add(new(Cut(rest).Word, Cut(rest).Text, a_Grade));
                    break;
                case "subtopic":
                    topics[^1].Subtopics.Add(new(Cut(rest).Word, Cut(rest).Text, topics[^1]));
                    break;
                case "aim":
                    topics[^1].Subtopics[^1].Aim = rest;
                    break;
                default:
                    List<QuestionTemplate> questions = topics[^1].Subtopics[^1].Questions;
                    if (word == "ask")
                        questions.Add(new($"{table}, line {number}"));
                    questions[^1].Add(word, rest);
                    break;
            }
        }
        return topics;
    }

    static (string Word, string Text) Cut(string a_Text) =>
        a_Text.IndexOf(' ') is > 0 and var end ? (a_Text[..end], a_Text[end..].Trim()) : (a_Text, "");
}
