/*
 * Checks what a camera shows and picks, and what the ground tells about height, kind, steps and
 * plants. The constructor sets the static screen size before it places a camera above and in front
 * of the origin, and the pixel numbers below rest on both. The ground tests name an island to fill
 * a Ground and then question it directly. The last test loads faulty model texts and reads the
 * messages.
 */
using System.Numerics;

namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class ViewTests : EngineTest
{
    readonly Camera m_Camera;

    public ViewTests()
    {
        Camera.Screen = new(1280, 720);
        m_Camera = new SceneObject("Camera").Add<Camera>();
        m_Camera.Owner.Position = new(0, 30, -52);
        m_Camera.LookAt(Vector3.Zero);
    }

    [Fact]
    public void WhatTheCameraLooksAtIsInTheMiddleAndRightIsRight()
    {
        Vector3 middle = m_Camera.WorldToScreen(Vector3.Zero);
        Assert.Equal(640, middle.X, 1);
        Assert.Equal(360, middle.Y, 1);
        // The camera looks along +z, so +x is to the right.
        Assert.True(m_Camera.WorldToScreen(new(5, 0, 0)).X > 700);
        // A higher point has a larger Y, so screen places count from the bottom up.
        Assert.True(m_Camera.WorldToScreen(new(0, 5, 0)).Y > 400);
        // Z is the depth before the camera, and this point lies behind it.
        Assert.True(m_Camera.WorldToScreen(new(0, 0, -200)).Z < 0);
    }

    [Theory, InlineData(640, 360), InlineData(20, 700), InlineData(1200, 40)]
    public void ARayGoesThroughItsPixel(float a_X, float a_Y)
    {
        // Goes from the pixel to a point on its ray and back again. The distance of 40 is free, as
        // all points of the ray fall on one pixel.
        Vector3 seen = m_Camera.WorldToScreen(m_Camera.ScreenToRay(new(a_X, a_Y)).At(40));
        Assert.Equal(a_X, seen.X, .5f);
        Assert.Equal(a_Y, seen.Y, .5f);
    }

    [Fact]
    public void AModelIsHitWhereItIsAndNotBesideIt()
    {
        Model hut = new SceneObject("Hut") { Position = new(8, 0, 3) }.Add<Model>();
        hut.Name = "Hut";
        // The direction has length 1, so the value that Hit returns is a distance in world units.
        Ray Towards(Vector3 a_Point) => new(m_Camera.Owner.Position, Vector3.Normalize(a_Point - m_Camera.Owner.Position));
        // The point aimed at is 62.2 from the camera, and the ray must meet the hut's surface
        // before it.
        Assert.InRange(hut.Hit(Towards(new(8, 2, 3)))!.Value, 50, 62);
        Assert.Null(hut.Hit(Towards(new(0, 0, 3))));
    }

    [Fact]
    public void TheGroundKnowsItsHeightAndKind()
    {
        Ground ground = new SceneObject("Ground").Add<Ground>();
        ground.Name = "StoneAge";
        Assert.Equal((0, "Sea"), (ground.Height(60, 0), ground.Kind(60, 0)));
        (Terrace? beach, Terrace? green) = (ground.Island!.Terraces[0], ground.Island.Terraces[1]);
        Assert.Equal("Grass", ground.Kind(0, 14));
        Assert.Equal(green.Height, ground.Height(0, 14));
        // A ray straight down must agree with what Height and Kind say of the same place.
        GroundPoint hit = ground.Hit(new(new(0, 40, 14), -Vector3.UnitY))!.Value;
        Assert.Equal((green.Height, "Grass"), (hit.Place.Y, hit.Kind));
        Assert.False(ground.Buildable(0, -24));
        Assert.True(beach.Height < green.Height);
    }

    [Theory, InlineData("StoneAge"), InlineData("BronzeAge"), InlineData("DynastyAge"), InlineData("RenaissanceAge")]
    public void CreaturesStandOnStepsAndNotInThem(string a_Island)
    {
        Ground ground = new SceneObject("Ground").Add<Ground>();
        ground.Name = a_Island;
        SolidScenery[] steps = [.. ground.Solids.Where(s => s.Name == "Steps")];
        // Without steps the loop below would check nothing and the test would pass.
        Assert.NotEmpty(steps);
        foreach (SolidScenery flight in steps)
        {
            Vector3 middle = flight.Model.Owner.Position;
            // The walkable point must lie well above the foot of the flight, or creatures would
            // sink into the steps.
            Assert.InRange(Navigation.Nearest(middle, .1f)!.Value.Y - middle.Y, .6f, 1.2f);
        }
    }

    [Fact]
    public void FlowersGiveWayToAHouseAndComeBackAndTreesStay()
    {
        Ground ground = new SceneObject("Ground").Add<Ground>();
        ground.Name = "StoneAge";
        SceneObject flower = ground.Owner.Find("Flower1")!;
        Vector2 place = new(flower.Position.X, flower.Position.Z);
        // Counts anew at each call and takes only the direct children that are switched on.
        int Things() => ground.Owner.Children.Count(c => c.ActiveSelf);
        int all = Things();
        // Each area is given by its lowest and highest corner, here a square of 2 by 2 round the
        // flower.
        ground.HidePlantsUnder([(place - Vector2.One, place + Vector2.One)]);
        Assert.False(flower.ActiveSelf);
        // This covers 120 by 120, and the tree within it still stays.
        ground.HidePlantsUnder([(new(-60), new(60))]);
        Assert.True(ground.Owner.Find("Tree")!.ActiveSelf);
        // Each call replaces the areas of the one before, so an empty list brings back all that
        // was hidden.
        ground.HidePlantsUnder([]);
        Assert.Equal(all, Things());
    }

    [Theory]
    [InlineData("Hut\n  bal Wood 1", "(2): expected ball, drum")]
    [InlineData("Hut\n  ball Wod 1", "(2): no colour 'Wod'")]
    [InlineData("Hut\n\n  ball Wood x", "(3): expected one to three radii, found 'x'")]
    [InlineData("Hut\n  turns y 2", "(2): expected a part before 'turns'")]
    [InlineData("Hut\n  flag: sways y 10 0", "(2): expected seconds other than 0")]
    [InlineData("Hut : House", "(1): expected a model, 'House' is none")]
    [InlineData("Hut\n  use Hut", "(2): 'Hut' would use itself")]
    public void AFaultInAModelNamesFileLineAndWhatWasExpected(string a_Text, string a_Message)
    {
        string folder = Directory.CreateDirectory(Path.Combine(Folders.UserData, "assets/Models")).FullName;
        // Does not overwrite, so it would throw if an earlier case had left its colours in this
        // folder.
        File.Copy(Folders.Shipped + "/Colours.txt", folder + "/../Colours.txt");
        File.WriteAllText(folder + "/Test.txt", a_Text);
        // Loading and building are both inside, so a fault found in either step counts.
        AssetException fault = Assert.Throws<AssetException>(() => ModelLibrary.Load(folder + "/..").Build("Hut", "StoneAge"));
        Assert.Contains("Test.txt" + a_Message, fault.Message);
    }
}
