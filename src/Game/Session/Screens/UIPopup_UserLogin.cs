namespace Pobbles.Game;

/// <summary>
/// The login popup. It shows one page at a time and keeps a history for the back button. The result callback is called once,
/// after the popup has closed.
/// </summary>
public sealed partial class UIPopup_UserLogin : UIPopup<UIPopup_UserLogin>
{
    public const string CLOSED_BY_USER = "User closed the login window";

    Text m_Header_HeaderText;
    SceneObject m_Header_BackButton,
        m_Pages;
    Greeter m_Greeter;

    LoginResult? m_OnLoginResultCallback;

    /// <summary>The page history. Each action shows its page again with the original arguments.</summary>
    readonly Stack<Action> m_PageHistory = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (FormField field in new[] { m_AdminLogin_AdminID, m_AdminLogin_AdminPassword, m_AdminLogin_UserName })
            field.Field.Changed.Add(_ => AdminLogin_OnEditInputs());
        m_ForgotPassword_UserName.Field.Changed.Add(_ => ForgotPassword_OnEdit());
        m_SyncQuentaConnectPassword_ScolaPasswordInputField.Field.Changed.Add(_ => SyncQuentaConnectPassword_OnEdit());
        m_SyncQuentaConnectPassword_QCPasswordInputField.Field.Changed.Add(_ => SyncQuentaConnectPassword_OnEdit());
        NewPassword_Prepare();
    }

    public override void Open() => Open(OnLoginResult);

    /// <summary>If the popup is already open, it keeps its existing callback.</summary>
    public void Open(LoginResult a_OnLoginResultCallback)
    {
        Log.Info($"*****Login Open UIGroup.Active={Active}");
        if (!Begin(a_OnLoginResultCallback))
            return;
        SelectCachedUser_LoadCachedUsers();
    }

    public void OpenAtAdminLoginScreen(LoginResult a_OnLoginResultCallback)
    {
        if (Begin(a_OnLoginResultCallback))
            AdminLogin_ShowWindow("");
    }

    public void OpenAtQuentaConnectScreen(LoginResult a_OnLoginResultCallback, string? a_UserName, string a_Greeting)
    {
        if (Begin(a_OnLoginResultCallback))
            QuentaConnectLogin_ShowWindow(a_UserName, "Login", a_Greeting);
    }

    public void OpenAtSyncQuentaConnectPasswordScreen(string? a_UserName, LoginResult a_OnLoginResultCallback)
    {
        Begin(a_OnLoginResultCallback);
        m_OnLoginResultCallback = a_OnLoginResultCallback;
        SyncQuentaConnectPassword_ShowWindow(a_UserName);
    }

    bool Begin(LoginResult a_OnLoginResultCallback)
    {
        if (Active)
            return false;
        m_OnLoginResultCallback = a_OnLoginResultCallback;
        m_UIGroup.Open();
        return true;
    }

    /// <summary>Closes the popup without calling the result callback.</summary>
    public override void Close()
    {
        m_PageHistory.Clear();
        m_UIGroup.Close();
    }

    public void Refresh() => SelectLoginMethod_ShowWindow();

    static void OnLoginResult(ScolaUser? a_ScolaUser, bool a_RememberUser, bool a_IsAutoLogin, string? a_Error)
    {
        if (UIPopup_MainMenu.Instance is { } menu)
            menu.MainScreen_OnLoginResult(a_ScolaUser, a_RememberUser, a_IsAutoLogin, a_Error);
    }

    /// <summary>Closes the popup, then calls the result callback.</summary>
    void OnLoginResultE(ScolaUser? a_ScolaUser, bool a_RememberUser, bool a_IsAutoLogin, string? a_Error)
    {
        m_UIGroup.m_OnEndCloseSequenceE += () =>
        {
            m_UIGroup.ClearOnEndCloseSequenceCallback();
            LoginResult? callback = m_OnLoginResultCallback;
            m_OnLoginResultCallback = null;
            callback?.Invoke(a_ScolaUser, a_RememberUser, a_IsAutoLogin, a_Error);
        };
        Close();
    }

    public void OnCloseButtonClicked() => OnLoginResultE(null, false, false, CLOSED_BY_USER);

    public void OnNewUserClicked()
    {
        Close();
        if (UIPopup_NewUser.Instance is { } newUser)
            newUser.Open();
    }

    void OnQCOrFBBackButtonClicked() => BackToDialogue();

    void AdminBackButtonClicked() => BackToDialogue();

    void BackToDialogue()
    {
        Close();
        DialogueManager.Instance?.PlayDialogue_Intro_Prelogin(null);
    }

    /// <summary>Shows one page, hides the others and adds it to the history.</summary>
    void ShowPage(Component a_Page, string a_Header, string a_Greeting, Action a_ShowAgain)
    {
        foreach (SceneObject page in m_Pages.Children)
            page.SetActive(page == a_Page.Owner);
        m_PageHistory.Push(a_ShowAgain);
        ShowBackButton();
        m_Header_HeaderText.Value = a_Header;
        m_Greeter.Say(a_Greeting);
    }

    public void OnBackButtonClicked()
    {
        if (m_PageHistory.Count < 2)
            return;
        m_PageHistory.Pop();
        // Showing the previous page pushes it onto the stack again.
        m_PageHistory.Pop()();
        ShowBackButton();
    }

    void ShowBackButton() => m_Header_BackButton.SetActive(m_PageHistory.Count > 1);

    static void ShowMessage(string a_Title, string a_Text, string a_Button, Action? a_Callback = null) =>
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(a_Title, a_Text, a_Button, a_Callback, a_Callback);
}
