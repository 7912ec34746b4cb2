using System.Diagnostics;
using System.Runtime.InteropServices;
using Pobbles.Desktop;

namespace Pobbles.Benchmarks;

/// <summary>
/// Draws a number of frames and measures them. Processor times depend less on other programs than the frame rate does. The main
/// thread's time limits the frame rate when the software renderer has enough cores for its pixels.
/// </summary>
sealed class FrameMeter
{
    const int THREAD_CLOCK = 3;

    readonly double m_Wall,
        m_Main,
        m_Process,
        m_SlowestWall,
        m_SlowestMain,
        m_Collecting;
    readonly long m_Triangles,
        m_Calls,
        m_Garbage;

    /// <param name="a_BeforeFrame">Receives the frame's number.</param>
    public FrameMeter(Window a_Window, int a_Frames, Action<int> a_BeforeFrame)
    {
        TimeSpan process = Environment.CpuUsage.TotalTime;
        TimeSpan collecting = GC.GetTotalPauseDuration();
        long triangles = DrawCost.Triangles;
        long calls = DrawCost.Calls;
        long garbage = GC.GetAllocatedBytesForCurrentThread();
        for (int frame = 0; frame < a_Frames; frame++)
        {
            long start = Stopwatch.GetTimestamp();
            double main = ThreadMilliseconds();
            a_BeforeFrame(frame);
            a_Window.Frame(1 / 60f);
            main = ThreadMilliseconds() - main;
            double wall = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            m_Wall += wall / a_Frames;
            m_Main += main / a_Frames;
            m_SlowestWall = Math.Max(m_SlowestWall, wall);
            m_SlowestMain = Math.Max(m_SlowestMain, main);
        }
        m_Collecting = (GC.GetTotalPauseDuration() - collecting).TotalMilliseconds;
        m_Garbage = (GC.GetAllocatedBytesForCurrentThread() - garbage) / a_Frames;
        m_Process = (Environment.CpuUsage.TotalTime - process).TotalMilliseconds / a_Frames;
        m_Triangles = (DrawCost.Triangles - triangles) / a_Frames;
        m_Calls = (DrawCost.Calls - calls) / a_Frames;
    }

    public string Average =>
        $"{1000 / m_Wall, 8:0} fps; CPU {m_Main:0.0} ms main thread, {m_Process:0.0} ms all; "
        + $"{m_Triangles / 1000}k triangles, {m_Calls} calls, {m_Garbage} bytes of garbage";

    public string Slowest =>
        $"{m_SlowestWall, 8:0} ms slowest frame; CPU {m_SlowestMain:0} ms main thread; {m_Collecting:0} ms of GC in all";

    /// <summary>The calling thread's processor time; 0 on systems other than Linux.</summary>
    public static double ThreadMilliseconds() =>
        OperatingSystem.IsLinux() && ReadClock(THREAD_CLOCK, out ClockTime time) == 0
            ? time.Seconds * 1e3 + time.Nanoseconds / 1e6
            : 0;

    readonly record struct ClockTime(long Seconds, long Nanoseconds);

    [DllImport("libc", EntryPoint = "clock_gettime")]
    static extern int ReadClock(int a_Clock, out ClockTime a_Time);
}
