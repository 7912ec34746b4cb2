namespace Pobbles.Servers;

/// <summary>A child's progress in one subtopic.</summary>
/// <param name="Rating">0 to 5 stars; 0 when it was never practised.</param>
/// <param name="Active">False if a parent has removed the subtopic from the journey.</param>
/// <param name="Reassess">True if a parent has asked for the subtopic to be tested again.</param>
sealed record SubtopicProgress(
    Subtopic Subtopic,
    int Rating,
    bool Active,
    bool Reassess,
    DateTime LastPractised,
    bool NeedsLesson
)
{
    public const int MASTERED = 4;

    public bool IsComplete => Rating >= MASTERED && !Reassess;
}

/// <summary>Computes a child's learning journey from the stored answers.</summary>
sealed class Progress(LearningDatabase a_Database, LearningRecords a_Records)
{
    /// <summary>Only the latest answers count towards the rating, so that improvement shows quickly.</summary>
    const int ANSWERS_THAT_COUNT = 12;

    sealed class Choice
    {
        public string Subtopic { get; init; } = "";
        public bool Active { get; init; }
        public bool Reassess { get; init; }
    }

    public SubtopicProgress[] Of(string a_AccountId, string a_Grade)
    {
        ILookup<string, Answer> answers = a_Records.AnswersOf(a_AccountId).ToLookup(a_Answer => a_Answer.Subtopic);
        ILookup<Subtopic, DateTime> lessons = a_Records
            .LessonsOf(a_AccountId)
            .ToLookup(a_Lesson => a_Lesson.About, a_Lesson => a_Lesson.At);
        Dictionary<string, Choice> choices = a_Database
            .Query<Choice>("select * from Choices where AccountId = @a_AccountId", new { a_AccountId })
            .ToDictionary(a_Choice => a_Choice.Subtopic);
        return
        [
            .. Curriculum
                .OfGrade(a_Grade)
                .Select(a_Subtopic =>
                {
                    Answer[] given = [.. answers[a_Subtopic.Id]];
                    DateTime last = given.LastOrDefault()?.At ?? default;
                    int rating = RatingOf(given);
                    Choice? choice = choices.GetValueOrDefault(a_Subtopic.Id);
                    return new SubtopicProgress(
                        a_Subtopic,
                        rating,
                        choice?.Active ?? true,
                        choice?.Reassess ?? false,
                        last,
                        rating is 1 or 2 && lessons[a_Subtopic].LastOrDefault() < last
                    );
                }),
        ];
    }

    public static int RatingOf(IReadOnlyCollection<Answer> a_Answers) =>
        a_Answers.Count == 0
            ? 0
            : a_Answers.TakeLast(ANSWERS_THAT_COUNT).Average(a_Answer => a_Answer.Correct ? 1 : 0) switch
            {
                >= .9 => 5,
                >= .75 => 4,
                >= .55 => 3,
                >= .35 => 2,
                _ => 1,
            };

    /// <summary>The first active subtopic that is not complete, or else the one that was practised longest ago.</summary>
    public static SubtopicProgress? Current(SubtopicProgress[] a_Journey)
    {
        SubtopicProgress[] active = [.. a_Journey.Where(a_Step => a_Step.Active)];
        return active.FirstOrDefault(a_Step => !a_Step.IsComplete) ?? active.MinBy(a_Step => a_Step.LastPractised);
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
