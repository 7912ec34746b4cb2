/*
 * Checks a gate that completes once everything registered with it has been deregistered.
 * Deregister only removes the entry; the completion and the waiting callbacks follow in the next
 * frame. Registering again starts a new cycle with callbacks of its own.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class RegistrarTests : GameTest
{
    sealed class Gate : ObjectRegistrar<Gate, object>
    {
        public List<string> Told { get; } = [];

        protected override void OnInitialisationComplete() => Told.Add("complete");
    }

    [Fact]
    public void CallbacksWaitForTheLastAndRunOnceInOrder()
    {
        ExpectException<InvalidOperationException>("on purpose");
        Gate gate = new SceneObject("Gate").Add<Gate>();
        gate.FireNowOrWhenComplete(() => gate.Told.Add("first"));
        FrameLoop.Step();
        // A gate with which nothing was ever registered does not complete, so the callback keeps
        // waiting.
        Assert.Empty(gate.Told);

        gate.Register("a");
        gate.Register("b");
        // The repeated entry counts once: a single Deregister("b") releases it.
        gate.Register("b");
        // A callback that throws is logged, which ExpectException allows for, and must not keep
        // the next one from running.
        gate.FireNowOrWhenComplete(() => throw new InvalidOperationException("on purpose"));
        gate.FireNowOrWhenComplete(() =>
        {
            gate.Told.Add("second");
            // Registering from inside a callback closes the gate again, so the callback added
            // after it waits for "c" instead of running at once.
            gate.Register("c");
            gate.FireNowOrWhenComplete(() => gate.Told.Add("next cycle"));
        });
        gate.Deregister("a");
        FrameLoop.Step();
        Assert.False(gate.InitialisationComplete);
        gate.Deregister("b");
        Assert.Empty(gate.Told);
        FrameLoop.Step();
        Assert.Equal(["complete", "first", "second"], gate.Told);

        gate.Deregister("c");
        FrameLoop.Step();
        Assert.Equal(["complete", "first", "second", "complete", "next cycle"], gate.Told);
        gate.FireNowOrWhenComplete(() => gate.Told.Add("at once"));
        Assert.Equal("at once", gate.Told[^1]);
    }

    [Fact]
    public void SomethingDestroyedDoesNotHoldTheGate()
    {
        Gate gate = new SceneObject("Gate").Add<Gate>();
        Gate lost = new SceneObject("Lost").Add<Gate>();
        gate.Register(lost);
        // Nobody deregisters the lost object; its destruction alone must release the gate.
        lost.Owner.DestroyNow();
        FrameLoop.Step();
        Assert.True(gate.InitialisationComplete);
    }
}
