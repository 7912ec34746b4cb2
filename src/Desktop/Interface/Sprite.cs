namespace Pobbles.Desktop;

/// <summary>A picture on a texture of the graphics card, in pixels. Left and Top: where its corner lies from its place.</summary>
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

    /// <summary>Of a stretching part: what lies outside its object, and its corners.</summary>
    public PartSize Part;
    public bool Hollow;
}
