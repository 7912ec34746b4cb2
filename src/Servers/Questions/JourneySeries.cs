namespace Pobbles.Servers;

/// <summary>The journey quizzes of one subtopic, dealt from one deck as they are needed, so that they share few questions.</summary>
sealed class JourneySeries(Subtopic a_Subtopic, Difficulty[] a_Difficulties)
{
    /// <summary>A training of six questions usually asks the first three of two difficulties.</summary>
    const int ASKED_OF_DIFFICULTY = 3;

    readonly Deck m_Deck = new(a_Subtopic, new QuizId(QuizKind.Journey, a_Subtopic.Id, 0).NewRandom());
    readonly List<Question[]> m_Quizzes = [];

    public Question[] Quiz(int a_Index)
    {
        lock (m_Quizzes)
        {
            while (m_Quizzes.Count <= a_Index)
                m_Quizzes.Add([.. a_Difficulties.GroupBy(a_Difficulty => a_Difficulty).SelectMany(Deal)]);
            return m_Quizzes[a_Index];
        }
    }

    /// <summary>
    /// Deals the questions of one difficulty. They begin where a training usually leaves the patterns of the difficulty below,
    /// and one pattern later in each quiz. So a child meets most patterns in a training, and all of them equally often.
    /// </summary>
    IEnumerable<Question> Deal(IGrouping<Difficulty, Difficulty> a_Questions)
    {
        m_Deck.NextPattern = m_Quizzes.Count + (int)a_Questions.Key * ASKED_OF_DIFFICULTY;
        return a_Questions.Select(m_Deck.Deal);
    }
}
