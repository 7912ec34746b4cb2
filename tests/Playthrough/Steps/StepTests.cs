/*
 * Checks PassTime and Restart against the estimated server time, and DragWorld against where the
 * camera shows the same ground point before and after.
 */
using System.Numerics;

namespace Pobbles.Playthrough;

/// <summary>The general steps do what other tests rely on.</summary>
public sealed class StepTests : Computer
{
    [Fact]
    public void TimePassesForTheGameAndTheServersAlike()
    {
        StartOnIsland();
        DateTime start = ServerManager.GetEstimatedServerTimeNow();
        // Runs as 15 steps of 20 minutes. The tolerance below is six minutes, so a single lost
        // step would show.
        PassTime(TimeSpan.FromHours(5));
        Assert.Equal(5, (ServerManager.GetEstimatedServerTimeNow() - start).TotalHours, .1);
        Pebbles = 7;

        Restart(TimeSpan.FromHours(1));
        Assert.Equal(6, (ServerManager.GetEstimatedServerTimeNow() - start).TotalHours, .1);
        Assert.InRange(Pebbles, 7, int.MaxValue);
        Assert.DoesNotContain(Lines, a_Line => a_Line.StartsWith("Error"));
    }

    [Fact]
    public void DraggingTheGroundMovesItWithThePointer()
    {
        StartOnIsland();
        FrameLoop.Run(5);
        Ray ray = Camera.Main!.ScreenToRay(Camera.Screen / 2);
        // Follows the ray to height 0: from Y 10 with direction Y -.5 it goes 20 along, and 10 -
        // 20 * .5 = 0.
        Vector3 from = ray.From - ray.Direction * (ray.From.Y / ray.Direction.Y);
        Vector3 to = from + new Vector3(3, 0, 0);
        Vector2 target = PixelOf(to);
        float before = Vector2.Distance(PixelOf(from), target);
        DragWorld(from, to);
        // Projects the same point through the moved camera: if it was 100 pixels away, at most 75
        // may remain.
        Assert.InRange(Vector2.Distance(PixelOf(from), target), 0, before * .75f);
    }
}
