namespace Pobbles.Game;

// Where no letter is sent, because the accounts are kept on this computer, a grown-up chooses a new password at once.
public sealed partial class UIPopup_UserLogin
{
    Rect m_NewPassword_Root;
    Text m_NewPassword_Question;
    FormField m_NewPassword_Answer, m_NewPassword_Password;
    Button m_NewPassword_SubmitButton;
    PasswordCheck m_NewPassword;

    string m_NewPasswordUser = "", m_NewPasswordToken = "";
    int m_NewPasswordResult;

    bool IsNewPasswordComplete => m_NewPassword_Answer.Text == $"{m_NewPasswordResult}" && m_NewPassword.IsValid;

    void NewPassword_Prepare()
    {
        m_NewPassword = new(m_NewPassword_Password, UserValidation.ConformsToFormat_KQEPassword_Child, () => [m_NewPasswordUser], NewPassword_OnEdit);
        m_NewPassword_Answer.Field.Changed.Add(_ => NewPassword_OnEdit());
    }

    public void NewPassword_ShowWindow(string a_UserName, string a_Token)
    {
        ShowPage(m_NewPassword_Root, "New Password", $"Now we need a grown-up who knows {a_UserName}!", () => NewPassword_ShowWindow(a_UserName, a_Token));
        (m_NewPasswordUser, m_NewPasswordToken) = (a_UserName, a_Token);
        // Few children can do it in their heads.
        (int left, int right) = (Chance.Closed(13, 19), Chance.Closed(6, 9));
        m_NewPasswordResult = left * right;
        m_NewPassword_Question.Value = $"Grown-ups: how much is {left} × {right}?";
        m_NewPassword_Answer.Field.SetSilently("");
        m_NewPassword_Password.Field.SetSilently("");
        m_NewPassword.Check();
    }

    void NewPassword_OnEdit() => m_NewPassword_SubmitButton.Interactable = IsNewPasswordComplete;

    void NewPassword_Submit()
    {
        if (!IsNewPasswordComplete) return;
        UIPopup_LoadingScreen.Wait("Changing the password");
        ScolaServerManager.ChangePassword(null, m_NewPasswordUser, "", ScolaServerManager.Encrypt(m_NewPassword.Password), m_NewPasswordToken, (_, a_Response) =>
        {
            if (!this.IsAlive()) return;
            UIPopup_LoadingScreen.EndWait();
            if (a_Response is ScolaServerResponse_ChangePassword { Result: true })
            {
                backBtnStk.Clear();
                QuentaConnectLogin_ShowWindow(m_NewPasswordUser, "Login");
                Say("New Password", "Your new password is ready.\n\nYou may now log into Tovrin Pobbles", "Okay");
                return;
            }
            string reason = (a_Response as ScolaServerResponse_ChangePassword)?.Message ?? a_Response.Error;
            Say("Request Failure", $"Unable to update your Tovrin Pobbles password at this time for the following reason:\n\n{reason}\n\nPlease try again.", "Okay", Close);
        });
    }
}
