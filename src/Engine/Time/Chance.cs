namespace Pobbles.Engine;

/// <summary>The game's shared random number generator. Tests seed it.</summary>
public static class Chance
{
    static Random s_Random = new();

    public static void Seed(int a_Seed) => s_Random = new(a_Seed);

    /// <summary>An integer from 0 (inclusive) to the end (exclusive).</summary>
    public static int Below(int a_End) => s_Random.Next(a_End);

    /// <summary>An integer from the first (inclusive) to the end (exclusive).</summary>
    public static int HalfOpen(int a_First, int a_End) => s_Random.Next(a_First, a_End);

    /// <summary>An integer from the first to the last, both inclusive.</summary>
    public static int Closed(int a_First, int a_Last) => s_Random.Next(a_First, a_Last + 1);

    public static float Between(float a_Least, float a_Most) => a_Least + s_Random.NextSingle() * (a_Most - a_Least);

    /// <summary>A number from 0 (inclusive) to 1 (exclusive).</summary>
    public static float Share() => s_Random.NextSingle();

    /// <summary>A random element. The list must not be empty.</summary>
    public static T Of<T>(IReadOnlyList<T> a_Choices) => a_Choices[s_Random.Next(a_Choices.Count)];

    public static void Shuffle<T>(Span<T> a_Values) => s_Random.Shuffle(a_Values);
}
