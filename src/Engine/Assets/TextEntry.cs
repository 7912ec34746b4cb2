namespace Pobbles.Engine;

/// <summary>A named piece of a text asset: a name at the margin begins it, the indented lines below belong to it.</summary>
/// <remarks>An empty line means nothing. "# " begins a comment that runs to the end of the line.</remarks>
public sealed record TextEntry(string Name, Words Head, IReadOnlyList<Words> Lines)
{
    /// <summary>Hands over all entries of the files in a folder of the assets. A fault ends the reading of its own entry only.</summary>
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

    static void Try(Action a_Read)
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
                    throw words.Error("expected a name at the margin first");
                lines.Add(words);
                continue;
            }
            entries.Add(new(words.Next("a name"), words, lines = []));
        }
        return entries;
    }
}
