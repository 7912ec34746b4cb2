/*
 * Checks a game clock and a lightning bolt by stepping the frame loop and reading their state.
 */
namespace Pobbles.Game.Tests;

public sealed class SceneToolTests : EngineTest
{
    [Fact]
    public void TheGameClockCountsRealSecondsBetweenStartAndEndExceptWhilePaused()
    {
        scrTimeKeeper keeper = new SceneObject("Keeper").Add<scrTimeKeeper>();
        keeper.StartGame();
        Clock.Scale = .5f;
        FrameLoop.Run(2);
        keeper.PauseTime();
        FrameLoop.Run(1);
        keeper.ResumeTime();
        FrameLoop.Run(1);
        keeper.EndGame();
        FrameLoop.Run(1);
        // The runs of 2 and 1 count; the pause and the time after EndGame do not. Scaled time
        // would give 1.5.
        Assert.Equal(3, keeper.GetGameTimeF(), .1);
        // Tenths are cut off, not rounded to 6.0.
        Assert.Equal("5.9s", scrTimeKeeper.FormatTime(5.99f));
    }

    [Fact]
    public void TheBoltDisappearsAndComesBackBent()
    {
        WorldLine bolt = Templates.Make("LightningDeformer").Find<WorldLine>("Bolt")!;
        // Waiting for it to vanish first ensures that a redrawn bolt is measured.
        Assert.True(FrameLoop.RunUntil(() => !bolt.Enabled, 120));
        Assert.True(FrameLoop.RunUntil(() => bolt.Enabled, 3));
        Assert.InRange(bolt.Points.Max(a_Point => MathF.Abs(a_Point.Y)), .3f, 4);
    }
}
