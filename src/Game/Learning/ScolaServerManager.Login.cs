using System.Net;

namespace Pobbles.Game;

/// <summary>The server knows the user but does not let it in yet: by the code, the game asks for what is missing.</summary>
public sealed record ScolaServerResponse_Login_Failure(int ErrorCode, ScolaUser ScolaUser, bool SendNewsletters, bool AcceptTerms)
    : ScolaServerResponse;

/// <summary>An account of the single sign-on service, now known to the learning server too.</summary>
public sealed record ScolaServerResponse_UserLoginRegisQC(ScolaUser scolaUser) : ScolaServerResponse;

/// <summary>
/// A server on this computer sends no letter, but <see cref="ScolaServerManager.ChangePassword"/> takes a new password with this
/// token in the place of the old one.
/// </summary>
/// <param name="NeedsEmail">Of a grown-up's account: the token serves only with the account's e-mail address behind it.</param>
public sealed record NewPasswordPermit(string UserName, string Token, bool NeedsEmail)
{
    /// <summary>No log may show the token.</summary>
    public override string ToString() => UserName;
}

public sealed partial class ScolaServerManager
{
    /// <summary>Signs a user in, without making it the current one. Without somebody to hear of a failure, the player reads it.</summary>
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

        Ask(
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
            (a_Text, _) => $"Login Error parsing server return:{a_Text}",
            "Login Error :"
        );
    }

    /// <summary>Opens the account of another user; the first reply says for which session.</summary>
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

        void Open(ReplyObject a_Session) =>
            Ask(
                ActionUrl("loginforkq"),
                ["user_name", a_UserName, "special_id", a_Session.Text("special_id"), "token", a_Session.Text("token")],
                a_Reply =>
                    ResultsOrRefusal(a_Reply, TOKEN_ERROR, TOKEN_ERROR) is ReplyObject results
                        ? new ScolaUser(
                            results.Text("user_id"),
                            a_UserName,
                            results.Text("email"),
                            results.Text("token"),
                            "",
                            UserTypeIn(results)
                        )
                        : throw new UnreadableReply(
                            $"{TOKEN_ERROR}Error parsing server return\n{LogText.WithoutSecrets(a_Reply.Text)}"
                        ),
                a_OnLogin,
                a_OnError,
                a_Unanswered: "Admin Login Auth Error :"
            );

        Ask(
            ActionUrl("specialuser"),
            ["user_name", a_Administrator, "password", a_EncryptedPassword],
            a_Reply =>
                ResultsOrRefusal(a_Reply, "", "Admin Login Auth Error:\n") is List<object?> and [ReplyObject session, ..]
                    ? session
                    : throw new UnreadableReply(
                        $"Admin Login Auth Error\nError parsing server return:{LogText.WithoutSecrets(a_Reply.Text)}"
                    ),
            Open,
            a_OnError,
            a_Unanswered: "Admin Login Connection Error\n"
        );
    }

    /// <summary>What comes before the words of a refusal, and before the complaint about a reply that has neither.</summary>
    static object? ResultsOrRefusal(Reply a_Reply, string a_Refused, string a_Empty) =>
        a_Reply.Value switch
        {
            ReplyObject reply when reply.GetValueOrDefault("error") is ReplyObject error => throw new UnreadableReply(
                a_Refused
                    + string.Join(
                        "\n",
                        new[] { error.Text("message"), error.Text("description") }.Where(a_Text => a_Text != "").Distinct()
                    )
            ),
            ReplyObject reply => reply.GetValueOrDefault("results") ?? throw new UnreadableReply($"{a_Empty}No result returned."),
            _ => null,
        };

    static void ShowLoginError(string a_Title, string a_Error) =>
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(a_Title, a_Error, "Ok");

    /// <summary>Asks for a letter to the user; what the server answers is handed on as it is.</summary>
    public static void ForgotPassword(string a_UserName, Action<string>? a_OnComplete, Action<string>? a_OnError) =>
        postTo(ActionUrl("forgetpassword"), ["user_name", a_UserName], a_OnComplete, a_OnError);

    /// <summary>What the answer to <see cref="ForgotPassword"/> allows besides the letter; none from a server that sends one.</summary>
    public static NewPasswordPermit? NewPasswordPermitIn(string a_Answer) =>
        (MiniJSON.jsonDecode(a_Answer) as ReplyObject)?.GetValueOrDefault("results") is ReplyObject results
        && results.Text("new_password_token") is { Length: > 0 } token
            ? new(results.Text("user_name"), token, results.IsTrue("needs_email"))
            : null;

    /// <summary>Brings an account of the single sign-on service to the learning server.</summary>
    public static ScolaServerRequest LoginQCRegUser(ScolaRegistration a_New, ScolaServerCallback? a_Callback) =>
        Register("loginwithqc", a_New, (a_User, _) => new ScolaServerResponse_UserLoginRegisQC(a_User), a_Callback);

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

    /// <summary>The server expects these texts escaped once more than the form does.</summary>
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
