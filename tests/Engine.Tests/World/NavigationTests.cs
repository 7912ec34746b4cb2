/*
 * Checks nearest points, paths, obstacles and agents on a small ground that At describes by
 * formula. The constructor hands that ground to the static Navigation and Dispose takes it away
 * again, so that it does not reach other tests. Wall adds obstacles, and the agent tests move
 * scene objects over the same ground. Expected lengths and places follow from the geometry in At,
 * so a change there alters most of the numbers below.
 */
using System.Numerics;

namespace Pobbles.Engine.Tests;

/// <summary>On a field of 20 by 20: a lake in the north-west, a hill with slopes in the east, an island in the lake.</summary>
[Collection("Engine")]
public sealed class NavigationTests : EngineTest
{
    public NavigationTests() => Navigation.SetGround(() => new(new(0, 0), new(20, 20), At));

    public override void Dispose()
    {
        Navigation.SetGround(null);
        base.Dispose();
    }

    static (WalkAreas, float) At(Vector2 a_Place)
    {
        // Y of the place is z in the world. The island is a disc of radius 1 round 3 15 cut out of
        // the lake.
        bool lake = a_Place is { X: < 8, Y: > 10 } && Vector2.Distance(a_Place, new(3, 15)) > 1;
        // Taking the larger of the two distances makes the hill square: a top of 4 by 4 at height
        // 2, with a slope .6 wide round it at height 1.
        float hill = MathF.Max(MathF.Abs(a_Place.X - 16), MathF.Abs(a_Place.Y - 10));
        return lake ? (WalkAreas.None, 0)
            : hill < 2 ? (WalkAreas.Walkable, 2)
            : hill < 2.6f ? (WalkAreas.Slope, 1)
            : (WalkAreas.Walkable, 0);
    }

    /// <summary>
    /// The place is the middle of the wall, so Wall(5, 5, 1, 4) covers x from 4.5 to 5.5 and z from
    /// 3 to 7.
    /// </summary>
    static NavigationObstacle Wall(float a_X, float a_Z, float a_Width, float a_Depth)
    {
        NavigationObstacle made = new SceneObject("Wall") { Position = new(a_X, 0, a_Z) }.Add<NavigationObstacle>();
        made.Size = new(a_Width, 1, a_Depth);
        return made;
    }

    /// <summary>
    /// The place 6 12 is 2 from the shore and finds nothing within 1. The place 13.6 10 is 2.4 from
    /// the middle of the hill and so on its slope, which counts only if the areas include slopes.
    /// </summary>
    [Theory]
    [InlineData(2, 2, 1, WalkAreas.All, "2 2")] // open ground: the very place
    [InlineData(6, 11.5f, 3, WalkAreas.All, "6 10")] // in the lake: its shore
    [InlineData(6, 12, 1, WalkAreas.All, null)]
    [InlineData(13.6f, 10, 1, WalkAreas.Walkable, "13 10")] // nobody stands on a slope
    [InlineData(13.6f, 10, 1, WalkAreas.All, "13.6 10")]
    [InlineData(-1, 5, 1.5f, WalkAreas.All, "0 5")]
    public void FindsTheNearestWalkablePoint(float a_X, float a_Z, float a_Within, WalkAreas a_Areas, string? a_Expected)
    {
        Vector3? found = Navigation.Nearest(new(a_X, 3, a_Z), a_Within, a_Areas);
        Assert.Equal(a_Expected, found is Vector3 point ? FormattableString.Invariant($"{point.X} {point.Z}") : null);
    }

    /// <summary>
    /// Round the lake the way bends at its corner 8 10: √17 + √80 = 13.1. The way towards the
    /// island stops at 3 10, after √85 = 9.2. A start in the water is moved to the shore when that
    /// is 1 away, as at 7 12, but not when it is 2.1 away, as at 5.9 13.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 9, 9, WalkPathStatus.Complete, 2, 11.3f)] // straight
    [InlineData(4, 9, 12, 18, WalkPathStatus.Complete, 3, 13.1f)] // round the lake
    [InlineData(11, 10, 19.5f, 10, WalkPathStatus.Complete, 5, 12.3f)] // round the hill rather than over it
    [InlineData(11, 10, 16, 10, WalkPathStatus.Complete, 4, 5.7f)] // onto the hill
    [InlineData(1, 1, 3, 15, WalkPathStatus.Partial, 2, 9.2f)] // to the island in the lake: as near as it gets
    [InlineData(7, 12, 9, 9, WalkPathStatus.Complete, 2, 3.2f)] // from the water: it begins on the shore
    [InlineData(5.9f, 13, 9, 9, WalkPathStatus.Invalid, 0, 0)]
    public void FindsTheShortestWay(
        float a_FromX,
        float a_FromZ,
        float a_ToX,
        float a_ToZ,
        WalkPathStatus a_Status,
        int a_Corners,
        float a_Length
    )
    {
        WalkPath path = Navigation.FindPath(new(a_FromX, 0, a_FromZ), new(a_ToX, 0, a_ToZ));
        Assert.Equal((a_Status, a_Corners, a_Length), (path.Status, path.Corners.Count, MathF.Round(path.Length, 1)));
    }

    [Fact]
    public void ObstaclesBlockTheWayWhileTheyAreThere()
    {
        // Searches anew at each call, so it sees the wall as it is at that moment.
        float Length() => Navigation.FindPath(new(2, 0, 5), new(8, 0, 5)).Length;
        Assert.Equal(6, Length(), .01f);
        NavigationObstacle wall = Wall(5, 5, 1, 4);
        Assert.InRange(Length(), 6.5f, 9);
        wall.Size = new(1, 1, 8);
        // The wall now covers z from 1 to 9, and the way round its end is at least 10.4 long.
        Assert.InRange(Length(), 9, 14);
        wall.Owner.SetActive(false);
        Assert.Equal(6, Length(), .01f);
        wall.Owner.SetActive(true);
        FrameLoop.Step();
        wall.Owner.Position = new(15, 0, 16);
        // The frame lets the move take effect before the way is measured. The new size and the
        // switching off were seen without one.
        FrameLoop.Step();
        Assert.Equal(6, Length(), .01f);
    }

    [Fact]
    public void NoWayLeadsFarOutOfAClosedYard()
    {
        Vector3 yard = new(5, 0, 5);
        Wall(2, 5, 1, 7);
        Wall(5, 2, 7, 1);
        Wall(5, 8, 7, 1);
        Navigation.FindPath(yard, new(15, 0, 5));
        // The east side is still open, so the yard can be left.
        Assert.True(Navigation.LeadsAway(yard, 8));
        Wall(8, 5, 1, 7);
        Assert.False(Navigation.LeadsAway(yard, 8));
        // Inside the walls there is free ground from about 2.5 to 7.5, enough to get 2 away from
        // the middle but not 8.
        Assert.True(Navigation.LeadsAway(yard, 2));
    }

    [Fact]
    public void AnAgentWalksRoundWhatIsPutInItsWay()
    {
        NavigationAgent agent = new SceneObject("Agent").Add<NavigationAgent>();
        Assert.True(agent.Warp(new(2, 5, 5)));
        // Warp puts the agent on the ground, whatever height it was given.
        Assert.Equal(new(2, 0, 5), agent.Owner.Position);
        agent.StoppingDistance = .5f;
        agent.Destination = new(12, 0, 5);
        Assert.Equal(10, agent.RemainingDistance, .1f);
        FrameLoop.Run(1);
        // It is still short of x 6.5, where the wall put up next begins.
        Assert.InRange(agent.Owner.Position.X, 4, 5.1f);
        Assert.True(agent.Owner.Forward.X > .99f);
        Wall(7, 5, 1, 4);
        agent.IsStopped = true;
        Vector3 rest = agent.Owner.Position;
        FrameLoop.Run(1);
        Assert.Equal((rest, 0f), (agent.Owner.Position, agent.Velocity.Length()));
        // The destination outlasts the stop, so the agent goes on without being given it again.
        agent.IsStopped = false;
        // The limit of 600 frames makes a stuck agent fail the last check instead of looping for
        // ever.
        for (int i = 0; i < 600 && agent.RemainingDistance > agent.StoppingDistance; i++)
        {
            FrameLoop.Step();
            // The tested box is .1 smaller than the wall on each side, so brushing along the edge
            // is allowed.
            Assert.False(agent.Owner.Position is { X: > 6.6f and < 7.4f, Z: > 3.1f and < 6.9f }, "it walked through the wall");
        }
        Assert.Equal(.5f, Vector3.Distance(agent.Owner.Position, new(12, 0, 5)), .1f);
    }

    [Fact]
    public void AStepEndsAtTheWaterAndSlidesAlongIt()
    {
        NavigationAgent agent = new SceneObject("Agent") { Position = new(4, 0, 10) }.Add<NavigationAgent>();
        agent.Move(new(1, 0, 3));
        // The full step would end in the lake at 5 13. The part along the shore is kept and the
        // part into the water dropped.
        Assert.Equal(new(5, 0, 10), agent.Owner.Position);
        agent.Floats = true;
        agent.Move(new(0, 0, 3));
        Assert.Equal(new(5, 0, 13), agent.Owner.Position);
    }

    [Fact]
    public void TheOneWithTheHigherNumberGivesWay()
    {
        NavigationAgent first = new SceneObject("First") { Position = new(5, 0, 5) }.Add<NavigationAgent>();
        NavigationAgent other = new SceneObject("Other") { Position = new(5.5f, 0, 5) }.Add<NavigationAgent>();
        first.AvoidancePriority = 10;
        other.AvoidancePriority = 90;
        FrameLoop.Run(3);
        Assert.Equal(new(5, 0, 5), first.Owner.Position);
        // The first must not have moved at all, while the other is pushed aside until the two
        // circles just touch.
        Assert.Equal(5 + first.Radius + other.Radius, other.Owner.Position.X, .05f);
    }
}
