namespace Pobbles.SimulatedChild;

/// <summary>How a child plays.</summary>
/// <param name="Hours">The times of day at which it starts the game.</param>
/// <param name="Minutes">The length of a visit.</param>
/// <param name="Quizzes">Trainings a day.</param>
/// <param name="Games">Rounds of a mini-game in a visit.</param>
/// <param name="Mistakes">The share of questions that it gets wrong.</param>
/// <param name="Slowness">A factor on the time that it needs to read, think and tap.</param>
sealed record Habits(double[] Hours, double Minutes, int Quizzes, int Games, int Grade, double Mistakes, float Slowness)
{
    public bool SkipsFilm { get; init; }

    /// <summary>An eight-year-old who plays after school, before supper and before bed.</summary>
    public static readonly Habits Ordinary = new([15, 17.5, 19.5], 10, 4, 2, 3, .2, 1);

    /// <summary>A six-year-old, who reads about 75 words a minute.</summary>
    public static readonly Habits Young = Ordinary with { Grade = 1, Mistakes = .3, Slowness = 2 };

    public static readonly Habits Rare = Ordinary with { Hours = [17], Quizzes = 1 };
    public static readonly Habits Eager = new([7, 14, 16, 18, 20], 20, 15, 3, 5, .1, .8f);
}
