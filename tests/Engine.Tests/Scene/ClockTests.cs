/*
 * Checks how the clock turns frames into fixed steps and game time, and that Chance repeats its
 * numbers for the same seed. A Counter component counts the hooks that FrameLoop calls while the
 * tests choose the length of the frames.
 */
namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class ClockTests : EngineTest
{
    sealed class Counter : Component
    {
        public int Steps,
            Frames;

        protected internal override void OnFixedStep() => Steps++;

        protected internal override void OnFrame() => Frames++;
    }

    /// <summary>
    /// Each case lasts one real second, such as 10 frames of .1. That gives 50 fixed steps at scale
    /// 1, 100 at scale 2 and none at 0, while the frames are counted regardless of scale.
    /// </summary>
    [Theory]
    [InlineData(1 / 60f, 1, 50, 60)]
    [InlineData(.1f, 1, 50, 10)]
    [InlineData(1 / 60f, 2, 100, 60)]
    [InlineData(1 / 60f, 0, 0, 60)]
    public void StepsAreAsLongWhateverTheFramesAre(float a_Frame, float a_Scale, int a_Steps, int a_Frames)
    {
        Counter counter = new SceneObject("counter").Add<Counter>();
        // Lets the new object live through a first frame without time, so that the count below
        // starts clean.
        FrameLoop.Step(0);
        counter.Frames = 0;
        Clock.Scale = a_Scale;
        for (int i = 0; i < a_Frames; i++)
            FrameLoop.Step(a_Frame);
        // One step of tolerance, as the sum of the rounded frame times may fall just short of or
        // beyond a step.
        Assert.InRange(counter.Steps, a_Steps - 1, a_Steps + 1);
        Assert.Equal(a_Frames, counter.Frames);
    }

    [Fact]
    public void ALongStandstillCountsInRealTimeOnly()
    {
        double real = Clock.Real,
            game = Clock.Now;
        FrameLoop.Step(3600);
        Assert.Equal(3600, Clock.Real - real, .01f);
        // Game time advances by LONGEST_FRAME at most in one frame, so an hour's standstill does
        // not make the game catch up an hour.
        Assert.Equal(Clock.LONGEST_FRAME, Clock.Now - game, .01f);
    }

    [Fact]
    public void ChanceHasItsEndsAndItsSeeds()
    {
        int[] Draw(Func<int> a_One)
        {
            // Seeding before each draw makes the series repeatable. Closed can return its upper
            // end 3, HalfOpen cannot, and 200 draws are ample for each possible value to turn up.
            Chance.Seed(7);
            return [.. Enumerable.Range(0, 200).Select(_ => a_One())];
        }
        int[] closed = Draw(() => Chance.Closed(1, 3));
        Assert.Equal([1, 2, 3], closed.Distinct().Order());
        Assert.Equal([1, 2], Draw(() => Chance.HalfOpen(1, 3)).Distinct().Order());
        Assert.Equal(closed, Draw(() => Chance.Closed(1, 3)));
    }
}
