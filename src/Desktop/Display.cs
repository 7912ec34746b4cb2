using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>
/// The window's real pixels. On a high-density screen raylib counts in larger units and scales its drawing; the game does not use
/// that, because it scales the interface itself.
/// </summary>
static class Display
{
    /// <summary>From this height on, pixels are too small for jagged edges to show.</summary>
    const int DENSE_HEIGHT = 1400;

    public static int Width => Raylib.GetRenderWidth();
    public static int Height => Raylib.GetRenderHeight();

    /// <summary>The factor by which the world is rendered larger and then scaled down, for anti-aliasing.</summary>
    public static int Supersampling => Height >= DENSE_HEIGHT ? 1 : 2;

    /// <summary>The mouse position in pixels from the top left.</summary>
    public static Vector2 Mouse
    {
        get
        {
            Raylib.SetMouseScale(1, 1);
            // Only macOS reports the position in points.
            return Raylib.GetMousePosition() * (OperatingSystem.IsMacOS() ? Raylib.GetWindowScaleDPI() : Vector2.One);
        }
    }

    /// <summary>The system enlarges a new window by the screen's density, which can make it too large for a laptop.</summary>
    public static void FitOnMonitor()
    {
        bool isEnlarged = Raylib.GetWindowScaleDPI().Y > 1 && !OperatingSystem.IsMacOS();
        if (isEnlarged && Height >= Raylib.GetMonitorHeight(Raylib.GetCurrentMonitor()))
            Raylib.MaximizeWindow();
    }

    /// <summary>Makes the window the render target, with coordinates in pixels from the top left.</summary>
    public static void Bind()
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, Width, Height);
        Rlgl.MatrixMode(MatrixMode.Projection);
        Rlgl.LoadIdentity();
        Rlgl.Ortho(0, Width, Height, 0, 0, 1);
        Rlgl.MatrixMode(MatrixMode.ModelView);
        Rlgl.LoadIdentity();
    }
}
