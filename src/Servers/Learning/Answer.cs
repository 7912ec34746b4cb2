namespace Pobbles.Servers;

/// <summary>An answer that a child gave in a quiz.</summary>
sealed record Answer
{
    public string Quiz { get; init; } = "";
    public string Item { get; init; } = "";
    public string Subtopic { get; init; } = "";
    public bool Correct { get; init; }
    public double Seconds { get; init; }

    /// <summary>
    /// What the child chose or typed. Several blanks are joined with "~", as are their ids in <see cref="Blanks"/>.
    /// </summary>
    public string Given { get; init; } = "";
    public string Blanks { get; init; } = "";
    public DateTime At { get; init; }

    /// <summary>
    /// How many questions of the quiz the child had answered with this one. 0 if unknown: only quizzes that report each question
    /// state it.
    /// </summary>
    public int Position { get; init; }

    public Subtopic About => Curriculum.Find(Subtopic)!;

    public QuizId QuizId => QuizId.Parse(Quiz)!;

    /// <summary>Null if the quiz has no such question.</summary>
    public Difficulty? Difficulty => Quizzes.DifficultyOf(QuizId.Kind, Item);
}

/// <summary>The time that one answer or one lesson took.</summary>
sealed record TimeSpent(Subtopic About, double Seconds, DateTime At);
