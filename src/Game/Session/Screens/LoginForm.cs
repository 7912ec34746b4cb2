namespace Pobbles.Game;

/// <summary>A page on which somebody signs in: perhaps with a name, always with a password.</summary>
public sealed class LoginForm : Component
{
    FormField? m_UserName;
    FormField m_Password;
    Toggle? m_RememberMe;
    Button m_Submit;

    /// <summary>Whose password it is, when the page does not ask for the name.</summary>
    string m_KnownUser = "";

    public string UserName => m_UserName?.Text ?? m_KnownUser;
    public string Password => m_Password.Text;
    public bool RememberMe => m_RememberMe?.On ?? true;
    public bool IsComplete => UserName != "" && Password != "";

    /// <summary>How often the server has said no since the page came.</summary>
    public int Refusals { get; private set; }

    protected override void OnCreated()
    {
        m_UserName?.Field.Changed.Add(_ => Refresh());
        m_Password.Field.Changed.Add(_ => Refresh());
    }

    public void Show(string? a_UserName)
    {
        m_KnownUser = a_UserName ?? "";
        Refusals = 0;
        m_UserName?.Field.SetSilently(m_KnownUser);
        m_Password.Field.SetSilently("");
        m_RememberMe?.SetSilently(Constants.REMEMBER_USER_AT_LOGIN_DEFAULT_SETTING);
        Refresh();
    }

    /// <summary>Says why the server let nobody in; the password is to be typed anew.</summary>
    public void Refuse(string a_Reason)
    {
        Refusals++;
        m_Password.Field.SetSilently("");
        Refresh();
        m_Password.Wrong = a_Reason;
        Interface.Focus = m_Password.Field;
    }

    void Refresh()
    {
        m_Password.Wrong = null;
        m_Submit.Interactable = IsComplete;
    }
}
