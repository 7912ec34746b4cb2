using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// A text laid out in lines. Layout is independent of the window, so lines break identically at every size and in tests.
/// </summary>
public sealed class TextBlock
{
    internal readonly List<Glyph> m_Glyphs = [];
    internal readonly List<TextLine> m_Lines = [];

    public IReadOnlyList<TextLine> Lines => m_Lines;
    public ReadOnlySpan<Glyph> Glyphs => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(m_Glyphs);
    public Vector2 Size { get; internal set; }

    /// <summary>The x position of the caret before a character index, in a one-line text.</summary>
    public float EdgeAt(int a_Index)
    {
        if (a_Index <= 0)
            return 0;
        foreach (ref readonly Glyph glyph in Glyphs)
        {
            if (glyph.Index >= a_Index)
                return glyph.X;
        }

        return Size.X;
    }

    /// <summary>The caret index that is nearest to an x position, in a one-line text.</summary>
    public int IndexAt(float a_X, int a_Length)
    {
        int index = 0;
        while (index < a_Length && a_X > (EdgeAt(index) + EdgeAt(index + 1)) / 2)
            index++;
        return index;
    }
}

/// <summary>The width of a line and its baseline's distance from the top.</summary>
public readonly record struct TextLine(float Width, float Baseline);
