using System.Numerics;

namespace Pobbles.Game;

public static class TransformExtensions
{
    /// <summary>The object itself or the first below it that has the name, depth first.</summary>
    public static SceneObject? FindChildRecursively(this SceneObject a_Object, string a_Name) =>
        a_Object.SelfAndDescendants().FirstOrDefault(a_Child => a_Child.Name == a_Name);

    public static void SetLayerRecursively(this SceneObject a_Object, string a_Layer)
    {
        foreach (SceneObject child in a_Object.SelfAndDescendants())
            child.Layer = a_Layer;
    }

    public static void ResetLocalPositionScaleRotation(this SceneObject a_Object) =>
        (a_Object.LocalScale, a_Object.LocalPosition, a_Object.LocalRotation) = (Vector3.One, Vector3.Zero, Quaternion.Identity);
}

public static class PLXExtensions_Dropdown
{
    /// <summary>Chooses the entry with that text, in whatever letter case; the first one when there is none.</summary>
    public static void SelectOption(this DropDown a_Dropdown, string a_Text) =>
        a_Dropdown.Chosen = Math.Max(
            0,
            a_Dropdown.Choices.ToList().FindIndex(a_Choice => a_Choice.Equals(a_Text, StringComparison.OrdinalIgnoreCase))
        );
}

public static class PLXExtensions_GameObjectArray
{
    /// <summary>Empty places and objects that are gone are left out.</summary>
    public static void SetAllActive(this IEnumerable<SceneObject?>? a_Objects, bool a_Active)
    {
        foreach (SceneObject? thing in a_Objects ?? [])
            thing.OrNone()?.SetActive(a_Active);
    }
}

public static class Predicate
{
    /// <summary>For a list's RemoveAll: destroys what it removes.</summary>
    public static bool RemoveAndDestroy(SceneObject? a_Object)
    {
        a_Object.OrNone()?.Destroy();
        return true;
    }
}

public static class RectTransformExtensions
{
    public static float GetWidth(this Rect a_Rect) => a_Rect.Area.Width;

    public static float GetHeight(this Rect a_Rect) => a_Rect.Area.Height;

    public static void SetWidth(this Rect a_Rect, float a_Width) => a_Rect.SetSize(new Vector2(a_Width, a_Rect.GetHeight()));

    public static void SetHeight(this Rect a_Rect, float a_Height) => a_Rect.SetSize(new Vector2(a_Rect.GetWidth(), a_Height));

    /// <summary>Makes it so large, whatever its anchors are. Its pivot stays where it is.</summary>
    public static void SetSize(this Rect a_Rect, Vector2 a_Size)
    {
        Area above = a_Rect.Owner.Parent?.Rect?.Area ?? new Area(0, 0, Interface.Size.X, Interface.Size.Y);
        a_Rect.Size = a_Size - (a_Rect.AnchorMax - a_Rect.AnchorMin) * new Vector2(above.Width, above.Height);
    }
}

public static class PLXExtensions_Camera
{
    /// <summary>Draws once into a picture.</summary>
    public static void Render(this Camera a_Camera, Texture a_Picture)
    {
        Texture? before = a_Camera.Target;
        a_Camera.Target = a_Picture;
        a_Camera.Render();
        a_Camera.Target = before;
    }

    /// <summary>A part of the interface as a picture, with so many pixels to a unit of its canvas.</summary>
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
    /// <summary>From its place between two numbers to the same place between two others, or beyond them.</summary>
    public static float Remap(this float a_Value, float a_From1, float a_To1, float a_From2, float a_To2) =>
        (a_Value - a_From1) / (a_To1 - a_From1) * (a_To2 - a_From2) + a_From2;
}
