/*
 * Places an arrow beside a target and turns it, using one follower for world objects and another
 * for controls. Both ways of showing it at a target go through Follow, which activates the arrow,
 * enables the matching follower and derives offset and angle from the same direction. ShowArrow
 * and HideArrow only switch the object on and off and leave target and angle alone.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>An arrow that follows a control or a world object which has no <see cref="HintTarget"/>.</summary>
public sealed class TutorialArrow : Component
{
    public enum Rotation
    {
        Up,
        Right,
        Down,
        Left,
    }

    UIElementFollowTransformSimple m_FollowTransform2D;
    UIElementFollowTransformWithProjection m_FollowTransform3D;

    public void ShowArrowAt3DTarget(SceneObject a_Target, Rotation a_Rotation, float a_Offset) =>
        Follow(m_FollowTransform3D, a_Target, a_Rotation, a_Offset);

    public void ShowArrowAt2DTarget(Rect a_Target, Rotation a_Rotation, float a_Offset) =>
        Follow(m_FollowTransform2D, a_Target.Owner, a_Rotation, a_Offset);

    public void ShowArrow() => Owner.SetActive(true);

    public void HideArrow() => Owner.SetActive(false);

    public void SetRotation(Rotation a_Rotation)
    {
        // Down is the unturned pose, and the others are turns about the Z axis from there.
        float degrees = a_Rotation switch
        {
            Rotation.Up => 180,
            Rotation.Right => 90,
            Rotation.Down => 0,
            _ => 270,
        };
        Owner.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(degrees));
    }

    /// <summary>
    /// Moves along the named direction: Right with 20 gives (20, 0, 0), Left gives (-20, 0, 0).
    /// </summary>
    public static Vector3 GetOffsetFromRotation(Rotation a_Rotation, float a_Offset) =>
        a_Rotation switch
        {
            Rotation.Up => new(0, a_Offset, 0),
            Rotation.Right => new(a_Offset, 0, 0),
            Rotation.Down => new(0, -a_Offset, 0),
            _ => new(-a_Offset, 0, 0),
        };

    void Follow(UIElementFollower a_Follower, SceneObject a_Target, Rotation a_Rotation, float a_Offset)
    {
        ShowArrow();
        // Both flags are set on each call, so a change from a world object to a control also
        // switches the earlier follower off.
        m_FollowTransform2D.Enabled = a_Follower == m_FollowTransform2D;
        m_FollowTransform3D.Enabled = a_Follower == m_FollowTransform3D;
        a_Follower.SetTargetTransform(a_Target, GetOffsetFromRotation(a_Rotation, a_Offset));
        SetRotation(a_Rotation);
    }
}
