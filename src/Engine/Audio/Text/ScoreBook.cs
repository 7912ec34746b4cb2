namespace Pobbles.Engine;

/// <summary>One line of a sound file, with its file name and line number.</summary>
internal readonly record struct ScoreLine(string File, int Number, string Text);

/// <summary>
/// The effects and music parsed from a set of text files. Invalid lines are skipped and listed in <see cref="Errors"/>.
/// </summary>
internal sealed partial class ScoreBook
{
    /// <summary>A voice's parameters and the name of the voice it inherits from (empty if none).</summary>
    readonly record struct Voice(string Base, ScoreWords Words);

    static readonly string[] FOLDERS = ["Sounds", "Music"];

    readonly Dictionary<string, Voice> m_Voices = [];

    public readonly List<EffectScore> Effects = [];
    public readonly List<MusicScore> Pieces = [];
    public readonly List<string> Errors = [];

    /// <summary>Parses all sound and music files of the game together, so that a voice can be used in any file.</summary>
    public static ScoreBook ReadShipped() =>
        new([
            .. FOLDERS
                .SelectMany(f =>
                    Directory
                        .EnumerateFiles(Path.Combine(Folders.BuiltIn, f), "*.txt", SearchOption.AllDirectories)
                        .Order(StringComparer.Ordinal)
                )
                .SelectMany(f =>
                    File.ReadLines(f).Select((l, i) => new ScoreLine(Path.GetRelativePath(Folders.BuiltIn, f), i + 1, l))
                ),
        ]);

    public ScoreBook(IReadOnlyList<ScoreLine> a_Lines)
    {
        ScoreLine[] lines = [.. a_Lines.Select(l => l with { Text = WithoutComment(l.Text) }).Where(l => l.Text != "")];
        ReadVoices([.. lines.Where(l => KindOf(l) == "voice")]);
        ScoreWords group = new();
        string file = "";
        List<ScoreLine> piece = [];
        foreach (ScoreLine line in lines.Where(l => KindOf(l) != "voice"))
        {
            if (line.File != file)
                group = new();
            file = line.File;
            switch (KindOf(line))
            {
                case "group":
                    Try(line, w => group = ReadGroup(w));
                    break;
                case "sound":
                    Try(line, w => ReadSound(w, group, NotesOf(line)));
                    break;
                case "music":
                    ReadMusic(piece);
                    piece = [line];
                    break;
                default:
                    if (piece.Count > 0 && piece[0].File == file)
                        piece.Add(line);
                    else
                        Report(line, $"'{KindOf(line)}' is not a kind of line; expected voice, group, sound or music");
                    break;
            }
        }
        ReadMusic(piece);
    }

    static string WithoutComment(string a_Line)
    {
        int comment = a_Line.StartsWith('#') ? 0 : a_Line.IndexOf(" # ", StringComparison.Ordinal);
        return (comment < 0 ? a_Line : a_Line[..comment]).Trim();
    }

    static string KindOf(ScoreLine a_Line) => a_Line.Text.Split(' ', 2)[0];

    void Report(ScoreLine a_Line, string a_Error) => Errors.Add($"{a_Line.File}({a_Line.Number}): {a_Error}");

    /// <summary>Passes the words between the line's first word and its notes to the parser, and records any error.</summary>
    void Try(ScoreLine a_Line, Action<Words> a_Read)
    {
        try
        {
            Words words = new(a_Line.File, a_Line.Number, a_Line.Text.Split('|', 2)[0]);
            words.Next("a line");
            a_Read(words);
        }
        catch (AssetException error)
        {
            Errors.Add(error.Message);
        }
        catch (FormatException error)
        {
            Report(a_Line, error.Message);
        }
    }

    static string NotesOf(ScoreLine a_Line) => a_Line.Text.IndexOf('|') is int bar and >= 0 ? a_Line.Text[bar..] : "";

    /// <summary>Reads each voice after the one it derives from, so the order of the files does not matter.</summary>
    void ReadVoices(List<ScoreLine> a_Lines)
    {
        while (a_Lines.Count > 0)
        {
            // If no line is ready, reading the first one reports its missing base.
            int next = Math.Max(0, a_Lines.FindIndex(IsBaseKnown));
            Try(a_Lines[next], ReadVoice);
            a_Lines.RemoveAt(next);
        }
    }

    bool IsBaseKnown(ScoreLine a_Line) =>
        a_Line.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [_, _, ":", string from, ..]
        || m_Voices.ContainsKey(from);

    void ReadVoice(Words a_Words)
    {
        string name = a_Words.Next("a name"),
            from = a_Words.Take(":") ? a_Words.Next("the voice to inherit from") : "";
        ScoreWords words = ScoreWords.ReadRest(a_Words, Vocabulary.VOICE);
        if (from != "")
            words = Find(from).Words.With(words);
        _ = new Instrument(words, 0);
        if (!m_Voices.TryAdd(name, new(from, words)))
            throw new FormatException($"there is another voice '{name}'");
    }

    Voice Find(string a_Name) =>
        m_Voices.TryGetValue(a_Name, out Voice voice)
            ? voice
            : throw new FormatException($"there is no voice '{a_Name}'; expected one of: {string.Join(", ", m_Voices.Keys)}");

    static ScoreWords ReadGroup(Words a_Words)
    {
        a_Words.Next("a name");
        return ScoreWords.ReadRest(a_Words, Vocabulary.SOUND);
    }

    /// <summary>
    /// Parses a sound. An id containing * yields one sound for each voice that inherits from the sound's first voice.
    /// </summary>
    void ReadSound(Words a_Words, ScoreWords a_Group, string a_Notes)
    {
        string id = a_Words.Next("an id");
        float seconds = a_Words.Number("the seconds that it lasts");
        if (seconds <= 0)
            throw a_Words.Error("a sound's length must be greater than 0");
        ScoreWords words = a_Group.With(ScoreWords.Read(a_Words, Vocabulary.SOUND));
        string[] parts = $"{a_Words.Rest} {a_Notes}".Split(" + ");
        string family = parts[0].Split(' ')[0].TrimEnd('+');
        string[] heirs = id.Contains('*') ? [.. m_Voices.Where(v => v.Value.Base == family).Select(v => v.Key)] : [family];
        if (heirs.Length == 0)
            throw new FormatException($"no voice inherits from '{family}', but the id '{id}' needs at least one");
        foreach (string heir in heirs)
        {
            ScoreWords own = id.Contains('*') ? Find(heir).Words : new();
            EffectPart[] played = [.. parts.Select(p => ReadPart(a_Words, p, family, heir))];
            Effects.Add(new(id.Replace("*", heir), seconds / own.Get("speed", 1), own.Get("pitch", 0), words, played));
        }
    }

    EffectPart ReadPart(Words a_Line, string a_Part, string a_Family, string a_Heir)
    {
        int bar = a_Part.IndexOf('|');
        if (bar < 0)
            throw new FormatException($"'{a_Part.Trim()}' has no notes; expected a voice, | and notes");
        Words words = new(a_Line.File, a_Line.Line, a_Part[..bar]);
        string voice = words.Next("a voice before |");
        Instrument instrument = MakeInstrument(voice.TrimEnd('+') == a_Family ? voice.Replace(a_Family, a_Heir) : voice, words);
        return new(instrument, ReadNotes(a_Part[bar..], instrument, false));
    }

    /// <summary>Creates an instrument from a voice and the line's overrides. The two "level" values are added.</summary>
    Instrument MakeInstrument(string a_Voice, Words a_Words)
    {
        ScoreWords own = Find(a_Voice).Words,
            line = ScoreWords.ReadRest(a_Words, Vocabulary.VOICE);
        return new(own.With(line), own.Get("level", 0) + line.Get("level", 0));
    }

    static NotePlace[][] ReadNotes(string a_Notes, Instrument a_Instrument, bool a_HasChords)
    {
        NotePlace[][] bars = NoteReader.Read(a_Notes.TrimStart('|'));
        foreach (NotePlace.Note note in bars.SelectMany(b => b).SelectMany(p => p.Notes))
        {
            if (note.Vowels != "" && !a_Instrument.Sings)
                throw new FormatException($"only a voice with 'mouth' can sing ':{note.Vowels}'");
            if (!a_HasChords && note.NeedsChord)
                throw new FormatException("digits and * are tones of a chord, but there are no chords here");
        }
        return bars;
    }
}
