using System.Numerics;
using System.Runtime.CompilerServices;
using Raylib_cs;

namespace Pobbles.Desktop;

sealed partial class WorldPainter
{
    /// <summary>So many things may rest outside the picture of the still world before it is taken anew.</summary>
    const int RESTLESS = 8;
    const double SETTLED = 1;

    /// <summary>What the painter remembers of a model from frame to frame.</summary>
    sealed class Seen
    {
        public Matrix4x4 Place;
        public (Shape?, Shade, Vector4) Look;
        public double Since;

        /// <summary>As fine as it was last drawn.</summary>
        public Shape? Drawn;
    }

    readonly ConditionalWeakTable<Model, Seen> m_Seen = [];
    readonly HashSet<Model> m_InPicture = [];
    RenderTexture2D m_Still,
        m_Inner;
    (Matrix4x4, Vector3, Island?) m_Taken,
        m_Last;
    bool m_InMotion;

    void Paint(Camera a_Camera)
    {
        if (a_Camera.IsWhole && a_Camera.Layers.Length == 0)
            PaintWorld(a_Camera);
        else
            PaintPart(a_Camera);
        (Colour veil, Vector4 part, Vector2 size) = (a_Camera.Veil, a_Camera.Viewport, Camera.Screen);
        if (veil.A > 0)
        {
            Raylib.DrawRectangleV(
                new(part.X * size.X, (1 - part.Y - part.W) * size.Y),
                new(part.Z * size.X, part.W * size.Y),
                new Color(veil.R, veil.G, veil.B, veil.A)
            );
        }
    }

    void PaintWorld(Camera a_Camera)
    {
        Model[] models = Model.Shown.Where(m => a_Camera.Sees(m.Owner.Layer)).ToArray();
        Settle(Engine.Ground.Current?.Island);
        Look(a_Camera);
        (Matrix4x4 m_See, Vector3 m_Lamp, Island? m_Island) now = (m_See, m_Lamp, m_Island);
        bool rests = now == m_Last;
        m_InMotion = !rests && !Card.IsFast;
        m_Last = now;
        if (!m_InMotion)
        {
            PaintTwice(a_Camera, models, (int)Camera.Screen.X, (int)Camera.Screen.Y);
            return;
        }
        try
        {
            Clear(a_Camera);
            Everything(models, a_Camera);
        }
        finally
        {
            End();
        }
    }

    /// <summary>Drawn at twice the size and shown at half: smooth edges without multisampling.</summary>
    void PaintTwice(Camera a_Camera, Model[] a_Models, int a_Width, int a_Height)
    {
        Fit(ref m_Inner, a_Width * 2, a_Height * 2);
        Model[] moving = a_Models;
        if (!Card.IsFast)
        {
            Fit(ref m_Still, a_Width * 2, a_Height * 2);
            moving = Take(a_Models, a_Camera);
        }
        Into(
            m_Inner,
            () =>
            {
                if (Card.IsFast)
                {
                    Clear(a_Camera);
                    Everything(a_Models, a_Camera);
                    return;
                }
                Card.Copy(m_Still, m_Inner);
                Rlgl.EnableDepthTest();
                Foam();
                Moving(moving, a_Camera);
            }
        );
        Show(m_Inner, a_Width * 2, a_Height * 2, new(0, 0, a_Width, a_Height));
    }

    void Everything(Model[] a_Models, Camera a_Camera)
    {
        Ground();
        Foam();
        Moving(a_Models, a_Camera);
    }

    void Moving(Model[] a_Models, Camera a_Camera)
    {
        Flats(a_Camera);
        Shadows(a_Models);
        Things(a_Models, a_Camera);
        Images(a_Camera);
        Pieces(a_Camera);
        Lines(a_Camera);
    }

    void Clear(Camera a_Camera)
    {
        Colour colour = m_Island == null ? a_Camera.Background : a_Camera.Background with { A = 255 };
        Color ground = new(colour.R, colour.G, colour.B, colour.A);
        Raylib.ClearBackground(ground);
        Colour sky = a_Camera.Sky;
        if (sky.A == 0)
            return;
        Rlgl.DisableDepthTest();
        Raylib.DrawRectangleGradientV(
            0,
            0,
            Rlgl.GetFramebufferWidth(),
            Rlgl.GetFramebufferHeight() / 2,
            new Color(sky.R, sky.G, sky.B, sky.A),
            ground
        );
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableDepthTest();
    }

    /// <summary>Keeps the resting world in a picture, and returns what has to be drawn live.</summary>
    Model[] Take(Model[] a_Models, Camera a_Camera)
    {
        List<Model> moving = new();
        int rested = 0;
        bool stale = m_Taken != m_Last;
        foreach (Model model in a_Models)
        {
            Seen seen = m_Seen.GetValue(model, static _ => new() { Since = double.MinValue });
            (Shape? Shape, Shade Shade, Vector4 Mixed) look = (model.Shape, model.Shade, model.Mixed);
            Matrix4x4 place = model.ToWorld;
            if (place != seen.Place || look != seen.Look)
            {
                // What shows up for the first time is taken for a resting thing.
                seen.Since = seen.Look.Item1 == null ? double.MinValue : Clock.Real;
                (seen.Place, seen.Look) = (place, look);
                stale |= m_InPicture.Contains(model);
            }
            // Close up, the finer model comes a moment after the camera has stopped.
            Shape? drawn = model.Shape == null ? null : Finer(model, a_Camera);
            stale |= drawn != seen.Drawn && m_InPicture.Contains(model);
            seen.Drawn = drawn;
            if (m_InPicture.Contains(model))
                continue;
            moving.Add(model);
            if (model.Stance == null && Clock.Real - seen.Since > SETTLED)
                rested++;
        }
        // Something that is in the picture has gone.
        stale |= a_Models.Length - moving.Count < m_InPicture.Count;
        if (!stale && rested <= RESTLESS)
            return [.. moving];

        m_InPicture.Clear();
        foreach (Model model in a_Models)
        {
            if (model.Stance == null && m_Seen.TryGetValue(model, out Seen? seen) && Clock.Real - seen.Since > SETTLED)
                m_InPicture.Add(model);
        }

        Model[] still = a_Models.Where(m_InPicture.Contains).ToArray();
        Into(
            m_Still,
            () =>
            {
                Clear(a_Camera);
                Ground();
                Shadows(still);
                Things(still, a_Camera);
            }
        );
        m_Taken = m_Last;
        return [.. a_Models.Where(m => !m_InPicture.Contains(m))];
    }

    static void Fit(ref RenderTexture2D a_Picture, int a_Width, int a_Height)
    {
        if (a_Picture.Texture.Width == a_Width && a_Picture.Texture.Height == a_Height)
            return;
        if (a_Picture.Id != 0)
            Raylib.UnloadRenderTexture(a_Picture);
        a_Picture = Raylib.LoadRenderTexture(a_Width, a_Height);
        Raylib.SetTextureFilter(a_Picture.Texture, TextureFilter.Bilinear);
    }
}
