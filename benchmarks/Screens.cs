using System.Diagnostics;
using Pobbles.Desktop;
using Pobbles.Gallery;

namespace Pobbles.Benchmarks;

/// <summary>Measures the main thread's time for gallery screens in the real window.</summary>
static class Screens
{
    const int FRAMES = 300;

    static readonly Lazy<(Window Window, Painter Painter)> s_Open = new(Open);
    static double s_Drawing;
    static long s_Bytes;

    public static IEnumerable<(string Name, Measure Measure)> Figures =>
        [
            ("Interface: island's HUD, first picture", () => Appear("UIScreen_Island")),
            ("Interface: creature popup, first time", () => Appear("UIPopup_Creature")),
            ("Interface: both at rest", () => Rest()),
            ("Interface: creature popup again", () => Again("UIPopup_Creature")),
            ("Interface: 200 rows, first time", () => Appear("UIPopup_Friends")),
            ("Interface: 200 rows, scrolling", () => Rest(() => Scenes.Find<Scroll>()!.Push(40))),
        ];

    public static Window Window => s_Open.Value.Window;

    static (Window, Painter) Open()
    {
        Sprites.ReadAhead().Wait();
        Window window = new("Benchmarks") { Uncapped = true };
        Painter painter = new();
        window.DrawInterface = (a_Width, a_Height) =>
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            Stopwatch watch = Stopwatch.StartNew();
            painter.Draw(a_Width, a_Height);
            s_Bytes += GC.GetAllocatedBytesForCurrentThread() - before;
            s_Drawing += watch.Elapsed.TotalMilliseconds;
        };
        return (window, painter);
    }

    static void Settle()
    {
        for (int i = 0; i < 40 || !s_Open.Value.Painter.Ready; i++)
            s_Open.Value.Window.Frame(1 / 60f);
    }

    static string Appear(string a_Name)
    {
        (Window? window, Painter _) = s_Open.Value;
        s_Drawing = 0;
        Stopwatch watch = Stopwatch.StartNew();
        Exhibits.Open(a_Name);
        double made = watch.Elapsed.TotalMilliseconds;
        window.Frame(1 / 60f);
        string figure = $"{made + s_Drawing, 8:0.0} ms = {made:0.0} objects + {s_Drawing:0.0} first picture";
        Settle();
        return figure;
    }

    static string Again(string a_Name)
    {
        foreach (SceneObject? root in Scenes.Roots.Where(r => r.Name == a_Name).ToArray())
            root.DestroyNow();
        return Appear(a_Name);
    }

    static string Rest(Action? a_Each = null)
    {
        Settle();
        s_Drawing = 0;
        s_Bytes = 0;
        double layout = 0;
        for (int i = 0; i < FRAMES; i++)
        {
            a_Each?.Invoke();
            s_Open.Value.Window.Frame(1 / 60f);
        }
        for (int i = 0; i < FRAMES; i++)
            layout += Timing.Fastest(1, Interface.Arrange);
        return $"{(layout + s_Drawing) / FRAMES, 8:0.00} ms = {layout / FRAMES:0.00} layout + {s_Drawing / FRAMES:0.00} drawing; {s_Open.Value.Painter.Cost}, {s_Bytes / FRAMES} bytes a frame; {s_Open.Value.Painter.Memory}";
    }
}
