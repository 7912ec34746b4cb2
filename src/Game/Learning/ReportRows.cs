/*
 * Turns the parsed JSON rows of learning reports into the typed ScolaReportData records. Each
 * method reads one kind of row by its key names, and a mandatory value that is absent ends the
 * read with an exception, so a caller gets a complete record or none. Rows that share a layout go
 * through one reader: the topic and practice counts use AttemptedFrom, and topical attempts reuse
 * ValoAttemptFrom. The methods keep no state and can be called in any order. Durations arrive in
 * seconds and are stored both as whole minutes and as seconds.
 */
namespace Pobbles.Game;

/// <summary>Parses report rows. Throws <see cref="UnreadableReply"/> if a required field is missing.</summary>
static class ReportRows
{
    /// <summary>
    /// A missing "learningObjectives" value, or one that is not a list, gives an empty list instead
    /// of an error. DistinctBy keeps the first objective for each subtopic ID, so two rows for the
    /// same subtopic yield one entry.
    /// </summary>
    public static ScolaReportData_TopicData TopicFrom(ReplyObject a_Row) =>
        new(
            a_Row.Needed<string>("topic"),
            a_Row.Needed<string>("name"),
            a_Row.Needed<int>("rating"),
            [
                .. (a_Row.GetValueOrDefault("learningObjectives") as List<object?> ?? [])
                    .ReadEach(ObjectiveFrom)
                    .DistinctBy(a_Objective => a_Objective.SubtopicID),
            ]
        );

    static ScolaReportData_OverviewTopicLearningObjectiveData ObjectiveFrom(ReplyObject a_Row) =>
        new(a_Row.Needed<string>("subTopic"), a_Row.Needed<string>("learningObjective"), a_Row.Needed<string>("description"));

    /// <summary>
    /// The parent topic's ID and name come from the question that was asked, not from the row.
    /// </summary>
    public static ScolaReportData_SubtopicData SubtopicFrom(ReplyObject a_Row, ChildReportQuestion a_Topic) =>
        new(
            a_Row.Needed<string>("subTopic"),
            a_Row.Needed<string>("name"),
            a_Row.Needed<int>("rating"),
            a_Row.Needed<string>("package"),
            a_Topic.TopicID,
            a_Topic.TopicName
        );

    public static ScolaReportData_PracticeData PracticeFrom(ReplyObject a_Row) =>
        new(
            a_Row.Needed<string>("name"),
            a_Row.Needed<int>("attempts"),
            a_Row.Needed<float>("score"),
            a_Row.Needed<string>("valo")
        );

    /// <summary>
    /// Same layout as PracticeFrom except for the last key: here "premium" supplies the ID.
    /// </summary>
    public static ScolaReportData_TopicalData TopicalFrom(ReplyObject a_Row) =>
        new(
            a_Row.Needed<string>("name"),
            a_Row.Needed<int>("attempts"),
            a_Row.Needed<float>("score"),
            a_Row.Needed<string>("premium")
        );

    /// <summary>
    /// The dates and the time are read from the reply itself, the three counts from its nested
    /// "questionsAttempted" object. That object is mandatory, while a missing "timeSpent" counts as
    /// 0 seconds.
    /// </summary>
    public static ScolaReportData_QuestionsAttemptedData TimeAndQuestionsFrom(ReplyObject a_Reply)
    {
        const string WHERE = " in node [questionsAttempted]";
        ReplyObject questions =
            a_Reply.GetValueOrDefault("questionsAttempted") as ReplyObject
            ?? throw new UnreadableReply("Unable to parse node [questionsAttempted] as JSONNode!");
        return new(
            a_Reply.NeededDate("startDate"),
            a_Reply.NeededDate("endDate"),
            (int)(a_Reply.Optional("timeSpent", 0L) / 60),
            questions.Needed<int>("correct", WHERE),
            questions.Needed<int>("wrong", WHERE),
            questions.Needed<int>("total", WHERE)
        )
        {
            // Replaces the record's default of MinutesSpent * 60, which would lose the remainder:
            // 119 seconds give 1 minute above, and the default would be 60 instead of 119.
            SecondsSpent = a_Reply.Optional("timeSpent", 0L),
        };
    }

    public static ScolaReportData_TopicAttemptedData TopicAttemptedFrom(ReplyObject a_Row) =>
        AttemptedFrom(a_Row, a_Row.Needed<string>("topic"));

    /// <summary>
    /// Takes the ID as an argument because not every row with these counts has a "topic" key.
    /// </summary>
    public static ScolaReportData_TopicAttemptedData AttemptedFrom(ReplyObject a_Row, string a_TopicID) =>
        new(
            a_TopicID,
            a_Row.Needed<string>("name"),
            a_Row.Needed<int>("correct"),
            a_Row.Needed<int>("wrong"),
            a_Row.Needed<double>("correct_percentage"),
            a_Row.Needed<double>("wrong_percentage")
        );

    /// <summary>
    /// Practice rows have no topic ID, so an empty one is passed and then dropped when the values
    /// are copied.
    /// </summary>
    public static ScolaReportData_PracticeAttemptedData PracticeAttemptedFrom(ReplyObject a_Row)
    {
        ScolaReportData_TopicAttemptedData row = AttemptedFrom(a_Row, "");
        return new(
            row.TopicName,
            row.QuestionsCorrect,
            row.QuestionsWrong,
            row.QuestionsCorrectPercentage,
            row.QuestionsWrongPercentage
        );
    }

    /// <summary>
    /// The total is read from the row, not added up from the correct and wrong counts. A row
    /// without "reviewable" counts as reviewable.
    /// </summary>
    public static ScolaReportData_SubtopicAttemptData SubtopicAttemptFrom(ReplyObject a_Row) =>
        new(
            a_Row.Needed<string>("package"),
            a_Row.NeededDate("date"),
            a_Row.Needed<int>("rating"),
            a_Row.Needed<int>("correct"),
            a_Row.Needed<int>("wrong"),
            a_Row.Needed<int>("total"),
            a_Row.Needed<double>("correct_percentage"),
            a_Row.Needed<double>("wrong_percentage")
        )
        {
            IsReviewable = a_Row.Optional("reviewable", true),
        };

    /// <summary>
    /// Minutes are rounded down by integer division: 61 seconds give 1 minute.
    /// </summary>
    public static ScolaReportData_TopicTimeSpentData TopicTimeFrom(ReplyObject a_Row) =>
        new(
            a_Row.Needed<string>("topic"),
            a_Row.Needed<string>("name"),
            (int)(a_Row.Needed<long>("time") / 60),
            a_Row.Needed<float>("percentage")
        )
        {
            SecondsSpent = a_Row.Needed<long>("time"),
        };

    /// <summary>
    /// Minutes are rounded up here, unlike in TopicTimeFrom: 61 seconds give 2 minutes. The time is
    /// read as a float, and the cast to long drops any fraction of a second. The "topic" value
    /// becomes the record's SubtopicID.
    /// </summary>
    public static ScolaReportData_SubtopicTimeSpentData SubtopicTimeFrom(ReplyObject a_Row) =>
        new(a_Row.Needed<string>("topic"), a_Row.Needed<string>("name"), (int)MathF.Ceiling(a_Row.Needed<float>("time") / 60))
        {
            SecondsSpent = (long)a_Row.Needed<float>("time"),
        };

    public static ScolaReportData_RecommendationData RecommendationFrom(ReplyObject a_Row) =>
        new(
            a_Row.Needed<string>("learningObjective"),
            a_Row.Needed<string>("learningObjectiveDesc"),
            a_Row.Needed<string>("type"),
            a_Row.Needed<string>("url"),
            ""
        );

    /// <summary>
    /// The value under "topic" becomes the record's AttemptID.
    /// </summary>
    public static ScolaReportData_ValoAttemptData ValoAttemptFrom(ReplyObject a_Row) =>
        new(
            a_Row.Needed<string>("topic"),
            a_Row.Needed<float>("score"),
            a_Row.Needed<float>("percentage"),
            a_Row.NeededDate("date")
        );

    public static ScolaReportData_TopicalAttemptData TopicalAttemptFrom(ReplyObject a_Row)
    {
        ScolaReportData_ValoAttemptData row = ValoAttemptFrom(a_Row);
        return new(row.AttemptID, row.Score, row.Percentage, row.AttemptDate);
    }

    /// <summary>
    /// Two similar keys differ in meaning: "result" is the ID of the result, while "results" is a
    /// text document that QuizResultDocument parses into the wrong answers. The text must be
    /// present, even though the parsed dictionary may be null.
    /// </summary>
    public static ScolaReportData_QuizAttemptResultData QuizAttemptFrom(ReplyObject a_Row, string a_PackageID) =>
        new(
            a_PackageID,
            a_Row.NeededDate("date"),
            a_Row.Needed<double>("score"),
            a_Row.Needed<string>("url"),
            a_Row.Needed<string>("test"),
            a_Row.Needed<string>("result"),
            QuizResultDocument.Read(a_Row.Needed<string>("results"))
        );
}
