namespace Pobbles.Engine.Tests;

[Collection("Engine")]
public sealed class LookTests
{
    [Fact]
    public void ColoursCanBeAskedForOnAllThreadsAtOnce()
    {
        // More than the cache holds, so that it is cleared during the test.
        Parallel.For(
            0,
            20_000,
            a_Number =>
            {
                Colour colour = Look.Colour($"#{a_Number:X6}");
                Assert.Equal((byte)(a_Number & 0xFF), colour.B);
            }
        );
    }
}
