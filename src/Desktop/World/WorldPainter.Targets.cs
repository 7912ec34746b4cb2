using System.Numerics;
using System.Runtime.CompilerServices;
using Raylib_cs;

namespace Pobbles.Desktop;

// Cameras that render to a texture or to a part of the window.
sealed partial class WorldPainter
{
    sealed class RenderTarget
    {
        public RenderTexture2D Picture;
    }

    readonly ConditionalWeakTable<Texture, RenderTarget> m_Targets = [];
    RenderTexture2D m_ViewportImage;

    /// <summary>Renders a camera into its target texture, at twice the size for anti-aliasing.</summary>
    unsafe void PaintTarget(Camera a_Camera)
    {
        if (a_Camera.Target is not { IsDisposed: false } target)
            return;
        RenderTarget renderTarget = m_Targets.GetValue(
            target,
            t =>
            {
                RenderTarget made = new();
                t.Disposed += () => Raylib.UnloadRenderTexture(made.Picture);
                return made;
            }
        );
        // A target whose pixels are read back is rendered at its exact size.
        int scale = target.Pixels == null ? 2 : 1,
            width = target.Width * scale,
            height = target.Height * scale;
        EnsureSize(ref renderTarget.Picture, width, height);
        Capture(a_Camera, renderTarget.Picture, width, height);
        target.GpuId = renderTarget.Picture.Texture.Id;
        target.IsBottomUp = true;
        if (target.Pixels is not { } pixels)
            return;
        Raylib_cs.Image image = Raylib.LoadImageFromTexture(renderTarget.Picture.Texture);
        int row = target.Width * 4;
        for (int y = 0; y < target.Height; y++)
            new ReadOnlySpan<byte>((byte*)image.Data + (target.Height - 1 - y) * row, row).CopyTo(pixels.AsSpan(y * row));
        Raylib.UnloadImage(image);
        target.GpuId = 0;
        target.IsBottomUp = false;
        target.Refresh();
    }

    /// <summary>Draws a camera's viewport over what the window already shows.</summary>
    void PaintViewport(Camera a_Camera)
    {
        Vector4 view = a_Camera.Viewport * new Vector4(Camera.Screen, Camera.Screen.X, Camera.Screen.Y);
        int width = (int)view.Z,
            height = (int)view.W;
        if (width < 2 || height < 2)
            return;
        // The texture only grows, because cameras of different sizes share it.
        EnsureSize(
            ref m_ViewportImage,
            Math.Max(m_ViewportImage.Texture.Width, width * 2),
            Math.Max(m_ViewportImage.Texture.Height, height * 2)
        );
        Capture(a_Camera, m_ViewportImage, width * 2, height * 2);
        Show(m_ViewportImage, width * 2, height * 2, new(view.X, Camera.Screen.Y - view.Y - height, width, height));
    }

    /// <summary>Renders a camera into the lower left corner of a render texture.</summary>
    void Capture(Camera a_Camera, RenderTexture2D a_Picture, int a_Width, int a_Height)
    {
        BeginCamera(a_Camera);
        m_IsDraft = false;
        BeginPass(a_Picture);
        Raylib.ClearBackground(ToColor(a_Camera.Background));
        Rlgl.Viewport(0, 0, a_Width, a_Height);
        DrawAll();
        EndPass();
    }

    static void EnsureSize(ref RenderTexture2D a_Picture, int a_Width, int a_Height)
    {
        if (a_Picture.Texture.Width == a_Width && a_Picture.Texture.Height == a_Height)
            return;
        if (a_Picture.Id != 0)
            Raylib.UnloadRenderTexture(a_Picture);
        a_Picture = Raylib.LoadRenderTexture(a_Width, a_Height);
        Raylib.SetTextureFilter(a_Picture.Texture, TextureFilter.Bilinear);
    }

    /// <summary>Draws the lower left region of a render texture into a rectangle of the window.</summary>
    static void Show(RenderTexture2D a_Picture, int a_Width, int a_Height, Rectangle a_At)
    {
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Raylib.DrawTexturePro(a_Picture.Texture, new(0, 0, a_Width, -a_Height), a_At, Vector2.Zero, 0, Color.White);
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }
}
