/*
 * Asks for a user name or a password in one popup, and changes the grade without a form. ShowForm
 * activates one of the two fields, and that active field is the only record of the current step:
 * Submit and the submit button both go by it. ShowForm does not call Open. A step that succeeds
 * ends in Complete, which runs the callback given to ShowForm and closes the popup, while a failed
 * password change leaves the form up for another try.
 */
namespace Pobbles.Game;

/// <summary>The account steps of the story: user name, password and grade. The grade has no form, because a dialogue asks for it.</summary>
public sealed class UIPopup_Tutorial : UIPopup<UIPopup_Tutorial>
{
    Text m_Title,
        m_Greeting;
    FormField m_Form_UserName,
        m_Form_Password;
    Button m_Form_SubmitButton;
    PasswordCheck m_Password = null!;
    Action? m_Callback;

    static ScolaUser User => ScolaServerManager.GetCurrentUser()!;
    bool IsAskingForPassword => m_Form_Password.Owner.ActiveSelf;

    protected override void OnCreated()
    {
        base.OnCreated();
        // The user name is passed as a function, so the check reads the current name and not the
        // one from when the popup was created.
        m_Password = new(
            m_Form_Password,
            UserValidation.ConformsToFormat_KQEPassword_Child,
            () => [User.userName],
            RefreshSubmitButton
        );
        m_Form_UserName.Field.Changed.Add(_ => RefreshSubmitButton());
    }

    public override void Open()
    {
        if (!Active)
            m_UIGroup.Open();
    }

    public override void Close()
    {
        if (Active)
            m_UIGroup.Close();
    }

    public void EnterUsername_ShowWindow(Action a_Callback) => ShowForm(m_Form_UserName, "Enter your name", "Hello!", a_Callback);

    public void EnterPassword_ShowWindow(Action a_Callback) =>
        ShowForm(m_Form_Password, "Enter your password", $"Hi {User.userName}!", a_Callback);

    public void Submit()
    {
        if (IsAskingForPassword)
            SavePassword();
        else
            SaveUsername();
    }

    /// <summary>Changes the grade, saves the profile and fetches it again. Exactly one of the callbacks runs.</summary>
    public void SaveGrade(string a_Grade, Action a_Callback, Action a_OnFailed)
    {
        // Held for the whole chain of requests, so that late replies still change the user for
        // whom the grade was chosen.
        ScolaUser user = User;
        ScolaServerManager.ChangeGrade(user.id, a_Grade, OnChanged, Fail, "true");

        void OnChanged(ScolaServerResponse_ChangeGrade a_Reply)
        {
            if (!a_Reply.Result)
            {
                Fail(a_Reply.Message);
                return;
            }
            AnalyticsManager.TutorialSelectGrade();
            // Must precede the save, which sends this same profile object.
            user.profile!.gradeID = a_Reply.GradeID;
            // The reply to the save is not looked at. The fetch that follows decides which
            // callback runs.
            ScolaServerManager.SaveUserProfile(
                user.id,
                ScolaServerManager.CurrentUserKQSessionToken,
                user.profile,
                (_, _) => ScolaServerManager.GetUserProfile(user, user.id, OnProfile)
            );
        }

        void OnProfile(ScolaServerRequest a_Request, ScolaServerResponse a_Response)
        {
            // A failure is recognised by the type of the response: anything but a profile reply
            // goes to Fail.
            if (a_Response is not ScolaServerResponse_GetUserProfile reply)
            {
                Fail(a_Response.Error);
                return;
            }
            user.SetProfile(reply.profile);
            a_Callback();
        }

        void Fail(string? a_Error)
        {
            Log.Error($"Tutorial Error changing Grade : {a_Error}");
            a_OnFailed();
        }
    }

    void SaveUsername()
    {
        // Trimmed in the same way as in RefreshSubmitButton, so the stored name is the text that
        // enabled the button.
        User.SetUsername(m_Form_UserName.Text.Trim());
        Complete();
    }

    void SavePassword()
    {
        ScolaUser user = User;
        UIPopup_LoadingScreen.Wait("Updating password");
        ScolaServerManager.ChangePassword(
            user,
            user.userName,
            ScolaServerManager.Encrypt(Deployment.InitialPassword),
            ScolaServerManager.Encrypt(m_Password.Password),
            ScolaServerManager.CurrentUserKQSessionToken,
            OnReply
        );

        void OnReply(ScolaServerRequest a_Request, ScolaServerResponse a_Response)
        {
            // Comes before the result is examined, so that the loading screen goes away after a
            // failure too.
            UIPopup_LoadingScreen.EndWait();
            // Needs both the right type of response and a true Result. Otherwise the callback is
            // kept and the popup stays open.
            if (a_Response is not ScolaServerResponse_ChangePassword { Result: true } reply)
            {
                m_Form_Password.Wrong = "That did not work. Please try again.";
                return;
            }
            AnalyticsManager.TutorialUpdatePassword();
            user.SetPassword(reply.EncryptedNewPassword);
            Complete();
        }
    }

    void ShowForm(FormField a_Field, string a_Title, string a_Greeting, Action a_Callback)
    {
        m_Callback = a_Callback;
        m_Title.Value = a_Title;
        m_Greeting.Value = a_Greeting;
        m_Form_UserName.Owner.SetActive(a_Field == m_Form_UserName);
        m_Form_Password.Owner.SetActive(a_Field == m_Form_Password);
        a_Field.Text = "";
        a_Field.Say(Verdict.None);
        // Has to come last, because it reads which field is active and what it contains. With the
        // text just cleared, the user name form starts with its button disabled.
        RefreshSubmitButton();
    }

    /// <summary>
    /// A name of spaces only is trimmed to nothing and keeps the button disabled.
    /// </summary>
    void RefreshSubmitButton() =>
        m_Form_SubmitButton.Interactable = IsAskingForPassword ? m_Password.IsValid : m_Form_UserName.Text.Trim() != "";

    void Complete()
    {
        // The callback runs while the popup is still open, and Close follows whatever the callback
        // did.
        m_Callback.Raise();
        Close();
    }
}
