/*
 * Derives world transforms from the local ones, which alone are stored. Getters walk up the
 * parents on each call, and setters convert a world value back into the parent's space.
 */
using System.Numerics;

namespace Pobbles.Engine;

public sealed partial class SceneObject
{
    /// <summary>Relative to the parent.</summary>
    public Vector3 LocalPosition { get; set; }
    public Quaternion LocalRotation { get; set; } = Quaternion.Identity;
    public Vector3 LocalScale { get; set; } = Vector3.One;

    /// <summary>
    /// Row vectors apply the leftmost factor first: with scale 2 and position X = 5, a point at X =
    /// 1 lands at 7.
    /// </summary>
    public Matrix4x4 LocalMatrix =>
        Matrix4x4.CreateScale(LocalScale)
        * Matrix4x4.CreateFromQuaternion(LocalRotation)
        * Matrix4x4.CreateTranslation(LocalPosition);

    /// <summary>The transform from local space to world space.</summary>
    public Matrix4x4 WorldMatrix => Parent == null ? LocalMatrix : LocalMatrix * Parent.WorldMatrix;

    public Vector3 Position
    {
        get => Parent == null ? LocalPosition : Vector3.Transform(LocalPosition, Parent.WorldMatrix);
        set => LocalPosition = Parent == null ? value : Parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        // Quaternions apply the right factor first, the reverse of the matrices here.
        get => Parent == null ? LocalRotation : Parent.Rotation * LocalRotation;
        set => LocalRotation = Parent == null ? value : Quaternion.Inverse(Parent.Rotation) * value;
    }

    public Vector3 Scale
    {
        get => Parent == null ? LocalScale : LocalScale * Parent.Scale;
        set
        {
            // Under a parent scale of 2, setting 6 stores 3. A zero axis stores 0 instead of
            // dividing by zero.
            Vector3 above = Parent?.Scale ?? Vector3.One;
            LocalScale = new(
                above.X == 0 ? 0 : value.X / above.X,
                above.Y == 0 ? 0 : value.Y / above.Y,
                above.Z == 0 ? 0 : value.Z / above.Z
            );
        }
    }

    public Vector3 ToWorld(Vector3 a_Local) => Vector3.Transform(a_Local, WorldMatrix);

    /// <summary>
    /// A zero scale on any axis makes the matrix impossible to invert, and the point is then
    /// returned unchanged.
    /// </summary>
    public Vector3 ToLocal(Vector3 a_World) =>
        Matrix4x4.Invert(WorldMatrix, out Matrix4x4 inverse) ? Vector3.Transform(a_World, inverse) : a_World;

    /// <summary>The local +Z axis in world space, which is the direction that models face.</summary>
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
}
