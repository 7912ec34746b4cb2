/*
 * Drives a quiz frame by frame in a window whose loop is not running. StartQuiz prepares the
 * game's objects and a quiz; NextQuestion then times the change of question, and Painting times a
 * growing stroke on a full board. Both advance the game through Frame, which opens the shared
 * window on its first use. Nothing happens between calls of Frame, so whatever needs frames to
 * take effect has to be followed by them.
 */
using System.Numerics;
using Pobbles.Desktop;
using Pobbles.Game;

namespace Pobbles.Benchmarks;

/// <summary>The quiz in the real window: whole frames, including drawing.</summary>
static class QuizScreens
{
    const string PACKAGE = "QuizFiles/ProfZuv/Primary3ProfZuv";
    const int STROKES = 300;
    const int POINTS_PER_STROKE = 60;
    const int FRAMES = 200;

    /// <summary>
    /// Lazy, so that no window opens when the filter leaves out both figures.
    /// </summary>
    static readonly Lazy<Window> s_Window = new(Open);

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        [("Quiz: next question", NextQuestion), ($"Quiz: a frame of painting over {STROKES} strokes", Painting)];

    static string NextQuestion()
    {
        QuizManager player = StartQuiz();
        List<double> times = [];
        while (true)
        {
            // Answering and its frame stay outside the timer, which covers only the change of
            // question and the first frame that shows it. The last question is answered but has no
            // change to time, so the loop ends before the timer.
            AnswerAnything(player);
            if (player.CurrentQuestionNumber > player.QuizTimeDuration / Constants.QUIZ_TIME_PER_QUESTION)
                return $"{times.Average(), 8:0.0} ms on average, {times.Max():0.0} at worst";
            times.Add(
                Timing.Fastest(
                    1,
                    () =>
                    {
                        player.DisplayNextQuestion();
                        Frame();
                    }
                )
            );
        }
    }

    static string Painting()
    {
        QuizManager player = StartQuiz();
        player.TogglePaintingMode();
        Frame();
        PaintingManager board = player.Owner.Below<PaintingManager>()!;
        // Fills the board with 300 strokes of 60 points, 18000 in all, before anything is timed.
        for (int stroke = 0; stroke < STROKES; stroke++)
        {
            Vector2 start = new(Chance.Between(100, 700), Chance.Between(150, 550));
            board.StartDrawingNewLine(start);
            for (int point = 0; point < POINTS_PER_STROKE; point++)
                board.ContinueDrawingCurrentLine(Wave(start, point));
        }
        Vector2 from = new(60, 360);
        board.StartDrawingNewLine(from);
        Frame();
        // Each timed frame adds one point to the same stroke, which grows from x 60 to 1055.
        // Fastest with a single run serves as a plain stopwatch here.
        double total = Enumerable.Range(0, FRAMES).Sum(a_Point => Timing.Fastest(1, () => Paint(a_Point)));
        // The same number of frames on a cleared board gives the cost of the rest of the screen,
        // to compare with the first figure.
        board.CleanScreen();
        double atRest = Enumerable.Range(0, FRAMES).Sum(_ => Timing.Fastest(1, Frame));
        return $"{total / FRAMES, 8:0.0} ms; {atRest / FRAMES:0.0} with an empty board";

        void Paint(int a_Point)
        {
            board.ContinueDrawingCurrentLine(Wave(from, a_Point));
            Frame();
        }
    }

    /// <summary>
    /// Each step goes 5 to the right, and a whole wave takes about 31 steps with a height of 60
    /// either way.
    /// </summary>
    static Vector2 Wave(Vector2 a_Start, int a_Step) => a_Start + new Vector2(a_Step * 5, 60 * MathF.Sin(a_Step / 5f));

    static void Frame() => s_Window.Value.Frame(1 / 60f);

    static Window Open()
    {
        // Waiting here keeps the reading of sprites out of the timed frames.
        Sprites.ReadAhead().Wait();
        return new("Benchmarks") { Uncapped = true, DrawInterface = new Painter().Draw };
    }

    static QuizManager StartQuiz()
    {
        // Opens the window before any template is made. The two checks below let a second figure
        // reuse the objects of the first.
        Frame();
        if (UIManager.Instance == null)
            Templates.Make("ScreenBasics");
        if (ScolaContentManager.SlowAccessInstance == null)
            Templates.Make(nameof(ScolaContentManager));
        ScolaContentManager content = ScolaContentManager.Instance!;
        content.LoadQuizContentFromResources(PACKAGE, null, ScolaContentAccessType.Tutorial);
        // Gives the loaded content one and a half seconds of game time before it starts.
        for (int i = 0; i < 90; i++)
            Frame();
        content.StartContent();
        Frame();
        return content.QuizManager;
    }

    static void AnswerAnything(QuizManager a_Player)
    {
        // Covers both kinds of question: the first choice is picked if there are choices, and
        // every text field gets a text. Whether the answer is right does not matter.
        if (a_Player.CurrentQuestion is ScolaQuestionMC choices)
            a_Player.SetMCAnswer(choices.mcAnswerData[0].id);
        foreach (TextField field in a_Player.Owner.AllBelow<TextField>())
            field.Text = "1";
        a_Player.ConfirmAnswer();
        Frame();
    }
}
