/*
 * Plays mouse input and scripted pans to a camera over a small island with one pickable entity,
 * and checks where the view ends up and who gets the input. The constructor builds the scene and
 * runs one frame before each test. Tests then set the input state and advance the frame loop,
 * since a gesture takes effect only as frames pass. The list m_Seen collects what the entity
 * reports, which tells a tap or a hold apart from a camera movement.
 */
using System.Numerics;

namespace Pobbles.Game.Tests;

/// <summary>
/// Tests of one collection do not run in parallel, which matters because input and frame loop are
/// shared through static calls.
/// </summary>
[Collection("Engine")]
public sealed class CameraTests : GameTest
{
    readonly CameraController m_Camera;
    readonly SceneInputManager m_Input;
    readonly PickableEntity m_Entity;
    readonly List<string> m_Seen = [];

    public CameraTests()
    {
        // The limits during movement are wider than those at rest: the pivot may reach 20 under
        // the finger but belongs within 10 afterwards. The tests rely on that gap.
        Templates.Define(
            "TestIsland",
            """
            <Object at="0 0 0">
              <SceneInputManager/>
              <GameEntity at="0 0 0" with="PickableEntity PickVolume SphereCollider" radius="40"/>
              <CameraController at="0 0 0" panConstraintsAtRest="-10 0 -10 10 0 10" panConstraintsDuringMovement="-20 0 -20 20 0 20"
                  rotationConstraintsAtRest="0 0" rotationConstraintsDuringMovement="-180 180" tiltConstraintsAtRest="30 40" tiltConstraintsDuringMovement="20 60"
                  zoomConstraintsAtRest="30 60" zoomConstraintsDuringMovement="20 80" panSensitivity="4">
                <Object name="PivotNode" at="0 0 0"><Camera name="MainCamera" at="0 0 -50"/></Object>
              </CameraController>
            </Object>
            """
        );
        SceneObject scene = Templates.Make("TestIsland");
        m_Camera = scene.Below<CameraController>()!;
        m_Input = scene.Below<SceneInputManager>()!;
        m_Entity = scene.Below<PickableEntity>()!;
        scene.Below<GameEntity>()!.RegisterOnClickCallback(_ => m_Seen.Add("tapped"));
        FrameLoop.Step();
    }

    /// <summary>
    /// Moves to the start before pressing, so the jump there is not part of the drag. The way is
    /// split evenly: 700 over 20 frames is 35 a frame.
    /// </summary>
    static void Drag(Vector2 a_From, Vector2 a_By, int a_Frames = 20)
    {
        Input.MoveTo(a_From);
        FrameLoop.Step();
        Input.Press();
        FrameLoop.Step();
        for (int i = 1; i <= a_Frames; i++)
        {
            Input.MoveTo(a_From + a_By * i / a_Frames);
            FrameLoop.Step();
        }
        Input.Release();
        FrameLoop.Run(.05f);
    }

    [Fact]
    public void ATapSelectsWithoutMovingTheCamera()
    {
        // A slip of 6 within two frames still counts as a tap, and the view must stay exactly at
        // its default.
        Drag(new(300, 200), new(6, 0), 2);
        Assert.Equal(["tapped"], m_Seen);
        Assert.Equal(m_Camera.DefaultView, m_Camera.GetCurrentState());
    }

    [Fact]
    public void TheIslandFollowsTheFingerAndComesBackWithinItsBounds()
    {
        Drag(new(300, 360), new(700, 0));
        Assert.True(m_Camera.PivotCurrentPosition.X < -10, "it may go further under the finger");
        Assert.Empty(m_Seen);
        // Shortly after the release the pivot is still outside its resting limit of -10; only the
        // longer run below brings it back.
        FrameLoop.Run(.5f);
        Assert.True(m_Camera.PivotCurrentPosition.X < -10, "it rests a moment first");
        FrameLoop.Run(2.5f);
        // The last argument is a tolerance, so anything from -13 to -7 passes.
        Assert.Equal(-10, m_Camera.PivotCurrentPosition.X, 3f);
    }

    [Fact]
    public void ADragAfterAPanToRaisedGroundStartsWithoutAJump()
    {
        // The place lies 2 above the ground. A purely sideways drag may shift its height on the
        // screen by no more than 1, so a jump at the start of the drag would show.
        Vector3 place = new(0, 2, 0);
        m_Camera.StartCinematicPanEvent(place, 0, 35, 50);
        FrameLoop.Run(2);
        float before = m_Camera.MainCamera.WorldToScreen(place).Y;
        Drag(new(300, 360), new(30, 0));
        Assert.Equal(before, m_Camera.MainCamera.WorldToScreen(place).Y, 1f);
    }

    [Theory]
    [InlineData(1, 0, 0, "zoom")]
    [InlineData(0, 200, 10, "rotation")]
    [InlineData(0, 10, 200, "tilt")]
    public void WheelAndRightButtonComeCloserTurnAndTilt(float a_Wheel, float a_X, float a_Y, string a_What)
    {
        CameraControllerStateObject before = m_Camera.GetCurrentState();
        Input.MoveTo(new(600, 300));
        FrameLoop.Step();
        Input.TurnWheel(a_Wheel);
        // The right button is held only in the rows that leave the wheel alone.
        Input.HoldRight(a_Wheel == 0);
        for (int i = 0; i < 20; i++)
        {
            FrameLoop.Step();
            // The step comes before the move, so the pointer covers 19 of 20 parts: 190 of 200.
            Input.MoveTo(new(600 + a_X * i / 20, 300 + a_Y * i / 20));
        }
        Input.HoldRight(false);
        FrameLoop.Run(.1f);
        CameraControllerStateObject after = m_Camera.GetCurrentState();
        // The first change found wins, in the order zoom, rotation, tilt. The "tilt" row therefore
        // also proves that its 10 sideways did not turn the camera, while the "rotation" row says
        // nothing about tilt.
        Assert.Equal(
            a_What,
            after.Zoom < before.Zoom ? "zoom"
                : after.Rotation != before.Rotation ? "rotation"
                : after.Tilt != before.Tilt ? "tilt"
                : "nothing"
        );
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void AHeldFingerTakesSomethingUpOrElseMovesTheCamera(bool a_Takes, bool a_CameraActive)
    {
        // Only an entity with drag handlers can be taken up; without them the same long press goes
        // to the camera.
        if (a_Takes)
            m_Entity.SetDragHandlers(_ => m_Seen.Add("held"), _ => { }, _ => { });
        Input.MoveTo(new(300, 200));
        FrameLoop.Step();
        Input.Press();
        FrameLoop.Run(.7f);
        Assert.Equal(a_Takes, m_Seen.Contains("held"));
        Assert.Equal((true, a_CameraActive), (m_Input.IsCurrentlyDoingInput, m_Camera.Active));
        // Disabling the input has to end the gesture at once, with the button still down and no
        // frame in between.
        m_Input.DisableInput = true;
        Assert.False(m_Input.IsCurrentlyDoingInput || m_Input.PickManager.Active || m_Camera.Active);
        Input.Release();
        FrameLoop.Step();
    }

    [Fact]
    public void APanTellsWhenItEndsOrIsInterrupted()
    {
        List<string> told = [];
        SceneObject target = new("target") { Position = new(5, 0, 5) };
        m_Camera.StartCinematicPanEvent(new(new(3, 0, 3), 20, 35, 40), () => told.Add("first"));
        FrameLoop.Run(.5f);
        m_Camera.StartCinematicPanEvent(target, true, 10, 35, 40, () => told.Add("second"));
        // Starting the second pan tells the first one's callback before the call returns.
        Assert.Equal(["first"], told);
        // The camera follows the target only after the pan has arrived.
        Assert.False(m_Camera.IsFollowing);
        FrameLoop.Run(1.6f);
        Assert.True(m_Camera.IsFollowing);
        target.Position = new(6, 0, 6);
        FrameLoop.Run(.1f);
        Assert.Equal(["first", "second"], told);
        // The pivot keeps up with the moved target without the callback being told again.
        Assert.Equal(new Vector3(6, 0, 6), m_Camera.PivotCurrentPosition);
        // Losing the target ends the event quietly: the count stays at 2.
        target.DestroyNow();
        FrameLoop.Run(.1f);
        Assert.False(m_Camera.IsInCinematicPanEvent);
        Assert.Equal(2, told.Count);
    }

    [Fact]
    public void AGestureDoesNotTakeTheViewAwayFromWhatTheGameShowsMeanwhile()
    {
        CameraControllerStateObject shown = new(new(5, 0, 5), 0, 35, 40);
        Input.MoveTo(new(600, 300));
        FrameLoop.Step();
        // The wheel starts a gesture of the camera's own, which the pan below has to override
        // completely.
        Input.TurnWheel(-3);
        FrameLoop.Run(.1f);
        Assert.True(m_Camera.Active);
        m_Camera.StartCinematicPanEvent(shown);
        FrameLoop.Run(4);
        Assert.Equal(shown, m_Camera.GetCurrentState());
        Assert.False(m_Input.IsCurrentlyDoingInput);
    }

    [Fact]
    public void APanThatTheInterruptedOneBeginsIsTheOnlyOne()
    {
        // The callback runs when the next pan interrupts this one, and begins a third pan with a
        // duration of 1.
        m_Camera.StartCinematicPanEvent(
            new(new(3, 0, 3), 0, 35, 40),
            () => m_Camera.StartCinematicPanEvent(new(new(7, 0, 7), 0, 35, 40), a_Duration: 1)
        );
        m_Camera.StartCinematicPanEvent(new(new(-5, 0, -5), 0, 35, 40), a_Duration: .5f);
        FrameLoop.Run(.7f);
        // At .7 the pan of .5 would be over, so an event still running must be the one from the
        // callback. By 1.2 that one has arrived at 7.
        Assert.True(m_Camera.IsInCinematicPanEvent);
        FrameLoop.Run(.5f);
        Assert.Equal(new Vector3(7, 0, 7), m_Camera.PivotCurrentPosition);
    }
}
