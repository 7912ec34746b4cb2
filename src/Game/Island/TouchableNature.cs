using System.Numerics;

namespace Pobbles.Game;

/// <summary>The island answers a finger that finds nothing else: trees shake and lose leaves, the sea splashes, sand flies up.</summary>
public sealed class TouchableNature : Component
{
    const float SWAYS = .9f, WIDTH = .13f, SPEED = 17, NEAR = 30;
    static readonly string[] s_Plants = ["Tree", "FruitTree", "Palm", "Pine", "Cypress", "Blossom1", "Bamboo", "Bush", "Crops", "Flower1", "Tuft"];

    readonly Dictionary<SceneObject, (Quaternion Upright, float Left)> m_Swaying = [];
    SceneInputManager? m_Input;

    protected override void OnEnabled()
    {
        m_Input = SceneInputManager.Instance;
        if (m_Input != null) m_Input.Touched += OnTouched;
    }

    protected override void OnDisabled()
    {
        if (m_Input != null) m_Input.Touched -= OnTouched;
    }

    protected override void OnFrame()
    {
        foreach ((SceneObject thing, (Quaternion rest, float left)) in m_Swaying.ToArray())
        {
            float now = MathF.Max(0, left - Clock.Delta);
            if (thing.IsAlive()) thing.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Sin((SWAYS - now) * SPEED) * WIDTH * now / SWAYS) * rest;
            if (now > 0 && thing.IsAlive()) m_Swaying[thing] = (rest, now);
            else m_Swaying.Remove(thing);
        }
    }

    void OnTouched(Vector3 a_Pixel)
    {
        if (Camera.Main is not { } camera || Ground.Current is not { } ground) return;
        Ray ray = camera.ScreenToRay(new(a_Pixel.X, a_Pixel.Y));
        if (PlantAt(ray, ground) is { } plant)
        {
            m_Swaying.TryAdd(plant.Owner, (plant.Owner.LocalRotation, SWAYS));
            (Vector3 low, Vector3 high) = plant.Bounds;
            Answer("Leaves", Vector3.Lerp(low, high, .5f) with { Y = low.Y + (high.Y - low.Y) * .7f });
        }
        else if (ground.Hit(ray) is { } point)
        {
            Answer(point.Kind == Island.SEA ? "Splash" : point.Kind is Island.PATH or "Sand" ? "Sand" : "Grass", point.Place);
        }
    }

    /// <summary>The first one that the ray meets.</summary>
    static Model? PlantAt(Ray a_Ray, Ground a_Ground) =>
        (from model in a_Ground.Owner.AllBelow<Model>()
         where model.Shape is { } shape && s_Plants.Intersect(shape.Kinds).Any()
         let way = model.Hit(a_Ray)
         where way != null
         orderby way
         select model).FirstOrDefault();

    /// <summary>Large enough to be seen from wherever the child looks.</summary>
    static void Answer(string a_What, Vector3 a_Place)
    {
        Particles.Once(a_What, a_Place).Size = Math.Clamp(Vector3.Distance(Camera.Main!.Owner.Position, a_Place) / NEAR, 1, 2);
        AudioManager.Instance?.PlaySound(AudioClip.Find("Touch_" + a_What));
    }
}
