/*
 * Helps a player who has forgotten a password or whose game and Quenta Connect passwords differ. A
 * reminder request is repeated by the AskForReminder routine until EndReminder lets one outcome
 * through: an answer, an error or the end of the attempts. An answer containing a permit continues
 * on the new password page, and any other ends with a message. The synchronising page instead
 * sends a single ChangePassword request and finishes through OnLoginResultE. Both pages check
 * their input again on submission, even though their buttons are disabled while it is incomplete.
 */
using System.Collections;

namespace Pobbles.Game;

// The pages for a forgotten password and for synchronising the game's password with Quenta Connect's.
public sealed partial class UIPopup_UserLogin
{
    const int MAX_REMINDER_ATTEMPTS = 4;
    /// <summary>
    /// The pause after each request, the last one included. Four attempts therefore take 4 × 30 =
    /// 120 seconds before the player is told that the server cannot be reached.
    /// </summary>
    const float REMINDER_TIMEOUT_SECONDS = 30;

    Rect m_ForgotPassword_Root,
        m_SyncQuentaConnectPassword_Root;
    FormField m_ForgotPassword_UserName,
        m_SyncQuentaConnectPassword_ScolaPasswordInputField,
        m_SyncQuentaConnectPassword_QCPasswordInputField;
    Button m_ForgotPassword_SubmitButton,
        m_SyncQuentaConnectPassword_SubmitButton;
    Text m_SyncQuentaConnectPassword_UserNameText;
    /// <summary>
    /// Not null while a reminder request is open. EndReminder uses this to tell the first outcome
    /// from later ones.
    /// </summary>
    Routine? m_Reminder;

    /// <summary>
    /// The username is a displayed text here, not an input, so a page opened without a name can
    /// never be submitted.
    /// </summary>
    bool IsSyncComplete =>
        m_SyncQuentaConnectPassword_UserNameText.Value != ""
        && m_SyncQuentaConnectPassword_ScolaPasswordInputField.Text != ""
        && m_SyncQuentaConnectPassword_QCPasswordInputField.Text != "";

    /// <summary>
    /// Each login page passes on the name already typed there, so it need not be entered twice.
    /// </summary>
    void CachedUserLogin_ForgotPassword() => ForgotPassword_ShowWindow(m_CachedUserLogin_Root.UserName);

    void QuentaConnectLogin_ForgotPassword() => ForgotPassword_ShowWindow(m_QuentaConnectLogin_Root.UserName);

    void QCOrFBLogin_ForgotPassword() => ForgotPassword_ShowWindow(m_QCOrFBLogin_Root.UserName);

    void ForgotPassword_ShowWindow(string? a_UserName)
    {
        ShowPage(
            m_ForgotPassword_Root,
            "Forgot Password",
            "That happens to everybody! We will find a way.",
            () => ForgotPassword_ShowWindow(a_UserName)
        );
        m_ForgotPassword_UserName.Field.SetSilently(a_UserName ?? "");
        // The name was set silently, so the button is updated by hand. It is enabled at once if
        // the name passed in has a valid format.
        ForgotPassword_OnEdit();
    }

    void ForgotPassword_OnEdit() =>
        m_ForgotPassword_SubmitButton.Interactable = UserValidation.ConformsToFormat_KQEUserName(m_ForgotPassword_UserName.Text);

    void ForgotPassword_RequestPasswordReminder()
    {
        string name = m_ForgotPassword_UserName.Text;
        if (!UserValidation.ConformsToFormat_KQEUserName(name))
        {
            ShowMessage(MISSING, "Please enter your Tovrin Pobbles username.", DISMISS);
            return;
        }
        UIPopup_LoadingScreen.Wait("Requesting password reminder from\nQuenta Connect");
        // Ends an earlier request loop, so that two loops never send requests side by side.
        m_Reminder?.Stop();
        // Started on StaticBehaviourEvents and not on this popup, which is why EndReminder has to
        // check that the popup is still alive.
        m_Reminder = StaticBehaviourEvents.Instance?.StartRoutine(AskForReminder(name));
    }

    /// <summary>Repeats the request until a response arrives or the attempts run out.</summary>
    IEnumerator AskForReminder(string a_UserName)
    {
        // Requests go out after 0, 30, 60 and 90 seconds. An answer stops the routine during one
        // of the pauses.
        for (int i = 0; i < MAX_REMINDER_ATTEMPTS; i++)
        {
            ScolaServerManager.ForgotPassword(a_UserName, ForgotPassword_OnResponse, ForgotPassword_OnError);
            yield return Wait.Seconds(REMINDER_TIMEOUT_SECONDS);
        }
        // False if an outcome was already handled, so the message cannot follow an answer.
        if (EndReminder())
            ShowMessage("Error", "Unable to contact the server. Please try again later.", "Okay", Close);
    }

    void ForgotPassword_OnResponse(string a_Answer)
    {
        if (!EndReminder())
            return;
        // Only a server that sends no email puts a permit in its answer. It leads straight to
        // choosing a new password.
        if (ScolaServerManager.NewPasswordPermitIn(a_Answer) is { } permit)
        {
            NewPassword_ShowWindow(permit);
            return;
        }
        m_ForgotPassword_UserName.Field.SetSilently("");
        // The wording leaves open whether the account exists.
        ShowMessage(
            "Forgot Password",
            "If the username you entered has an account with\nOrvandel Education: Tovrin Pobbles,\n a message will be sent to that account's email.",
            "Thank you!",
            Close
        );
    }

    /// <summary>
    /// A reported error ends the whole request. Only silence from the server leads to another
    /// attempt.
    /// </summary>
    void ForgotPassword_OnError(string a_Error)
    {
        if (EndReminder())
            ShowMessage("Request Failed", "Request failed for the following reason:\n\n" + a_Error, "Thank you!", Close);
    }

    /// <summary>Stops the retries. Returns true only for the first response, and only if this popup still exists.</summary>
    bool EndReminder()
    {
        // Several requests may be answered late. If the answer to the first arrives after the
        // second was sent, it ends the request, and the second answer stops here.
        if (m_Reminder == null)
            return false;
        m_Reminder.Stop();
        // Cleared before the check for a living popup, so the retries end even when there is
        // nobody left to tell.
        m_Reminder = null;
        if (!this.IsAlive())
            return false;
        UIPopup_LoadingScreen.EndWait();
        return true;
    }

    void SyncQuentaConnectPassword_ShowWindow(string? a_UserName)
    {
        ShowPage(
            m_SyncQuentaConnectPassword_Root,
            "Sync Password",
            "You have two passwords. Let us make them one!",
            () => SyncQuentaConnectPassword_ShowWindow(a_UserName)
        );
        // A null name becomes an empty text, which IsSyncComplete treats as missing.
        m_SyncQuentaConnectPassword_UserNameText.Value = a_UserName ?? "";
        m_SyncQuentaConnectPassword_ScolaPasswordInputField.Field.SetSilently("");
        m_SyncQuentaConnectPassword_QCPasswordInputField.Field.SetSilently("");
        // The password fields were emptied silently, so this call is what disables the button.
        SyncQuentaConnectPassword_OnEdit();
    }

    void SyncQuentaConnectPassword_OnEdit() => m_SyncQuentaConnectPassword_SubmitButton.Interactable = IsSyncComplete;

    void SyncQuentaConnectPassword_SubmitPasswordSyncRequest()
    {
        if (!IsSyncComplete)
        {
            ShowMessage(
                MISSING,
                "Please provide both your current Tovrin Pobbles password and your Quenta Connect password to continue.",
                DISMISS
            );
            return;
        }
        UIPopup_LoadingScreen.Wait("Attempting to synchronise your Tovrin Pobbles password");
        // The game's present password is sent as the old one and the Quenta Connect password as
        // the new one, which makes them equal. The last value before the callback is null, because
        // the old password is the proof here.
        ScolaServerManager.ChangePassword(
            null,
            m_SyncQuentaConnectPassword_UserNameText.Value,
            ScolaServerManager.Encrypt(m_SyncQuentaConnectPassword_ScolaPasswordInputField.Text),
            ScolaServerManager.Encrypt(m_SyncQuentaConnectPassword_QCPasswordInputField.Text),
            null,
            (_, a_Response) => OnResponse_SyncQuentaConnectPassword(a_Response)
        );
    }

    void OnResponse_SyncQuentaConnectPassword(ScolaServerResponse? a_Response)
    {
        if (!this.IsAlive())
            return;
        UIPopup_LoadingScreen.EndWait();
        // Success and failure both end without a user, because changing the password logs nobody
        // in.
        void End() => OnLoginResultE(null, false, false, null);
        if (a_Response is ScolaServerResponse_ChangePassword { Failed: false, Result: true })
        {
            ShowMessage(
                "Password Synchronised",
                "Your Tovrin Pobbles password has been successfully synchronised with Quenta Connect!\n\nYou may now log into Tovrin Pobbles",
                "Okay",
                End
            );
            return;
        }
        // Null has to come first, since the last case reads Error from the reply. A reply of the
        // right type that did not fail but has a false Result is a refusal, and its own message is
        // shown.
        string reason = a_Response switch
        {
            null => "No response was received from the server",
            ScolaServerResponse_ChangePassword { Failed: false } refused => refused.Message,
            _ => "An invalid response was received from the server: " + a_Response.Error,
        };
        // Only a refusal can have an empty reason, as the other two cases begin with fixed text.
        if (reason != "")
        {
            ShowMessage(
                "Request Failure",
                $"Unable to update your Tovrin Pobbles password at this time for the following reason:\n\n{reason}\n\nPlease try again.",
                "Okay",
                End
            );
        }
    }

    void SyncQuentaConnectPassword_SubmitResetQuentaConnectPasswordRequest()
    {
        // Changes the page before opening the browser, so the player comes back to the choice of
        // login methods after resetting the password on the web.
        SelectLoginMethod_ShowWindow();
        WebPage.Open(Constants.EXTERNAL_URL_RESET_QUENTA_CONNECT_PASSWORD);
    }
}
