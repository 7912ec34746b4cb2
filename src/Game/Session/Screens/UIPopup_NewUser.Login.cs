/*
 * Turns the reply to a registration into a running login, and handles whatever can go wrong on the
 * way. MainScreen_OnRegistrationResult takes the new account out of the reply and passes it to
 * LogIn, whose outcome arrives in OnResponse_AuthenticateScolaUser. From there the player reaches
 * the game, retries, or asks for another email, and the dialog shown after that email offers the
 * same choices again. Cancelling ends in GiveUp. Both response handlers call EndWait first, to
 * match the Wait shown when their request was sent.
 */
namespace Pobbles.Game;

// Logs in a newly registered account. If that fails, offers to resend the verification email.
public sealed partial class UIPopup_NewUser
{
    const string AUTHENTICATION_FAILURE = "Authentication Failure",
        TRY_AGAIN = "\n\nPlease try again.",
        RESEND = "Re-send Verification Email";

    /// <summary>
    /// Serves both the child form here and the parent form opened by
    /// MainScreen_OnRegisterNewUserClicked. The error argument takes precedence over anything the
    /// reply says.
    /// </summary>
    void MainScreen_OnRegistrationResult(ScolaServerResponse? a_Reply, bool a_RememberUser, bool a_IsAutoLogin, string? a_Error)
    {
        ScolaUser? user = a_Reply switch
        {
            ScolaServerResponse_RegisterUser { Failed: false } registered => registered.scolaUser,
            ScolaServerResponse_UserLoginRegisQC { Failed: false } registered => registered.scolaUser,
            _ => null,
        };
        // When the login starts, OnResponse_AuthenticateScolaUser takes over. When it is refused,
        // the code falls through to a failure message.
        if (user != null && LogIn(user, a_RememberUser))
            return;
        if (!string.IsNullOrEmpty(a_Error))
            ShowFailure(a_Error + TRY_AGAIN);
        else if (user != null)
            ShowFailure("Failed to authenticate user");
        else if (a_Reply is { Failed: false })
            ShowFailure("An invalid response was received from the Quenta Connect server");
        else if (a_Reply is { Error: not "" })
            ShowFailure(a_Reply.Error);
        else
            Open();

        // Dismissing the message opens the form again, so the child can correct the entries.
        void ShowFailure(string a_Text) => ShowMessage(AUTHENTICATION_FAILURE, a_Text, Open);
    }

    /// <summary>Returns false if another login is in progress.</summary>
    bool LogIn(ScolaUser a_User, bool a_RememberUser)
    {
        // The password goes on just as the account object holds it, without a call to Encrypt,
        // which the registration form already applied to what was typed.
        bool hasStarted = MainMenuManager.AuthenticateScolaUser(
            a_User.userName,
            a_User.password,
            a_User.email,
            a_User.FacebookUserID,
            "",
            ScolaUserLoginMethod.QuentaConnect,
            OnResponse_AuthenticateScolaUser,
            a_RememberUser,
            false
        );
        if (hasStarted)
            UIPopup_LoadingScreen.Wait("Logging in using Quenta Connect");
        return hasStarted;
    }

    void OnResponse_AuthenticateScolaUser(ScolaUser? a_ScolaUser, bool a_RememberUser, bool a_IsAutoLogin, string? a_Error)
    {
        UIPopup_LoadingScreen.EndWait();
        if (string.IsNullOrEmpty(a_Error))
        {
            MainMenuManager.Instance?.OnLoginDefaultBehaviour(a_ScolaUser, a_RememberUser, a_IsAutoLogin, a_Error);
            Close();
            return;
        }
        // Captures the error, so that cancelling after a refused retry still reports why the login
        // failed.
        void Cancel() => GiveUp(a_Error);
        UIPopup_GenericPopup.Instance?.Show2ButtonPopup(
            AUTHENTICATION_FAILURE,
            a_Error + TRY_AGAIN,
            "Retry",
            RESEND,
            () => Retry(Cancel),
            ResendVerification,
            Cancel
        );
    }

    /// <summary>
    /// Repeats the last attempt with its stored credentials. If no attempt can be started, the
    /// caller's cancel action runs instead, so the player is not left without a screen.
    /// </summary>
    void Retry(Action a_OnRefused)
    {
        if (MainMenuManager.RetryLastAuthenticateScolaUserAttempt(OnResponse_AuthenticateScolaUser))
            UIPopup_LoadingScreen.Wait("Retrying Quenta Connect login");
        else
            a_OnRefused();
    }

    /// <summary>Closes this popup and lets <see cref="MainMenuManager"/> show the error.</summary>
    void GiveUp(string? a_Error)
    {
        Close();
        MainMenuManager.Instance?.OnLoginDefaultBehaviour(null, false, false, a_Error);
    }

    void ResendVerification()
    {
        UIPopup_LoadingScreen.Wait("Re-sending verification email");
        ScolaServerManager.ResendEmailVerification(
            MainMenuManager.LastUserLoginObjectUserName ?? "",
            (_, a_Response) => OnResponse_ResendEmailVerification(a_Response)
        );
    }

    void OnResponse_ResendEmailVerification(ScolaServerResponse? a_Response)
    {
        UIPopup_LoadingScreen.EndWait();
        // Result must be true as well: a reply that arrived without failing can still say that no
        // email was sent.
        if (a_Response is ScolaServerResponse_ResendEmailVerification { Failed: false, Result: true } sent)
        {
            void Cancel() => GiveUp(null);
            UIPopup_GenericPopup.Instance?.Show2ButtonPopup(
                "Verification Email Sent",
                sent.Message,
                "Retry Login",
                RESEND,
                () => Retry(Cancel),
                ResendVerification,
                Cancel
            );
            return;
        }
        // The order matters. A server error text wins; a failed reply without one counts as
        // unknown, and only a reply of another type that did not fail is called invalid.
        string reason = a_Response switch
        {
            null => "No response was received from the server.",
            { Error: not "" } => a_Response.Error,
            { Failed: true } or ScolaServerResponse_ResendEmailVerification => "An unknown error occurred.",
            _ => "An invalid response was received from the server.",
        };
        ShowMessage(
            "Request Failed",
            $"Request to re-send verification email failed for the following reason:\n\n{reason}{TRY_AGAIN}",
            Close
        );
    }
}
