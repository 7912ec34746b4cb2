/*
 * Reads particle effects from text entries into a table by effect name. Each line of an entry
 * becomes one Emission, which holds only settings; Particles keeps the running state, so players
 * of the same effect can share the instances. The table is built on the first use of Effects.All,
 * and an entry is added only after its lines have been parsed and their models found in the
 * library.
 */
using System.Numerics;

namespace Pobbles.Engine;

/// <summary>One particle emitter of an effect. Vector2 properties are random ranges (min, max).</summary>
public sealed class Emission
{
    public string Model { get; private init; } = "";
    /// <summary>
    /// The particles of one round. With Over at 2 and a count of 10, Particles has 3 due after half
    /// a second: (int)(.5 / 2 * 10) + 1.
    /// </summary>
    public int Count { get; private init; }

    /// <summary>The seconds over which the particles are emitted; 0 emits all at once.</summary>
    public float Over { get; private set; }
    public bool Loops { get; private set; }
    public Vector2 Life { get; private set; } = new(.8f, 1.2f);
    /// <summary>
    /// The size before Particles scales it by age. Without Swells, a particle reaches it after an
    /// eighth of its life and shrinks over the last 40%; with Swells, it starts at 40% and shrinks
    /// over the last quarter.
    /// </summary>
    public Vector2 Size { get; private set; } = new(.25f, .35f);
    public Vector3 At { get; private set; }
    /// <summary>
    /// The radius of the horizontal disc in which particles start, centred on At. Out then pushes
    /// each one away from that centre.
    /// </summary>
    public float Spread { get; private set; }
    public Vector2 Out { get; private set; }
    public Vector2 Up { get; private set; }

    /// <summary>Downward acceleration in units per second squared; negative values make particles rise.</summary>
    public float Fall { get; private set; }

    /// <summary>Degrees per second.</summary>
    public float Spin { get; private set; }

    /// <summary>Particles grow over their lifetime, like smoke, instead of shrinking.</summary>
    public bool Swells { get; private set; }

    /// <summary>
    /// The model and the count come first, then options in any order. A repeated option overwrites
    /// the earlier one.
    /// </summary>
    internal static Emission Read(Words a_Line)
    {
        Emission emission = new() { Model = a_Line.Next("a model"), Count = a_Line.Integer("how many") };
        Vector2 Range(string a_What)
        {
            float[] numbers = a_Line.Numbers(1, 2, a_What);
            // A single number serves as both ends, so "life 2" gives exactly 2 seconds.
            return new(numbers[0], numbers[^1]);
        }
        while (!a_Line.End)
        {
            string word = a_Line.Next("a word");
            switch (word)
            {
                case "over":
                    emission.Over = a_Line.Number("seconds");
                    break;
                case "loop":
                    emission.Loops = true;
                    break;
                case "life":
                    emission.Life = Range("seconds");
                    break;
                case "size":
                    emission.Size = Range("a size");
                    break;
                case "at":
                    float[] at = a_Line.Numbers(3, 3, "x, y and z");
                    emission.At = new(at[0], at[1], at[2]);
                    break;
                case "spread":
                    emission.Spread = a_Line.Number("a radius");
                    break;
                case "out":
                    emission.Out = Range("a speed");
                    break;
                case "up":
                    emission.Up = Range("a speed");
                    break;
                case "fall":
                    emission.Fall = a_Line.Number("how much faster each second");
                    break;
                case "spin":
                    emission.Spin = a_Line.Number("degrees a second");
                    break;
                case "swell":
                    emission.Swells = true;
                    break;
                default:
                    throw a_Line.Error(
                        $"expected over, loop, life, size, at, spread, out, up, fall, spin or swell, found '{word}'"
                    );
            }
        }
        // Checked after all words are read, because "loop" may precede "over". Particles divides
        // by Over to count the rounds, and with 0 a loop would emit once and then never finish.
        if (emission.Loops && emission.Over <= 0)
            throw a_Line.Error("expected 'over' and the seconds of a round, for a loop");
        return emission;
    }
}

/// <summary>The effects of assets/Effects, by name.</summary>
public static class Effects
{
    static readonly Lazy<Dictionary<string, Emission[]>> s_All = new(() => Load(Folders.BuiltIn, ModelLibrary.Current));

    public static IReadOnlyDictionary<string, Emission[]> All => s_All.Value;

    public static Dictionary<string, Emission[]> Load(string a_Assets, ModelLibrary a_Models)
    {
        Dictionary<string, Emission[]> all = [];
        TextEntry.ReadFolder(
            a_Assets,
            "Effects",
            a_Entry =>
            {
                Emission[] emissions = [.. a_Entry.Lines.Select(Emission.Read)];
                // Pairs each emission with its line, so that an unknown model is reported at the
                // line that names it.
                foreach ((Emission emission, Words line) in emissions.Zip(a_Entry.Lines))
                {
                    if (!a_Models.Has(emission.Model))
                        throw line.Error($"expected a model, '{emission.Model}' is none");
                }

                // A second entry of the same name is an error here, whereas Motions merges such
                // entries.
                if (!all.TryAdd(a_Entry.Name, emissions))
                    throw a_Entry.Head.Error($"there is another effect '{a_Entry.Name}'");
            }
        );
        return all;
    }
}
