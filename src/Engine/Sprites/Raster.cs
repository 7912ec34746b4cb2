using SkiaSharp;

namespace Pobbles.Engine;

/// <summary>Something to be drawn into so many pixels, once whoever shows it has room for it. Left and Top: where its corner lies.</summary>
public readonly record struct Raster(int Width, int Height, int Left, int Top, Action<SKCanvas> Draw);
