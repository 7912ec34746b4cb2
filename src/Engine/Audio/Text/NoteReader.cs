/*
 * Parses note text into bars of slots, and chord text into chords with start beats. Read splits a
 * line into bars and ReadPlaces splits a bar at the spaces outside brackets. ReadPlace then picks
 * the kind of slot, calling back for groups and choices, and leaves single notes to ReadNote and
 * ReadTone. The reader remembers the last absolute pitch of the line, so text must be read from
 * left to right. Bad text throws a FormatException.
 */
namespace Pobbles.Engine;

internal enum ToneKind
{
    Pitch,
    /// <summary>
    /// The value counts from 1. In a chord of three tones, 5 is the second tone an octave up.
    /// </summary>
    ChordTone,
    DrumTone,
}

/// <summary>One pitch of a note: an absolute pitch, the nth tone of the current chord, or a drum's own pitch.</summary>
internal readonly record struct Tone(ToneKind Kind, int Value);

/// <summary>One slot of a bar. A bar's time is divided evenly among its slots, so scores need no note lengths.</summary>
internal abstract record NotePlace
{
    public sealed record Rest : NotePlace;

    /// <summary>
    /// Lengthens the last note or chord to the end of this slot. After a rest it has nothing to
    /// lengthen.
    /// </summary>
    public sealed record Hold : NotePlace;

    public sealed record Group(NotePlace[] Places) : NotePlace;

    public sealed record Choice(NotePlace[] Places) : NotePlace;

    /// <summary>A note that slides through its tones. With no tones, it plays the whole chord.</summary>
    public sealed record Note(Tone[] Slide, string Vowels, bool Accent, bool Maybe) : NotePlace
    {
        public bool NeedsChord => Slide.Length == 0 || Slide.Any(t => t.Kind == ToneKind.ChordTone);
    }

    /// <summary>All notes that this slot can play.</summary>
    public IEnumerable<Note> Notes =>
        this switch
        {
            Note note => [note],
            Group group => group.Places.SelectMany(p => p.Notes),
            Choice choice => choice.Places.SelectMany(p => p.Notes),
            _ => [],
        };
}

/// <summary>Parses the notes of one line: "e5 - g . (d e) | a4>c5:ua! x? |".</summary>
internal sealed class NoteReader
{
    const string VOWELS = "aeioum";

    /// <summary>
    /// The last absolute pitch, from which a name without an octave is resolved. Null at the start
    /// of a line, so the first pitch needs its octave.
    /// </summary>
    int? m_Before;

    public static NotePlace[][] Read(string a_Notes)
    {
        NoteReader reader = new();
        List<NotePlace[]> bars = [];
        foreach (string text in BarsOf(a_Notes))
        {
            // A repeated bar is the same array as the one before, so bars must not be changed in
            // place.
            if (text != "%")
                bars.Add(reader.ReadPlaces(text));
            else if (bars.Count > 0)
                bars.Add(bars[^1]);
            else
                throw new FormatException("'%' repeats the bar before, but there is none");
        }
        return [.. bars];
    }

    /// <summary>Parses a section's chords into their start beats and tones.</summary>
    public static (float Beat, int[] Tones)[] ReadChords(string a_Chords, float a_Beats, out int a_Bars)
    {
        string[] bars = BarsOf(a_Chords);
        List<(float, int[])> chords = [];
        for (int bar = 0; bar < bars.Length; bar++)
        {
            if (bars[bar] == "%" && bar > 0)
                bars[bar] = bars[bar - 1];
            string[] names = bars[bar].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            for (int i = 0; i < names.Length; i++)
            {
                // '-' adds no entry, so the chord before sounds on. With 4 beats, "Am - F G" as
                // the second bar starts chords at beats 4, 6 and 7.
                if (names[i] != "-")
                    chords.Add((bar * a_Beats + a_Beats * i / names.Length, Pitch.ReadChord(names[i])));
            }
        }
        a_Bars = bars.Length;
        return [.. chords];
    }

    /// <summary>
    /// Dropping the closing '|' avoids an empty last bar. Callers remove the leading one.
    /// </summary>
    static string[] BarsOf(string a_Notes) => [.. a_Notes.Trim().TrimEnd('|').Split('|').Select(b => b.Trim())];

    NotePlace[] ReadPlaces(string a_Bar)
    {
        List<NotePlace> places = [];
        int depth = 0,
            from = 0;
        for (int i = 0; i <= a_Bar.Length; i++)
        {
            // The extra space past the end completes the last slot.
            char letter = i < a_Bar.Length ? a_Bar[i] : ' ';
            if (letter == '(')
                depth++;
            else if (letter == ')')
                depth--;
            if (letter != ' ' || depth > 0)
                continue;
            if (i > from)
                places.Add(ReadPlace(a_Bar[from..i]));
            from = i + 1;
        }
        if (depth != 0)
            throw new FormatException($"'{a_Bar}' opens and closes a different number of brackets");
        return places.Count > 0 ? [.. places] : throw new FormatException("a bar is empty; expected notes or '.' for a rest");
    }

    NotePlace ReadPlace(string a_Text)
    {
        if (a_Text == ".")
            return new NotePlace.Rest();
        if (a_Text == "-")
            return new NotePlace.Hold();
        if (a_Text.StartsWith('(') && a_Text.EndsWith(')'))
            return new NotePlace.Group(ReadPlaces(a_Text[1..^1]));
        // Alternatives are read in turn, so a following name without an octave is relative to the
        // last one written, not the one drawn.
        if (a_Text.Contains('/'))
            return new NotePlace.Choice([.. a_Text.Split('/').Select(ReadPlace)]);
        return ReadNote(a_Text);
    }

    NotePlace.Note ReadNote(string a_Text)
    {
        // Suffixes come off from the end inwards, so they must be written in the order vowels,
        // '!', '?', as in "c5:ua!?".
        string note = a_Text;
        bool maybe = note.EndsWith('?');
        if (maybe)
            note = note[..^1];
        bool accent = note.EndsWith('!');
        if (accent)
            note = note[..^1];
        int colon = note.IndexOf(':');
        string vowels = colon < 0 ? "" : note[(colon + 1)..];
        if (colon >= 0)
            note = note[..colon];
        if (colon >= 0 && (vowels == "" || !vowels.All(VOWELS.Contains)))
            throw new FormatException($"'{a_Text}' sings '{vowels}'; expected vowels of {VOWELS}");
        return new(note == "*" ? [] : [.. note.Split('>').Select(n => ReadTone(n, a_Text))], vowels, accent, maybe);
    }

    Tone ReadTone(string a_Name, string a_Note)
    {
        if (a_Name == "x")
            return new(ToneKind.DrumTone, 0);
        if (a_Name is [>= '1' and <= '9'])
            return new(ToneKind.ChordTone, a_Name[0] - '0');
        // After c5 (72), "g" gives g4 (67), 5 semitones down, rather than g5, 7 up.
        m_Before =
            Pitch.Read(a_Name, m_Before)
            ?? throw new FormatException(
                $"'{a_Note}' is not a note; expected one like c5, f#4 or bb3 (the first of a line with its octave), 1 to 9, x, *, - or ."
            );
        return new(ToneKind.Pitch, m_Before.Value);
    }
}
