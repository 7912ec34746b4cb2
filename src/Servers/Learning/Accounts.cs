using System.Net.Mail;
using System.Security.Cryptography;
using System.Text;

namespace Pobbles.Servers;

/// <summary>
/// Accounts, authentication and sessions. Passwords arrive encrypted by the game and are stored as salted hashes. Session
/// tokens are stored as hashes too.
/// </summary>
sealed class Accounts(LearningDatabase a_Database)
{
    const int PASSWORD_ROUNDS = 100_000;
    const int MAX_TEXT = 256;
    const int TOKEN_LENGTH = 32;
    const string WRONG_PASSWORD = "The user name or password is incorrect.";
    const string WRONG_ANSWER = "That is not right, or it took too long.";
    static readonly TimeSpan s_ResetTokenLifetime = TimeSpan.FromMinutes(30);

    /// <summary>Pending password resets by account id.</summary>
    readonly Dictionary<string, (byte[] TokenHash, DateTime End)> m_PasswordResets = [];

    public Account? Find(string a_Id) => a_Database.One<Account>("select * from Accounts where Id = @a_Id", new { a_Id });

    public Account Get(string a_Id) => Find(a_Id) ?? throw new Refusal(404, "There is no such user.");

    /// <summary>The names of the friend whom every player has count as taken.</summary>
    public bool IsNameTaken(string a_UserName) =>
        a_UserName.Trim().ToLowerInvariant() is "cleopobble" or "cleoflimbo" || FindByName(a_UserName) != null;

    public Account? FindByName(string a_UserName) =>
        a_Database.One<Account>("select * from Accounts where UserName = @a_UserName", new { a_UserName });

    /// <summary>
    /// Finds the account by user name or a parent's email address. Throws if there is none or the password is wrong.
    /// </summary>
    public Account Authenticate(string a_UserName, string a_Password, int a_Code = 401, string a_Message = WRONG_PASSWORD)
    {
        Account? account =
            FindByName(a_UserName)
            ?? a_Database.One<Account>(
                "select * from Accounts where Email = @a_UserName collate nocase and Type = @Parent and Email <> ''",
                new { a_UserName, AccountType.Parent }
            );
        // Names are no secret here: the player selection shows them.
        if (account == null)
            throw new Refusal(a_Code, $"Nobody here is called {a_UserName}.");
        if (a_Password == "")
            throw new Refusal(a_Code, a_Message);
        return IsPassword(account, a_Password) ? account : throw new Refusal(a_Code, a_Message);
    }

    public Account Create(
        string a_UserName,
        string a_Password,
        AccountType a_Type,
        string a_Email = "",
        string a_Grade = "",
        string? a_ParentId = null
    )
    {
        if (a_UserName.Length is 0 or > MAX_TEXT || a_UserName.Any(char.IsControl) || !Enum.IsDefined(a_Type))
            throw new Refusal(400, "This user name cannot be used.");
        if (a_Password == "")
            throw new Refusal(400, "A password is needed.");
        if (IsNameTaken(a_UserName))
            throw new Refusal(409, "This user name is taken.");
        string id = Guid.NewGuid().ToString();
        a_Database.Execute(
            """
            insert into Accounts (Id, UserName, Type, Email, ParentId, PasswordSalt, PasswordHash, CreditToken, Created, Avatar)
            values (@id, @a_UserName, @a_Type, @a_Email, @a_ParentId, x'', x'', @Token, @Now, @Avatar)
            """,
            new
            {
                id,
                Token = NewToken(),
                a_UserName,
                a_Type,
                a_Email = Bounded(a_Email),
                a_ParentId,
                Now = ServerClock.UtcNow,
                Avatar = a_Type == AccountType.Child ? FirstAvatar() : PARENTS_AVATAR,
            }
        );
        SetPassword(id, a_Password);
        if (a_Grade != "")
            SetGrade(id, a_Grade);
        return Get(id);
    }

    /// <summary>A Pobble with glasses, so that parents do not get a child's face.</summary>
    const string PARENTS_AVATAR = "Avatar.Child.12";

    /// <summary>
    /// The Stone Age's pictures that need no level, without the parents'. A child who tries others can choose the first one again.
    /// </summary>
    static readonly int[] s_FirstAvatars = [13, 14, 11];

    /// <summary>Cycles through the first avatars, so that new accounts on one computer look different.</summary>
    string FirstAvatar()
    {
        int children = a_Database.One<int>("select count(*) from Accounts where Type = @Child", new { AccountType.Child });
        return $"Avatar.Child.{s_FirstAvatars[children % s_FirstAvatars.Length]}";
    }

    /// <summary>The linked parent, or null if there is none.</summary>
    public Account? ParentOf(Account a_Child) => a_Child.ParentId == null ? null : Find(a_Child.ParentId);

    /// <summary>Returns a token for setting a new password without the old one.</summary>
    public string CreateResetToken(string a_Id)
    {
        string token = NewToken();
        m_PasswordResets[a_Id] = (HashToken(token), ServerClock.UtcNow + s_ResetTokenLifetime);
        return token;
    }

    /// <summary>
    /// Returns the account if the token is valid and is followed by the proof that <see cref="IsProof"/> expects. Any attempt
    /// uses the token up.
    /// </summary>
    public Account RedeemResetToken(string a_UserName, string a_Token, int a_Code)
    {
        string token = a_Token[..Math.Min(TOKEN_LENGTH, a_Token.Length)];
        Account? account = FindByName(a_UserName);
        if (account == null || !m_PasswordResets.Remove(account.Id, out (byte[] TokenHash, DateTime End) reset))
            throw new Refusal(a_Code, WRONG_ANSWER);
        bool isValid =
            reset.End > ServerClock.UtcNow
            && CryptographicOperations.FixedTimeEquals(HashToken(token), reset.TokenHash)
            && IsProof(account, a_Token[token.Length..]);
        return isValid ? account : throw new Refusal(a_Code, WRONG_ANSWER);
    }

    /// <summary>
    /// An adult is recognised by the account's email address, and a linked child by the parent's password. For other children
    /// there is nothing to ask.
    /// </summary>
    bool IsProof(Account a_Account, string a_Proof)
    {
        if (a_Account.Type != AccountType.Child)
            return a_Account.Email != "" && a_Account.Email.Equals(a_Proof, StringComparison.OrdinalIgnoreCase);
        return ParentOf(a_Account) is not { } parent || IsPassword(parent, a_Proof);
    }

    static bool IsPassword(Account a_Account, string a_Password) =>
        CryptographicOperations.FixedTimeEquals(Hash(a_Password, a_Account.PasswordSalt), a_Account.PasswordHash);

    public void SetPassword(string a_Id, string a_Password)
    {
        byte[] salt = RandomNumberGenerator.GetBytes(16);
        a_Database.Execute(
            "update Accounts set PasswordSalt = @salt, PasswordHash = @hash where Id = @a_Id",
            new
            {
                a_Id,
                salt,
                hash = Hash(a_Password, salt),
            }
        );
    }

    public void SetGrade(string a_Id, string a_Grade)
    {
        if (a_Grade is not ("1" or "2" or "3" or "4" or "5" or "6"))
            throw new Refusal(400, "There is no such grade.");
        a_Database.Execute(
            """
            update Accounts set Grade = @a_Grade where Id = @a_Id;
            insert or ignore into Grades values (@a_Id, @a_Grade)
            """,
            new { a_Id, a_Grade }
        );
    }

    /// <summary>
    /// Stores the values that are not empty. Column names go into the SQL unescaped, so they must never come from a request.
    /// </summary>
    public void Update(string a_Id, params ReadOnlySpan<(string Column, string Value)> a_Values)
    {
        Get(a_Id);
        foreach ((string column, string value) in a_Values)
        {
            if (value != "")
            {
                a_Database.Execute(
                    $"update Accounts set {column} = @value where Id = @a_Id",
                    new { a_Id, value = Bounded(value) }
                );
            }
        }
    }

    /// <summary>Creates a session and returns its token. Also deletes sessions older than 30 days.</summary>
    public string OpenSession(string a_Id)
    {
        string token = NewToken();
        a_Database.Execute(
            """
            delete from Sessions where Created < @Old;
            insert into Sessions values (@hash, @a_Id, @Now)
            """,
            new
            {
                a_Id,
                hash = HashToken(token),
                Now = ServerClock.UtcNow,
                Old = ServerClock.UtcNow.AddDays(-30),
            }
        );
        return token;
    }

    /// <summary>
    /// Throws unless the token belongs to a session of this account or of its parent. Returns the id of the session's owner.
    /// </summary>
    public string CheckSession(string a_Id, string a_Token)
    {
        string? owner = a_Database.One<string>(
            "select AccountId from Sessions where TokenHash = @hash",
            new { hash = HashToken(a_Token) }
        );
        if (owner == null || owner != a_Id && owner != Get(a_Id).ParentId)
            throw new Refusal(403, "Please log in again.");
        return owner;
    }

    public bool IsAdministratorSession(string a_Id, string a_Token) =>
        a_Database.One<bool>(
            """
            select Administrator from Accounts join Sessions on AccountId = Id where Id = @a_Id and TokenHash = @hash
            """,
            new { a_Id, hash = HashToken(a_Token) }
        );

    public static bool IsEmailAddress(string a_Text) =>
        a_Text.Length <= MAX_TEXT
        && MailAddress.TryCreate(a_Text, out MailAddress? address)
        && address.Address == a_Text
        && address.Host.Contains('.');

    static string Bounded(string a_Text) => a_Text.Length <= MAX_TEXT ? a_Text : throw new Refusal(400, "This text is too long.");

    public static byte[] Hash(string a_Password, byte[] a_Salt) =>
        Rfc2898DeriveBytes.Pbkdf2(a_Password, a_Salt, PASSWORD_ROUNDS, HashAlgorithmName.SHA256, 32);

    static string NewToken() => RandomNumberGenerator.GetHexString(TOKEN_LENGTH, lowercase: true);

    static byte[] HashToken(string a_Token) => SHA256.HashData(Encoding.UTF8.GetBytes(a_Token));
}
