namespace Pobbles.Game;

/// <summary>
/// Signs in somebody who has an account. It has several pages, of which one shows, and a way back through those that were
/// seen. How it went is told once, after the screen has gone.
/// </summary>
public sealed partial class UIPopup_UserLogin : UIPopup<UIPopup_UserLogin>
{
    const string CLOSED_BY_USER = "User closed the login window";

    Text m_Header_HeaderText;
    SceneObject m_Header_BackButton,
        m_Pages;
    Greeter m_Greeter;

    LoginResult? m_OnLoginResultCallback;

    /// <summary>Each shows its page again, with what it was shown with.</summary>
    readonly Stack<Action> backBtnStk = [];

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

    /// <summary>A screen that is open stays with whoever opened it.</summary>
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

    public void OpenAtQuentaConnectScreen(LoginResult a_OnLoginResultCallback, string? a_UserName)
    {
        if (Begin(a_OnLoginResultCallback))
            QuentaConnectLogin_ShowWindow(a_UserName, "Login");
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

    /// <summary>Tells nobody anything.</summary>
    public override void Close()
    {
        backBtnStk.Clear();
        m_UIGroup.Close();
    }

    public void Refresh() => SelectLoginMethod_ShowWindow();

    static void OnLoginResult(ScolaUser? a_ScolaUser, bool a_RememberUser, bool a_IsAutoLogin, string? a_Error) =>
        UIPopup_MainMenu.Instance?.MainScreen_OnLoginResult(a_ScolaUser, a_RememberUser, a_IsAutoLogin, a_Error);

    /// <summary>Closes the screen, and then tells whoever opened it.</summary>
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
        UIPopup_NewUser.Instance?.Open();
    }

    void OnQCOrFBBackButtonClicked() => BackToDialogue();

    void AdminBackButtonClicked() => BackToDialogue();

    void BackToDialogue()
    {
        Close();
        DialogueManager.Instance?.PlayDialogue_Intro_Prelogin(null);
    }

    /// <summary>Shows one page instead of all others, and remembers how to come back to it.</summary>
    void ShowPage(Component a_Page, string a_Header, string a_Greeting, Action a_ShowAgain)
    {
        foreach (SceneObject page in m_Pages.Children)
            page.SetActive(page == a_Page.Owner);
        backBtnStk.Push(a_ShowAgain);
        ShowBackButton();
        m_Header_HeaderText.Value = a_Header;
        m_Greeter.Say(a_Greeting);
    }

    public void OnBackButtonClicked()
    {
        if (backBtnStk.Count < 2)
            return;
        backBtnStk.Pop();
        // The page puts itself on the stack once more.
        backBtnStk.Pop()();
        ShowBackButton();
    }

    void ShowBackButton() => m_Header_BackButton.SetActive(backBtnStk.Count > 1);

    static void Say(string a_Title, string a_Text, string a_Button, Action? a_Callback = null) =>
        UIPopup_GenericPopup.Instance?.Show1ButtonPopup(a_Title, a_Text, a_Button, a_Callback, a_Callback);
}
