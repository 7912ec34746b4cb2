/*
 * Checks the text helpers with pairs of input and expected result: markup cleaning, the small
 * markup parser, values packed into one string, mail addresses, wording and digests. The class is
 * outside the "Engine" collection, so xUnit may run it beside the engine tests; nothing here
 * should touch shared engine state.
 */
namespace Pobbles.Game.Tests;

public sealed class TextTests
{
    /// <summary>
    /// A colour in a style becomes a color tag while bold in a style is dropped. Bracketed notes,
    /// comments, images and the unfinished tag vanish, and curly quotes and dashes become plain
    /// ones. A line break arises only where one paragraph directly follows another, so the note
    /// between two paragraphs gives "OneTwo". The capital BR is removed without a break.
    /// </summary>
    [Theory]
    [InlineData("<p>One</p><p class='x'>Two</p>", "One\nTwo")]
    [InlineData("a<br>b<br/>c<br />d<BR>e", "a\nb\nc\nde")]
    [InlineData("""<span style="color: #ff0000">Red</span>!""", "<color=#ff0000>Red</color>!")]
    [InlineData("""<p style="font-weight:bold; color:blue">x</p>""", "<color=blue>x</color>")]
    [InlineData("""<span style="color:red">a<img src="b.png"/>c</span><i>d</i>""", "<color=red>ac</color><i>d</i>")]
    [InlineData("<em>a</em><strong>b</strong>H<sub>2</sub>O x<sup>2</sup>", "<i>a</i><b>b</b>H<sub>2</sub>O x<sup>2</sup>")]
    [InlineData("a<!-- note -->b[c]d‘e’–f 1 &lt; 2&nbsp;&amp;??", "abd'e'-f 1 < 2 &amp;")]
    [InlineData("<p>One</p>[note]<p>Two</p>", "OneTwo")]
    [InlineData("</p></span>x<open", "x")]
    public void QuizHtmlBecomesRichText(string a_Html, string a_Text) =>
        Assert.Equal(a_Text, HelperFunctions.StripTagsFromString(a_Html));

    /// <summary>
    /// Writing back normalises: attribute values get double quotes, runs of spaces shrink to one,
    /// and empty attributes go. An open br takes in what follows and is closed at the end; a
    /// closing tag without an opening one is ignored.
    /// </summary>
    [Theory]
    [InlineData("<b>Hi</b> there", "<b>Hi</b> there")]
    [InlineData("<a href='x'  id=\"a  b\" rel=''>go</a>", "<a href=\"x\" id=\"a b\">go</a>")]
    [InlineData("a<br/>b", "a<br></br>b")]
    [InlineData("a<br>b", "a<br>b</br>")]
    [InlineData("</i>a</i><b>c</b>", "a<b>c</b>")]
    [InlineData("", "")]
    public void MarkupBecomesNodesAndBack(string a_Markup, string a_Again) =>
        Assert.Equal(a_Again, string.Concat(XmNode.parseXML(a_Markup) ?? []));

    /// <summary>
    /// Underscores separate the values, so one inside a value is stored as %u&amp;: part 1 of
    /// "Sam_kid%u&amp;01" reads "kid_01". An index outside the parts gives an empty text.
    /// </summary>
    [Theory]
    [InlineData("Sam_kid%u&01", 1, "kid_01")]
    [InlineData("a_b", 2, "")]
    [InlineData("a_b", -1, "")]
    public void SplitValuesAreRead(string a_Text, int a_Index, string a_Value) =>
        Assert.Equal(a_Value, HelperFunctions.GetSplitValue(a_Text, a_Index));

    /// <summary>
    /// Missing parts are filled with empty ones: writing index 3 into "a" needs three separators,
    /// hence "a___b". The text is changed through the reference and also returned.
    /// </summary>
    [Theory]
    [InlineData("Sam", "x_y", 1, "Sam_x%u&y")]
    [InlineData("a", "b", 3, "a___b")]
    public void SplitValuesAreWritten(string a_Text, string a_Value, int a_Index, string a_Result)
    {
        Assert.Equal(a_Result, HelperFunctions.SetSplitValue(ref a_Text, a_Value, a_Index));
        Assert.Equal(a_Result, a_Text);
    }

    /// <summary>
    /// The row with the line break guards against a pattern ending in $, which would accept a final
    /// newline in .NET.
    /// </summary>
    [Theory]
    [InlineData("zoe@home.org", true)]
    [InlineData("zoe@home.garden", true)]
    [InlineData("zoe+game@home.org", true)]
    [InlineData("zoe@home.org\n", false)]
    [InlineData("@.", false)]
    public void MailAddressesAreTold(string a_Text, bool a_IsAddress) =>
        Assert.Equal(a_IsAddress, a_Text.IsInEmailAddressFormat());

    [Fact]
    public void WordsAndDigests()
    {
        // .NET's own title casing leaves words in capitals alone, so "GRADE" shows that the text
        // is lowered first.
        Assert.Equal("Grade Three", "GRADE three".ToTitleCase());
        Assert.Equal("an Apple Hut", "Apple Hut".WithArticle());
        Assert.Equal("a Tea House", "Tea House".WithArticle());
        // A run of capitals stays together and only its last letter starts the next word.
        Assert.Equal("ABC Def Ghi", "ABCDefGhi".ToCamelCase());
        Assert.NotEqual("ab".GetStableHashCode(), "ba".GetStableHashCode());
        Assert.True(HelperFunctions.GetSha1HashCode("abc", out string? digest));
        Assert.Equal("A9-99-3E-36-47-06-81-6A-BA-3E-25-71-78-50-C2-6C-9C-D0-D8-9D", digest);
    }
}
