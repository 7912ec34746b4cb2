namespace Pobbles.Game;

/// <summary>How a quiz went.</summary>
public sealed class QuizResults(
    int a_TotalQuestions = 0,
    int a_QuestionsCorrect = 0,
    int a_QuestionsIncorrect = 0,
    bool a_DidBeatTimer = false
)
{
    public int totalQuestions { get; } = a_TotalQuestions;
    public int questionsCorrect { get; private set; } = a_QuestionsCorrect;
    public int questionsIncorrect { get; private set; } = a_QuestionsIncorrect;
    public bool didBeatTimer { get; private set; } = a_DidBeatTimer;

    public void Reset() => (questionsCorrect, questionsIncorrect, didBeatTimer) = (0, 0, false);
}

/// <summary>What a quiz, lesson or video gives the child.</summary>
public sealed class QuizRewards(int a_Gold = 0, int a_Wisdom = 0, int a_Xp = 0, int a_KQCredit = 0)
{
    public int wisdom { get; private set; } = a_Wisdom;
    public int xp { get; private set; } = a_Xp;
    public int gold { get; private set; } = a_Gold;
    public int kqCredit { get; private set; } = a_KQCredit;

    public bool IsEmpty => (wisdom, xp, gold, kqCredit) == (0, 0, 0, 0);

    public void Reset() => (wisdom, xp, gold, kqCredit) = (0, 0, 0, 0);

    public void AddGold(int a_Amount) => gold += a_Amount;

    public void AddXP(int a_Amount) => xp += a_Amount;

    public void AddWisdom(int a_Amount) => wisdom += a_Amount;

    public void AddKQCredits(int a_Amount) => kqCredit += a_Amount;
}
