using System.Runtime.InteropServices;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>What the graphics card is, and the few calls that the library does not pass on.</summary>
static unsafe class Card
{
    const uint RENDERER = 0x1F01;
    const int KEEP_FREED_MEMORY = -1,
        READ = 0x8CA8,
        WRITE = 0x8CA9,
        BOTH = 0x8D40,
        COLOUR_AND_DEPTH = 0x4100;

    /// <summary>False where the processor draws: then the game lowers its own cost.</summary>
    public static bool IsFast { get; private set; } = true;

    /// <summary>Before anything else: the software renderer takes and returns megabytes in every draw call, and Linux gives them back to the system each time unless told to keep them.</summary>
    public static void KeepMemory()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            MallocOption(KEEP_FREED_MEMORY, 512 << 20);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { }
    }

    /// <summary>Whether a window can be opened. Without a display that draws OpenGL, the library would end the whole program.</summary>
    public static bool HasDisplay
    {
        get
        {
            if (!OperatingSystem.IsLinux())
                return true;
            if (!NativeLibrary.TryLoad("libX11.so.6", out nint screen) || !NativeLibrary.TryLoad("libGL.so.1", out nint drawing))
                return false;
            nint display = ((delegate* unmanaged<byte*, nint>)NativeLibrary.GetExport(screen, "XOpenDisplay"))(null);
            if (display == 0)
                return false;
            int error,
                first;
            // The connection stays open: a display that loses its last program may start anew just when the window comes.
            return ((delegate* unmanaged<nint, int*, int*, int>)NativeLibrary.GetExport(drawing, "glXQueryExtension"))(
                    display,
                    &error,
                    &first
                ) != 0;
        }
    }

    /// <summary>Once the window is open.</summary>
    public static void Look()
    {
        string name = Name();
        IsFast = !(
            name.Contains("llvmpipe")
            || name.Contains("softpipe")
            || name.Contains("swrast")
            || name.Contains("software", StringComparison.OrdinalIgnoreCase)
            || name.Contains("GDI Generic")
        );
    }

    static string Name()
    {
        string library =
            OperatingSystem.IsWindows() ? "opengl32.dll"
            : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL"
            : "libGL.so.1";
        if (!NativeLibrary.TryLoad(library, out nint handle) || !NativeLibrary.TryGetExport(handle, "glGetString", out nint call))
            return "";
        return Marshal.PtrToStringUTF8(((delegate* unmanaged<uint, nint>)call)(RENDERER)) ?? "";
    }

    /// <summary>Copies colour and depth between two pictures of the same size.</summary>
    public static void Copy(RenderTexture2D a_From, RenderTexture2D a_To)
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.BindFramebuffer(READ, a_From.Id);
        Rlgl.BindFramebuffer(WRITE, a_To.Id);
        int width = a_From.Texture.Width,
            height = a_From.Texture.Height;
        Blit(0, 0, width, height, 0, 0, width, height, COLOUR_AND_DEPTH);
        Rlgl.BindFramebuffer(BOTH, a_To.Id);
    }

    [DllImport("libc", EntryPoint = "mallopt")]
    static extern int MallocOption(int a_Option, int a_Value);

    [DllImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    static extern void Blit(
        int a_FromX,
        int a_FromY,
        int a_FromWidth,
        int a_FromHeight,
        int a_ToX,
        int a_ToY,
        int a_ToWidth,
        int a_ToHeight,
        int a_What
    );
}
