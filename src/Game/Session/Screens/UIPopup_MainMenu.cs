namespace Pobbles.Game;

/// <summary>The menu shown while nobody is logged in: choose a remembered player or create a new one.</summary>
public sealed class UIPopup_MainMenu : UIPopup<UIPopup_MainMenu>
{
    SceneObject m_MainScreen_Root,
        m_AdminLogin_Button;
    Text m_MainScreen_VersionNumberText;
    Row m_Players;
    Button m_NewPlayer,
        m_Sound;

    protected override void OnFirstFrame() => m_MainScreen_VersionNumberText.Value = HelperFunctions.GameVersion;

    public override void Open()
    {
        m_AdminLogin_Button.SetActive(false);
        m_UIGroup.Open();
        Refresh();
    }

    public override void Close() => m_UIGroup.Close();

    public void Refresh()
    {
        m_MainScreen_Root.SetActive(true);
        m_Players.Clear();
        foreach (ScolaUserValueStore user in UIPopup_UserLogin.RememberedUsers)
        {
            Templates
                .Make("PlayerCard", m_Players.Owner)
                .Get<UserSelectionButton>()!
                .Initialise(user, false, OnPlayerClicked, null);
        }
        // The Enter key selects the most recent player.
        Button? latest = m_Players.Rows<Button>().FirstOrDefault();
        if (latest != null)
            latest.Key = Key.Enter;
        m_NewPlayer.Key = latest == null ? Key.Enter : Key.None;
        ShowSound();
    }

    /// <summary>
    /// Logs in directly a child who never logged out. For others, opens the login screen at their password page.
    /// </summary>
    void OnPlayerClicked(UserSelectionButton a_Player)
    {
        bool isStillLoggedIn =
            ScolaServerManager.GetCurrentUser() is { password: not "", userType: not ScolaUserType.parent } user
            && user.id == a_Player.userId;
        if (isStillLoggedIn && MainMenuManager.Instance?.AttemptScolaUserLogin(true, false) == true)
        {
            Close();
            UIPopup_LoadingScreen.Instance?.Open();
            return;
        }
        MainScreen_OnLoginExistingUserClicked();
        UIPopup_UserLogin.Instance?.ShowPasswordPageFor(a_Player.userId);
    }

    public void MainScreen_OnLoginExistingUserClicked()
    {
        Close();
        UIPopup_UserLogin.Instance?.Open(MainScreen_OnLoginResult);
    }

    /// <summary>Opens the login form. Its back button leads to the remembered players, who can be removed there.</summary>
    void LogIn()
    {
        MainScreen_OnLoginExistingUserClicked();
        UIPopup_UserLogin.Instance?.ShowFormForAnyName();
    }

    public void MainScreen_OnAdminLoginClicked()
    {
        Close();
        UIPopup_UserLogin.Instance?.OpenAtAdminLoginScreen(MainScreen_OnLoginResult);
    }

    public void MainScreen_OnRegisterNewUserClicked()
    {
        Close();
        UIPopup_NewUser.Instance?.Open();
        UIPopup_NewUser.Instance?.SetBackButtonCallback(Open);
    }

    /// <summary>Continues into the game after a successful login. Otherwise reopens this menu.</summary>
    public void MainScreen_OnLoginResult(ScolaUser? a_ScolaUser, bool a_RememberUser, bool a_IsAutoLogin, string? a_Error)
    {
        if (a_ScolaUser != null && string.IsNullOrEmpty(a_Error))
            MainMenuManager.Instance?.OnLoginDefaultBehaviour(a_ScolaUser, a_RememberUser, a_IsAutoLogin, a_Error);
        else
            Open();
    }

    void SwitchSound()
    {
        AudioManager.Instance?.ToggleMute();
        ShowSound();
    }

    void ShowSound() => m_Sound.Icon = AudioManager.Instance is { MuteMusic: true } ? "Icons/mute" : "Icons/sound";
}
