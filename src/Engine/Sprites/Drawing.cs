using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Pobbles.Engine;

/// <summary>
/// An SVG file. Elements with the class face, lip, light or shadow take that colour from the requested colour family. A
/// nine-slice drawing has data-cut (its corner radius) and consists of rectangles only. data-box is the object's area within the
/// drawing; shadows and lips may extend beyond it.
/// </summary>
public sealed class Drawing
{
    sealed record Box(
        SKRect Area,
        float Round,
        string Role,
        string Fill,
        string Stroke,
        float Thickness,
        float Opacity,
        float Blur
    );

    readonly XDocument m_File;
    readonly List<Box> m_Boxes = [];
    readonly Dictionary<string, SKPicture> m_Pictures = [];
    readonly SKRect m_View,
        m_Box;

    internal Drawing(string a_Text)
    {
        m_File = XDocument.Parse(a_Text);
        XElement root = m_File.Root!;
        m_View = Rectangle(root, "viewBox");
        m_Box = root.Attribute("data-box") == null ? m_View : Rectangle(root, "data-box");
        if (m_View.Width <= 0 || m_View.Height <= 0)
            throw new InvalidDataException("The drawing has no viewBox.");
        // Svg.Skia would scale the view box to these attributes.
        root.Attribute("width")?.Remove();
        root.Attribute("height")?.Remove();
        Cut = Number(root, "data-cut", 0);
        if (Stretches)
            ReadBoxes();
    }

    /// <summary>The corner radius of a nine-slice drawing; 0 for a plain picture.</summary>
    public float Cut { get; }
    public bool Stretches => Cut > 0;

    /// <summary>True if no rectangle is filled, so that the centre slice can be skipped.</summary>
    public bool Hollow => m_Boxes.All(b => b.Fill == "none");
    public float Ratio => m_View.Width / m_View.Height;
    public float Width => m_Box.Width;
    public float Height => m_Box.Height;

    static float Number(XElement a_Element, string a_Attribute, float a_Default) =>
        a_Element.Attribute(a_Attribute) is { } given ? float.Parse(given.Value, CultureInfo.InvariantCulture) : a_Default;

    static SKRect Rectangle(XElement a_Element, string a_Attribute)
    {
        float[] n = ((string?)a_Element.Attribute(a_Attribute) ?? "")
            .Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
            .Select(s => float.Parse(s, CultureInfo.InvariantCulture))
            .ToArray();
        return n.Length == 4 ? SKRect.Create(n[0], n[1], n[2], n[3]) : default;
    }

    void ReadBoxes()
    {
        float blur = m_File.Descendants().Select(e => Number(e, "stdDeviation", 0)).Max();
        foreach (XElement e in m_File.Descendants().Where(e => e.Name.LocalName == "rect"))
        {
            string Attribute(string a_Name) => (string?)e.Attribute(a_Name) ?? "none";
            SKRect area = SKRect.Create(Number(e, "x", 0), Number(e, "y", 0), Number(e, "width", 0), Number(e, "height", 0));
            m_Boxes.Add(
                new(
                    area,
                    Number(e, "rx", 0),
                    Attribute("class"),
                    Attribute("fill"),
                    Attribute("stroke"),
                    Number(e, "stroke-width", 1),
                    Number(e, "opacity", 1),
                    e.Attribute("filter") == null ? 0 : blur
                )
            );
        }
    }

    // ---- nine-slice drawings

    /// <summary>How far blurred shadows extend inwards. The corner slices must include this distance.</summary>
    float ShadowInset =>
        m_Boxes.Max(b => b.Blur > 0 ? 2 * b.Blur + MathF.Max(0, MathF.Max(b.Area.Left - m_Box.Left, b.Area.Top - m_Box.Top)) : 0);

    /// <summary>
    /// Returns the smallest nine-slice raster for a radius: the corners, one pixel between them, and the outer margins.
    /// </summary>
    public Raster Corners(string a_Family, float a_Radius, float a_Scale, out PartSize a_Size)
    {
        int ToPixels(float a_Length) => (int)MathF.Ceiling(a_Length * a_Scale);
        PartSize size = a_Size = new(
            ToPixels(m_Box.Left - m_View.Left),
            ToPixels(m_Box.Top - m_View.Top),
            ToPixels(m_View.Right - m_Box.Right),
            ToPixels(m_View.Bottom - m_Box.Bottom),
            ToPixels(a_Radius + 1 + ShadowInset)
        );
        int inner = size.Cut * 2 + 1;
        return new(
            size.Left + inner + size.Right,
            size.Top + inner + size.Bottom,
            0,
            0,
            a_Canvas =>
            {
                a_Canvas.Translate(size.Left, size.Top);
                a_Canvas.Scale(a_Scale);
                a_Canvas.Translate(-m_Box.Left, -m_Box.Top);
                DrawBoxes(a_Canvas, a_Family, a_Radius, inner / a_Scale);
            }
        );
    }

    /// <summary>
    /// Draws the rectangles. Those with a class change their corner radius by as much as a_Radius differs from Cut.
    /// </summary>
    void DrawBoxes(SKCanvas a_Canvas, string a_Family, float a_Radius, float a_Side)
    {
        foreach (Box box in m_Boxes)
        {
            // Edges in the right or lower half move with that side.
            SKRect area = box.Area;
            if (area.Right > m_Box.MidX)
                area.Right += a_Side - m_Box.Width;
            if (area.Bottom > m_Box.MidY)
                area.Bottom += a_Side - m_Box.Height;
            float round = box.Role == "none" ? box.Round : MathF.Max(0, box.Round + a_Radius - Cut);
            foreach (bool line in (ReadOnlySpan<bool>)[false, true])
            {
                string name = Look.Paint(a_Family, box.Role, line ? box.Stroke : box.Fill);
                if (name == "none")
                    continue;
                Colour colour = Look.Colour(name);
                using SKPaint paint = new()
                {
                    Color = new(colour.R, colour.G, colour.B, (byte)(box.Opacity * colour.A + .5f)),
                    IsAntialias = true,
                    Style = line ? SKPaintStyle.Stroke : SKPaintStyle.Fill,
                    StrokeWidth = box.Thickness,
                    MaskFilter = box.Blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, box.Blur) : null,
                };
                a_Canvas.DrawRoundRect(area, round, round, paint);
            }
        }
    }

    // ---- whole pictures

    /// <summary>
    /// Returns the whole drawing at a size in pixels. If extended, it keeps its aspect ratio and is centred on its box, and spare
    /// room shows more of the drawing.
    /// </summary>
    public Raster Whole(string a_Family, int a_Width, int a_Height, float a_Round, bool a_Extended) =>
        new(
            a_Width,
            a_Height,
            0,
            0,
            a_Canvas =>
            {
                if (a_Round > 0)
                    a_Canvas.ClipRoundRect(new(new(0, 0, a_Width, a_Height), a_Round), antialias: true);
                else
                    a_Canvas.ClipRect(new(0, 0, a_Width, a_Height));
                if (a_Extended)
                {
                    a_Canvas.Translate(a_Width / 2f, a_Height / 2f);
                    a_Canvas.Scale(
                        Math.Max(
                            Math.Min(a_Width / m_Box.Width, a_Height / m_Box.Height),
                            Math.Max(a_Width / m_View.Width, a_Height / m_View.Height)
                        )
                    );
                    a_Canvas.Translate(-m_Box.MidX, -m_Box.MidY);
                }
                else
                {
                    a_Canvas.Scale(a_Width / m_View.Width, a_Height / m_View.Height);
                    a_Canvas.Translate(-m_View.Left, -m_View.Top);
                }
                a_Canvas.DrawPicture(Picture(a_Family));
            }
        );

    /// <summary>Parses the SVG for a colour family and caches it. Takes up to 30 ms; safe to call from any thread.</summary>
    internal SKPicture Picture(string a_Family)
    {
        lock (m_Pictures)
            return m_Pictures.TryGetValue(a_Family, out SKPicture? known) ? known : m_Pictures[a_Family] = Read(a_Family);
    }

    SKPicture Read(string a_Family)
    {
        XDocument file = m_File;
        if (a_Family != "")
        {
            file = new(m_File);
            foreach (XElement e in file.Descendants())
            {
                if ((string?)e.Attribute("class") is { } role)
                {
                    foreach (string paint in (string[])["fill", "stroke"])
                    {
                        if (e.Attribute(paint) is not { } own)
                            continue;
                        string name = Look.Paint(a_Family, role, own.Value);
                        if (name != "none" && Look.Find(name) is { } colour)
                            own.Value = colour.Hex;
                    }
                }
            }
        }
        using SKSvg svg = new();
        svg.FromSvg(file.ToString(SaveOptions.DisableFormatting));
        // Svg.Skia moves the view box to 0,0 and disposes of its picture together with the SKSvg, so record a copy.
        using SKPictureRecorder recorder = new();
        SKCanvas canvas = recorder.BeginRecording(m_View);
        canvas.Translate(m_View.Left, m_View.Top);
        if (svg.Picture is { } picture)
            canvas.DrawPicture(picture);
        return recorder.EndRecording();
    }
}

/// <summary>The outer margins and the corner size (Cut) of a nine-slice sprite, in pixels.</summary>
public readonly record struct PartSize(int Left, int Top, int Right, int Bottom, int Cut);
