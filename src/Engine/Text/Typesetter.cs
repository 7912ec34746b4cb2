using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Lays out rich text and breaks it into lines.</summary>
public sealed class Typesetter
{
    /// <summary>
    /// Slightly more than the cap height, as a fraction of the font size. Used to centre text vertically in its line.
    /// </summary>
    const float CAP_HEIGHT = .67f;

    /// <summary>A run of characters in one style, up to the next space, line break or tag.</summary>
    readonly record struct Piece(Word Word, TextRun Run, byte Face, bool Space, bool Break, int Start);

    readonly TextBlock m_Block = new();
    readonly List<Piece> m_Pieces = [];
    readonly float m_Size,
        m_LineHeight,
        m_Width;
    float m_X,
        m_Y,
        m_Widest;
    int m_LineStart;

    Typesetter(string a_Text, TextStyle a_Style, float a_Width, float a_Size, bool a_Plain)
    {
        m_Size = a_Size;
        m_LineHeight = a_Style.Line * a_Size;
        m_Width = a_Width;
        Split(a_Text, new() { Weight = a_Style.Weight, Size = a_Size }, a_Plain ? null : new());
        FillLines();
        m_Block.Size = new(m_Widest, m_Y);
    }

    /// <summary>Lays out a text, wrapping it at a_Width.</summary>
    /// <remarks>
    /// a_Align is 0 for left, 0.5 for centred and 1 for right. A positive a_Size overrides the style's size.
    /// a_Plain treats tags as literal text.
    /// </remarks>
    public static TextBlock Set(
        string a_Text,
        TextStyle a_Style,
        float a_Width = float.MaxValue,
        float a_Align = 0,
        float a_Size = 0,
        bool a_Plain = false
    )
    {
        Typesetter setter = new(a_Text, a_Style, a_Width, a_Size > 0 ? a_Size : a_Style.Size, a_Plain);
        if (a_Align > 0)
            setter.Align(a_Align);
        return setter.m_Block;
    }

    void Split(string a_Text, TextRun a_Run, TextTags? a_Tags)
    {
        int start = 0;
        void End(int a_End, TextRun a_Format, bool a_Space = false, bool a_Break = false)
        {
            if (a_End == start && !a_Space && !a_Break)
                return;
            byte face = Fonts.Nearest(a_Format.Weight);
            m_Pieces.Add(new(Fonts.Shape(face, a_Text[start..a_End]), a_Format, face, a_Space, a_Break, start));
        }
        for (int i = 0; i < a_Text.Length; i++)
        {
            char c = a_Text[i];
            TextRun before = a_Run;
            int length = 1;
            // Imported texts may contain \r, which is skipped.
            if (c is ' ' or '\t' or '\n' or '\r')
                End(i, before, c is ' ' or '\t', c == '\n');
            else if (c == '<' && a_Tags != null && a_Tags.Read(a_Text, i, ref a_Run, out length))
                End(i, before);
            else
                continue;
            start = i + length;
            i = start - 1;
        }
        End(a_Text.Length, a_Run);
    }

    void FillLines()
    {
        float space = 0;
        for (int first = 0; first < m_Pieces.Count; )
        {
            // The style may change within a word; such pieces stay on one line.
            int last = first;
            float width = 0;
            while (true)
            {
                width += m_Pieces[last].Word.Width * m_Pieces[last].Run.Size;
                if (m_Pieces[last].Space || m_Pieces[last].Break || last + 1 == m_Pieces.Count)
                    break;
                last++;
            }
            if (m_X > 0 && m_X + space + width > m_Width + .01f)
                EndLine();
            else
                m_X += space;
            for (int i = first; i <= last; i++)
                Add(m_Pieces[i], width > m_Width);
            Piece end = m_Pieces[last];
            space = end.Space ? Fonts.Shape(end.Face, " ").Width * end.Run.Size : 0;
            if (end.Break)
                EndLine();
            first = last + 1;
        }
        // Trailing spaces count, so that the caret advances when a space is typed.
        m_X += space;
        EndLine();
    }

    void Add(in Piece a_Piece, bool a_MayBreak)
    {
        Word word = a_Piece.Word;
        TextRun run = a_Piece.Run;
        for (int i = 0; i < word.Ids.Length; i++)
        {
            float advance = word.Advances[i] * run.Size;
            if (a_MayBreak && m_X > 0 && m_X + advance > m_Width + .01f)
                EndLine();
            m_Block.m_Glyphs.Add(
                new()
                {
                    Id = word.Ids[i],
                    Face = a_Piece.Face,
                    Slanted = run.Slanted,
                    Size = run.Size,
                    Colour = run.Colour,
                    X = m_X + word.X[i] * run.Size,
                    Y = -run.Rise * m_Size - word.Y[i] * run.Size,
                    Index = a_Piece.Start + word.Index[i],
                }
            );
            m_X += advance;
        }
    }

    void EndLine()
    {
        float baseline = m_Y + (m_LineHeight + CAP_HEIGHT * m_Size) / 2;
        foreach (ref Glyph glyph in GlyphsFrom(m_LineStart))
            glyph.Y += baseline;
        m_Block.m_Lines.Add(new(m_X, baseline));
        m_LineStart = m_Block.m_Glyphs.Count;
        m_Widest = MathF.Max(m_Widest, m_X);
        m_Y += m_LineHeight;
        m_X = 0;
    }

    void Align(float a_Align)
    {
        int line = 0;
        foreach (ref Glyph glyph in GlyphsFrom(0))
        {
            while (line < m_Block.m_Lines.Count - 1 && glyph.Y > m_Block.m_Lines[line].Baseline + m_LineHeight / 2)
                line++;
            glyph.X += (m_Widest - m_Block.m_Lines[line].Width) * a_Align;
        }
    }

    Span<Glyph> GlyphsFrom(int a_From) => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(m_Block.m_Glyphs)[a_From..];
}
