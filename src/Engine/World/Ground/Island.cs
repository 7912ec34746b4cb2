using System.Numerics;

namespace Pobbles.Engine;

/// <summary>A level of the ground: an outline with a flat top. Its colours are the palette's, unless it names its own.</summary>
public sealed record Terrace(string Kind, float Height, Vector2[] Edge, Vector3? Top = null, Vector3? Side = null)
{
    /// <summary>How far a place is inside the edge; negative outside.</summary>
    public float Inside(Vector2 a_Place) => -Outline.Distance(Edge, a_Place);
}

/// <summary>A line that people walked.</summary>
public sealed record Trail(float Height, float Half, Vector2[] Line)
{
    /// <summary>Whether the place, or anything as near as the margin, lies on it.</summary>
    public bool Covers(Vector2 a_Place, float a_Margin = 0)
    {
        float reach = (Half + a_Margin) * (Half + a_Margin);
        for (int i = 0; i + 1 < Line.Length; i++)
        {
            Vector2 along = Line[i + 1] - Line[i],
                from = a_Place - Line[i];
            if ((from - along * Math.Clamp(Vector2.Dot(from, along) / along.LengthSquared(), 0, 1)).LengthSquared() < reach)
                return true;
        }
        return false;
    }
}

/// <summary>A round stain of light or shade on the ground.</summary>
public sealed record Patch(Vector2 Place, float Radius, float Deep, Vector3 Colour, float Strength);

/// <summary>A thing that belongs to the island, or with no model a place that has a name.</summary>
public sealed record Landmark(string Name, string? Model, Vector2 Place, float? Height, float Size, float Turn)
{
    /// <summary>Grass and flowers give way; trees and rocks stay.</summary>
    public bool Solid { get; init; }
}

/// <summary>An island as written in assets/Islands: x goes to the right, z away from the viewer; a creature is two units wide.</summary>
public sealed class Island
{
    public const string SEA = "Sea",
        PATH = "Path";

    static readonly Lazy<Dictionary<string, Island>> s_All = new(() => Load(Folders.Shipped, ModelLibrary.Current));

    readonly List<Terrace> m_Terraces = [];
    readonly List<Trail> m_Trails = [];
    readonly List<Patch> m_Patches = [];
    readonly List<Landmark> m_Landmarks = [];

    public static IReadOnlyDictionary<string, Island> All => s_All.Value;

    public string Name { get; private init; } = "";
    public Palette Palette { get; private init; } = null!;

    /// <summary>From the beach upwards; the first outline is the coast.</summary>
    public IReadOnlyList<Terrace> Terraces => m_Terraces;
    public IReadOnlyList<Trail> Trails => m_Trails;
    public IReadOnlyList<Patch> Patches => m_Patches;
    public IReadOnlyList<Landmark> Landmarks => m_Landmarks;

    public static Dictionary<string, Island> Load(string a_Assets, ModelLibrary a_Models)
    {
        Dictionary<string, Island> islands = [];
        TextEntry.ReadFolder(a_Assets, "Islands", a_Entry => islands[a_Entry.Name] = Read(a_Entry, a_Models));
        return islands;
    }

    static Island Read(TextEntry a_Entry, ModelLibrary a_Models)
    {
        string colours = a_Entry.Head.End ? a_Entry.Name : a_Entry.Head.Next("a palette");
        if (!a_Models.Palettes.TryGetValue(colours, out Palette? palette))
            throw a_Entry.Head.Error($"expected a palette, '{colours}' is none");
        Island island = new() { Name = a_Entry.Name, Palette = palette };
        foreach (Words line in a_Entry.Lines)
            island.Add(line, a_Models);
        if (island.m_Terraces.Count == 0)
            throw a_Entry.Head.Error("expected a line 'level' with the coast");
        return island;
    }

    void Add(Words a_Line, ModelLibrary a_Models)
    {
        switch (a_Line.Next("what lies there"))
        {
            case "level":
                string kind = a_Line.Next("the kind of ground");
                float height = a_Line.Number("a height");
                Vector2[] edge = Outline.Smooth(a_Line.Points(2, "points of x and z"), .01f, 24).ToArray();
                Vector3? top = a_Line.Take("top") ? Colour(a_Line) : (Vector3?)null;
                m_Terraces.Add(new(kind, height, edge, top, a_Line.Take("side") ? Colour(a_Line) : null));
                break;
            case "path":
                float half = a_Line.Number("half the width");
                Vector2[] line = Curve
                    .Smooth(a_Line.Points(2, "points of x and z"), false, .01f, 16)
                    .Select(p => new Vector2(p[0], p[1]))
                    .ToArray();
                m_Trails.Add(new(Height(line[line.Length / 2]), half, line));
                break;
            case "patch":
                float[] patch = a_Line.Numbers(3, 4, "x, z, radius and perhaps the depth as a share");
                m_Patches.Add(
                    new(
                        new(patch[0], patch[1]),
                        patch[2],
                        patch.Length > 3 ? patch[3] : 1,
                        Colour(a_Line),
                        a_Line.Number("a strength")
                    )
                );
                break;
            case "thing":
                string model = a_Line.Next("a model");
                if (!a_Models.Has(model))
                    throw a_Line.Error($"expected a model, '{model}' is none");
                Place(model, model, a_Line);
                break;
            case "mark":
                Place(a_Line.Next("a name"), null, a_Line);
                break;
            default:
                throw a_Line.Error("expected level, path, patch, thing or mark");
        }
        if (!a_Line.End)
            throw a_Line.Error($"expected the end, found '{a_Line.Ahead}'");
    }

    Vector3 Colour(Words a_Line)
    {
        try
        {
            return Palette.Colour(a_Line.Next("a colour"));
        }
        catch (FormatException e)
        {
            throw a_Line.Error(e.Message);
        }
    }

    void Place(string a_Name, string? a_Model, Words a_Line)
    {
        List<float[]> places = a_Line.Points(2, "points of x and z");
        float size = 1,
            turn = 0;
        float? height = null;
        bool soft = a_Line.Take("soft");
        while (!a_Line.End)
        {
            if (a_Line.Take("size"))
                size = a_Line.Number("a size");
            else if (a_Line.Take("turn"))
                turn = a_Line.Number("an angle");
            else if (a_Line.Take("height"))
                height = a_Line.Number("a height");
            else
                throw a_Line.Error($"expected size, turn or height, found '{a_Line.Ahead}'");
        }
        // Things of one line differ a little, or they look stamped.
        for (int i = 0; i < places.Count; i++)
        {
            m_Landmarks.Add(
                new(
                    a_Name,
                    a_Model,
                    new(places[i][0], places[i][1]),
                    height,
                    size * (1 + (i * 5 % 7 - 3) * (places.Count > 1 ? .03f : 0)),
                    turn + (places.Count > 1 ? i * 47 % 70 - 35 : 0)
                )
                {
                    Solid = a_Model != null && !soft,
                }
            );
        }
    }

    /// <summary>The colour of shadows on a kind of ground; on a stage without an island they are warm.</summary>
    public static Vector3 Shade(Island? a_Island, string a_Kind) =>
        a_Island?.Palette.Colour(a_Kind is "Sand" or PATH ? "SandShade" : "GroundShade") ?? new(.54f, .31f, .18f);

    /// <summary>The highest ground at a place; the sea is 0 high.</summary>
    public float Height(Vector2 a_Place) => At(a_Place)?.Height ?? 0;

    /// <summary>The terrace on which somebody stands there; none in the sea.</summary>
    public Terrace? At(Vector2 a_Place)
    {
        for (int i = m_Terraces.Count - 1; i >= 0; i--)
        {
            if (m_Terraces[i].Inside(a_Place) > 0)
                return m_Terraces[i];
        }

        return null;
    }
}
