using System.Globalization;

namespace Pobbles.Desktop;

/// <summary>The command-line options.</summary>
sealed class Options
{
    const string USAGE = "--data FOLDER, --servers FILE, --scene NAME, --size 1280x720, --seconds 10, --picture FILE, --gpu";

    /// <summary>The folder for player data; null for the default.</summary>
    public string? Data { get; }

    /// <summary>A file that names remote servers; null to use the local ones.</summary>
    public string? Servers { get; }
    public string Scene { get; } = "scPreMainMenu";
    public int Width { get; } = 1280;
    public int Height { get; } = 720;

    /// <summary>If set, the program exits after this many seconds.</summary>
    public float? Seconds { get; }

    /// <summary>If set, a screenshot is saved to this file on exit.</summary>
    public string? Picture { get; }

    /// <summary>Draws as with a GPU, even if the renderer is software.</summary>
    public bool AssumesGpu { get; }

    public Options(string[] a_Arguments)
    {
        for (int i = 0; i < a_Arguments.Length; i++)
        {
            string option = a_Arguments[i];
            string Next() =>
                ++i < a_Arguments.Length
                    ? a_Arguments[i]
                    : throw new OptionException($"{option} needs a value. There are {USAGE}.");
            float Number() =>
                float.TryParse(Next(), NumberStyles.Float, CultureInfo.InvariantCulture, out float number) && number > 0
                    ? number
                    : throw new OptionException($"{option} needs a number above 0, not '{a_Arguments[i]}'.");
            switch (option)
            {
                case "--data":
                    Data = Next();
                    break;
                case "--servers":
                    Servers = Next();
                    break;
                case "--scene":
                    Scene = Next();
                    break;
                case "--seconds":
                    Seconds = Number();
                    break;
                case "--picture":
                    Picture = Path.GetFullPath(Next());
                    break;
                case "--gpu":
                    AssumesGpu = true;
                    break;
                case "--size":
                    (Width, Height) = ParseSize(Next());
                    break;
                default:
                    throw new OptionException($"There is no setting '{option}'. There are {USAGE}.");
            }
        }
    }

    static (int Width, int Height) ParseSize(string a_Text)
    {
        string[] parts = a_Text.Split('x');
        if (parts.Length == 2 && int.TryParse(parts[0], out int width) && int.TryParse(parts[1], out int height))
        {
            if (width is >= 320 and <= 8192 && height is >= 200 and <= 8192)
                return (width, height);
        }
        throw new OptionException($"--size needs a width and a height such as 1280x720, not '{a_Text}'.");
    }
}

/// <summary>An invalid command-line option. The message is shown to the user.</summary>
sealed class OptionException(string a_Message) : Exception(a_Message);
