namespace Pobbles.Servers;

/// <summary>Deals the questions of a subtopic: takes its patterns in turn and avoids questions that it has dealt recently.</summary>
sealed class Deck(Subtopic a_Subtopic, Random a_Random)
{
    const int TRIES_PER_PATTERN = 12;

    /// <summary>
    /// After so many turns, which are four trainings, a question may come again. If none ever did, the patterns with few
    /// questions would run out, and training would only ask the others.
    /// </summary>
    const int TURNS_UNTIL_REPEAT = 60;

    // The turn in which each question was last dealt, by its key.
    readonly Dictionary<string, int> m_Dealt = [];
    int m_Turn;

    /// <summary>The index of the pattern that is tried next. An index past the end starts again from the first pattern.</summary>
    public int NextPattern { get; set; } = a_Random.Next(a_Subtopic.Questions.Count);

    /// <summary>Returns a question that was not dealt recently or, if it finds none, the one that was dealt longest ago.</summary>
    public Question Deal(Difficulty a_Difficulty)
    {
        Question? oldest = null;
        int oldestTurn = int.MaxValue;
        foreach (Question candidate in Candidates(a_Difficulty))
        {
            int turn = m_Dealt.GetValueOrDefault(candidate.Key, -TURNS_UNTIL_REPEAT);
            if (turn < oldestTurn)
            {
                oldest = candidate;
                oldestTurn = turn;
            }
            if (m_Turn - turn >= TURNS_UNTIL_REPEAT)
                break;
        }
        m_Dealt[oldest!.Key] = ++m_Turn;
        return oldest;
    }

    IEnumerable<Question> Candidates(Difficulty a_Difficulty)
    {
        for (int count = 0; count < a_Subtopic.Questions.Count; count++)
        {
            QuestionTemplate pattern = a_Subtopic.Questions[NextPattern++ % a_Subtopic.Questions.Count];
            for (int tries = 0; tries < TRIES_PER_PATTERN && pattern.IsFor(a_Difficulty); tries++)
                yield return pattern.Make(a_Difficulty, a_Random);
        }
    }
}
