/*
 * Checks how raw pointer, wheel and key events become the touches, strokes and characters that one
 * frame sees. Events are queued by calls on Input and take effect at the next FrameLoop.Step, so
 * each expectation holds for the frame just stepped. The wheel and the right button are expected
 * to appear as two fingers.
 */
using System.Numerics;

namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public class InputTests : InterfaceTest
{
    static TouchPhase[] Phases => [.. Input.Touches.Select(t => t.Phase)];

    [Fact]
    public void TheLeftButtonIsAFingerAndNoClickIsTooShort()
    {
        Input.MoveTo(new(5, 6));
        Input.Press();
        Input.Release();
        FrameLoop.Step();
        // Press and release came before the same step, yet they are spread over two frames, so
        // code that looks once a frame still sees the touch begin.
        Assert.Equal([TouchPhase.Began], Phases);
        FrameLoop.Step();
        Assert.Equal([TouchPhase.Ended], Phases);
        FrameLoop.Step();
        Assert.Empty(Input.Touches);
        Input.Press();
        FrameLoop.Step();
        Input.MoveTo(new(8, 10));
        FrameLoop.Step();
        Assert.Equal((TouchPhase.Moved, new Vector2(3, 4)), (Input.Touches[0].Phase, Input.Touches[0].Movement));
        Input.Cancel();
        FrameLoop.Step();
        Assert.Equal([TouchPhase.Cancelled], Phases);
    }

    [Fact]
    public void TheWheelPinchesAndTheRightButtonTurnsWithTwoFingers()
    {
        Input.MoveTo(new(600, 300));
        FrameLoop.Step();
        Input.TurnWheel(1);
        float apart = 0;
        for (int i = 0; i < 40; i++)
        {
            FrameLoop.Step();
            // One notch is spread over several frames. The difference of the two movements is how
            // far the fingers part in a frame, and the sum is the whole pinch.
            if (Input.Touches is [var one, var two])
                apart += (two.Movement - one.Movement).X;
        }
        Assert.InRange(apart, 80, 95);
        Assert.Empty(Input.Touches);

        Input.HoldRight(true);
        FrameLoop.Step();
        Input.MoveTo(new(630, 300));
        FrameLoop.Step();
        // Both fingers move by the same 30 pixels, so their distance does not change.
        Assert.Equal([new(30, 0), new(30, 0)], Input.Touches.Select(t => t.Movement));
        Input.HoldRight(false);
        FrameLoop.Step();
        Assert.Equal([TouchPhase.Ended, TouchPhase.Ended], Phases);

        Show("""<Canvas inWorld="true"> <Button place="fill"/> </Canvas>""", new SceneObject("Marks"));
        // A canvas in the world covers the pointer but does not keep the wheel from pinching,
        // whereas the image on the screen further down does.
        Assert.True(Interface.Covers(Input.Pointer));
        Input.TurnWheel(1);
        FrameLoop.Step();
        Assert.Equal([TouchPhase.Began, TouchPhase.Began], Phases);
        Assert.All(Input.Touches, t => Assert.False(t.IsOverInterface));
        // The pinch must have run out before the next turn, or its touches would still be there.
        FrameLoop.Run(1);

        Show("""<Image place="fill" colour="Ink"/>""");
        Input.TurnWheel(1);
        FrameLoop.Step();
        Assert.Empty(Input.Touches);
    }

    [Fact]
    public void KeysAreHeldStruckAndTypedInOrder()
    {
        Input.KeyDown(Key.A);
        Input.Type('a');
        Input.KeyDown(Key.Backspace);
        Input.KeyUp(Key.Backspace);
        FrameLoop.Step();
        Assert.Equal(['a', '\b'], Input.Characters);
        Assert.True(
            Input.IsHeld(Key.A) && Input.WentDown(Key.A) && Input.WentDown(Key.Backspace) && !Input.IsHeld(Key.Backspace)
        );
        Input.KeyDown(Key.A, true);
        FrameLoop.Step();
        // A repeated key gives a stroke but does not count as going down again.
        Assert.Equal([new(Key.A, IsRepeat: true)], Input.Strokes);
        Assert.False(Input.WentDown(Key.A));
    }
}
