namespace Pobbles.Engine;

/// <summary>The one source of chance, which a test seeds.</summary>
public static class Chance
{
    static Random s_Random = new();

    public static void Seed(int a_Seed) => s_Random = new(a_Seed);

    /// <summary>From 0 up to, but not including, the end.</summary>
    public static int Below(int a_End) => s_Random.Next(a_End);

    /// <summary>From the first up to, but not including, the end.</summary>
    public static int HalfOpen(int a_First, int a_End) => s_Random.Next(a_First, a_End);

    /// <summary>From the first to the last, both included.</summary>
    public static int Closed(int a_First, int a_Last) => s_Random.Next(a_First, a_Last + 1);

    public static float Between(float a_Least, float a_Most) => a_Least + s_Random.NextSingle() * (a_Most - a_Least);

    /// <summary>0 to 1.</summary>
    public static float Share() => s_Random.NextSingle();

    /// <summary>One of them; the list must not be empty.</summary>
    public static T Of<T>(IReadOnlyList<T> a_Choices) => a_Choices[s_Random.Next(a_Choices.Count)];

    public static void Shuffle<T>(Span<T> a_Values) => s_Random.Shuffle(a_Values);
}
