/*
 * Plays quiz packages through ScolaQuiz and checks how it judges the answers. The packages come
 * from the learning server over HTTP, from the shipped QuizFiles folder or straight from
 * QuestionPackage. Play does most of the work: it takes the expected answers from the package's
 * own XML and compares the verdicts of the game with them. The other tests look at how a guide
 * draws from its pool and at signs that XML also uses as markup.
 */
using System.Xml.Linq;

namespace Pobbles.Game.Tests;

/// <summary>Reads the packages that the learning server and the build generate with the game's own reader.</summary>
public class CurriculumTests(LearningServer a_Server) : LearningTest(a_Server)
{
    /// <summary>
    /// Gives 48 codes, from "1.1" to "6.8", and each becomes a test case of its own.
    /// </summary>
    public static TheoryData<string> Topics
    {
        get
        {
            TheoryData<string> codes = [];
            for (int grade = 1; grade <= 6; grade++)
            {
                for (int topic = 1; topic <= 8; topic++)
                    codes.Add($"{grade}.{topic}");
            }
            return codes;
        }
    }

    [Theory]
    [MemberData(nameof(Topics))]
    public async Task EveryQuestionOfATopicCanBeAnswered(string a_Topic)
    {
        using HttpClient http = new();
        // Topic 3.2 asks for J-3.2.1-1 and A-3.2-1. A status that is not a success makes
        // GetByteArrayAsync throw, so a missing package fails the test.
        foreach (string quiz in (string[])[$"J-{a_Topic}.1-1", $"A-{a_Topic}-1"])
            Play(await http.GetByteArrayAsync($"{Server.Address}/quizzes/{quiz}.zip"), quiz);
    }

    /// <summary>The artists' pool has five kinds of questions, each with its own wording.</summary>
    [Fact]
    public void AGuideAsksAFewQuestionsOfItsPoolAndRepeatsNoKind()
    {
        byte[] package = File.ReadAllBytes($"{Folders.Shipped}/QuizFiles/GreatArtists/Primary3GreatArtists.zip");
        // A single draw could avoid a repeated kind by luck, so the quiz is made afresh twenty
        // times.
        for (int attempt = 0; attempt < 20; attempt++)
        {
            ScolaQuiz quiz = ScolaQuiz.CreateFromZip(package, "{1}")!;
            quiz.Initialize(ScolaContentAccessType.ProfessorZuv, 0);
            HashSet<string> kinds = [];
            int asked = 0;
            // The loop also ends at a question that is not multiple choice, which would then show
            // as a count below five.
            for (; quiz.currentQuestion is ScolaQuestionMC question; asked++)
            {
                kinds.Add(TextOf(question.questionMaterials));
                // Whether the first choice is right does not matter here; it only lets the quiz
                // move on.
                question.SetAnswer(question.mcAnswerData[0].id);
                quiz.ConfirmAnswer(question, 1);
                quiz.NextQuestion();
            }
            // Five questions with five different wordings mean that no kind came twice.
            Assert.Equal((5, 5), (asked, kinds.Count));
        }
    }

    [Fact]
    public void ComparisonSignsSurviveTheMarkup()
    {
        Servers.Question question = new(
            "Is 3 < 5 and 6 > 2?",
            "",
            ["<"],
            [new("<", "So 3 < 5."), new(">", "No.")],
            "So 3 < 5.",
            ""
        );
        ScolaQuiz quiz = ScolaQuiz.CreateFromZip(
            Servers.QuestionPackage.Write([new("a", Servers.Difficulty.Easy, question)]),
            "{1}"
        )!;
        quiz.Initialize(ScolaContentAccessType.Tutorial, 0);
        ScolaQuestionMC read = (ScolaQuestionMC)quiz.currentQuestion!;
        Assert.Equal(question.Ask, TextOf(read.questionMaterials));
        // The choices must also come back in the order in which they were written.
        Assert.Equal(["<", ">"], read.mcAnswerData.Select(a_Choice => TextOf(a_Choice.answerMaterials)));
    }

    [Fact]
    public void TheStoryHasAQuizForEveryGrade()
    {
        string[] quizzes =
        [
            "Tutorial/Primary{0}Tutorial1",
            "Tutorial/Primary{0}Tutorial2",
            "ProfZuv/Primary{0}ProfZuv",
            "Sphynx/Primary{0}Sphynx",
            "GeneralGuanYu/Primary{0}GuanYu",
            "GreatArtists/Primary{0}GreatArtists",
        ];
        // Each pattern gives seven names, one for each grade from 1 to 6 and one without a grade,
        // such as "Tutorial/PrimaryTutorial1". That makes 42 packages.
        foreach (
            string? file in quizzes.SelectMany(a_Quiz =>
                "123456".Select(a_Grade => string.Format(a_Quiz, a_Grade)).Append(string.Format(a_Quiz, ""))
            )
        )
        {
            Play(File.ReadAllBytes($"{Folders.Shipped}/QuizFiles/{file}.zip"), file);
        }
    }

    /// <summary>Each question counts the expected answer as right, and no other choice.</summary>
    static void Play(byte[] a_Package, string a_Name)
    {
        // Maps each question to its response fields, and each field to its answer. If a field has
        // several varequal entries the first one counts, since ToDictionary would throw on the
        // repeated key.
        Dictionary<string, Dictionary<string, string>> expected = XDocument
            .Parse(System.Text.Encoding.UTF8.GetString(ZipPackage.UnZipToMemory(a_Package)["item.qti"]))
            .Descendants("item")
            .ToDictionary(
                a_Item => a_Item.Attribute("ident")!.Value,
                a_Item =>
                    a_Item
                        .Descendants("varequal")
                        .DistinctBy(a_Pair => a_Pair.Attribute("respident")!.Value)
                        .ToDictionary(a_Pair => a_Pair.Attribute("respident")!.Value, a_Pair => a_Pair.Value)
            );
        // A fresh quiz is played through twice, once with right answers throughout and once with
        // wrong ones.
        foreach (bool isRight in (bool[])[true, false])
        {
            ScolaQuiz quiz = ScolaQuiz.CreateFromZip(a_Package, "{1}")!;
            quiz.Initialize(ScolaContentAccessType.Tutorial, 0);
            // With this access type the quiz has to ask every item of the package, not a
            // selection.
            Assert.Equal(expected.Count, quiz.numQuestionsToAnswer);
            while (quiz.currentQuestion is { } question)
            {
                Dictionary<string, string> answers = expected[question.identifier];
                foreach (ScolaQuestionImageMaterial picture in Materials(question).OfType<ScolaQuestionImageMaterial>())
                    Assert.NotNull(quiz.GetImage(picture.uri));
                // The second comparison turns the test round: when isRight is false, the first
                // choice that is not the expected one is taken. A question without a wrong choice
                // would make First throw.
                if (question is ScolaQuestionMC choice)
                    choice.SetAnswer(choice.mcAnswerData.First(a_Answer => a_Answer.id == answers[choice.typeId] == isRight).id);
                // A 9 in front makes an answer wrong but keeps it a number, so "12" becomes "912"
                // and "3_4" becomes "93_4". Other kinds of question get an empty list and skip the
                // loop.
                foreach ((string blank, string answer) in question is ScolaQuestionFIB ? answers : [])
                    ((ScolaQuestionFIB)question).SetAnswer(blank, isRight ? answer : "9" + answer);
                Assert.True(question.CanConfirmAnswer());
                quiz.ConfirmAnswer(question, 1);
                Assert.True(question.areAnswersCorrect == isRight, $"{a_Name}, {question.identifier}");
                // A solution must exist after a right answer too.
                Assert.NotNull(question.GetSolutionMaterials());
                quiz.NextQuestion();
            }
        }
    }

    static string TextOf(ScolaQuestionMaterial[]? a_Materials) =>
        string.Join(' ', a_Materials!.OfType<ScolaQuestionTextMaterial>().Select(a_Word => a_Word.text));

    /// <summary>
    /// A question of any other kind yields an empty list, so it has no pictures to check.
    /// </summary>
    static ScolaQuestionMaterial[] Materials(ScolaQuestion a_Question) =>
        (a_Question as ScolaQuestionMC)?.questionMaterials ?? (a_Question as ScolaQuestionFIB)?.questionMaterials ?? [];
}
