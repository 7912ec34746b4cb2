/*
 * Times the same motions at 60 and at 20 frames a second and expects nearly equal durations on the
 * game's clock. Measure sets m_Frame, plays one paid game and picks the motions by the game's tab.
 * SecondsUntil steps frames of that length until a condition holds, so m_Frame must be set before
 * anything is timed.
 */
namespace Pobbles.Playthrough;

public sealed class MiniGameSpeedTests : MiniGamePlayer
{
    const float SLOW_FRAME = 1 / 20f;

    float m_Frame;

    [Theory]
    [MemberData(nameof(Games))]
    public void AGameIsAsFastAt20FramesASecondAsAt60(string a_Tab, Era a_Era)
    {
        Enter(a_Tab, a_Era);
        double[] at60 = Measure(a_Tab, 1 / 60f);
        double[] at20 = Measure(a_Tab, SLOW_FRAME);
        // Rules out a motion that was over at once, which would match at both rates and prove
        // nothing.
        Assert.All(at60, a_Seconds => Assert.InRange(a_Seconds, .4, 100));
        // A condition is seen at a frame's end, so each measurement can be late by a frame. A
        // motion of 10 seconds may differ by less than 2 * .05 + 10 * .01 = .2 seconds.
        Assert.Equal(at60, at20, (a_Fast, a_Slow) => Math.Abs(a_Fast - a_Slow) < 2 * SLOW_FRAME + a_Fast * .01);
    }

    /// <summary>Starts a game, times motions that do not depend on chance, and lets the game end.</summary>
    double[] Measure(string a_Tab, float a_Frame)
    {
        m_Frame = a_Frame;
        PayAndStart();
        double[] seconds = a_Tab switch
        {
            "Whack" => [SecondsUntil(() => !Running.IsRunning)],
            "Runner" => [.. TimeRunner()],
            "Gallery" => [.. TimeGallery()],
            _ => [.. TimeStatues()],
        };
        // Ends the game so that the next Measure can pay again from the same scene. Whack is
        // already over here, so Finish just checks its results.
        Finish(a_Tab == "Gallery" ? new(3, 9) : null);
        return seconds;
    }

    IEnumerable<double> TimeRunner()
    {
        PlayerController runner = PlayerController.Instance!;
        // Waits for the start without reporting the time, as do the other calls whose result is
        // dropped.
        SecondsUntil(() => runner.GameStarted);
        yield return SecondsUntil(() => runner.Z > 15);
        Input.KeyDown(Key.Up);
        Input.KeyUp(Key.Up);
        SecondsUntil(() => runner.Height > 0);
        yield return SecondsUntil(() => runner.Height <= 0);
        SceneObject barrel = Templates.Make("RunnerBarrel");
        // Far ahead of the runner, who has just passed 15, so the two units it rolls are timed
        // without a collision.
        barrel.Position = new(0, 0, 500);
        yield return SecondsUntil(() => barrel.Position.Z < 498);
    }

    IEnumerable<double> TimeGallery()
    {
        MiniGameManager_ShootingGallery game = (MiniGameManager_ShootingGallery)Running;
        FrameLoop.Run(3);
        PressKey(Key.Enter);
        Input.MoveTo(new(0, 300));
        Input.KeyDown(Key.Space);
        Input.KeyUp(Key.Space);
        // The arrow must be seen in flight first, or the wait for zero arrows would be over before
        // the shot.
        SecondsUntil(() => game.MinigameUI.ActiveArrows > 0);
        yield return SecondsUntil(() => game.MinigameUI.ActiveArrows == 0);
        Input.KeyDown(Key.Right);
        yield return SecondsUntil(() => Scenes.Find("Weapon")!.Rect!.Offset.X > 400);
        Input.KeyUp(Key.Right);
    }

    IEnumerable<double> TimeStatues()
    {
        SceneObject player = ((MiniGameManager_FallingStatues)Running).Player.Owner;
        Input.KeyDown(Key.Right);
        yield return SecondsUntil(() => player.Position.X > 7);
        Input.KeyUp(Key.Right);
        SecondsUntil(() => Scenes.Find<FallingStatue>() != null);
        SceneObject statue = Scenes.Find<FallingStatue>()!.Owner;
        yield return SecondsUntil(() => statue.Position.Y < 6);
    }

    double SecondsUntil(Func<bool> a_Condition)
    {
        double start = Clock.Now;
        while (!a_Condition())
        {
            Assert.InRange(Clock.Now - start, 0, 100);
            FrameLoop.Step(m_Frame);
        }
        return Clock.Now - start;
    }
}
