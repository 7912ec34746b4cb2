using System.Collections.Immutable;
using System.Runtime.InteropServices;

namespace Pobbles.Engine;

/// <summary>A property of a model or part that a track animates.</summary>
public enum Channel
{
    /// <summary>Vertical scale. The whole model keeps its volume; a part keeps its width.</summary>
    Squash,

    /// <summary>Uniform scale.</summary>
    Grow,

    /// <summary>Upward offset.</summary>
    Hop,

    /// <summary>Offset to the model's left; mirrored for the twin of a pair.</summary>
    Out,

    /// <summary>Forward offset.</summary>
    Ahead,

    /// <summary>Roll in degrees; mirrored for the twin of a pair.</summary>
    Tilt,

    /// <summary>Forward pitch in degrees.</summary>
    Nod,

    /// <summary>Yaw in degrees; mirrored for the twin of a pair.</summary>
    Spin,
}

/// <summary>The keyframes (time, value) of one channel. An empty Part means the whole model.</summary>
public sealed record Track(string Part, Channel Channel, float[][] Keys)
{
    public static float Rest(Channel a_Channel) => a_Channel is Channel.Squash or Channel.Grow ? 1 : 0;

    public float At(float a_Time)
    {
        int next = 0;
        while (next < Keys.Length && Keys[next][0] <= a_Time)
            next++;
        if (next == 0)
            return Keys[0][1];
        if (next == Keys.Length)
            return Keys[^1][1];
        float[] from = Keys[next - 1],
            to = Keys[next];
        float t = (a_Time - from[0]) / (to[0] - from[0]);
        // Hops ease out going up and ease in coming down, like a thrown object. Other channels use smoothstep.
        float eased =
            Channel != Channel.Hop ? t * t * (3 - 2 * t)
            : to[1] > from[1] ? 1 - (1 - t) * (1 - t)
            : t * t;
        return from[1] + (to[1] - from[1]) * eased;
    }
}

/// <summary>An animation clip read from a text asset: tracks, face changes and timed events.</summary>
public sealed class Motion
{
    readonly List<Track> m_Tracks = [];
    readonly List<(float Time, string[] Parts)> m_Faces = [];
    readonly List<(float Time, string Name)> m_Events = [];

    public string Name { get; private init; } = "";

    /// <summary>All trigger names that play this motion.</summary>
    public IReadOnlyList<string> Names { get; private init; } = [];
    public float Length { get; private init; }
    public bool Loops { get; private set; }

    /// <summary>The motion that follows; null returns to the automatic motion.</summary>
    public string? Then { get; private set; }

    /// <summary>The parameter that selects this motion automatically while it is set (or unset, with WhileNot).</summary>
    public string? While { get; private set; }
    public bool WhileNot { get; private set; }

    /// <summary>The boolean parameter that starting this motion sets or clears.</summary>
    public (string Name, bool Value)? Sets { get; private set; }

    /// <summary>The number parameter that scales this motion's speed.</summary>
    public string? Pace { get; private set; }
    public ReadOnlySpan<Track> Tracks => CollectionsMarshal.AsSpan(m_Tracks);
    public ReadOnlySpan<(float Time, string Name)> Events => CollectionsMarshal.AsSpan(m_Events);

    /// <summary>The names of the eye and mouth parts to show at a time.</summary>
    public string[] Faces(float a_Time)
    {
        for (int i = m_Faces.Count - 1; i >= 0; i--)
        {
            if (m_Faces[i].Time <= a_Time)
                return m_Faces[i].Parts;
        }

        return [];
    }

    internal static Motion Read(Words a_Line)
    {
        List<string> names = [];
        do names.Add(a_Line.Next("a name"));
        while (a_Line.Take(","));
        Motion motion = new()
        {
            Name = names[0],
            Names = names,
            Length = a_Line.Number("the length in seconds"),
        };
        if (motion.Length <= 0)
            throw a_Line.Error("expected a length above 0");
        while (!a_Line.End)
        {
            string word = a_Line.Next("a word");
            if (word == "loop")
            {
                motion.Loops = true;
            }
            else if (word == "then")
            {
                motion.Then = a_Line.Next("a motion");
            }
            else if (word == "pace")
            {
                motion.Pace = a_Line.Next("a number's name");
            }
            else if (word is "sets" or "clears")
            {
                motion.Sets = (a_Line.Next("a truth value's name"), word == "sets");
            }
            else if (word == "while")
            {
                motion.WhileNot = a_Line.Take("not");
                motion.While = a_Line.Next("a number's or truth value's name");
            }
            else
            {
                throw a_Line.Error($"expected loop, then, while, sets, clears or pace, found '{word}'");
            }
        }
        return motion;
    }

    internal void Add(Words a_Line)
    {
        string word = a_Line.Next("what moves");
        if (word == "face")
        {
            do
            {
                float time = a_Line.NumberAhead ? a_Line.Number("a moment") : 0;
                List<string> parts = [];
                while (!a_Line.End && a_Line.Ahead != ",")
                    parts.Add(a_Line.Next("a face"));
                m_Faces.Add((time, [.. parts]));
            } while (a_Line.Take(","));
            return;
        }
        if (word == "event")
        {
            float time = a_Line.Number("a moment");
            m_Events.Add((time, a_Line.Next("the event's name")));
            return;
        }
        string part = "";
        if (!Enum.TryParse(word, true, out Channel channel))
        {
            part = word;
            string name = a_Line.Next("how it moves");
            if (!Enum.TryParse(name, true, out channel))
                throw a_Line.Error($"expected {string.Join(", ", Enum.GetNames<Channel>()).ToLowerInvariant()}, found '{name}'");
        }
        List<float[]> keys = a_Line.Points(2, "points of moment and value");
        for (int i = 1; i < keys.Count; i++)
        {
            if (keys[i][0] < keys[i - 1][0])
                throw a_Line.Error("expected the moments in order");
        }

        if (!a_Line.End)
            throw a_Line.Error($"expected a comma or the end, found '{a_Line.Ahead}'");
        m_Tracks.Add(new(part, channel, [.. keys]));
    }
}

/// <summary>The motions of one kind of model.</summary>
public sealed class Motions
{
    static readonly Lazy<Dictionary<string, Motions>> s_All = new(() => Load(Folders.BuiltIn));

    /// <summary>The motions of the first kind in the list that has any, or null.</summary>
    public static Motions? For(IEnumerable<string> a_Kinds) =>
        a_Kinds.Select(s_All.Value.GetValueOrDefault).FirstOrDefault(m => m != null);

    /// <summary>Its own motions, then the inherited ones.</summary>
    public ImmutableArray<Motion> All { get; private init; }

    /// <summary>The motion that a trigger plays: <c>CheerTrigger</c> plays Cheer.</summary>
    public Motion? Find(string a_Name)
    {
        if (a_Name.EndsWith("Trigger", StringComparison.Ordinal))
            a_Name = a_Name[..^"Trigger".Length];
        return All.FirstOrDefault(c => c.Names.Contains(a_Name, StringComparer.OrdinalIgnoreCase));
    }

    /// <summary>Entries with the same name are merged, so any file can add motions to a model. The order of files does not matter.</summary>
    public static Dictionary<string, Motions> Load(string a_Assets)
    {
        List<TextEntry> entries = [];
        TextEntry.ReadFolder(a_Assets, "Animations", entries.Add);
        ILookup<string, TextEntry> byName = entries.ToLookup(a_Entry => a_Entry.Name);
        Dictionary<string, Motions> all = [];
        HashSet<string> started = [];
        foreach (TextEntry entry in entries)
            TextEntry.Try(() => Resolve(entry.Name));
        return all;

        // Null for an unknown name, and for one that builds on itself.
        Motions? Resolve(string a_Name)
        {
            if (byName.Contains(a_Name) && started.Add(a_Name))
                all[a_Name] = Read([.. byName[a_Name]], Resolve);
            return all.GetValueOrDefault(a_Name);
        }
    }

    static Motions Read(TextEntry[] a_Entries, Func<string, Motions?> a_Resolve)
    {
        Motions? basis = null;
        List<Motion> own = [];
        foreach (TextEntry entry in a_Entries)
        {
            if (entry.Head.Take(":"))
            {
                string name = entry.Head.Next("the motions that these build on");
                basis = a_Resolve(name) ?? throw entry.Head.Error($"there are no motions '{name}' to build on");
            }
            ReadMotions(entry, own);
        }
        Motions motions = new() { All = [.. own, .. basis?.All ?? []] };
        foreach (Motion motion in motions.All)
        {
            if (motion.Then != null && motions.Find(motion.Then) == null)
                throw a_Entries[0].Head.Error($"{motion.Name} is followed by '{motion.Then}', which is not a motion");
        }

        return motions;
    }

    static void ReadMotions(TextEntry a_Entry, List<Motion> a_Motions)
    {
        Motion? current = null;
        foreach (Words line in a_Entry.Lines)
        {
            if (line.Take("motion"))
            {
                current = Motion.Read(line);
                if (a_Motions.Exists(a_Other => a_Other.Name == current.Name))
                    throw line.Error($"{a_Entry.Name} has another motion '{current.Name}'");
                a_Motions.Add(current);
            }
            else if (current == null)
            {
                throw line.Error("expected 'motion', its name and its length first");
            }
            else
            {
                current.Add(line);
            }
        }
    }
}
