/*
 * Drives the animator of a Zippy model through triggers and numbers, and checks which motion plays
 * and which events are raised. The constructor names the model, fetches the Animator from the same
 * object and runs one frame before it listens to Entered, so m_Entered holds only what a test sets
 * off. The last test uses a MotionPlayer of its own instead.
 */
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
    public void ATriggerTellsThatItsMotionBeganEvenWhenItPlaysAlready()
    {
        m_Animator.Trigger("SleepTrigger");
        m_Animator.Trigger("SleepTrigger");
        // No frame has run since the triggers, so Entered is raised inside Trigger, the second
        // time although Sleep is already playing.
        Assert.Equal(["Sleep", "Sleep"], m_Entered);
        Assert.True(m_Animator.GetTruth("IsAwake") == false);
        FrameLoop.Run(1.5f);
        Assert.Equal("Asleep", m_Animator.Playing);
        m_Animator.Trigger("WakeTrigger");
        Assert.True(m_Animator.GetTruth("IsAwake"));
    }

    [Fact]
    public void ATriggerThatNothingAnswersIsForgotten()
    {
        m_Animator.Trigger("Cheer");
        Assert.False(m_Animator.Trigger("FlyToTheMoonTrigger"));
        FrameLoop.Run(3);
        // Had the refused trigger been kept, it could have taken effect in these three seconds.
        Assert.Equal("Idle", m_Animator.Playing);
    }

    [Fact]
    public void NumbersMakeItWalkAndAMotionGoesBackToThat()
    {
        m_Animator.SetNumber("MovementSpeed", 2);
        FrameLoop.Step();
        Assert.Equal("Walk", m_Animator.Playing);
        m_Animator.Trigger("CheerTrigger");
        FrameLoop.Run(1.5f);
        // MovementSpeed is still 2, so the end of the cheer leads to Walk and not to Idle.
        Assert.Equal("Walk", m_Animator.Playing);
    }

    [Fact]
    public void MomentsAreToldAfterTheTriggerAndOnceEach()
    {
        List<string> reached = [];
        m_Animator.Reached += reached.Add;
        m_Animator.Trigger("Attack");
        // Reached is raised while frames run, after Trigger has returned to its caller.
        Assert.Empty(reached);
        FrameLoop.Run(2);
        Assert.Equal(["ShowPencil", "PlayAttackParticles", "FireProjectile"], reached);
    }

    /// <summary>
    /// Each string after the motion is one set of face parts seen together: first with open eyes,
    /// then in a blink, with the same mouth.
    /// </summary>
    [Theory]
    [InlineData("Idle", "eyes pupils smile", "asleep smile")]
    [InlineData("StartThinking", "eyes pupils flat", "asleep flat")]
    public void AFaceHasOneMouthAndOnePairOfEyesWhichBlink(string a_Motion, params string[] a_Faces)
    {
        string[] ofFaces = ["eyes", "pupils", "asleep", "happy", "smile", "grin", "oh", "flat"];
        IReadOnlyList<ShapePart> parts = m_Animator.Get<Model>()!.Shape!.Parts;
        HashSet<string> seen = [];
        m_Animator.Trigger(a_Motion);
        for (int frame = 0; frame < 7 * 60; frame++)
        {
            FrameLoop.Step();
            // Bit n of Shown stands for part n, so a value of 5 shows parts 0 and 2. Intersect
            // drops the parts that are not of the face and keeps the order of the model's parts,
            // which is the order in the expected strings.
            seen.Add(
                string.Join(
                    ' ',
                    parts
                        .Where((a_Part, a_Index) => (m_Animator.Stance!.Shown >> a_Index & 1) != 0)
                        .Select(a_Part => a_Part.Name)
                        .Intersect(ofFaces)
                )
            );
        }
        // Both sides are sorted because a set has no order. Any further combination, such as two
        // mouths in one frame, fails here.
        Assert.Equal(a_Faces.Order(), seen.Order());
    }

    [Fact]
    public void APlayerWithoutAMotionIsNotPlaying()
    {
        MotionPlayer player = new SceneObject("Cover").Add<MotionPlayer>();
        player.Play();
        Assert.False(player.IsPlaying);
        player.Motion = "Cheer";
        player.Kind = "Pobble";
        player.Play();
        // The motion still ends with the clock's scale at 0, so a MotionPlayer does not run on
        // scaled time.
        Clock.Scale = 0;
        Assert.True(player.IsPlaying);
        FrameLoop.Run(1.4f);
        Assert.False(player.IsPlaying);
    }
}
