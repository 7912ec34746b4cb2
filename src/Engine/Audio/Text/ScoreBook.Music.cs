/*
 * Parses a piece into a MusicScore. ReadMusic reads the header, makes one draft for each distinct
 * section letter and sorts the other lines so that ReadMusicLine finds what it depends on already
 * in the drafts. Errors in these lines are collected rather than ending the parse, so one run can
 * report several. The piece joins Pieces only if it added no errors.
 */
namespace Pobbles.Engine;

// Parses music: a header line with the order of the sections, then lines for voices, chords and section settings.
internal sealed partial class ScoreBook
{
    const string CHORDS = "chords";

    /// <summary>A section while it is being parsed.</summary>
    sealed class SectionDraft(ScoreWords a_Words)
    {
        public ScoreWords Words = a_Words;
        public (float Beat, int[] Tones)[] Chords = [];
        public readonly List<MusicPart> Parts = [];
        /// <summary>
        /// The longest chord or voice line sets the length. Shorter voices repeat when played,
        /// while the last chord sounds on.
        /// </summary>
        public int Bars;

        public MusicSection Finish() => new(Bars, Words, Chords, [.. Parts]);
    }

    /// <summary>Parses one piece from its header line and the lines that follow it.</summary>
    void ReadMusic(IReadOnlyList<ScoreLine> a_Lines)
    {
        if (a_Lines.Count == 0)
            return;
        // Errors is shared by the whole book, so only a rise above this count concerns this piece.
        int errors = Errors.Count;
        string id = "",
            form = "";
        ScoreWords words = new();
        Try(
            a_Lines[0],
            w =>
            {
                id = w.Next("an id");
                form = w.Next("the order of the sections, like ABAC");
                words = ScoreWords.ReadRest(w, Vocabulary.MUSIC);
                if (Pieces.Any(p => p.Id == id))
                    throw new FormatException($"there is another piece '{id}'");
            }
        );
        if (Errors.Count > errors)
            return;

        // The form ABAC makes three drafts, and both A's end up as the same finished section.
        Dictionary<char, SectionDraft> sections = form.Distinct().ToDictionary(c => c, _ => new SectionDraft(words));
        Dictionary<string, Instrument> instruments = [];
        // The sort is stable: lines of the same kind keep their order, so a later chord line
        // replaces an earlier one.
        foreach (ScoreLine line in a_Lines.Skip(1).OrderBy(ParseOrder))
        {
            // The first word lists the sections that the line applies to: "AB" fills both drafts.
            char letter = KindOf(line).FirstOrDefault(c => !sections.ContainsKey(c));
            if (letter != default)
            {
                Report(
                    line,
                    $"'{letter}' is not a section of {id}; expected letters of {form}, or a line that begins with voice, group, sound or music"
                );
                continue;
            }
            SectionDraft[] drafts = [.. KindOf(line).Select(c => sections[c])];
            Try(line, w => ReadMusicLine(w, NotesOf(line), drafts, instruments));
        }
        // With no match, the default pair has a null Value, which the pattern rejects.
        if (sections.FirstOrDefault(s => s.Value.Parts.Count == 0) is { Value: not null } silent)
            Report(a_Lines[0], $"nothing plays in section {silent.Key}");
        if (Errors.Count > errors)
            return;
        Dictionary<char, MusicSection> finished = sections.ToDictionary(s => s.Key, s => s.Value.Finish());
        Pieces.Add(new(id, [.. form.Select(c => finished[c])], words));
    }

    /// <summary>Section settings are parsed first, then chords, then voices, because each depends on those before it.</summary>
    static int ParseOrder(ScoreLine a_Line)
    {
        if (NotesOf(a_Line) == "")
            return 0;
        string[] words = a_Line.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return words[1] == CHORDS ? 1 : 2;
    }

    void ReadMusicLine(Words a_Words, string a_Notes, SectionDraft[] a_Sections, Dictionary<string, Instrument> a_Instruments)
    {
        if (a_Notes == "")
        {
            ScoreWords words = ScoreWords.ReadRest(a_Words, Vocabulary.SECTION);
            foreach (SectionDraft section in a_Sections)
                section.Words = section.Words.With(words);
        }
        else if (a_Words.Take(CHORDS))
        {
            ScoreWords.ReadRest(a_Words, Vocabulary.NONE);
            foreach (SectionDraft section in a_Sections)
            {
                // Parsed for each section separately, as their beats per bar can differ and chord
                // starts depend on them.
                section.Chords = NoteReader.ReadChords(a_Notes.TrimStart('|'), Beats(section), out int bars);
                section.Bars = Math.Max(section.Bars, bars);
            }
        }
        else
        {
            // The key must be built before MakeInstrument consumes the remaining words. Lines with
            // the same voice and overrides then share one instrument, whose notes the renderer
            // gathers in one list.
            string voice = a_Words.Next("a voice"),
                key = $"{voice} {a_Words.Rest}";
            Instrument made = MakeInstrument(voice, a_Words);
            if (!a_Instruments.TryGetValue(key, out Instrument? instrument))
                a_Instruments[key] = instrument = made;
            // Chord tones are accepted only if every section named by the line has chords.
            NotePlace[][] bars = ReadNotes(a_Notes, instrument, a_Sections.All(s => s.Chords.Length > 0));
            foreach (SectionDraft section in a_Sections)
            {
                CheckBars(bars, Beats(section));
                section.Parts.Add(new(instrument, bars));
                section.Bars = Math.Max(section.Bars, bars.Length);
            }
        }
    }

    static float Beats(SectionDraft a_Section) => a_Section.Words.Get("beats", 4);

    /// <summary>Catches the most common mistake in a score: a bar whose slots do not divide evenly into its beats.</summary>
    static void CheckBars(NotePlace[][] a_Bars, float a_Beats)
    {
        for (int i = 0; i < a_Bars.Length; i++)
        {
            int places = a_Bars[i].Length;
            // With 4 beats, 2 or 8 places fit, but 3 or 6 do not. A group counts as one place, and
            // ReadPlaces rejects empty bars, so the divisor is not 0.
            if (places % a_Beats != 0 && a_Beats % places != 0)
                throw new FormatException($"bar {i + 1} has {places} places, which do not fit {a_Beats} beats");
        }
    }
}
