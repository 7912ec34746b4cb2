/*
 * Creates accounts and checks beforehand whether a name or an email address can be used.
 * Accounts.Create does the work and refuses bad or taken names, unknown types and empty passwords,
 * but it does not check email addresses for duplicates. Register and LoginOrRegister end in
 * Registered, which opens a session. RegisterParentByEmail and RegisterChildOfParent open none.
 */
namespace Pobbles.Servers;

sealed partial class ActionEndpoint
{
    object Register(Form a_Form) =>
        Registered(
            a_Form,
            m_Accounts.Create(
                a_Form["user_name"],
                a_Form["password"],
                (AccountType)a_Form.Number("user_type"),
                a_Form["email"],
                a_Form["grade"]
            )
        );

    /// <summary>
    /// Only stored names lead to a login. A reserved name has no account, so it goes to Register
    /// and is refused there as taken.
    /// </summary>
    object LoginOrRegister(Form a_Form) =>
        m_Accounts.FindByName(a_Form["user_name"]) == null
            ? Register(a_Form)
            : Registered(a_Form, m_Accounts.Authenticate(a_Form["user_name"], a_Form["password"]));

    object Registered(Form a_Form, Account a_Account) =>
        Results(
            new
            {
                user_name = a_Form["user_name"],
                user_id = a_Account.Id,
                login_session_id = m_Accounts.OpenSession(a_Account.Id),
            }
        );

    object RegisterParentByEmail(Form a_Form)
    {
        // Must come before Create, which only bounds the length of an address.
        if (!IsNewEmailAddress(a_Form["email"]))
            throw new Refusal(409, "This email address cannot be used.");
        // The address also serves as the user name, so it is refused as well if an account already
        // has that name.
        m_Accounts.Create(a_Form["email"], a_Form["password"], AccountType.Parent, a_Form["email"]);
        return Results(
            new
            {
                status = Text(true),
                show_success = Text(true),
                need_confirmation = Text(false),
            }
        );
    }

    /// <summary>Replies with an empty user id if the name is taken.</summary>
    object RegisterChildOfParent(Form a_Form)
    {
        Account parent = m_Accounts.Get(a_Form["parent_id"]);
        // Create would throw 409 for a taken name, so it is checked first to give the reply with
        // the empty id.
        if (m_Accounts.IsNameTaken(a_Form["user_name"]))
            return Results(new { user_id = "", user_name = a_Form["user_name"] });
        // No grade is passed, so UpdateProfile can still store the first one.
        Account child = m_Accounts.Create(
            a_Form["user_name"],
            a_Form["password"],
            AccountType.Child,
            a_Form["email"],
            a_ParentId: parent.Id
        );
        return Results(new { user_id = child.Id, user_name = child.UserName });
    }

    object CheckUserName(Form a_Form) =>
        new { response = "success", userNameExists = Text(m_Accounts.IsNameTaken(a_Form["user_name"])) };

    /// <summary>
    /// The reply reuses the field "userNameExists", but here "true" means that the address is valid and unused.
    /// </summary>
    object CheckEmail(Form a_Form) => new { userNameExists = Text(IsNewEmailAddress(a_Form["email"])) };

    /// <summary>
    /// Only parents' addresses must be unique, because Authenticate looks up email addresses only
    /// among parents. A child may share one. The count is read as a bool: 0 is false, anything more
    /// is true. Upper and lower case count as equal, as they do at login.
    /// </summary>
    bool IsNewEmailAddress(string a_Email) =>
        Accounts.IsEmailAddress(a_Email)
        && !m_Database.One<bool>(
            "select count(*) from Accounts where Email = @a_Email collate nocase and Type = @Parent",
            new { a_Email, AccountType.Parent }
        );
}
