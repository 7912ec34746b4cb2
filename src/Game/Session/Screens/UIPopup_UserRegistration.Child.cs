/*
 * Takes a child's name, password and grade and registers the account with the server.
 * PrepareChildForm runs once from OnCreated and connects the fields, so that their changes update
 * the submit button; NewChildForm_ShowWindow then empties the form each time it is shown. The
 * server's reply ends in OnRegistrationSuccessE or OnRegistrationAttemptCompletedE, and both close
 * the popup before they report the result.
 */
namespace Pobbles.Game;

// The form for a child's account: name, password and grade.
public sealed partial class UIPopup_UserRegistration
{
    Rect m_NewChildForm_Root;
    FormField m_NewChildForm_UserName,
        m_NewChildForm_Password;
    DropDown m_NewChildForm_GradeDropdown;
    Toggle m_NewChildForm_RememberMe;
    Button m_NewChildForm_SubmitButton;
    /// <summary>
    /// Both checks are set in PrepareChildForm and must not be used before it has run.
    /// </summary>
    UserNameCheck m_ChildName = null!;
    PasswordCheck m_ChildPassword = null!;

    string GradeID => ScolaGradesList.GetGradeIdFromGradeName(m_NewChildForm_GradeDropdown.ChosenText);

    bool NewChildForm_AreCompulsoryFieldsValid => m_ChildName.IsAvailable && m_ChildPassword.IsValid && GradeID != "";

    void PrepareChildForm()
    {
        void Refresh() => m_NewChildForm_SubmitButton.Interactable = NewChildForm_AreCompulsoryFieldsValid;
        // The callback uses m_ChildPassword, which is set only below. This works because the
        // constructor of UserNameCheck stores the callback without calling it.
        m_ChildName = new(
            m_NewChildForm_UserName,
            m_NewChildForm_SubmitButton,
            () =>
            {
                // The password check is given the name, so a new name can change its result.
                m_ChildPassword.Check();
                Refresh();
            }
        );
        m_ChildPassword = new(
            m_NewChildForm_Password,
            UserValidation.ConformsToFormat_KQEPassword_Child,
            () => [m_NewChildForm_UserName.Text],
            Refresh
        );
        m_NewChildForm_GradeDropdown.Changed.Add(_ => Refresh());
    }

    void NewChildForm_ShowWindow()
    {
        ShowPage(
            m_NewChildForm_Root,
            CREATE_ACCOUNT,
            "A new friend! Choose a name and a secret password.",
            OnRegistrationFailureE
        );
        NewChildForm_PopulateGradesDropdown();
        // The fields are emptied before the checks below run, since those judge the current text.
        m_NewChildForm_UserName.Text = m_NewChildForm_Password.Text = "";
        m_NewChildForm_RememberMe.SetSilently(Constants.REMEMBER_USER_AT_LOGIN_DEFAULT_SETTING);
        m_ChildName.Reset();
        m_ChildPassword.Check();
    }

    void NewChildForm_PopulateGradesDropdown()
    {
        if (!ScolaGradesList.HasDataLoaded)
        {
            Log.Error($"[{Owner.Name}] Cannot populate grades list: ScolaGradesList.GetAllGrades() returned <null>!");
            return;
        }
        m_NewChildForm_GradeDropdown.Choices = [.. ScolaGradesList.GetAllGrades().Select(a_Grade => a_Grade.name)];
        // Raises no change here. The name check's reset refreshes the submit button afterwards.
        m_NewChildForm_GradeDropdown.SetSilently(0);
    }

    void NewChildForm_ConfirmCredentialsAndCreateAccount()
    {
        if (!NewChildForm_AreCompulsoryFieldsValid)
        {
            ShowInvalidFieldsMessage();
            return;
        }
        UIPopup_LoadingScreen.Wait("Registering your account with\nQuenta Connect");
        ScolaServerManager.RegisterChildUserViaQuentaConnect(
            m_ChildName.Name,
            ScolaServerManager.Encrypt(m_ChildPassword.Password),
            GradeID,
            null,
            (_, a_Response) => NewChildForm_OnResponse_RegisterUser(a_Response)
        );
    }

    void NewChildForm_OnResponse_RegisterUser(ScolaServerResponse? a_Response)
    {
        // The reply may arrive after the popup has been destroyed.
        if (!this.IsAlive())
            return;
        UIPopup_LoadingScreen.EndWait();
        // A missing reply, one of another type and a failed one all count as errors. The error
        // text becomes empty rather than null, because null for both reply and error means that
        // the user cancelled.
        if (a_Response is ScolaServerResponse_RegisterUser { Failed: false })
            OnRegistrationSuccessE(a_Response, m_NewChildForm_RememberMe.On);
        else
            OnRegistrationAttemptCompletedE(null, false, false, a_Response?.Error ?? "");
    }
}
