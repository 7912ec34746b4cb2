/*
 * Drives an idle character through an endless routine: perhaps a walk, then a turn towards the
 * camera, an animation and a pause. OnFirstFrame places it and starts the routine after a random
 * wait of up to three seconds. Independently of that, OnFrame feeds the agent's speed to the
 * animator and hides the model when it would be doubled or half covered by a ModelView.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// A Pobble at play behind the menu: it strolls about its place, and now and then shows the child what it can do.
/// </summary>
[Requires(typeof(NavigationAgent)), Requires(typeof(Model))]
public sealed class PlayfulPobble : Component
{
    /// <summary>
    /// The first two are seconds; WALKS is the share of rounds that begin with a walk.
    /// </summary>
    const float LONGEST_WALK = 6,
        TURNING = .25f,
        WALKS = .4f;
    /// <summary>
    /// "Wave" is listed twice to make it more likely than the others.
    /// </summary>
    static readonly string[] s_Tricks = ["Wave", "Wave", "Cheer", "Dance", "Jump", "Stretch", "Admire"];

    /// <summary>
    /// Ground position: Y here is the world's Z.
    /// </summary>
    [Authored]
    Vector2 m_Home;

    [Authored]
    float m_Range = 5;

    NavigationAgent Agent => Get<NavigationAgent>()!;

    protected override void OnFirstFrame()
    {
        // A range of 0 yields the home itself, moved to the nearest walkable point.
        Agent.Warp(Somewhere(0));
        Face(1);
        StartRoutine(Play(Chance.Between(0, 3)));
    }

    protected override void OnFrame()
    {
        Get<Animator>()?.SetNumber("MovementSpeed", Agent.Velocity.Length());
        Get<Model>()!.Enabled = !ModelView.IsOnStage(Get<Model>()!.Name) && !IsInTheWay;
    }

    /// <summary>Whether its place is behind a creature that speaks to the child: half a face there is a riddle.</summary>
    bool IsInTheWay => Seen(new(m_Home.X, Owner.Position.Y, m_Home.Y)) is { } home && ModelView.Hides(home.Middle, home.Radius);

    /// <summary>Where a creature of its size appears, in pixels.</summary>
    static (Vector2 Middle, float Radius)? Seen(Vector3 a_Place)
    {
        if (Camera.Main is not { } camera)
            return null;
        // Points 1 and 2.2 units above the ground, so the radius is the on-screen height of 1.2
        // units.
        Vector3 middle = camera.WorldToScreen(a_Place + Vector3.UnitY),
            top = camera.WorldToScreen(a_Place + 2.2f * Vector3.UnitY);
        return (new(middle.X, middle.Y), top.Y - middle.Y);
    }

    IEnumerator Play(float a_After)
    {
        yield return Wait.Seconds(a_After);
        while (true)
        {
            if (m_Range > 0 && Chance.Share() < WALKS)
            {
                Agent.Destination = Somewhere(m_Range);
                // The time limit ends a walk whose destination cannot be reached, which would
                // otherwise hold up the routine for good.
                float until = (float)Clock.Now + LONGEST_WALK;
                yield return null;
                while (Agent.RemainingDistance > 0 && Clock.Now < until)
                    yield return null;
                Agent.ClearPath();
            }
            for (float t = 0; t < TURNING; t += Clock.Delta)
            {
                // Each frame closes part of the remaining angle: at 60 frames a second .0167 / .25
                // * 3 = .2, so after some 15 frames about 4% is left.
                Face(Clock.Delta / TURNING * 3);
                yield return null;
            }
            string trick = Chance.Of(s_Tricks);
            Get<Animator>()?.Trigger(trick);
            yield return Wait.Seconds(trick == "Dance" ? 4.8f : Get<Animator>()?.Length ?? 1);
            Get<Animator>()?.Release();
            yield return Wait.Seconds(Chance.Between(.5f, 4));
        }
    }

    /// <summary>Towards whoever looks.</summary>
    void Face(float a_Share)
    {
        if (Camera.Main is not { } camera)
            return;
        // Only X and Z enter the angle, so the body stays upright however high the camera is.
        Vector3 way = camera.Owner.Position - Owner.Position;
        Owner.Rotation = Quaternion.Slerp(
            Owner.Rotation,
            Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(way.X, way.Z)),
            Math.Clamp(a_Share, 0, 1)
        );
    }

    Vector3 Somewhere(float a_Range)
    {
        // Picks from a square around the home, so a corner can lie further away than a_Range.
        Vector3 place = new(m_Home.X + Chance.Between(-a_Range, a_Range), 0, m_Home.Y + Chance.Between(-a_Range, a_Range));
        return Navigation.Nearest(place, 20, WalkAreas.Walkable) ?? place;
    }
}
