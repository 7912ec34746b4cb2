namespace Pobbles.Servers;

/// <summary>Puts quizzes together from the question tables.</summary>
static class Quizzes
{
    const int MOST_TRIES = 40;

    /// <summary>Training asks a third of these, and follows how well the child does.</summary>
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

    public static int LengthOf(QuizKind a_Kind) => (a_Kind == QuizKind.Journey ? s_Journey : s_Assessment).Length;

    /// <summary>None when the id names nothing that is taught.</summary>
    /// <param name="a_Only">The ids of the questions that it is to hold; without any it holds all.</param>
    public static byte[]? Package(QuizId a_Id, IReadOnlyCollection<string?> a_Only) =>
        QuestionsOf(a_Id).FindAll(a_Question => a_Only.Count == 0 || a_Only.Contains(a_Question.Id)) is { Count: > 0 } questions
            ? QuestionPackage.Write(questions)
            : null;

    public static List<(string Id, Difficulty Difficulty, Question Question)> QuestionsOf(QuizId a_Id)
    {
        Subtopic[] subtopics = [.. SubtopicsOf(a_Id)];
        Difficulty[] difficulties = a_Id.Kind switch
        {
            QuizKind.Journey => s_Journey,
            QuizKind.Tournament => s_Tournament,
            _ => s_Assessment,
        };
        return subtopics.Length == 0 ? [] : Choose(a_Id.ToString(), subtopics, difficulties, a_Id.Chance);
    }

    static IEnumerable<Subtopic> SubtopicsOf(QuizId a_Id) =>
        a_Id.Kind switch
        {
            QuizKind.Journey => Curriculum.Find(a_Id.Code) is { } subtopic ? [subtopic] : [],
            QuizKind.Assessment => Curriculum.Subtopics.Where(a_Subtopic => a_Subtopic.Topic.Id == a_Id.Code),
            QuizKind.Exercise => Exercise.All.FirstOrDefault(a_Exercise => a_Exercise.Code == a_Id.Code)?.Subtopics ?? [],
            _ => Curriculum.OfGrade(a_Id.Code),
        };

    /// <summary>The subtopic that a question practises; its id ends with it.</summary>
    public static Subtopic? SubtopicOf(string a_QuestionId) =>
        Curriculum.Find(a_QuestionId[(a_QuestionId.LastIndexOf('-') + 1)..]);

    /// <summary>Goes round the subtopics and their questions, so that neighbours differ, and asks nothing twice.</summary>
    public static List<(string Id, Difficulty Difficulty, Question Question)> Choose(
        string a_Name,
        Subtopic[] a_Subtopics,
        Difficulty[] a_Difficulties,
        Random a_Chance
    )
    {
        List<(string, Difficulty, Question)> questions = [];
        HashSet<string> faces = [];
        Subtopic[] order = a_Subtopics.ToArray();
        a_Chance.Shuffle(order);
        foreach ((int index, Difficulty difficulty) in a_Difficulties.Index())
        {
            Subtopic subtopic = order[index % order.Length];
            QuestionTemplate[] templates = [.. subtopic.Questions.Where(a_Template => a_Template.IsFor(difficulty))];
            Question question = templates[index / order.Length % templates.Length].Make(difficulty, a_Chance);
            for (int tries = 0; !faces.Add(question.Face) && tries < MOST_TRIES; tries++)
                question = templates[a_Chance.Next(templates.Length)].Make(difficulty, a_Chance);
            questions.Add(($"{a_Name}-{index + 1:00}-{subtopic.Id}", difficulty, question));
        }
        return questions;
    }
}
