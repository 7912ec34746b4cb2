/*
 * Times ModelLibrary's building of a creature and a hut, the hut at two gaps, and the creation of
 * one island's GroundMeshes, each when its delegate is called.
 */
namespace Pobbles.Benchmarks;

/// <summary>The time that models and ground take to build.</summary>
static class Worlds
{
    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        [
            ("World: build a creature", () => $"{Build("Zippy"), 8:0.0} ms"),
            ("World: build a hut", () => $"{Build("Hut"), 8:0.0} ms"),
            ("World: build a hut, close up", () => $"{Build("Hut", ModelLibrary.CLOSE), 8:0.0} ms"),
            (
                "World: build the ground of an island",
                () => $"{Timing.Fastest(5, () => _ = new GroundMeshes(Island.All["StoneAge"])), 8:0} ms"
            ),
        ];

    /// <summary>
    /// Uses the fastest of nine builds. Without a_Gap the model is built at the usual gap.
    /// </summary>
    static double Build(string a_Name, float a_Gap = ModelLibrary.USUAL) =>
        Timing.Fastest(9, () => ModelLibrary.Current.Build(a_Name, "StoneAge", 1, a_Gap));
}
