/*
 * Lays out one page of a lesson in the constructor and paints it later in Draw. The layout methods
 * move m_Y down the page row by row and queue closures in m_Drawing, while the boxes to type into
 * are collected in Inputs. If the rows end too low, both lists are cleared and the page is laid
 * out again at a smaller scale. Draw paints the header first and then runs the closures in the
 * order they were queued, so later ones cover earlier ones.
 */
using SkiaSharp;

namespace Pobbles.Servers;

enum LessonStage
{
    Idea,
    Watch,
    Together,
    Try,
}

/// <summary>A page of a lesson, laid out on the 800 by 560 units that the game gives it.</summary>
sealed class LessonPage
{
    public const int WIDTH = 800;
    public const int HEIGHT = 560;

    /// <summary>
    /// Only the bitmap is enlarged, to 1600 by 1120 pixels. The layout and the boxes in Inputs stay
    /// in page units.
    /// </summary>
    const int PIXELS_PER_UNIT = 2;
    const float MARGIN = 16;
    const float HEADER_HEIGHT = 50;
    /// <summary>
    /// The header ends at 16 + 50 = 66, and one more margin makes 82, so this must follow when
    /// either of those changes.
    /// </summary>
    const float CONTENT_TOP = 82;
    const float TEXT_WIDTH = 700;
    const float LARGE_TEXT = 32;
    const float STEP_TEXT = 27;
    const float SMALLEST_SCALE = .6f;
    const string GREEN = "#18833F";

    /// <summary>
    /// Indexed by the number of the LessonStage, so the entries must keep the order of the enum.
    /// </summary>
    static readonly (string Label, string Colour)[] s_Stages =
    [
        ("The idea", "#15798A"),
        ("Watch me", "#2868D8"),
        ("Together", "#7352C7"),
        ("Your turn", "#B85A12"),
    ];

    readonly Subtopic m_Subtopic;
    readonly LessonStage m_Stage;
    readonly int m_Step;
    readonly bool m_ShowsAnswers;
    readonly List<Action<Clay>> m_Drawing = [];

    // Layout state: the factor on all sizes, and the top of the next row.
    float m_Scale;
    float m_Y;

    /// <param name="a_Question">Null for the page that shows the idea.</param>
    /// <param name="a_Step">The index of the step to fill in, on a page that is done together.</param>
    public LessonPage(
        string a_Name,
        Subtopic a_Subtopic,
        LessonStage a_Stage,
        Question? a_Question,
        int a_Step,
        bool a_ShowsAnswers
    )
    {
        Name = a_Name;
        m_Subtopic = a_Subtopic;
        m_Stage = a_Stage;
        m_Step = a_Step;
        // A page to watch shows its answers whatever the caller asks for, so it has no input
        // boxes.
        m_ShowsAnswers = a_ShowsAnswers || a_Stage == LessonStage.Watch;
        // Hidden answers take up their room too, so both pages of a section get the same scale.
        for (m_Scale = 1; m_Scale >= SMALLEST_SCALE && !Fits; m_Scale -= .04f)
        {
            // Without this, the boxes and drawings of the larger attempt would stay under the new
            // ones. The loop lowers m_Scale once more after the attempt that fits, so closures
            // must capture sizes worked out during layout and not read m_Scale.
            m_Drawing.Clear();
            Inputs.Clear();
            m_Y = CONTENT_TOP;
            if (a_Question == null)
                LayOutIdea();
            else
                LayOut(a_Question);
            // Rows may reach down to 560 - 8 = 552. This also ends the loop, and it stays false if
            // the last attempt is still too long.
            Fits = m_Y <= HEIGHT - MARGIN / 2;
        }
    }

    public string Name { get; }

    /// <summary>The boxes into which the child types.</summary>
    public List<SKRect> Inputs { get; } = [];

    /// <summary>False if the content runs off the page even at the smallest text size.</summary>
    public bool Fits { get; }

    /// <summary>Returns a PNG file.</summary>
    public byte[] Draw()
    {
        using SKSurface surface = SKSurface.Create(
            new SKImageInfo(WIDTH * PIXELS_PER_UNIT, HEIGHT * PIXELS_PER_UNIT, SKColorType.Rgba8888, SKAlphaType.Premul)
        );
        surface.Canvas.Scale(PIXELS_PER_UNIT);
        surface.Canvas.Clear(SKColor.Parse(Clay.PAPER));
        Clay clay = new(surface.Canvas);
        (string label, string colour) = s_Stages[(int)m_Stage];
        clay.Block(MARGIN, MARGIN, WIDTH - 2 * MARGIN, HEADER_HEIGHT, colour, 20, 5);
        clay.Block(MARGIN + 8, MARGIN + 7, 150, HEADER_HEIGHT - 14, Clay.WHITE, 14, 0);
        // The white label runs from 24 to 174, so 16 + 83 = 99 is its middle. The name is centred
        // on 478 and at most 570 wide, which keeps it between 193 and 763.
        clay.Text(label, MARGIN + 83, MARGIN + HEADER_HEIGHT / 2, 26, colour);
        clay.FittedText(m_Subtopic.Name, 478, MARGIN + HEADER_HEIGHT / 2, 30, 570, Clay.WHITE);
        m_Drawing.ForEach(a_Draw => a_Draw(clay));
        return Picture.Encode(surface);
    }

    void LayOutIdea()
    {
        AddPicture(m_Subtopic.IdeaPicture, .98f);
        foreach (string sentence in Question.Sentences(m_Subtopic.Idea))
            AddRow(LessonText.Plain(sentence), LARGE_TEXT - 2);
        m_Y += MARGIN;
        AddRow(LessonText.Plain(m_Subtopic.Aim), STEP_TEXT, a_IsVisible: m_ShowsAnswers, a_Colour: GREEN);
    }

    void LayOut(Question a_Question)
    {
        AddRow(LessonText.Plain(a_Question.Ask), LARGE_TEXT);
        if (a_Question.Picture != "")
            AddPicture(a_Question.Picture, .92f);
        // Alone, the child answers first and then compares with the steps. With help, the steps lead to the answer.
        if (m_Stage == LessonStage.Try)
            AddAnswer(a_Question, a_IsAsked: true);
        m_Y += MARGIN / 2;
        // Here the steps themselves contain blanks, and the answer is added after them by the
        // other method.
        if (m_Stage == LessonStage.Together)
        {
            LayOutStepsTogether(a_Question);
            return;
        }
        foreach ((int index, string step) in Question.Sentences(a_Question.Because).Index())
            AddStep(index + 1, LessonText.Plain(step), a_IsVisible: m_ShowsAnswers);
        if (m_Stage == LessonStage.Watch)
            AddAnswer(a_Question, a_IsAsked: true);
    }

    /// <summary>Earlier steps are shown solved, and later ones only keep their room. The last page asks for the answer.</summary>
    void LayOutStepsTogether(Question a_Question)
    {
        // With steps 0 and 2 to fill in, the page for step 0 is not the last: it shows step 0
        // alone and a "?" for the answer. The page for step 2 asks for the answer too, and once
        // answers are shown it also reveals the steps after 2.
        bool isLastPage = m_Step == LessonText.StepsToFillIn(a_Question)[^1];
        foreach ((int index, string step) in Question.Sentences(a_Question.Because).Index())
        {
            LessonWord[] words = index == m_Step ? LessonText.WithBlank(step, a_Question) : LessonText.Plain(step);
            AddStep(index + 1, words, a_IsVisible: index <= m_Step || (isLastPage && m_ShowsAnswers));
        }
        AddAnswer(a_Question, a_IsAsked: isLastPage);
    }

    void AddAnswer(Question a_Question, bool a_IsAsked)
    {
        // A question without choices gives an empty first row, which takes no height, so only the
        // line to complete appears.
        m_Y += MARGIN / 2;
        LessonWord[] choices = LessonText.Choices(a_Question);
        LessonWord[] words = LessonText.AnswerLine(a_Question);
        AddRow(a_IsAsked ? choices : LessonText.Unanswered(choices), STEP_TEXT);
        AddRow(a_IsAsked ? words : LessonText.Unanswered(words), LARGE_TEXT);
    }

    void AddPicture(string a_Description, float a_Scale)
    {
        float scale = a_Scale * m_Scale;
        // Captured now, because m_Y has moved on by the time the closure runs.
        float top = m_Y + 2;
        m_Drawing.Add(a_Clay =>
            a_Clay.Moved((WIDTH - Picture.WIDTH * scale) / 2, top, scale, () => Picture.DrawCard(a_Clay, a_Description))
        );
        m_Y += Picture.HEIGHT * scale + 12;
    }

    void AddStep(int a_Number, LessonWord[] a_Words, bool a_IsVisible)
    {
        const float LEFT = 78;
        float size = STEP_TEXT * m_Scale;
        // The middle of the first line, taken before AddRow moves m_Y, so the number stays beside
        // that line when the step wraps.
        float y = m_Y + LineHeight(a_Words, size) / 2;
        if (a_IsVisible)
        {
            m_Drawing.Add(a_Clay => a_Clay.Ball(LEFT - 26, y, size * .55f, s_Stages[(int)m_Stage].Colour, 0));
            m_Drawing.Add(a_Clay => a_Clay.Text($"{a_Number}", LEFT - 26, y, size * .8f, Clay.WHITE));
        }
        // Passes the unscaled size, since AddRow applies m_Scale itself. Hidden steps go through
        // here too, to move m_Y by the same amount.
        AddRow(a_Words, STEP_TEXT, a_IsVisible, a_Left: LEFT);
    }

    /// <summary>Adds words, wrapped into lines; centred unless <paramref name="a_Left"/> is given.</summary>
    void AddRow(LessonWord[] a_Words, float a_Size, bool a_IsVisible = true, string a_Colour = Clay.INK, float? a_Left = null)
    {
        float size = a_Size * m_Scale;
        float space = size * .26f;
        float height = LineHeight(a_Words, size);
        for (int start = 0, end; start < a_Words.Length; start = end)
        {
            // Takes as many words as fit, and at least one, so a word wider than the line cannot
            // stop the loop.
            end = start;
            float width = 0;
            while (end < a_Words.Length && (end == start || width + WidthOf(a_Words[end], size) <= TEXT_WIDTH))
                width += WidthOf(a_Words[end++], size) + space;
            // Moves the break back to the last place where one is allowed. If the line has no such
            // place, the break stays where the width ran out.
            int lineBreak = end;
            while (lineBreak > start && a_Words[lineBreak - 1].StaysWithNext)
                lineBreak--;
            if (lineBreak > start)
                end = lineBreak;
            LessonWord[] line = a_Words[start..end];
            // Each word is counted with a space after it, and the last space is taken off again.
            // Words of 100 and 60 with spaces of 8 start at (800 - 176 + 8) / 2 = 316 and end at
            // 484, equally far from both edges.
            float x = a_Left ?? (WIDTH - line.Sum(a_Word => WidthOf(a_Word, size) + space) + space) / 2;
            foreach (LessonWord word in a_IsVisible ? line : [])
            {
                AddWord(word, SKRect.Create(x, m_Y, WidthOf(word, size), height), size, a_Colour);
                x += WidthOf(word, size) + space;
            }
            m_Y += height;
        }
    }

    void AddWord(LessonWord a_Word, SKRect a_Room, float a_Size, string a_Colour)
    {
        // The pattern covers both kinds, so nothing is marked unless answers are shown. Until then
        // the right choice looks just like the wrong ones.
        bool isMarked = m_ShowsAnswers && a_Word.Kind is WordKind.Blank or WordKind.RightChoice;
        bool isInput = !m_ShowsAnswers && a_Word.Kind == WordKind.Blank;
        // Leaves 6 units between boxes side by side, besides the space, and 8 between boxes in
        // neighbouring lines.
        SKRect box = SKRect.Inflate(a_Room, -3, -4);
        if (a_Word.Kind != WordKind.Plain)
            m_Drawing.Add(a_Clay => a_Clay.Block(box.Left, box.Top, box.Width, box.Height, isMarked ? GREEN : Clay.WHITE, 10, 2));
        if (isInput)
            Inputs.Add(box);
        else
            m_Drawing.Add(a_Clay => a_Clay.Text(a_Word.Text, box.MidX, box.MidY, a_Size, isMarked ? Clay.WHITE : a_Colour));
    }

    /// <summary>
    /// One word in a box makes all lines of its row taller: at size 32, 56 units instead of about
    /// 42.
    /// </summary>
    static float LineHeight(LessonWord[] a_Words, float a_Size) =>
        a_Size * (a_Words.All(a_Word => a_Word.Kind == WordKind.Plain) ? 1.32f : 1.75f);

    /// <summary>
    /// Depends on the kind and text but not on whether answers are shown, so lines break at the
    /// same words on both pages. Boxes are at least three text sizes wide, 81 units at size 27.
    /// </summary>
    static float WidthOf(LessonWord a_Word, float a_Size)
    {
        float text = Clay.WidthOf(a_Word.Text, a_Size);
        return a_Word.Kind switch
        {
            WordKind.Plain => text,
            // The game's input fields keep their font and padding when the page's text shrinks.
            WordKind.Blank => Math.Max(Clay.WidthOf(a_Word.Text, STEP_TEXT) + 50, a_Size * 3),
            _ => Math.Max(text + a_Size * 1.2f, a_Size * 3),
        };
    }
}
