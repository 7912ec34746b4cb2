/*
 * Turns each touch reported by SceneInputManager into particles and a sound. OnTouched casts a ray
 * through the pixel and looks for the nearest plant or water, falling back on the kind of ground
 * that was hit. A touched plant also enters m_Swaying, which OnFrame works through until the sway
 * has died down.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>The island answers a finger that finds nothing else: trees shake and lose leaves, the sea splashes, sand flies up.</summary>
public sealed class TouchableNature : Component
{
    /// <summary>
    /// SWAYS is the duration of a sway, WIDTH its largest angle in radians and NEAR the camera
    /// distance up to which particles keep size 1.
    /// </summary>
    const float SWAYS = .9f,
        WIDTH = .13f,
        SPEED = 17,
        NEAR = 30;
    static readonly string[] s_Plants =
    [
        "Tree",
        "FruitTree",
        "Palm",
        "Pine",
        "Cypress",
        "Blossom1",
        "Bamboo",
        "Bush",
        "Crops",
        "Flower1",
        "Tuft",
    ];
    static readonly string[] s_Waters = ["Pond", "Fountain", "Turtle"];

    /// <summary>
    /// Upright is the rotation from before the sway, and Left is the time remaining.
    /// </summary>
    readonly Dictionary<SceneObject, (Quaternion Upright, float Left)> m_Swaying = [];
    SceneInputManager? m_Input;

    protected override void OnEnabled()
    {
        // Kept so that OnDisabled unsubscribes from the same instance.
        m_Input = SceneInputManager.Instance;
        if (m_Input != null)
            m_Input.Touched += OnTouched;
    }

    protected override void OnDisabled()
    {
        if (m_Input != null)
            m_Input.Touched -= OnTouched;
    }

    protected override void OnFrame()
    {
        // Iterates over a copy because the body updates and removes entries.
        foreach ((SceneObject thing, (Quaternion rest, float left)) in m_Swaying.ToArray())
        {
            float now = MathF.Max(0, left - Clock.Delta);
            if (thing.IsAlive())
            {
                // The swing shrinks with the time left and ends exactly at the rest rotation.
                // Halfway, with .45 left, it is sin(7.65) * .13 * .5, or about .064 radians.
                thing.LocalRotation =
                    Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Sin((SWAYS - now) * SPEED) * WIDTH * now / SWAYS) * rest;
            }

            if (now > 0 && thing.IsAlive())
                m_Swaying[thing] = (rest, now);
            else
                m_Swaying.Remove(thing);
        }
    }

    void OnTouched(Vector3 a_Pixel)
    {
        if (Camera.Main is not { } camera || Ground.Current is not { } ground)
            return;
        Ray ray = camera.ScreenToRay(new(a_Pixel.X, a_Pixel.Y));
        if (ThingAt(ray, ground) is not { } met)
        {
            if (ground.Hit(ray) is { } point)
            {
                Answer(
                    point.Kind == Island.SEA ? "Splash"
                        : point.Kind is Island.PATH or "Sand" ? "Sand"
                        : "Grass",
                    point.Place
                );
            }
        }
        else if (Is(met.Thing, s_Waters))
        {
            Answer("Splash", ray.At(met.Way));
        }
        else
        {
            // A plant that is already swaying keeps its entry. Overwriting it would store a tilted
            // rotation as the upright one.
            m_Swaying.TryAdd(met.Thing.Owner, (met.Thing.Owner.LocalRotation, SWAYS));
            (Vector3 low, Vector3 high) = met.Thing.Bounds;
            // Leaves start at the middle of the bounds, 70% of the way up: at 7 for a plant
            // reaching from 0 to 10.
            Answer("Leaves", Vector3.Lerp(low, high, .5f) with { Y = low.Y + (high.Y - low.Y) * .7f });
        }
    }

    static bool Is(Model a_Thing, string[] a_Kinds) => a_Thing.Shape is { } shape && a_Kinds.Intersect(shape.Kinds).Any();

    /// <summary>The first plant or water that the ray meets, and how far it is.</summary>
    static (Model Thing, float Way)? ThingAt(Ray a_Ray, Ground a_Ground)
    {
        (Model, float Way)? first = null;
        foreach (Model thing in a_Ground.Owner.AllBelow<Model>())
        {
            // While nothing has been found the comparison with null is false, so the negation
            // accepts the first hit.
            if ((Is(thing, s_Plants) || Is(thing, s_Waters)) && thing.Hit(a_Ray) is { } way && !(way >= first?.Way))
                first = (thing, way);
        }
        return first;
    }

    /// <summary>Large enough to be seen from wherever the child looks.</summary>
    static void Answer(string a_What, Vector3 a_Place)
    {
        // At a distance of 45 the size is 1.5, and from 60 on it stays at 2.
        Particles.Once(a_What, a_Place).Size = Math.Clamp(Vector3.Distance(Camera.Main!.Owner.Position, a_Place) / NEAR, 1, 2);
        AudioManager.Instance?.PlaySound(AudioClip.Find("Touch_" + a_What));
    }
}
