/*
 * Checks single rules of the learning content: rewards, answer blanks, line breaks, lesson pages
 * and video extensions. The tests of blanks make the real QuizBlank template and fill it either
 * directly or through simulated typing, so they need the engine that EngineTest brings. Sharing
 * the Engine collection keeps these tests from running in parallel with the other classes in it.
 */
using System.Xml.Linq;

namespace Pobbles.Game.Tests;

[Collection("Engine")]
public class LearningContentTests : EngineTest
{
    /// <summary>
    /// The rows give 25 XP for each right answer, but wisdom does not keep step: 5 for four right
    /// answers and 7 for five. Neither wrong answers alone nor an empty quiz earn anything.
    /// </summary>
    [Theory]
    [InlineData(4, 1, 5, 100)]
    [InlineData(5, 0, 7, 125)]
    [InlineData(0, 5, 0, 0)]
    [InlineData(0, 0, 0, 0)]
    public void RewardsFollowTheAnswers(int a_Correct, int a_Wrong, int a_Wisdom, int a_Xp)
    {
        QuizRewards rewards = QuizManager.RewardsFor(a_Correct, a_Wrong);
        Assert.Equal((a_Wisdom, a_Xp, 0), (rewards.wisdom, rewards.xp, rewards.gold));
    }

    /// <summary>
    /// A bar in a_Typed separates the fields. Each question mark in the format makes a field, while
    /// fixed text such as "/8" makes none. One field that is empty or not a number empties the
    /// whole answer, so "3| " gives "" and not "3_".
    /// </summary>
    [Theory]
    [InlineData("?", "  12 ", "12")]
    [InlineData("?", "1?", "")]
    [InlineData("?/?", "3|4", "3_4")]
    [InlineData("?/?", "3| ", "")]
    [InlineData("?/?/?", "2|3|4", "2_3_4")]
    [InlineData("?/8", "5", "5")]
    [InlineData("?/?,?/?", "1|2|3|4", "1_2_3_4")]
    public void ABlankJoinsItsFieldsIntoOneAnswer(string a_Format, string a_Typed, string a_Answer)
    {
        QuizBlank blank = Templates.Make(nameof(QuizBlank)).Get<QuizBlank>()!;
        string? answer = null;
        blank.Init(
            new("B", CharacterValidation.None, 180, TouchScreenKeyboardType.NumberPad, a_Format),
            (_, a_Text) => answer = a_Text
        );
        string[] texts = a_Typed.Split('|');

        // Zip stops at the shorter list, so without this check a missing field would go unnoticed.
        Assert.Equal(texts.Length, blank.Fields.Count);
        foreach ((TextField field, string text) in blank.Fields.Zip(texts))
            field.Text = text;
        Assert.Equal(a_Answer, answer);
    }

    [Theory]
    [InlineData(TouchScreenKeyboardType.NumberPad, "95")]
    [InlineData(TouchScreenKeyboardType.NumbersAndPunctuation, "95")]
    [InlineData(TouchScreenKeyboardType.Default, "nine95")]
    public void ABlankForANumberRefusesLetters(TouchScreenKeyboardType a_Keyboard, string a_Text)
    {
        SceneObject screen = new("Screen");
        screen.Add<Canvas>();
        QuizBlank blank = Templates.Make(nameof(QuizBlank), screen).Get<QuizBlank>()!;
        blank.Init(new("B", CharacterValidation.None, 180, a_Keyboard, "?"), (_, _) => { });
        // Typed characters go to the field with the focus, and a frame has to pass before its text
        // is read.
        Interface.Focus = blank.Fields[0];
        foreach (char character in "nine95")
            Input.Type(character);
        FrameLoop.Step();
        Assert.Equal(a_Text, blank.Fields[0].Text);
    }

    /// <summary>
    /// Two breaks in a row start just one new line, and inline tags stay attached to their words.
    /// </summary>
    [Theory]
    [InlineData("one<br><br>two words", "one|two words")]
    [InlineData("5 cm<sup>2</sup>. Is it <b>big</b>?", "5 cm<sup>2</sup>. Is it <b>big</b>?")]
    [InlineData("3 + 4 = ?", "3 + 4 = ?")]
    public void WordsAreJoinedIntoLinesAsTheyWereWritten(string a_Html, string a_Lines)
    {
        XElement material = new("material", new XElement("mattext", a_Html));
        List<List<ScolaQuestionMaterial>> lines = QuestionLines.Split(QuestionXml.CreateMaterialListFromNode(material)!);
        Assert.Equal(a_Lines, string.Join('|', lines.Select(a_Line => string.Join(' ', a_Line))));
    }

    [Fact]
    public void ALessonSkipsEmptySectionsAndSurvivesAMissingAnswerPage()
    {
        ScolaGL lesson = new(
            "<l><section><page img='q'/><page img='a'/></section><section/><section><page img='only'/></section></l>",
            "",
            ""
        );
        lesson.ShowAnswers();
        // The empty section is not counted, which leaves two, and the answer page of the first is
        // showing.
        Assert.Equal((2, "a"), (lesson.totalSections, lesson.currentPage.imgURL));
        // Going back from the first section wraps round to the last. That one has a single page,
        // which is shown although answers are on.
        lesson.PrevSection();
        Assert.Equal("only", lesson.currentPage.imgURL);
    }

    /// <summary>
    /// Only the path counts, so the ".5" of the query is no extension, and an escaped slash after
    /// the dot rules the extension out.
    /// </summary>
    [Theory]
    [InlineData("https://host.example/v.mp4?t=1.5", ".mp4")]
    [InlineData("https://host.example/video", "")]
    [InlineData("https://host.example/v.m%2F..", "")]
    public void OnlyAPlainExtensionOfAVideoUrlReachesTheFileSystem(string a_Url, string a_Extension) =>
        Assert.Equal(a_Extension, VideoSolution.ExtensionOf(a_Url));
}
