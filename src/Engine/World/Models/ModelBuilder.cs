using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Pobbles.Engine;

/// <summary>Builds a shape from a model's text definition, which has one solid per line.</summary>
sealed partial class ModelBuilder(ModelLibrary a_Library, int a_Level, float a_Gap, bool a_IsFar, int a_Depth = 0)
{
    const int BODY = 0;

    readonly List<Solid> m_Solids = [];
    readonly List<string> m_Parts = ["body"],
        m_Kinds = [];
    readonly List<bool> m_Twins = [false];
    List<string[]>? m_Faces;
    float? m_Range;
    float m_Size = 1;
    float? m_Opacity;
    bool m_Walks,
        m_Flat;
    SolidMaker? m_Maker;

    /// <summary>Created for the first solid, because its tolerance depends on the size from the header lines.</summary>
    SolidMaker Maker => m_Maker ??= new(a_Gap / m_Size, a_IsFar);

    public Shape Build(string a_Name, Palette a_Palette)
    {
        // An era can override a model: with the BronzeAge palette, Hut resolves to BronzeAge.Hut.
        TextEntry entry =
            a_Library.Entry($"{a_Palette.Name}.{a_Name}")
            ?? a_Library.Entry(a_Name)
            ?? throw new AssetException($"there is no model '{a_Name}'");
        return Build(entry, a_Palette, a_Name);
    }

    public Shape Build(TextEntry a_Entry, Palette a_Palette, string a_Name = "")
    {
        Fill(a_Entry, a_Palette.Over());
        Resize();
        foreach (string face in (m_Faces ?? []).SelectMany(f => f).SelectMany(f => f.Split('+')))
        {
            if (!m_Parts.Contains(face))
                throw a_Entry.Head.Error($"expected a part '{face}', which the faces name");
        }

        if (m_Parts.Count > Shape.MAX_PARTS)
            throw a_Entry.Head.Error($"expected {Shape.MAX_PARTS} parts at most, found {m_Parts.Count}");
        ShapePart[] parts = new ShapePart[m_Parts.Count];
        for (int i = 0; i < parts.Length; i++)
            parts[i] = Part(i);
        return new(a_Name, [a_Name, .. m_Kinds], m_Walks, m_Faces ?? [], parts, m_Solids, a_Gap == ModelLibrary.USUAL)
        {
            Shadow = !m_Flat,
            Opacity = m_Opacity ?? 1,
            Chimneys = [.. m_Chimneys],
        };
    }

    /// <summary>Applies the size from the header to all solids.</summary>
    void Resize()
    {
        if (m_Size == 1)
            return;
        Matrix4x4 by = Matrix4x4.CreateScale(m_Size);
        foreach (Solid solid in m_Solids)
            solid.Move(by, m_Size);
        m_Range = (m_Range ?? 1) * m_Size;
        ResizeLife();
    }

    /// <summary>Whether a part is visible at rest. Only the first face of each group is.</summary>
    bool AtRest(int a_Part) => m_Faces?.Exists(f => f.Skip(1).Any(g => g.Split('+').Contains(m_Parts[a_Part]))) != true;

    /// <summary>Reads the header (base model and options), then adds the base model's solids and one solid per line.</summary>
    void Fill(TextEntry a_Entry, Palette a_Colours)
    {
        if (m_Kinds.Contains(a_Entry.Name))
            throw a_Entry.Head.Error($"'{a_Entry.Name}' would build on itself");
        m_Kinds.Add(a_Entry.Name);
        Words head = a_Entry.Head.Again();
        head.Next("the name");
        TextEntry? basis = null;
        while (!head.End)
        {
            string word = head.Next("a word");
            if (word == ":")
            {
                string name = head.Next("the model that this one builds on");
                basis = a_Library.Entry(name) ?? throw head.Error($"expected a model, '{name}' is none");
            }
            else if (word.Split('=') is [var key, var value])
            {
                a_Colours.Add(key, Colour(head, value, a_Colours));
            }
            else if (word == "range")
            {
                float range = head.Number("a length");
                m_Range ??= range;
            }
            else if (word == "opacity")
            {
                float opacity = head.Number("a share");
                m_Opacity ??= opacity;
            }
            else if (word == "walks")
            {
                m_Walks = true;
            }
            else if (word == "size")
            {
                m_Size *= head.Number("a size");
            }
            else if (word == "grows")
            {
                // The size is interpolated from the first level to the last.
                float[] grows = head.Numbers(3, 3, "the first size, the last size and how many levels");
                m_Size *= grows[0] + (grows[1] - grows[0]) * Math.Clamp((a_Level - 1) / (grows[2] - 1), 0, 1);
            }
            else if (word == "flat")
            {
                m_Flat = true;
            }
            else if (word == "faces")
            {
                List<string[]> faces = new();
                while (head.Ahead?.Contains('/') == true)
                    faces.Add(head.Next("a face").Split('/'));
                m_Faces ??= faces;
            }
            else
            {
                throw head.Error(
                    $"expected ':', 'range', 'size', 'grows', 'walks', 'flat', 'opacity', 'faces' or a colour as in Roof=#F6C859, found '{word}'"
                );
            }
        }
        if (basis != null)
            Fill(basis, a_Colours);
        foreach (Words line in a_Entry.Lines)
            Add(line.Again(), a_Colours);
    }

    static Vector3 Colour(Words a_Words, string a_Colour, Palette a_Colours)
    {
        try
        {
            return a_Colours.Colour(a_Colour);
        }
        catch (FormatException e)
        {
            throw a_Words.Error(e.Message);
        }
    }

    /// <summary>Returns the part's index, and adds the part if it is new. "hand2" is the mirrored part of the pair "hand".</summary>
    int Part(string a_Name, bool a_Twin = false)
    {
        int index = m_Parts.IndexOf(a_Name);
        if (index >= 0 && !a_Twin)
            return index;
        // A twin directly follows the part that it mirrors.
        int twin = m_Parts.IndexOf(a_Twin ? a_Name : a_Name.TrimEnd('2')) + 1;
        if (twin > 0 && twin < m_Twins.Count && m_Twins[twin])
            return twin;
        m_Parts.Add(a_Name);
        m_Twins.Add(a_Twin);
        return m_Parts.Count - 1;
    }

    ShapePart Part(int a_Part)
    {
        List<Solid> solids = m_Solids.Where(s => s.Part == a_Part).ToList();
        int count = solids.Sum(s => s.Points.Count);
        if (count > ushort.MaxValue)
            throw new AssetException($"{m_Kinds[0]} has too many vertices: {count} in one part");
        Vector3[] points = new Vector3[count];
        uint[] normals = new uint[count];
        uint[] colours = new uint[count];
        ushort[] triangles = new ushort[solids.Sum(s => s.Triangles.Count)];
        int point = 0,
            corner = 0;
        foreach (Solid solid in solids)
        {
            int first = point;
            solid.Points.CopyTo(points, first);
            void Shade(int a_Index)
            {
                Vector3 place = solid.Points[a_Index];
                Vector3 colour = solid.Colour;
                if (solid.Colour != solid.TopColour)
                {
                    float height = (place.Y - solid.Low.Y) / MathF.Max(solid.High.Y - solid.Low.Y, 1e-4f);
                    colour = Vector3.Lerp(solid.Colour, solid.TopColour, height);
                }
                colours[first + a_Index] = MeshData.PackColour(colour, Openness(place, solid.Normals[a_Index], solid.Part));
            }
            if (solid.Points.Count > 200)
            {
                Parallel.For(0, solid.Points.Count, Shade);
            }
            else
            {
                for (int i = 0; i < solid.Points.Count; i++)
                    Shade(i);
            }
            // A half-length normal tells the shader that the vertex glows at night.
            float length = solid.Glows ? .5f : 1;
            for (int i = 0; i < solid.Normals.Count; i++)
                normals[first + i] = MeshData.PackNormal(solid.Normals[i] * length);

            foreach (int index in solid.Triangles)
                triangles[corner++] = (ushort)(first + index);
            point += solid.Points.Count;
        }
        MeshData mesh = new(points, normals, colours, triangles);
        return new(m_Parts[a_Part], PivotOf(a_Part), m_Twins[a_Part], mesh, count == 0 ? null : MovementOf(a_Part));
    }

    /// <summary>The signed distance to the nearest solid that moves with the part, at most a_MaxDistance.</summary>
    /// <remarks>Runs about ten thousand times per model during start-up, too early for tiered compilation to help.</remarks>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    float DistanceToSolids(Vector3 a_Point, int a_Part, float a_MaxDistance = float.MaxValue)
    {
        float best = a_MaxDistance;
        foreach (Solid solid in CollectionsMarshal.AsSpan(m_Solids))
        {
            if (solid.StuckOn || solid.Part != BODY && solid.Part != a_Part)
                continue;
            // The distance to the bounding box is a cheap lower bound.
            if ((a_Point - Vector3.Clamp(a_Point, solid.Low, solid.High)).Length() < best)
                best = MathF.Min(best, solid.Distance(a_Point));
        }
        return best;
    }

    /// <summary>
    /// Ambient occlusion from nearby solids and, unless the model walks, from the ground: 1 is unoccluded, 0 fully occluded.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    float Openness(Vector3 a_Point, Vector3 a_Normal, int a_Part)
    {
        float open = 1,
            weight = .30f,
            range = m_Range ?? 1;
        foreach (float step in (ReadOnlySpan<float>)[.12f, .32f, .65f, 1.1f])
        {
            float reach = step * range;
            Vector3 there = a_Point + a_Normal * reach;
            // Surfaces beyond this distance do not occlude.
            float distance = DistanceToSolids(there, a_Part, m_Walks ? reach : MathF.Min(reach, there.Y + .02f));
            open -= weight * Math.Clamp((reach - distance) / reach, 0, .8f);
            weight *= .9f;
        }
        return Math.Clamp(open, 0, 1);
    }
}
