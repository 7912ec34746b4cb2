/*
 * Feeds broken or extreme input to the JSON, markup, record and compression readers. Text that is
 * no JSON must give null, while binary data must fail with InvalidDataException, the one exception
 * type callers have to expect. Other cases guard against deep nesting, large allocations and input
 * leaking into the log.
 */
using System.Text;

namespace Pobbles.Game.Tests;

/// <summary>Arbitrary input from files, servers and other players must give a default value or a read error.</summary>
[Collection("Engine")]
public sealed class DamagedInputTests : EngineTest
{
    [Theory]
    [InlineData("")]
    [InlineData("not json")]
    [InlineData("{\"a")]
    [InlineData("{\"a\":1")]
    [InlineData("[1,2")]
    [InlineData("[\"\\u12\"]")]
    [InlineData("[\"\\u12zz\"]")]
    [InlineData("[\"\\")]
    [InlineData("[1.2.3]")]
    [InlineData("[-]")]
    [InlineData("{{}}")]
    public void TextThatIsNoJsonGivesNone(string a_Json) => Assert.Null(MiniJSON.jsonDecode(a_Json));

    /// <summary>
    /// A reader that recursed for each of the 100,000 levels could exhaust the stack, which .NET
    /// cannot catch and which would end the whole test run.
    /// </summary>
    [Theory]
    [InlineData("[")]
    [InlineData("{\"a\":")]
    public void NestingWithoutEndGivesNone(string a_Opening) =>
        Assert.Null(MiniJSON.jsonDecode(string.Concat(Enumerable.Repeat(a_Opening, 100_000))));

    [Fact]
    public void TheLogTellsOfTextThatIsNoJsonButNotWhatItSays()
    {
        MiniJSON.jsonDecode("{\"password\":\"secret");
        // Single also demands that exactly one line is logged for the failure.
        Assert.DoesNotContain("secret", Assert.Single(Lines));
    }

    /// <summary>
    /// The tags do balance; what is tested is a depth of 20,000. Joining the result turns the
    /// parsed nodes back into text, so writing is covered as well as parsing.
    /// </summary>
    [Fact]
    public void MarkupWithoutEndIsStillWritten() =>
        Assert.NotNull(
            string.Concat(
                XmNode.parseXML(
                    "<b>x</b>"
                        + string.Concat(Enumerable.Repeat("<b>", 20_000))
                        + string.Concat(Enumerable.Repeat("</b>", 20_000))
                )!
            )
        );

    /// <summary>
    /// Lengths are stored lowest byte first: FFFFFF7F is 2,147,483,647 and FEFFFFFF is -2. F9FFFF7F
    /// is 2,147,483,641, where adding 7 to round bits up to whole bytes would overflow an int.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("0100")]
    [InlineData("FFFFFF7F")]
    [InlineData("F9FFFF7F01")]
    [InlineData("FEFFFFFF")]
    [InlineData("FFFFFFFFFFFFFF3F")]
    public void RecordsWhoseLengthsLieAreReadErrors(string a_Bytes)
    {
        byte[] bytes = Convert.FromHexString(a_Bytes);
        List<Func<EngineSerializer, object?>> reads =
        [
            a_Reader => a_Reader.DeserializeDateTime(),
            a_Reader => a_Reader.DeserializeBitArray(),
        ];
        // Byte arrays are tried only with the four-byte inputs, because a reader that is already
        // at its end returns an empty array and no error.
        if (bytes.Length == 4)
            reads.Add(a_Reader => a_Reader.DeserializeByteArray());
        foreach (Func<EngineSerializer, object?> read in reads)
        {
            // The eight-byte input is meant as a date only: its tick count lies beyond
            // DateTime.MaxValue.
            if (bytes.Length == 8 && read != reads[0])
                continue;
            Assert.Throws<InvalidDataException>(() => read(new EngineSerializer(bytes)));
        }
    }

    /// <summary>
    /// The first two are shorter than the four-byte length and the third has length -1. The others
    /// announce 100 bytes (64) and stop in the middle of a step.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("010000")]
    [InlineData("FFFFFFFF00")]
    [InlineData("64000000" + "1F41")]
    [InlineData("64000000" + "0041" + "E0")]
    [InlineData("64000000" + "0041" + "E000")]
    public void CompressedDataThatBreaksOffIsAReadError(string a_Container) =>
        Assert.Throws<InvalidDataException>(() => HelperFunctions.Decompress(Convert.FromHexString(a_Container)));

    [Fact]
    public void ALengthThatLiesTakesNoMemory()
    {
        // Counting this thread's allocations alone keeps work on other threads out of the result.
        // The header announces 2,147,483,647 bytes, yet one byte comes out and less than about 1
        // MiB may be allocated.
        long before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Equal("A", Encoding.ASCII.GetString(HelperFunctions.Decompress(Convert.FromHexString("FFFFFF7F" + "0041"))));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1 << 20);
    }
}
