/*
 * Posts requests about a child's curriculum and turns the replies into subject trees, changed
 * objectives or recommendations. GetUserTopicsAndSubtopics goes through PostAndParse with separate
 * success and error callbacks, while the other public methods go through Send, return the request
 * and answer with a response record. The toggle and reassess methods differ only in path and
 * fields: TopicFields supplies the common fields, then ChangeObjectives adds the status, posts and
 * parses. ChangeObjectives also captures its caller's name and hands it to Send. Nothing here
 * alters a local tree, so callers must apply the returned objectives themselves.
 */
using System.Runtime.CompilerServices;

namespace Pobbles.Game;

/// <param name="learningObjectives">The objectives whose state has changed.</param>
public sealed record ScolaServerResponse_LearningObjectives(ScolaLearningObjective[] learningObjectives) : ScolaServerResponse;

/// <summary>
/// Built only from a non-empty "lo" list, because the request treats a missing or empty one as an
/// error. Entries of that list that are not objects are dropped before the tree is built.
/// </summary>
public sealed record ScolaServerResponse_GetFullLearningObjectivesList(List<ScolaSubject> subjects) : ScolaServerResponse;

public sealed record ScolaServerResponse_GetRecommendation(ScolaRecommendation[] recommendations) : ScolaServerResponse;

// Requests with which parents view and change a child's learning journey.
public sealed partial class ScolaServerManager
{
    /// <summary>
    /// The rows under "subtopic" are converted to objects and combined by FromRows into one tree.
    /// The last argument wraps the reason for a parsing failure in a longer message for a_OnError.
    /// </summary>
    public static void GetUserTopicsAndSubtopics(
        string a_UserID,
        Action<ScolaSubjectTopicSubtopic>? a_OnResponse,
        Action<string>? a_OnError
    ) =>
        PostAndParse(
            $"{aleUrl}/learningjourney/subtopic/show",
            ["userName", a_UserID],
            a_Reply => ScolaSubjectTopicSubtopic.FromRows(a_Reply.Object.NeededArray("subtopic").Select(ReplyReading.AsObject)),
            a_OnResponse,
            a_OnError,
            a_Reason => $"Exception when trying to parse subtopics json response. [ {a_Reason}]"
        );

    /// <summary>Requests a grade's full curriculum.</summary>
    public static ScolaServerRequest GetFullLearningObjectivesList(
        string a_UserID,
        string a_GradeID,
        ScolaServerCallback? a_Callback
    ) =>
        Send(
            new(
                $"{aleUrl}/system/learningobjective",
                ["userName", a_UserID, "grade", a_GradeID],
                a_Reply =>
                    a_Reply.Object.GetValueOrDefault("lo") is List<object?> { Count: > 0 } rows
                        ? new ScolaServerResponse_GetFullLearningObjectivesList(
                            ScolaSubjectTopicSubtopic.SubjectsFrom(rows.OfType<ReplyObject>())
                        )
                        : throw new UnreadableReply("No content retrieved.")
            ),
            a_Callback
        );

    /// <summary>
    /// Sends a_Status as the wanted state. Despite the name, nothing here works out the opposite of
    /// the current state, so the caller must pass the new value.
    /// </summary>
    public static ScolaServerRequest ToggleTopicStatus(
        string a_UserID,
        string a_GradeID,
        string a_SubjectID,
        string a_TopicID,
        bool a_Status,
        ScolaServerCallback? a_Callback
    ) =>
        ChangeObjectives(
            "topic/toggle",
            a_UserID,
            TopicFields(a_UserID, a_GradeID, a_SubjectID, a_TopicID),
            a_Status,
            a_Callback
        );

    /// <summary>
    /// Adds the subtopic to the topic's fields, since it is identified together with its grade,
    /// subject and topic. TopicFields gives 8 strings, this pair makes 10, and the status added by
    /// ChangeObjectives makes 12, which is six name and value pairs.
    /// </summary>
    public static ScolaServerRequest ToggleSubtopicStatus(
        string a_UserID,
        string a_GradeID,
        string a_SubjectID,
        string a_TopicID,
        string a_SubtopicID,
        bool a_Status,
        ScolaServerCallback? a_Callback
    ) =>
        ChangeObjectives(
            "subtopic/toggle",
            a_UserID,
            [.. TopicFields(a_UserID, a_GradeID, a_SubjectID, a_TopicID), "subTopic", a_SubtopicID],
            a_Status,
            a_Callback
        );

    /// <summary>
    /// Takes the same fields as ToggleTopicStatus, so the path alone tells the server which of the
    /// two changes is meant.
    /// </summary>
    public static ScolaServerRequest ReAssessTopic(
        string a_UserID,
        string a_GradeID,
        string a_SubjectID,
        string a_TopicID,
        bool a_Status,
        ScolaServerCallback? a_Callback
    ) =>
        ChangeObjectives(
            "topic/reassess",
            a_UserID,
            TopicFields(a_UserID, a_GradeID, a_SubjectID, a_TopicID),
            a_Status,
            a_Callback
        );

    public static ScolaServerRequest ReAssessSubtopic(
        string a_UserID,
        string a_GradeID,
        string a_SubjectID,
        string a_TopicID,
        string a_SubtopicID,
        bool a_Status,
        ScolaServerCallback? a_Callback
    ) =>
        ChangeObjectives(
            "subtopic/reassess",
            a_UserID,
            [.. TopicFields(a_UserID, a_GradeID, a_SubjectID, a_TopicID), "subTopic", a_SubtopicID],
            a_Status,
            a_Callback
        );

    /// <summary>
    /// Builds two levels: each entry of "recommendation" holds an "items" list, and each item
    /// becomes a ScolaRecommendationItem. The score is requested as a required number, the four
    /// texts as optional ones. Unlike ChangeObjectives, this parser catches nothing, so an
    /// UnreadableReply passes to Send.
    /// </summary>
    public static ScolaServerRequest GetRecommendationForSubTopic(
        string a_UserID,
        string a_GradeID,
        string a_SubjectID,
        string a_TopicID,
        string a_SubtopicID,
        ScolaServerCallback? a_Callback
    ) =>
        Send(
            new(
                $"{aleUrl}/learningjourney/recommendation/show",
                [.. TopicFields(a_UserID, a_GradeID, a_SubjectID, a_TopicID), "subTopic", a_SubtopicID],
                a_Reply => new ScolaServerResponse_GetRecommendation([
                    .. a_Reply
                        .Object.NeededArray("recommendation")
                        .ReadEach(a_Recommendation => new ScolaRecommendation([
                            .. a_Recommendation
                                .NeededArray("items")
                                .Select(ReplyReading.AsObject)
                                .Select(a_Item => new ScolaRecommendationItem(
                                    a_Item.Needed<float>("score"),
                                    a_Item.Text("desc"),
                                    a_Item.Text("url"),
                                    a_Item.Text("recommendation"),
                                    a_Item.Text("diagnosis")
                                )),
                        ])),
                ])
            ),
            a_Callback
        );

    /// <summary>
    /// Names and values alternate, and callers append further pairs at the end. Keep the count
    /// even, or every later value would be read as a name.
    /// </summary>
    static string[] TopicFields(string a_UserID, string a_GradeID, string a_SubjectID, string a_TopicID) =>
        ["userName", a_UserID, "grade", a_GradeID, "subject", a_SubjectID, "topic", a_TopicID];

    /// <summary>
    /// The reply is a list of changed objectives, or an object containing that list. If any cannot be parsed, the response is
    /// empty, so that the caller's tree stays unchanged.
    /// </summary>
    static ScolaServerRequest ChangeObjectives(
        string a_Path,
        string a_UserID,
        string[] a_Fields,
        bool a_Status,
        ScolaServerCallback? a_Callback,
        [CallerMemberName] string a_Name = ""
    ) =>
        Send(
            new(
                $"{aleUrl}/learningjourney/{a_Path}/{a_UserID}",
                [.. a_Fields, "status", ScolaUserSettings.TextOf(a_Status)],
                a_Reply =>
                {
                    try
                    {
                        // Accepts both shapes of reply: a bare list is used directly, and only if
                        // the cast gives null is the list looked up under "subtopic" in the
                        // object.
                        List<object?> rows = a_Reply.Value as List<object?> ?? a_Reply.Object.NeededArray("subtopic");
                        // Select is lazy, so the rows are parsed while this array is filled. That
                        // must happen inside the try block, or an unreadable row would escape the
                        // catch below.
                        return new ScolaServerResponse_LearningObjectives([
                            .. rows.Select(ReplyReading.AsObject).Select(ChangedObjectiveFrom),
                        ]);
                    }
                    catch (UnreadableReply reason)
                    {
                        // The failure is recorded here because the caller gets an ordinary
                        // response, which looks the same as one for an empty list.
                        Log.Error($"Exception when trying to parse learning objectives json response. [ {reason.Message}]");
                        return new ScolaServerResponse_LearningObjectives([]);
                    }
                }
            ),
            a_Callback,
            a_Name
        );

    /// <summary>Requires every state field, because the caller overwrites all of them.</summary>
    static ScolaLearningObjective ChangedObjectiveFrom(ReplyObject a_Row)
    {
        // The returned texts are discarded, as the calls serve only to reject a row that lacks a
        // state field. A field added to the state that callers overwrite belongs in this list too.
        foreach (string key in new[] { "current", "complete", "reassess", "active", "sequence" })
            a_Row.Needed<string>(key);
        // The whole row is passed on as the source of the state, after the check above.
        return new(a_Row.Text("learningObjective"), a_Row.Text("learningObjectiveDesc"), a_Row);
    }
}
