using System.Globalization;

namespace Pobbles.Game;

/// <summary>A user who has signed in on this device, as the login screen lists it. It holds no password.</summary>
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

    public ScolaServerEnvironment serverEnvironment =>
        Enum.TryParse(server_environment, out ScolaServerEnvironment environment) ? environment : ScolaServerEnvironment.LIVE;

    public ScolaUserLoginMethod LoginMethod =>
        byte.TryParse(login_method, CultureInfo.InvariantCulture, out byte method)
            ? (ScolaUserLoginMethod)method
            : ScolaUserLoginMethod.Default;

    /// <summary>Local time; the earliest there is when it cannot be read.</summary>
    public DateTime LastAccessDate
    {
        get
        {
            try
            {
                return DateTime.FromBinary(long.Parse(last_access_date, CultureInfo.InvariantCulture));
            }
            catch (Exception e) when (e is FormatException or OverflowException or ArgumentException)
            {
                Log.Error($"The last access of user [{id}] is no date: [{last_access_date}].");
                return DateTime.MinValue;
            }
        }
    }

    /// <summary>The latest first.</summary>
    public static int SortMethod_AccessDateDescending(ScolaUserValueStore a_Left, ScolaUserValueStore a_Right) =>
        a_Right.LastAccessDate.CompareTo(a_Left.LastAccessDate);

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

    /// <summary>Earlier versions of the game named some members differently.</summary>
    internal static ScolaUserValueStore FromJSON(ReplyObject a_Record)
    {
        string Under(params ReadOnlySpan<string> a_Names)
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
            id = Under(nameof(id), "user_id"),
            userName = Under(nameof(userName), "user_name", "name"),
            fullName = Under(nameof(fullName), "full_name"),
            avatarURL = Under(nameof(avatarURL), "avatar_url"),
            facebookId = Under(nameof(facebookId), "fb_uid"),
            server_environment = Under(nameof(server_environment)),
            login_method = Under(nameof(login_method)),
            last_access_date = Under(nameof(last_access_date)),
        };
    }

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
