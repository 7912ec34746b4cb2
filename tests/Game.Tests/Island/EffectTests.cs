/*
 * Checks how long visual helpers live and when they switch: spawned particles, enable targets with
 * a delay, the spawn spin, the entity view and model thumbnails. Each test makes its objects from
 * a template or factory, runs the frame loop for a chosen time and looks at the state on both
 * sides of the expected change. Some checks follow a call with no frame between, which demands
 * that the change happens within the call.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class EffectTests : EngineTest
{
    [Fact]
    public void ASpawnedEffectLivesUntilItsLastParticleIsGone()
    {
        ParticleController effect = ParticleFactory.SpawnParticles_CollectXP(null);
        effect.Play();
        FrameLoop.Run(.5f);
        Assert.True(effect.Owner.IsAlive());
        FrameLoop.Run(1);
        Assert.False(effect.Owner.IsAlive());
    }

    [Fact]
    public void ATargetWaitsOutItsDelayUnlessASourceReturnsOrItsPairAppears()
    {
        // Slow lingers for 2 after its source goes off. Pair and its source start inactive, so
        // that switching them on can cut the delay short.
        Templates.Define(
            "Switches",
            """
            <Object at="0 0 0">
              <EnableTarget name="Slow" at="0 0 0" deactivationDelay="2"/>
              <EnableTarget name="Pair" at="0 0 0" active="false" pairedEnableTargets="Slow"/>
              <EnableSource name="OfSlow" at="0 0 0" enableTargets="Slow"/>
              <EnableSource name="OfPair" at="0 0 0" enableTargets="Pair" active="false"/>
            </Object>
            """
        );
        SceneObject scene = Templates.Make("Switches");
        SceneObject slow = scene.Find("Slow")!;
        SceneObject source = scene.Find("OfSlow")!;

        source.SetActive(false);
        FrameLoop.Run(1);
        source.SetActive(true);
        // Three have passed since the source went off, more than the delay, so its return must
        // have cancelled the countdown.
        FrameLoop.Run(2);
        Assert.True(slow.Active);

        source.SetActive(false);
        // 1.8 is just short of the delay of 2, and the .4 below takes it to 2.2.
        FrameLoop.Run(1.8f);
        Assert.True(slow.Active);
        FrameLoop.Run(.4f);
        Assert.False(slow.Active);

        source.SetActive(true);
        source.SetActive(false);
        // The delay has only just begun, yet the paired target's appearance switches Slow off
        // without a frame passing.
        scene.Find("OfPair")!.SetActive(true);
        Assert.False(slow.Active);
    }

    [Fact]
    public void TheSpawnSpinCallsEachCallbackOnce()
    {
        List<string> seen = [];
        SpecialSpawnFx spin = new SceneObject("Spin").Add<SpecialSpawnFx>();
        spin.registerSpawnCallback(() => seen.Add("spawn"));
        spin.registerFinishCallback(() => seen.Add("finish"));
        // The spawn falls before 5 and the finish between 5 and 11; comparing whole lists also
        // catches a repeated call.
        FrameLoop.Run(5);
        Assert.Equal(["spawn"], seen);
        FrameLoop.Run(6);
        Assert.Equal(["spawn", "finish"], seen);
    }

    [Fact]
    public void AnEntityViewHoldsOneEntityAndRendersOnlyWhileItIsShown()
    {
        Templates.Define("View", """<Canvas><EntityOverlayCameraHelper place="0 0 200 100"/></Canvas>""");
        EntityOverlayCameraHelper view = Templates.Make("View").Below<EntityOverlayCameraHelper>()!;
        Model first = view.Initialise("Zippy");
        SceneObject prop = view.AddObject(new SceneObject("Prop"));
        // The new view takes its name from the first model but has its own shade. The first model
        // and the prop are replaced and gone after the frames below.
        Model second = view.Initialise(first, Shade.Grey);
        FrameLoop.Run(.1f);
        Assert.False(first.IsAlive() || prop.IsAlive());
        Assert.Equal(("Zippy", Shade.Grey), (second.Name, second.Shade));
        Camera camera = view.OverlayCamera.Camera;
        Assert.True(camera.Enabled && camera.Sees(second.Owner.Layer));
        Assert.Equal(200, view.Get<RawImage>()!.Texture!.Width);

        // Hiding the view has to stop the camera and the model within the call.
        view.Owner.SetActive(false);
        Assert.False(camera.Enabled || second.Owner.Active);
        view.Owner.DestroyNow();
        FrameLoop.Step();
        // The overlay camera goes with its view, checked after one more frame.
        Assert.False(camera.IsAlive());
    }

    [Fact]
    public void ThumbnailsOfTheSameModelLevelAndSizeShareOnePicture()
    {
        Templates.Define(
            "Menu",
            """
            <Canvas>
              <ModelThumbnailCache/>
              <ModelThumbnail place="0 0 80 80" model="Zippy"/>
              <ModelThumbnail place="0 0 80 80" model="Zippy"/>
              <ModelThumbnail place="0 0 80 80" model="Zippy" level="2"/>
              <ModelThumbnail place="0 0 150 120" model="Zippy"/>
            </Canvas>
            """
        );
        // The order follows the template: two alike, one of level 2, one of another size.
        ModelThumbnail[] thumbnails = [.. Templates.Make("Menu").AllBelow<ModelThumbnail>()];
        // Both levels must be loaded before the frames run, or the thumbnails might have no
        // picture yet. The first waits for level 1, which the thumbnails without a level use.
        SpinWait.SpinUntil(() => ModelLibrary.Current.Get("Zippy", Model.CommonPalette, 1).IsCompleted);
        SpinWait.SpinUntil(() => ModelLibrary.Current.Get("Zippy", Model.CommonPalette, 2).IsCompleted);
        FrameLoop.Run(.1f);
        Texture?[] pictures = [.. thumbnails.Select(a_Thumbnail => a_Thumbnail.Image.Texture)];
        Assert.All(pictures, Assert.NotNull);
        Assert.Same(pictures[0], pictures[1]);
        Assert.NotSame(pictures[0], pictures[2]);
        // For a place of 150 by 120 the picture's width follows the shorter side, 120, times the
        // interface scale, within .5.
        Assert.Equal(120 * Interface.Scale, pictures[3]!.Width, .5f);
    }
}
