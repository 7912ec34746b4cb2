/*
 * Leads a parent through three pages: the name and terms, the choice between an existing and a new
 * account, and a form for address and password. That last form serves both choices, and
 * m_HasQuentaConnectAccount decides what submitting it does. The name stays in the first page's
 * field, from where the later pages read it through m_ParentName. Both server calls end in
 * EndParentForm, which closes the popup and reports the result.
 */
namespace Pobbles.Game;

// The forms for a parent's account: first the name, then an existing or new single sign-on account.
public sealed partial class UIPopup_UserRegistration
{
    const string GOOD_ADDRESS = "This address is fine";

    Rect m_RegisterNewParentUser_Root,
        m_RegSelect_Root,
        m_NewParentForm_Root;
    FormField m_RegisterNewParentUser_UserName,
        m_NewParentForm_Email,
        m_NewParentForm_Password;
    Toggle m_RegisterNewParentUser_ReceiveReports,
        m_RegisterNewParentUser_AcceptTerms,
        m_NewParentForm_RememberMe;
    Button m_RegisterNewParentUser_SubmitButton,
        m_NewParentForm_SubmitButton;
    Text m_RegSelect_GreetingText,
        m_NewParentForm_UserNameText;
    UserNameCheck m_ParentName = null!;
    PasswordCheck m_ParentPassword = null!;
    /// <summary>
    /// Set each time the shared form is shown and read by NewParentForm_Submit to choose between
    /// login and registration.
    /// </summary>
    bool m_HasQuentaConnectAccount;

    bool RegisterNewParentUser_IsValid => m_ParentName.IsAvailable && m_RegisterNewParentUser_AcceptTerms.On;

    /// <summary>
    /// The name only has to be present here, because RegisterNewParentUser_ConfirmSelectedUsername
    /// lets nobody past the first page without an available name. During typing, a right verdict on
    /// the address means that its format fits; once editing ends, the server's answer replaces it.
    /// </summary>
    bool NewParentForm_AreCompulsoryFieldsValid =>
        m_ParentName.Name != "" && m_ParentPassword.IsValid && m_NewParentForm_Email is { Verdict: Verdict.Right, Text: not "" };

    void PrepareParentForms()
    {
        m_ParentName = new(m_RegisterNewParentUser_UserName, m_RegisterNewParentUser_SubmitButton, RefreshNamePage);
        m_RegisterNewParentUser_AcceptTerms.Changed.Add(_ => RefreshNamePage());
        // The name and address are read through a function, so each check sees their current text
        // and not the text at creation.
        m_ParentPassword = new(
            m_NewParentForm_Password,
            UserValidation.ConformsToFormat_KQEPassword_Parent,
            () => [m_ParentName.Name, m_NewParentForm_Email.Text],
            RefreshParentForm
        );
        m_NewParentForm_Email.Field.Filters.Add(UserValidation.ValidateOnEmailValueChanged);
        // Each change gets a quick format check. The server is asked only when editing ends.
        m_NewParentForm_Email.Field.Changed.Add(_ => NewParentForm_OnEditEmail());
        m_NewParentForm_Email.Field.EditEnded.Add(NewParentForm_OnEndEditEmail);
    }

    void RefreshNamePage() => m_RegisterNewParentUser_SubmitButton.Interactable = RegisterNewParentUser_IsValid;

    void RefreshParentForm() => m_NewParentForm_SubmitButton.Interactable = NewParentForm_AreCompulsoryFieldsValid;

    /// <summary>
    /// Also the back action of the account choice, so going back there clears the name and both
    /// toggles.
    /// </summary>
    void RegisterNewParentUser_ShowWindow()
    {
        ShowPage(
            m_RegisterNewParentUser_Root,
            CREATE_ACCOUNT,
            "Welcome! This account is for parents. What may we call you?",
            OnRegistrationFailureE
        );
        m_RegisterNewParentUser_UserName.Text = "";
        // Hides the toggle's parent, and so the whole line, where the deployment sends no mail.
        // The toggle itself is switched off below, so false is sent to the server in that case.
        m_RegisterNewParentUser_ReceiveReports.Owner.Parent!.SetActive(Deployment.SendsMail);
        m_RegisterNewParentUser_ReceiveReports.On = m_RegisterNewParentUser_AcceptTerms.On = false;
        // Comes last because it calls RefreshNamePage, which must see the empty name and the
        // unticked terms.
        m_ParentName.Reset();
    }

    void RegisterNewParentUser_ConfirmSelectedUsername()
    {
        if (RegisterNewParentUser_IsValid)
            RegistrationMethodSelect_ShowWindow();
    }

    void OpenPrivacyStatement() => WebPage.Open(Constants.EXTERNAL_URL_PRIVACY_STATEMENT);

    void OpenTermsOfService() => WebPage.Open(Constants.EXTERNAL_URL_TERMS_OF_SERVICE);

    /// <summary>
    /// The back action leads to the name page. Both ways onward, login and registration, go through
    /// ShowParentForm.
    /// </summary>
    void RegistrationMethodSelect_ShowWindow()
    {
        ShowPage(m_RegSelect_Root, CREATE_ACCOUNT, "New here? Then create an account!", RegisterNewParentUser_ShowWindow);
        m_RegSelect_GreetingText.Value = Greeting;
    }

    string Greeting => $"Hi {m_ParentName.Name}!";

    void NewParentLoginForm_ShowWindow() => ShowParentForm(true, "Login to Quenta Connect", "Sign in as you always do.");

    void NewParentForm_ShowWindow() =>
        ShowParentForm(
            false,
            CREATE_ACCOUNT,
            Deployment.SendsMail
                ? "Nearly done! We write to you only if you want us to."
                : "Whoever knows this address can set a new password. Choose one that your children don't know!"
        );

    /// <summary>
    /// Empties address and password each time, so nothing typed for a login carries over to a
    /// registration or the other way round.
    /// </summary>
    void ShowParentForm(bool a_HasAccount, string a_Header, string a_Greeting)
    {
        m_HasQuentaConnectAccount = a_HasAccount;
        ShowPage(m_NewParentForm_Root, a_Header, a_Greeting, RegistrationMethodSelect_ShowWindow);
        m_NewParentForm_UserNameText.Value = Greeting;
        m_NewParentForm_Email.Text = m_NewParentForm_Password.Text = "";
        m_NewParentForm_RememberMe.SetSilently(Constants.REMEMBER_USER_AT_LOGIN_DEFAULT_SETTING);
        m_NewParentForm_Email.Say(Verdict.None);
        // The password check reads the address too, so it runs after the fields have been emptied.
        m_ParentPassword.Check();
    }

    void NewParentForm_OnEditEmail()
    {
        // An unfinished address such as "anna" gets no verdict while it is being typed. It is
        // called wrong only when editing ends.
        m_NewParentForm_Email.Say(
            m_NewParentForm_Email.Text.IsInEmailAddressFormat() ? Verdict.Right : Verdict.None,
            GOOD_ADDRESS
        );
        // The address is one of the texts given to the password check, so the password has to be
        // judged again.
        m_ParentPassword.Check();
    }

    /// <summary>
    /// Checks the address in two steps: a bad format is rejected at once, and only a well-formed
    /// address is sent to the server. An empty field keeps the neutral state that
    /// NewParentForm_OnEditEmail gave it.
    /// </summary>
    void NewParentForm_OnEndEditEmail(string a_Email)
    {
        if (a_Email == "")
            return;
        if (!a_Email.IsInEmailAddressFormat())
        {
            EndEmailCheck(Verdict.Wrong, "This does not look like an email address");
            return;
        }
        // The field is locked during the check, so the answer belongs to the text that is still
        // shown.
        m_NewParentForm_Email.Field.Interactable = false;
        m_NewParentForm_Email.Say(Verdict.Checking, "One moment …");
        // The verdict is now Checking and not Right, so this disables the submit button until the
        // answer is in.
        RefreshParentForm();
        // Each outcome, including a failed request, must reach EndEmailCheck, or the field would
        // stay locked.
        ScolaServerManager.CheckEmailValid(
            a_Email,
            a_IsValid =>
                EndEmailCheck(
                    a_IsValid ? Verdict.Right : Verdict.Wrong,
                    a_IsValid ? GOOD_ADDRESS : "This address cannot be used"
                ),
            _ => EndEmailCheck(Verdict.Wrong, "The address could not be checked. Please try again")
        );
    }

    /// <summary>
    /// Ends the check for both the local rejection and the server's answer. For a local rejection
    /// the field was not locked, and unlocking it changes nothing.
    /// </summary>
    void EndEmailCheck(Verdict a_Verdict, string? a_Message)
    {
        // The server may answer after the popup has been destroyed.
        if (!this.IsAlive())
            return;
        m_NewParentForm_Email.Field.Interactable = true;
        m_NewParentForm_Email.Say(a_Verdict, a_Message);
        RefreshParentForm();
    }

    /// <summary>
    /// Decides by the flag that ShowParentForm stored. Invalid fields bring up a message, and
    /// nothing is sent.
    /// </summary>
    void NewParentForm_Submit()
    {
        if (!NewParentForm_AreCompulsoryFieldsValid)
            ShowInvalidFieldsMessage();
        else if (m_HasQuentaConnectAccount)
            NewParentForm_ConfirmCredentialsAndLoginQC();
        else
            NewParentForm_ConfirmCredentialsAndCreateAccount();
    }

    void NewParentForm_ConfirmCredentialsAndCreateAccount()
    {
        UIPopup_LoadingScreen.Wait("Registering your account with\nQuenta Connect");
        // Unlike the login, this call has separate callbacks for reply and error, so each passes
        // null for the other.
        ScolaServerManager.RegisterParentUserViaQuentaConnect(
            m_ParentName.Name,
            ScolaServerManager.Encrypt(m_ParentPassword.Password),
            m_NewParentForm_Email.Text,
            m_RegisterNewParentUser_ReceiveReports.On,
            m_RegisterNewParentUser_AcceptTerms.On,
            a_Reply => EndParentForm(a_Reply, null),
            a_Error => EndParentForm(null, a_Error)
        );
    }

    void NewParentForm_ConfirmCredentialsAndLoginQC()
    {
        UIPopup_LoadingScreen.Wait("Logging in to Quenta Connect");
        ScolaServerManager.LoginParentUserViaQuentaConnect(
            m_ParentName.Name,
            ScolaServerManager.Encrypt(m_ParentPassword.Password),
            m_NewParentForm_Email.Text,
            m_RegisterNewParentUser_ReceiveReports.On,
            m_RegisterNewParentUser_AcceptTerms.On,
            (_, a_Response) => NewParentForm_OnResponse_LoginQCUser(a_Response)
        );
    }

    /// <summary>
    /// A response of another type becomes null in the cast, so EndParentForm treats it as a
    /// failure. The error text is built even for a good response, but EndParentForm ignores it
    /// then.
    /// </summary>
    void NewParentForm_OnResponse_LoginQCUser(ScolaServerResponse? a_Response) =>
        EndParentForm(
            a_Response as ScolaServerResponse_UserLoginRegisQC,
            a_Response == null
                ? "No response was received from the server"
                : $"An invalid or error response was received from the server.\n\nError: {a_Response.Error}"
        );

    void EndParentForm(ScolaServerResponse? a_Reply, string? a_Error)
    {
        if (!this.IsAlive())
            return;
        UIPopup_LoadingScreen.EndWait();
        // Only a reply that exists and has not failed counts as success. The choice to be
        // remembered is passed on only then; a failure reports false.
        if (a_Reply is { Failed: false })
            OnRegistrationSuccessE(a_Reply, m_NewParentForm_RememberMe.On);
        else
            OnRegistrationAttemptCompletedE(null, false, false, a_Error);
    }
}
