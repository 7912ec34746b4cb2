namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class AnimatorTests : EngineTest
{
    readonly Animator m_Animator;
    readonly List<string> m_Entered = [];

    public AnimatorTests()
    {
        SceneObject creature = new("Zippy");
        creature.Add<Model>().Name = "Zippy";
        m_Animator = creature.Get<Animator>()!;
        FrameLoop.Step();
        m_Animator.Entered += m_Entered.Add;
    }

    [Fact]
    public void A_trigger_tells_that_its_motion_began_even_when_it_plays_already()
    {
        m_Animator.Trigger("SleepTrigger");
        m_Animator.Trigger("SleepTrigger");
        Assert.Equal(["Sleep", "Sleep"], m_Entered);
        Assert.True(m_Animator.GetTruth("IsAwake") == false);
        FrameLoop.Run(1.5f);
        Assert.Equal("Asleep", m_Animator.Playing);
        m_Animator.Trigger("WakeTrigger");
        Assert.True(m_Animator.GetTruth("IsAwake"));
    }

    [Fact]
    public void A_trigger_that_nothing_answers_is_forgotten()
    {
        m_Animator.Trigger("Cheer");
        Assert.False(m_Animator.Trigger("FlyToTheMoonTrigger"));
        FrameLoop.Run(3);
        Assert.Equal("Idle", m_Animator.Playing);
    }

    [Fact]
    public void Numbers_make_it_walk_and_a_motion_goes_back_to_that()
    {
        m_Animator.SetNumber("MovementSpeed", 2);
        FrameLoop.Step();
        Assert.Equal("Walk", m_Animator.Playing);
        m_Animator.Trigger("CheerTrigger");
        FrameLoop.Run(1.5f);
        Assert.Equal("Walk", m_Animator.Playing);
    }

    [Fact]
    public void Moments_are_told_after_the_trigger_and_once_each()
    {
        List<string> reached = [];
        m_Animator.Reached += reached.Add;
        m_Animator.Trigger("Attack");
        Assert.Empty(reached);
        FrameLoop.Run(2);
        Assert.Equal(["ShowPencil", "PlayAttackParticles", "FireProjectile"], reached);
    }

    [Fact]
    public void A_player_without_a_motion_is_not_playing()
    {
        MotionPlayer player = new SceneObject("Cover").Add<MotionPlayer>();
        player.Play();
        Assert.False(player.IsPlaying);
        player.Motion = "Cheer";
        player.Kind = "Pobble";
        player.Play();
        Clock.Scale = 0;
        Assert.True(player.IsPlaying);
        FrameLoop.Run(1.4f);
        Assert.False(player.IsPlaying);
    }
}
