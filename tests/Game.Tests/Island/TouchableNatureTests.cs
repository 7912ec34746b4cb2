/*
 * Touches a thing or a spot of ground on the island for a single frame and checks the one effect
 * that answers, its sound and, for a tree, the tilt. Three seconds later the effect must be gone
 * and the rotation back to what it was.
 */
using System.Numerics;

namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class TouchableNatureTests : EngineTest
{
    [Theory]
    [InlineData("TreeFruit", 0, 0, "Leaves")]
    [InlineData("Pond", 0, 0, "Splash")]
    [InlineData(null, 4, -24, "Splash")]
    [InlineData(null, -16, -14.5f, "Sand")]
    [InlineData(null, 5, 6, "Grass")]
    public void WhatAFingerTouchesAnswersAndStandsAsBefore(string? a_Thing, float a_X, float a_Z, string a_Answer)
    {
        Templates.Make("IslandWorld");
        FrameLoop.Run(.1f);
        Model? thing = Scenes.FindAll<Model>().FirstOrDefault(m => m.Name == a_Thing);
        // A named model is touched at the middle of its bounds. Without one, the point lies on the
        // ground at the given X and Z.
        Vector3 place =
            thing == null ? new(a_X, Ground.Current!.Height(a_X, a_Z), a_Z) : (thing.Bounds.Low + thing.Bounds.High) / 2;
        Quaternion upright = thing?.Owner.LocalRotation ?? default;
        Vector3 pixel = Camera.Main!.WorldToScreen(place);
        Input.MoveTo(new(pixel.X, pixel.Y));
        Input.Press();
        FrameLoop.Step();
        Input.Release();
        FrameLoop.Run(.1f);
        Assert.Equal(a_Answer, Assert.Single(Particles.Shown).Effect);
        Assert.NotNull(AudioClip.Find("Touch_" + a_Answer));
        Assert.Equal(a_Answer == "Leaves", thing != null && thing.Owner.LocalRotation != upright);
        FrameLoop.Run(3);
        Assert.Empty(Particles.Shown);
        Assert.Equal(upright, thing?.Owner.LocalRotation ?? default);
    }
}
