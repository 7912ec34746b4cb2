namespace Pobbles.Engine;

/// <summary>One way in which a clip can sound.</summary>
internal abstract class AudioTake
{
    /// <summary>1, or 2 with left and right in turn.</summary>
    public abstract int Channels { get; }

    /// <summary>The samples, if they are ready.</summary>
    public abstract short[]? Ready { get; }

    /// <summary>The samples, worked out now if need be; any thread may ask.</summary>
    public abstract short[] Render();

    /// <summary>Played at a speed that differs by up to this share each time.</summary>
    public virtual float Vary => 0;

    /// <summary>What is left of the music while it sounds.</summary>
    public virtual float Duck => 1;
}

/// <summary>Effects are short and heard often: each is worked out once and kept.</summary>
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

/// <summary>Sound that came from elsewhere, such as that of a video.</summary>
internal sealed class RecordedTake(short[] a_Samples) : AudioTake
{
    public override int Channels => 1;
    public override short[]? Ready => a_Samples;

    public override short[] Render() => a_Samples;

    public override float Duck => 0;
}

/// <summary>Music is played anew each time, and kept only as long as it is heard: a child hears an era for hours.</summary>
internal sealed class MusicTake(MusicScore a_Score, int a_Number) : AudioTake
{
    public override int Channels => 2;
    public override short[]? Ready => null;

    public override short[] Render() => MusicRenderer.Render(a_Score, a_Number);
}
