/*
 * Manages accounts and what hangs on them: passwords, profiles, extensions and links to platforms.
 * An account has two ids: the plain one is used to log in, while the masked one is the key in the
 * other tables and the one that profiles carry. Login and Create work without a session, and the
 * public Answer method opens one when a response carries the login payload. The remaining
 * operations receive the masked id from that session. Login and RegisterEmail check the password
 * against the stored salt and hash before they change the account.
 */
using System.Security.Cryptography;
using Pobbles.GameNet;

namespace Pobbles.Servers;

sealed partial class GameOperations
{
    // All parents share this account. It is created on the first login instead of being registered.
    const string PARENTS = "PLXParentUser";

    /// <summary>
    /// A row of Users. Create inserts its values in this order without naming the columns, so a new
    /// column needs a value there as well. Created and LastLogin are texts in the format of the
    /// Text method.
    /// </summary>
    sealed record User(
        string Id,
        string MaskedId,
        byte[] PasswordSalt,
        byte[] PasswordHash,
        string ScreenName,
        string Email,
        string Created,
        string LastLogin
    );

    /// <summary>
    /// Checks the password, notes the time and this server, and returns the masked id. It does not
    /// open the session itself, because the transaction could still fail.
    /// </summary>
    ResponseHeader Login(string a_UserId, string a_Password)
    {
        User? user = m_Database.One<User>("select * from Users where Id = @a_UserId", new { a_UserId });
        // The password of this first login becomes the account's password. The second call finds
        // the new row, so the recursion ends after one step; an empty password makes Create throw
        // before that.
        if (user == null && a_UserId == PARENTS)
        {
            Create(a_UserId, a_Password, new UserCreateReq { screenName = a_UserId });
            return Login(a_UserId, a_Password);
        }
        if (user == null)
            throw new Refusal(GameErrors.USER_NOT_FOUND, "There is no such user.");
        CheckPassword(user, a_Password);
        m_Database.Execute(
            "update Users set LastLogin = @Now where Id = @a_UserId",
            new { a_UserId, Now = Text(ServerClock.UtcNow) }
        );
        // Records which server the player logged in to last, since several servers can share the
        // database.
        m_Database.Execute(
            "insert or replace into LatestLogins values (@MaskedId, @m_ServerId)",
            new { user.MaskedId, m_ServerId }
        );
        ResponseHeader response = Success();
        // This payload is what tells the public Answer method to open a session.
        response.payloadUserLoginResp = new() { maskedUserId = user.MaskedId };
        return response;
    }

    /// <summary>
    /// Adds an account but no session, so the player has to log in afterwards.
    /// </summary>
    ResponseHeader Create(string a_UserId, string a_Password, UserCreateReq a_Request)
    {
        if (a_UserId == "" || a_Password == "")
            throw new Refusal(GameErrors.UNKNOWN, "A user id and a password are needed.");
        byte[] salt = RandomNumberGenerator.GetBytes(16);
        // The insert itself detects a taken id: on a conflict it does nothing and reports 0 rows,
        // so no separate query is needed beforehand. The masked id consists of 48 random lowercase
        // hex digits and reveals nothing of the plain id. Created and LastLogin start with the
        // same time.
        int inserted = m_Database.Execute(
            """
            insert into Users values (@a_UserId, @MaskedId, @salt, @Hash, @screenName, @email, @Now, @Now) on conflict do nothing
            """,
            new
            {
                a_UserId,
                MaskedId = RandomNumberGenerator.GetHexString(48, true),
                salt,
                Hash = Accounts.Hash(a_Password, salt),
                a_Request.screenName,
                a_Request.email,
                Now = Text(ServerClock.UtcNow),
            }
        );
        if (inserted == 0)
            throw new Refusal(GameErrors.ACCOUNT_EXISTS, "This user exists already.");
        ResponseHeader response = Success();
        response.payloadUserCreateResp = new();
        return response;
    }

    void Update(string a_MaskedId, UserUpdateReq a_Request)
    {
        // An empty field means "keep the old value", so this operation cannot clear a name or an
        // address.
        m_Database.Execute(
            """
            update Users set ScreenName = iif(@screenName = '', ScreenName, @screenName), Email = iif(@email = '', Email, @email) where MaskedId = @a_MaskedId
            """,
            new
            {
                a_MaskedId,
                a_Request.screenName,
                a_Request.email,
            }
        );
        if (a_Request.newPassword == "")
            return;
        // The hash depends on the salt, so both must be replaced in the same statement. With only
        // one of them changed, CheckPassword would reject the right password.
        byte[] salt = RandomNumberGenerator.GetBytes(16);
        m_Database.Execute(
            "update Users set PasswordSalt = @salt, PasswordHash = @Hash where MaskedId = @a_MaskedId",
            new
            {
                a_MaskedId,
                salt,
                Hash = Accounts.Hash(a_Request.newPassword, salt),
            }
        );
    }

    /// <summary>Accepts masked ids and also plain user ids, because a visit by user name has only the plain id.</summary>
    UserProfileResp GetProfiles(string a_MaskedId, UserProfileReq a_Request)
    {
        UserProfileResp response = new();
        foreach (string name in a_Request.userName)
        {
            // Unknown names are left out, so the response can be shorter than the request. Match
            // the profiles by their userName, not by position.
            if (m_Database.One<User>("select * from Users where MaskedId = @name or Id = @name", new { name }) is not { } user)
                continue;
            UserProfile profile = Profile(user.MaskedId, user.ScreenName, user.Created, user.LastLogin);
            // Only the player's own profile shows the email address.
            if (user.MaskedId == a_MaskedId)
                profile.email = user.Email;
            if (a_Request.retrieveExtendedProfileData)
            {
                // Sorted by name, because some client code assumes that the first extension is the save.
                profile.extensions.AddRange(
                    m_Database.Query<UserProfileExtension>(
                        "select Type, Name, Metadata from Extensions where MaskedId = @MaskedId order by Name",
                        new { user.MaskedId }
                    )
                );
            }
            response.userName.Add(profile);
        }
        return response;
    }

    /// <summary>
    /// Builds the part of a profile that anyone may see. Its userName is the masked id, not the one
    /// used to log in. The email address is left empty for callers to fill in where it is wanted.
    /// </summary>
    UserProfile Profile(string a_MaskedId, string a_ScreenName, string a_Created, string a_LastLogin)
    {
        UserProfile profile = new()
        {
            userName = a_MaskedId,
            screenName = a_ScreenName,
            createdDate = a_Created,
            lastLogin = a_LastLogin,
        };
        profile.platforms.AddRange(
            m_Database.Query<UserPlatform>(
                "select Platform, NativeId as nativePlatformId, Metadata from Platforms where MaskedId = @a_MaskedId",
                new { a_MaskedId }
            )
        );
        return profile;
    }

    void SaveExtensions(string a_MaskedId, UserProfileExtSubmitReq a_Request)
    {
        // One flag decides for the whole request, so a request either deletes or saves. Deleting
        // goes by type and name and ignores the metadata.
        string sql = a_Request.delete
            ? "delete from Extensions where MaskedId = @a_MaskedId and Type = @type and Name = @name"
            : "insert or replace into Extensions values (@a_MaskedId, @type, @name, @metadata)";
        foreach (UserProfileExtension extension in a_Request.preferences)
        {
            m_Database.Execute(
                sql,
                new
                {
                    a_MaskedId,
                    extension.type,
                    extension.name,
                    extension.metadata,
                }
            );
        }
    }

    UserProfileExtResp GetExtensions(string a_MaskedId, UserProfileExtReq a_Request)
    {
        UserProfileExtResp response = new();
        // An empty filter matches everything: with a type but no name, all extensions of that type
        // are returned. Missing filters are turned into "" because a comparison with null is never
        // true in SQL and would find nothing.
        response.preferences.AddRange(
            m_Database.Query<UserProfileExtension>(
                """
                select Type, Name, Metadata from Extensions where MaskedId = @a_MaskedId and (@Type = '' or Type = @Type) and (@Name = '' or Name = @Name) order by Name
                """,
                new
                {
                    a_MaskedId,
                    Type = a_Request.type ?? "",
                    Name = a_Request.name ?? "",
                }
            )
        );
        return response;
    }

    /// <summary>Sets the account's email address. Requires the password.</summary>
    UserRegisterEmailResp RegisterEmail(string a_MaskedId, RequestHeader a_Request)
    {
        (string email, string password) = m_Keys.Open(a_Request, a_Request.payloadUserRegisterEmailReq?.encryptedData, "email");
        // The masked id comes from a session, which was opened for an existing row, hence the "!".
        User user = m_Database.One<User>("select * from Users where MaskedId = @a_MaskedId", new { a_MaskedId })!;
        // Tests the password from the encrypted payload against the stored hash; the session check
        // before this used the one from the request itself.
        CheckPassword(user, password);
        m_Database.Execute("update Users set Email = @email where MaskedId = @a_MaskedId", new { a_MaskedId, email });
        UserProfile profile = Profile(a_MaskedId, user.ScreenName, user.Created, user.LastLogin);
        // The user was read before the update and still has the old address, so the new one is set
        // here.
        profile.email = email;
        return new() { profile = profile };
    }

    /// <summary>
    /// Hashes the given password with the account's own salt and compares the results. It throws
    /// instead of returning false, so code after the call runs only with the right password.
    /// </summary>
    static void CheckPassword(User a_User, string a_Password)
    {
        // The game checks this message: with any other text it would try to log in again.
        if (!CryptographicOperations.FixedTimeEquals(Accounts.Hash(a_Password, a_User.PasswordSalt), a_User.PasswordHash))
            throw new Refusal(GameErrors.NO_ACTIVE_SESSION, "The username or password is incorrect.");
    }

    void SavePlatforms(string a_MaskedId, UserPlatformsSubmitReq a_Request)
    {
        // Deleting goes by platform alone, so the request need not know the native id. Saving
        // replaces a link that conflicts with the new one.
        string sql = a_Request.delete
            ? "delete from Platforms where MaskedId = @a_MaskedId and Platform = @platform"
            : "insert or replace into Platforms values (@a_MaskedId, @platform, @nativePlatformId, @metadata)";
        foreach (UserPlatform link in a_Request.platforms)
        {
            m_Database.Execute(
                sql,
                new
                {
                    a_MaskedId,
                    link.platform,
                    link.nativePlatformId,
                    link.metadata,
                }
            );
        }
    }
}
