using System.Numerics;

namespace Pobbles.Game;

public static class TransformExtensions
{
    /// <summary>Searches the object itself and then its descendants, depth first.</summary>
    public static SceneObject? FindChildRecursively(this SceneObject a_Object, string a_Name) =>
        a_Object.SelfAndDescendants().FirstOrDefault(a_Child => a_Child.Name == a_Name);

    public static void SetLayerRecursively(this SceneObject a_Object, string a_Layer)
    {
        a_Object.Layer = a_Layer;
        for (int i = 0; i < a_Object.Children.Count; i++)
            a_Object.Children[i].SetLayerRecursively(a_Layer);
    }

    public static void ResetLocalPositionScaleRotation(this SceneObject a_Object)
    {
        a_Object.LocalScale = Vector3.One;
        a_Object.LocalPosition = Vector3.Zero;
        a_Object.LocalRotation = Quaternion.Identity;
    }
}

public static class PLXExtensions_Dropdown
{
    /// <summary>Selects the option with that text, ignoring case, or the first option if none matches.</summary>
    public static void SelectOption(this DropDown a_Dropdown, string a_Text) =>
        a_Dropdown.Chosen = Math.Max(
            0,
            a_Dropdown.Choices.ToList().FindIndex(a_Choice => a_Choice.Equals(a_Text, StringComparison.OrdinalIgnoreCase))
        );
}

public static class PLXExtensions_GameObjectArray
{
    /// <summary>Skips null and destroyed objects.</summary>
    public static void SetAllActive(this IEnumerable<SceneObject?>? a_Objects, bool a_Active)
    {
        foreach (SceneObject? item in a_Objects ?? [])
            item.OrNone()?.SetActive(a_Active);
    }
}

public static class Predicate
{
    /// <summary>A predicate for List.RemoveAll that destroys each object as it is removed.</summary>
    public static bool RemoveAndDestroy(SceneObject? a_Object)
    {
        a_Object.OrNone()?.Destroy();
        return true;
    }
}

public static class RectTransformExtensions
{
    /// <summary>Moves an element of fixed size so that its centre is at a screen position in pixels.</summary>
    public static void CentreOnPixel(this Rect a_Rect, Vector2 a_Pixel)
    {
        a_Rect.AnchorMin = Vector2.Zero;
        a_Rect.AnchorMax = Vector2.Zero;
        a_Rect.Pivot = new(.5f);
        // A canvas fills the window, even before its first layout.
        bool fillsWindow = a_Rect.Owner.Parent?.Get<Canvas>() != null;
        Rect? parent = fillsWindow ? null : a_Rect.Owner.Parent?.Rect;
        a_Rect.Offset = parent?.FromScreen(a_Pixel) ?? a_Pixel / Interface.Scale;
    }

    public static float GetWidth(this Rect a_Rect) => a_Rect.Area.Width;

    public static float GetHeight(this Rect a_Rect) => a_Rect.Area.Height;

    public static void SetWidth(this Rect a_Rect, float a_Width) => a_Rect.SetSize(new Vector2(a_Width, a_Rect.GetHeight()));

    public static void SetHeight(this Rect a_Rect, float a_Height) => a_Rect.SetSize(new Vector2(a_Rect.GetWidth(), a_Height));

    /// <summary>Sets the actual size regardless of the anchors. The pivot does not move.</summary>
    public static void SetSize(this Rect a_Rect, Vector2 a_Size)
    {
        Area parentArea = a_Rect.Owner.Parent?.Rect?.Area ?? new Area(0, 0, Interface.Size.X, Interface.Size.Y);
        a_Rect.Size = a_Size - (a_Rect.AnchorMax - a_Rect.AnchorMin) * new Vector2(parentArea.Width, parentArea.Height);
    }
}

public static class PLXExtensions_Camera
{
    /// <summary>Renders one frame into a texture.</summary>
    public static void Render(this Camera a_Camera, Texture a_Picture)
    {
        Texture? before = a_Camera.Target;
        a_Camera.Target = a_Picture;
        a_Camera.Render();
        a_Camera.Target = before;
    }

    /// <summary>Renders a UI rectangle to a texture. The scale factor is in pixels per canvas unit.</summary>
    public static Texture Render(this UICamera a_Camera, Rect a_Area, float a_ScaleFactor) =>
        Interface.Picture(a_Area, a_ScaleFactor);
}

public static class ColorExtensions
{
    /// <summary>From 0xRRGGBB.</summary>
    public static Colour FromHex(int a_Value) => new((byte)(a_Value >> 16), (byte)(a_Value >> 8), (byte)a_Value);

    public static int ToHex(this Colour a_Colour) => a_Colour.R << 16 | a_Colour.G << 8 | a_Colour.B;
}

public static class FloatExtensions
{
    /// <summary>Maps a value linearly from one range to another, without clamping.</summary>
    public static float Remap(this float a_Value, float a_From1, float a_To1, float a_From2, float a_To2) =>
        (a_Value - a_From1) / (a_To1 - a_From1) * (a_To2 - a_From2) + a_From2;
}
