/*
 * Checks what players see of the creatures: their motions, the events these fire, the puff that
 * hides an animal and the icon in a mood bubble. The first two tests define a small template, make
 * an object from it and let the frame loop run, because motions and timed effects advance only
 * with frames. The last two need no scene and check a table of motions and a pure choice of icon.
 */
namespace Pobbles.Game.Tests;

public class CreatureLookTests : EngineTest
{
    /// <summary>
    /// Leaving the Wave state fires Done, whose event switches off what lies under Tools. The
    /// hammer is still there after one second and gone after two, so the wave must end in between.
    /// </summary>
    [Fact]
    public void EnteringAndLeavingAMotionFiresItsEvents()
    {
        Templates.Define(
            "WavingPobble",
            """
            <Model shape="Zippy" with="Animator_Flimbo AnimationEventReceiver AnimationEvent AnimControllerBehaviour_FireAnimationEventOnStateExit"
                state="Wave" animationEventID="Done" eventID="Done" event="SetToolsActiveState false">
              <Object name="Tools"> <Object name="Hammer"/> </Object>
            </Model>
            """
        );
        SceneObject pobble = Templates.Make("WavingPobble");
        FrameLoop.Step();
        pobble.Get<Animator_Flimbo>()!.PlayAnimationTrigger(EAnimTrigger.Wave);
        FrameLoop.Run(1);
        Assert.True(pobble.Find("Hammer")!.Active);
        FrameLoop.Run(1);
        Assert.False(pobble.Find("Hammer")!.Active);
    }

    [Fact]
    public void AnAnimalRunsJumpsSwervesAndVanishesInAPuff()
    {
        Templates.Define(
            "Animal",
            """
            <Model shape="Zippy" with="AnimalController BoxCollider">
              <Particles name="DisappearEffect" effect="SmokePuffDisappear"/> <Particles name="AppearEffect" effect="SmokePuffDisappear"/>
            </Model>
            """
        );
        SceneObject animal = Templates.Make("Animal");
        AnimalController controller = animal.Get<AnimalController>()!;
        Animator animator = animal.Get<Animator>()!;
        FrameLoop.Run(.1f);
        Assert.Equal("Run", animator.Playing);
        controller.Jump();
        Assert.Equal("Jump", animator.Playing);
        controller.JumpEnding();
        Assert.Equal("Run", animator.Playing);
        controller.StrafeLeft();
        Assert.Equal("MoveLeft", animator.Playing);

        // Hiding takes effect at once, without a frame in between, while the puff starts to play.
        controller.Hide();
        Assert.True(animal.Find("DisappearEffect")!.Get<Particles>()!.IsPlaying);
        Assert.Equal((false, false), (animal.Get<Model>()!.Enabled, animal.Get<Collider>()!.Enabled));
        controller.Show();
        // Showing is delayed: the model is still off after .4 seconds and back, with its collider,
        // after .6.
        FrameLoop.Run(.4f);
        Assert.False(animal.Get<Model>()!.Enabled);
        FrameLoop.Run(.2f);
        Assert.Equal((true, true), (animal.Get<Model>()!.Enabled, animal.Get<Collider>()!.Enabled));
    }

    /// <summary>
    /// Walks the enum itself, so a trigger added later without a motion of that name fails here.
    /// </summary>
    [Fact]
    public void EveryTriggerHasAMotion()
    {
        Motions motions = Motions.For(["Pobble"])!;
        Assert.All(
            Enum.GetValues<EAnimTrigger>(),
            a_Trigger => Assert.NotNull(motions.Find(Animator_MovingAgent.AnimTriggerEnumToString(a_Trigger)))
        );
    }

    /// <summary>
    /// The lowest value is the greatest need: .4 for skill gives eLearn and .4 for affection gives
    /// eLove. Mood goes first, so 1, .2 and 1 give eHappy despite the low hunger value. Two equal
    /// lowest values of .3 beside .9 give no icon.
    /// </summary>
    [Theory]
    [InlineData(.4f, .5f, .6f, UIIconType.eLearn)]
    [InlineData(.6f, .5f, .4f, UIIconType.eLove)]
    [InlineData(.3f, .3f, .9f, null)]
    [InlineData(1f, .2f, 1f, UIIconType.eHappy)]
    [InlineData(.1f, .3f, .1f, UIIconType.eSad)]
    public void TheBubbleShowsTheMoodOrTheGreatestNeed(float a_Skill, float a_Hunger, float a_Affection, UIIconType? a_Icon) =>
        Assert.Equal(a_Icon, GameEntity_Flimbo.MoodIcon(a_Skill, a_Hunger, a_Affection));
}
