namespace Pobbles.Engine;

/// <summary>A sound or a piece of music, known by its id. It may have several takes, of which each playing picks one by chance.</summary>
public sealed class AudioClip
{
    static readonly Lazy<Dictionary<string, AudioClip>> s_All = new(Load);

    readonly AudioTake[] m_Takes;
    readonly MusicScore? m_Music;
    int m_MusicTakes;

    AudioClip(string a_Id, float a_Seconds, AudioTake[] a_Takes, MusicScore? a_Music) =>
        (Id, Seconds, m_Takes, m_Music) = (a_Id, a_Seconds, a_Takes, a_Music);

    /// <summary>A recording: one channel at the mixer's rate.</summary>
    public AudioClip(string a_Id, short[] a_Samples)
        : this(a_Id, a_Samples.Length / (float)AudioMixer.RATE, [new RecordedTake(a_Samples)], null) { }

    public string Id { get; }

    /// <summary>How long it lasts as written; what rings on after it does not count.</summary>
    public float Seconds { get; }
    public bool IsMusic => m_Music != null;

    /// <summary>All sounds and pieces of the game.</summary>
    public static IReadOnlyCollection<AudioClip> All => Clips.Values;

    static Dictionary<string, AudioClip> Clips => s_All.Value;

    /// <summary>The sound or piece with this id, or none.</summary>
    public static AudioClip? Find(string a_Id) => Clips.GetValueOrDefault(a_Id);

    /// <summary>The sound with this id, or all whose ids go on after it: "Flimbo_Idle" finds "Flimbo_Idle.Zippy" and its brothers.</summary>
    public static List<AudioClip> FindAll(string a_Id) =>
        Find(a_Id) is AudioClip clip ? [clip] : [.. Clips.Values.Where(c => c.Id.StartsWith(a_Id + "."))];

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

    /// <summary>The samples of all its takes, of music only the first: worked out now, which takes a while.</summary>
    public short[][] Render() => m_Music == null ? [.. m_Takes.Select(t => t.Render())] : [MusicRenderer.Render(m_Music, 0)];

    /// <summary>What playing it once needs: how it is mixed, and how its samples are come by.</summary>
    internal AudioTake PickTake() => m_Music is MusicScore music ? new MusicTake(music, m_MusicTakes++) : Chance.Of(m_Takes);

    /// <summary>Works out all effects ahead of time, on another thread.</summary>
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
