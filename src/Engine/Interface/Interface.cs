using System.Numerics;

namespace Pobbles.Engine;

/// <summary>The interface as a whole: its size, what is locked, and its part in each frame.</summary>
public static partial class Interface
{
    /// <summary>The size that everything is designed for; a window of other proportions shows more.</summary>
    public const float DESIGN_WIDTH = 1280,
        DESIGN_HEIGHT = 720;

    /// <summary>The window in pixels.</summary>
    public static int Width { get; private set; } = (int)DESIGN_WIDTH;
    public static int Height { get; private set; } = (int)DESIGN_HEIGHT;

    /// <summary>Pixels of a canvas unit.</summary>
    public static float Scale { get; private set; } = 1;

    /// <summary>The window in canvas units: 1280 x 720, or larger in one direction.</summary>
    public static Vector2 Size { get; private set; } = new(DESIGN_WIDTH, DESIGN_HEIGHT);

    /// <summary>Only the canvases above all others react.</summary>
    public static bool Locked { get; set; }

    /// <summary>When false, only the canvases above all others are drawn and react.</summary>
    public static bool Visible { get; set; } = true;

    /// <summary>When false, things fade instead of moving.</summary>
    public static bool Motion { get; set; } = true;

    static SceneObject? s_Above;

    /// <summary>A canvas above all others that survives scene loads: for tips, open lists and the like.</summary>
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
        (Width, Height) = (a_Width, a_Height);
        Scale = MathF.Min(a_Width / DESIGN_WIDTH, a_Height / DESIGN_HEIGHT);
        Size = new(a_Width / Scale, a_Height / Scale);
    }

    /// <summary>Nothing is locked, focused or held: a run begins anew.</summary>
    internal static void Reset()
    {
        (Locked, Visible, Motion, UsingKeyboard) = (false, true, true, false);
        (s_Focus, s_Under, s_Pressed, s_Dragged, s_Scrolled, s_ClickCancelled) = (null, null, null, null, null, false);
        s_PictureCallbacks = [];
        Resize((int)DESIGN_WIDTH, (int)DESIGN_HEIGHT);
    }

    /// <summary>Between pixels with y up and pixels with y down.</summary>
    internal static Vector2 Flip(Vector2 a_Pixel) => new(a_Pixel.X, Height - a_Pixel.Y);

    /// <summary>Lays out all that is shown. The frame loop does it at the end of each frame; code that must know a size sooner may ask for it.</summary>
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

    /// <summary>A short word beside a node, above everything, for two seconds.</summary>
    public static void ShowTip(string a_Text, Rect a_Beside)
    {
        // The node may be so new that it has no place yet.
        Arrange();
        foreach (Tip tip in Above.AllBelow<Tip>().ToArray())
            tip.Owner.Destroy();
        Templates.Make<Tip>(Above).Show(a_Text, a_Beside);
    }
}
