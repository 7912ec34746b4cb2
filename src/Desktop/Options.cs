using System.Globalization;

namespace Pobbles.Desktop;

/// <summary>The command-line options.</summary>
sealed class Options
{
    const string USAGE = "--data FOLDER, --servers FILE, --seconds 10, --picture FILE, --gpu";

    /// <summary>The folder for player data; null for the default.</summary>
    public string? Data { get; }

    /// <summary>A file that names remote servers; null to use the local ones.</summary>
    public string? Servers { get; }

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
                case "--seconds":
                    Seconds = Number();
                    break;
                case "--picture":
                    Picture = Path.GetFullPath(Next());
                    break;
                case "--gpu":
                    AssumesGpu = true;
                    break;
                default:
                    throw new OptionException($"There is no setting '{option}'. There are {USAGE}.");
            }
        }
    }
}

/// <summary>An invalid command-line option. The message is shown to the user.</summary>
sealed class OptionException(string a_Message) : Exception(a_Message);
