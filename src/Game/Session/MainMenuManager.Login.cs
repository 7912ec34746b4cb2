/*
 * Sends login attempts to the learning server and turns each answer into a callback, a popup or a
 * parent registration. AuthenticateScolaUser stores the attempt in s_AttemptInProgress and passes
 * the same object to the response handlers, which go on only if it still equals that field.
 * EndAttempt clears the field and reports to the caller. s_LastUserLoginObject outlives the
 * attempt so that a retry can reuse the credentials, and Forget drops both.
 */
namespace Pobbles.Game;

// Logging in to the learning server. Only one attempt runs at a time.
public sealed partial class MainMenuManager
{
    const string NO_RESPONSE_MESSAGE = "No response was received from the server. Please try again.";
    const int PARENT_NOT_REGISTERED = 404;

    /// <summary>The credentials and result callback of a login attempt.</summary>
    sealed record UserLoginObject(
        string UserName,
        string EncryptedPassword,
        string? Email,
        string? FacebookUserID,
        string? FacebookTokenString,
        ScolaUserLoginMethod LoginMethod,
        bool RememberUser,
        bool IsAutoLogin,
        LoginResult OnLoginResultE
    );

    /// <summary>Kept for the "Retry" button until the next scene load.</summary>
    static UserLoginObject? s_LastUserLoginObject;

    /// <summary>While this is set, new attempts are rejected. Responses to any other attempt are ignored.</summary>
    static UserLoginObject? s_AttemptInProgress;

    public static string? LastUserLoginObjectUserName => s_LastUserLoginObject?.UserName;
    public static bool IsLoginInProgress => s_AttemptInProgress != null;

    /// <summary>Starts a login and reports its result to the callback. Returns false if another attempt is in progress.</summary>
    public static bool AuthenticateScolaUser(
        string a_Username,
        string a_PasswordEncrypted,
        string? a_Email,
        string? a_FacebookUserID,
        string? a_FacebookToken,
        ScolaUserLoginMethod a_LoginMethod,
        LoginResult? a_OnLoginResultE,
        bool a_RememberUser,
        bool a_IsAutoLogin
    )
    {
        // Neither case calls the callback, so the caller learns of the rejection from the returned
        // false. An attempt already running keeps its field and can still finish.
        if (IsLoginInProgress || a_OnLoginResultE == null)
        {
            CloseLoadingScreen();
            Log.Error(
                IsLoginInProgress
                    ? "[MainMenuManager] Login attempt already in progress! Aborting..."
                    : "[MainMenuManager] No post-login callback specified! Aborting..."
            );
            return false;
        }
        Log.Info($"AuthenticateScolaUser({a_Username},{a_Email},{a_FacebookUserID},{a_LoginMethod}...)");
        UserLoginObject attempt = new(
            a_Username,
            a_PasswordEncrypted,
            a_Email,
            a_FacebookUserID,
            a_FacebookToken,
            a_LoginMethod,
            a_RememberUser,
            a_IsAutoLogin,
            a_OnLoginResultE
        );
        // Both fields are set before the request is sent, so that a response finds its attempt
        // even if it arrives during the Login call.
        s_AttemptInProgress = attempt;
        s_LastUserLoginObject = attempt;
        ScolaServerManager.Login(
            a_Username,
            a_PasswordEncrypted,
            a_Email,
            a_FacebookUserID,
            a_FacebookToken,
            a_LoginMethod,
            a_User => OnResponse_AuthenticateScolaUser(attempt, a_User),
            a_Response => OnLoginRefused(attempt, a_Response)
        );
        return true;
    }

    /// <summary>Repeats the last login attempt. Returns false if there was none in this scene.</summary>
    public static bool RetryLastAuthenticateScolaUserAttempt(LoginResult? a_OnLoginResultE)
    {
        if (a_OnLoginResultE == null || s_LastUserLoginObject is not { } last)
            return false;
        // Without this, AuthenticateScolaUser would reject the retry while an unanswered attempt
        // is still stored. The retry becomes the last attempt in its turn, so it can be repeated
        // too, and it no longer counts as an automatic login.
        s_AttemptInProgress = null;
        return AuthenticateScolaUser(
            last.UserName,
            last.EncryptedPassword,
            last.Email,
            last.FacebookUserID,
            last.FacebookTokenString,
            last.LoginMethod,
            a_OnLoginResultE,
            last.RememberUser,
            false
        );
    }

    /// <summary>Abandons logins, loads and gifts in progress, so that a restart neither waits for them nor goes on with them.</summary>
    internal static void Forget()
    {
        // A response that arrives later finds null here, fails the comparison in its handler and
        // is dropped. The routines need an explicit stop because they run on StaticBehaviourEvents
        // and outlive the scene.
        s_AttemptInProgress = null;
        s_LastUserLoginObject = null;
        s_GiftBeingProcessed = null;
        s_SessionInitialisation?.Stop();
        s_ExtendedDataLoad?.Stop();
        s_GiftPass?.Stop();
    }

    static void OnResponse_AuthenticateScolaUser(UserLoginObject a_Attempt, ScolaUser a_User)
    {
        if (a_Attempt != s_AttemptInProgress)
            return;
        CloseLoadingScreen();
        EndAttempt(a_User, a_Attempt.RememberUser, a_Attempt.IsAutoLogin, null);
    }

    /// <summary>
    /// Takes the callback from the stored attempt, so it must run while s_AttemptInProgress is
    /// still set; with null it calls nothing. Failures are reported with a null user, an error text
    /// and both flags false.
    /// </summary>
    static void EndAttempt(ScolaUser? a_User, bool a_RememberUser, bool a_IsAutoLogin, string? a_Error)
    {
        // Clear the attempt first, because the callback may start another.
        LoginResult? callback = s_AttemptInProgress?.OnLoginResultE;
        s_AttemptInProgress = null;
        callback?.Invoke(a_User, a_RememberUser, a_IsAutoLogin, a_Error);
    }

    /// <summary>
    /// Handles a refusal by its type and error code. The cases are tried from top to bottom, so the
    /// two with a fixed ErrorCode must stay above the one that matches the remaining login
    /// failures.
    /// </summary>
    static void OnLoginRefused(UserLoginObject a_Attempt, ScolaServerResponse? a_Response)
    {
        if (a_Attempt != s_AttemptInProgress)
            return;
        CloseLoadingScreen();
        switch (a_Response)
        {
            case null:
                EndAttempt(null, false, false, NO_RESPONSE_MESSAGE);
                break;
            case ScolaServerResponse_Login_Failure
            {
                ErrorCode: Constants.SCOLASERVER_ERROR_CODE_TUTORIX_PASSWORD_DOES_NOT_MATCH_QC_PASSWORD
            } failure:
                s_AttemptInProgress = null;
                // The password screen takes over from here, so the login callback is not called.
                // If that screen reports an error, the main menu opens; a null or empty error
                // opens nothing.
                UIPopup_UserLogin.Instance?.OpenAtSyncQuentaConnectPasswordScreen(
                    failure.ScolaUser.userName,
                    (_, _, _, a_Error) =>
                    {
                        if (!string.IsNullOrEmpty(a_Error))
                            UIPopup_MainMenu.Instance?.Open();
                    }
                );
                break;
            case ScolaServerResponse_Login_Failure { ErrorCode: PARENT_NOT_REGISTERED } failure:
                // The attempt stays in progress during the registration: new logins are rejected
                // until the answer arrives, and OnResponse_ParentSSORegistration can still match
                // that answer to this attempt.
                ScolaServerManager.ParentSSORegistration(
                    failure.ScolaUser.id,
                    a_Attempt.UserName,
                    a_Attempt.Email,
                    a_Attempt.EncryptedPassword,
                    a_Attempt.FacebookUserID,
                    a_Attempt.LoginMethod,
                    failure.SendNewsletters,
                    failure.AcceptTerms,
                    a_Attempt.RememberUser,
                    a_Attempt.IsAutoLogin,
                    (_, a_Answer) => OnResponse_ParentSSORegistration(a_Attempt, a_Answer)
                );
                break;
            case ScolaServerResponse_Login_Failure failure:
                Log.Error($"[MainMenuManager] Login attempt encountered the error: [{failure.Error}]");
                EndAttempt(null, false, false, failure.Error);
                break;
            default:
                // The login callback is not called here, because the popup shows the error and
                // leads back to the menu by itself.
                s_AttemptInProgress = null;
                Log.Error($"[MainMenuManager] Login attempt encountered the error: [{a_Response.Error}]");
                UIPopup_GenericPopup.Instance?.Show1ButtonPopup(
                    "Login Failed",
                    $"{a_Response.Error}\n\nPlease try again later.",
                    "Okay",
                    OpenMainMenu,
                    OpenMainMenu
                );
                break;
        }

        static void OpenMainMenu()
        {
            if (UIPopup_UserLogin.Instance is not { Active: true })
                UIPopup_MainMenu.Instance?.Open();
        }
    }

    static void OnResponse_ParentSSORegistration(UserLoginObject a_Attempt, ScolaServerResponse? a_Response)
    {
        if (a_Attempt != s_AttemptInProgress)
            return;
        CloseLoadingScreen();
        // Only a response of this type with Failed false counts as success. The user and both
        // flags then come from the response, not from the stored attempt.
        if (a_Response is ScolaServerResponse_ParentSSORegistration { Failed: false } registered)
        {
            EndAttempt(registered.ScolaUser, registered.RememberUser, registered.IsAutoLogin, registered.Error);
            return;
        }
        Log.Error("[MainMenuManager] Request failed!");
        // A null response, or one whose Error is null, gets the fixed message.
        EndAttempt(null, false, false, a_Response?.Error ?? NO_RESPONSE_MESSAGE);
    }
}
