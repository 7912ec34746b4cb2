/*
 * Lays out one question as a page and draws it as an image. The constructor wraps the texts, fixes
 * the height of the answer row and computes the input boxes; drawing repeats the same layout from
 * those stored values. Parts places the pieces of the answer row for both, which keeps the boxes
 * the child writes in exactly on the blanks in the picture.
 */
using SkiaSharp;

namespace Pobbles.Servers;

/// <summary>A page of a lesson, laid out on the 800 by 560 units that the game gives it.</summary>
sealed class LessonPage
{
    const int WIDTH = 800,
        HEIGHT = 560;
    /// <summary>
    /// ROOM is the widest that a line of text may be, which leaves 50 units at each side.
    /// </summary>
    const float MIDDLE = WIDTH / 2f,
        ROOM = 700;
    const float TITLE = 76,
        LINE = 42,
        LETTERS = 33,
        SMALL_LINE = 33,
        SMALL_LETTERS = 26,
        GAP = 16,
        BETWEEN = 3 * GAP;
    const float PICTURE_SCALE = .86f;
    const int BLANK_WIDTH = 110,
        BLANK_HEIGHT = 52;

    readonly string m_Title;
    readonly Question m_Question;
    readonly bool m_IsAnswered;
    readonly string[] m_Asked,
        m_Explained;
    /// <summary>
    /// Top edge of the row with the choices or blanks.
    /// </summary>
    readonly float m_AnswerY;

    // Smaller where the choices are long.
    readonly float m_Letters = LETTERS;

    public LessonPage(string a_Name, string a_Title, Question a_Question, bool a_IsAnswered)
    {
        (Name, m_Title, m_Question, m_IsAnswered) = (a_Name, a_Title, a_Question, a_IsAnswered);
        m_Asked = Lines(a_Question.Ask, LETTERS);
        m_Explained = Lines(a_Question.Because, SMALL_LETTERS);
        // Has to match the way Draw moves down the page. One line without a picture gives 76 + 32
        // + 42 + 16 = 166; a picture takes its scaled height in addition.
        m_AnswerY =
            TITLE + GAP * 2 + m_Asked.Length * LINE + (a_Question.Picture == "" ? GAP : Picture.HEIGHT * PICTURE_SCALE + GAP);
        if (a_Question.IsChoice)
        {
            // Shrinks the letters, never enlarges them, until the choices and the gaps fit. Three
            // choices leave 700 − 96 = 604; if they are 755 wide, the factor is 0.8 and the size
            // 26.4.
            m_Letters *= Math.Min(
                1,
                (ROOM - BETWEEN * (a_Question.Choices.Length - 1))
                    / a_Question.Choices.Sum(a_Choice => Clay.WidthOf(a_Choice.Choice, LETTERS))
            );
        }

        // Comes last because Parts and the boxes read the fields set above. A choice has nothing
        // to write in, and neither has an answer page.
        Blanks =
            a_IsAnswered || a_Question.IsChoice
                ? []
                :
                [
                    .. Parts()
                        .Where(a_Part => a_Part.IsBlank)
                        .Select(a_Part => (a_Part.X, m_AnswerY, (float)BLANK_WIDTH, (float)BLANK_HEIGHT)),
                ];
    }

    public string Name { get; }

    /// <summary>Where the child writes.</summary>
    public (float X, float Y, float Width, float Height)[] Blanks { get; }

    public byte[] Draw()
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(WIDTH, HEIGHT, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear(SKColor.Parse(Clay.PAPER));
        Clay clay = new(surface.Canvas);
        clay.Block(GAP, GAP, WIDTH - 2 * GAP, TITLE - GAP, "#15798A", 20, 5);
        // A title too wide for ROOM is scaled down to fit instead of being wrapped.
        clay.Text(
            m_Title,
            MIDDLE,
            (TITLE + GAP) / 2,
            Math.Min(LETTERS, LETTERS * ROOM / Clay.WidthOf(m_Title, LETTERS)),
            Clay.WHITE
        );
        float y = TITLE + GAP * 2;
        foreach (string line in m_Asked)
        {
            clay.Text(line, MIDDLE, y + LINE / 2, LETTERS);
            y += LINE;
        }
        if (m_Question.Picture != "")
        {
            clay.Moved(
                MIDDLE - Picture.WIDTH * PICTURE_SCALE / 2,
                y,
                PICTURE_SCALE,
                () => Picture.DrawOn(surface.Canvas, m_Question.Picture)
            );
        }

        foreach ((string text, float x, bool isBlank) in Parts())
            DrawPart(clay, text, x, isBlank);
        if (m_IsAnswered)
        {
            // Follows the answer row, but moves up when the lines would pass the bottom margin.
            // With the row at 420 and two lines, 496 would be too low, so they start at 560 − 16 −
            // 66 = 478.
            y = Math.Min(m_AnswerY + BLANK_HEIGHT + GAP * 1.5f, HEIGHT - GAP - m_Explained.Length * SMALL_LINE);
            foreach (string line in m_Explained)
            {
                clay.Text(line, MIDDLE, y + SMALL_LINE / 2, SMALL_LETTERS, "#5D5785");
                y += SMALL_LINE;
            }
        }
        using SKPixmap pixels = surface.PeekPixels();
        return pixels.Encode(Picture.Quick)!.ToArray();
    }

    void DrawPart(Clay a_Clay, string a_Text, float a_X, bool a_IsBlank)
    {
        // A blank carries its answer as text, so on an answer page it counts as right, like a
        // choice that is among the answers.
        bool isRight = m_IsAnswered && m_Question.Answers.Contains(a_Text);
        float width = a_IsBlank ? BLANK_WIDTH : Clay.WidthOf(a_Text, m_Letters);
        if (a_IsBlank || m_Question.IsChoice)
        {
            // Choices get padding around their text, while a blank keeps the exact size given in
            // Blanks.
            a_Clay.Block(
                a_X - (a_IsBlank ? 0 : GAP),
                m_AnswerY,
                width + (a_IsBlank ? 0 : 2 * GAP),
                BLANK_HEIGHT,
                isRight ? "#18833F" : Clay.WHITE,
                12
            );
        }

        // Parts supplies the answer of a blank even on a question page; this condition keeps it
        // from being shown there.
        if (!a_IsBlank || m_IsAnswered)
            a_Clay.Text(a_Text, a_X + width / 2, m_AnswerY + BLANK_HEIGHT / 2f, m_Letters, isRight ? Clay.WHITE : Clay.INK);
    }

    /// <summary>The choices, or the line to complete, from left to right.</summary>
    IEnumerable<(string Text, float X, bool IsBlank)> Parts()
    {
        float gap = m_Question.IsChoice ? BETWEEN : GAP / 2;
        List<(string Text, bool IsBlank)> parts = [];
        if (m_Question.IsChoice)
            parts.AddRange(m_Question.Choices.Select(a_Choice => (a_Choice.Choice, false)));
        // Each "___" stands for the next answer, so Write may not have more of them than there are
        // answers. "3 + ___ = 7" gives "3 +", the blank and "= 7".
        foreach ((int index, string text) in m_Question.IsChoice ? [] : m_Question.Write.Split("___").Index())
        {
            if (index > 0)
                parts.Add((m_Question.Answers[index - 1], true));
            // A line that begins or ends with a blank yields an empty piece, which would otherwise
            // add a gap and shift the row.
            if (text.Trim() != "")
                parts.Add((text.Trim(), false));
        }
        float Width((string Text, bool IsBlank) a_Part) => a_Part.IsBlank ? BLANK_WIDTH : Clay.WidthOf(a_Part.Text, m_Letters);
        // Centres the row: widths of 50, 110 and 60 with two gaps of 8 make 236, so it starts at
        // 400 − 118 = 282.
        float x = MIDDLE - (parts.Sum(Width) + gap * (parts.Count - 1)) / 2;
        foreach ((string Text, bool IsBlank) part in parts)
        {
            // Only the returned position is rounded; x keeps its fraction, so rounding errors
            // don't add up along the row.
            yield return (part.Text, MathF.Round(x), part.IsBlank);
            x += Width(part) + gap;
        }
    }

    /// <summary>
    /// Fills each line with as many words as fit in ROOM at the given size and never breaks a word.
    /// Even an empty text gives one line, which still takes up height.
    /// </summary>
    static string[] Lines(string a_Text, float a_Size)
    {
        List<string> lines = [""];
        foreach (string word in a_Text.Split(' '))
        {
            string longer = lines[^1] == "" ? word : $"{lines[^1]} {word}";
            if (Clay.WidthOf(longer, a_Size) <= ROOM)
                lines[^1] = longer;
            else
                lines.Add(word);
        }
        return [.. lines];
    }
}
