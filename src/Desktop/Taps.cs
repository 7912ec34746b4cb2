using System.Numerics;
using System.Runtime.InteropServices;

namespace Pobbles.Desktop;

/// <summary>
/// Touch pads, touch screens and remote desktops send a press and its release at once. Raylib only keeps the current button state
/// and would miss the click, so on Linux such pairs are taken from the X11 event queue before raylib reads it. On Windows,
/// <see cref="WindowsMessages"/> does this.
/// </summary>
static unsafe class Taps
{
    const int PRESS = 4,
        RELEASE = 5,
        LEFT = 1;

    /// <summary>The fields of an X11 button event that are used here.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    struct ButtonEvent
    {
        [FieldOffset(0)]
        public int Kind;

        [FieldOffset(64)]
        public int X;

        [FieldOffset(68)]
        public int Y;

        [FieldOffset(84)]
        public int Button;
    }

    /// <summary>
    /// Dequeues a complete click and returns its position in pixels from the top left, or null if there is none. Call only while
    /// the mouse button is up.
    /// </summary>
    public static Vector2? Take()
    {
        if (!OperatingSystem.IsLinux())
            return null;
        nint display = CurrentDisplay();
        if (display == 0 || !TakeFirst(display, out _, &IsLeft, RELEASE))
            return null;
        return TakeFirst(display, out ButtonEvent press, &IsLeft, PRESS) ? new(press.X, press.Y) : null;
    }

    [UnmanagedCallersOnly]
    static int IsLeft(nint a_Display, ButtonEvent* a_Event, nint a_Kind) =>
        a_Event->Kind == a_Kind && a_Event->Button == LEFT ? 1 : 0;

    [DllImport("libGL.so.1", EntryPoint = "glXGetCurrentDisplay")]
    static extern nint CurrentDisplay();

    [DllImport("libX11.so.6", EntryPoint = "XCheckIfEvent")]
    static extern bool TakeFirst(
        nint a_Display,
        out ButtonEvent a_Found,
        delegate* unmanaged<nint, ButtonEvent*, nint, int> a_Predicate,
        nint a_Kind
    );
}
