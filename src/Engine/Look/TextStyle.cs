namespace Pobbles.Engine;

/// <summary>A text style. Sizes are in canvas units; Line is the line spacing as a multiple of Size.</summary>
public sealed record TextStyle
{
    public float Size { get; init; } = 21;
    public int Weight { get; init; } = 700;
    public float Line { get; init; } = 1.2f;
    public Colour Colour { get; init; } = new(0x2A, 0x23, 0x50);

    /// <summary>The width of the outline; 0 for none.</summary>
    public float Outline { get; init; }
    public Colour OutlineColour { get; init; } = new(0x2A, 0x23, 0x50);

    /// <summary>The downward offset of the soft shadow; 0 for none.</summary>
    public float Shadow { get; init; }
    public Colour ShadowColour { get; init; } = new(0x2A, 0x23, 0x50, 110);
}
