namespace Pobbles.Engine;

/// <summary>
/// A sound effect or piece of music with an id. An effect may have several takes; each playback picks one at random.
/// </summary>
public sealed class AudioClip
{
    static readonly Lazy<Dictionary<string, AudioClip>> s_All = new(Load);

    readonly AudioTake[] m_Takes;
    readonly MusicScore? m_Music;
    int m_MusicTakes;

    AudioClip(string a_Id, float a_Seconds, AudioTake[] a_Takes, MusicScore? a_Music)
    {
        Id = a_Id;
        Seconds = a_Seconds;
        m_Takes = a_Takes;
        m_Music = a_Music;
    }

    /// <summary>Creates a clip from mono samples at <see cref="AudioMixer.RATE"/>.</summary>
    public AudioClip(string a_Id, short[] a_Samples)
        : this(a_Id, a_Samples.Length / (float)AudioMixer.RATE, [new RecordedTake(a_Samples)], null) { }

    public string Id { get; }

    /// <summary>The length given by the score, excluding decay and reverb tails.</summary>
    public float Seconds { get; }
    public bool IsMusic => m_Music != null;

    /// <summary>All effects and music shipped with the game.</summary>
    public static IReadOnlyCollection<AudioClip> All => Clips.Values;

    static Dictionary<string, AudioClip> Clips => s_All.Value;

    /// <summary>Returns the clip with this id, or null.</summary>
    public static AudioClip? Find(string a_Id) => Clips.GetValueOrDefault(a_Id);

    /// <summary>
    /// Returns the clip with this id or, if there is none, its variants: "Flimbo_Idle" finds "Flimbo_Idle.Zippy" and so on.
    /// </summary>
    public static List<AudioClip> FindAll(string a_Id)
    {
        if (Find(a_Id) is AudioClip clip)
            return [clip];
        string prefix = a_Id + ".";
        return [.. Clips.Values.Where(a_Clip => a_Clip.Id.StartsWith(prefix, StringComparison.Ordinal))];
    }

    public override string ToString() => Id;

    static Dictionary<string, AudioClip> Load()
    {
        ScoreBook book = ScoreBook.ReadShipped();
        foreach (string error in book.Errors)
            Log.Error(error);
        IEnumerable<AudioClip> effects = book
            .Effects.GroupBy(e => e.Id)
            .Select(g => new AudioClip(g.Key, g.Max(e => e.Seconds), [.. g.Select(e => new EffectTake(e))], null));
        return effects.Concat(book.Pieces.Select(p => new AudioClip(p.Id, p.Seconds, [], p))).ToDictionary(c => c.Id);
    }

    /// <summary>Synthesises the samples of all takes (for music, only the first). Slow and blocking.</summary>
    public short[][] Render() => m_Music == null ? [.. m_Takes.Select(t => t.Render())] : [MusicRenderer.Render(m_Music, 0)];

    /// <summary>Picks the take for one playback: a random one for effects, a new one for music.</summary>
    internal AudioTake PickTake() => m_Music is MusicScore music ? new MusicTake(music, m_MusicTakes++) : Chance.Of(m_Takes);

    /// <summary>Synthesises all effects in the background, so that they play without delay.</summary>
    internal static void PrepareEffects()
    {
        AudioTake[] takes = [.. Clips.Values.SelectMany(c => c.m_Takes)];
        MainThread.RunInBackground(() =>
        {
            foreach (AudioTake take in takes)
                take.Render();
            return Task.CompletedTask;
        });
    }
}
