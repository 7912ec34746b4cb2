namespace Pobbles.Servers;

/// <summary>The quizzes of the story, from Stories.txt. They ship with the game, so that the story needs no server.</summary>
static class StoryQuizzes
{
    /// <param name="File">The path without extension; {0} is the grade.</param>
    /// <param name="Theme">The topic of Stories.txt.</param>
    /// <param name="Pool">How many questions the package holds.</param>
    /// <param name="Asked">How many of them one attempt asks. One wrong answer fails a guide's quiz, so it is short.</param>
    public sealed record Story(string File, string Theme, int Pool, int Asked);

    public static readonly Story[] All =
    [
        new("Tutorial/Primary{0}Tutorial1", "Tutorial", 3, 3),
        new("Tutorial/Primary{0}Tutorial2", "Tutorial", 4, 4),
        new("ProfZuv/Primary{0}ProfZuv", "Professor", 20, 4),
        new("Sphynx/Primary{0}Sphynx", "Sphinx", 20, 5),
        new("GeneralGuanYu/Primary{0}GuanYu", "General", 20, 5),
        new("GreatArtists/Primary{0}GreatArtists", "Artists", 20, 5),
    ];

    // A theme has one subtopic for grades 1 to 3 and one for 4 to 6; the three difficulties stand for these grades.
    const int GRADES_PER_SUBTOPIC = 3;

    static readonly Lazy<List<Topic>> s_Themes = new(() => QuestionTable.Read("Stories.txt", a_Grade: 0));

    public static IEnumerable<Subtopic> Subtopics => s_Themes.Value.SelectMany(a_Theme => a_Theme.Subtopics);

    public static void Write(string a_Folder)
    {
        foreach (Story story in All)
        {
            for (int grade = 1; grade <= Curriculum.GRADES; grade++)
            {
                byte[] package = QuestionPackage.Write(QuestionsOf(story, grade), story.Asked);
                Save(Path.Combine(a_Folder, string.Format(story.File, grade) + ".zip"), package);
                // A child who has not chosen a grade yet gets the first grade's quiz.
                if (grade == 1)
                    Save(Path.Combine(a_Folder, string.Format(story.File, "") + ".zip"), package);
            }
        }
    }

    /// <summary>Two quizzes of one theme share a deck, so that the second does not ask what the child has just answered.</summary>
    public static QuizItem[] QuestionsOf(Story a_Story, int a_Grade)
    {
        string name = NameOf(a_Story, a_Grade);
        Story[] earlier = [.. All.TakeWhile(a_Other => a_Other != a_Story).Where(a_Other => a_Other.Theme == a_Story.Theme)];
        string deckName = NameOf(earlier.FirstOrDefault(a_Story), a_Grade);
        Topic theme = s_Themes.Value.Single(a_Theme => a_Theme.Id == a_Story.Theme);
        Subtopic subtopic = theme.Subtopics[(a_Grade - 1) / GRADES_PER_SUBTOPIC];
        Difficulty level = (Difficulty)((a_Grade - 1) % GRADES_PER_SUBTOPIC);
        Deck deck = new(subtopic, new QuizId(QuizKind.Journey, deckName, 1).NewRandom());
        for (int count = earlier.Sum(a_Other => a_Other.Pool); count > 0; count--)
            deck.Deal(level);
        return
        [
            .. Enumerable
                .Range(1, a_Story.Pool)
                .Select(a_Number => new QuizItem($"{name}-{a_Number:00}", Difficulty.Easy, deck.Deal(level))),
        ];
    }

    static string NameOf(Story a_Story, int a_Grade) => Path.GetFileName(string.Format(a_Story.File, a_Grade));

    /// <summary>Writes a temporary file and renames it, so that a game that starts meanwhile never reads half a file.</summary>
    static void Save(string a_File, byte[] a_Content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(a_File)!);
        string temporary = $"{a_File}.{Environment.ProcessId}";
        File.WriteAllBytes(temporary, a_Content);
        File.Move(temporary, a_File, overwrite: true);
    }
}
