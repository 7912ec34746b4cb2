/*
 * Checks casts, overlaps, touching boxes, enter and leave events, and falling. Box and Ball put
 * single colliders into the scene, and the tests ask Physics or the collider about them. Questions
 * about casts and overlaps are answered at once, without a frame, whereas the events and the
 * falling body need FrameLoop to run.
 */
using System.Numerics;

namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class PhysicsTests : EngineTest
{
    /// <summary>
    /// The size is the full extent, so a size of 2 at x 5 reaches from 4 to 6. The turn is in
    /// degrees about the y axis.
    /// </summary>
    static BoxCollider Box(string a_Name, Vector3 a_At, Vector3 a_Size, string a_Layer = "Default", float a_Turn = 0)
    {
        BoxCollider made = new SceneObject(a_Name)
        {
            Layer = a_Layer,
            Position = a_At,
            Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, a_Turn * MathF.PI / 180),
        }.Add<BoxCollider>();
        made.Size = a_Size;
        return made;
    }

    static SphereCollider Ball(string a_Name, Vector3 a_At, float a_Radius, string a_Layer = "Default")
    {
        SphereCollider made = new SceneObject(a_Name) { Layer = a_Layer, Position = a_At }.Add<SphereCollider>();
        made.Radius = a_Radius;
        return made;
    }

    // A box from 4 to 6 along x, a ball of radius 1 round 10, a box turned by 45° round 20 whose corner reaches to 20 - √2.
    [Theory]
    [InlineData(0, 0, 0, 1, 0, 99, "", "Near 4, Ball 9, Turned 18.59")]
    [InlineData(0, 0, 0, 1, 0, 8, "", "Near 4")]
    [InlineData(0, 0, 0, 1, 0, 99, "Enemy Other", "Ball 9")]
    [InlineData(0, 0, 0, -1, 0, 99, "", "")]
    [InlineData(5, 5, 0, 0, -1, 99, "", "Near 4")]
    [InlineData(5, 0, 0, 1, 0, 99, "", "Near 0, Ball 4, Turned 13.59")]
    [InlineData(0, 1.1f, 0, 1, 0, 99, "", "")]
    [InlineData(0, 1.1f, .5f, 1, 0, 99, "", "Near 3.5, Ball 8.98, Turned 17.88")]
    public void RaysAndFlyingBallsHitTheNearestFirst(
        float a_X,
        float a_Y,
        float a_Radius,
        float a_Right,
        float a_Up,
        float a_Length,
        string a_Layers,
        string a_Expected
    )
    {
        // Made with the farthest first, so that the order of the hits can only come from their
        // distances.
        Box("Turned", new(20, 0, 0), new(2, 2, 2), a_Turn: 45);
        Ball("Ball", new(10, 0, 0), 1, "Enemy");
        Box("Near", new(5, 0, 0), new(2, 2, 2));
        Ray ray = new(new(a_X, a_Y, 0), new(a_Right, a_Up, 0));
        // A flying ball meets a box as a ray meets the same box grown by the radius on each side:
        // the turned box begins at 20 - 1.5 * √2 = 17.88. Against the ball the radii add up: 10 -
        // √(1.5² - 1.1²) = 8.98. A ray that starts inside a box hits it at distance 0.
        List<RayHit> hits = Physics.SphereCastAll(ray, a_Radius, a_Length, a_Layers);
        Assert.Equal(
            a_Expected,
            string.Join(
                ", ",
                hits.Select(h => FormattableString.Invariant($"{h.Collider.Owner.Name} {MathF.Round(h.Distance, 2)}"))
            )
        );
        // With no hits both sides are null, so this also covers the empty cases.
        Assert.Equal(hits.FirstOrDefault().Collider, Physics.SphereCast(ray, a_Radius, a_Length, a_Layers)?.Collider);
    }

    [Fact]
    public void AskingRoundAPlaceFindsWhatReachesThere()
    {
        Ball("Ball", new(3, 0, 0), 1, "Enemy");
        Box("Box", new(0, 0, 4), new(2, 2, 2));
        // The ball reaches to 2 from the middle and the box to 3, so a radius of 2.5 finds only
        // the ball.
        Assert.Equal("Ball", string.Join(", ", Physics.Overlap(default, 2.5f).Select(c => c.Owner.Name)));
        Assert.Equal("Ball, Box", string.Join(", ", Physics.Overlap(default, 3.5f).Select(c => c.Owner.Name)));
        Assert.Equal("Ball", string.Join(", ", Physics.Overlap(default, 3.5f, "Enemy").Select(c => c.Owner.Name)));
    }

    [Fact]
    public void WhatIsSwitchedOffOrGoneIsNotHit()
    {
        BoxCollider box = Box("Box", new(5, 0, 0), Vector3.One);
        Assert.NotNull(Physics.RayCast(new(default, Vector3.UnitX)));
        box.Owner.SetActive(false);
        Assert.Null(Physics.RayCast(new(default, Vector3.UnitX)));
        // Switched on again first, so that the last check depends on the destruction alone.
        box.Owner.SetActive(true);
        box.Owner.DestroyNow();
        Assert.Null(Physics.RayCast(new(default, Vector3.UnitX)));
    }

    // Two boxes of size 2; the second is moved and turned.
    [Theory]
    [InlineData(1.9f, 0, 0, true)]
    [InlineData(2.1f, 0, 0, false)]
    [InlineData(2.3f, 0, 45, true)]
    [InlineData(2.2f, 2.2f, 45, false)]
    [InlineData(1.9f, 1.9f, 0, true)]
    public void BoxesTouchAsTheyAreTurned(float a_X, float a_Z, float a_Turn, bool a_Touch)
    {
        // Turned by 45 degrees the second box reaches √2 along x, so the two touch up to 2.41
        // apart instead of 2. At 2.2 2.2 they are 3.11 apart along the diagonal, where a corner
        // and a face again cover only 2.41.
        BoxCollider one = Box("One", default, new(2, 2, 2)),
            other = Box("Other", new(a_X, 0, a_Z), new(2, 2, 2), a_Turn: a_Turn);
        Assert.Equal(a_Touch, one.Touches(other));
        // The answer must not depend on which box is asked.
        Assert.Equal(a_Touch, other.Touches(one));
    }

    [Fact]
    public void AListenerHearsWhatEntersAndLeaves()
    {
        List<string> heard = [];
        SphereCollider runner = Ball("Runner", default, 1);
        runner.Watches = "Coin Obstacle";
        runner.Entered += c => heard.Add($"+{c.Owner.Name}");
        runner.Left += c => heard.Add($"-{c.Owner.Name}");
        // The road overlaps the runner all the time but is on a layer that is not watched, so it
        // is never heard.
        Box("Road", default, new(50, 1, 50), "Floor");
        BoxCollider wall = Box("Wall", new(3, 0, 0), Vector3.One, "Obstacle");
        SphereCollider coin = Ball("Coin", new(.5f, 0, 0), .2f, "Coin");
        // Destroys the coin while its entry is still being reported. The expected list has no
        // "-Coin", so a destroyed collider does not count as leaving.
        runner.Entered += c =>
        {
            if (c == coin)
                c.Owner.Destroy();
        };
        FrameLoop.Run(.1f);
        wall.Owner.Position = new(1, 0, 0);
        FrameLoop.Run(.1f);
        // Switching off does count as leaving, unlike the destruction of the coin.
        wall.Owner.SetActive(false);
        FrameLoop.Run(.1f);
        Assert.Equal(["+Coin", "+Wall", "-Wall"], heard);
    }

    [Fact]
    public void ABodyFallsOntoTheFloorAndJumps()
    {
        // The top of the floor is at y 0, half its height above its middle.
        Box("Floor", new(0, -.5f, 0), new(10, 1, 10), "Floor");
        FallingBody body = new SceneObject("Body") { Position = new(0, 5, 0) }.Add<FallingBody>();
        body.Owner.Add<BoxCollider>();
        FrameLoop.Run(.5f);
        // The fall is g * t² / 2 with t = .5. The tolerance leaves room for moving in frames.
        Assert.Equal(5 - 9.81f * .125f, body.Owner.Position.Y, .12f);
        FrameLoop.Run(2);
        Assert.True(body.IsResting);
        Assert.Equal(0, body.Owner.Position.Y, .001f);
        body.Velocity = new(0, 4, 0);
        FrameLoop.Run(.4f);
        Assert.False(body.IsResting);
        // A jump at speed 4 rises v² / 2g = .82 and gets there after 4 / 9.81 = .41 seconds, so .4
        // seconds is almost the top.
        Assert.Equal(16 / 9.81f / 2, body.Owner.Position.Y, .05f);
        body.Frozen = true;
        FrameLoop.Run(1);
        // Frozen holds the body in the air, where it would otherwise fall back within the second.
        Assert.Equal(16 / 9.81f / 2, body.Owner.Position.Y, .05f);
    }
}
