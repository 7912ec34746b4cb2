namespace Pobbles.Game;

/// <summary>A row of dots, one per question, that shows how far the child has come.</summary>
public sealed class QuizProgress : Component
{
    /// <summary>A longer quiz shows the dots around the current question.</summary>
    const int MAX_DOTS = 10;

    Row m_Dots;

    /// <param name="a_RevealResults">False shows answered questions without telling whether they were right.</param>
    /// <param name="a_IsAsking">Whether the next question is on the screen.</param>
    public void Show(ScolaQuiz a_Quiz, bool a_RevealResults, bool a_IsAsking)
    {
        Owner.SetActive(true);
        List<ScolaQuestion> answered = a_Quiz.GetAnsweredQuestions();
        int skipped = a_Quiz.numQuestionsSkipped;
        int total = skipped + a_Quiz.numQuestionsToAnswer;
        int next = skipped + answered.Count;
        int count = Math.Min(total, MAX_DOTS);
        int first = Math.Clamp(next - MAX_DOTS / 2, 0, total - count);
        m_Dots.Fill<int, QuizProgressDot>(Enumerable.Range(first, count), ShowDot);

        void ShowDot(QuizProgressDot a_Dot, int a_Index)
        {
            if (a_Index >= next)
                a_Dot.ShowNumber(a_Index + 1, a_Index == next && a_IsAsking ? "Sunny" : "Sand");
            else if (a_RevealResults && a_Index >= skipped)
                a_Dot.ShowResult(answered[a_Index - skipped].areAnswersCorrect);
            else
                a_Dot.ShowNumber(a_Index + 1, "Lagoon");
        }
    }
}

public sealed class QuizProgressDot : Component
{
    Image m_Face;
    Image m_Mark;
    Text m_Number;

    public void ShowNumber(int a_Number, string a_Colour)
    {
        m_Face.Colour = a_Colour;
        m_Number.Value = $"{a_Number}";
        m_Number.Colour = a_Colour + ".text";
        m_Mark.Owner.SetActive(false);
    }

    public void ShowResult(bool a_IsCorrect)
    {
        m_Face.Colour = a_IsCorrect ? "Green" : "Red";
        m_Number.Value = "";
        m_Mark.Sprite = a_IsCorrect ? "Icons/tick" : "Icons/close";
        m_Mark.Owner.SetActive(true);
    }
}
