/*
 * Serves many operations from one URL. The constructor builds a table from action name to handler,
 * and Map registers the URL for GET and POST. For each request, a callback given to
 * Operations.Answer picks the handler by name, passes it the form and returns its result. The
 * small helpers at the end turn values into the strings and objects used in replies.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Routing;

namespace Pobbles.Servers;

/// <summary>
/// The learning server's older service: a single URL whose "action" parameter selects the operation. All values are strings.
/// </summary>
sealed partial class ActionEndpoint
{
    public const string PATH = "/VANE/webservices/secured/rest/TutorixREST.ashx";

    readonly LearningDatabase m_Database;
    readonly Accounts m_Accounts;
    /// <summary>
    /// Keys are compared exactly, including case, so "Login" does not find "login".
    /// </summary>
    readonly Dictionary<string, Operation> m_Actions;

    public ActionEndpoint(LearningDatabase a_Database, Accounts a_Accounts)
    {
        m_Database = a_Database;
        m_Accounts = a_Accounts;
        m_Actions = new()
        {
            ["login"] = Login,
            ["specialuser"] = OpenAdministratorSession,
            ["loginforkq"] = LoginAsAdministrator,
            ["getssotoken"] = OpenSession,
            ["registration"] = Register,
            ["loginwithqc"] = LoginOrRegister,
            ["ssoregistration"] = RegisterParentByEmail,
            ["stu_regist_by_parent"] = RegisterChildOfParent,
            ["pcheckusername"] = CheckUserName,
            ["pcheckemailvalid"] = CheckEmail,
            ["forgetpassword"] = StartPasswordReset,
            ["resendmailverify"] = ResendConfirmation,
            ["changepwd"] = ChangePassword,
            ["changeemail"] = ChangeEmail,
            ["userprofile"] = ShowProfile,
            ["update"] = UpdateProfile,
            ["grade"] = ListGrades,
            ["gradehistory"] = ListGradesOfChild,
            ["changegrade"] = ChangeGrade,
            ["country"] = ListCountries,
            ["getschgroupsbygrade"] = ListClasses,
            ["parentchildrel"] = LinkChild,
            ["pcreldelete"] = UnlinkChild,
            ["childlist"] = ListChildren,
            ["parent"] = ShowParent,
            ["search"] = SearchUsers,
        };
    }

    public void Map(IEndpointRouteBuilder a_Routes, Operations a_Operations) =>
        a_Routes.MapMethods(
            PATH,
            ["GET", "POST"],
            a_Context =>
                a_Operations.Answer(
                    a_Context,
                    a_Form =>
                    {
                        // The URL wins over the form. A missing query parameter reads as "", so
                        // the form's field is used only then: "?action=grade" with "login" in the
                        // form runs ListGrades.
                        string action = a_Context.Request.Query["action"].ToString() is { Length: > 0 } named
                            ? named
                            : a_Form["action"];
                        return m_Actions.TryGetValue(action, out Operation? operation)
                            ? operation(a_Form)
                            : throw new Refusal(400, "There is no such action.");
                    }
                )
        );

    static object Results(object a_Results) => new { results = a_Results };

    /// <summary>
    /// Written out because bool.ToString() would give "True" and "False" with capitals.
    /// </summary>
    static string Text(bool a_Value) => a_Value ? "true" : "false";

    /// <summary>
    /// Gives the enum's number as text, not its name, so renumbering AccountType changes the
    /// replies.
    /// </summary>
    static string Text(AccountType a_Type) => $"{(int)a_Type}";

    /// <summary>
    /// Picks the fields by hand, so that password hash, salt and other columns stay out of the
    /// reply.
    /// </summary>
    static object Listed(Account a_Account) =>
        new
        {
            user_id = a_Account.Id,
            user_name = a_Account.UserName,
            email = a_Account.Email,
            user_type = Text(a_Account.Type),
        };
}
