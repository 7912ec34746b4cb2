namespace Pobbles.Servers.Tests;

/// <summary>Asks questions as the game's training does: first a medium one, then a harder or easier one after each answer.</summary>
static class Training
{
    const int LENGTH = 6;
    const int QUESTIONS_OF_DIFFICULTY = 5;

    /// <summary>The answers of a child to one training: 1 is right, 0 is wrong.</summary>
    public static string Answers(Func<Difficulty, bool> a_Solves)
    {
        string answers = "";
        while (answers.Length < LENGTH)
            answers += a_Solves(DifficultyOf(NumbersOf(answers + "0").Last())) ? '1' : '0';
        return answers;
    }

    /// <summary>The numbers of the questions to which these answers were given.</summary>
    public static IEnumerable<int> NumbersOf(string a_Answers)
    {
        int[] asked = new int[3];
        Difficulty difficulty = Difficulty.Medium;
        foreach (char answer in a_Answers)
        {
            Difficulty available = difficulty;
            while (asked[(int)available] == QUESTIONS_OF_DIFFICULTY)
                available = available == Difficulty.Easy ? Difficulty.Hard : available - 1;
            asked[(int)available]++;
            yield return (int)available * QUESTIONS_OF_DIFFICULTY + asked[(int)available];
            if (answer == '1' && difficulty < Difficulty.Hard)
                difficulty++;
            else if (answer == '0' && difficulty > Difficulty.Easy)
                difficulty--;
        }
    }

    static Difficulty DifficultyOf(int a_Number) => (Difficulty)((a_Number - 1) / QUESTIONS_OF_DIFFICULTY);
}
