using System.Runtime.InteropServices;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>GPU detection, and the native calls that the raylib binding lacks.</summary>
static unsafe class Gpu
{
    const uint RENDERER = 0x1F01;
    const uint RENDERBUFFER = 0x8D41,
        DEPTH_16 = 0x81A5;
    const int READ = 0x8CA8,
        WRITE = 0x8CA9,
        BOTH = 0x8D40,
        COLOUR_AND_DEPTH = 0x4100;

    [ProcessWide]
    static readonly nint s_Flush = FindFunction("glFlush");

    /// <summary>False with a software renderer; the game then draws more cheaply.</summary>
    public static bool IsFast { get; set; } = true;

    /// <summary>Sets <see cref="IsFast"/> from the renderer's name. Call after the window has opened.</summary>
    public static void Detect()
    {
        string name = RendererName();
        string[] softwareRenderers = ["llvmpipe", "softpipe", "swrast", "GDI Generic"];
        IsFast = !softwareRenderers.Any(name.Contains) && !name.Contains("software", StringComparison.OrdinalIgnoreCase);
    }

    static string RendererName() =>
        FindFunction("glGetString") is not 0 and nint call
            ? Marshal.PtrToStringUTF8(((delegate* unmanaged<uint, nint>)call)(RENDERER)) ?? ""
            : "";

    /// <summary>Finds a function that the OpenGL library exports: on Windows only those of version 1. Returns 0 if it is missing.</summary>
    static nint FindFunction(string a_Name)
    {
        string library =
            OperatingSystem.IsWindows() ? "opengl32.dll"
            : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL"
            : "libGL.so.1";
        return NativeLibrary.TryLoad(library, out nint handle) && NativeLibrary.TryGetExport(handle, a_Name, out nint call)
            ? call
            : 0;
    }

    /// <summary>
    /// Lets a software renderer fill the pixels of what has been drawn so far, on its own threads. They would otherwise start only
    /// when the whole picture has been submitted.
    /// </summary>
    public static void StartFilling()
    {
        if (s_Flush != 0)
            ((delegate* unmanaged<void>)s_Flush)();
    }

    /// <summary>Frees what the driver keeps for compiling shaders. Call when all of them exist; later ones still work.</summary>
    public static void ReleaseShaderCompiler()
    {
        nint release = FindFunction("glReleaseShaderCompiler");
        if (release != 0)
            ((delegate* unmanaged<void>)release)();
    }

    /// <summary>Creates a render texture without a depth buffer, for flat pictures.</summary>
    public static RenderTexture2D MakeTarget(int a_Width, int a_Height)
    {
        RenderTexture2D target = new() { Id = Rlgl.LoadFramebuffer() };
        target.Texture.Id = GpuTextures.Make(a_Width, a_Height, null);
        target.Texture.Width = a_Width;
        target.Texture.Height = a_Height;
        target.Texture.Format = PixelFormat.UncompressedR8G8B8A8;
        target.Texture.Mipmaps = 1;
        Rlgl.FramebufferAttach(
            target.Id,
            target.Texture.Id,
            FramebufferAttachType.ColorChannel0,
            FramebufferAttachTextureType.Texture2D,
            0
        );
        return target;
    }

    /// <summary>Gives a render texture 16 bits of depth per pixel, which raylib does not offer. Its content is lost.</summary>
    public static void HalveDepth(RenderTexture2D a_Target)
    {
        nint bind = FindFunction("glBindRenderbuffer"),
            store = FindFunction("glRenderbufferStorage");
        if (bind == 0 || store == 0)
            return;
        ((delegate* unmanaged<uint, uint, void>)bind)(RENDERBUFFER, a_Target.Depth.Id);
        ((delegate* unmanaged<uint, uint, int, int, void>)store)(
            RENDERBUFFER,
            DEPTH_16,
            a_Target.Texture.Width,
            a_Target.Texture.Height
        );
        ((delegate* unmanaged<uint, uint, void>)bind)(RENDERBUFFER, 0);
    }

    /// <summary>Copies colour and depth to a render texture that is at least as large.</summary>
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
        int a_BufferMask
    );
}
