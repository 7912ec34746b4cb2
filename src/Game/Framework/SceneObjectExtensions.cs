using System.Numerics;

namespace Pobbles.Game;

public static class TransformExtensions
{
    /// <summary>The object itself or the first below it that has the name, depth first.</summary>
    public static SceneObject? FindChildRecursively(this SceneObject a_Object, string a_Name) => a_Object.Whole().FirstOrDefault(a_Child => a_Child.Name == a_Name);

    public static void SetLayerRecursively(this SceneObject a_Object, string a_Layer)
    {
        foreach (SceneObject child in a_Object.Whole())
        {
            child.Layer = a_Layer;
        }
    }

    public static void ResetLocalPositionScaleRotation(this SceneObject a_Object) =>
        (a_Object.LocalScale, a_Object.LocalPosition, a_Object.LocalRotation) = (Vector3.One, Vector3.Zero, Quaternion.Identity);
}

public static class PLXExtensions_Dropdown
{
    /// <summary>Chooses the entry with that text, in whatever letter case; the first one when there is none.</summary>
    public static void SelectOption(this DropDown a_Dropdown, string a_Text) =>
        a_Dropdown.Chosen = Math.Max(0, a_Dropdown.Choices.ToList().FindIndex(a_Choice => a_Choice.Equals(a_Text, StringComparison.OrdinalIgnoreCase)));
}
