/*
 * Handles requests about an existing account: sign-on tokens, password, email address, profile and
 * settings. Most methods describe an Exchange, made of an address, name and value fields and a
 * function that reads the reply, and hand it to Send with the caller's callback. ChangeEmail and
 * GetUserSettings go through PostAndParse instead, with separate success and error delegates.
 * Readers build a typed response, and some throw UnreadableReply when the reply does not fit the
 * request. Password and profile replies can also touch the shared currentUser, so a local user is
 * updated before it is made current or stored. Saving a profile or settings chains requests, each
 * leading to the next.
 */
namespace Pobbles.Game;

/// <param name="Result">False if the server rejected the request. The message gives the reason.</param>
public sealed record ScolaServerResponse_GetSSOToken(
    string UserID,
    string LoginSessionID,
    string SSOToken,
    bool Result,
    int ErrorCode,
    string ErrorMessage
) : ScolaServerResponse;

/// <inheritdoc cref="ScolaServerResponse_GetSSOToken"/>
public sealed record ScolaServerResponse_ChangePassword(string EncryptedNewPassword, bool Result, int ErrorCode, string Message)
    : ScolaServerResponse;

/// <inheritdoc cref="ScolaServerResponse_GetSSOToken"/>
public sealed record ScolaServerResponse_ChangeEmail(string UserID, string NewEmail, bool Result, string Message)
    : ScolaServerResponse;

public sealed record ScolaServerResponse_GetUserProfile(
    string userId,
    string userName,
    string email,
    ScolaUserType userType,
    ScolaUserProfile profile
) : ScolaServerResponse;

/// <summary>
/// Both values come from the REST service's reply, where "userName" holds what this class treats as
/// the user ID and "name" holds the user name.
/// </summary>
public sealed record ScolaServerResponse_SaveUserProfile(string userId, string userName) : ScolaServerResponse;

public sealed partial class ScolaServerManager
{
    /// <summary>
    /// GetSSOToken answers these three refusals with a typed response, while ChangePassword does so
    /// for WRONG_PASSWORD alone. A new code has no effect until an OnRefused handler tests for it.
    /// </summary>
    const int PASSWORD_UNKNOWN_TO_SIGN_ON_SERVICE = Constants.SCOLASERVER_ERROR_CODE_TUTORIX_PASSWORD_DOES_NOT_MATCH_QC_PASSWORD;
    const int WRONG_PASSWORD = 302;
    const int UNKNOWN_USER = 404;

    /// <summary>Requests a new single sign-on token, which is needed to change a password or email address.</summary>
    public static ScolaServerRequest GetSSOToken(
        string a_UserName,
        string? a_EncryptedPassword,
        ScolaServerCallback? a_Callback
    ) =>
        Send(
            new(
                ActionUrl("getssotoken"),
                ["user_name", a_UserName, .. OptionalField("password", a_EncryptedPassword)],
                a_Reply =>
                {
                    // SessionOf runs first, so a reply for another user name, or one lacking the
                    // session fields, is refused before a token is read from it.
                    ReplyObject results = SessionOf(a_Reply, a_UserName);
                    // Success carries code -1 here but 0 in ChangePassword, so test Result and do
                    // not compare codes.
                    return new ScolaServerResponse_GetSSOToken(
                        results.Text("user_id"),
                        results.Text("login_session_id"),
                        results.Needed<string>("token"),
                        results.IsTrue("status"),
                        -1,
                        ""
                    );
                }
            )
            {
                // These refusals reach the callback as a normal response with Result false, so the
                // caller can tell them apart by code. For example, 302 gives empty IDs, an empty
                // token and ErrorCode 302. Other codes give null, so no typed answer is offered
                // for them here.
                OnRefused = (a_Code, a_Error) =>
                    a_Code is PASSWORD_UNKNOWN_TO_SIGN_ON_SERVICE or WRONG_PASSWORD or UNKNOWN_USER
                        ? new ScolaServerResponse_GetSSOToken("", "", "", false, a_Code, a_Error)
                        : null,
            },
            a_Callback
        );

    /// <param name="a_User">If not null, its password is updated on success.</param>
    /// <param name="a_Token">Null uses the current user's session token.</param>
    public static ScolaServerRequest ChangePassword(
        ScolaUser? a_User,
        string a_UserName,
        string a_EncryptedOldPassword,
        string a_EncryptedNewPassword,
        string? a_Token,
        ScolaServerCallback? a_Callback
    ) =>
        Send(
            new(
                ActionUrl("changepwd"),
                [
                    "user_name",
                    a_UserName,
                    "old_password",
                    a_EncryptedOldPassword,
                    "new_password",
                    a_EncryptedNewPassword,
                    "token",
                    a_Token ?? CurrentUserKQSessionToken,
                ],
                a_Reply =>
                {
                    ReplyObject results = SessionOf(a_Reply, a_UserName);
                    // Decides both whether the local user is touched and which Result is reported.
                    // A well-formed reply can still have a status that is not true, and then the
                    // old password must stay in place.
                    bool isChanged = results.IsTrue("status");
                    if (isChanged && a_User != null)
                    {
                        // Set the password first, so that SetCurrentUser below receives a user
                        // that already has the new one.
                        a_User.SetPassword(a_EncryptedNewPassword);
                        // Compared by ID, so a separate object for the same account also counts as
                        // the current user.
                        if (currentUser?.id == a_User.id)
                            SetCurrentUser(a_User);
                    }
                    return new ScolaServerResponse_ChangePassword(
                        a_EncryptedNewPassword,
                        isChanged,
                        0,
                        results.Text("message", "Password successfully updated.")
                    );
                }
            )
            {
                // A wrong old password is an expected answer. The response still holds the
                // rejected new password, so check Result before storing it.
                OnRefused = (a_Code, a_Error) =>
                    a_Code == WRONG_PASSWORD
                        ? new ScolaServerResponse_ChangePassword(a_EncryptedNewPassword, false, a_Code, a_Error)
                        : null,
            },
            a_Callback
        );

    /// <summary>
    /// Checks shared by GetSSOToken and ChangePassword. Returns the results node once the name
    /// matches and the session fields have been demanded, so the callers can then read those fields
    /// with the lenient Text and IsTrue.
    /// </summary>
    static ReplyObject SessionOf(Reply a_Reply, string a_UserName)
    {
        ReplyObject results = a_Reply.Results;
        string name = results.Needed<string>("user_name");
        // The comparison is exact, including case: a request for "Ann" answered with "ann" throws.
        // Without it, a session for another account could be taken for this user's.
        if (name != a_UserName)
        {
            throw new UnreadableReply($"Retrieved User ID: [{name}] does not match requested User ID: [{a_UserName}].");
        }
        // The values are discarded, because these calls matter for their check alone. A missing
        // status would otherwise be hard to tell from a false one.
        foreach (string key in new[] { "user_id", "login_session_id", "status" })
            results.Needed<string>(key);
        return results;
    }

    /// <summary>Changes the address on the server only. The caller updates the local user.</summary>
    public static void ChangeEmail(
        string a_UserID,
        string a_NewEmail,
        string? a_Token,
        Action<ScolaServerResponse_ChangeEmail>? a_OnResponse,
        Action<string>? a_OnError
    ) =>
        PostAndParse(
            ActionUrl("changeemail"),
            ["user_id", a_UserID, "new_email", a_NewEmail, .. OptionalField("token", a_Token)],
            a_Reply =>
            {
                // Demand the status first, because a reply without one is unreadable, which is not
                // the same as a rejected change.
                a_Reply.Results.Needed<string>("status");
                return new ScolaServerResponse_ChangeEmail(
                    a_UserID,
                    a_NewEmail,
                    a_Reply.Results.IsTrue("status"),
                    a_Reply.Results.Text("message")
                );
            },
            a_OnResponse,
            a_OnError
        );

    /// <param name="a_User">If not null and its ID matches the reply, its profile and email address are updated.</param>
    public static ScolaServerRequest GetUserProfile(ScolaUser? a_User, string a_UserID, ScolaServerCallback? a_Callback) =>
        Send(
            new(
                ActionUrl("userprofile"),
                ["user_id", a_UserID],
                a_Reply =>
                {
                    ReplyObject results = a_Reply.Results;
                    // The ID and name must be present, since they decide below which local user
                    // the reply concerns. Profile fields may be missing: "grade_changes_left" then
                    // becomes 0 and "user_category" becomes "normal".
                    ScolaServerResponse_GetUserProfile response = new(
                        results.Needed<string>("user_id"),
                        results.Needed<string>("user_name"),
                        results.Text("email"),
                        UserTypeIn(results),
                        new(
                            results.Text("first_name"),
                            results.Text("last_name"),
                            results.Text("email"),
                            results.Text("gender"),
                            results.Text("grade_id"),
                            results.Text("country"),
                            results.Text("avatar"),
                            results.Text("school_name"),
                            DictHelper.GetValue(results, "grade_changes_left", 0),
                            results.Text("user_category", "normal")
                        )
                    );
                    // An empty ID is never taken as a match, since two empty IDs do not show that
                    // both mean the same account. A mismatch is no error: the callback still gets
                    // the response, but a_User is left alone.
                    if (a_User != null && a_User.id != "" && a_User.id == response.userId)
                    {
                        a_User.SetProfile(response.profile);
                        a_User.SetEmail(response.email);
                    }
                    // Runs after the update, so that the stored copy has the new profile when
                    // a_User is the current user. The name test also covers calls that pass no
                    // user, such as GetUserProfile2.
                    if (currentUser != null && (currentUser == a_User || currentUser.userName == response.userName))
                    {
                        UpdateUserInValueStore(currentUser);
                    }
                    return response;
                }
            ),
            a_Callback
        );

    /// <summary>Sends the profile's non-empty fields to both services, which use different field names.</summary>
    public static ScolaServerRequest SaveUserProfile(
        string a_UserID,
        string? a_Token,
        ScolaUserProfile a_Profile,
        ScolaServerCallback? a_Callback
    )
    {
        // Builds the pairs for either service. The parameters are the four field names that
        // differ: the first name goes out as "first_name" to one service and "firstName" to the
        // other. The gender must not be null, because it is lower-cased before OptionalField sees
        // it.
        string?[] Fields(string a_First, string a_Last, string a_Grade, string a_Birthday) =>
            [
                .. OptionalField(a_First, a_Profile.firstName),
                .. OptionalField(a_Last, a_Profile.lastName),
                .. OptionalField("email", a_Profile.email),
                .. OptionalField(a_Grade, a_Profile.gradeID),
                .. OptionalField(a_Birthday, a_Profile.birthdate),
                .. OptionalField("country", a_Profile.countryCode),
                .. OptionalField("avatar", a_Profile.avatar),
                .. OptionalField("gender", a_Profile.gender.ToLowerInvariant()),
            ];

        // Built first but sent second, because an exchange is given its successor when it is
        // created.
        Exchange onRest = new(
            $"{aleUrl}/user/update/{a_UserID}",
            Fields("firstName", "lastName", "grade", "birthday"),
            a_Reply => new ScolaServerResponse_SaveUserProfile(a_Reply.Object.Text("userName"), a_Reply.Object.Text("name"))
        );
        // The callback's typed response is built from the second reply, so it arrives after both
        // services have answered. The token goes to the first service alone.
        return Send(
            Exchange.Then(
                ActionUrl("update&created_by=A3"),
                [
                    "user_id",
                    a_UserID,
                    .. Fields("first_name", "last_name", "grade_id", "birthdate"),
                    .. OptionalField("token", a_Token),
                ],
                onRest
            ),
            a_Callback
        );
    }

    /// <summary>
    /// Checks for errors explicitly: all settings are optional, so an error reply would otherwise mean "no limits".
    /// </summary>
    public static void GetUserSettings(string a_UserID, Action<ScolaUserSettings>? a_OnSettings, Action<string>? a_OnError) =>
        PostAndParse(
            $"{aleUrl}/user/show",
            ["userName", a_UserID],
            a_Reply =>
                a_Reply.Object.ContainsKey("errors") || a_Reply.Object.ContainsKey("error")
                    ? throw new UnreadableReply("Errors returned from request.")
                    : ScolaUserSettings.FromReply(a_Reply.Object),
            a_OnSettings,
            a_OnError
        );

    /// <summary>
    /// A chain of one. The plain response means that the caller learns of success or failure but
    /// receives no data.
    /// </summary>
    public static ScolaServerRequest ChangeAUserSetting(
        string a_UserID,
        string a_Key,
        string a_Value,
        ScolaServerCallback? a_Callback
    ) => Send(SettingOf(a_UserID, a_Key, a_Value, new ScolaServerResponse()), a_Callback);

    /// <summary>Saves the settings one request at a time, stopping at the first failure.</summary>
    public static ScolaServerRequest SaveUserSettings(
        string a_UserID,
        ScolaUserSettings a_Settings,
        ScolaServerCallback? a_Callback
    )
    {
        // Build the chain backwards, because each exchange holds the next.
        IReplyOutcome chain = new ScolaServerResponse();
        // With settings A, B and C the loop wraps C, then B, then A, so A is sent first and C
        // leads to the plain response. Without Reverse they would go out last to first.
        foreach ((string key, string value) in a_Settings.ToDictionary().Reverse())
            chain = SettingOf(a_UserID, key, value, chain);
        // The cast relies on the loop having wrapped the initial response at least once, so the
        // settings must yield at least one entry.
        return Send((Exchange)chain, a_Callback);
    }

    /// <summary>
    /// The key is used twice, in the address and as the field name, so it must be the server's own
    /// name for the setting. a_Next is the next setting's exchange or the final response.
    /// </summary>
    static Exchange SettingOf(string a_UserID, string a_Key, string a_Value, IReplyOutcome a_Next) =>
        Exchange.Then($"{aleUrl}/user/{a_Key}/{a_UserID}", [a_Key, a_Value], a_Next);

    /// <summary>Like GetUserProfile, for a caller that wants only the profile.</summary>
    public static void GetUserProfile2(string a_UserID, Action<ScolaUserProfile>? a_OnResponse, Action<string>? a_OnError) =>
        GetUserProfile(
            null,
            a_UserID,
            (_, a_Response) =>
            {
                // A failure arrives through the same callback as some other response type, so the
                // type test separates the two outcomes.
                if (a_Response is ScolaServerResponse_GetUserProfile found)
                    a_OnResponse?.Invoke(found.profile);
                else
                    a_OnError?.Invoke(a_Response.Error);
            }
        );
}
