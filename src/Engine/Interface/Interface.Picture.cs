namespace Pobbles.Engine;

public static partial class Interface
{
    static List<Action<Texture>> s_Viewers = [];

    /// <summary>Hands over what the window shows when this frame is drawn, the world included. Without a window nothing comes.</summary>
    public static void TakePicture(Action<Texture> a_Then) => s_Viewers.Add(a_Then);

    /// <summary>For the window, when a frame is drawn.</summary>
    public static void GivePictures(Func<Texture> a_Take)
    {
        if (s_Viewers.Count == 0) return;
        var viewers = s_Viewers;
        s_Viewers = [];
        var picture = a_Take();
        foreach (var viewer in viewers) Guard.Run(() => viewer(picture));
    }
}
