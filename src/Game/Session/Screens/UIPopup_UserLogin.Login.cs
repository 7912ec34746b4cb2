/*
 * Shows three login pages, for a remembered user, for any name, and for a choice of login
 * services, and sends what they collect. Each page keeps its input in a LoginForm, and all three
 * submit through TryLogin. The answer comes back to OnResponse_AuthenticateScolaUser together with
 * the form that asked, which decides whether the login is finished or the page stays for another
 * attempt.
 */
namespace Pobbles.Game;

// The pages that ask for a password and submit the login.
public sealed partial class UIPopup_UserLogin
{
    /// <summary>After this many failed attempts, the greeter suggests "I forgot my password".</summary>
    const int FAILURES_BEFORE_HINT = 3;

    const string MISSING = "Information Missing",
        DISMISS = "Dismiss";
    const string NAME_AND_PASSWORD_PLEASE = "Please enter your Tovrin Pobbles username and password.";

    LoginForm m_CachedUserLogin_Root,
        m_QuentaConnectLogin_Root,
        m_QCOrFBLogin_Root;
    Text m_CachedUserLogin_UserNameText;
    SceneObject m_CachedUserLogin_Portrait;

    /// <summary>
    /// Needs a selected user. Without one, the current page stays as it is.
    /// </summary>
    void CachedUserLogin_ShowWindow()
    {
        if (SelectedUser is not { } user)
            return;
        ShowPage(
            m_CachedUserLogin_Root,
            "Login",
            $"Hello, {user.DisplayName}! What is your password?",
            CachedUserLogin_ShowWindow
        );
        m_CachedUserLogin_UserNameText.Value = user.DisplayName;
        m_CachedUserLogin_Portrait.Below<ScolaAvatarHelper>()!.LoadAvatar(user.AvatarID);
        m_CachedUserLogin_Root.Show(user.userName);
    }

    void QuentaConnectLogin_ShowWindow(
        string? a_UserName,
        string a_Header,
        string a_Greeting = "Tell me your name and your password!"
    )
    {
        // The lambda reads the name from the form when it runs, not when the page opens. A name
        // typed before moving to another page is therefore still there on return.
        ShowPage(
            m_QuentaConnectLogin_Root,
            a_Header,
            a_Greeting,
            () => QuentaConnectLogin_ShowWindow(m_QuentaConnectLogin_Root.UserName, a_Header, a_Greeting)
        );
        m_QuentaConnectLogin_Root.Show(a_UserName);
    }

    void QCOrFBLogin_ShowWindow(string? a_UserName)
    {
        ShowPage(
            m_QCOrFBLogin_Root,
            "Login",
            "Good to see you! Who are you?",
            () => QCOrFBLogin_ShowWindow(m_QCOrFBLogin_Root.UserName)
        );
        // The name may be null when none is known yet.
        m_QCOrFBLogin_Root.Show(a_UserName);
    }

    void CachedUserLogin_TryLogin()
    {
        // A remembered user needs only a password, so a missing selection gets its own message.
        if (SelectedUser == null)
            ShowMessage(MISSING, "No local Tovrin Pobbles user has been selected.", DISMISS);
        else if (SelectedUser.LoginMethod != ScolaUserLoginMethod.Facebook)
            TryLogin(m_CachedUserLogin_Root, "Please provide your Tovrin Pobbles password.");
    }

    void QuentaConnectLogin_TryLogin() => TryLogin(m_QuentaConnectLogin_Root, NAME_AND_PASSWORD_PLEASE);

    void QCOrFBLogin_TryLogin() => TryLogin(m_QCOrFBLogin_Root, NAME_AND_PASSWORD_PLEASE);

    /// <summary>
    /// The form travels with the request through the callback, so a rejection is shown on the page
    /// that sent it. The callers differ only in the form and in the text for incomplete input.
    /// </summary>
    void TryLogin(LoginForm a_Form, string a_WhatIsMissing)
    {
        if (!a_Form.IsComplete)
        {
            ShowMessage(MISSING, a_WhatIsMissing, DISMISS);
            return;
        }
        UIPopup_LoadingScreen.Wait("Verifying credentials via\nQuenta Connect");
        MainMenuManager.AuthenticateScolaUser(
            a_Form.UserName,
            ScolaServerManager.Encrypt(a_Form.Password),
            "",
            "",
            "",
            ScolaUserLoginMethod.QuentaConnect,
            (a_User, a_Remember, a_IsAuto, a_Error) =>
                OnResponse_AuthenticateScolaUser(a_Form, a_User, a_Remember, a_IsAuto, a_Error),
            a_Form.RememberMe,
            false
        );
    }

    /// <summary>After a rejected login the page stays open for another try.</summary>
    void OnResponse_AuthenticateScolaUser(
        LoginForm a_Form,
        ScolaUser? a_ScolaUser,
        bool a_RememberUser,
        bool a_IsAutoLogin,
        string? a_Error
    )
    {
        // The popup may have been destroyed while the server was working.
        if (!this.IsAlive())
            return;
        // The result is final if there is a user, or if the form is no longer showing and could
        // not display a rejection.
        if (a_ScolaUser != null || !a_Form.Owner.ActiveSelf)
        {
            OnLoginResultE(a_ScolaUser, a_RememberUser, a_IsAutoLogin, a_Error);
            return;
        }
        // Refuse comes before the greeter speaks, because her choice of words depends on the
        // form's FailedAttempts. A count of 2 still gets encouragement, while 3 or more points to
        // the forgotten password button.
        a_Form.Refuse(string.IsNullOrEmpty(a_Error) ? "Please try again" : a_Error);
        m_Greeter.Say(
            a_Form.FailedAttempts < FAILURES_BEFORE_HINT
                ? "Oh, that was not right. Never mind, try again!"
                : "Still not right? Press “I forgot my password”!",
            "StartThinking"
        );
    }
}
