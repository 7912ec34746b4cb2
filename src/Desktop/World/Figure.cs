using System.Numerics;

namespace Pobbles.Desktop;

/// <summary>Everything that decides how the parts of a model that do not move are drawn.</summary>
readonly record struct Appearance(Shape Shape, Matrix4x4 World, Shade Shade, Vector4 Tint, uint MovingParts);

/// <summary>What the renderer keeps about one model from frame to frame.</summary>
sealed class Figure(Model a_Model)
{
    public readonly Model Model = a_Model;

    /// <summary>The last frame in which a camera could see the model's layer.</summary>
    public long Frame;

    /// <summary>The real time from which the model counts as still, unless it changes again.</summary>
    public double StillFrom;

    /// <summary>The size of one unit of model space on the screen, for the current camera.</summary>
    public float PixelsPerUnit;

    Matrix4x4? m_ToModel;
    (Vector3 Place, string Kind, Vector3 Colour)? m_Ground;
    Task<Shape>? m_Far,
        m_Other;
    float m_OtherGap;

    public Appearance Appearance { get; private set; }
    public Shape Shape => Appearance.Shape;
    public Matrix4x4 World => Appearance.World;
    public float Opacity { get; private set; }

    /// <summary>The mask of the parts that move by themselves, or that an animation or code has ever moved, shown or hidden.</summary>
    public uint MovingParts => Appearance.MovingParts;

    /// <summary>Whether the body, and so most of the model, is drawn as it was built.</summary>
    public bool IsRigid => (MovingParts & 1) == 0;

    /// <summary>The bounding sphere in world space.</summary>
    public Vector3 Centre { get; private set; }
    public float Radius { get; private set; }
    public float Scale { get; private set; }

    /// <summary>The coarsest level of detail, or the usual one until that has been built.</summary>
    public Shape FarShape => m_Far is { IsCompletedSuccessfully: true } ? m_Far.Result : Shape;

    public bool IsBuildingShape => m_Other is { IsCompleted: false };

    /// <summary>Reads the model's current state. Returns whether its appearance has changed.</summary>
    public bool Refresh(Shape a_Shape)
    {
        Opacity = Model.CurrentOpacity;
        Appearance now = new(a_Shape, Model.ToWorld, Model.Shade, Model.CurrentTint, FindMovingParts(a_Shape));
        if (now == Appearance)
            return false;
        if (a_Shape != Shape)
        {
            m_Far = Gpu.IsFast || Model.Owner.Layer != "Default" ? null : Build(ModelLibrary.FAR);
            m_OtherGap = 0;
        }
        Appearance = now;
        Scale = MathF.Max(now.World.X.Length(), MathF.Max(now.World.Y.Length(), now.World.Z.Length()));
        Centre = Vector3.Transform((a_Shape.Low + a_Shape.High) / 2, now.World);
        Radius = (a_Shape.High - a_Shape.Low).Length() / 2 * Scale;
        m_ToModel = null;
        m_Ground = null;
        return true;
    }

    uint FindMovingParts(Shape a_Shape)
    {
        if (a_Shape.Walks)
            return uint.MaxValue;
        uint moving = a_Shape.MovingParts | (a_Shape == Shape ? MovingParts : 0);
        if (Model.Stance == null && !Model.HasTurnedParts)
            return moving;
        for (int i = 0; i < a_Shape.Parts.Count; i++)
        {
            if ((moving >> i & 1) == 0 && !Model.PartTransform(i).IsIdentity)
                moving |= 1u << i;
        }
        return moving | (Model.ShownParts ^ a_Shape.AtRest);
    }

    /// <summary>The given level of detail, or the usual one until that has been built.</summary>
    public Shape ShapeWithin(float a_Gap)
    {
        if (m_OtherGap != a_Gap)
            m_Other = Build(a_Gap);
        m_OtherGap = a_Gap;
        return m_Other!.IsCompletedSuccessfully ? m_Other.Result : Shape;
    }

    Task<Shape> Build(float a_Gap) => ModelLibrary.Current.Get(Model.Name, Model.Palette, Model.Level, a_Gap);

    /// <summary>The <see cref="MeshVisibility"/> sector from which a camera sees the model; null if it is too near for one.</summary>
    public int? SectorSeenFrom(Vector3 a_Eye)
    {
        Vector3 toEye = a_Eye - Centre;
        if (Radius > toEye.Length() * MeshVisibility.MARGIN * 1.5f)
            return null;
        m_ToModel ??= Matrix4x4.Invert(World, out Matrix4x4 inverse) ? inverse : Matrix4x4.Identity;
        return MeshVisibility.SectorOf(Vector3.TransformNormal(toEye, m_ToModel.Value));
    }

    /// <summary>The point below the model, the kind of ground there and the colour of shadows on it.</summary>
    public (Vector3 Place, string Kind, Vector3 Colour) GroundBelow => m_Ground ??= FindGround();

    (Vector3, string, Vector3) FindGround()
    {
        Vector3 place = Model.Owner.Position;
        Ground? ground = Ground.Current;
        string kind = ground?.Kind(place.X, place.Z) ?? "";
        if (ground != null && Model.Owner.Layer == "Default")
            place.Y = ground.Height(place.X, place.Z);
        return (place, kind, Island.Shade(ground?.Island, kind));
    }
}
