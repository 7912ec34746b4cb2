namespace Pobbles.Servers;

/// <summary>A mixture of subtopics of one grade that belong together.</summary>
sealed record Exercise(string Code, string Name, string Group, int Grade, Subtopic[] Subtopics)
{
    const int IN_A_GRADE = 4;

    static readonly Lazy<Exercise[]> s_All = new(() => [.. Enumerable.Range(1, Curriculum.GRADES).SelectMany(OfGrade)]);

    public static Exercise[] All => s_All.Value;

    /// <summary>Each exercise takes neighbouring topics; the last one takes them all.</summary>
    static IEnumerable<Exercise> OfGrade(int a_Grade)
    {
        Topic[] topics = [.. Curriculum.Topics.Where(a_Topic => a_Topic.Grade == a_Grade)];
        int size = (topics.Length + IN_A_GRADE - 2) / (IN_A_GRADE - 1);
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
            $"{a_Grade}.{IN_A_GRADE}",
            "A bit of everything",
            "Mixed",
            a_Grade,
            [.. topics.SelectMany(a_Topic => a_Topic.Subtopics)]
        );
    }
}
