using System.Numerics;

namespace Pobbles.Engine;

/// <summary>
/// An object's rectangle in the interface. The object's local scale and rotation apply about its centre, and its local
/// position moves it (y up). These affect drawing and hit testing, but not layout.
/// </summary>
public sealed partial class Rect : Component
{
    [Authored]
    Place m_Place = Place.Whole;

    /// <summary>The minimum size that the layout gives it.</summary>
    [Authored]
    Vector2 m_Minimum;

    public ref Place Place => ref m_Place;
    public Vector2 AnchorMin
    {
        get => m_Place.AnchorMin;
        set => m_Place.AnchorMin = value;
    }
    public Vector2 AnchorMax
    {
        get => m_Place.AnchorMax;
        set => m_Place.AnchorMax = value;
    }
    public Vector2 Pivot
    {
        get => m_Place.Pivot;
        set => m_Place.Pivot = value;
    }

    /// <summary>The offset from the anchors to the pivot, y up.</summary>
    public Vector2 Offset
    {
        get => m_Place.Offset;
        set => m_Place.Offset = value;
    }

    /// <summary>The size, added to the distance between the anchors. Setting it turns automatic sizing off.</summary>
    public Vector2 Size
    {
        get => m_Place.Size;
        set
        {
            m_Place.Size = value;
            m_Place.AutoX = m_Place.AutoY = false;
        }
    }

    public Vector2 Minimum
    {
        get => m_Minimum;
        set => m_Minimum = value;
    }

    /// <summary>The area assigned by the latest layout.</summary>
    public Area Area { get; internal set; }

    /// <summary>Sets the placement in template syntax: "top-right 20 20 84 84".</summary>
    public void Put(string a_Place, string a_Size = "") => m_Place = Place.Parse(a_Place, a_Size);

    // ---- screen coordinates: pixels, y up

    /// <summary>Lower left, upper left, upper right, lower right.</summary>
    public Vector2[] Corners
    {
        get
        {
            Pose pose = Pose;
            Vector2 Up(float a_X, float a_Y) => Interface.Flip(pose.Map(a_X, a_Y));
            return [Up(Area.X, Area.Bottom), Up(Area.X, Area.Y), Up(Area.Right, Area.Y), Up(Area.Right, Area.Bottom)];
        }
    }

    public Vector2 ScreenCentre => Interface.Flip(Pose.Map(Area.Centre.X, Area.Centre.Y));

    /// <summary>Whether the rectangle contains a screen position.</summary>
    public bool Contains(Vector2 a_Pixel) => Area.Has(ToCanvas(a_Pixel));

    /// <summary>Whether a screen position is in the rectangle, or no further than a distance from its sides.</summary>
    public bool IsNear(Vector2 a_Pixel, float a_Distance)
    {
        Pose pose = Pose;
        Vector2 low = Interface.Flip(pose.Map(Area.X, Area.Bottom)),
            high = Interface.Flip(pose.Map(Area.Right, Area.Y)),
            margin = new(a_Distance);
        return a_Pixel == Vector2.Clamp(a_Pixel, low - margin, high + margin);
    }

    /// <summary>Converts a screen position to canvas units from this rectangle's bottom left, y up.</summary>
    public Vector2 FromScreen(Vector2 a_Pixel)
    {
        Vector2 at = ToCanvas(a_Pixel);
        return new(at.X - Area.X, Area.Bottom - at.Y);
    }

    Vector2 ToCanvas(Vector2 a_Pixel) =>
        Matrix3x2.Invert(Pose.ToPixels, out Matrix3x2 back)
            ? Vector2.Transform(Interface.Flip(a_Pixel), back)
            : new(float.MinValue);

    /// <summary>The pose relative to the window, including all ancestors.</summary>
    internal Pose Pose
    {
        get
        {
            Rect? above = Owner.Parent?.Rect;
            return Apply(above == null || Canvas != null ? Pose.Window(Interface.Width, Interface.Height) : above.Pose);
        }
    }
}

public sealed partial class SceneObject
{
    Rect? m_Rect;

    /// <summary>The children as a concrete list, which layout can iterate without allocating.</summary>
    internal List<SceneObject> ChildList => m_Children;

    /// <summary>The object's <see cref="Engine.Rect"/>, or null if it is not part of the interface.</summary>
    public Rect? Rect => m_Rect ??= Get<Rect>();
}
