/*
 * Links children to parents, looks the link up from either side and searches for users. The link
 * is only the ParentId of the child's row: LinkChild sets it, UnlinkChild clears it, and
 * ListChildren and ShowParent read it. Accounts.CheckSession reads it as well, so linking also
 * lets the parent's session act for the child.
 */
namespace Pobbles.Servers;

sealed partial class ActionEndpoint
{
    /// <summary>
    /// The query's parameter is named after this constant, so both must be renamed together. The
    /// limit applies after sorting, which keeps an exact match even if more than 20 names contain
    /// the text.
    /// </summary>
    const int MAX_FOUND = 20;
    /// <summary>
    /// Sent only as the code inside the JSON reply. UseHttpStatus stays off, because an HTTP status
    /// of 204 would not allow a body.
    /// </summary>
    const int NO_PARENT = 204;

    object LinkChild(Form a_Form)
    {
        Account parent = m_Accounts.Get(a_Form["parent_id"]);
        Account child = m_Accounts.Get(a_Form["user_id"]);
        if (parent.Type != AccountType.Parent || child.Type != AccountType.Child)
            throw new Refusal(400, "Only a child can be linked, and only to a parent.");
        // Linking to the same parent again passes and writes the same value, so a repeated request
        // succeeds.
        if (child.ParentId != null && child.ParentId != parent.Id)
            throw new Refusal(409, "This child is linked to another parent. Parents can use the same parent account together.");
        m_Database.Execute("update Accounts set ParentId = @ParentId where Id = @Id", new { child.Id, ParentId = parent.Id });
        return Results(new { parent_id = parent.Id, user_id = child.Id });
    }

    /// <summary>Also resets the parental controls, because nobody could change them afterwards.</summary>
    object UnlinkChild(Form a_Form)
    {
        var link = new { Id = a_Form["user_id"], ParentId = a_Form["parent_id"] };
        // The condition names both ids, so a pair that does not belong together changes no row,
        // and the count of 0 reveals it. The link and the controls change in one statement.
        int unlinked = m_Database.Execute(
            """
            update Accounts set ParentId = null, TimeLimit = 0, Social = 1, Gameplay = 1, Practice = 1, Lock = 0
            where Id = @Id and ParentId = @ParentId
            """,
            link
        );
        if (unlinked == 0)
            throw new Refusal(404, "This child is not linked to this parent.");
        // Runs only after the count was checked, so a wrong parent id cannot change the child's
        // choices.
        m_Database.Execute("update Choices set Active = 1 where AccountId = @Id", link);
        return Results(new { user_id = link.Id, parent_id = link.ParentId });
    }

    /// <summary>
    /// A parent without children, or an unknown id, gives an empty list and no refusal.
    /// </summary>
    object ListChildren(Form a_Form) =>
        m_Database
            .Query<Account>(
                "select * from Accounts where ParentId = @ParentId order by Created",
                new { ParentId = a_Form["parent_id"] }
            )
            .Select(Listed);

    object ShowParent(Form a_Form)
    {
        // Two different refusals are possible: an unknown child ends in Get with 404, a known
        // child without a parent here with 204.
        Account parent =
            m_Accounts.ParentOf(m_Accounts.Get(a_Form["child_id"])) ?? throw new Refusal(NO_PARENT, "This child has no parent.");
        return new[]
        {
            new
            {
                id = parent.Id,
                user_name = parent.UserName,
                email = parent.Email,
                user_type = Text(parent.Type),
            },
        };
    }

    /// <summary>
    /// Finds user names that contain the text, an exact match first. Email addresses are left out for privacy.
    /// </summary>
    object SearchUsers(Form a_Form) =>
        m_Database
            .Query<Account>(
                """
                select * from Accounts where @Name <> '' and instr(lower(UserName), lower(@Name))
                order by UserName <> @Name, UserName limit @MAX_FOUND
                """,
                new { Name = a_Form["user_name"], MAX_FOUND }
            )
            .Select(a_Account => new
            {
                user_id = a_Account.Id,
                user_name = a_Account.UserName,
                email = "",
                user_type = Text(a_Account.Type),
                first_name = a_Account.FirstName,
                last_name = a_Account.LastName,
                avatar = a_Account.Avatar,
            });
}
