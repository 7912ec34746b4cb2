namespace Pobbles.Desktop;

/// <summary>
/// A region of a GPU texture. Sizes are in pixels; Left and Top are the offset of its corner from the draw position.
/// </summary>
sealed class Sprite
{
    public static readonly Sprite Nothing = new();

    public uint Texture;
    public float U0,
        V0,
        U1,
        V1;
    public int Width,
        Height,
        Left,
        Top;

    /// <summary>Margins and corner size of a nine-slice sprite.</summary>
    public PartSize Part;
    public bool Hollow;
}
