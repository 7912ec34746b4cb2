using System.Numerics;
using System.Runtime.CompilerServices;
using Pobbles.Game;

namespace Pobbles.Gallery;

// The steps that exhibits are written with. Each one runs frames until it is done.
abstract partial class GameExhibit
{
    /// <summary>Long enough for a popup to finish opening or closing.</summary>
    const float SETTLE_SECONDS = .6f;
    const float CLICK_TIMEOUT_SECONDS = 10;
    const int DRAG_FRAMES = 20;

    /// <summary>Lets game time pass, faster than real time.</summary>
    protected static void Wait(float a_Seconds = SETTLE_SECONDS) => FrameLoop.Run(a_Seconds);

    /// <summary>Moves the clock of the wait timers, which <see cref="Wait"/> does not. Many minutes at once count as cheating.</summary>
    protected static void PassTime(float a_Seconds)
    {
        Pobbles.Servers.ServerClock.Offset += TimeSpan.FromSeconds(a_Seconds);
        ServerManager.UpdateServerTime(Pobbles.Servers.ServerClock.UtcNow);
        Wait();
    }

    protected static void Until(
        Func<bool> a_Condition,
        float a_Seconds = 60,
        [CallerArgumentExpression(nameof(a_Condition))] string a_Source = ""
    )
    {
        if (!FrameLoop.RunUntil(a_Condition, a_Seconds))
            throw new ExhibitException($"Still false after {a_Seconds} s in {Scenes.Current}: {a_Source}");
    }

    protected static void Picture(string a_Label) => Viewer.Current.TakePicture(a_Label);

    /// <summary>Adds currency, ignoring its cap. Without a currency, the era's own.</summary>
    protected static void Give(int a_Amount, string? a_Currency = null) =>
        CurrencyManager.LocalPlayerInstance!.AddCurrency(a_Currency ?? SceneEraHelper.CurrentEra.Currency(), a_Amount, true);

    /// <summary>Waits until a control with this name or label can be reached by the pointer, then clicks it.</summary>
    protected static void Click(string a_NameOrLabel)
    {
        Control? control = null;
        bool IsReachable()
        {
            control = ReachableControls().FirstOrDefault(a_Control => Matches(a_Control, a_NameOrLabel));
            return control != null;
        }

        if (!FrameLoop.RunUntil(IsReachable, CLICK_TIMEOUT_SECONDS))
        {
            string names = string.Join(", ", ReachableControls().Select(a_Control => a_Control.Owner.Name).Distinct());
            throw new ExhibitException($"'{a_NameOrLabel}' cannot be clicked. These can: {names}");
        }
        Click(control!.Owner.Rect!.ScreenCentre);
    }

    /// <summary>Clicks where a point of the world appears on the screen.</summary>
    protected static void Click(Vector3 a_WorldPosition) => Click(PixelOf(a_WorldPosition));

    /// <summary>Pixels count from the bottom left.</summary>
    protected static void Click(Vector2 a_Pixel)
    {
        Press(a_Pixel);
        Release();
    }

    protected static void Press(Vector2 a_Pixel)
    {
        Input.MoveTo(a_Pixel);
        Input.Press();
        FrameLoop.Step();
    }

    /// <summary>Moves the pointer gradually. Between <see cref="Press"/> and <see cref="Release"/> this is a drag.</summary>
    protected static void MoveTo(Vector2 a_Pixel)
    {
        Vector2 start = Input.Pointer;
        for (int frame = 1; frame <= DRAG_FRAMES; frame++)
        {
            Input.MoveTo(Vector2.Lerp(start, a_Pixel, (float)frame / DRAG_FRAMES));
            FrameLoop.Step();
        }
    }

    protected static void Release()
    {
        Input.Release();
        Wait();
    }

    /// <summary>Types into the text field that has the focus.</summary>
    protected static void Type(string a_Text)
    {
        foreach (char character in a_Text)
            Input.Type(character);
        FrameLoop.Step();
    }

    protected static Vector2 PixelOf(Vector3 a_WorldPosition) => Camera.Main!.WorldToScreen(a_WorldPosition).AsVector2();

    static IEnumerable<Control> ReachableControls() =>
        Scenes
            .FindAll<Control>()
            .Where(a_Control => a_Control is { EnabledAndActive: true, Interactable: true })
            .Where(a_Control => Interface.ControlAt(a_Control.Owner.Rect!.ScreenCentre) == a_Control);

    static bool Matches(Control a_Control, string a_NameOrLabel) =>
        a_Control.Owner.Name == a_NameOrLabel || a_Control.Owner.AllBelow<Text>().Any(a_Text => a_Text.Value == a_NameOrLabel);
}
