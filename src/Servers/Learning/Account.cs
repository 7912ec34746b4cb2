/*
 * Carries one account's data from the database to the operations. Queries fill it from a row of
 * the Accounts table, so its properties bear the names of the columns. Changes go to the database
 * by SQL, and an instance read earlier keeps the old values.
 */
namespace Pobbles.Servers;

/// <summary>
/// Register casts the request's number to this type, and Accounts.Create refuses undefined values
/// such as 0 or 4.
/// </summary>
enum AccountType
{
    Parent = 1,
    Child = 2,
    Teacher = 3,
}

/// <summary>A child, parent or teacher. A child's account includes the parental control settings.</summary>
sealed class Account
{
    public string Id { get; init; } = "";
    public string UserName { get; init; } = "";
    public AccountType Type { get; init; }
    public string Email { get; init; } = "";
    public byte[] PasswordSalt { get; init; } = [];
    public byte[] PasswordHash { get; init; } = [];
    public bool Administrator { get; init; }
    public string? ParentId { get; init; }
    public string FirstName { get; init; } = "";
    public string LastName { get; init; } = "";
    public string Gender { get; init; } = "";
    public string Birthday { get; init; } = "";
    public string Country { get; init; } = "";
    public string Avatar { get; init; } = "";
    public string School { get; init; } = "";
    public string Category { get; init; } = "";
    public string Grade { get; init; } = "";
    public int GradeChangesLeft { get; init; }
    public int TimeLimit { get; init; }
    public bool Social { get; init; }
    public bool Gameplay { get; init; }
    public bool Practice { get; init; }
    public bool Lock { get; init; }
    public int Credit { get; init; }

    /// <summary>All credits that were ever spent, without those that were given back.</summary>
    public int CreditSpent { get; init; }
    public string CreditToken { get; init; } = "";
    public DateTime Created { get; init; }

    /// <summary>
    /// Trim removes the space that a missing name leaves: "Ann" and "" give "Ann". If both are
    /// empty, nothing is left and the user name is used.
    /// </summary>
    public string FullName => $"{FirstName} {LastName}".Trim() is { Length: > 0 } name ? name : UserName;
}
