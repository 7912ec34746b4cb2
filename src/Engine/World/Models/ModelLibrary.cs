using System.Collections.Concurrent;

namespace Pobbles.Engine;

/// <summary>All models and palettes in the assets. A model is built on a background thread when it is first requested.</summary>
public sealed class ModelLibrary
{
    /// <summary>
    /// Levels of detail, as the largest gap between a curve and its mesh: for distant models, for what moves at normal zoom,
    /// normal zoom, close-ups, and small and large portraits.
    /// </summary>
    public const float FAR = .05f,
        MOVING = .03f,
        USUAL = .016f,
        CLOSE = .006f,
        PORTRAIT = .003f,
        LARGE_PORTRAIT = .0015f;

    static readonly TextEntry s_StandIn = TextEntry.Read("", "StandIn\n  box #C9BFD8 2 2 2")[0];

    readonly Dictionary<string, TextEntry> m_Entries = [];
    readonly ConcurrentDictionary<(string Name, string Palette, int Level, float Gap), Lazy<Task<Shape>>> m_Built = [];

    Shape? m_StandIn;

    /// <summary>The library of the shipped assets.</summary>
    public static ModelLibrary Current => s_Current.Value;
    static readonly Lazy<ModelLibrary> s_Current = new(() => Load(Folders.BuiltIn));

    public static ModelLibrary Load(string a_Assets)
    {
        ModelLibrary library = new();
        string colours = Path.Combine(a_Assets, "Colours.txt");
        library.Palettes = Palette.Read("Colours.txt", File.ReadAllText(colours));
        TextEntry.ReadFolder(a_Assets, "Models", library.Add);
        return library;
    }

    public IReadOnlyDictionary<string, Palette> Palettes { get; private set; } = new Dictionary<string, Palette>();
    public IEnumerable<string> Names => m_Entries.Keys;

    /// <summary>Whether the model exists, at least for one era.</summary>
    public bool Has(string a_Name) =>
        m_Entries.ContainsKey(a_Name) || Palettes.Keys.Any(p => m_Entries.ContainsKey($"{p}.{a_Name}"));

    internal TextEntry? Entry(string a_Name) => m_Entries.GetValueOrDefault(a_Name);

    /// <summary>The model's name followed by the names of its base models. Does not build the model.</summary>
    public IReadOnlyList<string> Kinds(string a_Name, string a_Palette = "")
    {
        List<string> kinds = new();
        string? name = m_Entries.ContainsKey($"{a_Palette}.{a_Name}") ? $"{a_Palette}.{a_Name}" : a_Name;
        while (name != null && m_Entries.TryGetValue(name, out TextEntry? entry) && !kinds.Contains(name))
        {
            kinds.Add(name);
            Words head = entry.Head.Again();
            name = null;
            while (!head.End)
            {
                if (head.Next("a word") == ":")
                    name = head.Ahead;
            }
        }
        return kinds;
    }

    void Add(TextEntry a_Entry)
    {
        if (!m_Entries.TryAdd(a_Entry.Name, a_Entry))
        {
            Words first = m_Entries[a_Entry.Name].Head;
            throw a_Entry.Head.Error($"'{a_Entry.Name}' is already defined in {first.File}({first.Line})");
        }
    }

    /// <summary>Returns the cached task that builds a model, and starts it on the first request.</summary>
    public Task<Shape> Get(string a_Name, string a_Palette, int a_Level = 1, float a_Gap = USUAL) =>
        m_Built
            .GetOrAdd(
                (a_Name, a_Palette, a_Level, a_Gap),
                static (a_Key, a_Library) =>
                    new(() => Task.Run(() => a_Library.Build(a_Key.Name, a_Key.Palette, a_Key.Level, a_Key.Gap))),
                this
            )
            .Value;

    /// <summary>The level of detail for a still picture of one model, by the picture's height in pixels.</summary>
    public static float GapForPicture(int a_Pixels) => a_Pixels < 200 ? USUAL : CLOSE;

    /// <summary>A plain block to show in place of a model that is missing or cannot be built.</summary>
    public Shape StandIn => m_StandIn ??= new ModelBuilder(this, 1, USUAL, false).Build(s_StandIn, Palettes.Values.First());

    /// <summary>Drops the built models of all other palettes. Call with the palette of each new island.</summary>
    public void KeepPalette(string a_Palette)
    {
        foreach ((string Name, string Palette, int Level, float Gap) key in m_Built.Keys)
        {
            if (key.Palette != a_Palette)
                m_Built.TryRemove(key, out _);
        }
    }

    /// <summary>Starts building an island's landmarks and all models derived from a_Kind in the background.</summary>
    public static Task ReadAhead(string a_Island, string a_Kind) =>
        Task.Run(() =>
        {
            Island island = Island.All[a_Island];
            IEnumerable<string> landmarks = island.Landmarks.Select(l => l.Model).OfType<string>();
            IEnumerable<string> derived = Current.Names.Where(n => Current.Kinds(n).Skip(1).Contains(a_Kind));
            foreach (string name in derived.Concat(landmarks).Distinct())
                Current.Get(name, island.Palette.Name);
        });

    /// <summary>Builds a model synchronously, without caching it.</summary>
    public Shape Build(string a_Name, string a_Palette, int a_Level = 1, float a_Gap = USUAL)
    {
        if (!Palettes.TryGetValue(a_Palette, out Palette? palette))
            throw new AssetException($"there is no palette '{a_Palette}'");
        return new ModelBuilder(this, a_Level, a_Gap, a_Gap >= MOVING).Build(a_Name, palette);
    }
}
