/*
 * Turns flat server rows, one per learning objective, into a four-level tree and answers lookups
 * by ID on it. FromRows and SubjectsFrom both hand their rows to AddRow, which finds or creates
 * the parents before it adds the objective; the former accepts rows with missing IDs, the latter
 * logs and skips them. Status flags are stored only on objectives: subtopics derive theirs from
 * their objectives, and topics from their subtopics, on each read.
 */
namespace Pobbles.Game;

/// <summary>A child's curriculum for one grade: a tree of subjects, topics, subtopics and learning objectives.</summary>
public sealed class ScolaSubjectTopicSubtopic(string a_GradeId, string a_GradeDesc)
{
    public string gradeId => a_GradeId;
    public string gradeDesc => a_GradeDesc;
    public List<ScolaSubject> subjects { get; } = [];

    /// <summary>
    /// Evaluated anew on each lookup, so nodes added later are found without any index to maintain,
    /// at the cost of walking the tree.
    /// </summary>
    IEnumerable<ScolaTopic> Topics => subjects.SelectMany(a_Subject => a_Subject.topics);
    IEnumerable<ScolaSubtopic> Subtopics => Topics.SelectMany(a_Topic => a_Topic.subtopics);

    /// <summary>
    /// Appends without looking for an equal ID. GetSubject stops at the first match, so a second
    /// subject with the same ID would not be returned by it.
    /// </summary>
    public void AddSubject(ScolaSubject a_Subject) => subjects.Add(a_Subject);

    public bool ContainsSubject(string a_Id) => GetSubject(a_Id) != null;

    // If an ID occurs more than once, these lookups return the first in tree order.
    public ScolaSubject? GetSubject(string a_Id) => subjects.Find(a_Subject => a_Subject.id == a_Id);

    public ScolaTopic? GetTopic(string a_Id) => Topics.FirstOrDefault(a_Topic => a_Topic.id == a_Id);

    public ScolaSubtopic? GetSubtopic(string a_Id) => Subtopics.FirstOrDefault(a_Subtopic => a_Subtopic.id == a_Id);

    public ScolaLearningObjective? GetLearningObjective(string a_Id) =>
        Subtopics.SelectMany(a_Subtopic => a_Subtopic.learningObjectives).FirstOrDefault(a_Objective => a_Objective.id == a_Id);

    /// <summary>
    /// Searches by position in the tree and does not consult the topic's subjectId. Returns null if
    /// no subject holds the topic.
    /// </summary>
    public ScolaSubject? GetSubjectForTopic(string a_TopicId) =>
        subjects.Find(a_Subject => a_Subject.GetTopic(a_TopicId) != null);

    public ScolaSubject? GetSubjectForSubtopic(string a_SubtopicId) =>
        subjects.Find(a_Subject => a_Subject.topics.Exists(a_Topic => a_Topic.GetSubtopic(a_SubtopicId) != null));

    internal static ScolaSubjectTopicSubtopic FromRows(IEnumerable<ReplyObject> a_Rows)
    {
        ScolaSubjectTopicSubtopic? tree = null;
        foreach (ReplyObject row in a_Rows)
        {
            // The grade is taken from the first row alone; later rows join this tree whatever
            // grade they carry.
            tree ??= new(row.Text("grade", "nullgrade"), row.Text("gradeDesc", "nullgradeDesc"));
            // The result is ignored, so a repeated objective is dropped without a log entry and
            // the first one stays.
            AddRow(tree.subjects, row);
        }
        // Without rows the caller gets an empty tree with empty grade texts, not null.
        return tree ?? new("", "");
    }

    /// <summary>Builds the full curriculum, without a child's progress. Rows with a missing ID are logged and skipped.</summary>
    internal static List<ScolaSubject> SubjectsFrom(IEnumerable<ReplyObject> a_Rows)
    {
        List<ScolaSubject> subjects = [];
        foreach (ReplyObject row in a_Rows)
        {
            // Writes into the caller's row. An objective without a sequence therefore gets -1
            // here, but 0 through FromRows. A key that is present with a null value is left alone
            // and also reads as 0.
            row.TryAdd("sequence", -1);
            string id = row.Text("learningObjective");
            // The order of the tests matters: the later messages quote this ID, and AddRow, which
            // would create nodes even for empty parent IDs, must run only once all four IDs are
            // known to be present.
            if (id == "")
                Log.Error("Unable to add Learning Objective which has a null or empty ID!");
            else if (FindMissingParent(row) is { } missing)
                Log.Error($"Unable to add Learning Objective with ID [{id}] because it has a null or empty {missing} ID!");
            else if (!AddRow(subjects, row))
                Log.Error($"Unable to add Learning objective with duplicate ID [{id}]!");
        }
        return subjects;
    }

    /// <summary>Returns the name of the first level whose ID the row lacks, or null if it has all three.</summary>
    static string? FindMissingParent(ReplyObject a_Row)
    {
        // Text gives "" for both a missing key and a null value, so one comparison covers both.
        // Levels are tested from the top, so a row lacking subject and topic reports "Subject".
        if (a_Row.Text("subject") == "")
            return "Subject";
        if (a_Row.Text("topic") == "")
            return "Topic";
        return a_Row.Text("subTopic") == "" ? "SubTopic" : null;
    }

    /// <summary>
    /// Adds the row's objective, creating its subject, topic and subtopic if needed. Returns false if it is a duplicate.
    /// </summary>
    static bool AddRow(List<ScolaSubject> a_Subjects, ReplyObject a_Row)
    {
        // The default applies only if the key is missing: a row without "topic" is filed under
        // "nulltopic", while a null topic yields the ID "".
        string Id(string a_Kind) => a_Row.Text(a_Kind, "null" + a_Kind);
        string Description(string a_Kind) => a_Row.Text(a_Kind + "Desc", $"null{a_Kind}Desc");

        // Each level is searched only within the parent just found, so the same topic ID under two
        // subjects gives two separate topics. An existing node keeps the description from the row
        // that created it.
        ScolaSubject subject = FindOrAdd(
            a_Subjects,
            a_Subjects.Find(a_Subject => a_Subject.id == Id("subject")),
            () => new(Id("subject"), Description("subject"), Id("grade"), Description("grade"))
        );
        ScolaTopic topic = FindOrAdd(
            subject.topics,
            subject.GetTopic(Id("topic")),
            () => new(Id("topic"), Description("topic"), subject.id)
        );
        ScolaSubtopic subtopic = FindOrAdd(
            topic.subtopics,
            topic.GetSubtopic(Id("subTopic")),
            () => new(Id("subTopic"), Description("subTopic"), topic.id)
        );
        // Duplicates are detected within this subtopic only; the same objective ID under another
        // subtopic is accepted.
        if (subtopic.ContainsLearningObjective(Id("learningObjective")))
            return false;
        // The row doubles as the objective's state. A status value that is present but cannot be
        // parsed throws UnreadableReply, which is not caught here and ends the whole build, not
        // just this row.
        subtopic.AddLearningObjective(new(Id("learningObjective"), Description("learningObjective"), a_Row));
        return true;
    }

    /// <summary>
    /// Takes the search result instead of searching itself, and calls a_Create only when that
    /// result is null, so no node is built for a parent that already exists.
    /// </summary>
    static T FindOrAdd<T>(List<T> a_Nodes, T? a_Found, Func<T> a_Create)
        where T : class
    {
        if (a_Found != null)
            return a_Found;
        T node = a_Create();
        a_Nodes.Add(node);
        return node;
    }
}

public sealed class ScolaSubject(string a_Id, string a_Description, string a_GradeId, string a_GradeDesc)
{
    public string id => a_Id;
    public string description => a_Description;
    public string gradeId => a_GradeId;
    public string gradeDesc => a_GradeDesc;
    public List<ScolaTopic> topics { get; } = [];

    public void AddTopic(ScolaTopic a_Topic) => topics.Add(a_Topic);

    public bool ContainsTopic(string a_Id) => GetTopic(a_Id) != null;

    public ScolaTopic? GetTopic(string a_TopicId) => topics.Find(a_Topic => a_Topic.id == a_TopicId);
}

public sealed class ScolaTopic(string a_Id, string a_Description, string a_SubjectId)
{
    public string id => a_Id;
    public string description => a_Description;
    public string subjectId => a_SubjectId;
    public List<ScolaSubtopic> subtopics { get; } = [];

    /// <summary>
    /// One active subtopic is enough here, but a subtopic is active only if all its objectives are.
    /// With one of two objectives active, that subtopic does not make the topic active.
    /// </summary>
    public bool active => subtopics.Exists(a_Subtopic => a_Subtopic.active);
    /// <summary>
    /// The count is tested because TrueForAll is true for an empty list, which would make a topic
    /// without subtopics complete.
    /// </summary>
    public bool complete => subtopics.Count > 0 && subtopics.TrueForAll(a_Subtopic => a_Subtopic.complete);
    public bool reassess => subtopics.Exists(a_Subtopic => a_Subtopic.reassess);
    public bool current => subtopics.Exists(a_Subtopic => a_Subtopic.current);
    public bool free => subtopics.Exists(a_Subtopic => a_Subtopic.free);

    public void AddSubtopic(ScolaSubtopic a_Subtopic) => subtopics.Add(a_Subtopic);

    public bool ContainsSubtopic(string a_Id) => GetSubtopic(a_Id) != null;

    public ScolaSubtopic? GetSubtopic(string a_SubtopicId) => subtopics.Find(a_Subtopic => a_Subtopic.id == a_SubtopicId);
}

public sealed class ScolaSubtopic(string a_Id, string a_Description, string a_TopicId)
{
    public string id => a_Id;
    public string description => a_Description;
    public string topicId => a_TopicId;
    public List<ScolaLearningObjective> learningObjectives { get; } = [];

    /// <summary>Null until fetched.</summary>
    public ScolaRecommendation[]? recommendations { get; private set; }

    /// <inheritdoc cref="recommendations"/>
    public ScolaSubtopicReport[]? reports { get; private set; }

    /// <summary>
    /// These three flags need every objective to agree, whereas current and free below need just
    /// one. Of two objectives with one complete and one current, the subtopic is current but not
    /// complete.
    /// </summary>
    public bool active => All(a_Objective => a_Objective.active);
    public bool complete => All(a_Objective => a_Objective.complete);
    public bool reassess => All(a_Objective => a_Objective.reassess);
    public bool current => learningObjectives.Exists(a_Objective => a_Objective.current);
    public bool free => learningObjectives.Exists(a_Objective => a_Objective.free);

    public void AddLearningObjective(ScolaLearningObjective a_LearningObjective) => learningObjectives.Add(a_LearningObjective);

    public bool ContainsLearningObjective(string a_Id) => GetLearningObjective(a_Id) != null;

    public ScolaLearningObjective? GetLearningObjective(string a_ObjectiveId) =>
        learningObjectives.Find(a_Objective => a_Objective.id == a_ObjectiveId);

    /// <summary>
    /// Replaces the whole array; earlier recommendations are not merged.
    /// </summary>
    public void SetRecommendations(ScolaRecommendation[] a_Recommendations) => recommendations = a_Recommendations;

    public void SetReports(ScolaSubtopicReport[] a_Reports) => reports = a_Reports;

    /// <summary>
    /// False for a subtopic without objectives, where TrueForAll alone would return true.
    /// </summary>
    bool All(Predicate<ScolaLearningObjective> a_Is) => learningObjectives.Count > 0 && learningObjectives.TrueForAll(a_Is);
}

public sealed class ScolaLearningObjective
{
    /// <summary>
    /// Missing or null fields fall back to false, or 0 for the sequence; a present value that
    /// cannot be parsed throws UnreadableReply.
    /// </summary>
    internal ScolaLearningObjective(string a_Id, string a_Description, ReplyObject a_State)
    {
        id = a_Id;
        description = a_Description;
        // Set only here, since UpdateStatusAndSequence does not cover it; free keeps its first
        // value for the object's lifetime.
        free = a_State.Optional("free", false);
        UpdateStatusAndSequence(
            a_State.Optional("sequence", 0),
            a_State.Optional("current", false),
            a_State.Optional("complete", false),
            a_State.Optional("active", false),
            a_State.Optional("reassess", false)
        );
    }

    public string id { get; }
    public string description { get; }

    /// <summary>Position in the server's ordering.</summary>
    public int sequence { get; private set; }
    public bool current { get; private set; }
    public bool complete { get; private set; }
    public bool active { get; private set; }
    public bool reassess { get; private set; }

    /// <summary>True if the objective is not locked.</summary>
    public bool free { get; }

    /// <summary>
    /// Overwrites all five values, so the caller must pass the unchanged ones too. Subtopics and
    /// topics show the new flags at their next read, but a new sequence does not reorder the list
    /// that holds the objective.
    /// </summary>
    public void UpdateStatusAndSequence(int a_Sequence, bool a_Current, bool a_Complete, bool a_Active, bool a_Reassess)
    {
        sequence = a_Sequence;
        current = a_Current;
        complete = a_Complete;
        active = a_Active;
        reassess = a_Reassess;
    }
}

/// <summary>
/// Record equality compares the array by reference, so two instances with equal items in different
/// arrays are not equal.
/// </summary>
public sealed record ScolaRecommendation(ScolaRecommendationItem[] items);

public sealed record ScolaRecommendationItem(
    float score,
    string description,
    string url,
    string recommendation,
    string diagnosis
);

/// <param name="mastery">Shown as stars.</param>
public sealed record ScolaSubtopicReport(string id, string date, int mastery, string reportUrl);
