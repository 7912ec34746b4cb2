namespace Pobbles.Engine;

/// <summary>One variant of a clip: its samples and mixing settings.</summary>
internal abstract class AudioTake
{
    /// <summary>1 for mono, 2 for interleaved stereo.</summary>
    public abstract int Channels { get; }

    /// <summary>The cached samples, or null if they have to be synthesised first.</summary>
    public abstract short[]? Ready { get; }

    /// <summary>Returns the samples, synthesising them if necessary. Thread-safe.</summary>
    public abstract short[] Render();

    /// <summary>The maximum random change of playback speed, as a fraction.</summary>
    public virtual float Vary => 0;

    /// <summary>The music's gain while this take plays; 1 means no ducking.</summary>
    public virtual float Duck => 1;
}

/// <summary>A take of an effect. Effects are short and frequent, so their samples are synthesised once and cached.</summary>
internal sealed class EffectTake(EffectScore a_Score) : AudioTake
{
    const float LONG = .8f;

    readonly Lazy<short[]> m_Samples = new(() => EffectRenderer.Render(a_Score));

    public EffectScore Score => a_Score;
    public override int Channels => 1;
    public override short[]? Ready => m_Samples.IsValueCreated ? m_Samples.Value : null;

    public override short[] Render() => m_Samples.Value;

    public override float Vary => a_Score.Vary;
    public override float Duck => a_Score.Seconds > LONG ? a_Score.Duck : 1;
}

/// <summary>A take with ready-made samples, such as the audio track of a video.</summary>
internal sealed class RecordedTake(short[] a_Samples) : AudioTake
{
    public override int Channels => 1;
    public override short[]? Ready => a_Samples;

    public override short[] Render() => a_Samples;

    public override float Duck => 0;
}

/// <summary>A take of music. It is synthesised for each playback and not cached, so that it varies over hours of play.</summary>
internal sealed class MusicTake(MusicScore a_Score, int a_Number) : AudioTake
{
    public override int Channels => 2;
    public override short[]? Ready => null;

    public override short[] Render() => MusicRenderer.Render(a_Score, a_Number);
}
