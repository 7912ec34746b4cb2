/*
 * Lets an administrator enter a player's account with their own ID and password plus the player's
 * username. AdminLogin_ShowWindow resets the page, each edit re-evaluates the submit button, and
 * AdminLogin_TryLogin sends the request. A successful login leaves through OnLoginResultE like any
 * other, while an error leaves the page open under a message.
 */
namespace Pobbles.Game;

// Logging in to a user's account with an administrator's credentials.
public sealed partial class UIPopup_UserLogin
{
    Rect m_AdminLogin_Root;
    FormField m_AdminLogin_AdminID,
        m_AdminLogin_AdminPassword,
        m_AdminLogin_UserName;
    Button m_AdminLogin_SubmitButton;
    /// <summary>
    /// Starts as false, flips with each call of AdminLogin_AllowGameSave and is read when the login
    /// succeeds.
    /// </summary>
    bool m_AllowGameSave;

    bool IsAdminLoginComplete =>
        m_AdminLogin_AdminID.Text != "" && m_AdminLogin_AdminPassword.Text != "" && m_AdminLogin_UserName.Text != "";

    void AdminLogin_ShowWindow(string a_UserName)
    {
        ShowPage(m_AdminLogin_Root, "Administrator Login", "Whom do you want to help?", () => AdminLogin_ShowWindow(a_UserName));
        m_AdminLogin_AdminID.Field.SetSilently("");
        m_AdminLogin_AdminPassword.Field.SetSilently("");
        m_AdminLogin_UserName.Field.SetSilently(a_UserName);
        // The fields were set silently, so the button has to be updated by hand.
        AdminLogin_OnEditInputs();
    }

    void AdminLogin_OnEditInputs() => m_AdminLogin_SubmitButton.Interactable = IsAdminLoginComplete;

    void AdminLogin_AllowGameSave() => m_AllowGameSave = !m_AllowGameSave;

    void AdminLogin_TryLogin()
    {
        if (!IsAdminLoginComplete)
        {
            ShowMessage(MISSING, NAME_AND_PASSWORD_PLEASE, DISMISS);
            return;
        }
        string name = m_AdminLogin_UserName.Text;
        UIPopup_LoadingScreen.Wait($"Logging in with admin credentials to game account of {name}");
        ScolaServerManager.AdminLogin(
            m_AdminLogin_AdminID.Text,
            ScolaServerManager.Encrypt(m_AdminLogin_AdminPassword.Text),
            name,
            a_User =>
            {
                UIPopup_LoadingScreen.EndWait();
                // The user is handed over first, with remembering on. Saving is switched off after
                // that, for the player instance present by then.
                OnLoginResultE(a_User, true, false, null);
                // By default, an administrator's changes to the island are not saved.
                if (!m_AllowGameSave)
                    ServerSaveDataManager.LocalPlayerInstance?.DisableSavingPermanently();
            },
            a_Error =>
            {
                UIPopup_LoadingScreen.EndWait();
                ShowMessage("Error Logging In", a_Error, "ok...");
            }
        );
    }
}
