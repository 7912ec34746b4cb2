using System.Numerics;

namespace Pobbles.Engine;

/// <summary>The root of the user interface: its size and global state, and its per-frame input, layout and drawing.</summary>
public static partial class Interface
{
    /// <summary>
    /// The reference size in canvas units. A window with another aspect ratio extends the canvas in one direction.
    /// </summary>
    public const float DESIGN_WIDTH = 1280,
        DESIGN_HEIGHT = 720;

    /// <summary>The window's size in pixels.</summary>
    public static int Width { get; private set; } = (int)DESIGN_WIDTH;
    public static int Height { get; private set; } = (int)DESIGN_HEIGHT;

    /// <summary>Pixels per canvas unit.</summary>
    public static float Scale { get; private set; } = 1;

    /// <summary>The window in canvas units: 1280 x 720, or larger in one direction.</summary>
    public static Vector2 Size { get; private set; } = new(DESIGN_WIDTH, DESIGN_HEIGHT);

    /// <summary>If true, only canvases with <see cref="Canvas.IsAbove"/> accept input.</summary>
    public static bool Locked { get; set; }

    /// <summary>If false, only canvases with <see cref="Canvas.IsAbove"/> are drawn and accept input.</summary>
    public static bool Visible { get; set; } = true;

    static SceneObject? s_Above;

    /// <summary>An overlay canvas that survives scene loads, for tooltips and drop-down lists.</summary>
    public static SceneObject Above
    {
        get
        {
            if (s_Above.IsAlive())
                return s_Above;
            s_Above = new("Above") { KeepAcrossScenes = true };
            s_Above.Add<Canvas>().IsAbove = true;
            return s_Above;
        }
    }

    public static void Resize(int a_Width, int a_Height)
    {
        if (a_Width < 1 || a_Height < 1)
            return;
        Width = a_Width;
        Height = a_Height;
        Scale = MathF.Min(a_Width / DESIGN_WIDTH, a_Height / DESIGN_HEIGHT);
        Size = new(a_Width / Scale, a_Height / Scale);
    }

    /// <summary>Resets all interface state for a new run.</summary>
    internal static void Reset()
    {
        Locked = false;
        ControlFilter = null;
        Visible = true;
        UsingKeyboard = false;
        KeysCaptured = false;
        s_Focus = null;
        s_Under = null;
        s_Pressed = null;
        s_Missed = null;
        s_Dragged = null;
        s_Scrolled = null;
        s_ClickCancelled = false;
        s_IsPressIgnored = false;
        s_FirstPress = null;
        s_EarlierFocus.Clear();
        s_PictureCallbacks = [];
        Resize((int)DESIGN_WIDTH, (int)DESIGN_HEIGHT);
    }

    /// <summary>Converts pixel coordinates between y up and y down.</summary>
    internal static Vector2 Flip(Vector2 a_Pixel) => new(a_Pixel.X, Height - a_Pixel.Y);

    /// <summary>
    /// Lays out all active canvases. Runs at the end of each frame; call it earlier if you need a size at once.
    /// </summary>
    public static void Arrange()
    {
        foreach (Canvas canvas in Canvas.All)
        {
            if (canvas.IsInner())
                continue;
            Rect rect = canvas.Owner.Rect!;
            rect.Track();
            rect.Area = new(0, 0, Size.X, Size.Y);
            Layout.Arrange(rect);
        }
    }

    /// <summary>Shows a tooltip next to an element for a few seconds, replacing any other tooltip.</summary>
    public static void ShowTip(string a_Text, Rect a_Beside)
    {
        // The element may have been created in this frame and not be laid out yet.
        Arrange();
        ShowTip(a_Text, a_Beside.Area, a_Beside.Owner);
    }

    /// <summary>Shows a tooltip at a place on the screen, in pixels with y up.</summary>
    public static void ShowTip(string a_Text, Vector2 a_Pixel)
    {
        Vector2 place = Flip(a_Pixel) / Scale;
        ShowTip(a_Text, new Area(place.X, place.Y, 0, 0), null);
    }

    public static void HideTip()
    {
        foreach (Tip tip in Above.AllBelow<Tip>().ToArray())
            tip.Owner.Destroy();
    }

    static void ShowTip(string a_Text, in Area a_Beside, SceneObject? a_Subject)
    {
        HideTip();
        Templates.Make<Tip>(Above).Show(a_Text, a_Beside, a_Subject);
    }
}
