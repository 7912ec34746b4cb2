/*
 * Holds one account in memory and builds it from server replies. The ID, user name, session token,
 * user type and login method are fixed at construction; the rest can be set later, and the setters
 * store what they are given without checking it. The grade setters work only once SetProfile has
 * supplied a profile, and the child methods only once SetChildren has supplied an array. FromJSON
 * accepts both services' field names and leaves the token empty.
 */
using System.Globalization;

namespace Pobbles.Game;

/// <summary>
/// FromJSON casts the server's number straight to this enum, so the order of the members is part of
/// the format: 2 means child. Unreadable numbers become 0, unknown.
/// </summary>
public enum ScolaUserType
{
    unknown,
    parent,
    child,
    teacher,
}

/// <summary>
/// Cast from the server's number and also saved as a number by ScolaUserValueStore, so reordering
/// the members would change the meaning of records already on a device.
/// </summary>
public enum ScolaUserLoginMethod : byte
{
    Default,
    Guest,
    QuentaConnect,
    Facebook,
}

/// <summary>A learning-platform account. Its profile, settings, gifts and family are null until loaded.</summary>
public sealed class ScolaUser(
    string? a_Id,
    string? a_UserName,
    string? a_Email,
    string? a_Token,
    string? a_EncryptedPassword,
    ScolaUserType a_UserType,
    ScolaUserLoginMethod a_LoginMethod = ScolaUserLoginMethod.Default,
    string? a_FacebookUserID = null
)
{
    public string id { get; } = a_Id ?? "";
    public string userName { get; } = a_UserName ?? "";

    /// <summary>The name that the child typed at the start of the game.</summary>
    public string inputUsername { get; private set; } = "";
    public string email { get; private set; } = a_Email ?? "";

    /// <summary>Encrypted, as sent to the server.</summary>
    public string password { get; private set; } = a_EncryptedPassword ?? "";

    /// <summary>The session token from the last login.</summary>
    public string token { get; } = a_Token ?? "";
    public string FacebookUserID { get; } = a_FacebookUserID ?? "";
    public ScolaUserType userType { get; } = a_UserType;
    public ScolaUserLoginMethod LoginMethod { get; } = a_LoginMethod;

    public ScolaUser? Parent { get; private set; }
    public ScolaUser[]? children { get; private set; }
    public ScolaUserSettings? settings { get; private set; }
    public ScolaUserProfile? profile { get; private set; }
    public ScolaGift?[]? gifts { get; private set; }

    public void SetUsername(string a_Name) => inputUsername = a_Name;

    public void SetEmail(string a_Email) => email = a_Email;

    public void SetPassword(string a_EncryptedPassword) => password = a_EncryptedPassword;

    public void SetParentScolaUser(ScolaUser? a_Parent) => Parent = a_Parent;

    public void SetChildren(ScolaUser[]? a_Children) => children = a_Children;

    public void SetUserSettings(ScolaUserSettings? a_Settings) => settings = a_Settings;

    public void SetProfile(ScolaUserProfile? a_Profile) => profile = a_Profile;

    public void SetGifts(ScolaGift?[]? a_Gifts) => gifts = a_Gifts;

    /// <summary>Returns false and changes nothing if the profile has not loaded.</summary>
    public bool SetGradeID(string a_GradeID)
    {
        if (profile == null)
            return false;
        profile.gradeID = a_GradeID;
        return true;
    }

    /// <summary>
    /// Returns false without a profile, as SetGradeID does. The IDs are copied into a new list, so
    /// later changes to the caller's sequence have no effect.
    /// </summary>
    public bool SetExistingGradeID(IEnumerable<string> a_GradeIDs)
    {
        if (profile == null)
            return false;
        profile.existingGradeID = [.. a_GradeIDs];
        return true;
    }

    /// <summary>
    /// The empty ID is refused because a user without an ID has an empty one, not null, and the two
    /// would otherwise match.
    /// </summary>
    public bool ContainsChild(string? a_Id) =>
        userType == ScolaUserType.parent && !string.IsNullOrEmpty(a_Id) && children?.Any(a_Child => a_Child.id == a_Id) == true;

    /// <summary>Replaces the child that has the same ID.</summary>
    public void UpdateChild(ScolaUser a_Child)
    {
        if (children is not { Length: > 0 })
        {
            Log.Error("Trying to update child but children array is empty!");
            return;
        }
        int place = Array.FindIndex(children, a_Other => a_Other.id == a_Child.id);
        if (place < 0)
        {
            Log.Error($"Cannot update child. No child found with matching id: {a_Child.id}");
            return;
        }
        // Writes into the array given to SetChildren, which was not copied, so its other holders
        // see the new child too. If two children share an ID, the first is replaced.
        children[place] = a_Child;
        Log.Info($"Updated child: {a_Child.id}");
    }

    /// <summary>Parses a user, accepting the field names of either service.</summary>
    internal static ScolaUser FromJSON(ReplyObject a_User) =>
        new(
            a_User.Text("id"),
            a_User.Text("name", a_User.Text("user_name")),
            a_User.Text("email"),
            "",
            a_User.Text("password"),
            (ScolaUserType)NumberIn(a_User, "userType", "user_type"),
            (ScolaUserLoginMethod)NumberIn(a_User, "login_method"),
            a_User.Text("fb_uid", a_User.Text("facebook_id"))
        );

    /// <summary>
    /// Settles on the first key with non-empty text, even if that text is not a number. For
    /// example, an empty userType with a user_type of "2" gives 2, while a userType of "abc" gives
    /// 0, as does having no text at all.
    /// </summary>
    static int NumberIn(ReplyObject a_User, params string[] a_Keys)
    {
        string? text = a_Keys.Select(a_Key => a_User.Text(a_Key)).FirstOrDefault(a_Text => a_Text != "");
        return int.TryParse(text, CultureInfo.InvariantCulture, out int number) ? number : 0;
    }
}

/// <summary>Tracks which of the requests that follow a login have completed.</summary>
public sealed class ScolaUserLoginState(ScolaUser a_User)
{
    public ScolaUser ScolaUser { get; } = a_User;
    public bool m_UserProfileLoadComplete;
    public bool m_UserSettingsLoadComplete;
    public bool m_GiftsShowComplete;
    public bool m_UserParentLoadComplete;
    public bool m_ErrorOccured;
}
