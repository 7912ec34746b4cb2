/*
 * Times compression and JSON in both directions on generated data of about a megabyte. The save
 * and the JSON text are built once in static fields and shared by the figures. Expand and Write
 * first prepare their input with the opposite operation, outside the timer, so that each figure
 * covers one direction only.
 */
using Pobbles.Game;

namespace Pobbles.Benchmarks;

/// <summary>Measures the serialisation that saves and server replies use.</summary>
static class Records
{
    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        [
            ("Save of 1 MB: compress", () => $"{Timing.Fastest(9, () => HelperFunctions.Compress(s_Save)), 8:0.00} ms"),
            ("Save of 1 MB: expand", Expand),
            ("JSON of 1 MB: read", () => $"{Timing.Fastest(9, () => MiniJSON.jsonDecode(s_Json)), 8:0.00} ms"),
            ("JSON of 1 MB: write", Write),
        ];

    static readonly byte[] s_Save = MakeSave();
    /// <summary>
    /// Mixes numbers, flags, nested lists, nulls and quotes that need escaping, so that the figures
    /// cover more than plain text.
    /// </summary>
    static readonly string s_Json = MiniJSON.jsonEncode(
        Enumerable
            .Range(0, 9000)
            .Select(i => new Dictionary<string, object?>
            {
                ["id"] = i,
                ["name"] = $"Pobble number {i}",
                ["happy"] = i % 3 == 0,
                ["words"] = new List<object?> { "a \"quoted\" word", 1.5, null },
            })
            .ToList()
    )!;

    static string Expand()
    {
        // The container's size is reported too, since it shows how well the data was compressed.
        byte[] container = HelperFunctions.Compress(s_Save);
        return $"{Timing.Fastest(9, () => HelperFunctions.Decompress(container)), 8:0.00} ms, from {container.Length / 1024} KB";
    }

    static string Write()
    {
        object? value = MiniJSON.jsonDecode(s_Json);
        return $"{Timing.Fastest(9, () => MiniJSON.jsonEncode(value)), 8:0.00} ms";
    }

    /// <summary>Buildings in their saved form.</summary>
    static byte[] MakeSave()
    {
        // A fixed seed makes the same save in each process, which keeps figures comparable.
        Random random = new(1);
        EngineSerializer save = new();
        // The length is checked only after each batch of 5000 buildings, so the save has at least
        // 1048576 bytes and usually somewhat more.
        while (save.ByteArray.Length < 1 << 20)
        {
            for (int i = 0; i < 5000; i++)
            {
                save.Serialize($"StoneAge.Building.House{random.Next(60)}");
                save.Serialize(random.Next(3));
                save.Serialize(random.NextSingle() * 30);
            }
        }
        return save.ByteArray;
    }
}
