/*
 * Identifies the user by a password, an administrator's session or a reset token, and answers with
 * a new session token. Accounts does the checks and throws a Refusal when one fails, so the code
 * after a check can rely on the account. Two ways take two requests. StartPasswordReset hands out
 * the token that ChangePassword redeems, and OpenAdministratorSession returns the id and token
 * that LoginAsAdministrator needs.
 */
namespace Pobbles.Servers;

sealed partial class ActionEndpoint
{
    object Login(Form a_Form)
    {
        Account account;
        try
        {
            account = m_Accounts.Authenticate(a_Form["user_name"], a_Form["password"]);
        }
        catch (Refusal refusal)
        {
            // Results can only be set during construction, so the refusal is rebuilt with the same
            // code and message. Having results is what marks the login as one that can be retried.
            throw new Refusal(refusal.Code, refusal.Message) { Results = new { user_name = a_Form["user_name"] } };
        }
        return Results(
            new
            {
                user_id = account.Id,
                user_name = account.UserName,
                email = account.Email,
                token = m_Accounts.OpenSession(account.Id),
                user_type = Text(account.Type),
            }
        );
    }

    object OpenAdministratorSession(Form a_Form)
    {
        Account account = m_Accounts.Authenticate(a_Form["user_name"], a_Form["password"]);
        // The password is checked first, so a wrong one gives 401, and 403 means that the password
        // was right but the account is no administrator.
        return account.Administrator
            ? Results(new[] { new { special_id = account.Id, token = m_Accounts.OpenSession(account.Id) } })
            : throw new Refusal(403, "This account may not open others.");
    }

    object LoginAsAdministrator(Form a_Form)
    {
        // The token must belong to the account special_id itself. The Administrator flag is read
        // from the database each time, so removing it also affects sessions that are already open.
        if (!m_Accounts.IsAdministratorSession(a_Form["special_id"], a_Form["token"]))
            throw new Refusal(403, "This account may not open others.");
        Account account = m_Accounts.FindByName(a_Form["user_name"]) ?? throw new Refusal(404, "There is no such user.");
        return Results(
            new
            {
                user_id = account.Id,
                email = account.Email,
                token = m_Accounts.OpenSession(account.Id),
                user_type = Text(account.Type),
            }
        );
    }

    /// <summary>
    /// Replaces the usual 401 in the JSON reply when the name, password or reset token is refused.
    /// It is not sent as the HTTP status, where 302 would mean a redirect.
    /// </summary>
    const int WRONG_OLD_PASSWORD = 302;

    object OpenSession(Form a_Form)
    {
        Account account = m_Accounts.Authenticate(a_Form["user_name"], a_Form["password"], WRONG_OLD_PASSWORD);
        string token = m_Accounts.OpenSession(account.Id);
        // The user name is repeated as it was sent, so it can be a parent's email address. The
        // same token is returned under two names.
        return Results(
            new
            {
                user_name = a_Form["user_name"],
                user_id = account.Id,
                login_session_id = token,
                status = Text(true),
                token,
            }
        );
    }

    object ChangePassword(Form a_Form)
    {
        // An empty old password selects the reset. The token field then holds the 32 characters of
        // the token, directly followed by the proof: an adult's email address or the password of a
        // linked child's parent.
        Account account =
            a_Form["old_password"] == ""
                ? m_Accounts.RedeemResetToken(a_Form["user_name"], a_Form["token"], WRONG_OLD_PASSWORD)
                : m_Accounts.Authenticate(
                    a_Form["user_name"],
                    a_Form["old_password"],
                    WRONG_OLD_PASSWORD,
                    "The old password is incorrect."
                );
        // SetPassword accepts any text, so an empty password must be stopped here.
        if (a_Form["new_password"] == "")
            throw new Refusal(400, "A password is needed.");
        m_Accounts.SetPassword(account.Id, a_Form["new_password"]);
        return Results(
            new
            {
                user_name = a_Form["user_name"],
                user_id = account.Id,
                login_session_id = m_Accounts.OpenSession(account.Id),
                status = Text(true),
                message = "Password successfully updated.",
            }
        );
    }

    /// <summary>Returns the reset token in the reply instead of emailing it, and what must follow it to set a new password.</summary>
    object StartPasswordReset(Form a_Form)
    {
        Account account =
            m_Accounts.FindByName(a_Form["user_name"])
            ?? throw new Refusal(404, "Nobody here has this name.") { UseHttpStatus = true };
        bool isAdult = account.Type != AccountType.Child;
        // RedeemResetToken compares an adult's proof with this address and never accepts an empty
        // one, so a token would be useless without it.
        if (isAdult && account.Email == "")
            throw new Refusal(403, "This account has no email address by which to know its owner.") { UseHttpStatus = true };
        // Only one reset per account is pending: a new token replaces the previous one. The field
        // needs_password_of is empty for an account without a linked parent.
        return Results(
            new
            {
                user_name = account.UserName,
                needs_email = Text(isAdult),
                needs_password_of = m_Accounts.ParentOf(account)?.UserName ?? "",
                new_password_token = m_Accounts.CreateResetToken(account.Id),
            }
        );
    }

    object ResendConfirmation(Form a_Form) =>
        Results(new { status = Text(true), message = "Your email address needs no confirmation." });
}
