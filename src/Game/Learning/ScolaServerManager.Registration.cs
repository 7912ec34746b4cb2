/*
 * Registers accounts and checks whether a name or address may be used for one. The RegisterUser
 * family packs its arguments into a ScolaRegistration, which supplies both the request's fields
 * and the local ScolaUser, and passes it to Register. Register checks the first reply and uses the
 * ID found there in a second request, so the typed response is delivered after both.
 * RegisterUserbyParent follows the same two steps with its own fields, while ParentSSORegistration
 * and ResendEmailVerification describe one request each. The name and email checks go through
 * PostAndParse and yield a bool.
 */
using System.Runtime.CompilerServices;

namespace Pobbles.Game;

/// <summary>
/// The user is built from the registration's details plus the ID the server assigned, not from a
/// profile sent back by the server. lmsMessage is the "message" text of the first reply.
/// </summary>
public sealed record ScolaServerResponse_RegisterUser(ScolaUser scolaUser, string lmsMessage) : ScolaServerResponse
{
    /// <summary>
    /// Filled from the first reply's "login_session_id", which Register has already demanded by
    /// then.
    /// </summary>
    public string LoginSessionKey { get; init; } = "";
}

/// <summary>
/// parentId repeats the ID the caller passed in and is not read from the reply.
/// </summary>
public sealed record ScolaServerResponse_RegisterByParent(ScolaUser scolaUser, string parentId) : ScolaServerResponse;

/// <param name="EmailConfirmed">Taken from the reply's "need_confirmation" field: true unless that is "false".</param>
public sealed record ScolaServerResponse_ParentSSORegistration(
    ScolaUser ScolaUser,
    bool Status,
    bool ShowSuccess,
    bool EmailConfirmed,
    bool RememberUser,
    bool IsAutoLogin
) : ScolaServerResponse;

/// <param name="ErrorCode">The server's error code if it rejected the request, otherwise 0.</param>
public sealed record ScolaServerResponse_ResendEmailVerification(string UserName, bool Result, int ErrorCode, string Message)
    : ScolaServerResponse;

/// <summary>The details of an account to register.</summary>
public sealed record ScolaRegistration(string UserName, string? EncryptedPassword, ScolaUserType UserType, string? Email = null)
{
    /// <summary>
    /// Sent for parents. UserWith also copies this ID to the local user, but not the token.
    /// </summary>
    public string? FacebookUserID { get; init; }
    public string? FacebookToken { get; init; }
    public bool SendReportsAndNewsletters { get; init; }
    public bool AcceptTerms { get; init; }
    /// <summary>
    /// Used in the child branch of Fields and ignored for other user types.
    /// </summary>
    public string? GradeID { get; init; }
    /// <summary>
    /// Copied to the local user, and read by Register to tell analytics whether this was a Facebook
    /// sign-up. It is not among the fields sent.
    /// </summary>
    public ScolaUserLoginMethod LoginMethod { get; init; } = ScolaUserLoginMethod.QuentaConnect;

    /// <summary>
    /// A flat list in which each name is followed by its value, so add or remove entries in pairs.
    /// The user type goes out as its enum number, so renumbering ScolaUserType would change the
    /// request. A type other than child or parent sends the common fields alone.
    /// </summary>
    internal string?[] Fields =>
        [
            "user_name",
            UserName,
            "password",
            EncryptedPassword,
            "user_type",
            $"{(int)UserType}",
            .. ScolaServerManager.DeviceFields,
            "device_token",
            "",
            .. UserType switch
            {
                ScolaUserType.child => ["grade", GradeID],
                ScolaUserType.parent =>
                [
                    "email",
                    Email,
                    "newsletter",
                    SendReportsAndNewsletters ? "1" : "0",
                    "terms",
                    AcceptTerms ? "1" : "0",
                    "fbid",
                    FacebookUserID,
                    "fbtoken",
                    FacebookToken,
                ],
                _ => Array.Empty<string?>(),
            },
        ];

    /// <summary>Keeps the password out of logs.</summary>
    public override string ToString() => UserName;

    /// <summary>
    /// Combines what the caller supplied with the server's ID, so no further request is needed to
    /// obtain a user object. The password stays null for a Facebook sign-up.
    /// </summary>
    internal ScolaUser UserWith(string a_Id) =>
        new(a_Id, UserName, Email, "", EncryptedPassword, UserType, LoginMethod, FacebookUserID);
}

// Registration: the older service creates the account and returns its ID, then the REST service creates a user with that ID.
public sealed partial class ScolaServerManager
{
    /// <summary>
    /// a_Answer turns the new user and the first reply's results into the typed response. The
    /// compiler fills a_Name with the calling method's name, and it is passed on explicitly, so
    /// Send is given "RegisterUser" and not "Register".
    /// </summary>
    static ScolaServerRequest Register(
        string a_Action,
        ScolaRegistration a_New,
        Func<ScolaUser, ReplyObject, ScolaServerResponse> a_Answer,
        ScolaServerCallback? a_Callback,
        [CallerMemberName] string a_Name = ""
    )
    {
        // Set by Read and seen by the callback below through their shared closure. It stays null
        // if the first reply is refused or cannot be read.
        ScolaUser? user = null;

        IReplyOutcome Read(Reply a_Reply)
        {
            ReplyObject results = a_Reply.Results;
            // A parent's registration reply may leave out the name, and the requested one then
            // stands in for it. For a child, or under another action, the name must be there.
            bool isNameOptional = a_Action == "registration" && a_New.UserType == ScolaUserType.parent;
            string name = isNameOptional ? results.Text("user_name", a_New.UserName) : results.Needed<string>("user_name");
            // An exact, case-sensitive match. It passes by itself when the fallback was used, but
            // a name that the server did send back must still agree, even for a parent.
            if (name != a_New.UserName)
            {
                throw new UnreadableReply($"Retrieved Username: [{name}] does not match requested Username: [{a_New.UserName}].");
            }
            string id = results.Needed<string>("user_id");
            // Called for its check alone, so that a reply without a session does not count as a
            // registration.
            results.Needed<string>("login_session_id");
            // Assign before returning, because a_Answer puts this same user in the response and
            // the callback reports it to analytics.
            user = a_New.UserWith(id);
            // The REST service is given the ID as "userName", not the name the user chose.
            // a_Answer runs now, while the first reply is at hand, but its response is held as the
            // outcome of the second request. That request is a separate exchange, so it needs its
            // own timeout.
            return Exchange.Then($"{aleUrl}/user/create", ["userName", id], a_Answer(user, results)) with
            {
                TimeoutSeconds = FORM_TIMEOUT_SECONDS,
            };
        }

        return Send(
            new(ActionUrl(a_Action), a_New.Fields, Read) { TimeoutSeconds = FORM_TIMEOUT_SECONDS },
            (a_Request, a_Response) =>
            {
                // Both tests are needed. The user is already set when the second request fails,
                // and that must not be counted as a registration. The null test covers a response
                // that came without Read having got as far as the user.
                if (!a_Response.Failed && user != null)
                {
                    AnalyticsManager.Register(user, a_New.LoginMethod == ScolaUserLoginMethod.Facebook);
                }
                // Runs on success and failure alike, after analytics has been told.
                a_Callback?.Invoke(a_Request, a_Response);
            },
            a_Name
        );
    }

    /// <summary>
    /// The action name is also what lets Register accept a parent's reply without a name, so
    /// changing it here means changing that test too.
    /// </summary>
    public static ScolaServerRequest RegisterUser(ScolaRegistration a_New, ScolaServerCallback? a_Callback) =>
        Register(
            "registration",
            a_New,
            (a_User, a_Results) =>
                new ScolaServerResponse_RegisterUser(a_User, a_Results.Text("message"))
                {
                    LoginSessionKey = a_Results.Text("login_session_id"),
                },
            a_Callback
        );

    /// <summary>
    /// Adapts a pair of delegates to the single callback that Register takes, for the variants that
    /// return no request. Either delegate may be null.
    /// </summary>
    static ScolaServerCallback ToRegisterCallback(
        Action<ScolaServerResponse_RegisterUser>? a_OnResponse,
        Action<string>? a_OnError
    ) =>
        (_, a_Response) =>
        {
            // A failure comes as another response type, so anything but a RegisterUser response
            // goes to the error delegate as text.
            if (a_Response is ScolaServerResponse_RegisterUser registered)
                a_OnResponse?.Invoke(registered);
            else
                a_OnError?.Invoke(a_Response.Error);
        };

    /// <summary>
    /// The email is kept in the local user but not sent, because the child branch of Fields adds
    /// the grade alone.
    /// </summary>
    public static ScolaServerRequest RegisterChildUserViaQuentaConnect(
        string a_UserName,
        string a_EncryptedPassword,
        string? a_GradeID,
        string? a_Email,
        ScolaServerCallback? a_Callback
    ) => RegisterUser(new(a_UserName, a_EncryptedPassword, ScolaUserType.child, a_Email) { GradeID = a_GradeID }, a_Callback);

    /// <summary>
    /// Registers the same kind of account as RegisterChildUserViaQuentaConnect, without an email.
    /// It returns nothing, so the caller gets no handle on the request.
    /// </summary>
    public static void RegisterChildUser(
        string a_UserName,
        string a_EncryptedPassword,
        string? a_GradeID,
        Action<ScolaServerResponse_RegisterUser>? a_OnResponse,
        Action<string>? a_OnError
    ) =>
        RegisterUser(
            new(a_UserName, a_EncryptedPassword, ScolaUserType.child) { GradeID = a_GradeID },
            ToRegisterCallback(a_OnResponse, a_OnError)
        );

    /// <summary>
    /// The consent values and email are sent because the type is parent. The Facebook fields stay
    /// null and the login method keeps its default.
    /// </summary>
    public static void RegisterParentUserViaQuentaConnect(
        string a_UserName,
        string a_EncryptedPassword,
        string? a_Email,
        bool a_SendReportsAndNewsletters,
        bool a_AcceptTerms,
        Action<ScolaServerResponse_RegisterUser>? a_OnResponse,
        Action<string>? a_OnError
    ) =>
        RegisterUser(
            new(a_UserName, a_EncryptedPassword, ScolaUserType.parent, a_Email)
            {
                SendReportsAndNewsletters = a_SendReportsAndNewsletters,
                AcceptTerms = a_AcceptTerms,
            },
            ToRegisterCallback(a_OnResponse, a_OnError)
        );

    /// <summary>
    /// There is no password, so null is passed, and the Facebook ID and token are supplied instead.
    /// LoginMethod must be set explicitly, because with its default analytics would count this as
    /// an ordinary sign-up.
    /// </summary>
    public static ScolaServerRequest RegisterParentUserViaFacebook(
        string a_UserName,
        string a_FacebookUserID,
        string a_FacebookToken,
        string? a_Email,
        bool a_SendReportsAndNewsletters,
        bool a_AcceptTerms,
        ScolaServerCallback? a_Callback
    ) =>
        RegisterUser(
            new(a_UserName, null, ScolaUserType.parent, a_Email)
            {
                FacebookUserID = a_FacebookUserID,
                FacebookToken = a_FacebookToken,
                SendReportsAndNewsletters = a_SendReportsAndNewsletters,
                AcceptTerms = a_AcceptTerms,
                LoginMethod = ScolaUserLoginMethod.Facebook,
            },
            a_Callback
        );

    /// <summary>Registers a child's account on behalf of a parent.</summary>
    public static ScolaServerRequest RegisterUserbyParent(
        string a_UserName,
        string a_EncryptedPassword,
        string? a_Email,
        string a_ParentID,
        ScolaServerCallback? a_Callback
    )
    {
        // Worked out once because the same type number goes to both services.
        string type = $"{(int)ScolaUserType.child}";
        return Send(
            new(
                ActionUrl("stu_regist_by_parent"),
                [
                    "parent_id",
                    a_ParentID,
                    "user_name",
                    a_UserName,
                    "password",
                    a_EncryptedPassword,
                    "email",
                    a_Email,
                    "user_type",
                    type,
                ],
                a_Reply =>
                {
                    ReplyObject results = a_Reply.Results;
                    // A missing or empty ID is read as a sign that no account was made, and is
                    // reported as a taken name. For example, a "user_id" of "" throws, while "57"
                    // is bound to id and used below.
                    if (results.Text("user_id") is not { Length: > 0 } id)
                        throw new UnreadableReply("UserName is taken");
                    // Built before the second request, but it travels in that request's outcome,
                    // so the caller does not get it if the second step fails. The name falls back
                    // to the requested one if the reply has none.
                    ScolaUser child = new(
                        id,
                        results.Text("user_name", a_UserName),
                        a_Email,
                        "",
                        a_EncryptedPassword,
                        ScolaUserType.child,
                        ScolaUserLoginMethod.QuentaConnect
                    );
                    // Unlike Register, this also sends the email and user type to the REST
                    // service.
                    return Exchange.Then(
                        $"{aleUrl}/user/create",
                        ["userName", id, "email", a_Email, "type", type],
                        new ScolaServerResponse_RegisterByParent(child, a_ParentID)
                    );
                }
            ),
            a_Callback
        );
    }

    /// <summary>Creates a learning-server account for a parent who only has a single sign-on account.</summary>
    public static ScolaServerRequest ParentSSORegistration(
        string? a_UserID,
        string a_UserName,
        string? a_Email,
        string a_EncryptedPassword,
        string? a_FacebookUserID,
        ScolaUserLoginMethod a_Method,
        bool a_SendReportsAndNewsletters,
        bool a_AcceptTerms,
        bool a_RememberUser,
        bool a_IsAutoLogin,
        ScolaServerCallback? a_Callback
    ) =>
        Send(
            new(
                ActionUrl("ssoregistration"),
                [
                    "email",
                    a_Email,
                    "password",
                    a_EncryptedPassword,
                    "newsletter",
                    a_SendReportsAndNewsletters ? "1" : "0",
                    "terms",
                    a_AcceptTerms ? "1" : "0",
                ],
                a_Reply =>
                {
                    const string WHERE = " in node [results]";
                    ReplyObject results = a_Reply.Results;
                    // The flags must all be present, because the lenient reads below would hide a
                    // gap. A missing "need_confirmation", for instance, would read as something
                    // other than "false" and so make EmailConfirmed true.
                    foreach (string key in new[] { "status", "show_success", "need_confirmation" })
                        results.Needed<string>(key, WHERE);
                    // The reply supplies the three flags alone. The user and the last two values
                    // are the caller's own arguments, handed back so that the callback need not
                    // keep them. The user ID may be null here.
                    return new ScolaServerResponse_ParentSSORegistration(
                        new(
                            a_UserID,
                            a_UserName,
                            a_Email,
                            "",
                            a_EncryptedPassword,
                            ScolaUserType.parent,
                            a_Method,
                            a_FacebookUserID
                        ),
                        results.IsTrue("status"),
                        results.IsTrue("show_success"),
                        !results.Text("need_confirmation").Equals("false", StringComparison.OrdinalIgnoreCase),
                        a_RememberUser,
                        a_IsAutoLogin
                    );
                }
            ),
            a_Callback
        );

    public static ScolaServerRequest ResendEmailVerification(string a_UserName, ScolaServerCallback? a_Callback) =>
        Send(
            new(
                ActionUrl("resendmailverify"),
                ["user_name", a_UserName],
                a_Reply =>
                {
                    ReplyObject results = a_Reply.Results;
                    // Called for its check alone, so that a reply without a status is not mistaken
                    // for a refusal.
                    results.Needed<string>("status");
                    return new ScolaServerResponse_ResendEmailVerification(
                        a_UserName,
                        results.IsTrue("status"),
                        0,
                        results.Text("message", "Success")
                    );
                }
            )
            {
                // Turns a refusal with any code into this response type, unlike the token and
                // password handlers, which pick out particular codes.
                OnRefused = (a_Code, a_Error) =>
                    new ScolaServerResponse_ResendEmailVerification(a_UserName, false, a_Code, a_Error),
            },
            a_Callback
        );

    /// <summary>The callback receives true if the name is taken.</summary>
    public static void CheckUserNameExists(string a_UserName, Action<bool>? a_OnComplete, Action<string>? a_OnError = null) =>
        PostAndParse(
            ActionUrl("pcheckusername"),
            ["user_name", a_UserName],
            a_Reply =>
                a_Reply.Value is ReplyObject reply
                && StartsWith(reply, "response", "success")
                && StartsWith(reply, "userNameExists", "true"),
            a_OnComplete,
            a_OnError
        );

    /// <summary>The callback receives true if the address can be used for a new account.</summary>
    public static void CheckEmailValid(string a_Email, Action<bool>? a_OnComplete, Action<string>? a_OnError = null) =>
        PostAndParse(
            ActionUrl("pcheckemailvalid"),
            ["email", a_Email],
            a_Reply => a_Reply.Value is ReplyObject reply && StartsWith(reply, "userNameExists", "true"),
            a_OnComplete,
            a_OnError
        );

    /// <summary>
    /// Matches a prefix and ignores case, so "True" and "TRUE" both satisfy a test for "true", as
    /// does "true" followed by more text, while "false" does not.
    /// </summary>
    static bool StartsWith(ReplyObject a_Reply, string a_Key, string a_Start) =>
        a_Reply.Text(a_Key).StartsWith(a_Start, StringComparison.OrdinalIgnoreCase);
}
