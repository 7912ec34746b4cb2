namespace Pobbles.Game;

/// <summary>Registers a child or parent account and reports the result to a callback. It does not log the user in.</summary>
public sealed partial class UIPopup_UserRegistration : UIPopup<UIPopup_UserRegistration>
{
    /// <summary>Receives the server's reply or an error message. Both are null if the user cancelled.</summary>
    public delegate void RegistrationResult(
        ScolaServerResponse? a_Reply,
        bool a_RememberUser,
        bool a_IsAutoLogin,
        string? a_Error
    );

    const string CREATE_ACCOUNT = "Create an account";

    Text m_Header_HeaderText;
    SceneObject m_Header_BackButton,
        m_Pages,
        m_NewChildForm_ParentButton;
    Rect m_SelectUserType_Root;
    Greeter m_Greeter;
    RegistrationResult? m_OnRegistrationResultCallback;
    Action? m_OnBackButtonPressedE;

    protected override void OnCreated()
    {
        base.OnCreated();
        PrepareChildForm();
        PrepareParentForms();
    }

    public override void Open() => Open((_, _, _, _) => OpenMainMenu(), ScolaUserType.unknown);

    /// <summary>Does nothing on an island, which has no main menu.</summary>
    static void OpenMainMenu()
    {
        if (UIPopup_MainMenu.Instance is { } menu)
            menu.Open();
    }

    public void Open(RegistrationResult a_OnRegistrationResultCallback, ScolaUserType a_UserType)
    {
        if (Active)
            return;
        m_OnRegistrationResultCallback = a_OnRegistrationResultCallback;
        m_UIGroup.Open();
        m_NewChildForm_ParentButton.SetActive(a_UserType == ScolaUserType.unknown);
        if (a_UserType == ScolaUserType.parent)
            RegisterNewParentUser_ShowWindow();
        else
            SelectUserType_ChildSelected();
    }

    public override void Close() => m_UIGroup.Close();

    public void Refresh() => SelectUserType_ChildSelected();

    void ShowPage(Component a_Page, string? a_Header, string a_Greeting, Action? a_Back)
    {
        foreach (SceneObject page in m_Pages.Children)
            page.SetActive(page == a_Page.Owner);
        if (a_Header != null)
            m_Header_HeaderText.Value = a_Header;
        m_Greeter.Say(a_Greeting);
        SetBackButtonCallback(a_Back);
    }

    public void SetBackButtonCallback(Action? a_Callback)
    {
        m_OnBackButtonPressedE = a_Callback;
        m_Header_BackButton.SetActive(a_Callback != null);
    }

    public void OnBackButtonClicked()
    {
        Action? back = m_OnBackButtonPressedE;
        SetBackButtonCallback(null);
        back?.Invoke();
    }

    /// <summary>Acts as the back button if that has an action. Otherwise closes the popup.</summary>
    public void OnCloseButtonClicked()
    {
        if (m_OnBackButtonPressedE != null)
            OnBackButtonClicked();
        else
            Close();
    }

    public void SelectUserType_ShowWindow() => ShowPage(m_SelectUserType_Root, "Register As", "Hello! Who are you?", null);

    void SelectUserType_ChildSelected() => NewChildForm_ShowWindow();

    void SelectUserType_ParentSelected() => RegisterNewParentUser_ShowWindow();

    void OnRegistrationSuccessE(ScolaServerResponse a_Reply, bool a_RememberUser)
    {
        AnalyticsManager.LinkParentSuccessful();
        if (ScolaServerManager.GetCurrentUser() is { } user)
            ScolaServerManager.LinkedParentRewards(user, null, a_Error => Log.Error(a_Error));
        OnRegistrationAttemptCompletedE(a_Reply, a_RememberUser, false, null);
    }

    void OnRegistrationFailureE() => OnRegistrationAttemptCompletedE(null, false, false, null);

    /// <summary>Closes the popup, then calls the result callback.</summary>
    void OnRegistrationAttemptCompletedE(ScolaServerResponse? a_Reply, bool a_RememberUser, bool a_IsAutoLogin, string? a_Error)
    {
        m_UIGroup.m_OnEndCloseSequenceE += () =>
        {
            m_UIGroup.ClearOnEndCloseSequenceCallback();
            RegistrationResult? callback = m_OnRegistrationResultCallback;
            m_OnRegistrationResultCallback = null;
            callback?.Invoke(a_Reply, a_RememberUser, a_IsAutoLogin, a_Error);
        };
        Close();
    }

    /// <summary>
    /// Adds an account to the players on the start screen, and then the picture that the server has for it. A caller that logs
    /// the user in does not need this.
    /// </summary>
    public static void Remember(ScolaUser a_User)
    {
        ScolaServerManager.SaveUserToValueStore(a_User);
        ScolaServerManager.GetUserProfile(a_User, a_User.id, (_, _) => ScolaServerManager.UpdateUserInValueStore(a_User));
    }

    static void ShowInvalidFieldsMessage() =>
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(
            "Invalid Information",
            "Please ensure all fields contain valid information!",
            "Okay"
        );
}
