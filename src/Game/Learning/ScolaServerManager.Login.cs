using System.Net;

namespace Pobbles.Game;

/// <summary>The server knows the user but requires another step first. The error code says which.</summary>
public sealed record ScolaServerResponse_Login_Failure(int ErrorCode, ScolaUser ScolaUser, bool SendNewsletters, bool AcceptTerms)
    : ScolaServerResponse;

/// <summary>A single sign-on account has been registered with the learning server.</summary>
public sealed record ScolaServerResponse_UserLoginRegisQC(ScolaUser scolaUser) : ScolaServerResponse
{
    public string LoginSessionKey { get; init; } = "";
}

/// <summary>
/// A password reset token from a local server, which sends no email. <see cref="ScolaServerManager.ChangePassword"/> accepts it
/// in place of the old password.
/// </summary>
/// <param name="NeedsEmail">True for an adult's account: the account's email address must be appended to the token.</param>
/// <param name="ParentName">
/// The user name of a linked child's parent, whose encrypted password must be appended to the token. Otherwise empty.
/// </param>
public sealed record NewPasswordPermit(string UserName, string Token, bool NeedsEmail, string ParentName = "")
{
    /// <summary>Keeps the token out of logs.</summary>
    public override string ToString() => UserName;
}

public sealed partial class ScolaServerManager
{
    /// <summary>
    /// Logs a user in without making them the current user. Without an error callback, errors are shown in a popup.
    /// </summary>
    public static void Login(
        string a_UserName,
        string a_EncryptedPassword,
        string? a_Email,
        string? a_FacebookUserID,
        string? a_FacebookToken,
        ScolaUserLoginMethod a_Method,
        Action<ScolaUser> a_OnLogin,
        Action<ScolaServerResponse>? a_OnError = null
    )
    {
        a_OnError ??= a_Failure => ShowLoginError("Error Logging In", a_Failure.Error);

        object Read(Reply a_Reply)
        {
            ReplyObject reply = a_Reply.Object;
            ReplyObject? refusal = reply.GetValueOrDefault("error") as ReplyObject;
            string description = refusal?.Text("description") ?? "";
            if (!reply.ContainsKey("results"))
                return ScolaServerResponse.FromError(description);
            ReplyObject results = a_Reply.Results;
            ScolaUser user = new(
                results.Text("user_id"),
                results.Text("user_name", a_UserName),
                results.Text("email", a_Email ?? ""),
                results.Text("token"),
                a_EncryptedPassword,
                UserTypeIn(results),
                a_Method,
                a_FacebookUserID
            );
            return refusal == null
                ? user
                : new ScolaServerResponse_Login_Failure(
                    refusal.Needed<int>("code"),
                    user,
                    results.Text("newsletters") == "1",
                    results.Text("terms") == "1"
                )
                {
                    Error = description,
                };
        }

        PostAndParse(
            ActionUrl("login"),
            [
                "user_name",
                a_UserName,
                "password",
                a_EncryptedPassword,
                "version",
                plxBuildInfo.FullBuildVersion,
                "loginflag",
                "m",
                "email",
                a_Email,
                "fbid",
                a_FacebookUserID,
                "fbtoken",
                a_FacebookToken,
                .. DeviceFields,
            ],
            Read,
            a_Outcome =>
            {
                if (a_Outcome is ScolaUser user)
                    a_OnLogin(user);
                else
                    a_OnError((ScolaServerResponse)a_Outcome);
            },
            a_Error => a_OnError(ScolaServerResponse.FromError(a_Error)),
            _ => Reply.UNREADABLE,
            "Login Error :"
        );
    }

    /// <summary>
    /// Logs in as another user: first authenticates the administrator, then opens the user's account with that session.
    /// </summary>
    public static void AdminLogin(
        string a_Administrator,
        string a_EncryptedPassword,
        string a_UserName,
        Action<ScolaUser> a_OnLogin,
        Action<string>? a_OnError = null
    )
    {
        const string TOKEN_ERROR = "Login with Admin Token Error:\n";
        a_OnError ??= a_Error => ShowLoginError("Admin Login Error", a_Error);

        ScolaUser ReadUser(Reply a_Reply)
        {
            if (ResultsIn(a_Reply, TOKEN_ERROR) is not ReplyObject results)
                throw new UnreadableReply(TOKEN_ERROR + Reply.UNREADABLE);
            return new(
                results.Text("user_id"),
                a_UserName,
                results.Text("email"),
                results.Text("token"),
                "",
                UserTypeIn(results)
            );
        }

        static ReplyObject ReadSession(Reply a_Reply)
        {
            if (ResultsIn(a_Reply, "Admin Login Auth Error:\n") is List<object?> and [ReplyObject session, ..])
                return session;
            throw new UnreadableReply("Admin Login Auth Error:\n" + Reply.UNREADABLE);
        }

        void Open(ReplyObject a_Session) =>
            PostAndParse(
                ActionUrl("loginforkq"),
                ["user_name", a_UserName, "special_id", a_Session.Text("special_id"), "token", a_Session.Text("token")],
                ReadUser,
                a_OnLogin,
                a_OnError,
                a_TransportErrorPrefix: "Admin Login Auth Error :"
            );

        PostAndParse(
            ActionUrl("specialuser"),
            ["user_name", a_Administrator, "password", a_EncryptedPassword],
            ReadSession,
            Open,
            a_OnError,
            a_TransportErrorPrefix: "Admin Login Connection Error\n"
        );
    }

    /// <summary>Returns the reply's "results", or null if the reply is not an object.</summary>
    static object? ResultsIn(Reply a_Reply, string a_ErrorPrefix) =>
        a_Reply.Value is ReplyObject reply
            ? reply.GetValueOrDefault("results") ?? throw new UnreadableReply($"{a_ErrorPrefix}No result returned.")
            : null;

    static void ShowLoginError(string a_Title, string a_Error) =>
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(a_Title, a_Error, "Okay");

    /// <summary>Requests a password reminder email. The callback receives the raw reply.</summary>
    public static void ForgotPassword(string a_UserName, Action<string>? a_OnComplete, Action<string>? a_OnError) =>
        postTo(ActionUrl("forgetpassword"), ["user_name", a_UserName], a_OnComplete, a_OnError);

    /// <summary>
    /// Extracts the reset token from a <see cref="ForgotPassword"/> reply. Null if the server sends an email instead.
    /// </summary>
    public static NewPasswordPermit? NewPasswordPermitIn(string a_Answer)
    {
        ReplyObject? reply = MiniJSON.jsonDecode(a_Answer) as ReplyObject;
        if (reply?.GetValueOrDefault("results") is not ReplyObject results)
            return null;
        string token = results.Text("new_password_token");
        return token == ""
            ? null
            : new(results.Text("user_name"), token, results.IsTrue("needs_email"), results.Text("needs_password_of"));
    }

    /// <summary>Registers an existing single sign-on account with the learning server.</summary>
    public static ScolaServerRequest LoginQCRegUser(ScolaRegistration a_New, ScolaServerCallback? a_Callback) =>
        Register(
            "loginwithqc",
            a_New,
            (a_User, a_Results) =>
                new ScolaServerResponse_UserLoginRegisQC(a_User) { LoginSessionKey = a_Results.Text("login_session_id") },
            a_Callback
        );

    public static ScolaServerRequest LoginParentUserViaQuentaConnect(
        string a_UserName,
        string a_EncryptedPassword,
        string? a_Email,
        bool a_SendReportsAndNewsletters,
        bool a_AcceptTerms,
        ScolaServerCallback? a_Callback
    ) =>
        LoginQCRegUser(
            new(a_UserName, a_EncryptedPassword, ScolaUserType.parent, a_Email)
            {
                SendReportsAndNewsletters = a_SendReportsAndNewsletters,
                AcceptTerms = a_AcceptTerms,
            },
            a_Callback
        );

    static ScolaUserType UserTypeIn(ReplyObject a_User) => (ScolaUserType)DictHelper.GetValue(a_User, "user_type", 0);

    /// <summary>The server expects these values to be URL-encoded in addition to the form's own encoding.</summary>
    internal static string?[] DeviceFields =>
        [
            "device_id",
            WebUtility.UrlEncode(Device.Id),
            "device_type",
            WebUtility.UrlEncode(Device.Name),
            "device_model",
            WebUtility.UrlEncode(Device.Model),
            "os_version",
            WebUtility.UrlEncode(Device.System),
        ];
}
