using System.Numerics;

namespace Pobbles.Game;

/// <summary>Base class for an item of a <see cref="UIContentGroup"/>. It sits on the root of the item's template.</summary>
public abstract class UIContent : Component
{
    public UIContentGroup? ParentUIContentGroup { get; private set; }
    public SceneObject Root => Owner;
    public Rect RectTransform => Owner.Rect ?? Owner.Add<Rect>();

    public void SetParent(UIContentGroup? a_ParentUIContentGroup) => ParentUIContentGroup = a_ParentUIContentGroup;

    /// <summary>Reparents the item and places it at an offset from its anchor.</summary>
    public void SetAnchor(SceneObject a_NewParent, Vector2 a_Offset)
    {
        Owner.SetParent(a_NewParent, false);
        RectTransform.Offset = a_Offset;
    }
}
