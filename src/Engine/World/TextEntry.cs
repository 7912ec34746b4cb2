namespace Pobbles.Engine;

/// <summary>A named piece of a text asset: a name at the margin begins it, the indented lines below belong to it.</summary>
/// <remarks>An empty line means nothing. "# " begins a remark that runs to the end of the line.</remarks>
public sealed record TextEntry(string Name, Words Head, IReadOnlyList<Words> Lines)
{
    public static List<TextEntry> Read(string a_File, string a_Text)
    {
        var entries = new List<TextEntry>();
        List<Words>? lines = null;
        int number = 0;
        foreach (string raw in a_Text.Split('\n'))
        {
            number++;
            int remark = raw.StartsWith('#') ? 0 : raw.IndexOf(" # ", StringComparison.Ordinal);
            string line = (remark < 0 ? raw : raw[..remark]).TrimEnd();
            if (line.Length == 0) continue;
            var words = new Words(a_File, number, line);
            if (char.IsWhiteSpace(line[0]))
            {
                if (lines == null) throw words.Wrong("expected a name at the margin first");
                lines.Add(words);
                continue;
            }
            entries.Add(new(words.Next("a name"), words, lines = []));
        }
        return entries;
    }
}
