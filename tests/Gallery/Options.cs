using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>The command-line options.</summary>
sealed class Options
{
    public List<string> Names { get; } = [];
    public string? Picture { get; }
    public int Width { get; } = 1280;
    public int Height { get; } = 720;

    /// <summary>How long to run before the picture is taken.</summary>
    public float Seconds { get; } = 1;

    /// <summary>Overrides the era of a <see cref="GameExhibit"/>.</summary>
    public Era? Era { get; }

    /// <summary>Also prints the log's info lines.</summary>
    public bool Verbose { get; }

    /// <summary>Draws as with a GPU, even if the renderer is software.</summary>
    public bool AssumesGpu { get; }

    public Options(string[] a_Arguments)
    {
        for (int i = 0; i < a_Arguments.Length; i++)
        {
            string Next() =>
                ++i < a_Arguments.Length ? a_Arguments[i] : throw new ArgumentException($"{a_Arguments[^1]} needs a value");
            switch (a_Arguments[i])
            {
                case "--picture":
                    Picture = Next();
                    break;
                case "--era":
                    Era = Enum.Parse<Era>(Next());
                    break;
                case "--gpu":
                    AssumesGpu = true;
                    break;
                case "--verbose":
                    Verbose = true;
                    break;
                case "--seconds":
                    Seconds = float.Parse(Next());
                    break;
                case "--size":
                    string[] size = Next().Split('x');
                    Width = int.Parse(size[0]);
                    Height = int.Parse(size[1]);
                    break;
                default:
                    Names.Add(a_Arguments[i].TrimStart('-'));
                    break;
            }
        }
    }
}
