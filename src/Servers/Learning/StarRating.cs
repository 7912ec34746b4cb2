namespace Pobbles.Servers;

/// <summary>Rates how well a child masters a subtopic: 1 to 5 stars, or 0 if too little is known.</summary>
static class StarRating
{
    /// <summary>The rating from which a subtopic counts as mastered, if <see cref="IsCertain"/>.</summary>
    public const int MASTERED = 4;

    /// <summary>Only the latest answers count, so that improvement shows quickly.</summary>
    const int ANSWERS_THAT_COUNT = 12;

    /// <summary>Fewer give no stars.</summary>
    const int MIN_PROOFS = 3;

    /// <summary>Fewer leave the rating uncertain.</summary>
    const int MIN_PROOFS_OF_MASTERY = 5;

    /// <param name="a_Answers">The answers about the subtopic, in the order in which they were given.</param>
    public static int Of(IEnumerable<Answer> a_Answers)
    {
        Answer[] latest = Latest(a_Answers);
        Answer[] proofs = [.. latest.Where(IsProof)];
        if (proofs.Length < MIN_PROOFS)
            return 0;
        // Beginning with one right answer keeps the first few from deciding much, such as that a child needs help.
        double share = (1.0 + proofs.Count(a_Answer => a_Answer.Correct)) / (1 + proofs.Length);
        int stars = share switch
        {
            >= .9 => 5,
            >= .75 => 4,
            >= .55 => 3,
            >= .35 => 2,
            _ => 1,
        };
        Answer[] hard = [.. latest.Where(a_Answer => a_Answer.Difficulty == Difficulty.Hard)];
        bool solvesHardOnes = hard.Count(a_Answer => a_Answer.Correct) * 2 >= hard.Length;
        return proofs.Length >= MIN_PROOFS_OF_MASTERY && solvesHardOnes ? stars : Math.Min(stars, MASTERED);
    }

    /// <summary>Whether there are enough answers to call a subtopic with a good rating mastered.</summary>
    public static bool IsCertain(IEnumerable<Answer> a_Answers) => Latest(a_Answers).Count(IsProof) >= MIN_PROOFS_OF_MASTERY;

    static Answer[] Latest(IEnumerable<Answer> a_Answers) =>
        [.. a_Answers.Where(a_Answer => a_Answer.Difficulty != null).TakeLast(ANSWERS_THAT_COUNT)];

    /// <summary>
    /// Training follows the child's answers, so that every child gets about half of its questions right. The share of right
    /// answers therefore says little. A right answer to a medium or hard question proves skill, and a wrong one to an easy or
    /// medium question proves a gap; the other answers prove nothing.
    /// </summary>
    static bool IsProof(Answer a_Answer) => a_Answer.Difficulty != (a_Answer.Correct ? Difficulty.Easy : Difficulty.Hard);

    /// <summary>
    /// The rating after each training, by quiz id. The latest one includes everything since, so it is the present rating.
    /// </summary>
    /// <param name="a_Answers">All answers about the subtopic, in the order in which they were given.</param>
    public static Dictionary<string, int> AfterEachTraining(Answer[] a_Answers)
    {
        int[] starts =
        [
            .. a_Answers
                .Index()
                .Where(a_Answer => a_Answer.Item.QuizId.Kind == QuizKind.Journey)
                .DistinctBy(a_Answer => a_Answer.Item.Quiz)
                .Select(a_Answer => a_Answer.Index),
        ];
        return starts
            .Zip(starts.Skip(1).Append(a_Answers.Length))
            .ToDictionary(a_Training => a_Answers[a_Training.First].Quiz, a_Training => Of(a_Answers[..a_Training.Second]));
    }

    /// <summary>The average of the rated subtopics, but below <see cref="MASTERED"/> as long as one of them is.</summary>
    public static int OfTopic(IEnumerable<SubtopicProgress> a_Subtopics)
    {
        int[] ratings = [.. a_Subtopics.Select(a_Step => a_Step.Rating).Where(a_Rating => a_Rating > 0)];
        if (ratings.Length == 0)
            return 0;
        int average = (int)Math.Round(ratings.Average(), MidpointRounding.AwayFromZero);
        return ratings.Min() < MASTERED ? Math.Min(average, MASTERED - 1) : average;
    }
}
