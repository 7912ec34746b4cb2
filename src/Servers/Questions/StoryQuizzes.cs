namespace Pobbles.Servers;

/// <summary>The quizzes that belong to the story. They come with the game, so that it can be told without a server.</summary>
static class StoryQuizzes
{
    /// <summary>File, number of questions, and the topics of the grade that they come from. One wrong answer fails most of them: all are easy.</summary>
    static readonly (string File, int Questions, int[] Topics)[] s_Quizzes =
    [
        ("Tutorial/Primary{0}Tutorial1", 3, [1]),
        ("Tutorial/Primary{0}Tutorial2", 4, [2]),
        ("ProfZuv/Primary{0}ProfZuv", 5, [2, 3]),
        ("Sphynx/Primary{0}Sphynx", 5, [4, 5]),
        ("GeneralGuanYu/Primary{0}GuanYu", 6, [3, 6]),
        ("GreatArtists/Primary{0}GreatArtists", 6, [5, 7, 8]),
    ];

    public static void Write(string a_Folder)
    {
        foreach ((string file, int questions, int[] topics) in s_Quizzes)
        {
            for (int grade = 1; grade <= Curriculum.GRADES; grade++)
            {
                byte[] package = Package(string.Format(file, grade), grade, questions, topics);
                Save(Path.Combine(a_Folder, string.Format(file, grade) + ".zip"), package);
                // A child who has not chosen a grade yet learns with the youngest.
                if (grade == 1)
                    Save(Path.Combine(a_Folder, string.Format(file, "") + ".zip"), package);
            }
        }
    }

    static byte[] Package(string a_File, int a_Grade, int a_Questions, int[] a_Topics)
    {
        string name = Path.GetFileName(a_File);
        Topic[] topics = [.. Curriculum.Topics.Where(a_Topic => a_Topic.Grade == a_Grade)];
        Subtopic[] subtopics = [.. a_Topics.SelectMany(a_Topic => topics[a_Topic - 1].Subtopics)];
        return QuestionPackage.Write(
            Quizzes.Choose(
                name,
                subtopics,
                [.. Enumerable.Repeat(Difficulty.Easy, a_Questions)],
                new QuizId(QuizKind.Journey, name, 1).Chance
            )
        );
    }

    /// <summary>Beside and over it: a game that starts meanwhile finds the old file or the new one.</summary>
    static void Save(string a_File, byte[] a_Content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(a_File)!);
        string beside = $"{a_File}.{Environment.ProcessId}";
        File.WriteAllBytes(beside, a_Content);
        File.Move(beside, a_File, overwrite: true);
    }
}
