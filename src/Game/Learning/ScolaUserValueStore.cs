/*
 * Converts between a logged-in user, a record saved on the device and typed values for the login
 * screen. Of takes a snapshot of a user, ToJSON and FromJSON write and read it, and the typed
 * properties parse the stored strings on each access. Bad text therefore does no harm on loading;
 * it yields a fallback when the property is read.
 */
using System.Globalization;

namespace Pobbles.Game;

/// <summary>A user remembered on this device for the login screen. It holds no password.</summary>
public sealed record ScolaUserValueStore
{
    public string id { get; init; } = "";
    public string userName { get; init; } = "";
    public string fullName { get; init; } = "";
    public string avatarURL { get; init; } = "";
    public string facebookId { get; init; } = "";
    public string server_environment { get; init; } = "";
    public string login_method { get; init; } = "";
    public string last_access_date { get; init; } = "";

    /// <summary>
    /// Of stores the number, but Enum.TryParse takes names as well, so "0" and "DEV" both give DEV.
    /// Empty or unknown text gives LIVE.
    /// </summary>
    public ScolaServerEnvironment serverEnvironment =>
        Enum.TryParse(server_environment, out ScolaServerEnvironment environment) ? environment : ScolaServerEnvironment.LIVE;

    /// <summary>
    /// Text that is empty, negative or above 255 does not fit a byte and gives Default.
    /// </summary>
    public ScolaUserLoginMethod LoginMethod =>
        byte.TryParse(login_method, CultureInfo.InvariantCulture, out byte method)
            ? (ScolaUserLoginMethod)method
            : ScolaUserLoginMethod.Default;

    /// <summary>In local time. <see cref="DateTime.MinValue"/> if the stored value cannot be parsed.</summary>
    public DateTime LastAccessDate
    {
        get
        {
            // Parsing fails on text that is not a number or is too large for a long, and
            // FromBinary rejects a long that is no valid date. All of these end in the same
            // fallback.
            try
            {
                return DateTime.FromBinary(long.Parse(last_access_date, CultureInfo.InvariantCulture));
            }
            catch (Exception e) when (e is FormatException or OverflowException or ArgumentException)
            {
                Log.Error($"The last access date of user [{id}] is invalid: [{last_access_date}].");
                return DateTime.MinValue;
            }
        }
    }

    /// <summary>
    /// Comparing right with left puts the newest first. Records with an unreadable date count as
    /// the oldest and go last.
    /// </summary>
    public static int SortMethod_AccessDateDescending(ScolaUserValueStore a_Left, ScolaUserValueStore a_Right) =>
        a_Right.LastAccessDate.CompareTo(a_Left.LastAccessDate);

    /// <summary>
    /// Records the environment in use now and the current time. The avatar is the default one while
    /// no profile is loaded, and fullName stays empty.
    /// </summary>
    internal static ScolaUserValueStore Of(ScolaUser a_User) =>
        new()
        {
            id = a_User.id,
            userName = a_User.userName,
            avatarURL = a_User.profile?.avatar ?? Constants.DEFAULT_PLAYER_AVATAR_ID,
            facebookId = a_User.FacebookUserID,
            server_environment = $"{(int)ScolaServerManager.ServerEnvironment}",
            login_method = $"{(int)a_User.LoginMethod}",
            last_access_date = Clock.LocalTime.ToBinary().ToString(CultureInfo.InvariantCulture),
        };

    /// <summary>Also accepts the field names written by earlier versions of the game.</summary>
    internal static ScolaUserValueStore FromJSON(ReplyObject a_Record)
    {
        // Returns the value of the first name that is present, even if that value is empty, so the
        // current name must come before the older ones. With no name present the result is empty.
        string FirstOf(params ReadOnlySpan<string> a_Names)
        {
            foreach (string name in a_Names)
            {
                if (a_Record.TryGetValue(name, out object? value))
                    return ReplyReading.TextOf(value);
            }
            return "";
        }

        return new()
        {
            id = FirstOf(nameof(id), "user_id"),
            userName = FirstOf(nameof(userName), "user_name", "name"),
            fullName = FirstOf(nameof(fullName), "full_name"),
            avatarURL = FirstOf(nameof(avatarURL), "avatar_url"),
            facebookId = FirstOf(nameof(facebookId), "fb_uid"),
            server_environment = FirstOf(nameof(server_environment)),
            login_method = FirstOf(nameof(login_method)),
            last_access_date = FirstOf(nameof(last_access_date)),
        };
    }

    /// <summary>
    /// The property names are the stored keys, so renaming a property needs its old name added in
    /// FromJSON.
    /// </summary>
    internal Dictionary<string, string> ToJSON() =>
        new()
        {
            [nameof(id)] = id,
            [nameof(userName)] = userName,
            [nameof(fullName)] = fullName,
            [nameof(avatarURL)] = avatarURL,
            [nameof(facebookId)] = facebookId,
            [nameof(server_environment)] = server_environment,
            [nameof(login_method)] = login_method,
            [nameof(last_access_date)] = last_access_date,
        };
}
