/*
 * Takes a new email address typed twice and asks the server to change it. Each judgement of the
 * first field passes through JudgeEmail, which then compares the second field and sets the submit
 * button. Typing is judged locally, and the server is asked once editing ends. UpdateEmail_Prepare
 * attaches the handlers, so it must run once, before the page is used.
 */
namespace Pobbles.Game;

// The page for changing the email address.
public sealed partial class UIPopup_AccountManagement
{
    SceneObject m_UpdateEmail_Root;
    FormField m_UpdateEmail_Main,
        m_UpdateEmail_Confirm;
    Button m_UpdateEmail_SubmitButton;

    string NewEmail => m_UpdateEmail_Main.Text;

    /// <summary>False also for the account's password typed as an address.</summary>
    bool IsEmailWellFormed =>
        NewEmail.IsInEmailAddressFormat() && ScolaServerManager.Encrypt(NewEmail) != DisplayedScolaUser?.password;

    /// <summary>
    /// The first field's verdict acts as the page's state: while it is Checking or Wrong, two equal
    /// addresses still cannot be submitted.
    /// </summary>
    bool UpdateEmail_AreEmailFieldsValid => m_UpdateEmail_Main.Verdict == Verdict.Right && m_UpdateEmail_Confirm.Text == NewEmail;

    void UpdateEmail_Prepare()
    {
        m_UpdateEmail_Main.Field.Filters.Add(UserValidation.ValidateOnEmailValueChanged);
        m_UpdateEmail_Main.Field.Changed.Add(_ => UpdateEmail_OnEditEmail());
        m_UpdateEmail_Main.Field.EditEnded.Add(UpdateEmail_OnEndEditEmail);
        m_UpdateEmail_Confirm.Field.Filters.Add(UserValidation.ValidateOnEmailValueChanged);
        m_UpdateEmail_Confirm.Field.Changed.Add(_ => UpdateEmail_CompareFields());
    }

    void UpdateEmail_ShowWindow()
    {
        ShowForm(m_UpdateEmail_Root, "Update Email", () => NewEmail != "" || m_UpdateEmail_Confirm.Text != "");
        m_UpdateEmail_Main.Text = "";
        m_UpdateEmail_Confirm.Text = "";
        // Clears the verdict left from an earlier visit and turns the button off, since an empty
        // address is not well formed.
        UpdateEmail_OnEditEmail();
    }

    /// <summary>
    /// An unfinished address gets None rather than Wrong, so nobody is corrected in the middle of
    /// typing. Wrong is left to the end of editing.
    /// </summary>
    void UpdateEmail_OnEditEmail() => JudgeEmail(IsEmailWellFormed ? Verdict.Right : Verdict.None, "This address is fine");

    void UpdateEmail_OnEndEditEmail(string a_Email)
    {
        // Neither case needs the server. The current address keeps its verdict from typing, and
        // confirming it just refreshes the page.
        if (a_Email == "" || a_Email == DisplayedScolaUser?.email)
            return;
        if (!IsEmailWellFormed)
        {
            JudgeEmail(Verdict.Wrong, "This does not look like an email address");
            return;
        }
        JudgeEmail(Verdict.Checking, "One moment …");
        // After a failed check the address may still be submitted, because the change checks it again.
        ScolaServerManager.CheckEmailValid(a_Email, OnChecked, _ => OnChecked(true));

        void OnChecked(bool a_IsValid)
        {
            // Drops a late answer: if "A" was sent and the field now holds "B", the verdict on "A"
            // must not be shown for "B".
            if (!this.IsAlive() || a_Email != NewEmail)
                return;
            if (a_IsValid)
                UpdateEmail_OnEditEmail();
            else
                JudgeEmail(Verdict.Wrong, "This address cannot be used");
        }
    }

    void JudgeEmail(Verdict a_Verdict, string a_Text)
    {
        m_UpdateEmail_Main.Say(a_Verdict, a_Text);
        UpdateEmail_CompareFields();
    }

    void UpdateEmail_CompareFields()
    {
        string repeated = m_UpdateEmail_Confirm.Text;
        // With "abcd" in the first field, "abcd" is Right, "ab" is a correct beginning and gets
        // None, and "ax" is Wrong. An empty repeat is a beginning of any text, so it also gets
        // None.
        if (repeated != "" && repeated == NewEmail)
            m_UpdateEmail_Confirm.Say(Verdict.Right, "Both are the same");
        else if (NewEmail.StartsWith(repeated, StringComparison.Ordinal))
            m_UpdateEmail_Confirm.Say(Verdict.None);
        else
            m_UpdateEmail_Confirm.Say(Verdict.Wrong, "The two addresses differ");
        m_UpdateEmail_SubmitButton.Interactable = UpdateEmail_AreEmailFieldsValid;
    }

    void UpdateEmail_ConfirmNewEmail()
    {
        // The local user keeps the response tied to the account it was requested for, even if
        // another is displayed by then.
        if (DisplayedScolaUser is not { } user || !UpdateEmail_AreEmailFieldsValid)
            return;
        if (NewEmail == user.email)
        {
            Refresh();
            return;
        }
        UIPopup_LoadingScreen.Wait("Updating email");
        // The id is the displayed user's but the token is the signed-in user's; these differ when
        // a parent manages a child's account.
        ScolaServerManager.ChangeEmail(
            user.id,
            NewEmail,
            ScolaServerManager.GetCurrentUser()?.token,
            AfterWait<ScolaServerResponse_ChangeEmail>(OnResponse),
            AfterWait<string>(Fail)
        );

        void OnResponse(ScolaServerResponse_ChangeEmail a_Response)
        {
            // A refusal also arrives through the success callback, so Result has to be tested
            // before the address is stored.
            if (!a_Response.Result)
            {
                Fail(a_Response.Message);
                return;
            }
            user.SetEmail(a_Response.NewEmail);
            // Otherwise the next save of the profile would send the old address again.
            user.profile?.email = a_Response.NewEmail;
            Tell("Email Changed", a_Response.Message, "Yay!", Refresh);
        }

        void Fail(string a_Reason) => TellFailure("change your email", a_Reason, Refresh);
    }
}
