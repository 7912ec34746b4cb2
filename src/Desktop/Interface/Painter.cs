/*
 * Runs a frame of the interface and offers the drawing calls that the interface makes in return.
 * Draw prepares the atlas, sprite store and batch, lets Interface.Draw call Fill, Whole, Texture,
 * Letters and the rest, then finishes the batch and frees unneeded textures. Each drawing call
 * finds a sprite or texture, fits its area to the pose and passes it to Box or Rounded.
 */
using System.Numerics;

namespace Pobbles.Desktop;

/// <summary>Draws the UI over the world. Sprites and glyphs are rasterised at their size on screen, so they stay sharp.</summary>
public sealed partial class Painter : IPainter
{
    /// <summary>Glyphs below this size in pixels are positioned to a quarter of a pixel.</summary>
    const float SUBPIXEL_GLYPH_SIZE = 60;
    const float RESIZE_SETTLE_SECONDS = .15f;

    readonly Atlas m_Atlas = new();
    readonly Batch m_Batch = new();
    readonly GpuTextures m_Textures = new();
    readonly SpriteStore m_Sprites;
    bool m_InLayer;
    float m_Scale;
    /// <summary>
    /// Zero while no clearing is due.
    /// </summary>
    double m_ClearAtlasAt;

    public Painter() => m_Sprites = new(m_Atlas);

    /// <summary>True when no large sprite is still being rasterised.</summary>
    public bool Ready => m_Sprites.Ready;

    public void Draw(int a_Width, int a_Height)
    {
        if ((a_Width, a_Height) != (Interface.Width, Interface.Height))
        {
            Interface.Resize(a_Width, a_Height);
            Interface.Arrange();
        }
        // Must come before m_Sprites.Begin, which drops the cached sprites when the atlas
        // generation has changed.
        ClearAtlasAfterResize();
        m_Atlas.Begin();
        m_Sprites.Begin();
        m_Batch.Begin(a_Width, a_Height);
        Interface.Draw(this);
        // Interface.Draw may have added sprites to the atlas, so it is flushed before the batch
        // ends. The sweeps follow the batch, so that no texture is unloaded while the frame may
        // still use it.
        m_Atlas.Flush();
        m_Batch.End();
        m_Sprites.Sweep();
        m_Textures.Sweep();
    }

    /// <summary>
    /// Resizing the window fills the atlas with sprites in many sizes. Clears it once the scale has stopped changing.
    /// </summary>
    void ClearAtlasAfterResize()
    {
        if (m_Scale != Interface.Scale)
        {
            // The first frame only records the scale. Later, each change restarts the wait:
            // changes at 10 and 10.1 seconds lead to clearing in the first frame from 10.25.
            m_ClearAtlasAt = m_Scale == 0 ? 0 : Clock.Real + RESIZE_SETTLE_SECONDS;
            m_Scale = Interface.Scale;
        }
        if (m_ClearAtlasAt == 0 || Clock.Real < m_ClearAtlasAt)
            return;
        m_ClearAtlasAt = 0;
        m_Atlas.Clear();
    }

    /// <summary>The rectangles and draw calls of the last frame, for the benchmarks.</summary>
    public string Cost => $"{m_Batch.Rectangles} rectangles, {m_Batch.Calls} calls";

    /// <summary>A summary of the GPU memory in use.</summary>
    public string Memory =>
        $"atlas {m_Atlas.Pages} pages, large pictures {m_Sprites.LargeBytes / 1048576.0:0.0} MB, fading layer {m_Batch.LayerBytes / 1048576.0:0.0} MB";

    /// <summary>
    /// Layers do not nest. A caller that gets false must not call EndLayer, because that would end
    /// the outer layer.
    /// </summary>
    public bool BeginLayer()
    {
        if (m_InLayer)
            return false;
        m_Batch.BeginLayer();
        return m_InLayer = true;
    }

    public void EndLayer(float a_Alpha)
    {
        m_Batch.EndLayer(a_Alpha);
        m_InLayer = false;
    }

    public void Fill(in Pose a_Pose, in Area a_Area, Colour a_Colour)
    {
        Sprite white = m_Sprites.White;
        // Both texture corners are this one point, so the fill has a single colour at any size or
        // clipping.
        Vector2 middle = new Vector2(white.U0 + white.U1, white.V0 + white.V1) / 2;
        Box(a_Pose, Snapped(a_Pose, a_Area), white.Texture, middle, middle, Pack(a_Colour, a_Pose), Shade.Normal);
    }

    public void Whole(
        in Pose a_Pose,
        in Area a_Area,
        Drawing a_Drawing,
        string a_Family,
        float a_Round,
        Shade a_Shade,
        bool a_Extended,
        Colour a_Tint
    )
    {
        int width = (int)MathF.Round(a_Area.Width * a_Pose.Sharpness),
            height = (int)MathF.Round(a_Area.Height * a_Pose.Sharpness);
        // Null while a large picture has nothing to show yet, or if the size is empty. A large
        // picture may also return a sprite of its previous size, which is then stretched over the
        // area.
        if (m_Sprites.Whole(a_Drawing, a_Family, width, height, a_Round * a_Pose.Sharpness, a_Extended) is not { } sprite)
            return;
        // Snapped edges can differ from the rasterised width: X = 10.4 with a width of 5.3 snaps
        // to 6 pixels, while the sprite has 5.
        Area at = Snapped(a_Pose, a_Area);
        // When still, use the exact rasterised size, so that the sprite is not resampled.
        if (a_Pose is { Still: true, Straight: true })
            at = at with { Width = width, Height = height };
        Box(a_Pose, at, sprite.Texture, new(sprite.U0, sprite.V0), new(sprite.U1, sprite.V1), Pack(a_Tint, a_Pose), a_Shade);
    }

    public void Texture(
        in Pose a_Pose,
        in Area a_Area,
        Texture a_Texture,
        Vector2 a_From,
        Vector2 a_To,
        float a_Round,
        Shade a_Shade,
        Colour a_Tint
    )
    {
        uint id = m_Textures.Find(a_Texture);
        if (a_Texture.IsBottomUp)
        {
            // Flips the range vertically: 0 to .25 becomes 1 to .75. Box copes with a range that
            // runs backwards.
            a_From.Y = 1 - a_From.Y;
            a_To.Y = 1 - a_To.Y;
        }
        Area at = Snapped(a_Pose, a_Area);
        if (a_Round > 0 || !a_Pose.Straight)
            Rounded(a_Pose, at, a_Round, id, a_From, a_To, Pack(a_Tint, a_Pose), a_Shade);
        else
            Box(a_Pose, at, id, a_From, a_To, Pack(a_Tint, a_Pose), a_Shade);
    }

    public void Letters(in Pose a_Pose, Vector2 a_At, TextBlock a_Text, Colour a_Colour, float a_Fat = 0, Colour? a_Only = null)
    {
        float scale = a_Pose.Sharpness;
        // Only a still, unrotated pose aligns glyphs to pixels; in other poses they keep their
        // exact place, so that they move smoothly.
        bool sharp = a_Pose is { Still: true, Straight: true };
        foreach (ref readonly Glyph glyph in a_Text.Glyphs)
        {
            float size = glyph.Size * scale;
            uint colour = Pack(a_Only ?? glyph.Colour ?? a_Colour, a_Pose);
            Vector2 at = new(a_At.X + glyph.X, a_At.Y + glyph.Y);
            int phase = 0;
            if (sharp)
            {
                at = a_Pose.Map(at.X, at.Y);
                at.Y = MathF.Round(at.Y);
                if (size < SUBPIXEL_GLYPH_SIZE)
                {
                    // Splits X into a whole pixel and a phase from 0 to 3, for which the glyph is
                    // rasterised. 10.3 gives 41 quarters, so pixel 10 and phase 1; 10.9 gives 44,
                    // so pixel 11 and phase 0.
                    float quarters = MathF.Round(at.X * 4);
                    at.X = MathF.Floor(quarters / 4);
                    phase = (int)(quarters - at.X * 4);
                }
                else
                {
                    at.X = MathF.Round(at.X);
                }
            }
            Sprite sprite = m_Sprites.Letter(glyph, size, phase, a_Fat * scale);
            if (sprite.Width == 0)
                continue;
            Area box = new(sprite.Left, sprite.Top, sprite.Width, sprite.Height);
            // The sprite's offsets and size are in pixels. A sharp position is in pixels too, so
            // they are simply added; otherwise they are divided by the scale into canvas units,
            // which Stretched maps if the pose is straight.
            box = sharp
                ? box with
                {
                    X = at.X + box.X,
                    Y = at.Y + box.Y,
                }
                : Stretched(a_Pose, new(at.X + box.X / scale, at.Y + box.Y / scale, box.Width / scale, box.Height / scale));
            Box(a_Pose, box, sprite.Texture, new(sprite.U0, sprite.V0), new(sprite.U1, sprite.V1), colour, Shade.Normal);
        }
    }
}
