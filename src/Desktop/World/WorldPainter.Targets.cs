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

    /// <summary>What any camera renders at twice the size, before it is scaled down to where it belongs.</summary>
    RenderTexture2D m_Supersampled;

    /// <summary>Renders a camera into its target texture.</summary>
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
        if (renderTarget.Picture.Id == 0)
            renderTarget.Picture = Gpu.MakeTarget(target.Width, target.Height);
        // A target whose pixels are read back is rendered at its exact size.
        int scale = target.Pixels == null ? 2 : 1,
            width = target.Width * scale,
            height = target.Height * scale;
        Capture(a_Camera, width, height);
        Raylib.BeginTextureMode(renderTarget.Picture);
        Rlgl.DisableColorBlend();
        Show(m_Supersampled, width, height, new(0, 0, target.Width, target.Height));
        Rlgl.EnableColorBlend();
        Display.Bind();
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
        Capture(a_Camera, width * 2, height * 2);
        Show(m_Supersampled, width * 2, height * 2, new(view.X, Camera.Screen.Y - view.Y - height, width, height));
    }

    /// <summary>Renders a camera into the lower left corner of <see cref="m_Supersampled"/>.</summary>
    void Capture(Camera a_Camera, int a_Width, int a_Height)
    {
        ReserveSupersampled(a_Width, a_Height);
        BeginCamera(a_Camera);
        m_IsDraft = false;
        BeginPass(m_Supersampled);
        Rlgl.Viewport(0, 0, a_Width, a_Height);
        // Clearing ignores the viewport.
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(0, 0, a_Width, a_Height);
        Raylib.ClearBackground(ToColor(a_Camera.Background));
        DrawAll();
        EndPass();
    }

    /// <summary>The texture only grows, because cameras of different sizes share it.</summary>
    void ReserveSupersampled(int a_Width, int a_Height) =>
        EnsureSize(
            ref m_Supersampled,
            Math.Max(m_Supersampled.Texture.Width, a_Width),
            Math.Max(m_Supersampled.Texture.Height, a_Height)
        );

    static void EnsureSize(ref RenderTexture2D a_Picture, int a_Width, int a_Height)
    {
        if (a_Picture.Texture.Width == a_Width && a_Picture.Texture.Height == a_Height)
            return;
        if (a_Picture.Id != 0)
            Raylib.UnloadRenderTexture(a_Picture);
        a_Picture = Raylib.LoadRenderTexture(a_Width, a_Height);
        if (!Gpu.IsFast)
            Gpu.HalveDepth(a_Picture);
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
