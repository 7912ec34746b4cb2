using SkiaSharp;

namespace Pobbles.Engine;

/// <summary>
/// A deferred drawing of a given size in pixels. Left and Top are the offset of its corner from the draw position.
/// </summary>
public readonly record struct Raster(int Width, int Height, int Left, int Top, Action<SKCanvas> Draw);
