using System.Numerics;

namespace Pobbles.Desktop;

sealed partial class WorldPainter
{
    readonly GpuMesh m_Discs = Discs(false),
        m_DraftDiscs = Discs(true);
    readonly Vector4[] m_Shades = new Vector4[Shape.MAX_PARTS];

    /// <summary>One disc per transform slot, so that many shadows take one draw call.</summary>
    static GpuMesh Discs(bool a_Coarse) =>
        GpuMesh.Join(Enumerable.Repeat(GroundMeshes.Shadow(a_Coarse), Shape.MAX_PARTS).Index()).Single();

    /// <summary>Half the width and depth of a model's shadow while it stands on the ground.</summary>
    static Vector2 ShadowSize(Figure a_Figure) =>
        (a_Figure.Shape.Walks ? new Vector2(1.2f) : a_Figure.Shape.Foot * 1.15f) * a_Figure.World.X.Length();

    /// <summary>Draws a soft round shadow under each model. It shrinks and fades as the model rises.</summary>
    void DrawShadows(List<Figure> a_Figures)
    {
        BeginDecals();
        m_Shade.Begin();
        int count = 0;
        foreach (Figure figure in a_Figures)
        {
            Model model = figure.Model;
            if (!figure.Shape.Shadow || model.Holder.Length > 0)
                continue;
            (Vector3 ground, string kind, Vector3 colour) = figure.GroundBelow;
            float height = figure.World.Translation.Y - ground.Y;
            if (kind == Island.SEA || height < -.05f)
                continue;
            float air = MathF.Min(1, (height + (model.Stance?.Lift ?? 0)) / 2.5f);
            Vector2 size = ShadowSize(figure) * (1 - .35f * air);
            SetTransform(
                count,
                Matrix4x4.CreateScale(size.X, 1, size.Y)
                    * Matrix4x4.CreateFromQuaternion(model.Owner.Rotation)
                    * Matrix4x4.CreateTranslation(ground + new Vector3(0, .035f, 0))
            );
            m_Shades[count] = new(colour, (1 - .5f * air) * figure.Opacity);
            if (++count < Shape.MAX_PARTS)
                continue;
            DrawDiscs(count);
            count = 0;
        }
        if (count > 0)
            DrawDiscs(count);
        EndDecals();
    }

    void DrawDiscs(int a_Count)
    {
        m_Shade.Set("places", m_Transforms.AsSpan(0, a_Count * 3));
        m_Shade.Set("shades", m_Shades.AsSpan(0, a_Count));
        (m_IsDraft ? m_DraftDiscs : m_Discs).Draw(a_Count / (float)Shape.MAX_PARTS);
    }
}
