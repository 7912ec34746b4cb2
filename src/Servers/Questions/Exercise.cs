namespace Pobbles.Servers;

/// <summary>A practice quiz that mixes several topics of one grade.</summary>
sealed record Exercise(string Code, string Name, string Group, int Grade, Subtopic[] Subtopics)
{
    const int PER_GRADE = 4;

    static readonly Lazy<Exercise[]> s_All = new(() => [.. Enumerable.Range(1, Curriculum.GRADES).SelectMany(OfGrade)]);

    public static Exercise[] All => s_All.Value;

    /// <summary>
    /// The code by which the game knows the exercise. It differs from every topic's, because the game keeps the results of
    /// assessments and exercises together.
    /// </summary>
    public string ListedCode => "E" + Code;

    /// <summary>Splits the topics of a grade into consecutive groups, and adds one exercise with all of them.</summary>
    static IEnumerable<Exercise> OfGrade(int a_Grade)
    {
        Topic[] topics = [.. Curriculum.Topics.Where(a_Topic => a_Topic.Grade == a_Grade)];
        int size = (topics.Length + PER_GRADE - 2) / (PER_GRADE - 1);
        foreach ((int index, Topic[] part) in topics.Chunk(size).Index())
        {
            yield return new(
                $"{a_Grade}.{index + 1}",
                string.Join(", ", part.Select(a_Topic => a_Topic.Name)),
                "Topics",
                a_Grade,
                [.. part.SelectMany(a_Topic => a_Topic.Subtopics)]
            );
        }

        yield return new(
            $"{a_Grade}.{PER_GRADE}",
            "A bit of everything",
            "Mixed",
            a_Grade,
            [.. topics.SelectMany(a_Topic => a_Topic.Subtopics)]
        );
    }
}
