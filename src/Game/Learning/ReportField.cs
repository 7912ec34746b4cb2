namespace Pobbles.Game;

/// <summary>
/// A parameter of a report request. The reply echoes it and is checked, so that one child's report is never shown under
/// another's name.
/// </summary>
/// <param name="Retrieved">With <paramref name="Requested"/>, the labels used in the error message for a mismatch.</param>
sealed record ReportField(string Name, Func<ChildReportQuestion, string> ValueOf, string Retrieved, string Requested)
{
    public static readonly ReportField USER = new("userName", a_Question => a_Question.Child.id, "User ID", "requested User ID");
    public static readonly ReportField GRADE = new("grade", a_Question => a_Question.GradeID, "Grade", "user Grade ID");
    public static readonly ReportField SUBJECT = new(
        "subject",
        a_Question => $"{(int)a_Question.SubjectID}",
        "Subject",
        "requested subject ID"
    );
    public static readonly ReportField TOPIC = new("topic", a_Question => a_Question.TopicID, "Topic", "requested topic ID");
    public static readonly ReportField SUBTOPIC = new(
        "subTopic",
        a_Question => a_Question.SubtopicID,
        "Subtopic",
        "requested subtopic ID"
    );
    public static readonly ReportField PACKAGE = new(
        "package",
        a_Question => a_Question.PackageID,
        "Package ID",
        "user Package ID"
    );
    public static readonly ReportField FREQUENCY = new(
        "frequency",
        a_Question => $"{a_Question.Interval}",
        "Frequency",
        "requested frequency value"
    );
    public static readonly ReportField ASSESSMENT = new("valo", a_Question => a_Question.ActivityID, "Valo", "user Valo ID");
    public static readonly ReportField EXERCISE = new(
        "premium",
        a_Question => a_Question.ActivityID,
        "Topical",
        "user Topical ID"
    );

    bool IsChecked { get; init; } = true;

    /// <summary>A copy that is sent but not checked against the reply.</summary>
    public ReportField Unchecked => this with { IsChecked = false };

    /// <summary>A copy with the error wording that the recommendation reports use.</summary>
    public ReportField Capitalised => this with { Requested = $"requested {Retrieved} ID" };

    public void Check(ReplyObject a_Reply, ChildReportQuestion a_Question)
    {
        if (IsChecked && (!a_Reply.ContainsKey(Name) || a_Reply.Text(Name) != ValueOf(a_Question)))
        {
            throw new UnreadableReply(
                $"Retrieved {Retrieved}: [{a_Reply.Text(Name)}] does not match {Requested}: [{ValueOf(a_Question)}]."
            );
        }
    }
}
