/*
 * Fills an open island with creatures that wander without end. Open lays the ground and creates
 * the walkers; each one then warps to a random spot on its first frame and picks a new destination
 * whenever it has none or has arrived.
 */
using System.Numerics;

namespace Pobbles.Gallery;

/// <summary>Walks from place to place on its island.</summary>
[Requires(typeof(NavigationAgent))]
sealed class Walker : Component
{
    const float REACH = 16;

    /// <summary>Makes all creatures on the open island walk.</summary>
    public static void Open(string a_Name)
    {
        // The name must start with the four letters of "Walk"; what follows them chooses the
        // ground.
        WorldExhibits.OpenGround(a_Name["Walk".Length..]);
        string[] creatures = ["Zippy", "Treeny", "Braver", "Blossom", "Dreamy", "Jolly", "Breezy", "Specky", "Smarty", "Glamy"];
        // The list is joined to itself, so ten names give twenty walkers, two of each.
        foreach (string creature in creatures.Concat(creatures))
        {
            SceneObject walker = new(creature);
            walker.Add<Model>().Name = creature;
            walker.Add<Walker>();
        }
    }

    protected override void OnFirstFrame() => Get<NavigationAgent>()!.Warp(Somewhere());

    protected override void OnFrame()
    {
        NavigationAgent agent = Get<NavigationAgent>()!;
        if (agent.Destination == null || agent.RemainingDistance <= 0)
            agent.Destination = Somewhere();
        // Feeds the actual speed to the animation, and does nothing for a model without an
        // Animator.
        Get<Animator>()?.SetNumber("MovementSpeed", agent.Velocity.Length());
    }

    /// <summary>
    /// Picks a random point at most 16 from the centre on both axes, then the nearest walkable one.
    /// If there is none within reach, the centre itself is used.
    /// </summary>
    static Vector3 Somewhere() =>
        Navigation.Nearest(new(Chance.Between(-REACH, REACH), 0, Chance.Between(-REACH, REACH)), REACH, WalkAreas.Walkable)
        ?? default;
}
