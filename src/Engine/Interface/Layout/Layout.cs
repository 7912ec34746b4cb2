using System.Numerics;

namespace Pobbles.Engine;

/// <summary>Positions its object's children. Layout is recomputed every frame, which is cheaper than tracking changes.</summary>
[Requires(typeof(Rect))]
public abstract partial class Layout : Component
{
    [Authored]
    protected Vector2 m_Gap,
        m_Align = new(0, 1);

    [Authored]
    protected Edges m_Pad;

    public Vector2 Gap
    {
        get => m_Gap;
        set => m_Gap = value;
    }
    public Vector2 Align
    {
        get => m_Align;
        set => m_Align = value;
    }
    public Edges Pad
    {
        get => m_Pad;
        set => m_Pad = value;
    }

    protected Rect Rect => Owner.Rect!;
    private protected ActiveChildren Children => new(Owner.ChildList);

    /// <summary>The preferred size of the content, given the available width.</summary>
    public abstract Vector2 Prefer(float a_Width);

    /// <summary>Sets the area of each child.</summary>
    internal abstract void Arrange();

    /// <summary>An object's preferred size: its fixed size, or its content's size on axes that are auto or shared.</summary>
    internal static Vector2 Want(Rect a_Rect, float a_Width)
    {
        ref Place place = ref a_Rect.Place;
        bool contentX = place.AutoX || place.ShareX > 0,
            contentY = place.AutoY || place.ShareY > 0;
        Vector2 size = place.Size;
        if (contentX || contentY)
        {
            Vector2 content = Content(a_Rect, contentX ? a_Width : size.X);
            if (contentX)
                size.X = content.X;
            if (contentY)
                size.Y = content.Y;
        }
        return Vector2.Max(size, a_Rect.Minimum);
    }

    static Vector2 Content(Rect a_Rect, float a_Width)
    {
        if (a_Rect.Layout != null)
            return a_Rect.Layout.Prefer(a_Width);
        Vector2 most = a_Rect.Graphic?.Prefer(a_Width) ?? default;
        foreach (Rect child in new ActiveChildren(a_Rect.Owner.ChildList))
        {
            ref Place place = ref child.Place;
            Vector2 margin = new(
                place.ShareX > 0 ? -place.Size.X : MathF.Abs(place.Offset.X),
                place.ShareY > 0 ? -place.Size.Y : MathF.Abs(place.Offset.Y)
            );
            most = Vector2.Max(most, Want(child, a_Width - margin.X) + margin);
        }
        return most;
    }

    /// <summary>Lays out an object's descendants.</summary>
    internal static void Arrange(Rect a_Rect)
    {
        ActiveChildren children = new(a_Rect.Owner.ChildList);
        foreach (Rect child in children)
            child.Track();
        try
        {
            if (a_Rect.Layout != null)
            {
                a_Rect.Layout.Arrange();
            }
            else
            {
                foreach (Rect child in children)
                    Put(child, a_Rect.Area);
            }
        }
        catch (Exception e)
        {
            Log.Error(e, a_Rect);
        }
        foreach (Rect child in children)
            Arrange(child);
    }

    /// <summary>Sets an object's area from its own <see cref="Place"/>, for parents without a layout.</summary>
    static void Put(Rect a_Rect, in Area a_Within)
    {
        ref Place place = ref a_Rect.Place;
        Vector2 want = default;
        if (place.AutoX || place.AutoY)
        {
            want = Want(
                a_Rect,
                place.AutoX ? a_Within.Width : (place.AnchorMax.X - place.AnchorMin.X) * a_Within.Width + place.Size.X
            );
        }

        Area own = place.In(a_Within, want);
        a_Rect.Area = own with
        {
            Width = MathF.Max(own.Width, a_Rect.Minimum.X),
            Height = MathF.Max(own.Height, a_Rect.Minimum.Y),
        };
    }

    /// <summary>Lays out an object and its descendants, even if it or its ancestors are inactive.</summary>
    internal static void ArrangeHidden(Rect a_Rect)
    {
        Locate(a_Rect);
        Arrange(a_Rect);
    }

    static void Locate(Rect a_Rect)
    {
        a_Rect.Track();
        if (a_Rect.Owner.Parent?.Rect is not { } above)
        {
            a_Rect.Area = new(0, 0, Interface.Size.X, Interface.Size.Y);
            return;
        }
        Locate(above);
        if (above.Layout == null)
            Put(a_Rect, above.Area);
        else
            above.Layout.Arrange();
    }
}
