/*
 * Lets a simulated player run the track and takes a picture whenever the awaited hazard or
 * power-up comes up. RunUntil steps the game through PlayFrame, and IsNear and IsAhead tell
 * whether something lies at a given distance ahead. The calls to RunUntil are made in turn, so a
 * hazard passed while another is awaited is not pictured. At the end the simulated player stops
 * acting and a held key steers the runner.
 */
using Pobbles.Game;

namespace Pobbles.Gallery;

/// <summary>A faultless run, with a picture of each kind of hazard and power-up, that ends by steering towards a pit.</summary>
sealed class RunnerGame() : MiniGameExhibit("Runner")
{
    readonly SimulatedRunner m_Player = new(0, 0);

    static PlayerController Runner => PlayerController.Instance!;
    static TrackGenerator Track => Scenes.Find<TrackGenerator>()!;

    protected override void Play()
    {
        Wait(1);
        Picture("countdown");
        Until(() => Runner.IsMoving);
        Click("PauseButton");
        Picture("pause");
        Click("Help");
        Picture("moves");
        Click("Power-ups");
        Picture("powerups");
        Click("Back");
        // Shown over the paused game with made-up numbers, and closed again before the run goes
        // on.
        Templates.Make<GameOverScreen>().Initialise(1234, 56, 2150);
        Wait(1);
        Picture("gameover");
        GameOverScreen.Instance!.Close();
        Click("Keep running");
        RunUntil(() => IsNear(ObstacleType.Standalone), "column");
        RunUntil(() => Runner.Height > 1.2f, "jump");
        RunUntil(() => Track.Obstacles.Any(a_Obstacle => a_Obstacle.SlideToEvade && IsAhead(a_Obstacle.Z, 2)), "duck");
        RunUntil(() => IsNear(ObstacleType.Movable), "barrel");
        RunUntil(() => Runner is { SprintEnabled: true, PowerupMeter: > 40 and < 46 }, "sprint");
        RunUntil(() => Runner.MagnetIsActive, "magnet");
        RunUntil(() => IsNear(TrackSegmentType.Bridge, 6), "bridge");
        RunUntil(() => IsNear(TrackSegmentType.Pit, 8), "pit");
        // From lane 1 the runner is sent left, from any other lane right. The simulated player no
        // longer acts after this, so nothing corrects the course.
        Input.KeyDown(Runner.Lane == 1 ? Key.Left : Key.Right);
        Until(() => Runner.IsDead, 120);
        Wait(.6f);
        Picture("end");
    }

    void RunUntil(Func<bool> a_Condition, string a_Picture)
    {
        // PlayFrame comes first, so the player acts on every check, even when the condition is not
        // yet met. While the runner is not moving the condition is not evaluated.
        Until(() => PlayFrame() && a_Condition(), 600, a_Picture);
        Picture(a_Picture);
    }

    bool PlayFrame()
    {
        m_Player.Act();
        return Runner.IsMoving;
    }

    /// <summary>
    /// True within half a unit of the distance: with the runner at 100 and a distance of 7, for
    /// positions between 106.5 and 107.5.
    /// </summary>
    static bool IsAhead(float a_Z, float a_Distance) => MathF.Abs(a_Z - Runner.Z - a_Distance) < .5f;

    static bool IsNear(ObstacleType a_Type) =>
        Track.Obstacles.Any(a_Obstacle => a_Obstacle.Type == a_Type && IsAhead(a_Obstacle.Z, 7));

    /// <summary>
    /// Looks only at segments marked as the start of their plot, so the distance is measured to
    /// where a bridge or pit begins.
    /// </summary>
    static bool IsNear(TrackSegmentType a_Type, float a_Distance) =>
        Track.Track.Any(a_Segment =>
            a_Segment.Type == a_Type && a_Segment.Plot == Plot.Start && IsAhead(a_Segment.Z, a_Distance)
        );
}
