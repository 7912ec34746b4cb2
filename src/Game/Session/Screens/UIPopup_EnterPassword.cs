/*
 * Runs a password prompt that gives one answer per opening. Open with a callback stores it and
 * resets the form; submitting answers with the encrypted password, and closing answers with null.
 * Both go through Answer, which uses up the stored callback.
 */
namespace Pobbles.Game;

/// <summary>Asks a known user for their password. The caller only receives it encrypted.</summary>
public sealed class UIPopup_EnterPassword : UIPopup<UIPopup_EnterPassword>
{
    Text m_Header_HeaderText,
        m_EnterPassword_UserNameText;
    SceneObject m_EnterPassword_Root;
    FormField m_EnterPassword_PasswordInputField;
    Button m_EnterPassword_SubmitButton;
    /// <summary>
    /// Set only while an answer is owed; null once it has been given.
    /// </summary>
    Action<string?>? m_OnSubmitCallback;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_EnterPassword_PasswordInputField.Field.Mask = true;
        m_EnterPassword_PasswordInputField.Field.Changed.Add(a_Password =>
            m_EnterPassword_SubmitButton.Interactable = a_Password != ""
        );
    }

    /// <summary>
    /// Without a callback there is nobody to receive the password, so this overload only logs.
    /// </summary>
    public override void Open() => Log.Warning($"[{Owner.Name}] Canceling Open() because OnSubmit callback is required");

    /// <summary>The callback receives the encrypted password, or null if the user cancels.</summary>
    public void Open(string a_UserName, Action<string?> a_OnSubmitCallback)
    {
        // Such a call is dropped without invoking its callback, so a caller must not count on an
        // answer.
        if (Active || string.IsNullOrEmpty(a_UserName))
            return;
        m_OnSubmitCallback = a_OnSubmitCallback;
        m_UIGroup.Open();
        m_EnterPassword_Root.SetActive(true);
        m_Header_HeaderText.Value = "Enter Password";
        m_EnterPassword_UserNameText.Value = a_UserName;
        m_EnterPassword_PasswordInputField.Field.SetSilently("");
        // Set by hand, as the silent reset above is not meant to trigger the Changed handler that
        // otherwise updates the button.
        m_EnterPassword_SubmitButton.Interactable = false;
    }

    public void EnterPassword_SubmitPassword()
    {
        string password = m_EnterPassword_PasswordInputField.Text;
        if (password == "")
        {
            UIPopup_GenericPopup.Instance?.Show1ButtonPopup(
                "Invalid Information",
                "Please ensure you have entered your password!",
                "Okay"
            );
            return;
        }
        // Must come before Close, which answers null: in the reverse order the caller would be
        // told that the user cancelled.
        Answer(ScolaServerManager.Encrypt(password));
        Close();
    }

    public override void Close()
    {
        m_UIGroup.Close();
        m_EnterPassword_PasswordInputField.Field.SetSilently("");
        Answer(null);
    }

    public void OnCloseButtonClicked() => Close();

    void Answer(string? a_EncryptedPassword)
    {
        Action<string?>? callback = m_OnSubmitCallback;
        // Cleared before the call, so that the Close after a submit, or one made by the callback
        // itself, finds nothing left to answer.
        m_OnSubmitCallback = null;
        callback?.Invoke(a_EncryptedPassword);
    }
}
