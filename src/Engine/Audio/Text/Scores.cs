namespace Pobbles.Engine;

/// <summary>One effect, as written: its voices with their notes, and how it is to be mixed.</summary>
internal sealed record EffectScore(string Id, float Seconds, float Pitch, ScoreWords Words, EffectPart[] Parts)
{
    public bool Loop => Words.Has("loop");
    public float Loudness => Words.Get("loud", -20) + Words.Get("level", 0);
    public float SpaceSeconds => Words.Get("space", .25f);
    public float SpaceSize => Words.Get("space", .35f, 1);

    /// <summary>Played at a speed that differs by up to this share each time.</summary>
    public float Vary => Words.Get("vary", 0);

    /// <summary>What is left of the music while it sounds.</summary>
    public float Duck => Words.Get("duck", 1);
}

internal sealed record EffectPart(Instrument Instrument, NotePlace[][] Bars);

/// <summary>A piece of music, as written: the order of its sections, and the voices with the sections in which they play.</summary>
internal sealed record MusicScore(string Id, MusicSection[] Form, ScoreWords Words)
{
    public float Seconds => Form.Sum(s => s.Seconds);
    public float Loudness => Words.Get("loud", -25);
    public float SpaceSeconds => Words.Get("space", 1.2f);
    public float SpaceSize => Words.Get("space", 1, 1);
}

internal sealed record MusicSection(int Bars, ScoreWords Words, (float Beat, int[] Tones)[] Chords, MusicPart[] Parts)
{
    public float Beats => Words.Get("beats", 4);
    public float SecondsPerBeat => 60 / Words.Get("tempo", 100);
    public float Seconds => Bars * Beats * SecondsPerBeat;

    /// <summary>Where the off-beat lies between two beats: half way is straight, two thirds a triplet.</summary>
    public float Swing => Words.Get("swing", 50) / 100;

    /// <summary>Seconds by which a note may come early or late, as people do.</summary>
    public float Loose => Words.Get("loose", 6) / 1000;
}

/// <summary>A voice in one section. Parts of one piece with the same words share their instrument.</summary>
internal sealed record MusicPart(Instrument Instrument, NotePlace[][] Bars);
