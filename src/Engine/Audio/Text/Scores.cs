namespace Pobbles.Engine;

/// <summary>A parsed sound effect: its voices, their notes and its mixing settings.</summary>
internal sealed record EffectScore(string Id, float Seconds, float Pitch, ScoreWords Words, EffectPart[] Parts)
{
    public bool Loop => Words.Has("loop");
    public float Loudness => Words.Get("loud", -20) + Words.Get("level", 0);
    public float SpaceSeconds => Words.Get("space", .25f);
    public float SpaceSize => Words.Get("space", .35f, 1);

    /// <summary>The maximum random change of playback speed, as a fraction.</summary>
    public float Vary => Words.Get("vary", 0);

    /// <summary>The music's gain while this effect plays; 1 means no ducking.</summary>
    public float Duck => Words.Get("duck", 1);
}

internal sealed record EffectPart(Instrument Instrument, NotePlace[][] Bars);

/// <summary>A parsed piece of music: its sections in playing order and its settings.</summary>
internal sealed record MusicScore(string Id, MusicSection[] Form, ScoreWords Words)
{
    public float Seconds => Form.Sum(s => s.Seconds);
    public float Loudness => Words.Get("loud", -25);
    public float SpaceSeconds => Words.Get("space", 1.2f);
    public float SpaceSize => Words.Get("space", 1, 1);

    /// <summary>The sections in the order of one take. With "rotate", each take begins one section later.</summary>
    public MusicSection[] SectionsOf(int a_Take)
    {
        int first = Words.Has("rotate") ? a_Take % Form.Length : 0;
        return [.. Form[first..], .. Form[..first]];
    }
}

internal sealed record MusicSection(int Bars, ScoreWords Words, (float Beat, int[] Tones)[] Chords, MusicPart[] Parts)
{
    public float Beats => Words.Get("beats", 4);
    public float SecondsPerBeat => 60 / Words.Get("tempo", 100);
    public float Seconds => Bars * Beats * SecondsPerBeat;

    /// <summary>The position of the off-beat within a beat: 0.5 is straight, 2/3 is triplet swing.</summary>
    public float Swing => Words.Get("swing", 50) / 100;

    /// <summary>The maximum random timing offset of a note, in seconds.</summary>
    public float Loose => Words.Get("loose", 6) / 1000;
}

/// <summary>One voice in one section. Parts of a piece with the same voice and parameters share an instrument.</summary>
internal sealed record MusicPart(Instrument Instrument, NotePlace[][] Bars);
