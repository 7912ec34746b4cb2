/*
 * Gathers the transforms of this frame's particles and chimney puffs by shape, then draws each
 * shape's list in as few calls as its triangle count allows. DrawParticles fills the batches
 * through AddParticle and AddSmoke, and empties them again through DrawBatch. Smoke comes from
 * m_InView, so FindFiguresInView has to run first for the same camera. DrawBatch overwrites
 * m_Transforms, which models and shadows also use.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Pobbles.Desktop;

// Particles and smoke. All of one shape are drawn together, up to one per transform slot in a call.
sealed partial class WorldPainter
{
    /// <summary>Shapes with more triangles than this are drawn one at a time.</summary>
    const int MAX_BATCHED_TRIANGLES = 600;

    /// <summary>
    /// The lists are emptied after drawing but stay in the dictionary, so later frames reuse their
    /// memory.
    /// </summary>
    readonly Dictionary<Shape, List<Matrix4x4>> m_Batches = [];

    void DrawParticles()
    {
        for (int i = 0; i < Particles.Shown.Count; i++)
        {
            Particles particles = Particles.Shown[i];
            if (particles.Count == 0 || !m_Camera.Sees(particles.Owner.Layer))
                continue;
            for (int index = 0; index < particles.Count; index++)
            {
                (string model, Matrix4x4 place) = particles[index];
                AddParticle(model, place);
            }
        }
        foreach (Figure figure in m_InView)
            AddSmoke(figure);

        foreach ((Shape shape, List<Matrix4x4> places) in m_Batches)
        {
            // A shape drawn in an earlier frame may have no places now. The span is valid only
            // while nothing is added to the list.
            if (places.Count > 0)
                DrawBatch(shape, CollectionsMarshal.AsSpan(places));
            places.Clear();
        }
    }

    void AddSmoke(Figure a_Figure)
    {
        // In a menu's picture, smoke would stand still or be cut off.
        if (m_Camera.Layers.Length > 0 || a_Figure.Opacity < 1)
            return;
        foreach (Chimney chimney in a_Figure.Shape.Chimneys)
        {
            double time = a_Figure.Model.LifeTime;
            for (int i = 0; i < Chimney.PUFFS; i++)
            {
                (Vector3 place, float size) = chimney.Puff(i, time);
                Vector3 world = Vector3.Transform(place, a_Figure.World);
                // Only the puff's centre takes the full world transform; its size takes the scale
                // alone, so the model's rotation does not turn it.
                AddParticle(Chimney.PUFF, Matrix4x4.CreateScale(size * a_Figure.Scale) * Matrix4x4.CreateTranslation(world));
            }
        }
    }

    /// <summary>A particle is left out until its model has been built.</summary>
    void AddParticle(string a_Model, in Matrix4x4 a_Place)
    {
        Task<Shape> task = ModelLibrary.Current.Get(a_Model, Model.CommonPalette);
        // Reading the result of an unfinished task would block the frame, and that of a failed one
        // would throw.
        if (!task.IsCompletedSuccessfully)
            return;
        if (!m_Batches.TryGetValue(task.Result, out List<Matrix4x4>? places))
            m_Batches[task.Result] = places = [];
        places.Add(task.Result.Placement * a_Place);
    }

    void DrawBatch(Shape a_Shape, ReadOnlySpan<Matrix4x4> a_Places)
    {
        bool isBatched = a_Shape.Triangles <= MAX_BATCHED_TRIANGLES;
        int copies = isBatched ? Shape.MAX_PARTS : 1;
        WorldShader clay = isBatched ? m_Parts : m_Clay;
        clay.Begin();
        clay.Set("look", new Vector3(0, 0, a_Shape.Opacity));
        clay.Set("mixed", Vector4.Zero);
        for (int first = 0; first < a_Places.Length; first += copies)
        {
            int count = Math.Min(copies, a_Places.Length - first);
            for (int i = 0; i < count; i++)
                SetTransform(i, a_Places[first + i]);
            clay.Set("places", m_Transforms.AsSpan(0, count * 3));
            // The last call may fill only some slots. The share drawn leaves out copies whose
            // transforms are stale; without the cast, integer division would make it zero.
            foreach (GpuMesh mesh in m_Meshes.Copies(a_Shape, copies))
                mesh.Draw(count / (float)copies);
        }
    }
}
