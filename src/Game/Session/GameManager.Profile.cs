/*
 * Keeps the player's profile in two places: in memory with its extensions while logged in, and on
 * the device as a short copy of names and email. Assigning CurrentUserProfile writes both, and
 * reading it falls back to the device copy. The details of the last login lie beside that copy in
 * SecureValueStore, while the ID of a new save item is kept in LocalValueStore under a key for
 * each user. The extension methods search or change the profile in memory; only
 * UpdatePlayerLevelProfileExtension sends something to the server.
 */
using System.Globalization;
using Pobbles.GameNet;

namespace Pobbles.Game;

// The player's game-server profile, and the details of the last login stored on this device.
public sealed partial class GameManager
{
    public const string SavedEmailAddressKey = "SavedEmail",
        SavedUserIDKey = "SavedUserID",
        SavedPasswordKey = "SavedPassword";
    const string PROFILE_KEY = "SavedUserProfile",
        TEMPORARY_ITEM_KEY = "SavedTempGCID:",
        UNKNOWN_USER = "null";

    /// <summary>
    /// Null until a login has delivered a profile, which is what IsLoggedIn tests.
    /// </summary>
    UserProfile? m_CurrentUserProfile;

    /// <summary>The ID under which the game server shows this player to other players.</summary>
    public string MyMaskedUserID { get; private set; } = "";

    public bool IsLoggedIn => m_CurrentUserProfile != null;
    public bool HasServerUserProfile => IsLoggedIn;

    /// <summary>Falls back to the profile of the last login while nobody is logged in.</summary>
    public UserProfile CurrentUserProfile
    {
        // The fallback is a new object at each read, so changes made to it are lost. It cannot be
        // null, because the getter of SavedUserProfile creates a profile on both of its paths.
        get => m_CurrentUserProfile ?? SavedUserProfile!;
        // Sets the field first and then stores the same value. The device copy leaves out the
        // extensions, so these last only as long as the object in memory.
        private set => SavedUserProfile = m_CurrentUserProfile = value;
    }

    public static string? SavedEmailAddress
    {
        get => ReadStored(SavedEmailAddressKey);
        set => SecureValueStore.SetString(SavedEmailAddressKey, value ?? "");
    }
    public static string? SavedUserID
    {
        get => ReadStored(SavedUserIDKey);
        set => SecureValueStore.SetString(SavedUserIDKey, value ?? "");
    }
    public static string? SavedPassword
    {
        get => ReadStored(SavedPasswordKey);
        set => SecureValueStore.SetString(SavedPasswordKey, value ?? "");
    }

    /// <summary>
    /// The password is required, and either the email or the user ID is enough beside it. The ID
    /// alone has to do, because the login saves it before the profile brings the email.
    /// </summary>
    public static bool HasSavedLoginDetails =>
        !string.IsNullOrEmpty(SavedPassword) && !(string.IsNullOrEmpty(SavedEmailAddress) && string.IsNullOrEmpty(SavedUserID));

    /// <summary>
    /// A key that was never stored gives null, so callers must expect null as well as an empty
    /// text.
    /// </summary>
    static string? ReadStored(string a_Key) => SecureValueStore.GetString(a_Key, null);

    /// <summary>The profile stored on this device. Each read returns a new copy, without extensions.</summary>
    public static UserProfile? SavedUserProfile
    {
        get
        {
            // Stored text that does not decode to a dictionary gives a placeholder guest instead
            // of null.
            if (MiniJSON.jsonDecode(ReadStored(PROFILE_KEY)) is not Dictionary<string, object?> saved)
            {
                return new()
                {
                    userName = "NA",
                    screenName = "GuestUser",
                    email = "",
                };
            }

            // Formatting turns a missing or null entry into an empty text, so incomplete data does
            // not fail here.
            return new()
            {
                userName = $"{saved.GetValueOrDefault("un")}",
                screenName = $"{saved.GetValueOrDefault("sn")}",
                email = $"{saved.GetValueOrDefault("em")}",
            };
        }
        set
        {
            if (value == null)
            {
                SecureValueStore.DeleteKey(PROFILE_KEY);
            }
            else
            {
                // The getter reads the same three short keys. Renaming one here or there would
                // lose that value from profiles already on the device.
                SecureValueStore.SetString(
                    PROFILE_KEY,
                    MiniJSON.jsonEncode(
                        new Dictionary<string, object?>
                        {
                            ["un"] = value.userName,
                            ["sn"] = value.screenName,
                            ["em"] = value.email,
                        }
                    )!
                );
            }
        }
    }

    /// <summary>ID of the save item created on this device. Kept until the server's profile is seen to contain it.</summary>
    static string? SavedTemporaryGameContentID
    {
        get => LocalValueStore.HasKey(TemporaryItemKey) ? LocalValueStore.GetString(TemporaryItemKey) : null;
        set
        {
            if (value == null)
                LocalValueStore.DeleteKey(TemporaryItemKey);
            else
                LocalValueStore.SetString(TemporaryItemKey, value);
        }
    }

    /// <summary>
    /// Gives each user of a shared device an entry of their own: the ID 42 gives
    /// "SavedTempGCID:42". The key is built at each access, so after a change of user the property
    /// reads and writes another entry. Without a user or a usable ID, it ends in UNKNOWN_USER.
    /// </summary>
    static string TemporaryItemKey =>
        TEMPORARY_ITEM_KEY + (ScolaServerManager.GetCurrentUser() is { id: not "" } user ? user.id : UNKNOWN_USER);

    /// <summary>
    /// Reads the field and not CurrentUserProfile, since the device copy has no extensions. The
    /// result is null while no profile is loaded or if the profile has no such extension.
    /// </summary>
    public string? MyGameSaveGCID =>
        GetUserProfileExtension(
            m_CurrentUserProfile,
            Constants.SERVER_USER_EXTENSION_TYPE,
            Constants.SERVER_USER_EXTENSION_GAME_SAVE
        )?.metadata;

    /// <summary>
    /// The first match wins. AddOrUpdateLocalUserProfileExtensions keeps to one entry for each type
    /// and name it is given.
    /// </summary>
    public static UserProfileExtension? GetUserProfileExtension(UserProfile? a_Profile, string a_Type, string a_Name) =>
        a_Profile?.extensions.FirstOrDefault(a_Extension => a_Extension.type == a_Type && a_Extension.name == a_Name);

    /// <summary>
    /// Returns a new list, so adding or removing entries leaves the profile alone. The extensions
    /// in it are the profile's own objects.
    /// </summary>
    public static List<UserProfileExtension> GetAllUserProfileExtensionsOfType(UserProfile? a_Profile, string a_Type) =>
        [.. (a_Profile?.extensions ?? []).Where(a_Extension => a_Extension.type == a_Type)];

    public UserProfileExtension? GetCurrentUserExtension(string a_Type, string a_Name) =>
        GetUserProfileExtension(CurrentUserProfile, a_Type, a_Name);

    public List<UserProfileExtension> GetAllCurrentUserExtensionsOfType(string a_Type) =>
        GetAllUserProfileExtensionsOfType(CurrentUserProfile, a_Type);

    /// <summary>
    /// Any text counts, whatever it says: "0" is unlocked too.
    /// </summary>
    public static bool IsExtensionUnlocked(UserProfileExtension? a_Extension) => !string.IsNullOrEmpty(a_Extension?.metadata);

    /// <summary>Replaces extensions with the same type and name. Sends nothing to the server.</summary>
    public void AddOrUpdateLocalUserProfileExtensions(params IEnumerable<UserProfileExtension> a_Extensions)
    {
        // Does nothing while no profile is loaded. The argument must not be a lazy query over the
        // profile's own extensions, because that list changes inside the loop; a list from
        // GetAllCurrentUserExtensionsOfType is a separate one and can be passed.
        foreach (UserProfileExtension extension in a_Extensions)
        {
            // Removing the old entries first keeps the lookup from finding an outdated one.
            m_CurrentUserProfile?.extensions.RemoveAll(a_Old => a_Old.type == extension.type && a_Old.name == extension.name);
            m_CurrentUserProfile?.extensions.Add(extension);
        }
    }

    /// <summary>
    /// Changes only the server's copy. The profile in memory keeps its old level until
    /// AddOrUpdateLocalUserProfileExtensions is called. The level has to fit into a short, so 32767
    /// is the highest.
    /// </summary>
    public void UpdatePlayerLevelProfileExtension(int a_Level) =>
        ServerManager.UserSetExtensions(
            new UserProfileExtension
            {
                type = Constants.SERVER_USER_EXTENSION_TYPE,
                name = Constants.SERVER_USER_EXTENSION_PLAYER_LEVEL,
                metadata = ((short)a_Level).ToString(CultureInfo.InvariantCulture),
            },
            null
        );
}
