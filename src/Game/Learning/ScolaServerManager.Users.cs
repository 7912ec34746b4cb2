namespace Pobbles.Game;

// The current user, and the users remembered on this device.
public sealed partial class ScolaServerManager
{
    const string CURRENT_USER_KEY = "currentUser";
    const string USERS_KEY = "users";

    /// <summary>The user in memory. <see cref="GetCurrentUser"/> also falls back to the one stored by the last run.</summary>
    public static ScolaUser? currentUser { get; private set; }

    /// <summary>
    /// Set once a user has been loaded or has signed in or out. From then on the stored one is not read, because it may be that of
    /// another window.
    /// </summary>
    static bool s_IsCurrentUserKnown;

    public static string CurrentUserKQSessionToken => currentUser?.token ?? "";

    public static string Encrypt(string a_Password) => SimpleAES.Encrypt(a_Password);

    public static ScolaUser? GetCurrentUser()
    {
        if (!s_IsCurrentUserKnown)
            currentUser = LoadCurrentUserFromValueStore();
        s_IsCurrentUserKnown = true;
        return currentUser;
    }

    /// <summary>
    /// Sets the current user and stores it for the next run. Null clears both. Only a child remembered on this device is stored:
    /// a parent's or a guest's account must not be open to whoever starts the next run.
    /// </summary>
    public static void SetCurrentUser(ScolaUser? a_User)
    {
        string name = a_User switch
        {
            null => "<null ScolaUser>",
            { userName: "" } => "<null username>",
            _ => a_User.userName,
        };
        Log.Info($"setting current user to [{name}]");
        currentUser = a_User;
        s_IsCurrentUserKnown = true;
        if (a_User is null or { userType: ScolaUserType.parent } || !IsRemembered(a_User))
        {
            SecureValueStore.DeleteKey(CURRENT_USER_KEY);
            return;
        }
        SecureValueStore.SetString(
            CURRENT_USER_KEY,
            MiniJSON.jsonEncode(
                new ReplyObject
                {
                    ["user_id"] = a_User.id,
                    ["user_name"] = a_User.userName,
                    ["password"] = a_User.password == "" ? null : a_User.password,
                    ["fb_uid"] = a_User.FacebookUserID == "" ? null : a_User.FacebookUserID,
                    ["login_method"] = $"{(int)a_User.LoginMethod}",
                }
                    .Where(a_Member => a_Member.Value != null)
                    .ToDictionary()
            )!
        );
    }

    /// <summary>Restores only the credentials. The login loads the rest. Null if the user is no longer remembered.</summary>
    static ScolaUser? LoadCurrentUserFromValueStore()
    {
        if (MiniJSON.jsonDecode(SecureValueStore.GetString(CURRENT_USER_KEY)) is not ReplyObject record)
            return null;
        if (!record.ContainsKey("user_id") || !record.ContainsKey("user_name") || !record.ContainsKey("password"))
        {
            Log.Warning("ERROR parsing user ");
            return null;
        }
        ScolaUser user = new(
            record.Text("user_id"),
            record.Text("user_name"),
            "",
            "",
            record.Text("password"),
            ScolaUserType.unknown,
            Enum.TryParse(record.Text("login_method"), out ScolaUserLoginMethod method) ? method : ScolaUserLoginMethod.Default,
            record.Text("fb_uid")
        );
        return IsRemembered(user) ? user : null;
    }

    public static bool IsRemembered(ScolaUser a_User) => GetSingleLocalUserFromValueStore(a_User.id) != null;

    /// <summary>Applies the user's answer to "Remember me on this computer".</summary>
    public static void SetRemembered(ScolaUser a_User, bool a_IsRemembered)
    {
        if (a_IsRemembered)
            SaveUserToValueStore(a_User);
        else
            RemoveUserFromValueStore(a_User.id);
    }

    /// <summary>
    /// Adds the user to the remembered users, or replaces their existing record. A record of the same name is one of a lost account.
    /// </summary>
    public static void SaveUserToValueStore(ScolaUser? a_User)
    {
        if (a_User == null)
            return;
        List<ScolaUserValueStore> users = [.. GetAllLocalUsersFromValueStore()];
        int place = users.FindIndex(a_Other =>
            a_Other.id == a_User.id
            || a_User.userName != "" && a_Other.userName.Equals(a_User.userName, StringComparison.OrdinalIgnoreCase)
        );
        ScolaUserValueStore record = ScolaUserValueStore.Of(a_User);
        if (place < 0)
            users.Add(record);
        else
            users[place] = record;
        UpdateValueStoreUsers(users);
    }

    /// <summary>Updates the user's record only if they are already remembered.</summary>
    public static void UpdateUserInValueStore(ScolaUser? a_User)
    {
        if (a_User != null && IsRemembered(a_User))
            SaveUserToValueStore(a_User);
    }

    public static ScolaUserValueStore[] GetAllLocalUsersFromValueStore()
    {
        // Another window may have added a user.
        Preferences.Refresh();
        return
        [
            .. (MiniJSON.jsonDecode(SecureValueStore.GetString(USERS_KEY)) as List<object?> ?? [])
                .OfType<ReplyObject>()
                .Select(ScolaUserValueStore.FromJSON),
        ];
    }

    public static ScolaUserValueStore? GetSingleLocalUserFromValueStore(string a_Id) =>
        GetAllLocalUsersFromValueStore().FirstOrDefault(a_User => a_User.id == a_Id);

    public static void RemoveUserFromValueStore(string? a_Id)
    {
        List<ScolaUserValueStore> users = [.. GetAllLocalUsersFromValueStore()];
        int place = users.FindIndex(a_User => a_User.id == a_Id);
        if (string.IsNullOrEmpty(a_Id) || place < 0)
            return;
        users.RemoveAt(place);
        UpdateValueStoreUsers(users);
    }

    static void UpdateValueStoreUsers(List<ScolaUserValueStore> a_Users)
    {
        SecureValueStore.SetString(USERS_KEY, MiniJSON.jsonEncode(a_Users.ConvertAll(a_User => a_User.ToJSON()))!);
        Log.Info($"The device remembers {a_Users.Count} users.");
    }

    static ScolaServerManager() =>
        Statics.OnReset(() =>
        {
            currentUser = null;
            s_IsCurrentUserKnown = false;
        });
}
