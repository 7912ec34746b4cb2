namespace Pobbles.Game;

public sealed record ScolaServerResponse_GetUserExistingGrade(ScolaUser? ScolaUser, string[] existingGradeID)
    : ScolaServerResponse;

/// <param name="GradeChangesRemaining">-1 when the server gave none.</param>
public sealed record ScolaServerResponse_ChangeGrade(
    string UserID,
    string GradeID,
    string Message,
    int GradeChangesRemaining,
    bool Result
) : ScolaServerResponse;

public sealed partial class ScolaServerManager
{
    public static void GetGradesList(Action<ScolaGradeInfo[]>? a_OnResponse, Action<string>? a_OnError) =>
        GetList(
            "grade",
            "grades",
            a_Grade => new ScolaGradeInfo(a_Grade.Needed<string>("grade_id"), a_Grade.Needed<string>("grade_name")),
            a_OnResponse,
            a_OnError
        );

    public static void GetCountryList(Action<ScolaCountryInfo[]>? a_OnResponse, Action<string>? a_OnError) =>
        GetList(
            "country",
            "countries",
            a_Country => new ScolaCountryInfo(
                a_Country.Needed<string>("country_id"),
                a_Country.Needed<string>("country_name"),
                a_Country.Needed<string>("country_code")
            ),
            a_OnResponse,
            a_OnError
        );

    /// <summary>An empty list is an error: nothing could be chosen from it.</summary>
    static void GetList<T>(
        string a_Action,
        string a_Name,
        Func<ReplyObject, T> a_Read,
        Action<T[]>? a_OnResponse,
        Action<string>? a_OnError
    ) =>
        Ask(
            ActionUrl(a_Action),
            [],
            a_Reply =>
                a_Reply.Array.ReadEach(a_Read) is { Count: > 0 } items
                    ? items.ToArray()
                    : throw new UnreadableReply("The list is empty."),
            a_OnResponse,
            a_OnError,
            (_, _) => $"Error parsing {a_Name}"
        );

    /// <summary>All grades that a child has had.</summary>
    /// <param name="a_User">Its profile takes them over, when it is given.</param>
    public static ScolaServerRequest GetUserExistingGrade(ScolaUser? a_User, string a_UserID, ScolaServerCallback? a_Callback) =>
        Send(
            new(
                ActionUrl("gradehistory"),
                ["user_id", a_UserID],
                a_Reply =>
                {
                    string[] grades = [.. a_Reply.Array.ReadEach(a_Grade => a_Grade.Needed<string>("grade"))];
                    a_User?.SetExistingGradeID(grades);
                    if (currentUser != null)
                        UpdateUserInValueStore(currentUser);
                    return new ScolaServerResponse_GetUserExistingGrade(a_User, grades);
                }
            ),
            a_Callback
        );

    /// <summary>Changes the grade on both services; when the first refuses, the second is not asked.</summary>
    /// <param name="a_Tutorial">"true" in the starting tutorial, where the choice costs no grade change.</param>
    public static void ChangeGrade(
        string a_UserID,
        string a_NewGrade,
        Action<ScolaServerResponse_ChangeGrade>? a_OnComplete,
        Action<string>? a_OnError,
        string? a_Tutorial = null
    )
    {
        const string WHERE = " in node [results]";
        bool isInTutorial = !string.IsNullOrEmpty(a_Tutorial);

        ScolaServerResponse_ChangeGrade Read(Reply a_Reply)
        {
            ReplyObject results = a_Reply.Results;
            if (results.Needed<string>("user_id", WHERE) is var id && id != a_UserID)
            {
                throw new UnreadableReply($"Retrieved User ID: [{id}] does not match requested User ID: [{a_UserID}].");
            }
            results.Needed<string>("status", WHERE);
            int left = isInTutorial
                ? results.ContainsKey("grade_changes_left")
                    ? DictHelper.GetValue(results, "grade_changes_left", 0)
                    : -1
                : int.TryParse(results.Needed<string>("grade_changes_left", WHERE), out int number)
                    ? number
                    : throw new UnreadableReply($"Unable to parse value [{results.Text("grade_changes_left")}] to int!");
            return new(a_UserID, a_NewGrade, results.Text("message"), left, results.IsTrue("status"));
        }

        Ask(
            ActionUrl("changegrade"),
            ["user_id", a_UserID, "grade_id", a_NewGrade, "token", CurrentUserKQSessionToken, .. Filled("tutorial", a_Tutorial)],
            Read,
            a_Answer =>
            {
                if (a_Answer.Result)
                {
                    postTo(
                        $"{aleUrl}/user/update/{a_UserID}",
                        ["grade", a_NewGrade],
                        _ => a_OnComplete?.Invoke(a_Answer),
                        a_OnError
                    );
                }
                else
                {
                    a_OnComplete?.Invoke(a_Answer);
                }
            },
            a_OnError
        );
    }

    /// <summary>The catalogue of pictures; what in it belongs to no era is left out.</summary>
    public static void ScolaServerRequest_GetAvatarsList(Action<ScolaAvatarData[]>? a_OnResponse, Action<string>? a_OnError) =>
        // The one empty field makes it a post.
        Ask(
            $"{aleUrl}/system/avatar/list",
            ["", ""],
            a_Reply => a_Reply.Object.NeededArray("avatars").ReadEach(ScolaAvatarData.FromJSON).ToArray(),
            a_OnResponse,
            a_OnError
        );
}
