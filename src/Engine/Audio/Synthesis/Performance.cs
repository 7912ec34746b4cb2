namespace Pobbles.Engine;

/// <summary>Converts the bars of one score line to notes: resolves random choices, chord tones and held notes.</summary>
internal sealed class Performance(Instrument a_Instrument, Random a_Random, (float Beat, int[] Tones)[] a_Chords)
{
    public readonly List<Note> Notes = [];
    int m_Held;

    /// <summary>Appends the notes of one bar. Times are in beats for music and in seconds for effects.</summary>
    public void Play(NotePlace[] a_Bar, float a_Start, float a_Length)
    {
        float unit = a_Length / a_Bar.Length;
        for (int i = 0; i < a_Bar.Length; i++)
            Play(a_Bar[i], a_Start + unit * i, unit);
    }

    void Play(NotePlace a_Place, float a_Start, float a_Length)
    {
        switch (a_Place)
        {
            case NotePlace.Rest:
                m_Held = 0;
                break;
            case NotePlace.Hold:
                for (int k = 1; k <= m_Held; k++)
                    Notes[^k] = Notes[^k] with { Length = a_Start + a_Length - Notes[^k].Start };
                break;
            case NotePlace.Group group:
                Play(group.Places, a_Start, a_Length);
                break;
            case NotePlace.Choice choice:
                Play(choice.Places[a_Random.Next(choice.Places.Length)], a_Start, a_Length);
                break;
            case NotePlace.Note note:
                Play(note, a_Start, a_Length);
                break;
        }
    }

    void Play(NotePlace.Note a_Note, float a_Start, float a_Length)
    {
        m_Held = 0;
        if (a_Note.Maybe && a_Random.Next(2) == 0)
            return;
        int[] chord = a_Chords.LastOrDefault(c => c.Beat <= a_Start + 1e-3f).Tones ?? [];
        float[][] slides;
        if (a_Note.Slide.Length > 0)
        {
            float[] pitches = [.. a_Note.Slide.Select(t => (float)PitchOf(t, chord))];
            slides = [pitches];
        }
        else
        {
            // The whole chord: one note per tone, from the lowest up.
            slides = [.. chord.Select((_, i) => ChordTone(chord, i)).Order().Select(p => (float[])[p])];
        }
        foreach (float[] slide in slides)
        {
            Notes.Add(
                new(
                    a_Start,
                    a_Length,
                    slide,
                    a_Note.Vowels,
                    0,
                    a_Note.Accent,
                    a_Note.Slide is [{ Kind: ToneKind.DrumTone }] ? a_Random.Next(4) : 0
                )
            );
        }
        m_Held = slides.Length;
    }

    int PitchOf(Tone a_Tone, int[] a_Chord) =>
        a_Tone.Kind switch
        {
            ToneKind.DrumTone => a_Instrument.At,
            ToneKind.ChordTone => ChordTone(a_Chord, a_Tone.Value - 1),
            _ => a_Tone.Value,
        };

    /// <summary>
    /// The pitch of a chord tone in the octave above the voice's lowest note. Indices past the last tone go up an octave.
    /// </summary>
    int ChordTone(int[] a_Chord, int a_Index) =>
        a_Instrument.From
        + (a_Chord[a_Index % a_Chord.Length] - a_Instrument.From % 12 + 12) % 12
        + 12 * (a_Index / a_Chord.Length);
}
