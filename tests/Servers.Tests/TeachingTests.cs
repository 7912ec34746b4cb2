using System.Text.RegularExpressions;
using Xunit.Abstractions;

namespace Pobbles.Servers.Tests;

/// <summary>What a teacher would check: true explanations, short texts, variety, coverage and complete lessons.</summary>
public partial class TeachingTests(ITestOutputHelper a_Output)
{
    const int SAMPLES = 40;
    const int QUIZZES_IN_TWO_WEEKS = 28;

    static readonly Lazy<(Subtopic Subtopic, QuestionTemplate Pattern, Question Question)[]> s_Samples = new(() =>
        [.. Curriculum.Subtopics.Concat(StoryQuizzes.Subtopics).AsParallel().AsOrdered().SelectMany(Sample)]
    );

    static IEnumerable<(Subtopic, QuestionTemplate, Question)> Sample(Subtopic a_Subtopic)
    {
        Random random = new(1);
        return from pattern in a_Subtopic.Questions
            from difficulty in Enum.GetValues<Difficulty>()
            where pattern.IsFor(difficulty)
            from _ in Enumerable.Range(0, SAMPLES)
            select (a_Subtopic, pattern, pattern.Make(difficulty, random));
    }

    /// <summary>Fails with one example for each pattern that has the fault; the callback returns null for a good question.</summary>
    static void AssertNoFault(Func<Question, string?> a_FindFault, Func<Subtopic, bool>? a_Applies = null)
    {
        IEnumerable<string> faults = s_Samples
            .Value.Where(a_Sample => a_Applies?.Invoke(a_Sample.Subtopic) ?? true)
            .Select(a_Sample => (a_Sample.Pattern.Place, Fault: a_FindFault(a_Sample.Question)))
            .Where(a_Result => a_Result.Fault != null)
            .DistinctBy(a_Result => a_Result.Place)
            .Select(a_Result => $"{a_Result.Place}: {a_Result.Fault}");
        string report = string.Join('\n', faults);
        Assert.True(report == "", report);
    }

    static string[] Explanations(Question a_Question) =>
        [a_Question.Because, .. a_Question.Choices.Select(a_Choice => a_Choice.Hint)];

    /// <summary>Returns the first calculation in a text that is wrong, or null.</summary>
    static string? FalseCalculation(string a_Text)
    {
        static decimal Evaluate(string a_Side)
        {
            string formula = Regex.Replace(a_Side.Replace(",", ""), @"\d+/\d+", "($0)");
            return (decimal)
                Formula.Value(formula.Replace('−', '-').Replace('×', '*').Replace('÷', '/'), new Dictionary<string, object>());
        }

        return Equation()
            .Matches(a_Text)
            .Select(a_Match => a_Match.Value)
            .FirstOrDefault(a_Equation =>
                a_Equation.Split(" = ").Select(a_Side => Math.Round(Evaluate(a_Side), 9)).Distinct().Count() > 1
            );
    }

    [Fact]
    public void EveryCalculationInAnExplanationIsTrue()
    {
        Assert.Equal("1/2 + 1/3 = 2/5", FalseCalculation("First 2 × 3 = 6, so 1/2 + 1/3 = 2/5."));
        AssertNoFault(a_Question => FalseCalculation(string.Join('\n', Explanations(a_Question))));
        Assert.All(Curriculum.Subtopics, a_Subtopic => Assert.Null(FalseCalculation(a_Subtopic.Idea)));
    }

    [Theory]
    [InlineData("plus(5, 8)", "Split 5 into 2 and 3. Make a ten: 8 + 2 = 10. Add the rest: 10 + 3 = 13.")]
    [InlineData("plus(47, 85)", "Ones: 7 + 5 = 12, write 2 and carry 1. Tens: 4 + 8 + 1 = 13. So 47 + 85 = 132.")]
    [InlineData("minus(302, 7)", "Ones: regroup 1 hundred as 9 tens and 10 ones, then 12 − 7 = 5. Tens (9 left): 9 − 0 = 9.")]
    [InlineData(
        "divide(618, 6)",
        "Hundreds: 6 ÷ 6 = 1. Tens: bring down the 1, then 1 ÷ 6 is 0, remainder 1. Ones: bring down the 8"
    )]
    [InlineData("times(1.2, 0.3)", "Leave out the decimal point: 12 × 3 = 36. These are hundredths.")]
    [InlineData("rounding(25, 10)", "25 lies between 20 and 30. Its ones digit is 5. From 5 on we round up, to 30.")]
    [InlineData("compare(0.4, 0.35)", "The ones are the same. Tenths: 4 is more than 3. So 0.4 > 0.35.")]
    public void AMethodShowsItsSteps(string a_Formula, string a_Steps) =>
        Assert.StartsWith(a_Steps, (string)Formula.Value(a_Formula, new Dictionary<string, object>()));

    [Fact]
    public void TextsUseClassroomEnglish() =>
        AssertNoFault(a_Question =>
        {
            string[] texts =
            [
                a_Question.Ask,
                .. Explanations(a_Question),
                .. a_Question.Choices.Select(a_Choice => a_Choice.Text),
            ];
            return texts.FirstOrDefault(BadEnglish().IsMatch);
        });

    [Fact]
    public void FirstGradersReadTwelveWordsAtMostAndSeeAPicture()
    {
        static int Words(Question a_Question) =>
            $"{a_Question.Ask} {a_Question.Write}".Split(' ').Count(a_Word => a_Word.Any(char.IsLetterOrDigit));

        AssertNoFault(
            a_Question => Words(a_Question) > 12 || a_Question.Picture == "" ? a_Question.Ask : null,
            a_Subtopic => a_Subtopic.Topic.Grade == 1
        );
    }

    [Fact]
    public void ThePositionOfAChoiceTellsNothing()
    {
        // A guesser learns each pattern's usual position from half of the questions, and taps it in the other half.
        Question[][] patterns =
        [
            .. s_Samples
                .Value.Where(a_Sample => a_Sample.Question.IsChoice)
                .GroupBy(a_Sample => a_Sample.Pattern, a_Sample => a_Sample.Question)
                .Select(a_Group => a_Group.ToArray()),
        ];
        List<(bool IsHit, double Chance)> guesses = [];
        foreach (Question[] questions in patterns)
        {
            Question[][] pairs = [.. questions.Chunk(2)];
            int usual = pairs.CountBy(a_Pair => a_Pair[0].RightChoice).MaxBy(a_Count => a_Count.Value).Key;
            guesses.AddRange(pairs.Select(a_Pair => (a_Pair[1].RightChoice == usual, 1.0 / a_Pair[1].Choices.Length)));
        }
        double score = guesses.Average(a_Guess => a_Guess.IsHit ? 1 : 0);
        double chance = guesses.Average(a_Guess => a_Guess.Chance);
        a_Output.WriteLine($"Guessing by position: {score:P1}; chance: {chance:P1}; {guesses.Count} questions.");
        Assert.InRange(score - chance, -.02, .02);
    }

    [Fact]
    public void TwoWeeksOfOneSubtopicBringFewRepeats()
    {
        static double Repeats(Subtopic a_Subtopic)
        {
            string[] keys =
            [
                .. Enumerable
                    .Range(1, QUIZZES_IN_TWO_WEEKS)
                    .SelectMany(a_Number => Quizzes.QuestionsOf(new(QuizKind.Journey, a_Subtopic.Id, a_Number)))
                    .Select(a_Item => a_Item.Question.Key),
            ];
            return 1 - (double)keys.Distinct().Count() / keys.Length;
        }

        Dictionary<string, double> repeats = Curriculum.Subtopics.AsParallel().ToDictionary(a_Subtopic => a_Subtopic.Id, Repeats);
        string[] high =
        [
            .. repeats.Where(a_Pair => a_Pair.Value >= .15).Select(a_Pair => $"{a_Pair.Key} {a_Pair.Value:P0}").Order(),
        ];
        a_Output.WriteLine($"Repeats: {repeats.Values.Average():P1} on average; 15 % or more in: {string.Join(", ", high)}");
        Assert.All(Curriculum.Subtopics, a_Subtopic => Assert.True(a_Subtopic.Questions.Count >= 4, a_Subtopic.Id));
        // There are only so many half hours on a clock and days in a week.
        Assert.DoesNotContain(high, a_Subtopic => !a_Subtopic.StartsWith("1.7."));
    }

    [Theory]
    [InlineData(1, "OA.ABCD NBT.ABC MD.ABC G.A")]
    [InlineData(2, "OA.ABC NBT.AB MD.ABCD G.A")]
    [InlineData(3, "OA.ABCD NBT.A NF.A MD.ABCD G.A")]
    [InlineData(4, "OA.ABC NBT.AB NF.ABC MD.ABC G.A")]
    [InlineData(5, "OA.AB NBT.AB NF.AB MD.ABC G.AB")]
    [InlineData(6, "RP.A NS.ABC EE.ABC G.A SP.AB")]
    public void AGradeCoversAllItsClusters(int a_Grade, string a_Domains)
    {
        IEnumerable<string> clusters =
            from domain in a_Domains.Split(' ')
            from letter in domain.Split('.')[1]
            select $"{a_Grade}.{domain.Split('.')[0]}.{letter}";
        Assert.Empty(clusters.Except(Curriculum.OfGrade($"{a_Grade}").SelectMany(a_Subtopic => a_Subtopic.Standards)));
    }

    [Fact]
    public void EveryLessonFitsItsPages()
    {
        foreach (Subtopic subtopic in Curriculum.Subtopics)
        {
            Assert.True(subtopic.Idea != "", subtopic.Id);
            Assert.NotEmpty(Picture.Draw(subtopic.IdeaPicture));
            for (int number = 1; number <= 5; number++)
            {
                List<LessonPage> pages = Lesson.Pages(new(QuizKind.Lesson, subtopic.Id, number))!;
                Assert.All(pages, a_Page => Assert.True(a_Page.Fits, subtopic.Id));
            }
        }
    }

    [Theory]
    [InlineData("Tens: 4 + 8 + 1 = 13.", "Tens: 4 + 8 + 1 = [13]")]
    [InlineData("Ones: 7 + 5 = 12, write 2 and carry 1.", "Ones: 7 + 5 = [12] write [2] and carry 1")]
    [InlineData("Rename: 1/2 = 3/6.", "Rename: 1/2 = [3/6]")]
    [InlineData("Count on 2: 6, 7.", "Count on 2: 6, [7]")]
    [InlineData("Use the times table: 7 × 8 = 56.", "Use the times table: [7] × 8 = 56")]
    [InlineData("Tens: 41 ÷ 5 is 8, remainder 1.", "Tens: 41 ÷ 5 is [8] remainder 1")]
    [InlineData("That is 4 more.", "That is [4] more")]
    [InlineData("It is 4 cm long.", "It is [4] cm long")]
    [InlineData("Split 5 into 2 and 3.", "Split 5 into 2 and 3.")]
    public void AStepDoneTogetherHidesItsResult(string a_Step, string a_Shown)
    {
        IEnumerable<string> words = LessonText
            .WithBlank(a_Step, Typed(a_Step, "4"))
            .Select(a_Word => a_Word.Kind == WordKind.Blank ? $"[{a_Word.Text}]" : a_Word.Text);
        Assert.Equal(a_Shown, string.Join(' ', words));
    }

    [Theory]
    [InlineData("Split 5 into 2 and 3. Make a ten: 8 + 2 = 10. Add the rest: 10 + 3 = 13.", "13", new[] { 1, 2 })]
    [InlineData("Start at 5. Count on 2: 6, 7. So 2 + 5 = 7.", "7", new[] { 1 })]
    [InlineData("Add: 6 + 5 = 11. The other side is 12. They differ.", "false", new[] { 0 })]
    public void EachResultWorkedOutTogetherGetsAPageUntilTheAnswerIsReached(string a_Steps, string a_Answer, int[] a_Pages) =>
        Assert.Equal(a_Pages, LessonText.StepsToFillIn(Typed(a_Steps, a_Answer)));

    static Question Typed(string a_Because, string a_Answer) => new("", Question.BLANK, [a_Answer], [], a_Because, "");

    [Fact]
    public void EveryPatternsPictureCanBeDrawn()
    {
        IEnumerable<string> pictures = s_Samples
            .Value.Where((_, a_Index) => a_Index % SAMPLES == 0)
            .Select(a_Sample => a_Sample.Question.Picture);
        Parallel.ForEach(
            pictures.Where(a_Picture => a_Picture != "").Distinct(),
            a_Picture => Assert.NotEmpty(Picture.Draw(a_Picture))
        );
    }

    [Fact]
    public void TheStoryQuizzesOfAThemeHoldNoQuestionTwice()
    {
        foreach (IGrouping<string, StoryQuizzes.Story> theme in StoryQuizzes.All.GroupBy(a_Story => a_Story.Theme))
        {
            for (int grade = 1; grade <= Curriculum.GRADES; grade++)
            {
                IEnumerable<QuizItem> items = theme.SelectMany(a_Story => StoryQuizzes.QuestionsOf(a_Story, grade));
                Assert.Distinct(items.Select(a_Item => a_Item.Question.Key));
            }
        }
    }

    const string NUMBER = @"\d+(,\d{3})*([./]\d+)?";
    const string SIDE = $"{NUMBER}( [+−×÷] {NUMBER})*";

    [GeneratedRegex($@"(?<![\w.,/(−]|[+−×÷=] )(?>{SIDE})( = (?>{SIDE}))+(?![\w/]| [+−×÷])")]
    private static partial Regex Equation();

    // A plural after 1, a leftover placeholder, or a made-up name for a part of a fraction.
    [GeneratedRegex(
        @"(?<![\d.,/:+−×÷] ?)\b1 (?!is|has|plus|times|means|less|makes|stands|fits|lies|leaves|gives|was|rounds|across|comes|needs|goes|divides|ends)[a-z]{2,}s\b|[{}]|\(s\)|(upper|lower) number"
    )]
    private static partial Regex BadEnglish();
}
