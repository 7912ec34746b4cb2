/*
 * Lets the displayed user's password be changed. UpdatePassword_Prepare runs once, when the popup
 * is created, and ties both fields to one PasswordCheck, whose callback sets the submit button.
 * Showing the page empties the fields and checks again. Submitting sends both passwords encrypted,
 * and either outcome returns to the profile page once its message is dismissed.
 */
namespace Pobbles.Game;

// The page for changing the password.
public sealed partial class UIPopup_AccountManagement
{
    SceneObject m_UpdatePassword_Root;
    FormField m_UpdatePassword_Current,
        m_UpdatePassword_New;
    Button m_UpdatePassword_SubmitButton;
    GenericTooltipPopup m_Shared_ParentMainPasswordTooltip,
        m_Shared_ChildMainPasswordTooltip;
    /// <summary>
    /// Null until UpdatePassword_Prepare has run; the properties below rely on it.
    /// </summary>
    PasswordCheck m_NewPassword = null!;

    bool IsParentDisplayed => DisplayedScolaUser?.userType == ScolaUserType.parent;
    bool IsPasswordUnchanged => m_NewPassword.Password == m_UpdatePassword_Current.Text;

    // The server takes an empty current password as a password reset, so one is required here.
    bool UpdatePassword_ArePasswordFieldsValid =>
        m_NewPassword.IsValid && !IsPasswordUnchanged && m_UpdatePassword_Current.Text != "";

    void UpdatePassword_Prepare()
    {
        // The check outlives any one displayed user, so the format rule and the name and email are
        // passed as functions that look them up at the time of checking.
        m_NewPassword = new(
            m_UpdatePassword_New,
            a_Password =>
                IsParentDisplayed
                    ? UserValidation.ConformsToFormat_KQEPassword_Parent(a_Password)
                    : UserValidation.ConformsToFormat_KQEPassword_Child(a_Password),
            () => [DisplayedScolaUser?.userName ?? "", Profile.email],
            UpdatePassword_OnEditPassword
        );
        // The new password's verdict depends on the current one as well: typing the same text into
        // the current field must disable the button although the new field did not change.
        m_UpdatePassword_Current.Field.Changed.Add(_ => m_NewPassword.Check());
    }

    void UpdatePassword_ShowWindow()
    {
        ShowForm(m_UpdatePassword_Root, "Update Password", () => m_NewPassword.Password != "");
        foreach (FormField field in new[] { m_UpdatePassword_Current, m_UpdatePassword_New })
        {
            field.Text = "";
            if (!field.Field.Mask)
                field.ShowPassword();
        }
        // Brings the button and the hints into line with the emptied fields, whatever the last
        // visit left behind.
        m_NewPassword.Check();
    }

    void UpdatePassword_OnEditPassword()
    {
        // The hint about reuse appears only if the format is right, so it does not replace a
        // message about the format.
        if (m_NewPassword.IsValid && IsPasswordUnchanged)
            m_UpdatePassword_New.Wrong = "Choose a different one, please";
        m_UpdatePassword_SubmitButton.Interactable = UpdatePassword_ArePasswordFieldsValid;
    }

    void ShowMainPasswordTooltip() =>
        (IsParentDisplayed ? m_Shared_ParentMainPasswordTooltip : m_Shared_ChildMainPasswordTooltip).DisplayTooltip();

    void UpdatePassword_ConfirmNewPassword()
    {
        // Tests the fields again, so a submission does not rely on the button's state alone.
        if (DisplayedScolaUser is not { } user || !UpdatePassword_ArePasswordFieldsValid)
            return;
        UIPopup_LoadingScreen.Wait("Updating password");
        ScolaServerManager.ChangePassword(
            user,
            user.userName,
            ScolaServerManager.Encrypt(m_UpdatePassword_Current.Text),
            ScolaServerManager.Encrypt(m_NewPassword.Password),
            null,
            AfterRequest(UpdatePassword_OnResponse_ChangePassword)
        );
    }

    void UpdatePassword_OnResponse_ChangePassword(ScolaServerResponse a_Response)
    {
        ScolaServerResponse_ChangePassword? reply = a_Response as ScolaServerResponse_ChangePassword;
        // Covers a refusal and a reply of another type. In the second case reply is null and the
        // reason comes from the general Error.
        if (reply is not { Result: true })
        {
            TellFailure("change your password", reply?.Message ?? a_Response.Error, Refresh);
            return;
        }
        GameManager.OnPasswordChanged(DisplayedScolaUser!);
        Tell("Password Changed", reply.Message, "Yay!", Refresh);
    }
}
