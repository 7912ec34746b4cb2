using SkiaSharp;

namespace Pobbles.Engine;

/// <summary>
/// An image created at run time: a decoded file, a drawing made by code, a video frame or a camera's target. Pixels are RGBA with
/// premultiplied alpha, top row first. Call <see cref="Refresh"/> after changing them.
/// </summary>
public sealed class Texture : IDisposable
{
    const int MAX_SIZE = 8192;

    public Texture(int a_Width, int a_Height, byte[]? a_Pixels = null)
    {
        if (a_Width is < 1 or > MAX_SIZE || a_Height is < 1 or > MAX_SIZE)
        {
            throw new ArgumentOutOfRangeException(
                nameof(a_Width),
                $"A texture has 1 to {MAX_SIZE} pixels each way, not {a_Width} x {a_Height}."
            );
        }

        Width = a_Width;
        Height = a_Height;
        Pixels = a_Pixels;
    }

    public int Width { get; }
    public int Height { get; }

    /// <summary>Null if the texture exists only on the GPU.</summary>
    public byte[]? Pixels { get; }

    /// <summary>Incremented on each change, so that the renderer knows when to upload the pixels again.</summary>
    public int Version { get; private set; } = 1;

    /// <summary>The id of the GPU texture that a camera rendered into; otherwise 0.</summary>
    public uint GpuId { get; set; }

    /// <summary>True if the GPU texture has its bottom row first, as render targets do.</summary>
    public bool IsBottomUp { get; set; }

    /// <summary>Raised by <see cref="Dispose"/>, so that the renderer can free its copy.</summary>
    public event Action? Disposed;
    public bool IsDisposed { get; private set; }

    public void Refresh() => Version++;

    public void Dispose()
    {
        if (IsDisposed)
            return;
        IsDisposed = true;
        Disposed.Raise();
    }

    /// <summary>
    /// Decodes a PNG, JPG or WEBP file and scales it down to at most a_MaxSize pixels per side. Returns null if the data is not a
    /// valid image. Thread-safe.
    /// </summary>
    public static Texture? Decode(ReadOnlySpan<byte> a_File, int a_MaxSize = 2048)
    {
        using SKData data = SKData.CreateCopy(a_File);
        using SKCodec codec = SKCodec.Create(data);
        if (codec == null || codec.Info.Width < 1 || codec.Info.Height < 1)
            return null;
        // Reject huge images before allocating their pixels.
        if ((long)codec.Info.Width * codec.Info.Height > 64_000_000)
            return null;

        using SKBitmap whole = SKBitmap.Decode(
            codec,
            new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Premul)
        );
        if (whole == null)
            return null;
        float scale = Math.Min(1, a_MaxSize / (float)Math.Max(whole.Width, whole.Height));
        if (scale == 1)
            return new(whole.Width, whole.Height, whole.Bytes);
        using SKBitmap small = whole.Resize(
            new SKImageInfo(
                Math.Max(1, (int)(whole.Width * scale)),
                Math.Max(1, (int)(whole.Height * scale)),
                SKColorType.Rgba8888,
                SKAlphaType.Premul
            ),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
        );
        return small == null ? null : new(small.Width, small.Height, small.Bytes);
    }

    /// <summary>Draws into the pixels and calls <see cref="Refresh"/>.</summary>
    public unsafe void Draw(Action<SKCanvas> a_Draw)
    {
        if (Pixels == null)
            throw new InvalidOperationException("This texture exists only on the GPU.");
        fixed (byte* pixels = Pixels)
        {
            using SKSurface surface = SKSurface.Create(
                new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul),
                (nint)pixels,
                Width * 4
            );
            a_Draw(surface.Canvas);
        }
        Refresh();
    }

    /// <summary>Encodes the pixels as a PNG file.</summary>
    public byte[] Encode()
    {
        if (Pixels == null)
            throw new InvalidOperationException("This texture exists only on the GPU.");
        using SKImage image = SKImage.FromPixelCopy(
            new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul),
            Pixels
        );
        return image.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    /// <summary>Creates a transparent texture with pixels to draw on.</summary>
    public static Texture Blank(int a_Width, int a_Height) => new(a_Width, a_Height, new byte[a_Width * a_Height * 4]);
}
