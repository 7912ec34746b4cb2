namespace Pobbles.Engine;

/// <summary>One glyph of a laid-out text, in canvas units from the text's top left. Y is the baseline.</summary>
public struct Glyph
{
    public ushort Id;
    public byte Face;
    public bool Slanted;
    public float X,
        Y,
        Size;
    public Colour? Colour;

    /// <summary>The index of its character in the source string.</summary>
    public int Index;
}
