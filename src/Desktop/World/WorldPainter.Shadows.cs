using System.Numerics;
using Raylib_cs;

namespace Pobbles.Desktop;

sealed partial class WorldPainter
{
    /// <summary>One disc per transform slot, so that many shadows take one draw call.</summary>
    readonly GpuMesh m_Discs = Join(
            Enumerable.Repeat(GroundMeshes.Shadow(Vector3.One), Shape.MAX_PARTS).Select((a_Disc, a_Index) => (a_Disc, a_Index))
        )
        .Single();
    readonly Vector4[] m_Shades = new Vector4[Shape.MAX_PARTS];

    /// <summary>Draws a soft round shadow under each model. It shrinks and fades as the model rises.</summary>
    void DrawShadows(IEnumerable<Model> a_Models)
    {
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthMask();
        m_Shade.Begin();
        int count = 0;
        foreach (Model model in a_Models)
        {
            if (model.Shape is not { Shadow: true } shape || model.Holder.Length > 0)
                continue;
            Vector3 place = model.Owner.Position;
            Ground? ground = Engine.Ground.Current;
            string kind = ground?.Kind(place.X, place.Z) ?? "";
            float height = ground == null || model.Owner.Layer != "Default" ? place.Y : ground.Height(place.X, place.Z),
                size = model.Size * model.Owner.Scale.X;
            if (kind == Island.SEA || place.Y < height - .05f)
                continue;
            float air = MathF.Min(1, (place.Y - height + (model.Stance?.Lift ?? 0)) / 2.5f),
                wide = (1 - .35f * air) * size;
            Vector2 foot = shape.Walks ? new Vector2(1.2f) : shape.Foot * 1.15f;
            SetTransform(
                count,
                Matrix4x4.CreateScale(foot.X * wide, 1, foot.Y * wide)
                    * Matrix4x4.CreateFromQuaternion(model.Owner.Rotation)
                    * Matrix4x4.CreateTranslation(place.X, height + .035f, place.Z)
            );
            m_Shades[count] = new(Island.Shade(m_Island, kind), (1 - .5f * air) * model.CurrentOpacity);
            if (++count == Shape.MAX_PARTS)
                Draw();
        }
        Draw();
        Rlgl.EnableDepthMask();
        Rlgl.EnableBackfaceCulling();

        void Draw()
        {
            if (count == 0)
                return;
            m_Shade.Set("places", m_Transforms.AsSpan(0, count * 3));
            m_Shade.Set("shades", m_Shades.AsSpan(0, count));
            m_Discs.Draw(count / (float)Shape.MAX_PARTS);
            count = 0;
        }
    }
}
