/*
 * Links and unlinks parent and child accounts, looks up either side of a link, and searches for
 * users. Each method posts a form and parses the reply into a response record, a ScolaUser or a
 * text. Deleting a link and listing children use Send with one callback, while the others use
 * PostAndParse with separate success and error callbacks. ListedUser reads a user for both the
 * list of children and the search, which then adds a profile.
 */
namespace Pobbles.Game;

/// <summary>
/// Both IDs come from the server's reply rather than from the request, and both are required.
/// </summary>
public sealed record ScolaServerResponse_SetParentChildRelationship(string parentId, string childId) : ScolaServerResponse;

/// <summary>
/// The IDs are read from the reply as optional text, so do not rely on them being filled in.
/// </summary>
public sealed record ScolaServerResponse_DeleteParentChildRelationship(string parentId, string childId) : ScolaServerResponse;

/// <summary>
/// These users come from ListedUser, so they carry no session token or password.
/// </summary>
public sealed record ScolaServerResponse_GetChildrenRegisteredToParent(ScolaUser[] users) : ScolaServerResponse;

// Links between parent and child accounts. Callers update the local ScolaUser objects themselves.
public sealed partial class ScolaServerManager
{
    /// <summary>
    /// Compared as text with the error's "code" in GetParentOfChild. An error with code "204" gives
    /// a null parent through a_OnComplete, whereas one with code "500" throws with the server's
    /// description. An empty list matches neither case and counts as unreadable.
    /// </summary>
    const string HAS_NO_PARENT = "204";

    /// <summary>
    /// The child is sent and returned as "user_id", not as "child_id", the field name that
    /// GetParentOfChild uses.
    /// </summary>
    public static void SetParentChildRelationship(
        string a_ParentID,
        string a_ChildID,
        Action<ScolaServerResponse_SetParentChildRelationship>? a_OnResponse,
        Action<string>? a_OnError
    ) =>
        PostAndParse(
            ActionUrl("parentchildrel"),
            ["parent_id", a_ParentID, "user_id", a_ChildID],
            a_Reply => new ScolaServerResponse_SetParentChildRelationship(
                a_Reply.Results.Needed<string>("parent_id"),
                a_Reply.Results.Needed<string>("user_id")
            ),
            a_OnResponse,
            a_OnError
        );

    /// <summary>
    /// Expects a "results" object in the reply even though the link is gone, because the response
    /// is built from it.
    /// </summary>
    public static ScolaServerRequest DeleteParentChildRelationship(
        string a_ParentID,
        string a_ChildID,
        ScolaServerCallback? a_Callback
    ) =>
        Send(
            new(
                ActionUrl("pcreldelete"),
                ["user_id", a_ChildID, "parent_id", a_ParentID],
                a_Reply => new ScolaServerResponse_DeleteParentChildRelationship(
                    a_Reply.Results.Text("parent_id"),
                    a_Reply.Results.Text("user_id")
                )
            ),
            a_Callback
        );

    /// <summary>
    /// The reply itself must be the list of children, with no object around it.
    /// </summary>
    public static ScolaServerRequest GetChildrenRegisteerdToParent(string a_ParentID, ScolaServerCallback? a_Callback) =>
        Send(
            new(
                ActionUrl("childlist"),
                ["parent_id", a_ParentID],
                a_Reply => new ScolaServerResponse_GetChildrenRegisteredToParent([.. a_Reply.Array.ReadEach(ListedUser)])
            ),
            a_Callback
        );

    /// <summary>The callback receives null if the child has no parent.</summary>
    public static void GetParentOfChild(ScolaUser a_Child, Action<ScolaUser?>? a_OnComplete, Action<string>? a_OnError) =>
        PostAndParse<ScolaUser?>(
            ActionUrl("parent"),
            ["child_id", a_Child.id],
            a_Reply =>
                a_Reply.Value switch
                {
                    List<object?> and [ReplyObject parent, ..] => ScolaUser.FromJSON(parent),
                    ReplyObject reply when reply.GetValueOrDefault("error") is ReplyObject error && error.ContainsKey("code") =>
                        error.Text("code") == HAS_NO_PARENT ? null : throw new UnreadableReply(error.Text("description")),
                    _ => throw new UnreadableReply(Reply.UNREADABLE),
                },
            a_OnComplete,
            a_OnError
        );

    /// <summary>Tells the tournament that the child has linked a parent. The callback receives the points awarded.</summary>
    public static void LinkedParentRewards(ScolaUser a_Child, Action<string>? a_OnResponse, Action<string>? a_OnError) =>
        PostAndParse(
            $"{aleUrl}/tournament/glimra/linked-parents",
            ["userName", a_Child.id, "name", a_Child.userName, "grade", a_Child.profile?.gradeID],
            a_Reply => a_Reply.Results.Needed<string>("point"),
            a_OnResponse,
            a_OnError
        );

    /// <summary>Finds users whose names contain the text. The array is empty if there are none.</summary>
    public static void FindUser(string a_UserName, Action<ScolaUser[]>? a_OnComplete, Action<string>? a_OnError) =>
        PostAndParse(
            ActionUrl("search"),
            ["user_name", a_UserName],
            a_Reply =>
                (a_Reply.Value as List<object?> ?? [])
                    .ReadEach(a_User =>
                    {
                        // Reads the required ID and name first, so a row without them fails before
                        // a profile is made.
                        ScolaUser user = ListedUser(a_User);
                        // The search reply has no count of grade changes, so -1 marks it as
                        // unknown, as it does in ScolaServerResponse_ChangeGrade.
                        user.SetProfile(
                            new(
                                a_User.Text("first_name"),
                                a_User.Text("last_name"),
                                user.email,
                                a_Avatar: a_User.Text("avatar"),
                                a_GradeChangesLeft: -1
                            )
                        );
                        return user;
                    })
                    .ToArray(),
            a_OnComplete,
            a_OnError
        );

    /// <summary>
    /// The ID and name are required, the email is optional. The two empty arguments stand where
    /// Login passes the session token and the encrypted password, which a listing does not supply.
    /// </summary>
    static ScolaUser ListedUser(ReplyObject a_User) =>
        new(
            a_User.Needed<string>("user_id"),
            a_User.Needed<string>("user_name"),
            a_User.Text("email"),
            "",
            "",
            UserTypeIn(a_User)
        );
}
