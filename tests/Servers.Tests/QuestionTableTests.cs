/*
 * Checks the question tables and the quizzes made from them, without a server. Some tests go
 * through each subtopic of the curriculum, others fill a small template by Add and let Make draw a
 * question from it. Make takes its chance from a Random that the caller passes, and the fixed seed
 * makes a failure repeatable. Quizzes need only a QuizId, which is why a stored id is enough to
 * find the same questions again.
 */
namespace Pobbles.Servers.Tests;

public class QuestionTableTests
{
    public static TheoryData<string> Subtopics => [.. Curriculum.Subtopics.Select(a_Subtopic => a_Subtopic.Id)];

    [Theory]
    [MemberData(nameof(Subtopics))]
    public void HasEnoughQuestionsForAWeek(string a_Id)
    {
        // Single also fails if two subtopics have the same id.
        Subtopic subtopic = Curriculum.Subtopics.Single(a_Subtopic => a_Subtopic.Id == a_Id);
        foreach (Difficulty difficulty in Enum.GetValues<Difficulty>())
        {
            Random random = new(1);
            // Collects the keys from all templates that suit this difficulty, so a subtopic may
            // reach the minimum with several small templates or a single large one.
            HashSet<string> keys = [];
            foreach (QuestionTemplate template in subtopic.Questions.Where(a_Question => a_Question.IsFor(difficulty)))
            {
                for (int index = 0; index < 100; index++)
                {
                    Question question = template.Make(difficulty, random);
                    keys.Add(question.Key);
                    // Compares by value, so the choices 1/2 and 2/4 count as two right answers.
                    // None at all is allowed here, because questions without choices pass through
                    // the same check.
                    Assert.True(
                        question.Choices.Count(a_Choice => Worth(a_Choice.Text).Equals(Worth(question.Answers[0]))) <= 1,
                        $"Two right answers: {question}"
                    );
                    // A brace that is left over means that a placeholder was not filled in.
                    Assert.DoesNotContain('{', question.Key + question.Because);
                    // Splitting at the blanks gives one part more than there are blanks: two
                    // blanks give three parts. A written question needs one blank for each answer,
                    // and a choice question none.
                    Assert.Equal(question.IsChoice ? 0 : question.Answers.Length, question.Write.Split("___").Length - 1);
                }
            }
            Assert.True(keys.Count >= 15, $"{subtopic.Name}, {difficulty}: {keys.Count} different questions");
        }
    }

    /// <summary>
    /// In the first case n = 2 makes the answer 4, and 4 - 1 is not 2. In the second the check
    /// never mentions the answer, so it holds for wrong ones too. In the third, n = 4 gives the
    /// answer 5, but 6 is also greater than 4.
    /// </summary>
    [Theory]
    [InlineData("{n + 2}", "answer - 1 = n", "has a wrong answer")]
    [InlineData("{n + 1}", "n + 1 - 1 = n", "has a check that takes")]
    [InlineData("{n + 1}", "answer > n", "has a check that takes")]
    [InlineData("{n}/{n + 1}", "answer = n", "has a check that takes")]
    [InlineData("{n + 1} cm", "n + 1 - 1 = n", "finds no numbers", "{n} cm")]
    public void ACheckHoldsForTheRightAnswerAlone(string a_Answer, string a_Check, string a_Error, string? a_Wrong = null)
    {
        QuestionTemplate template = new("here");
        template.Add("easy", "n 2..9");
        template.Add("answer", a_Answer);
        template.Add("check", a_Check);
        if (a_Wrong != null)
            template.Add("wrong", a_Wrong);
        // The Add calls stand outside Throws, so the error has to come from Make, which needs
        // drawn numbers to test the check.
        Assert.Contains(a_Error, Assert.Throws<FormatException>(() => template.Make(Difficulty.Easy, new(1))).Message);
    }

    /// <summary>A review makes the quiz again. If a release drew other numbers or choices, older quizzes could not be reviewed.</summary>
    [Fact]
    public void EveryReleaseDrawsTheSameQuestions()
    {
        QuestionTemplate template = new("here");
        template.Add("ask", "{who} has {n} {thing}s");
        template.Add("medium", "n 2..99");
        template.Add("pick", "thing star, shell");
        template.Add("answer", "{n}");
        template.Add("check", "answer = n");
        template.Add("wrong", "{n + 1}");
        template.Add("wrong", "{n + 2}");
        template.Add("wrong", "{n + 3}");
        // All three questions draw from this one Random, so a single draw more or less in the
        // first changes the following ones as well.
        Random random = new(1);
        IEnumerable<string> questions = Enumerable
            .Range(1, 3)
            .Select(_ => template.Make(Difficulty.Medium, random))
            .Select(a_Question => $"{a_Question.Ask}: {string.Join(' ', a_Question.Choices.Select(a_Choice => a_Choice.Text))}");
        // The first question draws n = 4, so its choices are the answer 4 and the wrong 5, 6 and
        // 7, shuffled. The name comes from Make, as the template defines no "who".
        Assert.Equal(
            ["Braver has 4 stars: 7 4 5 6", "Breezy has 32 shells: 33 34 32 35", "Glamy has 44 shells: 44 46 45 47"],
            questions
        );
    }

    [Fact]
    public void NoQuizComesTwiceInAWeek()
    {
        const int A_WEEK = 14;
        foreach (Subtopic subtopic in Curriculum.Subtopics)
        {
            string[][] quizzes = Enumerable
                .Range(1, A_WEEK)
                .Select(a_Number =>
                    Quizzes
                        .QuestionsOf(new(QuizKind.Journey, subtopic.Id, a_Number))
                        .Select(a_Question => a_Question.Question.Key)
                        .ToArray()
                )
                .ToArray();
            // Within one quiz no question may repeat.
            Assert.All(quizzes, a_Keys => Assert.Equal(a_Keys.Length, a_Keys.Distinct().Count()));
            // The keys are sorted first, so the same questions in another order count as the same
            // quiz. Two quizzes may still share some of their questions.
            Assert.Equal(A_WEEK, quizzes.Select(a_Keys => string.Join('\n', a_Keys.Order())).Distinct().Count());
        }
    }

    /// <summary>
    /// The wording of the question matters: 4/6 is accepted for 1/2 + 1/6, but not where the
    /// simplest form of 4/6 is asked for. An equal fraction such as 60/72 for 5/6 is right, while
    /// 60/71 is not.
    /// </summary>
    [Theory]
    [InlineData("What is 1.15 × 4?", "4.6", "4.60", "4.06")]
    [InlineData("What is 1.25 × 4?", "5", "5.00", "50")]
    [InlineData("What is 0.2 × 3?", "0.6", ".6", "6")]
    [InlineData("What is 1/2 + 1/6?", "2/3", "4/6", "4/3")]
    [InlineData("What is 3/8 + 11/24?", "5/6", "60/72", "60/71")]
    [InlineData("What is 1/4 + 1/4?", "2/4", "1/2", "2/8")]
    [InlineData("Write 4/6 in its simplest form.", "2/3", "2/3", "4/6")]
    [InlineData("What is 250 × 60?", "15,000", "15000", "15000.0")]
    public void AnAnswerIsRightHoweverItIsWritten(string a_Ask, string a_Answer, string a_Same, string a_Other)
    {
        IEnumerable<string> ways = new Question(a_Ask, "___", [a_Answer], [], "", "").WaysToWrite(a_Answer);
        Assert.Contains(a_Same, ways);
        Assert.DoesNotContain(a_Other, ways);
    }

    [Fact]
    public void StoredAnswersStillFindTheirSubtopics()
    {
        // The number of subtopics in topics 1 to 8 of each grade, as first released. Their ids are in children's records.
        string[] released = ["22222222", "22222222", "22222222", "22222222", "22222222", "22112213"];
        // Each digit is the number of subtopics in one topic. The last digit of the sixth text is
        // 3, so the ids 6.8.1 to 6.8.3 must exist.
        IEnumerable<string> ids =
            from grade in Enumerable.Range(1, released.Length)
            from topic in Enumerable.Range(1, 8)
            from subtopic in Enumerable.Range(1, released[grade - 1][topic - 1] - '0')
            select $"{grade}.{topic}.{subtopic}";
        Assert.All(ids, a_Id => Assert.Equal(a_Id, Quizzes.SubtopicOf($"J-{a_Id}-7-01-{a_Id}")?.Id));
    }

    [Fact]
    public void AReviewLeavesOutQuestionsThatHaveChanged()
    {
        QuizId quiz = new(QuizKind.Journey, "3.4.1", 16);
        const string CHANGED = "J-3.4.1-16-02-000000-3.4.1";
        // Taken from the quiz as it is made now, so this id is sure to match.
        string kept = Quizzes.QuestionsOf(quiz)[1].Id;
        // One id that still matches is enough for a package. With none left the result is null,
        // and HasAny must agree in both cases.
        Assert.NotNull(Quizzes.Package(quiz, [kept, CHANGED]));
        Assert.Null(Quizzes.Package(quiz, [CHANGED]));
        Assert.Equal((true, false), (Quizzes.HasAny(quiz, [kept, CHANGED]), Quizzes.HasAny(quiz, [CHANGED])));
    }

    /// <summary>1/2 and 2/4 are the same answer, however they are written.</summary>
    static object Worth(string a_Answer) =>
        a_Answer.Split('/') is [var above, var below]
        && decimal.TryParse(above, out decimal part)
        && decimal.TryParse(below, out decimal whole)
            ? Math.Round(part / whole, 9)
        : decimal.TryParse(a_Answer, out decimal number) ? Math.Round(number, 9)
        : a_Answer;
}
