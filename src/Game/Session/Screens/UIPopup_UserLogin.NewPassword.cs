/*
 * Asks for proof that an adult is present and then sends the new password to the server. The
 * permit that came with the reply to the forgotten password request decides on the proof: an email
 * address, a parent's password or a multiplication. NewPassword_Prepare must run before the page
 * is shown, as it creates the password check and connects the answer field. NewPassword_ShowWindow
 * stores the permit that the other members read, and NewPassword_Submit joins its token to the
 * proof.
 */
namespace Pobbles.Game;

// Password reset for local servers, which send no email: an adult proves who they are and sets the new password directly.
public sealed partial class UIPopup_UserLogin
{
    Rect m_NewPassword_Root;
    Text m_NewPassword_Question;
    FormField m_NewPassword_Answer,
        m_NewPassword_Password;
    Button m_NewPassword_SubmitButton;
    /// <summary>
    /// Created in NewPassword_Prepare.
    /// </summary>
    PasswordCheck m_NewPassword = null!;

    /// <summary>
    /// Starts as an empty permit, so the properties that read it need no null check.
    /// </summary>
    NewPasswordPermit m_NewPasswordPermit = new("", "", false);
    int m_NewPasswordProduct;

    /// <summary>
    /// Spaces around the answer do not count, so " 136 " is accepted for 17 × 8.
    /// </summary>
    string NewPasswordAnswer => m_NewPassword_Answer.Text.Trim();
    bool NeedsParent => m_NewPasswordPermit.ParentName != "";

    /// <summary>An email address or a parent's password only has to be non-empty here, because the server verifies it.</summary>
    bool IsNewPasswordAnswered =>
        m_NewPasswordPermit.NeedsEmail || NeedsParent ? NewPasswordAnswer != "" : NewPasswordAnswer == $"{m_NewPasswordProduct}";
    bool IsNewPasswordComplete => m_NewPassword.IsValid && IsNewPasswordAnswered;

    void NewPassword_Prepare()
    {
        // The lambda reads the permit at each check, so the password is compared with the username
        // of the latest permit and with the current answer.
        m_NewPassword = new(
            m_NewPassword_Password,
            UserValidation.ConformsToFormat_KQEPassword_Child,
            () => [m_NewPasswordPermit.UserName, m_NewPassword_Answer.Text],
            NewPassword_OnEdit
        );
        // Typing only removes an earlier complaint. A wrong answer is reported once editing ends,
        // so nobody is corrected halfway through a number.
        m_NewPassword_Answer.Field.Changed.Add(_ => NewPassword_CheckAnswer(false));
        m_NewPassword_Answer.Field.EditEnded.Add(_ => NewPassword_CheckAnswer(true));
    }

    void NewPassword_CheckAnswer(bool a_EditEnded)
    {
        // An empty answer keeps the button disabled but gets no complaint.
        m_NewPassword_Answer.Wrong =
            a_EditEnded && NewPasswordAnswer != "" && !IsNewPasswordAnswered ? "That is not right. Please ask a grown-up!" : null;
        NewPassword_OnEdit();
    }

    public void NewPassword_ShowWindow(NewPasswordPermit a_Permit)
    {
        string speech = a_Permit.NeedsEmail
            ? "Whoever knows the address can choose a new password."
            : $"Now we need a grown-up who knows {a_Permit.UserName}!";
        ShowPage(m_NewPassword_Root, "New Password", speech, () => NewPassword_ShowWindow(a_Permit));
        // Must be stored before the lines below, because NeedsParent and the password check read
        // it.
        m_NewPasswordPermit = a_Permit;
        // A multiplication that few children can do in their heads.
        int left = Chance.Closed(13, 19);
        int right = Chance.Closed(6, 9);
        // Worked out for every permit, but compared only if the permit asks for neither an email
        // address nor a parent. Showing the page again sets a new question.
        m_NewPasswordProduct = left * right;
        (m_NewPassword_Question.Value, m_NewPassword_Answer.Label) = a_Permit switch
        {
            { NeedsEmail: true } => ("Which email address does this account have?", "Email"),
            { ParentName: not "" } => ($"{a_Permit.ParentName}, please type your password!", "Your password"),
            _ => ($"Grown-ups: how much is {left} × {right}?", "Answer"),
        };
        // Hides the typing only when the answer is a password.
        m_NewPassword_Answer.Field.Mask = NeedsParent;
        m_NewPassword_Answer.Field.SetSilently("");
        m_NewPassword_Answer.Wrong = null;
        m_NewPassword_Password.Field.SetSilently("");
        // The fields were emptied silently, so the check has to be started by hand.
        m_NewPassword.Check();
    }

    void NewPassword_OnEdit() => m_NewPassword_SubmitButton.Interactable = IsNewPasswordComplete;

    void NewPassword_Submit()
    {
        if (!IsNewPasswordComplete)
            return;
        UIPopup_LoadingScreen.Wait("Changing the password");
        // A child who is still logged in on this computer stays so, with the new password.
        ScolaUser? user = ScolaServerManager.GetCurrentUser();
        // Ignores case, so "Mia" and "mia" are the same account. If nobody is logged in, the
        // comparison gives null, which also counts as no match.
        if (user?.userName.Equals(m_NewPasswordPermit.UserName, StringComparison.OrdinalIgnoreCase) != true)
            user = null;
        // A parent's password is encrypted exactly as typed, including spaces at the ends. The
        // other answers are sent trimmed and unencrypted.
        string proof = NeedsParent ? ScolaServerManager.Encrypt(m_NewPassword_Answer.Text) : NewPasswordAnswer;
        // The old password is left empty, because the token followed by the proof takes its place.
        ScolaServerManager.ChangePassword(
            user,
            m_NewPasswordPermit.UserName,
            "",
            ScolaServerManager.Encrypt(m_NewPassword.Password),
            m_NewPasswordPermit.Token + proof,
            (_, a_Response) =>
            {
                if (!this.IsAlive())
                    return;
                UIPopup_LoadingScreen.EndWait();
                if (a_Response is ScolaServerResponse_ChangePassword { Result: true })
                {
                    // Forgets the earlier pages, so the back button cannot return to a permit that
                    // has been used.
                    m_PageHistory.Clear();
                    QuentaConnectLogin_ShowWindow(m_NewPasswordPermit.UserName, "Login");
                    ShowMessage(
                        "New Password",
                        "Your new password is ready.\n\nYou may now log into Tovrin Pobbles",
                        "Okay",
                        m_QuentaConnectLogin_Root.FocusPassword
                    );
                    return;
                }
                // A reply of the expected type explains itself in Message. For other types the
                // general Error text is used.
                string reason = (a_Response as ScolaServerResponse_ChangePassword)?.Message ?? a_Response.Error;
                // Another attempt needs a new token, which the previous page requests.
                ShowMessage(
                    "Request Failure",
                    $"Unable to update your Tovrin Pobbles password at this time for the following reason:\n\n{reason}\n\nPlease try again.",
                    "Okay",
                    OnBackButtonClicked
                );
            }
        );
    }
}
