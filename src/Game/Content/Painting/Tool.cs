namespace Pobbles.Game;

/// <summary>A toolbar button that chooses how strokes are painted.</summary>
public sealed class Tool : Button
{
    [Authored]
    bool m_CreatePaintLines;

    [Authored]
    bool m_Erases;

    [Authored]
    bool m_Stamps;

    [Authored]
    float m_Opacity = 1;

    [Authored]
    float m_WidthFactor = 1;

    /// <summary>Whether its strokes drip.</summary>
    public bool CreatePaintLines => m_CreatePaintLines;
    public bool Erases => m_Erases;

    /// <summary>Whether it places pictures instead of drawing strokes.</summary>
    public bool Stamps => m_Stamps;
    public float Opacity => m_Opacity;

    /// <summary>Multiplies the chosen thickness.</summary>
    public float WidthFactor => m_WidthFactor;
}

/// <summary>A toolbar button that chooses a colour, or for the stamp tool its icon.</summary>
public sealed class ToolContent : Button
{
    [Authored]
    Colour m_Value;

    public Colour value => m_Value;
}

/// <summary>A toolbar button that chooses the width of strokes, and shows it as a dot in the current colour.</summary>
public sealed class ThicknessSize : Button
{
    [Authored]
    float m_Value;
    Image m_Dot;

    /// <summary>In canvas units.</summary>
    public float value => m_Value;

    public void ShowColour(Colour a_Colour) => m_Dot.Tint = a_Colour;
}
