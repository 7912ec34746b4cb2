/*
 * Makes many questions from the patterns of the curriculum and the story quizzes and searches them
 * for teaching faults. The samples are made on first use and then shared, with a fixed seed so
 * that a failure can be repeated. Many tests hand a fault finder and perhaps a filter to
 * AssertNoFault, while others group the samples to find habits that a guesser could use. The rest
 * check trainings, lessons and single explanations directly. Several filters and regular
 * expressions depend on the wording of a question, so new wording can move it out of a check.
 */
using System.Text.RegularExpressions;
using Xunit.Abstractions;

namespace Pobbles.Servers.Tests;

/// <summary>What a teacher would check: true explanations, short texts, variety, coverage and complete lessons.</summary>
public partial class TeachingTests(ITestOutputHelper a_Output)
{
    /// <summary>
    /// The number of questions for one pattern at one difficulty. The samples lie in blocks of this
    /// size, and EveryPatternsPictureCanBeDrawn relies on that to take the first of each block.
    /// </summary>
    const int SAMPLES = 40;

    sealed record Sample(Subtopic Subtopic, QuestionTemplate Pattern, Difficulty Difficulty, Question Question);

    /// <summary>
    /// AsOrdered keeps the blocks in the order of the subtopics although they are made in parallel,
    /// and Lazy makes tests that run at the same time wait for one shared array.
    /// </summary>
    static readonly Lazy<Sample[]> s_Samples = new(() =>
        [.. Curriculum.Subtopics.Concat(StoryQuizzes.Subtopics).AsParallel().AsOrdered().SelectMany(SamplesOf)]
    );

    static IEnumerable<Sample> SamplesOf(Subtopic a_Subtopic)
    {
        // Random must not be used by several threads at once, so each subtopic has its own. Its
        // patterns draw from it one after the other: a pattern inserted at the front also changes
        // the questions of those behind it.
        Random random = new(1);
        return from pattern in a_Subtopic.Questions
            from difficulty in Enum.GetValues<Difficulty>()
            where pattern.IsFor(difficulty)
            from _ in Enumerable.Range(0, SAMPLES)
            select new Sample(a_Subtopic, pattern, difficulty, pattern.Make(difficulty, random));
    }

    /// <summary>Fails with one example for each pattern that has the fault; the callback returns null for a good question.</summary>
    static void AssertNoFault(Func<Question, string?> a_FindFault, Func<Sample, bool>? a_Applies = null)
    {
        // Without a filter, every sample is checked. Keeping the first fault for each Place stops
        // one bad pattern from filling the report with dozens of similar examples.
        IEnumerable<string> faults = s_Samples
            .Value.Where(a_Sample => a_Applies?.Invoke(a_Sample) ?? true)
            .Select(a_Sample => (a_Sample.Pattern.Place, Fault: a_FindFault(a_Sample.Question)))
            .Where(a_Result => a_Result.Fault != null)
            .DistinctBy(a_Result => a_Result.Place)
            .Select(a_Result => $"{a_Result.Place}: {a_Result.Fault}");
        string report = string.Join('\n', faults);
        // The report doubles as the message, so an empty text means success and a failure lists
        // the patterns to look at.
        Assert.True(report == "", report);
    }

    static string[] Explanations(Question a_Question) =>
        [a_Question.Because, .. a_Question.Choices.Select(a_Choice => a_Choice.Hint)];

    /// <summary>Returns the first calculation in a text that is wrong, or null.</summary>
    static string? FalseCalculation(string a_Text)
    {
        static decimal Evaluate(string a_Side)
        {
            // Brackets hold a fraction together: 1/2 ÷ 3/4 becomes (1/2) / (3/4), which is 2/3,
            // while dividing from left to right would give 1/24. The commas go first so that 1,000
            // is one number.
            string formula = Regex.Replace(a_Side.Replace(",", ""), @"\d+/\d+", "($0)");
            return (decimal)
                Formula.Value(formula.Replace('−', '-').Replace('×', '*').Replace('÷', '/'), new Dictionary<string, object>());
        }

        // A chain such as 6 + 6 = 3 × 4 = 12 is split into its sides, and it is false when they
        // have more than one value. Rounding to nine places lets 1/3 + 1/3 equal 2/3 although
        // their last decimals may differ.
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
        // Tries the checker on a known error first: it must pass over 2 × 3 = 6 and find the sum
        // of fractions, which is really 5/6. A checker that found nothing would let the next two
        // checks pass for no reason.
        Assert.Equal("1/2 + 1/3 = 2/5", FalseCalculation("First 2 × 3 = 6, so 1/2 + 1/3 = 2/5."));
        AssertNoFault(a_Question => FalseCalculation(string.Join('\n', Explanations(a_Question))));
        Assert.All(Curriculum.Subtopics, a_Subtopic => Assert.Null(FalseCalculation(a_Subtopic.Idea)));
    }

    /// <summary>
    /// Each row gives the beginning of the text, so a method may go on after it. The rows choose
    /// numbers with a special case, such as a regrouping across a zero in 302 − 7 or a zero inside
    /// the result of 618 ÷ 6.
    /// </summary>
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
        // Counts the parts between spaces that hold a letter or digit, so lone signs are free: "5
        // + 3 = ?" has two words.
        static int Words(Question a_Question) =>
            $"{a_Question.Ask} {a_Question.Write}".Split(' ').Count(a_Word => a_Word.Any(char.IsLetterOrDigit));

        // Twelve words pass and thirteen fail. A missing picture is a fault whatever the length of
        // the text.
        AssertNoFault(
            a_Question => Words(a_Question) > 12 || a_Question.Picture == "" ? a_Question.Ask : null,
            a_Sample => a_Sample.Subtopic.Topic.Grade == 1
        );
    }

    /// <summary>Otherwise all examples of a lesson could say "yes", and the child would never see when the answer is "no".</summary>
    [Fact]
    public void NoQuestionHasTheSameRightChoiceThroughoutALevel()
    {
        // Groups by difficulty too, because a pattern may vary on one level and still give the
        // same answer throughout another. Grade 0, which the test of the story's numbers selects,
        // is left out here.
        IEnumerable<string> faults = s_Samples
            .Value.Where(a_Sample => a_Sample.Subtopic.Topic.Grade > 0 && a_Sample.Question.IsChoice)
            .GroupBy(a_Sample => (a_Sample.Pattern.Place, a_Sample.Difficulty), a_Sample => a_Sample.Question.Answers[0])
            .Where(a_Answers => a_Answers.Distinct().Count() == 1)
            .Select(a_Answers => $"{a_Answers.Key}: always '{a_Answers.First()}'");
        Assert.Empty(faults);
    }

    /// <summary>
    /// The trait is the index of the right choice. A gain of .02 means two more right answers in a
    /// hundred than blind guessing; the range also has a lower end, so doing clearly worse than
    /// chance fails as well.
    /// </summary>
    [Fact]
    public void ThePositionOfAChoiceTellsNothing() =>
        Assert.InRange(GainOfGuessing(a_Sample => a_Sample.Question.IsChoice, a_Question => a_Question.RightChoice), -.02, .02);

    /// <summary>One wrong answer fails a guide's quiz, so children who guess would soon learn to tap the middle number.</summary>
    [Fact]
    public void TheSizeOfANumberTellsNothingInTheStory()
    {
        // Takes the first number in each choice. A choice without a number counts as 0, and two of
        // those are then removed by the demand for three different sizes.
        static decimal[] Sizes(Question a_Question) =>
            [.. a_Question.Choices.Select(a_Choice => NumbersIn(a_Choice.Text).FirstOrDefault())];

        // The trait is the rank of the right choice by size: with 4, 7 and 9, where 7 is right,
        // one size is smaller, so the rank is 1, the middle. Equal sizes would blur the rank,
        // hence the filter.
        double gain = GainOfGuessing(
            a_Sample =>
                a_Sample.Subtopic.Topic.Grade == 0
                && a_Sample.Question.Choices.Length == 3
                && Sizes(a_Sample.Question).Distinct().Count() == 3,
            a_Question => Sizes(a_Question).Count(a_Size => a_Size < Sizes(a_Question)[a_Question.RightChoice])
        );
        Assert.InRange(gain, -.1, .1);
    }

    /// <summary>
    /// A guesser learns from half of a pattern's questions what the right choice usually has in common, and goes by that in
    /// the other half. Returns how much that adds to the share of right answers.
    /// </summary>
    double GainOfGuessing(Func<Sample, bool> a_Applies, Func<Question, int> a_TraitOfRightChoice)
    {
        List<(bool IsHit, double Chance)> guesses = [];
        foreach (
            IGrouping<QuestionTemplate, Sample> pattern in s_Samples.Value.Where(a_Applies).GroupBy(a_Sample => a_Sample.Pattern)
        )
        {
            // The first question of each pair teaches the guesser and the second tests it, so it
            // is not scored on what it has learned from. With an odd number, the last question
            // only teaches.
            Question[][] pairs = [.. pattern.Select(a_Sample => a_Sample.Question).Chunk(2)];
            // The trait seen most often is the guess for the whole pattern, whatever the
            // difficulty of the question.
            int usual = pairs.CountBy(a_Pair => a_TraitOfRightChoice(a_Pair[0])).MaxBy(a_Count => a_Count.Value).Key;
            guesses.AddRange(
                pairs
                    .Where(a_Pair => a_Pair.Length == 2)
                    .Select(a_Pair => (a_TraitOfRightChoice(a_Pair[1]) == usual, 1.0 / a_Pair[1].Choices.Length))
            );
        }
        // Average throws on an empty list, so a filter that lets no full pair through fails the
        // test instead of passing it.
        double score = guesses.Average(a_Guess => a_Guess.IsHit ? 1 : 0);
        // The chance is worked out per question because the number of choices may differ: one with
        // two choices adds 1/2, one with four adds 1/4.
        double chance = guesses.Average(a_Guess => a_Guess.Chance);
        a_Output.WriteLine($"Guessing: {score:P1}; chance: {chance:P1}; {guesses.Count} questions.");
        return score - chance;
    }

    static decimal[] NumbersIn(string a_Text) =>
        [.. Numbers.Pattern().Matches(a_Text).Select(a_Number => Numbers.Read(a_Number.Value))];

    [Fact]
    public void TheMistakeOfNotRegroupingIsAmongTheChoices() =>
        AssertNoFault(
            a_Question =>
            {
                // An explanation without a closing "So … − … =" gives no numbers to work with, so
                // the question passes unchecked.
                Match difference = Difference().Match(a_Question.Because);
                if (!difference.Success)
                    return null;
                decimal left = Numbers.Read(difference.Groups["left"].Value);
                decimal mistake = Numbers.SubtractSmallerDigits(left, Numbers.Read(difference.Groups["right"].Value));
                // Nobody takes something away and ends up with more.
                bool isPlausible = mistake < left;
                // The mistake may stand anywhere in a choice, with a unit for example, because the
                // numbers in the text are compared and not the text itself.
                return isPlausible && !a_Question.Choices.Any(a_Choice => NumbersIn(a_Choice.Text).Contains(mistake))
                    ? $"{a_Question.Ask} lacks {mistake}"
                    : null;
            },
            a_Sample =>
                a_Sample.Subtopic.Topic.Grade > 0 && a_Sample.Question.IsChoice && a_Sample.Question.Because.Contains("regroup")
        );

    [Fact]
    public void WhoeverTakesTheLongestDecimalForTheGreatestIsMostlyWrong()
    {
        // Gives the number of digits after the point: 2 for "0.35" and 0 for "7", which has no
        // second part.
        static int Decimals(string a_Number) => a_Number.Split('.').ElementAtOrDefault(1)?.Length ?? 0;

        Question[] questions =
        [
            .. s_Samples
                .Value.Select(a_Sample => a_Sample.Question)
                .Where(a_Question =>
                    a_Question.Ask.EndsWith("the greatest?") && a_Question.Choices.Any(a_Choice => Decimals(a_Choice.Text) > 0)
                ),
        ];
        // The questions are found by how their text ends. If that wording changed, this line would
        // say so plainly.
        Assert.NotEmpty(questions);
        // A tie counts for the child: if the right answer is as long as the longest choice, the
        // false rule would have led to it or at least allowed it.
        double right = questions.Average(a_Question =>
            Decimals(a_Question.Answers[0]) == a_Question.Choices.Max(a_Choice => Decimals(a_Choice.Text)) ? 1 : 0
        );
        Assert.InRange(right, 0, .4);
    }

    [Fact]
    public void NoTwoShapesOfAChoiceAreBothRight()
    {
        // Every square is also one of these, and so on.
        Dictionary<string, string[]> families = new()
        {
            ["square"] = ["rectangle", "rhombus", "parallelogram", "quadrilateral"],
            ["rectangle"] = ["parallelogram", "quadrilateral"],
            ["rhombus"] = ["parallelogram", "quadrilateral"],
        };
        // If the answer is "square", the choice "rectangle" would be right as well. A question for
        // the "best name" may offer both, since it asks for the narrowest one.
        AssertNoFault(a_Question =>
            families.TryGetValue(a_Question.Answers[0], out string[]? names)
            && !a_Question.Ask.Contains("best name")
            && a_Question.Choices.Any(a_Choice => names.Contains(a_Choice.Text))
                ? a_Question.ToString()
                : null
        );
    }

    [Fact]
    public void EveryTriangleCanBeDrawn() =>
        AssertNoFault(
            a_Question =>
            {
                // Collects the numbers before "cm". When the text speaks of a perimeter, the first
                // of them is taken as the perimeter and the missing side comes from the answer, so
                // the order in the text matters.
                decimal[] lengths = [.. Centimetres().Matches(a_Question.Ask).Select(a_Length => Numbers.Read(a_Length.Value))];
                bool isPerimeterGiven = a_Question.Ask.Contains("perimeter");
                if (isPerimeterGiven)
                    lengths = [.. lengths, .. NumbersIn(a_Question.Answers[0])];
                decimal perimeter = isPerimeterGiven ? lengths[0] : lengths.Sum();
                // The longest side must be shorter than the other two together, which is the same
                // as twice its length being less than the perimeter. For 3, 4 and 5 that is 10 <
                // 12; sides of 3, 4 and 7 give 14 = 14, a flat line, and fail.
                return lengths.Skip(isPerimeterGiven ? 1 : 0).Max() * 2 < perimeter ? null : a_Question.Ask;
            },
            a_Sample => a_Sample.Question.Ask.Contains("triangle") && Centimetres().Count(a_Sample.Question.Ask) > 1
        );

    [Fact]
    public void AWrittenCalculationHasRoomForItsResult() =>
        AssertNoFault(
            a_Question =>
            {
                (int before, int after) = Picture.PlacesOf(a_Question.Picture.Split(' ')[1..]);
                string[] result = a_Question.Answers[0].Replace(",", "").Split('.');
                // The whole part may fill its places exactly, but the decimals must leave one of
                // theirs over: a result of 12.75 needs at least 2 places before and 3 after.
                return result[0].Length > before || result.Length > 1 && result[1].Length >= after ? a_Question.Picture : null;
            },
            a_Sample => a_Sample.Question.Picture.StartsWith("column ")
        );

    /// <summary>Otherwise a child only counts what is left, and its stars do not show that it can subtract.</summary>
    [Fact]
    public void OnlyEasyPicturesCrossOutWhatIsTakenAway() =>
        AssertNoFault(
            a_Question => CrossedOut().IsMatch(a_Question.Picture) ? $"{a_Question.Ask} {a_Question.Picture}" : null,
            a_Sample =>
                a_Sample.Subtopic.Topic.Grade > 0
                && a_Sample.Difficulty > Difficulty.Easy
                && NumbersIn(a_Sample.Question.Answers[0]).Length == 1
        );

    /// <summary>
    /// Compares numbers, not wording, and each number once, so an answer that holds 5 twice needs
    /// only one 5 in the explanation.
    /// </summary>
    [Fact]
    public void AnExplanationReachesTheAnswer() =>
        AssertNoFault(
            a_Question =>
                NumbersIn(string.Join(' ', a_Question.Answers)).Except(NumbersIn(a_Question.Because)).Any()
                    ? $"{a_Question.Because} ({string.Join(", ", a_Question.Answers)})"
                    : null,
            a_Sample => !a_Sample.Question.IsChoice
        );

    [Fact]
    public void ASubtopicHasFourPatterns() =>
        Assert.All(
            Curriculum.Subtopics,
            a_Subtopic => Assert.True(a_Subtopic.Questions.Count >= 4, $"{a_Subtopic.Id} needs four patterns.")
        );

    /// <summary>Looks at all trainings of each subtopic, for a child that solves these shares of the questions.</summary>
    [Theory]
    [InlineData(1, 1, 1)]
    [InlineData(1, .8, .5)]
    [InlineData(1, 0, 0)]
    public void TrainingAsksAllThatASubtopicIsAbout(double a_Easy, double a_Medium, double a_Hard)
    {
        // Indexed by the numeric value of Difficulty, so the order here must match the order of
        // that enumeration.
        double[] solved = [a_Easy, a_Medium, a_Hard];

        IEnumerable<string> FaultsIn(Subtopic a_Subtopic)
        {
            // One generator serves all trainings of the subtopic in turn. NextDouble stays below
            // 1, so a share of 1 always solves a question and a share of 0 never does.
            Random random = new(1);
            Question[] Train(int a_Number)
            {
                List<QuizItem> quiz = Quizzes.QuestionsOf(new(QuizKind.Journey, a_Subtopic.Id, a_Number));
                string answers = Training.Answers(a_Difficulty => random.NextDouble() < solved[(int)a_Difficulty]);
                // The numbers of the questions asked count from 1, the list from 0.
                return [.. Training.NumbersOf(answers).Select(a_Position => quiz[a_Position - 1].Question)];
            }

            Question[][] trainings = [.. Enumerable.Range(0, Quizzes.JOURNEY_SERIES).Select(Train)];
            foreach ((int number, Question[] training) in trainings.Index())
            {
                if (training.DistinctBy(a_Question => a_Question.Pattern).Count() < 3)
                    yield return $"{a_Subtopic.Id}: training {number} has only two kinds of questions.";
                // Looks at this training and up to three before it, so a question may come back in
                // the fifth at the earliest.
                IEnumerable<string> latest = trainings[..(number + 1)].TakeLast(4).SelectMany(KeysOf);
                // If nothing is repeated, FirstOrDefault gives an empty pair whose key is null,
                // and the pattern does not match.
                if (latest.CountBy(a_Key => a_Key).FirstOrDefault(a_Count => a_Count.Value > 1).Key is { } repeated)
                    yield return $"{a_Subtopic.Id}: training {number} repeats '{repeated}'.";
            }

            string[] patterns = [.. trainings.SelectMany(a_Training => a_Training).Select(a_Question => a_Question.Pattern)];
            foreach (QuestionTemplate pattern in a_Subtopic.Questions)
            {
                // Measured over all trainings together: with 200 questions asked, a pattern must
                // appear between 6 and 80 times. The lower limit is waived for a pattern without
                // hard questions if the child solves everything.
                double share = (double)patterns.Count(a_Pattern => a_Pattern == pattern.Place) / patterns.Length;
                // Whoever solves everything hardly meets what cannot be hard, such as full hours on a clock.
                bool isTooEasy = a_Hard == 1 && !pattern.IsFor(Difficulty.Hard);
                if (share > .4 || share < .03 && !isTooEasy)
                    yield return $"{pattern.Place}: {share:P1} of the questions about {a_Subtopic.Id} have this pattern.";
            }
        }

        string[] faults = [.. Curriculum.Subtopics.AsParallel().AsOrdered().SelectMany(FaultsIn)];
        Assert.True(faults.Length == 0, string.Join('\n', faults));
    }

    static IEnumerable<string> KeysOf(Question[] a_Questions) => a_Questions.Select(a_Question => a_Question.Key);

    /// <summary>
    /// Each row is a short form: for grade 1, "NBT.ABC" stands for 1.NBT.A, 1.NBT.B and 1.NBT.C.
    /// Only missing clusters fail; further standards on a subtopic do no harm here.
    /// </summary>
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

    /// <summary>
    /// In the expected text a bar marks a place where the line may break and a space one where it
    /// may not. A break before the equals sign is allowed, but not inside 9 − 3 or between 6 and
    /// cm.
    /// </summary>
    [Fact]
    public void ALineOfALessonBreaksNeitherInACalculationNorBeforeAUnit() =>
        Assert.Equal(
            "So|9 − 3|= 6 cm,|or|3 : 2|and|4 tens.|",
            string.Concat(
                LessonText
                    .Plain("So 9 − 3 = 6 cm, or 3 : 2 and 4 tens.")
                    .Select(a_Word => a_Word.Text + (a_Word.StaysWithNext ? " " : "|"))
            )
        );

    /// <summary>
    /// Square brackets mark what the child fills in. The answer passed along is "4" in every row,
    /// also where the step does not contain it, and the last row shows a step that gets no blank.
    /// </summary>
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

    /// <summary>
    /// The expected numbers are positions of sentences, counted from 0. In the second row sentence
    /// 1 already reaches 7, so the closing "So" gets no page; in the fourth, the 90 in sentence 0
    /// does not end the work, because sentence 1 works out 90 again.
    /// </summary>
    [Theory]
    [InlineData("Split 5 into 2 and 3. Make a ten: 8 + 2 = 10. Add the rest: 10 + 3 = 13.", "13", new[] { 1, 2 })]
    [InlineData("Start at 5. Count on 2: 6, 7. So 2 + 5 = 7.", "7", new[] { 1 })]
    [InlineData("Add: 6 + 5 = 11. The other side is 12. They differ.", "false", new[] { 0 })]
    [InlineData("Add the angles: 60 + 30 = 90. Subtract from 180: 180 − 90 = 90.", "90", new[] { 0, 1 })]
    [InlineData("The best has 20. The worst has 10. Subtract: 20 − 10 = 10.", "10", new[] { 2 })]
    [InlineData("One round uses 3. Count in 3s: 3, 6, 9. That is 3 rounds. So 9 ÷ 3 = 3.", "3", new[] { 1, 2 })]
    public void EachResultWorkedOutTogetherGetsAPageUntilTheAnswerIsReached(string a_Steps, string a_Answer, int[] a_Pages) =>
        Assert.Equal(a_Pages, LessonText.StepsToFillIn(Typed(a_Steps, a_Answer)));

    /// <summary>If the numbers decided where it ends, they could hide the step that matters.</summary>
    [Fact]
    public void WorkingTogetherEndsWithTheSameStepWhateverTheNumbers()
    {
        string pobbles = string.Join('|', Question.Pobbles);
        // A closing "So 2 + 5 = 7" only repeats the result before it.
        static int LastStep(Question a_Question)
        {
            // Expects at least one step to fill in; an explanation without any would throw here.
            int last = LessonText.StepsToFillIn(a_Question)[^1];
            string? next = Question.Sentences(a_Question.Because).ElementAtOrDefault(last + 1);
            return next?.StartsWith("So ") == true ? last + 1 : last;
        }
        // Turns each Pobble's name and each list of numbers into one sign, so "Count on 2: 6, 7."
        // and "Count on 3: 6, 7, 8." become the same text and are compared with each other.
        string WithoutNumbers(string a_Steps) => Regex.Replace(a_Steps, $@"{pobbles}|\d[\d,./]*(, \d[\d,./]*)*", "#");

        // Takes the first pattern of each subtopic. Explanations that are alike but for their
        // numbers must end at the same step, and the example shown is the one that ends earliest.
        IEnumerable<string> faults = s_Samples
            .Value.Where(a_Sample => a_Sample.Subtopic.Topic.Grade > 0 && a_Sample.Pattern == a_Sample.Subtopic.Questions[0])
            .GroupBy(
                a_Sample => (a_Sample.Pattern, WithoutNumbers(a_Sample.Question.Because)),
                a_Sample => (Last: LastStep(a_Sample.Question), a_Sample.Question.Because)
            )
            .Where(a_Steps => a_Steps.DistinctBy(a_Ending => a_Ending.Last).Count() > 1)
            .Select(a_Steps => $"{a_Steps.Key.Pattern.Place}: {a_Steps.MinBy(a_Ending => a_Ending.Last)}");
        Assert.Empty(faults);
    }

    static Question Typed(string a_Because, string a_Answer) => new("", Question.BLANK, [a_Answer], [], a_Because, "");

    [Fact]
    public void EveryPatternsPictureCanBeDrawn()
    {
        // Relies on the full, unfiltered blocks of SAMPLES: index 0, 40, 80 and so on is the first
        // question of a pattern at one difficulty. Drawing all samples would mostly repeat work.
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
                // Gathers the questions of all stories with the same theme, so a repetition
                // between two stories is found as well as one inside a quiz.
                IEnumerable<QuizItem> items = theme.SelectMany(a_Story => StoryQuizzes.QuestionsOf(a_Story, grade));
                Assert.Distinct(items.Select(a_Item => a_Item.Question.Key));
            }
        }
    }

    /// <summary>
    /// Matches 7, 1,234, 0.5 and 3/4. A comma belongs to the number only before three digits, so
    /// the list "6, 7" stays two numbers.
    /// </summary>
    const string NUMBER = @"\d+(,\d{3})*([./]\d+)?";
    const string SIDE = $"{NUMBER}( [+−×÷] {NUMBER})*";

    /// <summary>
    /// Takes whole equations only, not the tail of a longer calculation. The atomic groups forbid
    /// giving back part of a side: in "3 = 1.5 × ?" the search could otherwise settle for "3 = 1"
    /// and report a false calculation.
    /// </summary>
    [GeneratedRegex($@"(?<![\w.,/(−]|[+−×÷=] )(?>{SIDE})( = (?>{SIDE}))+(?![\w/]| [+−×÷])")]
    private static partial Regex Equation();

    [GeneratedRegex(@"So (?<left>[\d.]+) − (?<right>[\d.]+) = ")]
    private static partial Regex Difference();

    /// <summary>
    /// The unit is only looked at, not taken, so the value can be read as a number.
    /// </summary>
    [GeneratedRegex(@"[\d.]+(?= cm)")]
    private static partial Regex Centimetres();

    /// <summary>
    /// The second number of "away" must not start with 0: "away 9 4" matches and "away 9 0" does
    /// not.
    /// </summary>
    [GeneratedRegex(@"^away \d+ [1-9]|^frames \d+ −")]
    private static partial Regex CrossedOut();

    // A plural after 1, a leftover placeholder, a made-up name for a part of a fraction, or "How many cm are 2 m?".
    [GeneratedRegex(
        @"(?<![\d.,/:+−×÷] ?)\b1 (?!is|has|plus|times|means|less|makes|stands|fits|lies|leaves|gives|was|rounds|across|comes|needs|goes|divides|ends)[a-z]{2,}s\b|[{}]|\(s\)|(upper|lower) number|How many \w+ are \d[\d.,]* \w+( and [^?]+)?\?"
    )]
    private static partial Regex BadEnglish();
}
