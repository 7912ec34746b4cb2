/*
 * Checks particle effects, the tints that highlight and flash a model, and a camera that fills
 * part of the window. The tests build their own scene objects and read the state back, either at
 * once or after running frames, which shows what takes effect immediately and what needs time.
 */
using System.Numerics;

namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class EffectTests : EngineTest
{
    [Fact]
    public void PiecesFlyOnWhenAnEffectStopsAndItsObjectGoesWithTheLast()
    {
        Particles effect = Particles.Once("FlimboAsleep", Vector3.Zero);
        FrameLoop.Run(1);
        Assert.True(effect.IsPlaying);
        effect.Stop();
        // Stop ends IsPlaying at once, while the pieces already in flight keep IsAlive true. The
        // object made by Once goes only after them.
        Assert.Equal((false, true), (effect.IsPlaying, effect.IsAlive));
        Assert.NotEqual(0, effect.Count);
        Assert.True(FrameLoop.RunUntil(() => !effect.Owner.IsAlive()));

        Particles other = new SceneObject("other").Add<Particles>();
        other.Effect = "FlimboAsleep";
        other.Play();
        FrameLoop.Run(.5f);
        // Unlike Stop, Clear removes the flying pieces too.
        other.Clear();
        Assert.False(other.IsAlive);
        other.Effect = "Nonsense";
        other.Play();
        Assert.Contains(Lines, l => l.Contains("no effect 'Nonsense'"));
    }

    [Fact]
    public void AHighlightPulsesAndAFlashCoversItForAMoment()
    {
        Model model = new SceneObject("thing").Add<Model>();
        model.Highlight(new(255, 255, 0), 2, .1f, .5f);
        List<float> amounts = [];
        for (int i = 0; i < 60; i++)
        {
            FrameLoop.Step();
            amounts.Add(model.CurrentTint.W);
        }
        // W is the strength of the tint. Sixty frames take in both ends of its swing between .1
        // and .5.
        Assert.InRange(amounts.Min(), .1f, .11f);
        Assert.InRange(amounts.Max(), .49f, .5f);
        model.Flash(new(255, 0, 0), .2f);
        Assert.Equal(new(1, 0, 0, 1), model.CurrentTint);
        FrameLoop.Run(.3f);
        // The flash had no green, so a Y of 1 means that the yellow highlight shows again.
        Assert.Equal(1, model.CurrentTint.Y);
        model.StopHighlight();
        Assert.Equal(default, model.CurrentTint);
    }

    [Fact]
    public void ACameraOfAPartOfTheWindowSeesItsOwnLayer()
    {
        Camera.Screen = new(1000, 500);
        Camera world = new SceneObject("world").Add<Camera>();
        Camera part = new SceneObject("part").Add<Camera>();
        part.Layers = "Stage Props";
        part.Viewport = new(.5f, .2f, .25f, .4f);
        Assert.Same(world, Camera.Main);
        // Layers holds names separated by spaces. What the part camera claims is no longer seen by
        // the world camera.
        Assert.Equal(
            (true, false, false, true),
            (world.Sees("Default"), world.Sees("Props"), part.Sees("Default"), part.Sees("Props"))
        );
        // The middle of the viewport is (.5 + .25 / 2) * 1000 = 625 across and (.2 + .4 / 2) * 500
        // = 200 up, at depth 10.
        Vector3 middle = part.WorldToScreen(part.Owner.Position + part.Forward * 10);
        Assert.Equal(new(625, 200, 10), new Vector3(MathF.Round(middle.X), MathF.Round(middle.Y), middle.Z));
        Assert.Equal(part.Forward, part.ScreenToRay(new(625, 200)).Direction);
    }
}
