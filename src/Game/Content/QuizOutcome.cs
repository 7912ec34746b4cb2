/*
 * Keeps two sets of running totals, one for a quiz's answers and one for rewards; each starts from
 * its constructor's values and can be set back to zero by its Reset.
 */
namespace Pobbles.Game;

public sealed class QuizResults(
    int a_TotalQuestions = 0,
    int a_QuestionsCorrect = 0,
    int a_QuestionsIncorrect = 0,
    bool a_DidBeatTimer = false
)
{
    /// <summary>
    /// Has no setter, so it outlasts Reset. It is the divisor of PercentCorrect: 2 correct of 3
    /// gives 200 / 3, which is 66.
    /// </summary>
    public int totalQuestions { get; } = a_TotalQuestions;
    public int questionsCorrect { get; private set; } = a_QuestionsCorrect;
    public int questionsIncorrect { get; private set; } = a_QuestionsIncorrect;
    public bool didBeatTimer { get; private set; } = a_DidBeatTimer;

    /// <summary>Rounded down; 0 if there were no questions.</summary>
    public int PercentCorrect => totalQuestions > 0 ? questionsCorrect * 100 / totalQuestions : 0;

    /// <summary>
    /// Clears the score but not the number of questions, so PercentCorrect reads 0 afterwards.
    /// </summary>
    public void Reset()
    {
        questionsCorrect = 0;
        questionsIncorrect = 0;
        didBeatTimer = false;
    }
}

/// <summary>The rewards for finishing a quiz, lesson or video.</summary>
public sealed class QuizRewards(int a_Gold = 0, int a_Wisdom = 0, int a_Xp = 0, int a_KQCredit = 0)
{
    public int wisdom { get; private set; } = a_Wisdom;
    public int xp { get; private set; } = a_Xp;
    public int gold { get; private set; } = a_Gold;
    public int kqCredit { get; private set; } = a_KQCredit;

    /// <summary>
    /// Tests for exactly zero, so a negative amount also counts as not empty.
    /// </summary>
    public bool IsEmpty => wisdom == 0 && xp == 0 && gold == 0 && kqCredit == 0;

    public void Reset()
    {
        wisdom = 0;
        xp = 0;
        gold = 0;
        kqCredit = 0;
    }

    /// <summary>
    /// A negative amount lowers the total, as nothing here limits it.
    /// </summary>
    public void AddGold(int a_Amount) => gold += a_Amount;

    public void AddXP(int a_Amount) => xp += a_Amount;

    public void AddWisdom(int a_Amount) => wisdom += a_Amount;

    public void AddKQCredits(int a_Amount) => kqCredit += a_Amount;

    public override string ToString() => $"[ Wisdom: {wisdom} | Gold: {gold} | XP: {xp} | Credits: {kqCredit} ]";
}
