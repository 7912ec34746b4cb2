/*
 * Loads the choices for a profile (grades, countries and avatars), reads a child's grade history
 * and changes a grade. GetGradesList and GetCountryList share GetList, which supplies the common
 * parsing and error text. ChangeGrade is the only method with two steps: it posts to the older
 * service, checks the answer, and posts to the REST service only if the change was accepted.
 * GetUserExistingGrade also touches shared state, as it updates the given user's profile and then
 * stores the current user.
 */
namespace Pobbles.Game;

/// <summary>
/// ScolaUser is the object passed to the request, or null if none was passed. The grades are
/// present either way.
/// </summary>
public sealed record ScolaServerResponse_GetUserExistingGrade(ScolaUser? ScolaUser, string[] existingGradeID)
    : ScolaServerResponse;

/// <param name="GradeChangesRemaining">-1 if the server did not send it.</param>
public sealed record ScolaServerResponse_ChangeGrade(
    string UserID,
    string GradeID,
    string Message,
    int GradeChangesRemaining,
    bool Result
) : ScolaServerResponse;

public sealed partial class ScolaServerManager
{
    /// <summary>
    /// Any parsing failure reaches a_OnError as "Error parsing grades", because GetList drops the
    /// detailed reason.
    /// </summary>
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

    /// <summary>Treats an empty list as an error, because the user would have nothing to choose.</summary>
    static void GetList<T>(
        string a_Action,
        string a_Name,
        Func<ReplyObject, T> a_Read,
        Action<T[]>? a_OnResponse,
        Action<string>? a_OnError
    ) =>
        PostAndParse(
            ActionUrl(a_Action),
            [],
            a_Reply =>
                a_Reply.Array.ReadEach(a_Read) is { Count: > 0 } items
                    ? items.ToArray()
                    : throw new UnreadableReply("The list is empty."),
            a_OnResponse,
            a_OnError,
            _ => $"Error parsing {a_Name}"
        );

    /// <summary>Requests all grades that a child has been in.</summary>
    /// <param name="a_User">If not null, its profile is updated with the grades.</param>
    public static ScolaServerRequest GetUserExistingGrade(ScolaUser? a_User, string a_UserID, ScolaServerCallback? a_Callback) =>
        Send(
            new(
                ActionUrl("gradehistory"),
                ["user_id", a_UserID],
                a_Reply =>
                {
                    // The reply is read completely before the profile is touched, so a reply that
                    // cannot be read leaves the old grades in place.
                    string[] grades = [.. a_Reply.Array.ReadEach(a_Grade => a_Grade.Needed<string>("grade"))];
                    a_User?.SetExistingGradeID(grades);
                    // Stores the current user, who need not be a_User. Without a current user, the
                    // grades stay in memory only.
                    if (currentUser != null)
                        UpdateUserInValueStore(currentUser);
                    return new ScolaServerResponse_GetUserExistingGrade(a_User, grades);
                }
            ),
            a_Callback
        );

    /// <summary>Changes the grade on the older service and then, if that succeeds, on the REST service.</summary>
    /// <param name="a_Tutorial">"true" in the starting tutorial, where this does not use up a grade change.</param>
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

        // Reads how many grade changes are left, under looser rules in the tutorial, where the
        // count may be missing.
        int ReadChangesLeft(ReplyObject a_Results)
        {
            const string KEY = "grade_changes_left";
            // In the tutorial, a missing count gives -1 instead of an error, and 0 is the fallback
            // passed for a count that is present.
            if (isInTutorial)
                return a_Results.ContainsKey(KEY) ? DictHelper.GetValue(a_Results, KEY, 0) : -1;
            // Outside the tutorial the count must be there and be a whole number: "2" gives 2,
            // while "two" throws, and the REST service is then not called.
            if (!int.TryParse(a_Results.Needed<string>(KEY, WHERE), out int left))
                throw new UnreadableReply($"Unable to parse value [{a_Results.Text(KEY)}] to int!");
            return left;
        }

        // Turns the older service's reply into the answer, throwing if it is incomplete or
        // concerns another user.
        ScolaServerResponse_ChangeGrade Read(Reply a_Reply)
        {
            ReplyObject results = a_Reply.Results;
            string id = results.Needed<string>("user_id", WHERE);
            // An answer about another user must not lead to the second request, which would change
            // the grade of a_UserID.
            if (id != a_UserID)
            {
                throw new UnreadableReply($"Retrieved User ID: [{id}] does not match requested User ID: [{a_UserID}].");
            }
            // Only checks that the status was sent. Otherwise IsTrue below could not tell a
            // missing status from a refusal.
            results.Needed<string>("status", WHERE);
            int left = ReadChangesLeft(results);
            return new(a_UserID, a_NewGrade, results.Text("message"), left, results.IsTrue("status"));
        }

        PostAndParse(
            ActionUrl("changegrade"),
            [
                "user_id",
                a_UserID,
                "grade_id",
                a_NewGrade,
                "token",
                CurrentUserKQSessionToken,
                .. OptionalField("tutorial", a_Tutorial),
            ],
            Read,
            a_Answer =>
            {
                // Result is the server's own verdict, so a reply can be parsed without error and
                // still be a refusal.
                if (a_Answer.Result)
                {
                    // The caller is told of success only after this second service has replied.
                    // The text of that reply is ignored, and the first answer is passed on.
                    postTo(
                        $"{aleUrl}/user/update/{a_UserID}",
                        ["grade", a_NewGrade],
                        _ => a_OnComplete?.Invoke(a_Answer),
                        a_OnError
                    );
                }
                else
                {
                    // A refusal also arrives through a_OnComplete, so callers must check Result
                    // and can show Message.
                    a_OnComplete?.Invoke(a_Answer);
                }
            },
            a_OnError
        );
    }

    /// <summary>Requests the avatar catalogue. Avatars without a valid era are omitted.</summary>
    public static void ScolaServerRequest_GetAvatarsList(Action<ScolaAvatarData[]>? a_OnResponse, Action<string>? a_OnError) =>
        // The empty field makes this a POST instead of a GET.
        PostAndParse(
            $"{aleUrl}/system/avatar/list",
            ["", ""],
            a_Reply => a_Reply.Object.NeededArray("avatars").ReadEach(ScolaAvatarData.FromJSON).ToArray(),
            a_OnResponse,
            a_OnError
        );
}
