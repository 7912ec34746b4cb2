namespace Pobbles.Engine;

/// <summary>
/// A named entry of a text asset: an unindented line that starts with the name, and the indented lines below it.
/// </summary>
/// <remarks>Empty lines are ignored. "# " starts a comment that runs to the end of the line.</remarks>
public sealed record TextEntry(string Name, Words Head, IReadOnlyList<Words> Lines)
{
    /// <summary>
    /// Passes each entry of each .txt file in an asset folder to the callback. An error skips only its own entry.
    /// </summary>
    public static void ReadFolder(string a_Assets, string a_Folder, Action<TextEntry> a_Take)
    {
        string folder = Path.Combine(a_Assets, a_Folder);
        if (!Directory.Exists(folder))
            return;
        foreach (string file in Directory.EnumerateFiles(folder, "*.txt", SearchOption.AllDirectories).Order())
        {
            Try(() =>
            {
                foreach (TextEntry entry in Read(Path.GetRelativePath(a_Assets, file), File.ReadAllText(file)))
                    Try(() => a_Take(entry));
            });
        }
    }

    /// <summary>Logs a fault in the assets instead of throwing it, unless <see cref="Templates.Strict"/> is set.</summary>
    internal static void Try(Action a_Read)
    {
        try
        {
            a_Read();
        }
        catch (Exception e) when (!Templates.Strict && e is AssetException or IOException or UnauthorizedAccessException)
        {
            Log.Error(e);
        }
    }

    public static List<TextEntry> Read(string a_File, string a_Text)
    {
        List<TextEntry> entries = [];
        List<Words>? lines = null;
        int number = 0;
        foreach (string raw in a_Text.Split('\n'))
        {
            number++;
            int comment = raw.StartsWith('#') ? 0 : raw.IndexOf(" # ", StringComparison.Ordinal);
            string line = (comment < 0 ? raw : raw[..comment]).TrimEnd();
            if (line.Length == 0)
                continue;
            Words words = new(a_File, number, line);
            if (char.IsWhiteSpace(line[0]))
            {
                if (lines == null)
                    throw words.Error("expected an unindented name before the first indented line");
                lines.Add(words);
                continue;
            }
            entries.Add(new(words.Next("a name"), words, lines = []));
        }
        return entries;
    }
}
