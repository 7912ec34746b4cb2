namespace Pobbles.Servers;

/// <summary>A child's answers to one quiz.</summary>
sealed record Attempt(QuizId Id, Answer[] Answers)
{
    /// <summary>How many questions the child has answered. That includes answers that were lost before they reached the server.</summary>
    public int Answered => Math.Max(Answers.Length, Answers.Max(a_Answer => (int?)a_Answer.Position) ?? 0);

    public bool IsFinished => Answered >= Quizzes.LengthOf(Id.Kind);

    /// <summary>The attempts at all quizzes of this kind, the oldest first.</summary>
    public static IEnumerable<Attempt> In(IEnumerable<Answer> a_Answers, QuizKind a_Kind) =>
        a_Answers
            .GroupBy(a_Answer => a_Answer.Quiz)
            .Select(a_Quiz => new Attempt(QuizId.Parse(a_Quiz.Key)!, [.. a_Quiz]))
            .Where(a_Attempt => a_Attempt.Id.Kind == a_Kind);
}
