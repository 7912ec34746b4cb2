namespace Pobbles.Servers;

/// <summary>The journey quizzes of one subtopic, dealt from one deck as they are needed, so that they share few questions.</summary>
sealed class JourneySeries(Subtopic a_Subtopic, Difficulty[] a_Difficulties)
{
    readonly Deck m_Deck = new(a_Subtopic, new QuizId(QuizKind.Journey, a_Subtopic.Id, 0).NewRandom());
    readonly List<Question[]> m_Quizzes = [];

    public Question[] Quiz(int a_Index)
    {
        lock (m_Quizzes)
        {
            while (m_Quizzes.Count <= a_Index)
                m_Quizzes.Add([.. a_Difficulties.Select(m_Deck.Deal)]);
            return m_Quizzes[a_Index];
        }
    }
}
