using System.Globalization;

namespace Pobbles.Desktop;

/// <summary>What the command line asks for.</summary>
sealed class Options
{
    const string KNOWN = "--data FOLDER, --servers FILE, --scene NAME, --size 1280x720, --seconds 10, --picture FILE";

    /// <summary>Where the players' data lie.</summary>
    public string? Data { get; }

    /// <summary>A file that says which servers to play with, instead of those of this computer.</summary>
    public string? Servers { get; }
    public string Scene { get; } = "scPreMainMenu";
    public int Width { get; } = 1280;
    public int Height { get; } = 720;

    /// <summary>The program ends by itself after so many seconds.</summary>
    public float? Seconds { get; }

    /// <summary>What the window shows at the end is kept there.</summary>
    public string? Picture { get; }

    public Options(string[] a_Words)
    {
        for (int i = 0; i < a_Words.Length; i++)
        {
            string word = a_Words[i];
            string Next() =>
                ++i < a_Words.Length ? a_Words[i] : throw new OptionException($"{word} needs a value. There are {KNOWN}.");
            float Number() =>
                float.TryParse(Next(), NumberStyles.Float, CultureInfo.InvariantCulture, out float number) && number > 0
                    ? number
                    : throw new OptionException($"{word} needs a number above 0, not '{a_Words[i]}'.");
            switch (word)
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
                case "--size":
                    (Width, Height) =
                        Next().Split('x') is [var wide, var high]
                        && int.TryParse(wide, out int width)
                        && int.TryParse(high, out int height)
                        && width is >= 320 and <= 8192
                        && height is >= 200 and <= 8192
                            ? (width, height)
                            : throw new OptionException(
                                $"--size needs a width and a height such as 1280x720, not '{a_Words[i]}'."
                            );
                    break;
                default:
                    throw new OptionException($"There is no setting '{word}'. There are {KNOWN}.");
            }
        }
    }
}

/// <summary>A setting that cannot be: the message is for whoever started the program.</summary>
sealed class OptionException(string a_Message) : Exception(a_Message);
