/*
 * Feeds text to MiniJSON and compares what it writes back, so reader and writer are checked as a
 * pair. Failed decoding gives null and leaves its position in static state, which must be read
 * before the next decode.
 */
namespace Pobbles.Game.Tests;

[Collection("Engine")]
public sealed class MiniJSONTests
{
    /// <summary>
    /// The reader is lenient: missing and trailing commas pass, a repeated key keeps its first
    /// place but takes the last value, the unknown escape \q vanishes, and text after the first
    /// value is ignored. The writer escapes characters beyond ASCII, the chick as a surrogate pair.
    /// </summary>
    [Theory]
    [InlineData("""{"a":1,"b":[true,null,"x"]}""", """{"a":1,"b":[true,null,"x"]}""")]
    [InlineData("""{ "a" : 1 "b":2, }""", """{"a":1,"b":2}""")]
    [InlineData("""{"b":1,"a":2,"b":3}""", """{"b":3,"a":2}""")]
    [InlineData("""["\t\"\q\u00e9/"]""", """["\t\"\u00e9/"]""")]
    [InlineData("[12,-3.5e2,0.25,1e15,0.0001,0.00001,0.1]", "[12,-350,0.25,1E+15,0.0001,1E-05,0.1]")]
    [InlineData("""["🐣"] and more""", """["\ud83d\udc23"]""")]
    public void ReadsAndWrites(string a_Json, string a_Again) =>
        Assert.Equal(a_Again, MiniJSON.jsonEncode(MiniJSON.jsonDecode(a_Json)));

    [Fact]
    public void WritesWithIndentation()
    {
        Dictionary<string, object?> value = new()
        {
            ["a"] = new List<object?> { 1, 2 },
        };
        Assert.Equal("{\n\t\"a\":\n\t[\n\t\t1,\n\t\t2\n\t]\n}", value.ToJSON(true));
    }

    [Fact]
    public void RefusesWhatJsonCannotHold()
    {
        // A list that contains itself would nest without end, so the encoder has to give up with
        // null.
        List<object?> endless = [];
        endless.Add(endless);
        Assert.Null(MiniJSON.jsonEncode(endless));
        Assert.Null(MiniJSON.jsonEncode(new object()));
    }

    /// <summary>
    /// The snippet holds 16 characters from the error on. A value missing inside an object yields
    /// index -1 and no snippet, so only the null result tells of that failure.
    /// </summary>
    [Theory]
    [InlineData("]0123456789012345678901234567890123456789", 0, "]012345678901234")]
    [InlineData("""{"a":}""", -1, "")]
    public void TellsWhereTheTextIsNoValue(string a_Json, int a_Index, string a_Snippet)
    {
        Assert.Null(MiniJSON.jsonDecode(a_Json));
        Assert.Equal((a_Index, a_Snippet), (MiniJSON.getLastErrorIndex(), MiniJSON.getLastErrorSnippet()));
    }
}
