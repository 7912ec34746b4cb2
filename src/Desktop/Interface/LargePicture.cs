using System.Runtime.InteropServices;
using Raylib_cs;
using SkiaSharp;

namespace Pobbles.Desktop;

/// <summary>A picture with a texture of its own, drawn in strips by all cores. The old size stays on the screen until the new one is ready.</summary>
sealed unsafe class LargePicture(Drawing a_Drawing, string a_Family)
{
    const int STRIP = 48,
        KEPT = 3000;

    Sprite? m_Sprite;
    Task<nint>? m_Drawing;
    (int Width, int Height) m_Wanted;
    long m_LastUse = Environment.TickCount64;

    public bool Ready => m_Drawing is null or { IsCompleted: true };
    public bool Unneeded => Ready && Environment.TickCount64 - m_LastUse > KEPT;
    public long Bytes => m_Sprite == null ? 0 : m_Sprite.Width * m_Sprite.Height * 4L;

    public Sprite? At(int a_Width, int a_Height, float a_Round, bool a_Extended)
    {
        m_LastUse = Environment.TickCount64;
        if (m_Drawing is { IsCompleted: true })
            Take(m_Drawing);
        if (m_Drawing != null || m_Wanted == (a_Width, a_Height))
            return m_Sprite;
        m_Wanted = (a_Width, a_Height);
        m_Drawing = Task.Run(() => Draw(a_Drawing.Whole(a_Family, a_Width, a_Height, a_Round, a_Extended)));
        return m_Sprite;
    }

    void Take(Task<nint> a_Done)
    {
        m_Drawing = null;
        if (!a_Done.IsCompletedSuccessfully)
        {
            Log.Error($"A picture cannot be drawn: {a_Done.Exception?.InnerException?.Message}");
            return;
        }
        Free();
        m_Sprite = new()
        {
            Texture = CardTextures.Make(m_Wanted.Width, m_Wanted.Height, (void*)a_Done.Result),
            Width = m_Wanted.Width,
            Height = m_Wanted.Height,
            U1 = 1,
            V1 = 1,
        };
        NativeMemory.Free((void*)a_Done.Result);
    }

    static nint Draw(Raster a_Raster)
    {
        int width = a_Raster.Width,
            height = a_Raster.Height;
        nint pixels = (nint)NativeMemory.AllocZeroed((nuint)width * (nuint)height * 4);
        Parallel.For(
            0,
            (height + STRIP - 1) / STRIP,
            a_Index =>
            {
                int top = a_Index * STRIP;
                using SKSurface surface = SKSurface.Create(
                    new SKImageInfo(width, Math.Min(STRIP, height - top), SKColorType.Rgba8888, SKAlphaType.Premul),
                    pixels + top * width * 4,
                    width * 4
                );
                surface.Canvas.Translate(0, -top);
                a_Raster.Draw(surface.Canvas);
            }
        );
        return pixels;
    }

    public void Free()
    {
        if (m_Drawing is { IsCompletedSuccessfully: true })
            NativeMemory.Free((void*)m_Drawing.Result);
        m_Drawing = null;
        if (m_Sprite != null)
            Rlgl.UnloadTexture(m_Sprite.Texture);
        m_Sprite = null;
    }
}
