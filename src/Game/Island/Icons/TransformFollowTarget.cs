/*
 * Pushes the owner's pose, filtered by three authored flags, to an object the caller supplies;
 * nothing updates per frame, so tracking a moving owner takes repeated calls.
 */
namespace Pobbles.Game;

/// <summary>Copies its own world transform onto another object on request.</summary>
public sealed class TransformFollowTarget : Component
{
    [Authored]
    bool m_InheritPosition,
        m_InheritRotation,
        m_InheritScale;

    public bool InheritPosition => m_InheritPosition;
    public bool InheritRotation => m_InheritRotation;
    public bool InheritScale => m_InheritScale;

    public void UpdateWorldPositionScaleRotation(SceneObject a_Object)
    {
        if (m_InheritPosition)
            a_Object.Position = Owner.Position;
        if (m_InheritRotation)
            a_Object.Rotation = Owner.Rotation;
        // Unlike the two above, this writes a local value, so scaling on a_Object's parents still
        // applies on top.
        if (m_InheritScale)
            a_Object.LocalScale = Owner.Scale;
    }
}
