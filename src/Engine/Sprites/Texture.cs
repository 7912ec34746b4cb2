using SkiaSharp;

namespace Pobbles.Engine;

/// <summary>
/// A picture made at run time: decoded, drawn by code, a frame of a video, or what a camera sees.
/// Pixels are red, green, blue, alpha, multiplied by alpha, from the top; call <see cref="Refresh"/> after changing them.
/// </summary>
public sealed class Texture : IDisposable
{
    const int LARGEST = 8192;

    public Texture(int a_Width, int a_Height, byte[]? a_Pixels = null)
    {
        if (a_Width is < 1 or > LARGEST || a_Height is < 1 or > LARGEST)
        {
            throw new ArgumentOutOfRangeException(
                nameof(a_Width),
                $"A texture has 1 to {LARGEST} pixels each way, not {a_Width} x {a_Height}."
            );
        }

        (Width, Height, Pixels) = (a_Width, a_Height, a_Pixels);
    }

    public int Width { get; }
    public int Height { get; }

    /// <summary>None when the picture exists only on the graphics card.</summary>
    public byte[]? Pixels { get; }

    /// <summary>Counts the changes, so that whoever draws it knows when to take it anew.</summary>
    public int Version { get; private set; } = 1;

    /// <summary>The graphics card's number for it; 0 without a window.</summary>
    public uint Card { get; set; }

    /// <summary>The card's first row is the lowest, as in what a camera draws.</summary>
    public bool FromBelow { get; set; }

    /// <summary>Told when nobody needs it any more, so that the card can forget it too.</summary>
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

    /// <summary>Decodes a PNG, JPG or WEBP file, made smaller when it is too large; none when it is no picture. Any thread may do it.</summary>
    public static Texture? Decode(ReadOnlySpan<byte> a_File, int a_Largest = 2048)
    {
        using SKData data = SKData.CreateCopy(a_File);
        using SKCodec codec = SKCodec.Create(data);
        // The size is known before memory is taken for the pixels.
        if (
            codec == null
            || codec.Info.Width < 1
            || codec.Info.Height < 1
            || (long)codec.Info.Width * codec.Info.Height > 64_000_000
        )
        {
            return null;
        }

        using SKBitmap whole = SKBitmap.Decode(
            codec,
            new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Premul)
        );
        if (whole == null)
            return null;
        float scale = Math.Min(1, a_Largest / (float)Math.Max(whole.Width, whole.Height));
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

    /// <summary>Draws into the picture's pixels.</summary>
    public unsafe void Draw(Action<SKCanvas> a_Draw)
    {
        if (Pixels == null)
            throw new InvalidOperationException("This picture exists only on the graphics card.");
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

    /// <summary>The picture as a PNG file.</summary>
    public byte[] Encode()
    {
        if (Pixels == null)
            throw new InvalidOperationException("This picture exists only on the graphics card.");
        using SKImage image = SKImage.FromPixelCopy(
            new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul),
            Pixels
        );
        return image.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    /// <summary>An empty picture with pixels to draw on.</summary>
    public static Texture Blank(int a_Width, int a_Height) => new(a_Width, a_Height, new byte[a_Width * a_Height * 4]);
}
