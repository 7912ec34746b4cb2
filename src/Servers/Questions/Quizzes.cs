using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace Pobbles.Servers;

sealed record QuizItem(string Id, Difficulty Difficulty, Question Question);

/// <summary>Builds quizzes from the question tables.</summary>
static class Quizzes
{
    /// <summary>How many consecutive journey quizzes of a subtopic are dealt from one deck before the series starts again.</summary>
    public const int JOURNEY_SERIES = 32;

    static readonly ConcurrentDictionary<string, JourneySeries> s_Series = [];

    // The number in a question's id is its position in one of these lists, from which stored answers get their difficulty. So
    // don't change the lists.

    /// <summary>Training asks six of these, choosing the difficulty by the child's last answer.</summary>
    static readonly Difficulty[] s_Journey =
    [
        .. Enumerable.Repeat(Difficulty.Easy, 5),
        .. Enumerable.Repeat(Difficulty.Medium, 5),
        .. Enumerable.Repeat(Difficulty.Hard, 5),
    ];

    static readonly Difficulty[] s_Assessment =
    [
        .. Enumerable.Repeat(Difficulty.Easy, 3),
        .. Enumerable.Repeat(Difficulty.Medium, 4),
        .. Enumerable.Repeat(Difficulty.Hard, 3),
    ];

    static readonly Difficulty[] s_Tournament =
    [
        .. Enumerable.Repeat(Difficulty.Medium, 4),
        .. Enumerable.Repeat(Difficulty.Hard, 6),
    ];

    static Difficulty[] DifficultiesOf(QuizKind a_Kind) =>
        a_Kind switch
        {
            QuizKind.Journey => s_Journey,
            QuizKind.Tournament => s_Tournament,
            _ => s_Assessment,
        };

    public static int LengthOf(QuizKind a_Kind) => DifficultiesOf(a_Kind).Length;

    /// <summary>Returns null if a quiz of this kind has no question with this number.</summary>
    public static Difficulty? DifficultyOf(QuizKind a_Kind, string a_QuestionId)
    {
        // The id begins with the three parts of the quiz's id, then the number: "J-3.1.1-11-06".
        string? number = a_QuestionId.Split('-').ElementAtOrDefault(3);
        Difficulty[] difficulties = DifficultiesOf(a_Kind);
        return int.TryParse(number, out int position) && position > 0 && position <= difficulties.Length
            ? difficulties[position - 1]
            : null;
    }

    /// <summary>Returns null if the id is unknown or none of the requested questions exists.</summary>
    /// <param name="a_Only">The ids of the questions to include; empty for all.</param>
    public static byte[]? Package(QuizId a_Id, IReadOnlyCollection<string?> a_Only)
    {
        List<QuizItem> items = QuestionsOf(a_Id).FindAll(a_Item => a_Only.Count == 0 || a_Only.Contains(a_Item.Id));
        return items.Count == 0 ? null : QuestionPackage.Write(items);
    }

    /// <summary>False if the tables have changed or moved all of these questions since they were asked.</summary>
    public static bool HasAny(QuizId a_Id, IEnumerable<string> a_Questions) =>
        QuestionsOf(a_Id).Select(a_Item => a_Item.Id).Intersect(a_Questions).Any();

    public static List<QuizItem> QuestionsOf(QuizId a_Id)
    {
        Subtopic[] subtopics = [.. SubtopicsOf(a_Id)];
        if (subtopics.Length == 0)
            return [];
        return a_Id.Kind == QuizKind.Journey
            ? JourneyQuiz(a_Id, subtopics[0])
            : MixedQuiz(a_Id, subtopics, DifficultiesOf(a_Id.Kind));
    }

    static IEnumerable<Subtopic> SubtopicsOf(QuizId a_Id) =>
        a_Id.Kind switch
        {
            QuizKind.Journey => Curriculum.Find(a_Id.Code) is { } subtopic ? [subtopic] : [],
            QuizKind.Assessment => Curriculum.Subtopics.Where(a_Subtopic => a_Subtopic.Topic.Id == a_Id.Code),
            QuizKind.Exercise => Exercise.All.FirstOrDefault(a_Exercise => a_Exercise.Code == a_Id.Code)?.Subtopics ?? [],
            _ => Curriculum.OfGrade(a_Id.Code),
        };

    /// <summary>The subtopic that a question practises: the last part of the question's id.</summary>
    public static Subtopic? SubtopicOf(string a_QuestionId) =>
        Curriculum.Find(a_QuestionId[(a_QuestionId.LastIndexOf('-') + 1)..]);

    static List<QuizItem> JourneyQuiz(QuizId a_Id, Subtopic a_Subtopic)
    {
        JourneySeries series = s_Series.GetOrAdd(a_Subtopic.Id, _ => new(a_Subtopic, s_Journey));
        Question[] questions = series.Quiz(a_Id.Number % JOURNEY_SERIES);
        return [.. questions.Select((a_Question, a_Index) => Item(a_Id, a_Index, a_Subtopic, s_Journey[a_Index], a_Question))];
    }

    /// <summary>Takes the subtopics in turn, in a random order.</summary>
    static List<QuizItem> MixedQuiz(QuizId a_Id, Subtopic[] a_Subtopics, Difficulty[] a_Difficulties)
    {
        Random random = a_Id.NewRandom();
        random.Shuffle(a_Subtopics);
        Deck[] decks = [.. a_Subtopics.Select(a_Subtopic => new Deck(a_Subtopic, random))];
        List<QuizItem> items = [];
        foreach ((int index, Difficulty difficulty) in a_Difficulties.Index())
        {
            int turn = index % decks.Length;
            items.Add(Item(a_Id, index, a_Subtopics[turn], difficulty, decks[turn].Deal(difficulty)));
        }
        return items;
    }

    /// <summary>
    /// The id contains a hash of the question. After a change of the tables, a review of an old attempt therefore leaves
    /// out the changed questions instead of showing the child's answers under questions that were never asked.
    /// </summary>
    static QuizItem Item(QuizId a_Quiz, int a_Index, Subtopic a_Subtopic, Difficulty a_Difficulty, Question a_Question)
    {
        string content = a_Question.Key + string.Join('|', a_Question.Choices.Select(a_Choice => a_Choice.Text));
        string hash = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(content)), 0, 3);
        return new($"{a_Quiz}-{a_Index + 1:00}-{hash}-{a_Subtopic.Id}", a_Difficulty, a_Question);
    }
}
