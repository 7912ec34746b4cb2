using System.Numerics;

namespace Pobbles.Engine;

public static partial class Interface
{
    static List<Action<Texture>> s_Viewers = [];

    /// <summary>Hands over what the window shows when this frame is drawn, the world included. Without a window nothing comes.</summary>
    public static void TakePicture(Action<Texture> a_Then) => s_Viewers.Add(a_Then);

    /// <summary>For the window, when a frame is drawn.</summary>
    public static void GivePictures(Func<Texture> a_Take)
    {
        if (s_Viewers.Count == 0)
            return;
        List<Action<Texture>> viewers = s_Viewers;
        s_Viewers = [];
        Texture picture = a_Take();
        foreach (Action<Texture> viewer in viewers)
            Guard.Run(() => viewer(picture));
    }

    /// <summary>
    /// A part of the interface as a picture, whether or not it is shown just now: for a thing of the world that shows it.
    /// Takes some hundredths of a second, so it is for what changes now and then.
    /// </summary>
    public static Texture Picture(Rect a_Part, float a_PixelsAUnit = 1)
    {
        Layout.ArrangeHidden(a_Part);
        Area area = a_Part.Area;
        Texture picture = Texture.Blank(
            Math.Max(1, (int)MathF.Round(area.Width * a_PixelsAUnit)),
            Math.Max(1, (int)MathF.Round(area.Height * a_PixelsAUnit))
        );
        Pose pose = new()
        {
            ToPixels = Matrix3x2.CreateTranslation(-area.X, -area.Y) * Matrix3x2.CreateScale(a_PixelsAUnit),
            Sharpness = a_PixelsAUnit,
            Alpha = 1,
            Shade = 1,
            Still = true,
            Clip = new(0, 0, picture.Width, picture.Height),
        };
        picture.Draw(a_Canvas => Draw(a_Part, new PicturePainter(a_Canvas), pose));
        return picture;
    }
}
