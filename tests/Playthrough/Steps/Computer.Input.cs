using System.Numerics;

namespace Pobbles.Playthrough;

// Pointer and keyboard. Everything goes through Input, so a covered or disabled control does not react.
public abstract partial class Computer
{
    const int DRAG_FRAMES = 10;

    /// <summary>Waits until a button with this name or label can be reached, and taps it.</summary>
    protected void Press(string a_NameOrLabel)
    {
        string what = $"a button '{a_NameOrLabel}' that is enabled and not covered";
        WaitFor(() => FindButton(a_NameOrLabel) != null, a_What: what);
        // Its screen may still be moving into place.
        FrameLoop.Run(.5f);
        WaitFor(() => FindButton(a_NameOrLabel) != null, a_What: what);
        Press(FindButton(a_NameOrLabel)!);
    }

    protected static void Press(Control a_Control) => Tap(a_Control.Owner.Rect!.ScreenCentre);

    /// <summary>The button, or other control, with this name or label that a tap would reach now; null if there is none.</summary>
    protected static Control? FindButton(string a_NameOrLabel) =>
        Scenes
            .FindAll<Control>()
            .Where(a_Control =>
                a_Control.Owner.Name == a_NameOrLabel || a_Control is Button && HasLabel(a_Control, a_NameOrLabel)
            )
            .FirstOrDefault(IsReachable);

    /// <summary>Whether an active text contains this one.</summary>
    protected static bool Shows(string a_Text) =>
        Scenes.FindAll<Text>().Any(a_Shown => a_Shown.EnabledAndActive && a_Shown.Value.Replace('\u00A0', ' ').Contains(a_Text));

    protected static void Tap(Vector2 a_Pixel)
    {
        Input.MoveTo(a_Pixel);
        Input.Press();
        FrameLoop.Step(FRAME);
        Input.Release();
        FrameLoop.Step(FRAME);
    }

    /// <summary>Presses, holds still for the given seconds, moves in a straight line and releases. In pixels, y up.</summary>
    protected static void Drag(Vector2 a_From, Vector2 a_To, float a_HoldSeconds = 0)
    {
        Input.MoveTo(a_From);
        Input.Press();
        FrameLoop.Step(FRAME);
        FrameLoop.Run(a_HoldSeconds);
        for (int i = 1; i <= DRAG_FRAMES; i++)
        {
            Input.MoveTo(Vector2.Lerp(a_From, a_To, (float)i / DRAG_FRAMES));
            FrameLoop.Step(FRAME);
        }
        // A frame at rest, so that the release is not a fling.
        FrameLoop.Step(FRAME);
        Input.Release();
        FrameLoop.Step(FRAME);
    }

    protected static void TapWorld(Vector3 a_Position) => Tap(PixelOf(a_Position));

    protected static void DragWorld(Vector3 a_From, Vector3 a_To, float a_HoldSeconds = 0) =>
        Drag(PixelOf(a_From), PixelOf(a_To), a_HoldSeconds);

    /// <summary>Where the main camera shows a world position. Fails if that is off the screen.</summary>
    protected static Vector2 PixelOf(Vector3 a_Position)
    {
        Vector3 point = Camera.Main!.WorldToScreen(a_Position);
        Vector2 pixel = new(point.X, point.Y);
        bool isOnScreen = point.Z > 0 && pixel == Vector2.Clamp(pixel, Vector2.Zero, Camera.Screen);
        Assert.True(isOnScreen, $"{a_Position} is off the screen, at {pixel}. Move the camera first.");
        return pixel;
    }

    /// <summary>Types into whatever has the focus.</summary>
    protected static void Type(string a_Text)
    {
        foreach (char letter in a_Text)
            Input.Type(letter);
        FrameLoop.Step(FRAME);
    }

    /// <summary>Focuses the text field in or below the object with this name, and types.</summary>
    protected static void Type(string a_Field, string a_Text)
    {
        FrameLoop.Run(.5f);
        Interface.Focus = Scenes.FindAll<TextField>().First(a_Candidate => a_Candidate.Owner.Path.Split('/').Contains(a_Field));
        Type(a_Text);
    }

    protected static void PressKey(Key a_Key)
    {
        Input.KeyDown(a_Key);
        FrameLoop.Step(FRAME);
        Input.KeyUp(a_Key);
        FrameLoop.Step(FRAME);
    }

    static bool HasLabel(Control a_Control, string a_Label) =>
        a_Control.Owner.AllBelow<Text>().Any(a_Text => a_Text.Value == a_Label);

    static bool IsReachable(Control a_Control) =>
        a_Control is { Interactable: true, EnabledAndActive: true }
        && Interface.ControlAt(a_Control.Owner.Rect!.ScreenCentre) == a_Control;
}
