namespace Pobbles.Engine;

/// <summary>How a text is set. Sizes are canvas units; Line is the distance of the lines in sizes.</summary>
public sealed record TextStyle
{
    public float Size { get; init; } = 21;
    public int Weight { get; init; } = 700;
    public float Line { get; init; } = 1.2f;
    public Colour Colour { get; init; } = new(0x2A, 0x23, 0x50);

    /// <summary>Width of the line around each letter; 0 for none.</summary>
    public float Outline { get; init; }
    public Colour OutlineColour { get; init; } = new(0x2A, 0x23, 0x50);

    /// <summary>How far the soft shadow falls; 0 for none.</summary>
    public float Shadow { get; init; }
    public Colour ShadowColour { get; init; } = new(0x2A, 0x23, 0x50, 110);
}
