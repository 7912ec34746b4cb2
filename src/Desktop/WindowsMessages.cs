using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Pobbles.Desktop;

/// <summary>
/// Handles messages from Windows before raylib does. Raylib ignores the end of the session, and as it only keeps the current state
/// of a mouse button, it would miss a tap on a touch screen, which sends a press and its release at once.
/// </summary>
static unsafe partial class WindowsMessages
{
    const int WINDOW_PROCEDURE = -4;
    const uint END_SESSION = 0x16,
        LEFT_BUTTON_DOWN = 0x201,
        LEFT_BUTTON_UP = 0x202,
        QUERY_TOUCH_GESTURES = 0x2CC;

    static nint s_RaylibProcedure;

    /// <summary>Starts handling the open window's messages. They arrive on the main thread, while raylib polls its input.</summary>
    public static void Attach() =>
        s_RaylibProcedure = SetWindowPointer(
            (nint)Raylib.GetWindowHandle(),
            WINDOW_PROCEDURE,
            (nint)(delegate* unmanaged<nint, uint, nint, nint, nint>)&Handle
        );

    [UnmanagedCallersOnly]
    static nint Handle(nint a_Window, uint a_Message, nint a_First, nint a_Second)
    {
        switch (a_Message)
        {
            // Otherwise a finger that is held becomes the right button.
            case QUERY_TOUCH_GESTURES:
                return 1;
            case LEFT_BUTTON_DOWN:
                WindowInput.MoveTo(PositionIn(a_Second));
                Input.Press();
                break;
            case LEFT_BUTTON_UP:
                WindowInput.MoveTo(PositionIn(a_Second));
                Input.Release();
                break;
            // The first value is 0 if the session goes on after all.
            case END_SESSION when a_First != 0:
                // Windows ends the process as soon as this message has been handled, so the game must save here.
                Guard.Run(Application.Close);
                Application.Quit();
                break;
        }
        return CallProcedure(s_RaylibProcedure, a_Window, a_Message, a_First, a_Second);
    }

    static Vector2 PositionIn(nint a_Value) => new((short)a_Value, (short)(a_Value >> 16));

    [LibraryImport("user32.dll", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowPointer(nint a_Window, int a_Index, nint a_Value);

    [LibraryImport("user32.dll", EntryPoint = "CallWindowProcW")]
    private static partial nint CallProcedure(nint a_Procedure, nint a_Window, uint a_Message, nint a_First, nint a_Second);
}
