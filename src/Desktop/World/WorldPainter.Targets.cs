using System.Numerics;
using System.Runtime.CompilerServices;
using Raylib_cs;

namespace Pobbles.Desktop;

// Cameras that do not show the world on the whole window.
sealed partial class WorldPainter
{
    sealed class Sheet
    {
        public RenderTexture2D Picture;
    }

    readonly ConditionalWeakTable<Texture, Sheet> m_Sheets = [];
    RenderTexture2D m_Part;

    /// <summary>Draws what a camera sees into its own picture, twice as large so that edges are smooth when it is shown.</summary>
    public unsafe void PaintTarget(Camera a_Camera)
    {
        if (a_Camera.Target is not { IsDisposed: false } target)
            return;
        Sheet sheet = m_Sheets.GetValue(
            target,
            t =>
            {
                Sheet made = new();
                t.Disposed += () => Raylib.UnloadRenderTexture(made.Picture);
                return made;
            }
        );
        // What is read back has the size that was asked for.
        int scale = target.Pixels == null ? 2 : 1,
            width = target.Width * scale,
            height = target.Height * scale;
        Fit(ref sheet.Picture, width, height);
        Capture(a_Camera, sheet.Picture, width, height);
        (target.Card, target.FromBelow) = (sheet.Picture.Texture.Id, true);
        if (target.Pixels is not { } pixels)
            return;
        Raylib_cs.Image image = Raylib.LoadImageFromTexture(sheet.Picture.Texture);
        int row = target.Width * 4;
        for (int y = 0; y < target.Height; y++)
            new ReadOnlySpan<byte>((byte*)image.Data + (target.Height - 1 - y) * row, row).CopyTo(pixels.AsSpan(y * row));
        Raylib.UnloadImage(image);
        (target.Card, target.FromBelow) = (0, false);
        target.Refresh();
    }

    /// <summary>A camera that fills only a part of the window, over what is there.</summary>
    void PaintPart(Camera a_Camera)
    {
        Vector4 view = a_Camera.Viewport * new Vector4(Camera.Screen, Camera.Screen.X, Camera.Screen.Y);
        int width = (int)view.Z,
            height = (int)view.W;
        if (width < 2 || height < 2)
            return;
        // It only grows: cameras of different sizes take turns.
        Fit(ref m_Part, Math.Max(m_Part.Texture.Width, width * 2), Math.Max(m_Part.Texture.Height, height * 2));
        Capture(a_Camera, m_Part, width * 2, height * 2);
        Show(m_Part, width * 2, height * 2, new(view.X, Camera.Screen.Y - view.Y - height, width, height));
    }

    /// <summary>Draws what a camera sees into the lower left corner of a picture.</summary>
    void Capture(Camera a_Camera, RenderTexture2D a_Picture, int a_Width, int a_Height)
    {
        Model[] models = Model.Shown.Where(m => a_Camera.Sees(m.Owner.Layer)).ToArray();
        bool world = a_Camera.Layers.Length == 0;
        if (world)
            Settle(Engine.Ground.Current?.Island);
        Look(a_Camera);
        m_InMotion = false;
        Into(
            a_Picture,
            () =>
            {
                Colour colour = a_Camera.Background;
                Raylib.ClearBackground(new Color(colour.R, colour.G, colour.B, colour.A));
                Rlgl.Viewport(0, 0, a_Width, a_Height);
                Rlgl.EnableDepthTest();
                if (world)
                    Everything(models, a_Camera);
                else
                    Moving(models, a_Camera);
            }
        );
    }

    /// <summary>Draws into a picture. Whatever goes wrong there, the next thing is drawn onto the window again.</summary>
    static void Into(RenderTexture2D a_Picture, Action a_Draw)
    {
        Raylib.BeginTextureMode(a_Picture);
        try
        {
            a_Draw();
        }
        finally
        {
            End();
            Raylib.EndTextureMode();
        }
    }

    /// <summary>Shows the lower left corner of a picture somewhere on the window, smaller than it was drawn.</summary>
    static void Show(RenderTexture2D a_Picture, int a_Width, int a_Height, Rectangle a_At)
    {
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Raylib.DrawTexturePro(a_Picture.Texture, new(0, 0, a_Width, -a_Height), a_At, Vector2.Zero, 0, Color.White);
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }
}
