using System.Runtime.InteropServices;

namespace Pobbles.Desktop;

/// <summary>Tunes the C library's allocator on Linux, and returns unused memory to the system.</summary>
static class Memory
{
    const int TRIM_THRESHOLD = -1,
        MAX_ARENAS = -8;

    /// <summary>
    /// Call before opening the window. The software renderer allocates and frees megabytes per draw call; this stops the C
    /// library from returning them to the system each time, and from keeping a separate heap for each thread.
    /// </summary>
    public static void Configure() =>
        CallCLibrary(() =>
        {
            SetOption(TRIM_THRESHOLD, 512 << 20);
            SetOption(MAX_ARENAS, 2);
        });

    /// <summary>Frees what the last scene and the loading of this one left behind. Takes several frames' time.</summary>
    public static void Release()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, true, true);
        ReleaseNative();
    }

    /// <summary>Returns the C library's free memory to the system.</summary>
    public static void ReleaseNative() => CallCLibrary(() => Trim(0));

    /// <summary>Calls a function that only Linux has, if this system's C library exports it.</summary>
    public static void CallCLibrary(Action a_Call)
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            a_Call();
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { }
    }

    [DllImport("libc", EntryPoint = "mallopt")]
    static extern int SetOption(int a_Option, int a_Value);

    [DllImport("libc", EntryPoint = "malloc_trim")]
    static extern int Trim(nuint a_Keep);
}
