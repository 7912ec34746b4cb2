namespace Pobbles.Servers;

/// <summary>Deals the questions of a subtopic: takes its patterns in turn and avoids questions that it has dealt before.</summary>
sealed class Deck(Subtopic a_Subtopic, Random a_Random)
{
    const int TRIES_PER_PATTERN = 12;

    // The turn in which each question was last dealt, by its key.
    readonly Dictionary<string, int> m_Dealt = [];
    int m_NextPattern = a_Random.Next(a_Subtopic.Questions.Count);
    int m_Turn;

    /// <summary>Returns a new question or, if it finds none, the one that was dealt longest ago.</summary>
    public Question Deal(Difficulty a_Difficulty)
    {
        Question? oldest = null;
        int oldestTurn = int.MaxValue;
        foreach (Question candidate in Candidates(a_Difficulty))
        {
            int turn = m_Dealt.GetValueOrDefault(candidate.Key);
            if (turn < oldestTurn)
            {
                oldest = candidate;
                oldestTurn = turn;
            }
            if (turn == 0)
                break;
        }
        m_Dealt[oldest!.Key] = ++m_Turn;
        return oldest;
    }

    IEnumerable<Question> Candidates(Difficulty a_Difficulty)
    {
        for (int count = 0; count < a_Subtopic.Questions.Count; count++)
        {
            QuestionTemplate pattern = a_Subtopic.Questions[m_NextPattern++ % a_Subtopic.Questions.Count];
            for (int tries = 0; tries < TRIES_PER_PATTERN && pattern.IsFor(a_Difficulty); tries++)
                yield return pattern.Make(a_Difficulty, a_Random);
        }
    }
}
