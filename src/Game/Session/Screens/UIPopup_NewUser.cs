/*
 * Runs the registration form for a child, with a greeter who comments on the name while it is
 * typed. UserNameCheck and PasswordCheck, both made in OnCreated, watch the two fields and call
 * back here, where the submit button and the greeter's speech are updated. Submitting sends the
 * name and the encrypted password to ScolaServerManager, and the reply goes to
 * MainScreen_OnRegistrationResult, which logs the child in. Other exits lead to the login popup,
 * to the parent registration or to the action set for the back button.
 */
namespace Pobbles.Game;

/// <summary>Quick registration for a child: asks only for a name and a password.</summary>
public sealed partial class UIPopup_NewUser : UIPopup<UIPopup_NewUser>
{
    const string gradeID = "1";

    SceneObject m_Form_Root,
        m_Header_BackButton;
    FormField m_Form_UserName,
        m_Form_Password;
    Button m_Form_SubmitButton;
    Greeter m_Greeter;
    /// <summary>
    /// Both checks are created in OnCreated, so nothing that reads them may run earlier.
    /// </summary>
    UserNameCheck m_UserName = null!;
    PasswordCheck m_Password = null!;

    /// <summary>The name that the greeter suggested last. It stays in her bubble while the child copies it.</summary>
    string? m_Offer;
    /// <summary>
    /// Holds one action at most, because SetBackButtonCallback assigns it instead of adding to it.
    /// </summary>
    event Action? m_OnBackButtonPressedE;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_Header_BackButton.SetActive(true);
        m_UserName = new(m_Form_UserName, m_Form_SubmitButton, OnNameChanged);
        // The list of texts is a lambda, so each check compares the password with the name as it
        // stands at that moment.
        m_Password = new(
            m_Form_Password,
            UserValidation.ConformsToFormat_KQEPassword_Child,
            () => [m_Form_UserName.Text],
            Refresh_SubmitButton
        );
    }

    public override void Open()
    {
        m_UIGroup.Open();
        Refresh();
    }

    public override void Close() => m_UIGroup.Close();

    /// <summary>Keeps any text already entered.</summary>
    public void Refresh()
    {
        m_Form_Root.SetActive(true);
        m_Greeter.Say("Hello! How nice to meet you! What shall we call you?");
        Refresh_SubmitButton();
    }

    void OnNameChanged()
    {
        // The password check also looks at the name, so a new name can change the verdict on a
        // password that was not touched.
        m_Password.Check();
        Refresh_SubmitButton();
        if (m_UserName.Suggestion != "")
        {
            m_Offer = m_UserName.Suggestion;
            m_Greeter.Say($"Hmm, not quite. How about {m_Offer}?", "StartThinking");
        }
        else if (m_UserName.IsAvailable)
        {
            // The child may have filled in the password first, in which case there is nothing left
            // to ask for.
            string next = m_Password.IsValid ? "Let's play!" : "Now think of a secret password.";
            m_Greeter.Say($"{m_UserName.Name}! What a lovely name! {next}", "Cheer");
        }
        else if (m_UserName.Name == m_Offer && !m_UserName.m_CheckingUserName)
        {
            // Reached when the child has copied the offered name, but it is not confirmed as
            // available and no check is running. Without this branch the greeter would keep
            // repeating her last sentence.
            m_Greeter.Say("Yes, like that!", "Cheer");
        }
    }

    void Refresh_SubmitButton()
    {
        m_Form_SubmitButton.Interactable = NewChildForm_AreCompulsoryFieldsValid;
        // The fields' own messages say what is wrong or awaited, and the tooltip would cover one of them.
        bool isExplained = m_Form_UserName.Wrong != null || m_Form_Password.Wrong != null || m_UserName.m_CheckingUserName;
        // With both fields untouched and no message showing, the tooltip appears. While a name is
        // being checked it stays empty.
        m_Form_SubmitButton.Why = isExplained ? "" : "Choose a name and a password first!";
    }

    /// <summary>
    /// A name still being checked must not pass here, so this relies on IsAvailable and not on the
    /// format of the text.
    /// </summary>
    bool NewChildForm_AreCompulsoryFieldsValid => m_UserName.IsAvailable && m_Password.IsValid;

    /// <summary>Sets the action for the next click on the back button.</summary>
    public void SetBackButtonCallback(Action? a_Callback) => m_OnBackButtonPressedE = a_Callback;

    public void OnBackButtonClicked()
    {
        Close();
        Action? back = m_OnBackButtonPressedE;
        // Cleared before the call, so the action works for one click and may itself set a new one
        // without losing it. Without an action, the introductory dialogue plays.
        m_OnBackButtonPressedE = null;
        if (back != null)
            back();
        else
            DialogueManager.Instance?.PlayDialogue_Intro_Prelogin(null);
    }

    public void OnCloseButtonClicked() => Close();

    public void PromptUsernam_OnLoginExistingUserClicked()
    {
        Close();
        UIPopup_UserLogin.Instance?.Open(PromptUsernam_OnLoginResult);
    }

    void PromptUsernam_OnLoginResult(ScolaUser? a_ScolaUser, bool a_RememberUser, bool a_IsAutoLogin, string? a_Error)
    {
        if (a_ScolaUser != null && string.IsNullOrEmpty(a_Error))
            MainMenuManager.Instance?.OnLoginDefaultBehaviour(a_ScolaUser, a_RememberUser, a_IsAutoLogin, a_Error);
        else
            Open();
    }

    /// <summary>
    /// Offers the full registration for a parent, whose result comes back to the same handler as
    /// the child form's.
    /// </summary>
    public void MainScreen_OnRegisterNewUserClicked()
    {
        Close();
        UIPopup_UserRegistration.Instance?.Open(MainScreen_OnRegistrationResult, ScolaUserType.parent);
    }

    void NewChildForm_ConfirmCredentialsAndCreateAccount()
    {
        // Checks again in case the submission did not come from the enabled button.
        if (!NewChildForm_AreCompulsoryFieldsValid)
        {
            ShowMessage("Invalid Information", "Please ensure all fields contain valid information!", null);
            return;
        }
        UIPopup_LoadingScreen.Wait("Registering your account with\nQuenta Connect");
        ScolaServerManager.RegisterChildUser(
            m_UserName.Name,
            ScolaServerManager.Encrypt(m_Password.Password),
            gradeID,
            a_Reply =>
            {
                UIPopup_LoadingScreen.EndWait();
                // The child is remembered on this computer, and the login does not count as
                // automatic.
                MainScreen_OnRegistrationResult(a_Reply, true, false, null);
                // The form closes while the login runs. If the handler has shown a failure
                // message, dismissing that message opens the form again.
                Close();
            },
            a_Error =>
            {
                UIPopup_LoadingScreen.EndWait();
                OnRegistrationFailureE(a_Error);
            }
        );
    }

    /// <summary>Reports the error only after the popup has closed, because the error handler may reopen it.</summary>
    void OnRegistrationFailureE(string? a_Error)
    {
        // Must be attached before Close is called, since closing is what triggers it.
        m_UIGroup.m_OnEndCloseSequenceE += () =>
        {
            // Detaches the handler first. Otherwise it would report the same error again the next
            // time the popup closes.
            m_UIGroup.ClearOnEndCloseSequenceCallback();
            MainScreen_OnRegistrationResult(null, false, false, a_Error);
        };
        Close();
    }

    /// <summary>
    /// The same action is passed for the button and as the last argument, so both ways out of the
    /// message lead to the same place. Null means that nothing follows.
    /// </summary>
    static void ShowMessage(string a_Title, string a_Text, Action? a_Callback) =>
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(a_Title, a_Text, "Okay", a_Callback, a_Callback);
}
