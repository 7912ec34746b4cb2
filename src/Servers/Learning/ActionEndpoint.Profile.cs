/*
 * Shows and changes profiles, email addresses and grades, and lists the grades and countries to
 * choose from. UpdateProfile stores only the first grade, while ChangeGrade handles later ones and
 * counts them against GradeChangesLeft. Both use Accounts.SetGrade, which also records the grade
 * in the table Grades, the history that ListGradesOfChild reads. The lists of grades and countries
 * are built once and shared by all requests.
 */
namespace Pobbles.Servers;

sealed partial class ActionEndpoint
{
    object ShowProfile(Form a_Form)
    {
        Account account = m_Accounts.Get(a_Form["user_id"]);
        return Results(
            new
            {
                user_id = account.Id,
                user_name = account.UserName,
                email = account.Email,
                user_type = Text(account.Type),
                gender = account.Gender,
                grade_id = account.Grade,
                first_name = account.FirstName,
                last_name = account.LastName,
                country = account.Country,
                avatar = account.Avatar,
                school_name = account.School,
                grade_changes_left = $"{account.GradeChangesLeft}",
                user_category = account.Category,
            }
        );
    }

    /// <summary>
    /// The game sends a child's own changes without a token, so one is required only for a parent's account; a token that is
    /// sent must be valid. The grade is stored only if none is set yet: later changes go through <see cref="ChangeGrade"/>.
    /// </summary>
    object UpdateProfile(Form a_Form)
    {
        string id = a_Form["user_id"];
        if (a_Form["token"] != "" || m_Accounts.Get(id).Type == AccountType.Parent)
            m_Accounts.CheckSession(id, a_Form["token"]);
        // Update skips empty values, so a field that is missing keeps what is stored, and none can
        // be cleared this way. The column names come from nameof, so renaming a property of
        // Account requires renaming its column.
        m_Accounts.Update(
            id,
            (nameof(Account.FirstName), a_Form["first_name"]),
            (nameof(Account.LastName), a_Form["last_name"]),
            (nameof(Account.Email), a_Form["email"]),
            (nameof(Account.Birthday), a_Form["birthdate"]),
            (nameof(Account.Country), a_Form["country"]),
            (nameof(Account.Avatar), a_Form["avatar"]),
            (nameof(Account.Gender), a_Form["gender"])
        );
        // With no grade stored, "3" is set. With "2" stored, "3" is ignored and the reply still
        // reports success.
        if (m_Accounts.Get(id).Grade == "" && a_Form["grade_id"] != "")
            m_Accounts.SetGrade(id, a_Form["grade_id"]);
        return Results(new { user_id = id, status = Text(true) });
    }

    object ChangeEmail(Form a_Form)
    {
        m_Accounts.CheckSession(a_Form["user_id"], a_Form["token"]);
        // An unusable address is answered with a false status in a normal reply, not with a
        // refusal.
        if (!IsNewEmailAddress(a_Form["new_email"]))
            return Results(new { status = Text(false), message = "This email address cannot be used." });
        m_Accounts.Update(a_Form["user_id"], (nameof(Account.Email), a_Form["new_email"]));
        return Results(new { status = Text(true), message = "Email successfully updated." });
    }

    /// <summary>
    /// SetGrade accepts exactly "1" to "6", so both places must change together. ToArray keeps the
    /// finished list, so it is not built again for each reply.
    /// </summary>
    static readonly object s_Grades = Enumerable
        .Range(1, 6)
        .Select(a_Grade => new { grade_id = $"{a_Grade}", grade_name = $"Grade {a_Grade}" })
        .ToArray();

    object ListGrades(Form a_Form) => s_Grades;

    /// <summary>
    /// Grades are sorted as text, which matches their numerical order only as long as they have one
    /// digit.
    /// </summary>
    object ListGradesOfChild(Form a_Form) =>
        m_Database
            .Query<string>("select Grade from Grades where AccountId = @Id order by Grade", new { Id = a_Form["user_id"] })
            .Select(a_Grade => new { grade = a_Grade });

    /// <summary>
    /// Uses up one of the child's grade changes, unless the grade is unchanged, is chosen in the tutorial or is set by the parent.
    /// </summary>
    object ChangeGrade(Form a_Form)
    {
        Account account = m_Accounts.Get(a_Form["user_id"]);
        // CheckSession returns the owner of the session, which is either this account or its
        // parent. A different id therefore means that the parent is making the change.
        bool isOwn = m_Accounts.CheckSession(account.Id, a_Form["token"]) == account.Id;
        // A child in grade "3" with 2 changes left who picks "4" has 1 left afterwards. Picking
        // "3" again leaves 2.
        bool costsChange = isOwn && !a_Form.Flag("tutorial") && a_Form["grade_id"] != account.Grade;
        if (costsChange && account.GradeChangesLeft <= 0)
        {
            return Results(
                new
                {
                    user_id = account.Id,
                    status = Text(false),
                    message = "No grade changes are left.",
                    grade_changes_left = "0",
                }
            );
        }

        // Throws for an unknown grade, so this must come before the counter is lowered. The
        // account was read earlier and still holds the previous grade, which the deletion below
        // relies on.
        m_Accounts.SetGrade(account.Id, a_Form["grade_id"]);
        // The grade before the tutorial's question was only assumed, so it does not belong in the history.
        if (a_Form.Flag("tutorial") && a_Form["grade_id"] != account.Grade)
            m_Database.Execute("delete from Grades where AccountId = @Id and Grade = @Grade", new { account.Id, account.Grade });
        // Cannot become negative, because a change that costs something has already been turned
        // down at 0.
        int left = account.GradeChangesLeft - (costsChange ? 1 : 0);
        m_Database.Execute("update Accounts set GradeChangesLeft = @left where Id = @Id", new { account.Id, left });
        return Results(
            new
            {
                user_id = account.Id,
                status = Text(true),
                message = "",
                grade_changes_left = $"{left}",
            }
        );
    }

    /// <summary>
    /// The resource is read at the first request and the result is kept. A failure is kept too and
    /// thrown again at each later request.
    /// </summary>
    static readonly Lazy<object> s_Countries = new(() =>
    {
        using StreamReader reader = new(typeof(ActionEndpoint).Assembly.GetManifestResourceStream("Countries.txt")!);
        // Each line holds the code, a tab and the name. The id is the line's position, starting at
        // 1, so new countries belong at the end or later ids shift. Lines must end in a plain line
        // feed, as a carriage return would stay in the text.
        return reader
            .ReadToEnd()
            .Split('\n', StringSplitOptions.RemoveEmptyEntries)
            .Select(a_Line => a_Line.Split('\t'))
            .Select(
                (a_Country, a_Index) =>
                    new
                    {
                        country_id = $"{a_Index + 1}",
                        country_name = a_Country[1],
                        country_code = a_Country[0],
                    }
            )
            .ToArray();
    });

    static object ListCountries(Form a_Form) => s_Countries.Value;

    /// <summary>Always empty: the local server has no school classes.</summary>
    object ListClasses(Form a_Form) => Results(Array.Empty<object>());
}
