/*
 * Checks the compressed container format from both sides. Fixed containers pin down what the
 * reader accepts, and generated inputs go through compression and back. Neither test needs the
 * engine.
 */
namespace Pobbles.Game.Tests;

public sealed class CompressionTests
{
    /// <summary>
    /// The first four bytes give the length, lowest byte first. The third container announces ten
    /// bytes (0A) but yields eight, which are returned as they are; the last gives an empty array
    /// instead of an exception.
    /// </summary>
    [Theory]
    [InlineData("03000000414243", "414243")]
    [InlineData("0A0000000061E00000", "61616161616161616161")]
    [InlineData("0A000000" + "07" + "4142434445464748", "4142434445464748")]
    [InlineData("0A000000" + "0061" + "2005", "")]
    public void ReadsContainers(string a_Container, string a_Bytes) =>
        Assert.Equal(a_Bytes, Convert.ToHexString(HelperFunctions.Decompress(Convert.FromHexString(a_Container))));

    [Fact]
    public void EveryInputSurvivesAndGivesTheSameBytesAgain()
    {
        // The fixed seed repeats the same inputs on every run, so a failure can be reproduced.
        Random random = new(1);
        for (int length = 1; length < 3000; length += 1 + length / 9)
        {
            foreach (int kinds in new[] { 1, 2, 5, 256 })
            {
                byte[] input = new byte[length * 7];
                for (int i = 0; i < input.Length; i++)
                    input[i] = (byte)random.Next(kinds);
                byte[] container = HelperFunctions.Compress(input);
                Assert.Equal(input, HelperFunctions.Decompress(container));
                Assert.True(HelperFunctions.IsSame(container, HelperFunctions.Compress(input)));
                // With one kind every byte is 0 and must shrink well: 7 bytes may take at most 19.
                Assert.True(kinds > 1 || container.Length < 20 + input.Length / 50);
            }
        }
    }
}
