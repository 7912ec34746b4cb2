namespace Pobbles.Game;

/// <summary>A login page with a password field and an optional user name field.</summary>
public sealed class LoginForm : Component
{
    FormField? m_UserName;
    FormField m_Password;
    Toggle? m_RememberMe;
    Button m_Submit;

    /// <summary>The user name to use if the page has no field for it.</summary>
    string m_KnownUser = "";

    public string UserName => m_UserName?.Text ?? m_KnownUser;
    public string Password => m_Password.Text;
    public bool RememberMe => m_RememberMe?.On ?? true;
    public bool IsComplete => UserName != "" && Password != "";

    /// <summary>Number of rejected logins since the page was shown.</summary>
    public int FailedAttempts { get; private set; }

    protected override void OnCreated()
    {
        m_UserName?.Field.Changed.Add(_ => Refresh());
        m_Password.Field.Changed.Add(_ => Refresh());
    }

    public void Show(string? a_UserName)
    {
        m_KnownUser = a_UserName ?? "";
        FailedAttempts = 0;
        m_UserName?.Field.SetSilently(m_KnownUser);
        m_Password.Field.SetSilently("");
        // The parent of the child who is playing has answered before.
        ScolaUser? parent = ScolaServerManager.GetCurrentUser()?.Parent;
        m_RememberMe?.SetSilently(
            parent?.userName == m_KnownUser
                ? ScolaServerManager.IsRemembered(parent)
                : Constants.REMEMBER_USER_AT_LOGIN_DEFAULT_SETTING
        );
        Refresh();
    }

    public void FocusPassword() => Interface.Focus = m_Password.Field;

    /// <summary>Shows why the login was rejected, then clears and focuses the password field.</summary>
    public void Refuse(string a_Reason)
    {
        FailedAttempts++;
        m_Password.Field.SetSilently("");
        Refresh();
        m_Password.Wrong = a_Reason;
        FocusPassword();
    }

    void Refresh()
    {
        m_Password.Wrong = null;
        m_Submit.Interactable = IsComplete;
    }
}
