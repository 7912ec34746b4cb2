using System.Numerics;

namespace Pobbles.Game;

/// <summary>An item of a content list: the root of one row's template.</summary>
public abstract class UIContent : Component
{
    /// <summary>The list that holds it.</summary>
    public UIContentGroup? ParentUIContentGroup { get; private set; }
    public SceneObject Root => Owner;
    public Rect RectTransform => Owner.Rect ?? Owner.Add<Rect>();

    public void SetParent(UIContentGroup? a_ParentUIContentGroup) => ParentUIContentGroup = a_ParentUIContentGroup;

    /// <summary>Moves the item below another object, the offset counted from its anchor.</summary>
    public void SetAnchor(SceneObject a_NewParent, Vector2 a_Offset)
    {
        Owner.SetParent(a_NewParent, false);
        RectTransform.Offset = a_Offset;
    }
}
