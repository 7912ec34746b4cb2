/*
 * Turns the text entries of the Islands folder into Island objects, keyed by entry name. Load
 * hands each entry to Read, which settles the palette and then passes the lines to ReadLine in
 * order. The first word of a line picks a reader, which consumes the following words in a fixed
 * sequence and appends to one of the island's lists. The order of lines matters: levels go from
 * the beach upwards, because At searches the list from its end, and they precede the lakes and
 * paths on them, whose heights are looked up among the terraces read so far.
 */
using System.Numerics;

namespace Pobbles.Engine;

// Reads the format that assets/Islands/README.md describes.
public sealed partial class Island
{
    const string POINTS = "points of x and z";

    /// <summary>How far a smoothed outline may deviate from the ideal curve.</summary>
    const float TOLERANCE = .015f;

    public static Dictionary<string, Island> Load(string a_Assets, ModelLibrary a_Models)
    {
        Dictionary<string, Island> islands = [];
        // If two entries share a name, the one read later replaces the earlier.
        TextEntry.ReadFolder(a_Assets, "Islands", a_Entry => islands[a_Entry.Name] = Read(a_Entry, a_Models));
        return islands;
    }

    static Island Read(TextEntry a_Entry, ModelLibrary a_Models)
    {
        // An entry with an empty head uses the palette that bears its own name.
        string paletteName = a_Entry.Head.End ? a_Entry.Name : a_Entry.Head.Next("a palette");
        if (!a_Models.Palettes.TryGetValue(paletteName, out Palette? palette))
            throw a_Entry.Head.Error($"expected a palette, found '{paletteName}'");
        // The palette must be set before the lines are read, because ReadColour looks colours up
        // in it.
        Island island = new() { Name = a_Entry.Name, Palette = palette };
        foreach (Words line in a_Entry.Lines)
            island.ReadLine(line, a_Models);
        // Coast takes the first terrace without a check, so an island without one must not get out
        // of here.
        if (island.m_Terraces.Count == 0)
            throw a_Entry.Head.Error("expected a line 'level' with the coast");
        return island;
    }

    void ReadLine(Words a_Line, ModelLibrary a_Models)
    {
        switch (a_Line.Next("a keyword"))
        {
            case "level":
                ReadTerrace(a_Line);
                break;
            case "lake":
                Contour shore = ReadContour(a_Line);
                // One point of the smoothed shore decides the height of the whole lake; it is 0 if
                // no terrace read so far contains that point.
                m_Lakes.Add(new(Height(shore.Points[0]), shore));
                break;
            case "path":
                ReadTrail(a_Line);
                break;
            case "patch":
                ReadPatch(a_Line);
                break;
            case "thing":
                string model = ReadModel(a_Line, a_Models);
                ReadLandmarks(model, model, a_Line);
                break;
            case "mark":
                ReadLandmarks(a_Line.Next("a name"), null, a_Line);
                break;
            case "obstacle":
                ReadObstacle(a_Line, a_Models);
                break;
            default:
                throw a_Line.Error("expected level, lake, path, patch, thing, mark or obstacle");
        }
        // The readers stop after the words they know, so a surplus or misplaced word is caught
        // here.
        if (!a_Line.End)
            throw a_Line.Error($"expected the end, found '{a_Line.Ahead}'");
    }

    void ReadTerrace(Words a_Line)
    {
        string kind = a_Line.Next("the kind of ground");
        float height = a_Line.Number("a height");
        Contour edge = ReadContour(a_Line);
        // Both colours are optional and stay null if absent, but 'top' must come before 'side'; in
        // the other order 'top' is left over and ReadLine rejects it.
        Vector3? top = a_Line.Take("top") ? ReadColour(a_Line) : null;
        Vector3? side = a_Line.Take("side") ? ReadColour(a_Line) : null;
        m_Terraces.Add(new(kind, height, edge, top, side));
    }

    void ReadTrail(Words a_Line)
    {
        float halfWidth = a_Line.Number("half the width");
        List<float[]> points = Curve.Smooth(a_Line.Points(2, POINTS), false, TOLERANCE, 16);
        Vector2[] line = [.. points.Select(a_Point => new Vector2(a_Point))];
        // The path is flat: the terrace under its middle sample gives the height for its full
        // length.
        m_Trails.Add(new(Height(line[line.Length / 2]), halfWidth, line));
    }

    void ReadPatch(Words a_Line)
    {
        float[] numbers = a_Line.Numbers(3, 4, "x, z, a radius and optionally the ratio of depth to width");
        float depthRatio = numbers.Length > 3 ? numbers[3] : 1;
        // The vector takes only the first two numbers, x and z. The arguments are evaluated from
        // left to right, so the colour is read before the strength.
        m_Patches.Add(new(new(numbers), numbers[2], depthRatio, ReadColour(a_Line), a_Line.Number("a strength")));
    }

    void ReadLandmarks(string a_Name, string? a_Model, Words a_Line)
    {
        List<float[]> places = a_Line.Points(2, POINTS);
        // 'soft' is accepted only directly after the points, before the options. A mark has no
        // model and so is not solid either way.
        bool soft = a_Line.Take("soft");
        Landmark landmark = new(a_Name, a_Model, default, null, 1, 0) { Solid = a_Model != null && !soft };
        // Options may come in any order, and a repeated one overrides the earlier. Without
        // 'height' the height stays null.
        while (!a_Line.End)
        {
            landmark = a_Line.Next("an option") switch
            {
                "size" => landmark with { Size = a_Line.Number("a size") },
                "turn" => landmark with { Turn = a_Line.Number("an angle") },
                "height" => landmark with { Height = a_Line.Number("a height") },
                "reserve" => landmark with { Reserved = new(a_Line.Numbers(2, 2, "a width and a depth")) },
                string other => throw a_Line.Error($"expected size, turn, height or reserve, found '{other}'"),
            };
        }
        // A single place keeps the exact size and turn. With several, even the first is varied:
        // index 0 gets .91 of the size and -35 degrees, index 1 gets 1.06 and +12.
        for (int i = 0; i < places.Count; i++)
        {
            Landmark copy = landmark with { Place = new(places[i]) };
            m_Landmarks.Add(places.Count > 1 ? Varied(copy, i) : copy);
        }
    }

    /// <summary>Changes the size by up to 9 % and the turn by up to 35 degrees, so that the things of one line do not look identical.</summary>
    static Landmark Varied(Landmark a_Landmark, int a_Index) =>
        a_Landmark with
        {
            Size = a_Landmark.Size * (1 + (a_Index * 5 % 7 - 3) * .03f),
            Turn = a_Landmark.Turn + a_Index * 47 % 70 - 35,
        };

    void ReadObstacle(Words a_Line, ModelLibrary a_Models)
    {
        string id = a_Line.Next("the obstacle's id");
        string model = ReadModel(a_Line, a_Models);
        int columns = a_Line.Integer("the number of columns");
        int rows = a_Line.Integer("the number of rows");
        if (!a_Line.Take("at"))
            throw a_Line.Error("expected 'at' and the centre");
        Vector2 place = new(a_Line.Numbers(2, 2, "x and z"));
        List<string> blockers = [];
        // Each 'after' brings one id. The ids are not looked up here, so they may name obstacles
        // of later lines.
        while (a_Line.Take("after"))
            blockers.Add(a_Line.Next("the id of another obstacle"));
        m_Obstacles.Add(new(id, model, place, columns, rows, blockers));
    }

    static Contour ReadContour(Words a_Line) => new([.. Outline.Smooth(a_Line.Points(2, POINTS), TOLERANCE, 24)]);

    static string ReadModel(Words a_Line, ModelLibrary a_Models)
    {
        string model = a_Line.Next("a model");
        // The game shows a stand-in for a missing model instead of losing the island.
        return a_Models.Has(model) || !Templates.Strict ? model : throw a_Line.Error($"expected a model, found '{model}'");
    }

    Vector3 ReadColour(Words a_Line)
    {
        // An error from the palette lookup is raised again through the line, like the other faults
        // found in it.
        try
        {
            return Palette.Colour(a_Line.Next("a colour"));
        }
        catch (FormatException e)
        {
            throw a_Line.Error(e.Message);
        }
    }
}
