namespace Pobbles.Servers;

/// <summary>One skill, with its lesson and the question patterns that practise it.</summary>
/// <param name="Id">Stored with every answer, so an id is never removed or given to another skill.</param>
sealed record Subtopic(string Id, string Name, Topic Topic)
{
    public string Aim { get; set; } = "";

    /// <summary>The Common Core clusters that it practises, such as "1.OA.B".</summary>
    public string[] Standards { get; set; } = [];

    /// <summary>The text of the lesson's first page.</summary>
    public string Idea { get; set; } = "";
    public string IdeaPicture { get; set; } = "";
    public List<QuestionTemplate> Questions { get; } = [];

    /// <summary>The position within its topic, in the order of teaching. The ids do not follow that order.</summary>
    public int Position => Topic.Subtopics.IndexOf(this);

    /// <summary>Each subtopic has one learning objective.</summary>
    public string ObjectiveId => Id + ".a";
}

sealed record Topic(string Id, string Name, int Grade)
{
    public List<Subtopic> Subtopics { get; } = [];
}

/// <summary>The topics of the six grades, read from the question tables.</summary>
static class Curriculum
{
    public const int GRADES = 6;

    /// <summary>The learning platform's id for mathematics, the only subject.</summary>
    public const string SUBJECT = "8";
    public const string SUBJECT_NAME = "Maths";

    static readonly Lazy<Topic[]> s_Topics = new(() => [.. Enumerable.Range(1, GRADES).SelectMany(Read)]);

    static readonly Lazy<Dictionary<string, Subtopic>> s_Subtopics = new(() =>
        Subtopics.ToDictionary(a_Subtopic => a_Subtopic.Id)
    );

    public static Topic[] Topics => s_Topics.Value;

    public static IEnumerable<Subtopic> Subtopics => Topics.SelectMany(a_Topic => a_Topic.Subtopics);

    public static Subtopic? Find(string a_Id) => s_Subtopics.Value.GetValueOrDefault(a_Id);

    public static IEnumerable<Subtopic> OfGrade(string a_Grade) =>
        Subtopics.Where(a_Subtopic => $"{a_Subtopic.Topic.Grade}" == a_Grade);

    static List<Topic> Read(int a_Grade) => QuestionTable.Read($"Grade{a_Grade}.txt", a_Grade);
}
