namespace Pobbles.Engine;

/// <summary>One letter of a laid out text, in canvas units from the text's upper left; Y is the baseline.</summary>
public struct Glyph
{
    public ushort Id;
    public byte Face;
    public bool Slanted;
    public float X,
        Y,
        Size;
    public Colour? Colour;

    /// <summary>Where the letter stands in the text.</summary>
    public int Index;
}
