namespace Pobbles.Servers;

/// <summary>A child's progress in one subtopic.</summary>
/// <param name="Rating">See <see cref="StarRating"/>.</param>
/// <param name="IsCertain">False if the rating comes from too few answers to complete the subtopic.</param>
/// <param name="LastTraining">
/// Which of the child's trainings last asked about the subtopic. -1 if only other quizzes have, such as the weekly challenge.
/// </param>
/// <param name="Active">False if a parent has removed the subtopic from the journey.</param>
/// <param name="Reassess">True if a parent has asked for the subtopic to be tested again.</param>
sealed record SubtopicProgress(
    Subtopic Subtopic,
    int Rating,
    bool IsCertain,
    int LastTraining,
    bool Active,
    bool Reassess,
    bool NeedsLesson
)
{
    public bool IsComplete => Rating >= StarRating.MASTERED && IsCertain && !Reassess;

    /// <summary>Whether the child's answers show gaps.</summary>
    public bool IsWeak => Rating is > 0 and < StarRating.MASTERED;

    /// <summary>Whether training comes back to it because of its gaps.</summary>
    public bool ComesAgain => IsWeak && LastTraining >= 0;

    /// <summary>Whether training asks about it next.</summary>
    public bool IsCurrent { get; init; }
}

/// <summary>Computes a child's learning journey from the stored answers, as docs/learning.md describes.</summary>
sealed class Progress(LearningDatabase a_Database, LearningRecords a_Records)
{
    /// <summary>How many trainings back count as recent.</summary>
    const int RECENT_TRAININGS = 9;

    /// <summary>After so many trainings, a subtopic that is not complete waits until the others have had as many.</summary>
    const int TRAININGS_PER_TURN = 3;

    /// <summary>Every fifth training repeats what the child already knows, and the one after it what the child finds hard.</summary>
    const int REVIEW_INTERVAL = 5;

    sealed class Choice
    {
        public string Subtopic { get; init; } = "";
        public bool Active { get; init; }
        public bool Reassess { get; init; }
    }

    public SubtopicProgress[] Of(string a_AccountId, string a_Grade)
    {
        Answer[] all = a_Records.AnswersOf(a_AccountId);
        string[] trainings =
        [
            .. all.DistinctBy(a_Answer => a_Answer.Quiz)
                .Where(a_Answer => a_Answer.QuizId.Kind == QuizKind.Journey)
                .Select(a_Answer => a_Answer.Subtopic),
        ];
        ILookup<string, Answer> answers = all.ToLookup(a_Answer => a_Answer.Subtopic);
        ILookup<Subtopic, DateTime> lessons = a_Records
            .LessonsOf(a_AccountId)
            .ToLookup(a_Lesson => a_Lesson.About, a_Lesson => a_Lesson.At);
        Dictionary<string, Choice> choices = a_Database
            .Query<Choice>("select * from Choices where AccountId = @a_AccountId", new { a_AccountId })
            .ToDictionary(a_Choice => a_Choice.Subtopic);

        SubtopicProgress ProgressIn(Subtopic a_Subtopic)
        {
            Answer[] given = [.. answers[a_Subtopic.Id]];
            int rating = StarRating.Of(given);
            Choice? choice = choices.GetValueOrDefault(a_Subtopic.Id);
            return new(
                a_Subtopic,
                rating,
                StarRating.IsCertain(given),
                Array.LastIndexOf(trainings, a_Subtopic.Id),
                choice?.Active ?? true,
                choice?.Reassess ?? false,
                rating is 1 or 2 && lessons[a_Subtopic].LastOrDefault() < given[^1].At
            );
        }

        SubtopicProgress[] journey = [.. Curriculum.OfGrade(a_Grade).Select(ProgressIn)];
        SubtopicProgress? next = Next([.. journey.Where(a_Step => a_Step.Active)], trainings);
        return [.. journey.Select(a_Step => a_Step with { IsCurrent = a_Step == next })];
    }

    /// <summary>Chooses what training asks about next.</summary>
    /// <param name="a_Trainings">The subtopics of all trainings so far, the latest last.</param>
    static SubtopicProgress? Next(SubtopicProgress[] a_Active, string[] a_Trainings)
    {
        string[] recent = [.. a_Trainings.TakeLast(RECENT_TRAININGS)];
        int Recently(SubtopicProgress a_Step) => recent.Count(a_Subtopic => a_Subtopic == a_Step.Subtopic.Id);

        SubtopicProgress[] byLastTraining = [.. a_Active.OrderBy(a_Step => a_Step.LastTraining)];
        SubtopicProgress[] rested = [.. byLastTraining.Where(a_Step => Recently(a_Step) == 0)];
        SubtopicProgress? known = rested.FirstOrDefault(a_Step => a_Step.IsComplete);
        SubtopicProgress? weak = rested.FirstOrDefault(a_Step => a_Step.ComesAgain);
        SubtopicProgress? unknown = a_Active
            .Where(a_Step => !a_Step.IsComplete && Recently(a_Step) < TRAININGS_PER_TURN)
            .MinBy(a_Step => a_Trainings.Count(a_Subtopic => a_Subtopic == a_Step.Subtopic.Id) / TRAININGS_PER_TURN);
        SubtopicProgress? repeated = ((a_Trainings.Length + 1) % REVIEW_INTERVAL) switch
        {
            0 => known,
            1 => weak,
            _ => null,
        };
        return repeated ?? unknown ?? known ?? byLastTraining.FirstOrDefault();
    }

    public void Choose(string a_AccountId, IEnumerable<Subtopic> a_Subtopics, bool? a_Active = null, bool? a_Reassess = null)
    {
        foreach (Subtopic subtopic in a_Subtopics)
        {
            a_Database.Execute(
                """
                insert or ignore into Choices (AccountId, Subtopic) values (@a_AccountId, @Id);
                update Choices set Active = coalesce(@a_Active, Active), Reassess = coalesce(@a_Reassess, Reassess) where AccountId = @a_AccountId and Subtopic = @Id
                """,
                new
                {
                    a_AccountId,
                    subtopic.Id,
                    a_Active,
                    a_Reassess,
                }
            );
        }
    }
}
