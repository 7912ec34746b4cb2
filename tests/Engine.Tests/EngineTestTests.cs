/*
 * Checks the test base class itself: an exception thrown by a component in a frame must make
 * Dispose throw, unless the test declared that type with that message beforehand.
 */
namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class EngineTestTests
{
    sealed class Broken : Component
    {
        protected internal override void OnFirstFrame() => throw new InvalidOperationException("planted");
    }

    sealed class TestWithBrokenComponent : EngineTest
    {
        public TestWithBrokenComponent(string? a_Declared)
        {
            if (a_Declared != null)
                ExpectException<InvalidOperationException>(a_Declared);
            new SceneObject("Broken").Add<Broken>();
            FrameLoop.Step();
        }
    }

    [Theory]
    [InlineData(null, true)]
    [InlineData("another message", true)]
    [InlineData("planted", false)]
    public void ACaughtExceptionFailsTheTestUnlessItWasDeclared(string? a_Declared, bool a_Fails)
    {
        // The constructor runs before Record.Exception is entered, so only what Dispose throws is
        // recorded.
        Exception? failure = Record.Exception(new TestWithBrokenComponent(a_Declared).Dispose);
        Assert.Equal(a_Fails, failure != null);
    }
}
