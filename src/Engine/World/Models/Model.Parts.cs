using System.Numerics;

namespace Pobbles.Engine;

public sealed partial class Model
{
    Dictionary<string, Quaternion>? m_Turns;

    /// <summary>The mask of the visible parts.</summary>
    public uint ShownParts => Stance?.Shown ?? Shape?.AtRest ?? 0;

    /// <summary>The clock of the model's moving parts and smoke. It is offset by position, so that neighbours are out of step.</summary>
    public double LifeTime => 1000 + Clock.Now + Owner.Position.X * .37 + Owner.Position.Z * .61;

    /// <summary>Whether code has turned one of the parts.</summary>
    public bool HasTurnedParts => m_Turns != null;

    /// <summary>Rotates the parts of that name about their pivot, in model space, on top of any animation.</summary>
    public void TurnPart(string a_Part, Quaternion a_Rotation) => (m_Turns ??= [])[a_Part] = a_Rotation;

    /// <summary>Turns a part about the vertical axis, so that its front (+z in the model's file) faces a point in the world.</summary>
    public void AimPart(string a_Part, Vector3 a_Target)
    {
        int part = ReadyShape?.IndexOf(a_Part) ?? -1;
        if (part < 0 || !Matrix4x4.Invert(ToWorld, out Matrix4x4 toModel))
            return;
        Vector3 offset = Vector3.Transform(a_Target, toModel) - Shape!.Parts[part].Pivot;
        TurnPart(a_Part, Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(offset.X, offset.Z)));
    }

    /// <summary>A part's transform in model space: its own movement, then its animation, then the turn given by code.</summary>
    public Matrix4x4 PartTransform(int a_Part)
    {
        ShapePart part = Shape!.Parts[a_Part];
        Matrix4x4 transform = Stance is { } stance && a_Part < stance.Parts.Length ? stance.Parts[a_Part] : Matrix4x4.Identity;
        if (part.Movement != null)
            transform = About(part.Pivot, part.Movement.At(LifeTime + a_Part * .43)) * transform;
        if (m_Turns != null && m_Turns.TryGetValue(part.Name, out Quaternion turn))
            transform *= About(part.Pivot, Matrix4x4.CreateFromQuaternion(turn));
        return transform;
    }

    static Matrix4x4 About(Vector3 a_Pivot, in Matrix4x4 a_Transform) =>
        Matrix4x4.CreateTranslation(-a_Pivot) * a_Transform * Matrix4x4.CreateTranslation(a_Pivot);
}
