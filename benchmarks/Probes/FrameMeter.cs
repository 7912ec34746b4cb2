using System.Collections;
using System.Diagnostics;
using System.Runtime.InteropServices;
using Pobbles.Desktop;

namespace Pobbles.Benchmarks;

/// <summary>
/// Measures a number of frames. Processor times depend less on other programs than the frame rate does. The main
/// thread's time limits the frame rate when the software renderer has enough cores for its pixels.
/// </summary>
sealed class FrameMeter
{
    const int THREAD_CLOCK = 3,
        FRAME_RATE = 60;

    /// <summary>Running totals. Times are in milliseconds.</summary>
    readonly record struct Totals(
        double Wall,
        double Main,
        double Process,
        double Logic,
        double Collecting,
        long Triangles,
        long Calls,
        long Garbage
    );

    Totals m_Start,
        m_End;
    int m_Frames;
    double m_FrameWall,
        m_FrameMain;

    public double SlowestMilliseconds { get; private set; }
    public double SlowestMainThread { get; private set; }

    public string Average =>
        $"{1000 * m_Frames / (m_End.Wall - m_Start.Wall), 8:0} fps; CPU {(m_End.Main - m_Start.Main) / m_Frames:0.0} ms main thread, "
        + $"{(m_End.Process - m_Start.Process) / m_Frames:0.0} ms all; {(m_End.Triangles - m_Start.Triangles) / m_Frames / 1000}k triangles, "
        + $"{(m_End.Calls - m_Start.Calls) / m_Frames} calls, {(m_End.Garbage - m_Start.Garbage) / m_Frames} bytes of garbage";

    public string Logic => $"{(m_End.Logic - m_Start.Logic) / m_Frames, 8:0.00} ms";

    public string Slowest =>
        $"{SlowestMilliseconds, 8:0} ms slowest frame; CPU {SlowestMainThread:0} ms main thread; "
        + $"{m_End.Collecting - m_Start.Collecting:0} ms of GC in all";

    static double WallMilliseconds => Stopwatch.GetElapsedTime(0).TotalMilliseconds;

    /// <summary>Draws frames in a window whose loop is not running.</summary>
    public FrameMeter(Window a_Window, int a_Frames, Action<int> a_BeforeFrame)
    {
        Begin(a_Frames);
        for (int frame = 0; frame < a_Frames; frame++)
        {
            a_BeforeFrame(frame);
            a_Window.Frame(1f / FRAME_RATE);
            EndFrame();
        }
        m_End = ReadTotals();
    }

    public FrameMeter() { }

    /// <summary>A routine that measures the next frames of the running game, without the limit on its frame rate.</summary>
    /// <param name="a_BeforeFrame">Receives the frame's number.</param>
    public IEnumerator Watch(int a_Frames, Action<int>? a_BeforeFrame = null)
    {
        int limit = Application.TargetFrameRate;
        Application.TargetFrameRate = 0;
        // A fixed step puts the same events into each frame, however fast the computer is.
        Clock.CaptureFrameRate = FRAME_RATE;
        Begin(a_Frames);
        for (int frame = 0; frame < a_Frames; frame++)
        {
            a_BeforeFrame?.Invoke(frame);
            yield return null;
            EndFrame();
        }
        m_End = ReadTotals();
        Clock.CaptureFrameRate = 0;
        Application.TargetFrameRate = limit;
    }

    void Begin(int a_Frames)
    {
        m_Frames = a_Frames;
        m_Start = ReadTotals();
        m_FrameWall = m_Start.Wall;
        m_FrameMain = m_Start.Main;
        SlowestMilliseconds = 0;
        SlowestMainThread = 0;
    }

    void EndFrame()
    {
        double wall = WallMilliseconds;
        double main = ThreadMilliseconds();
        SlowestMilliseconds = Math.Max(SlowestMilliseconds, wall - m_FrameWall);
        SlowestMainThread = Math.Max(SlowestMainThread, main - m_FrameMain);
        m_FrameWall = wall;
        m_FrameMain = main;
    }

    static Totals ReadTotals() =>
        new(
            WallMilliseconds,
            ThreadMilliseconds(),
            Environment.CpuUsage.TotalTime.TotalMilliseconds,
            DrawCost.LogicTime.TotalMilliseconds,
            GC.GetTotalPauseDuration().TotalMilliseconds,
            DrawCost.Triangles,
            DrawCost.Calls,
            GC.GetAllocatedBytesForCurrentThread()
        );

    /// <summary>The calling thread's processor time; 0 on systems other than Linux.</summary>
    public static double ThreadMilliseconds() =>
        OperatingSystem.IsLinux() && ReadClock(THREAD_CLOCK, out ClockTime time) == 0
            ? time.Seconds * 1e3 + time.Nanoseconds / 1e6
            : 0;

    readonly record struct ClockTime(long Seconds, long Nanoseconds);

    [DllImport("libc", EntryPoint = "clock_gettime")]
    static extern int ReadClock(int a_Clock, out ClockTime a_Time);
}
