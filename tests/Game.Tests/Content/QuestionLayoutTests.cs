/*
 * Shows every question pattern of the curriculum in the real quiz popup and measures what is on
 * the screen. For each subtopic a quiz is built with one question per pattern. InspectQuestion
 * then has Inspect measure the question, answers it and has the solution measured as well. Faults
 * collect in m_Faults and are asserted at the end, so one run reveals many of them. Two smaller
 * tests use the same popup for a missing picture and for freeing textures.
 */
using System.Text.RegularExpressions;
using Pobbles.Servers;

namespace Pobbles.Game.Tests;

/// <summary>Layout is in canvas units, so what fits the 16:9 canvas fits every window from 1024 x 576 to 4K.</summary>
[Collection("Engine")]
public class QuestionLayoutTests : EngineTest
{
    /// <summary>
    /// Canvas units by which a piece may stick out or overlap before it counts as a fault.
    /// </summary>
    const float SLACK = 1.5f;

    readonly List<string> m_Faults = [];

    [Fact]
    public void NoQuestionPatternIsCutOffOrOverlaps()
    {
        ScolaContentManager content = OpenPopup();
        // An empty curriculum would otherwise pass, because the loop would inspect nothing.
        Assert.NotEmpty(Curriculum.Subtopics);

        foreach (Subtopic subtopic in Curriculum.Subtopics)
        {
            ScolaQuiz quiz = QuizOfEveryPattern(subtopic);
            content.QuizManager.StartContent(new(quiz), ScolaContentAccessType.Tutorial);
            for (int left = quiz.numQuestionsToAnswer; left > 0; left--)
            {
                InspectQuestion(content.QuizManager);
                // The last question is not left this way; the next StartContent replaces the quiz.
                if (left > 1)
                    content.QuizManager.DisplayNextQuestion();
            }
        }

        Assert.True(m_Faults.Count == 0, $"{m_Faults.Count} faults:\n{string.Join('\n', m_Faults.Take(20))}");
    }

    [Fact]
    public void AQuestionWithAMissingPictureAndNoBlankCanStillBePassed()
    {
        // A question to fill in whose only content is a picture that the quiz does not have. There
        // is nothing to type, so an inactive confirm button would leave the player stuck.
        const string ITEM = """
            <section title="LA"><item ident="1"><presentation><response_str ident="#"><render_fib><material>
              <matimage uri="gone.png" width="90px" height="90px" fractionxml="" ans_fracxml=""/>
            </material></render_fib></response_str></presentation></item></section>
            """;
        QuizManager player = OpenPopup().QuizManager;
        player.StartContent(new(new ScolaQuiz(ITEM, "", "")), ScolaContentAccessType.Tutorial);

        Assert.True(player.Owner.Find("Missing")!.Active);
        Assert.True(player.Owner.Find("ConfirmAnswerButton")!.Active);
    }

    [Fact]
    public void AFinishedQuizFreesItsPictures()
    {
        QuizManager player = OpenPopup().QuizManager;
        player.StartContent(new(QuizOfEveryPattern(Curriculum.Find("1.1.1")!)), ScolaContentAccessType.Tutorial);
        // The texture is fetched before the quiz closes, so that its state can be checked
        // afterwards. Subtopic 1.1.1 therefore has to contain a pattern with a picture.
        Texture picture = player.Owner.Below<QuizPicture>()!.Owner.Below<RawImage>()!.Texture!;

        player.CloseAnswersScreen();

        Assert.True(picture.IsDisposed);
    }

    static ScolaContentManager OpenPopup()
    {
        Interface.Resize(1024, 576);
        Templates.Make("ScreenBasics");
        ScolaContentManager content = Templates.Make(nameof(ScolaContentManager)).Get<ScolaContentManager>()!;
        content.Open();
        content.QuizManager.Owner.SetActive(true);
        return content;
    }

    /// <summary>Each pattern at its hardest level, which has the longest numbers.</summary>
    static ScolaQuiz QuizOfEveryPattern(Subtopic a_Subtopic)
    {
        // The fixed seed gives the same numbers in each run, so a reported fault can be found
        // again.
        Random random = new(1);
        List<QuizItem> items = [];
        foreach (QuestionTemplate pattern in a_Subtopic.Questions)
        {
            // GetValues is sorted by value, so Last finds the highest difficulty that the pattern
            // supports. It throws if there is none.
            Difficulty hardest = Enum.GetValues<Difficulty>().Last(pattern.IsFor);
            // The count before adding serves as the index, so the first pattern of 1.1.1 is
            // reported as "1.1.1-0".
            items.Add(new($"{a_Subtopic.Id}-{items.Count}", hardest, pattern.Make(hardest, random)));
        }
        return ScolaQuiz.CreateFromZip(QuestionPackage.Write(items), "{1}")!;
    }

    /// <summary>The question must fit without scrolling. Its solution may scroll, but only downwards.</summary>
    void InspectQuestion(QuizManager a_Player)
    {
        ScolaQuestion question = a_Player.CurrentQuestion!;
        QuizQuestionUI view = a_Player.Owner.Below<QuizQuestionUI>()!;
        Inspect(view, question.identifier);
        if (view.Owner.Above<Scroll>()!.Hidden.Y > SLACK)
            m_Faults.Add($"{question.identifier} needs scrolling");

        if (question is ScolaQuestionMC choices)
        {
            IEnumerable<string> ids = choices.mcAnswerData.Select(a_Choice => a_Choice.id);
            // Picks a choice that is not expected, so the solution is inspected as it looks after
            // a wrong answer.
            a_Player.SetMCAnswer(ids.Except(question.ExpectedAnswers[choices.typeId]).First());
        }
        // Blanks need some text before the answer is confirmed. A question without text fields
        // skips this loop.
        foreach (TextField field in view.Owner.AllBelow<TextField>())
            field.Text = "0";
        a_Player.ConfirmAnswer();
        a_Player.ShowQuestionSolution(question, true);
        Inspect(view, question.identifier + " solution");
    }

    void Inspect(QuizQuestionUI a_View, string a_Name)
    {
        // The areas must be up to date before they are measured, since the question or its
        // solution has just changed.
        Interface.Arrange();
        Rect[] pieces = [.. a_View.Owner.AllBelow<Rect>().Where(IsPiece)];
        foreach ((int index, Rect piece) in pieces.Index())
        {
            Text? text = piece.Get<Text>();
            string name = $"{a_Name}: '{text?.Value ?? piece.Owner.Name}'";
            Area area = piece.Area;
            // A piece inside a choice has to fit its button, and any other piece the whole
            // question.
            Rect frame = (piece.Owner.Above<QuizQuestionUI_MCButton>()?.Owner ?? a_View.Owner).Rect!;
            // Cut leaves the part that both areas share. Of a piece 100 wide, 99 visible units
            // pass and 98 are a fault.
            Area visible = area.Cut(frame.Area);
            if (visible.Width < area.Width - SLACK || visible.Height < area.Height - SLACK)
                m_Faults.Add($"{name} sticks out of {frame.Owner.Name}");
            // The text is measured one unit wider than its area, as in BreaksOf, so that both see
            // the same line breaks. A piece without text gives null and passes.
            if (text?.Measure(area.Width + 1) is { } size && (size.X > area.Width + SLACK || size.Y > area.Height + SLACK))
                m_Faults.Add($"{name} is cut off");
            if (text != null)
                m_Faults.AddRange(BreaksOf(text).Where(TearsACalculation).Select(a_Break => $"{name} breaks at '{a_Break}'"));
            // Looking only at later pieces reports each pair once. The shared part must exceed the
            // slack both ways, so pieces that merely touch do not count.
            if (pieces.Skip(index + 1).Any(a_Other => area.Cut(a_Other.Area) is { Width: > SLACK, Height: > SLACK }))
                m_Faults.Add($"{name} overlaps something");
        }
    }

    /// <summary>The words before and after each line break, with a bar between them.</summary>
    static IEnumerable<string> BreaksOf(Text a_Text)
    {
        // One character replaces one character, so the glyph indices still fit the text.
        string text = a_Text.Value.Replace('\u00A0', ' ');
        Glyph[] glyphs = a_Text.Typeset(a_Text.Owner.Rect!.Area.Width + 1).Glyphs.ToArray();
        // A glyph that lies further left than the one before it starts a new line.
        foreach ((Glyph last, Glyph first) in glyphs.Zip(glyphs.Skip(1)).Where(a_Pair => a_Pair.Second.X < a_Pair.First.X))
        {
            // The tags go only after the cut, because the indices count them. "3 + 4 =" before the
            // break and "7 cm" after it give "=|7".
            string before = Regex.Replace(text[..(last.Index + 1)], "</?b>", "");
            string after = Regex.Replace(text[first.Index..], "</?b>", "");
            yield return $"{before.Split(' ')[^1]}|{after.Split(' ')[0]}";
        }
    }

    /// <summary>"9|−", "−|3" and "=|6" do, "3|=" does not. Neither may a number lose its unit: "5|cm".</summary>
    static bool TearsACalculation(string a_Break) =>
        Regex.IsMatch(a_Break, @"^[+−×÷:<>=]\||\|[+−×÷:<>]$|\d\|([ckm]?m|k?g|ml|L|°C|hundreds?|tens?|ones?)\b");

    /// <summary>
    /// Pieces are known by their object names, so one that is renamed in its template drops out of
    /// these checks without any failure.
    /// </summary>
    static bool IsPiece(Rect a_Rect) => a_Rect.Owner.Name is "QuizText" or "QuizField" or "QuizPicture" or "LabelDisc";
}
