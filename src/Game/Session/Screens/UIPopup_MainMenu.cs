namespace Pobbles.Game;

/// <summary>For a child who is not signed in: play as somebody whom the device knows, or as somebody new.</summary>
public sealed class UIPopup_MainMenu : UIPopup<UIPopup_MainMenu>
{
    /// <summary>So many cards have room; the others are in the list of the login screen.</summary>
    const int MOST_PLAYERS = 4;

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
        foreach (ScolaUserValueStore user in UIPopup_UserLogin.RememberedUsers.Take(MOST_PLAYERS))
        {
            Templates
                .Make("PlayerCard", m_Players.Owner)
                .Get<UserSelectionButton>()!
                .Initialise(user, false, OnPlayerClicked, null);
        }
        // Who played last needs no mouse.
        Button? latest = m_Players.Rows<Button>().FirstOrDefault();
        if (latest != null)
            latest.Key = Key.Enter;
        m_NewPlayer.Key = latest == null ? Key.Enter : Key.None;
        ShowSound();
    }

    /// <summary>Who never logged out goes on at once. For others the login screen opens, and asks only for the password.</summary>
    void OnPlayerClicked(UserSelectionButton a_Player)
    {
        if (
            ScolaServerManager.GetCurrentUser() is { password: not "" } user
            && user.id == a_Player.userId
            && MainMenuManager.Instance?.AttemptScolaUserLogin(true, false) == true
        )
        {
            Close();
            UIPopup_LoadingScreen.Instance?.Open();
            return;
        }
        MainScreen_OnLoginExistingUserClicked();
        UIPopup_UserLogin.Instance?.GreetUser(a_Player.userId);
    }

    public void MainScreen_OnLoginExistingUserClicked()
    {
        Close();
        UIPopup_UserLogin.Instance?.Open(MainScreen_OnLoginResult);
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

    /// <summary>Goes on with the user, or comes back.</summary>
    public void MainScreen_OnLoginResult(ScolaUser? a_ScolaUser, bool a_RememberUser, bool a_IsAutoLogin, string? a_Error)
    {
        if (a_ScolaUser != null && string.IsNullOrEmpty(a_Error))
            MainMenuManager.Instance?.OnLoginDefaultBehaviour(a_ScolaUser, a_RememberUser, a_IsAutoLogin, a_Error);
        else
            Open();
    }

    void SwitchSound()
    {
        if (AudioManager.Instance is not { } audio)
            return;
        audio.MuteMusic = audio.MuteUI = audio.MuteSFX = !audio.MuteMusic;
        ShowSound();
    }

    void ShowSound() => m_Sound.Icon = AudioManager.Instance is { MuteMusic: true } ? "Icons/mute" : "Icons/sound";
}
