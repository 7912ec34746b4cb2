using System.Numerics;

namespace Pobbles.Engine;

public static partial class Interface
{
    static List<Action<Texture>> s_PictureCallbacks = [];

    /// <summary>
    /// Passes a screenshot, including the world, to the callback when this frame is drawn. Never called without a window.
    /// </summary>
    public static void TakePicture(Action<Texture> a_Then) => s_PictureCallbacks.Add(a_Then);

    /// <summary>Called by the window after drawing a frame, to serve pending <see cref="TakePicture"/> requests.</summary>
    public static void DeliverPictures(Func<Texture> a_Take)
    {
        if (s_PictureCallbacks.Count == 0)
            return;
        List<Action<Texture>> callbacks = s_PictureCallbacks;
        s_PictureCallbacks = [];
        Texture picture = a_Take();
        foreach (Action<Texture> callback in callbacks)
            callback.Raise(picture);
    }

    /// <summary>
    /// Renders an interface subtree to a texture, even if it is hidden, for display on an object in the world.
    /// Takes tens of milliseconds, so do not call it every frame.
    /// </summary>
    public static Texture Picture(Rect a_Part, float a_PixelsPerUnit = 1)
    {
        Layout.ArrangeHidden(a_Part);
        Area area = a_Part.Area;
        Texture picture = Texture.Blank(
            Math.Max(1, (int)MathF.Round(area.Width * a_PixelsPerUnit)),
            Math.Max(1, (int)MathF.Round(area.Height * a_PixelsPerUnit))
        );
        Pose pose = new()
        {
            ToPixels = Matrix3x2.CreateTranslation(-area.X, -area.Y) * Matrix3x2.CreateScale(a_PixelsPerUnit),
            Sharpness = a_PixelsPerUnit,
            Alpha = 1,
            Shade = 1,
            Still = true,
            Clip = new(0, 0, picture.Width, picture.Height),
        };
        picture.Draw(a_Canvas => Draw(a_Part, new PicturePainter(a_Canvas), pose));
        return picture;
    }
}
