using System.Numerics;
using System.Runtime.InteropServices;

namespace Pobbles.Desktop;

/// <summary>
/// Touch pads, touch screens and remote desktops send a press and its release in the same instant, and the library, which only
/// keeps how a button stands, would hear nothing. On Linux such a pair is taken from the display's queue before the library reads it.
/// </summary>
static unsafe class Taps
{
    const int PRESS = 4,
        RELEASE = 5,
        LEFT = 1;

    /// <summary>The little that matters of an event of the display.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    struct Happening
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

    /// <summary>Where the next whole click was, in pixels from the top; none when none waits. Only to be asked while the button is up.</summary>
    public static Vector2? Take()
    {
        if (!OperatingSystem.IsLinux())
            return null;
        nint display = CurrentDisplay();
        return
            display != 0 && TakeFirst(display, out _, &IsLeft, RELEASE) && TakeFirst(display, out Happening press, &IsLeft, PRESS)
            ? new(press.X, press.Y)
            : null;
    }

    [UnmanagedCallersOnly]
    static int IsLeft(nint a_Display, Happening* a_Happening, nint a_Kind) =>
        a_Happening->Kind == a_Kind && a_Happening->Button == LEFT ? 1 : 0;

    [DllImport("libGL.so.1", EntryPoint = "glXGetCurrentDisplay")]
    static extern nint CurrentDisplay();

    [DllImport("libX11.so.6", EntryPoint = "XCheckIfEvent")]
    static extern bool TakeFirst(
        nint a_Display,
        out Happening a_Found,
        delegate* unmanaged<nint, Happening*, nint, int> a_Fits,
        nint a_Kind
    );
}
