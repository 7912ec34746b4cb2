/*
 * Draws one picture on worker threads and keeps it as a texture of its own. Each call of At
 * uploads a finished result, starts a drawing if the size has changed, and returns the sprite at
 * hand, which may be null or of an earlier size. At most one task is pending; its result is
 * unmanaged memory that Upload or Free must release.
 */
using System.Runtime.InteropServices;
using Raylib_cs;
using SkiaSharp;

namespace Pobbles.Desktop;

/// <summary>
/// A sprite with its own texture, rasterised in parallel strips. After a resize the old texture is shown until the new one is
/// ready. Only the program's first frame waits, so that it shows the title.
/// </summary>
sealed unsafe class LargePicture(Drawing a_Drawing, string a_Family)
{
    const int STRIP_HEIGHT = 48,
        KEEP_MILLISECONDS = 3000;

    Sprite? m_Sprite;
    Task<nint>? m_DrawTask;
    (int Width, int Height) m_Wanted;
    long m_LastUse = Environment.TickCount64;

    /// <summary>
    /// Also true when a finished result still waits for its upload, or when the drawing failed.
    /// </summary>
    public bool Ready => m_DrawTask is null or { IsCompleted: true };
    public bool Unneeded => Ready && Environment.TickCount64 - m_LastUse > KEEP_MILLISECONDS;
    public long Bytes => m_Sprite == null ? 0 : m_Sprite.Width * m_Sprite.Height * 4L;

    public Sprite? At(int a_Width, int a_Height, float a_Round, bool a_Extended)
    {
        m_LastUse = Environment.TickCount64;
        if (m_DrawTask is { IsCompleted: true })
            Upload(m_DrawTask);
        // m_Wanted must not change while a task is pending, because Upload takes the texture's
        // size from it. After a failure, the same size is not tried again until another was
        // wanted.
        if (m_DrawTask != null || m_Wanted == (a_Width, a_Height))
            return m_Sprite;
        m_Wanted = (a_Width, a_Height);
        m_DrawTask = Task.Run(() => Draw(a_Drawing.Whole(a_Family, a_Width, a_Height, a_Round, a_Extended)));
        if (Clock.Frame == 1)
        {
            // WaitAny does not throw if the task fails, so Upload can log the error.
            Task.WaitAny(m_DrawTask);
            Upload(m_DrawTask);
        }
        return m_Sprite;
    }

    void Upload(Task<nint> a_Done)
    {
        // Cleared first, so that Free releases the old texture but not the pixels about to be
        // uploaded.
        m_DrawTask = null;
        if (!a_Done.IsCompletedSuccessfully)
        {
            Log.Error($"A picture cannot be drawn: {a_Done.Exception?.InnerException?.Message}");
            return;
        }
        Free();
        m_Sprite = new()
        {
            Texture = GpuTextures.Make(m_Wanted.Width, m_Wanted.Height, (void*)a_Done.Result),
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
        // A height of 100 gives (100 + 47) / 48 = 3 strips, of 48, 48 and 4 rows. They write to
        // separate rows of one buffer, so no lock is needed.
        Parallel.For(
            0,
            (height + STRIP_HEIGHT - 1) / STRIP_HEIGHT,
            a_Index =>
            {
                int top = a_Index * STRIP_HEIGHT;
                using SKSurface surface = SKSurface.Create(
                    new SKImageInfo(width, Math.Min(STRIP_HEIGHT, height - top), SKColorType.Rgba8888, SKAlphaType.Premul),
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
        if (m_DrawTask is { IsCompletedSuccessfully: true })
            NativeMemory.Free((void*)m_DrawTask.Result);
        m_DrawTask = null;
        if (m_Sprite != null)
            Rlgl.UnloadTexture(m_Sprite.Texture);
        m_Sprite = null;
    }
}
