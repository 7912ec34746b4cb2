/*
 * Measures what the interface costs the main thread, in two halves joined by printed text. Figures
 * only looks values up by name in s_Figures, which Playing.Start fills; Play and Run do the
 * measuring and print name=value lines. Run has the window draw its interface through Draw, which
 * adds to m_Drawing and m_Bytes, and Appear and Rest reset the totals they report before stepping
 * frames. The steps in Run depend on their order, because each starts from the screen that the one
 * before left.
 */
using System.Diagnostics;
using Pobbles.Desktop;
using Pobbles.Gallery;
using Pobbles.Game;

namespace Pobbles.Benchmarks;

/// <summary>The main thread's time for the interface of the running game, measured in a process of its own.</summary>
sealed class Screens : GameExhibit
{
    /// <summary>The argument that makes this program open the screens and print their figures.</summary>
    public const string ARGUMENT = "--screens";
    const int FRAMES = 300;
    const int ROWS = 200;
    /// <summary>
    /// Each name is both the key that Run prints and the key that Figures looks up, so both sides
    /// must use the same constant.
    /// </summary>
    const string HUD = "island's HUD at rest",
        CREATURE = "creature popup, first time",
        CREATURE_AGAIN = "creature popup again",
        FRIENDS = "200 friends, first time",
        SCROLLING = "200 friends, scrolling";

    /// <summary>
    /// One start serves all the figures: the first one asked for waits for the whole run, the
    /// others only read the dictionary.
    /// </summary>
    static readonly Lazy<Dictionary<string, string>> s_Figures = new(() => Playing.Start(ARGUMENT));

    readonly Painter m_Painter = new();
    double m_Drawing;
    long m_Bytes;

    static Window Window => Viewer.Current.Window;

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        new[] { HUD, CREATURE, CREATURE_AGAIN, FRIENDS, SCROLLING }.Select(a_What =>
            ($"Interface: {a_What}", (Measure)(() => s_Figures.Value.GetValueOrDefault(a_What, "not reached")))
        );

    public static void Play()
    {
        // Waiting here keeps the reading ahead out of the measured times.
        Sprites.ReadAhead().Wait();
        using Viewer viewer = new(new Options([]));
        viewer.Window.Uncapped = true;
        new Screens().Open(nameof(Screens));
    }

    protected override void Run()
    {
        // This must come before the first Settle, which waits until m_Painter is ready, while
        // m_Painter draws only through Draw.
        Window.DrawInterface = Draw;
        GameEntity_Flimbo creature = FlimboManager.Instance!.SpawnNewFlimbo(Era.StoneAge)!;
        Settle();
        Print(HUD, Rest());

        UIPopup_FlimboInfo popup = UIPopup_FlimboInfo.Instance!;
        Print(CREATURE, Appear(() => popup.Open(creature)));
        popup.Close();
        // The popup's closing has to play out first, or its frames would count towards the second
        // opening.
        Settle();
        Print(CREATURE_AGAIN, Appear(() => popup.Open(creature)));
        popup.Close();
        Settle();

        Click("Friends");
        Click("My friends");
        Settle();
        SocialList list = Scenes.Find<SocialList>()!;
        Print(FRIENDS, Appear(() => AddFriends(list)));
        Print(SCROLLING, Rest(() => list.Owner.Below<Scroll>()!.Push(40)));
    }

    static void AddFriends(SocialList a_List)
    {
        for (int number = 0; number < ROWS; number++)
        {
            SingleFriendData friend = new($"Friend{number}") { GameContentItem = new() { votes = number } };
            a_List.Add<UIFriendListResultItem>().SetupFriendListResultItem(SocialPopup.Instance!, friend);
        }
    }

    static void Print(string a_Figure, string a_Value) => Console.WriteLine($"{a_Figure}={a_Value}");

    /// <summary>
    /// Adds to the totals instead of setting them, so that Rest can sum many frames. Layout is not
    /// included in either total.
    /// </summary>
    void Draw(int a_Width, int a_Height)
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        Stopwatch watch = Stopwatch.StartNew();
        m_Painter.Draw(a_Width, a_Height);
        m_Bytes += GC.GetAllocatedBytesForCurrentThread() - before;
        m_Drawing += watch.Elapsed.TotalMilliseconds;
    }

    void Settle()
    {
        // Runs at least 40 frames, two thirds of a second of game time, and goes on for as long as
        // the painter is not ready.
        for (int i = 0; i < 40 || !m_Painter.Ready; i++)
            Window.Frame(1 / 60f);
    }

    /// <summary>
    /// Times a_Open just once, because a second call would find the screen already filled, and then
    /// adds the drawing of the one frame that follows.
    /// </summary>
    string Appear(Action a_Open)
    {
        m_Drawing = 0;
        double opening = Timing.Fastest(1, a_Open);
        Window.Frame(1 / 60f);
        // The text is put together before Settle, whose frames go on adding to m_Drawing.
        string figure = $"{opening + m_Drawing, 8:0.0} ms: {opening:0.0} opening + {m_Drawing:0.0} first picture";
        Settle();
        return figure;
    }

    /// <summary>
    /// Averages over FRAMES frames. a_Each runs before the layout is timed, so its own cost is left
    /// out, but the layout and drawing it causes are counted.
    /// </summary>
    string Rest(Action? a_Each = null)
    {
        m_Drawing = 0;
        m_Bytes = 0;
        double layout = 0;
        for (int i = 0; i < FRAMES; i++)
        {
            a_Each?.Invoke();
            layout += Timing.Fastest(1, Interface.Arrange);
            Window.Frame(1 / 60f);
        }
        // With 150 ms of layout and 300 ms of drawing over 300 frames, this prints 1.50 ms: 0.50
        // layout + 1.00 drawing.
        return $"{(layout + m_Drawing) / FRAMES, 8:0.00} ms: {layout / FRAMES:0.00} layout + {m_Drawing / FRAMES:0.00} drawing; {m_Painter.Cost}, {m_Bytes / FRAMES} bytes a frame; {m_Painter.Memory}";
    }
}
